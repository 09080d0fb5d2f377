// What guilds do together: the banquet, the dungeon and plundering each other.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/battles.h"
#include "server/calendar.h"
#include "server/fights.h"
#include "server/goods.h"
#include "server/guilds.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// The player needs the food_share permission, and the "guild" table row for the guild's present
// level must have guild_banquet set to 1.
bool mayOpenBanquet(Session& session, const Guild& guild) {
    const Json::Value& level = session.world.tables.row("guild", "level", guild.info().ganglevel());
    return may(session, "food_share") && number(level, "guild_banquet") == 1;
}

bool isBanquetOn(Session& session, const Guild& guild) {
    constexpr int kLength = 60 * 60;
    // The opening time is stored in milliseconds, as beginBanquet writes it, so it is brought to
    // seconds before the hour is added: opened at 7,200,500 ms, the banquet counts from second
    // 7200 and ends at 10800.
    return session.world.clock.left(guild.info().banquetopentime() / 1000 + kLength, kLength) > 0;
}

// Checks nothing and takes no payment; openBanquet and keepBanquets settle that before they call.
// A host is left out of the reminders, while the default null leaves out nobody.
void beginBanquet(Town& town, Guild& guild, const Session* host = nullptr) {
    GangInfo& info = *guild.mutable_info();
    // This count decides whether the next opening is free, paid or refused in openBanquet, and any
    // value above zero keeps keepBanquets from inviting.
    info.set_banquettimes(info.banquettimes() + 1);
    // The opening time also serves as the banquet's identity: eatenNow compares it with the one
    // stored for the player to notice that a new banquet has begun.
    info.set_banquetopentime(town.world.clock.milliseconds());
    for (Session* session : town.sessions)
        if (session->kind == ServerKind::Gate && session->player && session != host &&
            session->player->guild() == info.gangid())
            session->send(MessageId::BangquetReminder);
}

// The second one of a day is paid by whoever opens it.
void openBanquet(Session& session) {
    // With a count of 0 the banquet is free, with 1 it costs premium currency, and with 2 it is
    // refused with a code of its own.
    constexpr int kMostToday = 2;
    constexpr auto kEnoughBanquets = static_cast<ResultCode>(821);
    Guild* guild = guildOf(session);
    // The null check has to come first, since both other checks read the guild.
    if (!guild || !mayOpenBanquet(session, *guild) || isBanquetOn(session, *guild))
        return session.reply(kRefused);
    if (guild->info().banquettimes() >= kMostToday) return session.reply(kEnoughBanquets);
    // A failed payment ends the request before the banquet is counted or its opening time touched.
    if (guild->info().banquettimes() == 1 &&
        !session.pay(PREMIUM, session.world.price("GetRMBCostSecondBanquet")))
        return;
    session.reply();
    beginBanquet(session.town, *guild, &session);
}

// At the banquet that is on; what was eaten at an earlier one is forgotten.
BangquetInfo& eatenNow(Session& session, const Guild& guild) {
    Player& player = *session.player;
    // The comparison has to be made before the new opening time is stored. Afterwards the two
    // would always be equal, and the tally of an earlier banquet would be held against this one.
    if (player.eaten_at() != guild.info().banquetopentime()) player.clear_eaten();
    player.set_eaten_at(guild.info().banquetopentime());
    // Writing the zeros creates the tally, so has_eaten() holds from here until the next
    // clear_eaten(), and a second call at the same banquet keeps what has been added since.
    if (!player.has_eaten()) {
        player.mutable_eaten()->set_cardpoint(0);
        player.mutable_eaten()->set_power(0);
        player.mutable_eaten()->set_cash(0);
    }
    // The reference leads into the player's own record, so what eat writes through it is kept.
    return *player.mutable_eaten();
}

void tellBanquet(Session& session) {
    const Guild* guild = guildOf(session);
    auto state = session.replyOf<BangquetInfoRes>(guild ? kOk : kNoGuild);
    // Merely asking can start the tally afresh, since eatenNow drops the one from an earlier
    // banquet. No check is made here that a banquet is on.
    if (guild) *state.mutable_info() = eatenNow(session, *guild);
    session.reply(state);
}

// The game names its own gains, so they are held to what the banquet still has for him.
void eat(Session& session, const BangquetInfo& request) {
    const Guild* guild = guildOf(session);
    if (!guild || !isBanquetOn(session, *guild)) return session.reply(kRefused);
    // The guild's level picks the row, and its three columns are totals for one banquet, not for
    // one request.
    const Json::Value& row = session.world.tables.row("guild_banquet", "level", guild->info().ganglevel());
    BangquetInfo& eaten = eatenNow(session, *guild);
    // Grants what was asked for, as far as the column's total less what he already had allows.
    // With a total of 50 and 30 had, a wish for 40 yields 20, and a negative wish yields 0. The
    // inner max keeps the upper bound from falling below zero, which std::clamp does not permit.
    const auto held = [&](int wanted, int had, const char* column) {
        return std::clamp(wanted, 0, std::max(0, number(row, column) - had));
    };
    const int points = held(request.cardpoint(), eaten.cardpoint(), "card_point_get");
    const int energy = held(request.power(), eaten.power(), "action_get");
    const int coins = held(request.cash(), eaten.cash(), "money_get");
    // The tally grows by what was granted and not by what was asked, so it stays in step with the
    // changes made to the player below.
    eaten.set_cardpoint(eaten.cardpoint() + points);
    eaten.set_power(eaten.power() + energy);
    eaten.set_cash(eaten.cash() + coins);
    session.change(GENERAL_POINTS, points);
    session.change(ENERGY, energy);
    session.change(COINS, coins);
    session.reply();
}

// Looks up one figure for this dungeon, the guild's level and the player's VIP level; the enum
// below names the choices for the last argument. Without a guild, level 0 is used, because
// refreshDungeon asks for a limit before it knows whether dungeonOf found anything.
int dungeonLimit(Session& session, int id, int which) {
    const Guild* guild = guildOf(session);
    return session.world.price("GuildGames_Dungeon_Info",
                               {id, guild ? guild->info().ganglevel() : 0, trait(*session.player, VIP)},
                               which);
}
// Positions within GuildGames_Dungeon_Info, handed to dungeonLimit as the last argument. Their
// order has to match the order of the figures in that entry.
enum { kMostSouls, kPeriod, kMostResets };

// Null where the player's guild may not go.
Dungeon* dungeonOf(Session& session, int id) {
    const Guild* guild = guildOf(session);
    const Json::Value& row = session.world.tables.row("guild_dungeon", "id", id);
    // The guild and the row are tested before they are read, so an unknown dungeon id ends in null
    // just as a guild of too low a level does, and no record is added for it.
    if (!guild || !row.isObject() || guild->info().ganglevel() < number(row, "guild_level_limit"))
        return nullptr;
    auto& known = *session.player->mutable_dungeons();
    // The record is made on the first visit and found again by its id later. The pointer returned
    // leads into the player's own list, so changes made by the callers are kept.
    auto found = std::find_if(known.begin(), known.end(), [&](const Dungeon& one) { return one.id() == id; });
    Dungeon& dungeon = found == known.end() ? *known.Add() : *found;
    dungeon.set_id(id);
    const Clock& clock = session.world.clock;
    const int period = dungeonLimit(session, id, kPeriod);
    // As long as the period runs, the record is left as it is. Once it is over, the chips are
    // filled up and a new period counts from this call, not from the end of the old one: with 1000
    // as the last refresh and a period of 3600, a visit at 5000 sets the refresh to 5000. Entries
    // left and resets are not touched.
    if (clock.left(dungeon.refreshed() + period, period) > 0) return &dungeon;
    dungeon.set_chips(dungeonLimit(session, id, kMostSouls));
    dungeon.set_refreshed(clock.seconds());
    return &dungeon;
}

void viewDungeons(Session& session, const ViewGangDungeonReq& request) {
    auto view = session.replyOf<ViewGangDungeonRes>();
    for (int id : request.arrdungeon()) {
        // Looking is a visit like any other: dungeonOf may add the record or fill up its chips.
        // Dungeons closed to the guild are passed over, so the answer can be shorter than the
        // request.
        const Dungeon* dungeon = dungeonOf(session, id);
        if (!dungeon) continue;
        GangDungeonMsgInfo& info = *view.add_arrinfo();
        info.set_dungeonid(id);
        info.set_updatetime(dungeon->refreshed());
        info.set_leftnum(dungeon->left());
        info.set_chipnum(dungeon->chips());
        info.set_resetnum(dungeon->resets());
    }
    session.reply(view);
}

void refreshDungeon(Session& session, const UpdateGangDungeonReq& request) {
    const int id = request.dungeonid();
    Dungeon* dungeon = dungeonOf(session, id);
    const int souls = dungeonLimit(session, id, kMostSouls);
    // dungeonOf has already done a free refill if one was due, so a player whose period has just
    // ended is refused here and does not pay for a full supply.
    if (!dungeon || dungeon->chips() >= souls) return session.reply(kRefused);
    if (!session.pay(PREMIUM, session.world.price("GuildGames_Dungeon_RMBRefresh", {id}))) return;
    // A paid refill starts the period over as well, which puts off the next free one.
    dungeon->set_refreshed(session.world.clock.seconds());
    dungeon->set_chips(souls);
    auto result = session.replyOf<UpdateGangDungeonRes>();
    result.set_updatetime(dungeon->refreshed());
    result.set_chipnum(dungeon->chips());
    session.reply(result);
}

void resetDungeon(Session& session, const ResetGangDungeonReq& request) {
    const int id = request.dungeonid();
    Dungeon* dungeon = dungeonOf(session, id);
    // Only a dungeon whose entries are used up can be reset, and only while the resets so far are
    // below the limit.
    if (!dungeon || dungeon->left() > 0 || dungeon->resets() >= dungeonLimit(session, id, kMostResets))
        return session.reply(kRefused);
    // The price depends on the resets already made, 0 for the first, so it has to be looked up
    // before the count is raised.
    if (!session.pay(PREMIUM, session.world.price("GuildGames_Dungeon_RMBReset", {id, dungeon->resets()})))
        return;
    dungeon->set_resets(dungeon->resets() + 1);
    // Clearing puts back the default from the message definition, and that is the number left()
    // reports in the answer below.
    dungeon->clear_left();
    auto result = session.replyOf<ResetGangDungeonRes>();
    result.set_resetnum(dungeon->resets());
    result.set_leftnum(dungeon->left());
    session.reply(result);
}

void enterDungeon(Session& session, const GangDungeonPassIDReq& request) {
    // Entering only checks that an entry is left. It is judgeDungeon that takes it, when the
    // result is reported.
    const Dungeon* dungeon = dungeonOf(session, request.ldungeonid());
    if (!dungeon || dungeon->left() < 1) return session.reply(kRefused);
    auto pass = session.replyOf<GangDungeonPassIDAck>();
    // The client sends this number back with its report, where it marks the run that is being
    // settled.
    pass.set_npassid(session.world.newId());
    session.reply(pass);
}

void judgeDungeon(Session& session, const ActorPassInstanceReq& report) {
    // Everything that spends or grants stands inside the function handed to answerOnce along with
    // the pass number. A step moved out of it would run on every report, repeated ones included.
    answerOnce<PassGangDungeonRes>(session, report.npassid(), [&] {
        Dungeon* dungeon = dungeonOf(session, report.ninstanceid());
        if (!dungeon || dungeon->left() < 1) return session.replyOf<PassGangDungeonRes>(kRefused);
        // A run for which beganBeforeToday holds does not use up an entry, though one must still
        // be left for the run to be rewarded.
        if (!beganBeforeToday(session, report.npassid())) dungeon->set_left(dungeon->left() - 1);
        Reward reward;
        reward.coins = 3000;
        reward.exp = 60;
        const auto chips =
            numbers(session.world.tables.row("guild_dungeon", "id", report.ninstanceid()), "card_chip_drop");
        // One chip is drawn from the dungeon's list and taken from the supply. When the supply is
        // spent or the list is empty, the coins and experience are still given.
        if (dungeon->chips() > 0 && !chips.empty()) {
            reward.goods.push_back({chips[session.world.random(static_cast<int>(chips.size()))], 1});
            dungeon->set_chips(dungeon->chips() - 1);
        }
        auto result = session.replyOf<PassGangDungeonRes>();
        result.set_dungeonid(report.ninstanceid());
        result.set_prizemoney(reward.coins);
        result.set_prizeexp(reward.exp);
        // The answer lists what grant returns, so the reward has to be complete, chip included,
        // before this call.
        for (const PrizeGoodsInfo& prize : grant(session, reward)) *result.add_arrprizegoods() = prize;
        return result;
    });
}

void listTargets(Session& session, const GangGrabRandomListReq&) {
    auto targets = session.replyOf<GangListRes>();
    // A player without a guild is shown all the guilds, as none of them is his own.
    for (const Guild& guild : session.world.state().guilds())
        if (guild.info().gangid() != session.player->guild()) *targets.add_gangs() = guild.info();
    session.reply(targets);
}

void listPartners(Session& session, const GangResGrabQueryStateReq&) {
    auto partners = session.replyOf<GangResGrabQueryStateAck>();
    for (const Player& player : session.world.state().players()) {
        // Guild 0 means none, and without the first test all players lacking a guild would pass as
        // partners of one another.
        if (!player.guild() || player.guild() != session.player->guild() || &player == session.player)
            continue;
        GangResGrabState& partner = *partners.add_arrgrabstate();
        partner.set_name(player.name());
        partner.set_level(trait(player, LEVEL));
        partner.set_position(player.guild_position());
        // Ranks count from 0 inside the server, while this list shows them from 1.
        partner.set_laddrank(session.world.ladderRank(player.role()) + 1);
        partner.set_contrib(player.contribution());
        partner.set_actorid(player.role());
        partner.set_lasttime(session.world.clock.past(player.last_plunder()));
        partner.set_viplevel(trait(player, VIP));
    }
    session.reply(partners);
}

// The player, and those of the partners who can still go today. Too few: nobody.
std::vector<Player*> teamOf(Session& session, const GangGrabResReq& request) {
    // Figure 1 is the fewest partners and figure 2 the most, by guild level and the player's VIP
    // level. The guild is read without a test, so the caller must have made sure there is one, as
    // plunder does.
    const auto limit = [&](int which) {
        return session.world.price("GuildGames_Plunder_Info",
                                   {guildOf(session)->info().ganglevel(), trait(*session.player, VIP)},
                                   which);
    };
    const Clock& clock = session.world.clock;
    // The player takes place 0, on which plunder relies when it marks the partners. Being in the
    // list already also keeps him from being added as his own partner.
    std::vector<Player*> team{session.player};
    for (const int role : request.arrgangmember()) {
        Player* partner = session.world.player(role);
        // Unknown roles, members of other guilds, those who have already gone today and names
        // given twice are dropped without a word; the request fails only if too few remain.
        if (partner && partner->guild() == session.player->guild() &&
            clock.dayOf(clock.past(partner->last_plunder())) < clock.today() &&
            std::find(team.begin(), team.end(), partner) == team.end())
            team.push_back(partner);
    }
    // The player himself does not count towards the limits. With limits of 1 and 3, a team of four
    // may go, while a team of five is emptied and not cut down to size.
    const int partners = static_cast<int>(team.size()) - 1;
    if (partners < limit(1) || partners > limit(2)) team.clear();
    return team;
}

// Members first; guards stand where there are none left. They have no portrait, and are known by their
// number.
std::vector<CombatStatistics> defendersOf(World& world, int guild, size_t count) {
    std::vector<CombatStatistics> defenders;
    // Members are taken in the order they are stored, not by strength, until the places are
    // filled.
    for (const Player& player : world.state().players())
        if (player.guild() == guild && defenders.size() < count) defenders.push_back(sideOf(player, world));
    // Runs only for places still open: with four wanted and two members found, guards 0 and 1 are
    // added. The result thus holds exactly as many defenders as were asked for.
    for (int number = 0; defenders.size() < count; ++number) {
        // A guard fights with the figures of the player whom ranked puts first by role; only the
        // number, portrait and name are replaced.
        CombatStatistics guard =
            sideOf(*world.ranked([](const Player& one) { return one.role(); })[0], world);
        guard.set_actorid(number);
        guard.set_iconid(0);
        guard.set_name("");
        defenders.push_back(guard);
    }
    return defenders;
}

GangGrabReplay roundOf(World& world, const Player& attacker, const CombatStatistics& defender) {
    GangGrabReplay round;
    *round.mutable_attkcombat() = sideOf(attacker, world);
    *round.mutable_defcombat() = defender;
    // The outcome is settled here from the two capacities alone, and the replay carries it along
    // with both sides and the seed.
    const bool won = beats(world, round.attkcombat().capacity(), defender.capacity());
    // The added 1 keeps the seed from being 0.
    round.set_seed(1 + world.random(1000000));
    round.set_winnerid(won ? attacker.role() : 0);  // 0 stands for the defender
    return round;
}

// Each raid is avenged once.
void forgetRaid(Guild& guild, int id) {
    auto& raids = *guild.mutable_raids();
    raids.erase(std::remove_if(raids.begin(), raids.end(),
                               [id](const GangRevengeLog& raid) { return raid.lrevengelogid() == id; }),
                raids.end());
}

// One after the other, each against another defender.
void plunder(Session& session, const GangGrabResReq& request) {
    constexpr int kExpAWin = 20, kCoinsAWin = 2000;
    Guild* mine = guildOf(session);
    const Guild* target = session.world.guild(request.grabgangid());
    // Both pointers lead to the world's stored guilds, so comparing them is enough to stop a guild
    // from plundering itself.
    if (!mine || !target || mine == target) return session.reply(kRefused);
    // The team is put together before anything is paid, so one that is refused costs no attempt.
    const std::vector<Player*> team = teamOf(session, request);
    if (team.empty()) return session.reply(kRefused);
    if (!session.pay(PLUNDERS_LEFT, 1)) return;
    auto result = session.replyOf<GangGrabResAck>();
    int wins = 0;
    // Asking for as many defenders as the team has members is what makes defenders[i] valid in the
    // loop below.
    const auto defenders = defendersOf(session.world, target->info().gangid(), team.size());
    for (size_t i = 0; i < team.size(); ++i) {
        *result.add_arrreplay() = roundOf(session.world, *team[i], defenders[i]);
        // roundOf gives 0 as the winner when the defender held, so only the attackers' wins are
        // counted. A defeat does not end the raid; the next one still goes.
        wins += result.arrreplay().rbegin()->winnerid() > 0;
        // Place 0 is the player, whose raids are limited by PLUNDERS_LEFT. Only the partners are
        // marked as having gone today, which teamOf checks.
        if (i > 0) team[i]->set_last_plunder(session.world.clock.seconds());
    }
    result.set_grabgangname(target->info().gangname());
    result.set_selfgangname(mine->info().gangname());
    // Three wins bring 60 experience and 6000 coins. The experience goes to the guild and the
    // coins to the player who led the raid; the target's record is not changed.
    result.set_getexp(wins * kExpAWin);
    result.set_getmoney(wins * kCoinsAWin);
    grow(*mine->mutable_info(), result.getexp(), session.world.tables);
    // The raid is struck from the log whatever the outcome, even if not one round was won.
    if (request.has_lrevengelogid()) forgetRaid(*mine, request.lrevengelogid());
    session.change(COINS, result.getmoney());
    session.reply(result);
}

void listRevenge(Session& session, const GangRevengeLogReq&) {
    auto log = session.replyOf<GangRevengeLogAck>();
    log.set_isend(true);
    // Without a guild the log goes out empty but still marked as complete, and not as a refusal.
    if (const Guild* guild = guildOf(session)) *log.mutable_arrlog() = guild->raids();
    session.reply(log);
}

// The guards, as strong as their guild has made them, stand before the stores, and the strongest member too.
int defenceOf(World& world, const Guild& guild) {
    int defence = 0;
    // Only the strongest member counts, so further members add nothing unless they surpass him.
    // The guards, by contrast, add up.
    for (const Player& player : world.state().players())
        if (player.guild() == guild.info().gangid()) defence = std::max(defence, powerOf(player, world));
    // The strength figure is a percentage on top: a guard with a power of 200 and a figure of 30
    // adds 200 * 130 / 100 = 260.
    for (const Guard& guard : guild.guards())
        defence +=
            powerOf(guard, world) * (100 + world.price("GuildGuard_StrengthInfo", {guard.level()}, 1)) / 100;
    return defence;
}

void suffer(World& world, Guild& guild, const Guild& raiders) {
    constexpr int kMostRaids = 10, kLoot = 15, kHonour = 10;
    // The raiding guild is represented by its leader alone. If he cannot be found, the raid does
    // not happen and leaves no entry.
    const Player* leader = world.player(raiders.info().leaderid());
    if (!leader) return;
    const bool lost = beats(world, powerOf(*leader, world), defenceOf(world, guild));
    GangInfo& info = *guild.mutable_info();
    // A guild cannot lose more than it has: with a contribution of 8 it gives up 8 and not 15. One
    // that holds loses nothing and grows by kHonour instead.
    const int loot = lost ? std::min(kLoot, info.contribution()) : 0;
    info.set_contribution(info.contribution() - loot);
    if (!lost) grow(info, kHonour, world.tables);
    // New entries go to the end, so the first is the oldest. It makes room before the new one is
    // added, and the log stays at ten.
    if (guild.raids_size() >= kMostRaids) guild.mutable_raids()->DeleteSubrange(0, 1);
    GangRevengeLog& entry = *guild.add_raids();
    entry.set_actorid(leader->role());
    entry.set_name(leader->name());
    entry.set_grabgangid(raiders.info().gangid());
    entry.set_grabgangname(raiders.info().gangname());
    entry.set_grabganglevel(raiders.info().ganglevel());
    entry.set_lostexp(loot);
    entry.set_getexp(lost ? 0 : kHonour);
    entry.set_logtime(world.clock.seconds());
    // This number comes back in the request when the guild takes revenge, and forgetRaid finds the
    // entry by it.
    entry.set_lrevengelogid(world.newId());
}

}  // namespace

// A leader whom nobody is playing invites everybody once a day, when a member has been there for a while.
void keepBanquets(Town& town) {
    constexpr int kWhile = 600;
    for (const Session* session : town.sessions) {
        if (session->kind != ServerKind::Gate || !session->player) continue;
        Guild* guild = town.world.guild(session->player->guild());
        // beginBanquet raises the count at once, so when several members of one guild are online,
        // only the first to qualify in this loop sets off the banquet.
        if (!guild || guild->info().banquettimes() > 0 || session->player->played() < kWhile) continue;
        const Player* leader = town.world.player(guild->info().leaderid());
        const Json::Value& level = town.world.tables.row("guild", "level", guild->info().ganglevel());
        // A leader who is being played is left to open the banquet himself. No payment is taken
        // here, as this is always the first one.
        if (leader && !town.world.isPlayed(*leader) && number(level, "guild_banquet"))
            beginBanquet(town, *guild);
    }
}

void raidGuilds(World& world) {
    auto& guilds = *world.state().mutable_guilds();
    // With a single guild there would be nobody else to raid it, and random would be asked to
    // choose among zero.
    if (guilds.size() < 2) return;
    // The step is at least 1 and at most the number of guilds less 1, so no guild meets itself.
    // With four guilds, guild 3 and a draw of 1 give (3 + 1 + 1) % 4 = guild 1. In each call every
    // guild is raided once, while one guild may be the raider several times.
    for (int i = 0; i < guilds.size(); ++i)
        suffer(world, guilds[i], guilds[(i + 1 + world.random(guilds.size() - 1)) % guilds.size()]);
}

// The handlers are local to this file and reach the rest of the server only through this table, so
// a new one has no effect until it is entered here.
Answers guildGameAnswers() {
    return {
        {MessageId::OpenBangquet, answer(openBanquet)},
        {MessageId::AskBangquet, answer(tellBanquet)},
        {MessageId::BangquetInfo, answer(eat)},
        {MessageId::ViewGangDungeonReq, answer(viewDungeons)},
        {MessageId::UpdateGangDungeonReq, answer(refreshDungeon)},
        {MessageId::ResetGangDungeonReq, answer(resetDungeon)},
        {MessageId::GangDungeonPassIDReq, answer(enterDungeon)},
        {MessageId::ReportGangDungeon, answer(judgeDungeon)},
        {MessageId::GangGrabRandomListReq, answer(listTargets)},
        {MessageId::GangResGrabQueryStateReq, answer(listPartners)},
        {MessageId::GangGrabResReq, answer(plunder)},
        {MessageId::GangRevengeLogReq, answer(listRevenge)},
    };
}

}  // namespace stand_in
