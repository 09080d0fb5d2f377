#pragma once
// What the pages of the guild's screen share: the player's guild, the list of all guilds, and the rules.

#include <memory>

#include "Classes/UI/guild/guild_rules.h"
#include "Classes/model/npc_entity.h"
#include "Classes/proto/Gang.pb.h"

enum MYGUILD_SUBTAB_TAG {
    guildActivities = 1,
    guildGuard,
    guildMembers,
    guildLog,
    guildDonation,
    guildOptions
};

enum GuildResult { guildMember = 1, noGuild = 802 };

class GuildControler {
  public:
    explicit GuildControler(MYGUILD_SUBTAB_TAG subTab) : subTab_(subTab) {}

    // Asks for the player's guild. To refresh, the pages stay as long as the player's standing does.
    void showInfo(bool refresh);
    bool isRefreshGuild() const { return !buildsAnew_; }
    const MyGangRes& getMyGangRes() const { return mine_; }
    void setMyGangRes(const MyGangRes& mine);
    // After a change of the settings, which the servers confirm without telling it again.
    void setSettings(const std::string& notice, bool canJoin);
    // That a gift has led to.
    void setPosition(int position) { mine_.set_position(position); }

    // Of all guilds, from 0.
    void showGuildList(int page);

    const GuildTitle& getGuildTitle() const { return titles_; }
    const GuildPermission& getGuildPermission() const { return permissions_; }
    // The page of the player's guild that is open.
    MYGUILD_SUBTAB_TAG getMyGuildSubTab() const { return subTab_; }
    void setMyGuildSubTab(MYGUILD_SUBTAB_TAG subTab) { subTab_ = subTab; }
    bool isBangQuetOpen() const;

    // As long as the screen is open.
    std::vector<engine::Ref<NPCEntity>> guards;

  private:
    MyGangRes mine_;
    const GuildTitle titles_;
    const GuildPermission permissions_;
    MYGUILD_SUBTAB_TAG subTab_;
    bool buildsAnew_ = false;
};

using GuildControlerPtr = std::shared_ptr<GuildControler>;
