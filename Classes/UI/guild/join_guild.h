/*
 * Declares the page of a single guild; its request and its check of the player's standing both use
 * the id that init stores in guild_, while the controler is shared with whoever opened the page.
 */
#pragma once
// One guild of the list, and its members. Whoever has none can ask to join.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/UI/guild/guild_table.h"

class JoinGuild : public QXBlockTouchLayer {
  public:
    static JoinGuild* create(GuildControlerPtr controler, const GangInfo& guild) {
        return engine::make<JoinGuild>(std::move(controler), guild);
    }
    using QXBlockTouchLayer::init;
    bool init(GuildControlerPtr controler, const GangInfo& guild);
    void onEnter() override;

  private:
    void join();
    void membersArrived(const GangMemberListRes& part);
    // Closes the page only for the code of a guild that is gone; after other codes it stays open.
    void refused(int code);
    void answered(const JoinGangRes& answer);
    void standingArrived(const MyGangRes& mine);

    GuildControlerPtr controler_;
    int guild_ = 0;
    GuildMembers members_;
    ListView* list_ = nullptr;
};
