/*
 * Turns gifts into experience for guild and giver, and answers what a member may do. creditGift
 * prices a gift, logs it, raises the giver's contribution and perhaps his office, then has grow
 * raise the guild. It takes nothing from the giver's goods, so its callers have to.
 */
#include "server/guilds.h"

#include "server/general.h"

namespace stand_in {

namespace {

constexpr int kFirstOfficer = 6;

// Null for an index outside the table, so that a position without a row gives defaults and no
// rights.
const Json::Value& rowAt(const Json::Value& table, int index) {
    const auto row = static_cast<Json::ArrayIndex>(index);
    return index >= 0 && table.isArray() && row < table.size() ? table[row] : Json::Value::nullSingleton();
}

// Offices above these are given by the leader.
void rise(Player& player, Tables& tables) {
    const Json::Value& titles = tables.table("guild_title");
    if (player.guild_position() >= kFirstOfficer) return;
    // Each office he has enough for replaces the one before, so the highest stays: with needs of
    // 100, 300 and 900, 400 reaches the second.
    for (int position = player.guild_position() + 1; position < kFirstOfficer; ++position)
        if (player.contribution() >= number(rowAt(titles, position), "need_exp"))
            player.set_guild_position(position);
}

}  // namespace

void grow(GangInfo& guild, int by, Tables& tables) {
    guild.set_contribution(guild.contribution() + by);
    guild.set_weekcontrib(guild.weekcontrib() + by);
    // One gift can bring several levels: 550 against a need of 500 leaves 50 towards the next. At
    // the last level contribution just piles up.
    for (;;) {
        const int needed = number(tables.row("guild", "level", guild.ganglevel()), "levelup_exp");
        const bool isLast = !tables.row("guild", "level", guild.ganglevel() + 1).isObject();
        if (isLast || needed <= 0 || guild.contribution() < needed) return;
        guild.set_contribution(guild.contribution() - needed);
        guild.set_ganglevel(guild.ganglevel() + 1);
    }
}

Guild* guildOf(Session& session) { return session.world.guild(session.player->guild()); }

bool may(Session& session, const char* right) {
    const Json::Value& titles = session.world.tables.table("guild_title");
    return guildOf(session) && rowAt(titles, session.player->guild_position())[right].asBool();
}

int creditGift(World& world, Player& giver, Gift gift, int count) {
    constexpr int kMostTold = 100;
    const Json::Value& rate = rowAt(world.tables.table("guild_exp_get"), gift);
    const int portion = number(rate, "num");
    // Only whole portions count: 2500 at a num of 1000 and an exp of 3 earn 6. The test of portion
    // keeps a missing rate from dividing by 0.
    const int value = portion > 0 ? count / portion * number(rate, "exp") : 0;
    Guild* guild = world.guild(giver.guild());
    if (!guild || count <= 0) return 0;
    // The oldest entry goes before the new one comes, so a log of 100 grows no longer.
    if (guild->donations_size() >= kMostTold) guild->mutable_donations()->DeleteSubrange(0, 1);
    Contrblog& entry = *guild->add_donations();
    entry.set_actorid(giver.role());
    entry.set_actorname(giver.name());
    entry.set_type(gift);
    entry.set_count(count);
    entry.set_value(value);
    entry.set_timetick(world.clock.seconds());
    // Has to come before rise, which compares this sum with what each office needs.
    giver.set_contribution(giver.contribution() + value);
    rise(giver, world.tables);
    grow(*guild->mutable_info(), value, world.tables);
    return value;
}

bool isSpareCard(Session& session, int id) {
    const Goods* card = session.owned(id);
    return card && containerOf(card->model()) == Container::Cards && !inLine(*session.player, id);
}

}  // namespace stand_in
