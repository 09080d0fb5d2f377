// The ladder: challengers above the player, fights for their places, and friendly fights.
#include <algorithm>
#include <iterator>
#include <set>
#include <vector>

#include "server/answers/answers.h"
#include "server/calendar.h"
#include "server/fights.h"
#include "server/post.h"

namespace stand_in {

namespace {

// Four places near the player and the leap. challenge takes a list of this full length as the sign
// that its last place is the leap.
constexpr int kChallengers = 5;
// In seconds, as it is added to clock.seconds() after a defeat.
constexpr int kRestAfterDefeat = 600;

// Since the day began.
bool hasFallen(const WorldState& state, int rank) {
    // The earlier ladder holds roles in order of rank, so the position found is the old rank.
    // Someone who was at 3 and is now at 5 has fallen; someone not on the earlier ladder has not.
    const auto& before = state.last_ladder();
    const auto place = std::find(before.begin(), before.end(), state.ladder(rank));
    return place != before.end() && place - before.begin() < rank;
}

// The rank must lie on the ladder and the role there must belong to a known player, since neither
// is checked. Both callers stay below the ladder's size.
PVPRank rowOf(Session& session, int rank) {
    const Player& player = *session.world.player(session.world.state().ladder(rank));
    PVPRank row;
    row.set_actorid(player.role());
    row.set_rank(rank);
    row.set_name(player.name());
    row.set_iconid(trait(player, LOOK));
    row.set_level(trait(player, LEVEL));
    row.set_capacity(static_cast<float>(powerOf(player, session.world)));
    row.set_trend(hasFallen(session.world.state(), rank));
    return row;
}

// The places just above the player, or just below where there are none above. The last one is a leap, half
// the way from these to the top; near the top there is none.
std::vector<int> offeredRanks(Session& session) {
    constexpr int kNear = kChallengers - 1;
    std::vector<int> ranks;
    const int mine = session.world.ladderRank(session.player->role());
    const int size = session.world.state().ladder_size();
    // A player at rank 10 gets 6, 7, 8 and 9, and then 3 as the leap. One at rank 2 starts from 0,
    // skips himself and gets 0, 1, 3 and 4, with no leap.
    const int best = std::max(0, mine - kNear);
    for (int rank = best; rank < size && ranks.size() < kNear; ++rank)
        if (rank != mine) ranks.push_back(rank);
    // Half of a positive rank is always smaller than the rank itself, so the leap never repeats
    // one of the near places.
    if (best > 0) ranks.push_back(best / 2);
    return ranks;
}

void listChallengers(Session& session) {
    LadderList list;
    list.set_myrank(session.world.ladderRank(session.player->role()));
    for (const int rank : offeredRanks(session)) *list.add_ranker() = rowOf(session, rank);
    session.reply(list);
}

void listPage(Session& session, const RankRequest& request) {
    LadderList list;
    list.set_myrank(session.world.ladderRank(session.player->role()));
    const int size = session.world.state().ladder_size(), length = std::clamp(request.pagesize(), 1, 100);
    // The page counts from 0. With 25 places and a length of 10, page 2 holds ranks 20 to 24, and
    // page 3 begins past the end and comes back empty.
    const int first = std::clamp(request.page(), 0, size) * length;
    for (int rank = first; rank < std::min(size, first + length); ++rank)
        *list.add_ranker() = rowOf(session, rank);
    session.reply(list);
}

int restOf(const Session& session) {
    return session.world.clock.left(session.player->rest_until(), kRestAfterDefeat);
}

void tellCoolDown(Session& session) {
    PVPLoseCD wait;
    // The server counts the rest in seconds, and the message carries milliseconds.
    wait.set_losecd(restOf(session) * 1000);
    session.reply(wait);
}

void endCoolDown(Session& session) {
    // The price depends on the seconds still to wait, so it is worked out at the moment of
    // payment.
    if (!session.pay(PREMIUM, session.world.price("GetRMBCostClearLadderCD", {restOf(session)}))) return;
    session.player->clear_rest_until();
    session.reply();
}

void tellChallenges(Session& session) {
    CountInfo left;
    left.set_count(session.player->challenges());
    session.reply(left);
}

void tellBought(Session& session) {
    AddCount bought;
    bought.set_addcount(session.player->challenges_bought());
    session.reply(bought);
}

void buyChallenges(Session& session, const AddCount& request) {
    const int count = std::clamp(request.addcount(), 1, 10);
    // The price is looked up once, by the number bought before, and holds for the whole batch:
    // three at a price of 20 cost 60, even if the next purchase is dearer.
    const int price = session.world.price("GetRMBCostBuyLadderNum", {session.player->challenges_bought()});
    if (!session.pay(PREMIUM, count * price)) return;
    session.player->set_challenges(session.player->challenges() + count);
    // Raising this count by the full batch is what moves the next purchase to its new price.
    session.player->set_challenges_bought(session.player->challenges_bought() + count);
    session.reply();
}

LadderRankRewards rewardsFor(int rank) {
    // Rank 0 is the top and gets 200 points and 50000 cash; rank 10 gets 150 and 40000. The points
    // reach their floor of 10 at rank 38, the cash its floor of 1000 at rank 49.
    LadderRankRewards rewards;
    rewards.set_cardpoint(std::max(10, 200 - 5 * rank));
    rewards.set_cash(std::max(1000, 50000 - 1000 * rank));
    return rewards;
}

void tellRewards(Session& session) {
    LadderRankRewards rewards = rewardsFor(session.world.ladderRank(session.player->role()));
    // What remains of the day, in milliseconds.
    rewards.set_tick((Clock::kDay - session.world.clock.secondOfDay()) * 1000);
    session.reply(rewards);
}

// This also bounds the stored replays, since forgetUntoldFights keeps only those that some
// player's log still names.
constexpr int kFightsTold = 5;

// The flag speaks of the attacker, whoever owns the log. challenge therefore passes the same value
// for both players, and the defender's entry must not be turned around.
void logFight(Player& player, const PVPReplay& record, int id, bool won) {
    enum Outcome { kAttackerWon = 0, kAttackerLost = 1 };
    PVPRecord entry;
    entry.set_attactorid(record.attkcombat().actorid());
    entry.set_attname(record.attkcombat().name());
    entry.set_defactorid(record.defcombat().actorid());
    entry.set_defname(record.defcombat().name());
    entry.set_pvpresult(won ? kAttackerWon : kAttackerLost);
    entry.set_replayid(id);
    auto& log = *player.mutable_fights();
    *log.Add() = entry;
    // Moves the entry just added from the end to the front and the others one place back. The
    // newest thus stands first, and trimming from the end drops the oldest.
    std::rotate(log.begin(), log.end() - 1, log.end());
    while (log.size() > kFightsTold) log.RemoveLast();
}

void forgetUntoldFights(WorldState& state) {
    auto& replays = *state.mutable_replays();
    // Both fighters' logs may name the same replay, so it has to stay until the last log has let
    // go of it. Hence the numbers are gathered from all players before anything is erased.
    std::set<int> told;
    for (const Player& player : state.players())
        for (const PVPRecord& fight : player.fights()) told.insert(fight.replayid());
    // Erasing ends the validity of the iterator, so the loop goes on from the one that erase
    // returns.
    for (auto known = replays.begin(); known != replays.end();)
        known = told.count(known->first) ? std::next(known) : replays.erase(known);
}

void listFights(Session& session) {
    auto list = session.replyOf<PVPRecordList>();
    *list.mutable_record() = session.player->fights();
    session.reply(list);
}

void tellFight(Session& session, const PVPReplay& record) {
    auto result = session.replyOf<ReplayRes>();
    *result.mutable_replay() = record;
    session.reply(result);
}

void challenge(Session& session, const PVP& request) {
    Player& player = *session.player;
    Player* rival = session.world.player(request.actorid());
    // The rank sent along must still be the rival's. If others have fought in the meantime, the
    // client is told that its list is outdated, and nothing is spent.
    if (!rival || rival == &player || session.world.ladderRank(request.actorid()) != request.rank())
        return session.reply(kListOutdated);
    if (player.challenges() < 1 || restOf(session) > 0) return session.reply(kRefused);
    // The leap is dear.
    const std::vector<int> offered = offeredRanks(session);
    // Only a full list ends in a leap. For a player at rank 10, a challenge to rank 3 is special
    // and one to rank 6 is not; at rank 2 the list has four places and none is special.
    const bool special = offered.size() == kChallengers && offered.back() == request.rank();
    // Payment comes before the challenge is counted, so a player who cannot pay keeps it.
    if (special && !session.pay(PREMIUM, session.world.price("GetRMBCostLadderChallengeSecial"))) return;
    player.set_challenges(player.challenges() - 1);
    const Fight result = fight(session.world, player, *rival);
    auto& ladder = *session.world.state().mutable_ladder();
    const int mine = session.world.ladderRank(player.role());
    // Places are exchanged only when the winner stood below his rival, that is, had the larger
    // number. Beating someone further down changes nothing.
    if (result.won && request.rank() < mine) ladder.SwapElements(mine, request.rank());
    // Only the challenger has to rest after a defeat; a rival who loses does not.
    if (!result.won) player.set_rest_until(session.world.clock.seconds() + kRestAfterDefeat);
    const int id = session.world.newId();
    (*session.world.state().mutable_replays())[id] = result.record;
    logFight(player, result.record, id, result.won);
    logFight(*rival, result.record, id, result.won);
    // Has to follow both logFight calls. Before them no log would name the new replay, and it
    // would be erased at once.
    forgetUntoldFights(session.world.state());
    tellFight(session, result.record);
}

// Once a day with each.
void spar(Session& session, const PVP& request) {
    const Player* rival = session.world.player(request.actorid());
    const auto& spars = session.player->spars();
    const bool again = std::any_of(spars.begin(), spars.end(),
                                   [&](const Spar& spar) { return spar.rival() == request.actorid(); });
    if (!rival || rival == session.player || again) return session.reply(kRefused);
    session.change(FRIENDS_TODAY, 1);
    const Fight result = fight(session.world, *session.player, *rival);
    // This entry is what makes the next request against the same rival count as a repeat. Unlike
    // challenge, a friendly fight moves no places, brings no rest and is not logged or stored for
    // replay.
    Spar& known = *session.player->add_spars();
    known.set_rival(rival->role());
    known.set_winner(result.record.winnerid());
    tellFight(session, result.record);
}

void replay(Session& session, const ReplayReq& request) {
    const auto& replays = session.world.state().replays();
    const auto known = replays.find(request.id());
    // A replay is gone once it has dropped out of both fighters' logs, so an old number is
    // refused.
    if (known == replays.end()) return session.reply(kRefused);
    tellFight(session, known->second);
}

void showProfile(Session& session, const ActorPVPInfo& request) {
    const Player* player = session.world.player(request.actorid());
    if (!player) return session.reply(kRefused);
    auto profile = session.replyOf<ActorPVPInfoRes>();
    *profile.mutable_pvpinfo() = sideOf(*player, session.world);
    profile.set_level(trait(*player, LEVEL));
    // Without a guild the name is simply left unset.
    if (const Guild* guild = session.world.guild(player->guild()))
        profile.set_gangname(guild->info().gangname());
    profile.set_title(trait(*player, ARENA_TITLE));
    session.reply(profile);
}

}  // namespace

// One letter gathers what has come until it is opened.
void rewardLadderPlace(Town& town, Player& player, int days) {
    constexpr int kFeature = 9;
    constexpr char kTitle[] = "Your place on the ladder";
    const Json::Value& feature = town.world.tables.row("system_open_control", "id", kFeature);
    // Nothing is sent to players without an account, or to those below the level at which the
    // table opens this feature.
    if (!player.has_account() || trait(player, LEVEL) < number(feature, "level_limit")) return;
    const int rank = town.world.ladderRank(player.role());
    const LadderRankRewards rewards = rewardsFor(rank);
    Mail letter = letterOf(kTitle, "You stand at number " + std::to_string(rank + 1) + ". Well fought!");
    // All the days are paid at the rate of the present rank, wherever the player stood before.
    // Three days at rank 10 come to 120000 cash and 450 points.
    letter.set_cash(days * rewards.cash());
    letter.set_cardpoint(days * rewards.cardpoint());
    auto& mails = *player.mutable_mails();
    // A letter counts as waiting until it is claimed, even if it has been read. The title is what
    // marks it as one of these, so changing the title would leave earlier letters unmerged.
    const auto waiting = std::find_if(mails.begin(), mails.end(), [&](const Mail& mail) {
        return mail.title() == kTitle && mail.state() != kClaimed;
    });
    if (waiting != mails.end()) {
        letter.set_id(waiting->id());  // or an open mailbox would show both
        // The old amounts must be added before the letter is erased, since the iterator is no
        // longer valid after that.
        letter.set_cash(letter.cash() + waiting->cash());
        letter.set_cardpoint(letter.cardpoint() + waiting->cardpoint());
        mails.erase(waiting);
    }
    post(town, player, letter);
}

// Requests reach the handlers above only through this table, as they are local to this file.
// rewardLadderPlace answers no message and is called directly.
Answers ladderAnswers() {
    return {
        {MessageId::AskLadder, answer(listChallengers)},
        {MessageId::RankRequest, answer(listPage)},
        {MessageId::AskLoseCD, answer(tellCoolDown)},
        {MessageId::ClearLoseCD, answer(endCoolDown)},
        {MessageId::AskLadderCount, answer(tellChallenges)},
        {MessageId::AskBoughtLadderCount, answer(tellBought)},
        {MessageId::BuyLadderCount, answer(buyChallenges)},
        {MessageId::AskLadderRewards, answer(tellRewards)},
        {MessageId::AskPVPRecords, answer(listFights)},
        {MessageId::FightLadder, answer(challenge)},
        {MessageId::FightPlayer, answer(spar)},
        {MessageId::ReplayReq, answer(replay)},
        {MessageId::ActorPVPInfo, answer(showProfile)},
    };
}

}  // namespace stand_in
