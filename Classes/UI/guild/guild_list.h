#pragma once
// All guilds, the first in rank on top. More are asked for as the player scrolls.

#include "Classes/UI/guild/guild_controler.h"
#include "engine/scene/layer.h"

class ListView;

bool compareGangs(const GangInfo& one, const GangInfo& other);

class GuildList : public engine::Layer {
  public:
    static GuildList* create(GuildControlerPtr controler) {
        return engine::make<GuildList>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);
    void onEnter() override;

    const std::vector<GangInfo>& guilds() const { return guilds_; }
    ListView* list() const { return list_; }

  private:
    void fill(engine::Node* row, size_t index);
    void askForMore();
    void stopWaiting() { waits_ = false; }
    void arrived(const GangListRes& page);

    GuildControlerPtr controler_;
    std::vector<GangInfo> guilds_;
    int nextPage_ = 0;  // the guilds don't tell: as ranks change, a page may repeat one
    bool waits_ = false, complete_ = false;
    ListView* list_ = nullptr;
    engine::Weak<engine::Node> open_;  // the page of one of them
};
