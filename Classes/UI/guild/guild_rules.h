#pragma once
// What each office of a guild may do, and what a guild of each level has.

#include <json/value.h>

#include <string>

enum GuildPosition { guildDeputy = 6, guildLeader = 7 };

class GuildTitle {
  public:
    GuildTitle();
    std::string getTitle(int position) const;
    int getNeedExp(int position) const;
    bool canApPoint(int position) const { return may(position, "appoint"); }
    bool canMemberJoin(int position) const { return may(position, "member_join"); }
    bool canMemberKick(int position) const { return may(position, "member_kick"); }
    bool canSetAnnouncMent(int position) const { return may(position, "set_announcement"); }
    bool canFoodShare(int position) const { return may(position, "food_share"); }
    bool canSetGuard(int position) const { return may(position, "set_guard"); }
    bool canJoinArena(int position) const { return may(position, "join_arena"); }
    bool canJoinCityBattle(int position) const { return may(position, "join_city_battle"); }

  private:
    bool may(int position, const char* right) const;
    const Json::Value& rows_;
};

class GuildPermission {
  public:
    GuildPermission();
    explicit GuildPermission(const Json::Value& rows) : rows_(rows) {}
    // What leads to the next level.
    int getLevelupexp(int level) const;
    int getMember(int level) const;
    // Whether it can let everybody in without being asked.
    bool getGuildJoin(int level) const { return has(level, "guild_join"); }
    bool getGuildArena(int level) const { return has(level, "guild_arena"); }
    bool getGuildCity(int level) const { return has(level, "guild_city"); }
    bool getGuildDungeon(int level) const { return has(level, "guild_dungeon"); }
    // The level from which it can.
    int opGuildNeedLevel() const;
    int getSize() const { return static_cast<int>(rows_.size()); }

  private:
    bool has(int level, const char* feature) const;
    const Json::Value& rows_;
};

// "3h ago"; "--" for 0, and nothing is more recent than a minute.
std::string getGuildTimeStr(int64_t second);
