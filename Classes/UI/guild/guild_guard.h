#pragma once
// The five guards of the guild. From each the player goes on to make him stronger, to give him generals, or
// to his line-up.

#include <array>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/guild/guild_controler.h"

class ObjectPropUpdate;

class GuildGuard : public engine::Layer {
  public:
    static GuildGuard* create(GuildControlerPtr controler) {
        return engine::make<GuildGuard>(std::move(controler));
    }
    using Layer::init;
    bool init(GuildControlerPtr controler);
    void onEnter() override;

    // His cards come first, when they are not known yet.
    void goToConfig(NPCEntity& guard);

  private:
    void addGuards();
    void addRow(NPCEntity& guard, float y);
    void strengthen(NPCEntity& guard);
    void showGuard(const NPCEntity& guard);
    void stateArrived(const ViewNPCContainerRes& state);

    static constexpr int none = -1;
    GuildControlerPtr controler_;
    engine::Node* page_ = nullptr;
    std::array<engine::Node*, NPCEntity::guards> rows_{};  // what changes on them
    int opening_ = none;                                   // whose line-up the player wants to see
};

// What the next level takes and brings.
class GuildGuardStrengthenLayer : public QXBlockTouchLayer {
  public:
    static GuildGuardStrengthenLayer* create(NPCEntity& guard) {
        return engine::make<GuildGuardStrengthenLayer>(guard);
    }
    using QXBlockTouchLayer::init;
    bool init(NPCEntity& guard);
    void confirm();

  private:
    void refresh();
    void addGrowth(const char* name, const std::string& now, const std::string& then, float y);
    void playerChanged(const ObjectPropUpdate&) { refresh(); }
    void stateArrived(const ViewNPCContainerRes&) { refresh(); }
    void answered(const LevelUpNPCRes& answer);

    engine::Ref<NPCEntity> guard_;
    engine::Node* content_ = nullptr;
    bool asked_ = false;
};
