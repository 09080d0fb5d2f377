#pragma once
// Raids on other guilds: whom to attack, or on whom to take revenge, and then with whom.

#include "Classes/UI/guild_games/guild_game_view.h"
#include "Classes/UI/guild_games/plunder_partners.h"

class ObjectPropUpdate;
class Tabs;
namespace engine {
class Label;
}

class GuildGameViewPlunder : public GuildGameView {
  public:
    static GuildGameViewPlunder* create() { return engine::make<GuildGameViewPlunder>(); }
    bool init() override;

    void gotoSelectParter(const PlunderTarget& target);

  private:
    void guildArrived() override;
    void indxClick(int tab);
    void show(engine::Node* page);
    void refresh();
    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void fought(const GangGrabResAck& report);

    engine::Label* raidsLeft_ = nullptr;
    Tabs* tabs_ = nullptr;
    std::vector<engine::Ref<engine::Node>> pages_;  // by tab; each keeps what it was told
    engine::Ref<GuildPlunderParterSelectLayer> partners_;
    engine::Ref<engine::Node> shown_;
};
