// The world boss, whom all players wear down together. Each raid brings a new one.
#include <algorithm>

#include "Classes/proto/WorldBossPart.pb.h"
#include "server/answers/answers.h"
#include "server/battles.h"
#include "server/calendar.h"
#include "server/post.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// The boss's level as shown to players, his health at the start of a raid, and the coins for the
// last blow.
constexpr int kLevel = 30, kBossHealth = 50000000, kLastBlow = 50000;
constexpr int kLength = 50 * 60;
constexpr int kLongestFight = 5 * 60;  // with the ways there and back

// Expects the ranking with the most damage first, so those who did none stand at the end and can
// be cut off there. The result is empty while nobody has struck.
std::vector<Player*> byDamage(World& world) {
    auto ranked = world.ranked([](const Player& player) { return player.boss_damage(); });
    while (!ranked.empty() && ranked.back()->boss_damage() == 0) ranked.pop_back();
    return ranked;
}

// Null beyond the last rank that has one.
const Json::Value& prizeOf(World& world, int rank) {
    // A row holds for ranks up to its own, and the first that fits wins, so the table must ascend.
    // With rows for 1, 3 and 10, rank 2 gets the row for 3 and rank 11 none.
    for (const Json::Value& row : world.tables.table("world_boss_bonus"))
        if (rank > 0 && rank <= number(row, "dmg_rank")) return row;
    return Json::Value::nullSingleton();
}

// Reads the rank from the player, so endRaid has to set it first. A rank without a prize gets no
// letter.
void rewardRank(Town& town, Player& player) {
    const Json::Value& prize = prizeOf(town.world, player.boss_rank());
    if (prize.isNull()) return;
    Mail letter = letterOf("The Raid", "Your place: " + std::to_string(player.boss_rank()));
    letter.set_cash(number(prize, "money"));
    letter.set_cardpoint(number(prize, "card_point"));
    for (const auto& [model, count] : pilesIn(prize, "item")) {
        MailItem& item = *letter.add_otheritems();
        item.set_itemmodelid(model);
        item.set_itemcount(count);
    }
    post(town, player, letter);
}

void rewardLastBlow(Town& town, Player& player) {
    Mail letter = letterOf("The last blow", "It was yours!");
    letter.set_cash(kLastBlow);
    post(town, player, letter);
}

void endRaid(Town& town) {
    Raid& raid = *town.world.state().mutable_raid();
    // From here on strike counts no more blows, and rankOf relies on the ranks that are stored
    // below.
    raid.set_over(true);
    int rank = 0;
    for (Player* player : byDamage(town.world)) {
        player->set_boss_rank(++rank);
        rewardRank(town, *player);
        // Comes on top of the letter for the rank, so the slayer may get two.
        if (player->name() == raid.slayer()) rewardLastBlow(town, *player);
    }
}

// Those whom nobody plays strike from the raid's beginning to its end, but leave half of him to the players.
void letOthersStrike(World& world, double shareOfRaid) {
    // Damage over a whole raid: 4,000,000 for the highest level, then 85 percent of the one
    // before: 3,400,000, 2,890,000 and so on.
    constexpr double kStrongest = 4e6, kNext = 0.85;
    Raid& raid = *world.state().mutable_raid();
    double whole = kStrongest;
    for (Player* player : world.ranked([](const Player& one) { return trait(one, LEVEL); })) {
        // Those passed over do not use up a step of the series. The limit is tested before each
        // blow, so the last one may take him somewhat below half.
        if (player->has_account() || raid.health() <= kBossHealth / 2) continue;
        // This is the total up to now, not a further blow, so the result does not depend on how
        // often the function runs. Halfway through, the strongest stands at 2,000,000; if
        // 1,900,000 were counted before, the boss loses 100,000.
        const int damage = std::max(player->boss_damage(), static_cast<int>(whole * shareOfRaid));
        // Needs the player's old damage, so it must come before the new total is stored.
        raid.set_health(raid.health() - (damage - player->boss_damage()));
        player->set_boss_damage(damage);
        whole *= kNext;
    }
}

// Clears the damage and rank of all players and puts a fresh raid in place of the old, which also
// drops its slayer and its end mark. Full force that was paid for but not used stays with the
// player.
void beginRaid(World& world, int ends) {
    for (Player& player : *world.state().mutable_players()) {
        player.clear_boss_damage();
        player.clear_boss_rank();
    }
    Raid fresh;
    fresh.set_ends(ends);
    fresh.set_health(kBossHealth);
    *world.state().mutable_raid() = fresh;
}

void tellState(Session& session, const WorldBossInitReq&) {
    const Raid& raid = session.world.state().raid();
    auto state = session.replyOf<WorldBossInitAck>();
    state.set_ncurhp(raid.health());
    state.set_ncurtotaldmg(session.player->boss_damage());
    state.set_natttype(session.player->full_force());
    state.set_nmaxhp(kBossHealth);
    state.set_nbosslvl(kLevel);
    state.set_nlastatttime(session.world.clock.past(session.player->last_boss_fight()));
    session.reply(state);
}

void rank(Session& session, const WorldBossRankReq& request) {
    const Raid& raid = session.world.state().raid();
    const auto ranked = byDamage(session.world);
    auto list = session.replyOf<WorldBossRankAck>();
    // Places in this list count from 0 and include the last one asked for. With 3 players ranked,
    // a request for 0 to 9 ends at 2; with none ranked the last is -1 and the list stays empty.
    const int last = std::min<int>(request.nendrank(), static_cast<int>(ranked.size()) - 1);
    for (int place = std::max(0, request.nbgnrank()); place <= last; ++place) {
        WorldBossRankInfo& row = *list.add_arrrankinfo();
        row.set_nrank(place);
        row.set_ntotaldmg(ranked[place]->boss_damage());
        row.set_lactorid(ranked[place]->role());
        row.set_szactorname(ranked[place]->name());
    }
    if (raid.has_slayer()) list.set_szender(raid.slayer());
    session.reply(list);
}

// To whoever comes now; who is fighting goes on.
bool isClosed(const Raid& raid, const Clock& clock) {
    // Time up, raid wound up or boss fallen: each of these alone is enough.
    return clock.seconds() >= raid.ends() || raid.over() || raid.health() <= 0;
}

// Asks either for a battle or for full force in the next one.
void attack(Session& session, const AttWorldBossReq& request) {
    const Raid& raid = session.world.state().raid();
    if (isClosed(raid, session.world.clock)) return session.reply(kRefused);
    Player& player = *session.player;
    auto ack = session.replyOf<AttWorldBossAck>();
    // The pass id is sent for a battle only; a purchase of full force leaves it out.
    ack.clear_npassid();
    if (request.natttype()) {
        // Tested before the payment, so nobody pays twice for the same battle.
        if (player.full_force()) return session.reply(kRefused);
        if (!session.pay(PREMIUM, session.world.price("GetRMBCostWorldBossFight"))) return;
        player.set_full_force(true);
    } else {
        // A raid is known by the time it ends. strike compares this value to tell whether a late
        // report still belongs to the raid that is running.
        player.set_boss_raid(raid.ends());
        // judgeRaid expects this pass in the report. Each new battle replaces it, so the first
        // report for an older pass is refused.
        player.set_boss_pass(session.world.newId());
        ack.set_npassid(player.boss_pass());
    }
    ack.set_ncurhp(raid.health());
    session.reply(ack);
}

void announceEnd(Session& session) {
    WorldBossEndAck end;
    end.set_rescode(kOk);
    end.set_szender(session.player->name());
    // Goes to all who are at a gate with a player, the slayer not excepted.
    for (Session* other : session.town.sessions)
        if (other->kind == ServerKind::Gate && other->player) other->send(MessageId::WorldBossEndAck, end);
}

// True: that was the last blow.
bool strike(Session& session, int damage) {
    Raid& raid = *session.world.state().mutable_raid();
    Player& player = *session.player;
    if (raid.over() || player.boss_raid() != raid.ends()) return false;  // too late to count
    // The whole blow counts for the player, even beyond what the boss had left: with 300 health
    // and 1,000 damage the player gets 1,000 and the boss stands at 0.
    player.set_boss_damage(player.boss_damage() + damage);
    const bool stood = raid.health() > 0;
    raid.set_health(std::max(0, raid.health() - damage));
    // The last blow is the one that takes him from above 0 to 0. Later blows of the same raid
    // still add to their players' damage but leave the slayer as he is.
    if (!stood || raid.health() > 0) return false;
    raid.set_slayer(player.name());
    return true;
}

// The boss may have fallen meanwhile, or the raid be over: blows are paid all the same.
void judgeRaid(Session& session, const ActorPassInstanceReq& report) {
    Player& player = *session.player;
    // A repeated report is not held against the current pass, since a newer battle may have
    // replaced it by then.
    const bool isFirst = !session.world.reported.count(report.npassid());
    if (isFirst && report.npassid() != player.boss_pass()) return session.reply(kRefused);
    bool slain = false;
    answerOnce<WorldBossPassAck>(session, report.npassid(), [&] {
        // Keeps the reported number between nothing and the boss's full health before it touches
        // raid or reward.
        const int damage = std::clamp(report.ntotaldmg(), 0, kBossHealth);
        slain = strike(session, damage);
        player.set_last_boss_fight(session.world.clock.seconds());
        // Full force lasts for one battle and is used up by its report, even when the blow came
        // too late for the raid.
        player.clear_full_force();
        Reward reward;
        // Whole numbers, rounded down: 1,234,567 damage gives 2,469 coins and 24 points.
        reward.coins = damage / 500;
        reward.generalPoints = damage / 50000;
        grant(session, reward);
        auto ack = session.replyOf<WorldBossPassAck>();
        ack.set_prizemoney(reward.coins);
        ack.set_prizecardpoint(reward.generalPoints);
        ack.set_nisender(slain);
        return ack;
    });
    // Stays false unless the work above was done in this call, so a report that is merely answered
    // again announces nothing.
    if (slain) announceEnd(session);
}

// From 1, as things stand while the last ones fight; 0 as long as anybody may still come.
int rankOf(World& world, const Player& player) {
    const Raid& raid = world.state().raid();
    // After the end this is the rank that endRaid stored; while the raid is open it is the 0 left
    // by beginRaid. In between, the rank is worked out from the damage so far.
    if (raid.over() || !isClosed(raid, world.clock)) return player.boss_rank();
    const auto ranked = byDamage(world);
    // Compares addresses, so the player passed in must be the one in the world's state and not a
    // copy.
    const auto place = std::find(ranked.begin(), ranked.end(), &player);
    return place == ranked.end() ? 0 : static_cast<int>(place - ranked.begin()) + 1;
}

// What came with the battles, once more in sum; a result code of 0 stands for no prize.
void tellPrizes(Session& session, const WorldBossPrizeResultReq&) {
    const Raid& raid = session.world.state().raid();
    const Player& player = *session.player;
    const int damage = player.boss_damage();
    auto prizes = session.replyOf<WorldBossPrizeResultAck>(damage ? kOk : kNothing);
    prizes.set_ntotalmoney(damage / 500);
    prizes.set_ntotalcardpoint(damage / 50000);
    // Prizes for rank and last blow are left out of the message unless they are set below.
    prizes.clear_nrankmoney();
    prizes.clear_nrankcardpoint();
    prizes.clear_nendermoney();
    // Rank 0 finds no row, so players without damage, and all while the raid is open, are told of
    // no prize for rank.
    if (const Json::Value& prize = prizeOf(session.world, rankOf(session.world, player)); !prize.isNull()) {
        prizes.set_nrankmoney(number(prize, "money"));
        prizes.set_nrankcardpoint(number(prize, "card_point"));
    }
    if (player.name() == raid.slayer()) prizes.set_nendermoney(kLastBlow);
    session.reply(prizes);
}

}  // namespace

// Drives the raid from outside and is meant to be called again and again: it winds up the old
// raid, begins the next and lets the unplayed strike. A call between two changes merely brings
// their damage up to the present time.
void keepRaid(Town& town) {
    World& world = town.world;
    const Raid& raid = world.state().raid();
    const int now = world.clock.seconds(), ofDay = world.clock.secondOfDay(now);
    // The first result is the number of seconds until the end, the second tells whether a raid is
    // on. The end stays the same throughout a raid as the seconds run down, so a different one
    // means a new raid.
    const int ends = now + world.price("CheckWorldBossOpen", {ofDay, 0});
    const bool isOpen = world.price("CheckWorldBossOpen", {ofDay, 0}, 1) != 0;
    const bool isNext = isOpen && ends != raid.ends();
    // Whoever has entered in time fights to the end.
    if (raid.has_ends() && !raid.over() && (isNext || now >= raid.ends() + kLongestFight)) endRaid(town);
    // Must follow the winding up, because it clears the damage from which the ranks are made.
    if (isNext) beginRaid(world, ends);
    // The share of the raid that has passed: with 750 of the 3,000 seconds left it is 0.75.
    if (isOpen) letOthersStrike(world, 1 - static_cast<double>(ends - now) / kLength);
}

Answers bossAnswers() {
    return {
        {MessageId::WorldBossInitReq, answer(tellState)},
        {MessageId::WorldBossRankReq, answer(rank)},
        {MessageId::AttWorldBossReq, answer(attack)},
        {MessageId::ReportWorldBoss, answer(judgeRaid)},
        {MessageId::WorldBossPrizeResultReq, answer(tellPrizes)},
    };
}

}  // namespace stand_in
