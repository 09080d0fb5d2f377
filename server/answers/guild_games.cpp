// What guilds do together: the banquet, the dungeon and plundering each other.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/battles.h"
#include "server/fights.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

Guild* myGuild(Session& session) { return session.world.guild(session.player->guild()); }

void openBanquet(Session& session) {
    constexpr int kMostToday = 3;
    Guild* guild = myGuild(session);
    if (!guild || guild->info().banquettimes() >= kMostToday) return session.reply(kRefused);
    guild->mutable_info()->set_banquettimes(guild->info().banquettimes() + 1);
    guild->mutable_info()->set_banquetopentime(session.world.clock.milliseconds());
    session.player->clear_eaten();
    session.reply();
}

void tellBanquet(Session& session) {
    auto state = session.replyOf<BangquetInfoRes>();
    if (session.player->has_eaten()) *state.mutable_info() = session.player->eaten();
    session.reply(state);
}

// The game names its own gains, so they are held to what a banquet can give.
void eat(Session& session, const BangquetInfo& request) {
    constexpr int kMostPoints = 300, kMostEnergy = 60, kMostCoins = 100000;
    BangquetInfo& eaten = *session.player->mutable_eaten();
    const int points = std::clamp(request.cardpoint(), 0, kMostPoints - eaten.cardpoint());
    const int energy = std::clamp(request.power(), 0, kMostEnergy - eaten.power());
    const int coins = std::clamp(request.cash(), 0, kMostCoins - eaten.cash());
    eaten.set_cardpoint(eaten.cardpoint() + points);
    eaten.set_power(eaten.power() + energy);
    eaten.set_cash(eaten.cash() + coins);
    session.change(GENERAL_POINTS, points);
    session.change(ENERGY, energy);
    session.change(COINS, coins);
    session.reply();
}

constexpr int kChallenges = 3, kChips = 3;

Dungeon& dungeonOf(Session& session, int id) {
    for (Dungeon& dungeon : *session.player->mutable_dungeons())
        if (dungeon.id() == id) return dungeon;
    Dungeon& fresh = *session.player->add_dungeons();
    fresh.set_id(id);
    fresh.set_left(kChallenges);
    fresh.set_chips(kChips);
    fresh.set_refreshed(session.world.clock.seconds());
    return fresh;
}

void viewDungeons(Session& session, const ViewGangDungeonReq& request) {
    auto view = session.replyOf<ViewGangDungeonRes>();
    for (int id : request.arrdungeon()) {
        const Dungeon& dungeon = dungeonOf(session, id);
        GangDungeonMsgInfo& info = *view.add_arrinfo();
        info.set_dungeonid(id);
        info.set_updatetime(dungeon.refreshed());
        info.set_leftnum(dungeon.left());
        info.set_chipnum(dungeon.chips());
        info.set_resetnum(dungeon.resets());
    }
    session.reply(view);
}

constexpr int kDungeonPrice = 20;

void refreshDungeon(Session& session, const UpdateGangDungeonReq& request) {
    if (!session.pay(PREMIUM, kDungeonPrice)) return;
    Dungeon& dungeon = dungeonOf(session, request.dungeonid());
    dungeon.set_refreshed(session.world.clock.seconds());
    dungeon.set_chips(kChips);
    auto result = session.replyOf<UpdateGangDungeonRes>();
    result.set_updatetime(dungeon.refreshed());
    result.set_chipnum(dungeon.chips());
    session.reply(result);
}

void resetDungeon(Session& session, const ResetGangDungeonReq& request) {
    if (!session.pay(PREMIUM, kDungeonPrice)) return;
    Dungeon& dungeon = dungeonOf(session, request.dungeonid());
    dungeon.set_resets(dungeon.resets() + 1);
    dungeon.set_left(kChallenges);
    auto result = session.replyOf<ResetGangDungeonRes>();
    result.set_resetnum(dungeon.resets());
    result.set_leftnum(dungeon.left());
    session.reply(result);
}

void enterDungeon(Session& session, const GangDungeonPassIDReq& request) {
    if (dungeonOf(session, request.ldungeonid()).left() < 1) return session.reply(kRefused);
    auto pass = session.replyOf<GangDungeonPassIDAck>();
    pass.set_npassid(session.world.newId());
    session.reply(pass);
}

void judgeDungeon(Session& session, const ActorPassInstanceReq& report) {
    answerOnce<PassGangDungeonRes>(session, report.npassid(), [&] {
        Dungeon& dungeon = dungeonOf(session, report.ninstanceid());
        dungeon.set_left(std::max(0, dungeon.left() - 1));
        Reward reward;
        reward.coins = 3000;
        reward.exp = 60;
        const auto chips =
            numbers(session.world.tables.row("guild_dungeon", "id", report.ninstanceid()), "card_chip_drop");
        if (dungeon.chips() > 0 && !chips.empty()) {
            reward.goods.push_back({chips[session.world.random(static_cast<int>(chips.size()))], 1});
            dungeon.set_chips(dungeon.chips() - 1);
        }
        auto result = session.replyOf<PassGangDungeonRes>();
        result.set_dungeonid(report.ninstanceid());
        result.set_prizemoney(reward.coins);
        result.set_prizeexp(reward.exp);
        for (const PrizeGoodsInfo& prize : grant(session, reward)) *result.add_arrprizegoods() = prize;
        return result;
    });
}

void listTargets(Session& session, const GangGrabRandomListReq&) {
    auto targets = session.replyOf<GangListRes>();
    for (const Guild& guild : session.world.state().guilds())
        if (guild.info().gangid() != session.player->guild()) *targets.add_gangs() = guild.info();
    session.reply(targets);
}

void listPartners(Session& session, const GangResGrabQueryStateReq& request) {
    auto partners = session.replyOf<GangResGrabQueryStateAck>();
    for (const Player& player : session.world.state().players()) {
        if (player.guild() != request.gangid() || &player == session.player) continue;
        GangResGrabState& partner = *partners.add_arrgrabstate();
        partner.set_name(player.name());
        partner.set_level(trait(player, LEVEL));
        partner.set_position(player.guild_position());
        partner.set_laddrank(session.world.ladderRank(player.role()));
        partner.set_contrib(player.contribution());
        partner.set_actorid(player.role());
        partner.set_lasttime(player.last_plunder());
    }
    session.reply(partners);
}

GangGrabReplay roundOf(World& world, const Player& attacker, const Player& defender) {
    const Fight result = fight(world, attacker, defender);
    GangGrabReplay round;
    round.set_seed(result.record.seed());
    round.set_winnerid(result.won ? attacker.role() : 0);  // 0 stands for the defender
    *round.mutable_attkcombat() = result.record.attkcombat();
    *round.mutable_defcombat() = result.record.defcombat();
    return round;
}

// The player and the partners fight the target's members one after the other.
void plunder(Session& session, const GangGrabResReq& request) {
    constexpr int kMostRounds = 5, kExpAWin = 20, kCoinsAWin = 2000;
    const Guild* mine = myGuild(session);
    const Guild* target = session.world.guild(request.grabgangid());
    if (!mine || !target || mine == target) return session.reply(kRefused);
    if (!session.pay(PLUNDERS_LEFT, 1)) return;
    std::vector<Player*> attackers{session.player};
    for (int role : request.arrgangmember())
        if (Player* partner = session.world.player(role);
            partner && partner->guild() == session.player->guild())
            attackers.push_back(partner);
    auto result = session.replyOf<GangGrabResAck>();
    int wins = 0;
    for (const Player& defender : session.world.state().players()) {
        const int round = result.arrreplay_size();
        if (round == kMostRounds || round == static_cast<int>(attackers.size())) break;
        if (defender.guild() != target->info().gangid()) continue;
        attackers[round]->set_last_plunder(session.world.clock.seconds());
        *result.add_arrreplay() = roundOf(session.world, *attackers[round], defender);
        wins += result.arrreplay(round).winnerid() > 0;
    }
    result.set_grabgangname(target->info().gangname());
    result.set_selfgangname(mine->info().gangname());
    result.set_getexp(wins * kExpAWin);
    result.set_getmoney(wins * kCoinsAWin);
    session.change(COINS, result.getmoney());
    session.reply(result);
}

void listRevenge(Session& session, const GangRevengeLogReq&) {
    auto log = session.replyOf<GangRevengeLogAck>();
    log.set_isend(true);
    const auto& guilds = session.world.state().guilds();
    const auto other = std::find_if(guilds.begin(), guilds.end(), [&](const Guild& guild) {
        return guild.info().gangid() != session.player->guild();
    });
    if (other == guilds.end()) return session.reply(log);
    GangRevengeLog& entry = *log.add_arrlog();
    entry.set_actorid(other->info().leaderid());
    entry.set_name(other->info().leadername());
    entry.set_grabgangid(other->info().gangid());
    entry.set_grabgangname(other->info().gangname());
    entry.set_grabganglevel(other->info().ganglevel());
    entry.set_lostexp(15);
    entry.set_logtime(session.world.clock.seconds());
    entry.set_lrevengelogid(1);
    session.reply(log);
}

}  // namespace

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
