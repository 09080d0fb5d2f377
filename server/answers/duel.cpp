// Simulated duels: a battle on the player's device against another player's line-up.
#include <algorithm>

#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "server/answers/answers.h"
#include "server/battles.h"
#include "server/calendar.h"
#include "server/post.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// Both are in seconds, like the clock they are compared with.
constexpr int kSeasonLength = 30 * Clock::kDay, kRest = 120;
// Limits what is sent, not what is kept in the player's log.
constexpr int kLogged = 8;

int restOf(Session& session) { return session.world.clock.left(session.player->duel_rest_until(), kRest); }

// Goes backwards, so the newest duel comes first: of ten entries, the tenth down to the third are
// sent.
void tellLog(Session& session) {
    const auto& log = session.player->duel_log();
    PseudoInstantPVPLogList list;
    for (auto entry = log.rbegin(); entry != log.rend() && list.logs_size() < kLogged; ++entry)
        *list.add_logs() = *entry;
    session.send(MessageId::PseudoInstantPVPLogList, list);
}

// The highest score comes first, so a player's place in this list plus one is his rank.
std::vector<Player*> byScore(Session& session) {
    return session.world.ranked([](const Player& player) { return player.duel_score(); });
}

// At the season's end, for whoever has fought in it.
int bonusOf(const Player& player) { return player.has_duel_score() ? player.duel_score() / 10 : 0; }

void tellStanding(Session& session) {
    const auto ranked = byScore(session);
    // Seasons are counted from the clock's zero, as in keepDuels, and not from anybody's first
    // duel. On day 75 the season began on day 60 and ends on day 90.
    const int now = session.world.clock.seconds(), start = now - now % kSeasonLength;
    PlayerPseudoInstantPVPData data;
    data.set_score(session.player->duel_score());
    data.set_rank(static_cast<int>(std::find(ranked.begin(), ranked.end(), session.player) - ranked.begin()) +
                  1);
    data.set_honour(session.player->honour());
    // The same sum that endSeason pays, so the promise holds as long as the score does.
    data.set_predicthonour(bonusOf(*session.player));
    data.set_pvpcount(session.player->duels());
    data.set_season(0);
    data.set_seasonstarttime(start);
    data.set_seasonendtime(start + kSeasonLength);
    data.set_pvpcd(restOf(session));
    session.reply(data);
    tellLog(session);
}

void rank(Session& session, const PseudoInstantPVPRankReq& request) {
    const auto ranked = byScore(session);
    PseudoInstantPVPRankList list;
    // Places count from 1 and the end is cut to the number of players: of 20 players, 15 to 30
    // gives six rows. If the start lies beyond the end, the list is empty.
    const int last = std::min<int>(request.toindex(), static_cast<int>(ranked.size()));
    for (int place = std::max(1, request.fromindex()); place <= last; ++place) {
        const Player& player = *ranked[place - 1];
        PseudoInstantPVPRankMember& row = *list.add_members();
        row.set_rank(place);
        row.set_actorid(player.role());
        row.set_actorname(player.name());
        row.set_score(player.duel_score());
    }
    // The number of rows in this answer, not of all who are ranked.
    list.set_membercount(list.members_size());
    session.reply(list);
}

// Somebody of about the same score.
void findEnemy(Session& session) {
    const Player* enemy = nullptr;
    const auto distance = [&](const Player& player) {
        return std::abs(player.duel_score() - session.player->duel_score());
    };
    // The player himself and those without a line-up are passed over. Only a smaller distance
    // replaces the choice, so among equals the first in the list is taken.
    for (const Player& player : session.world.state().players())
        if (&player != session.player && player.line_up_size() &&
            (!enemy || distance(player) < distance(*enemy)))
            enemy = &player;
    if (!enemy || restOf(session) > 0) return session.reply(kRefused);
    auto found = session.replyOf<PseudoInstantPVPEnemy>();
    *found.mutable_statistics() = sideOf(*enemy, session.world);
    // Each search gives a new pass id, which judgeDuel uses to answer a report once.
    found.mutable_statistics()->set_passid(session.world.newId());
    *found.mutable_skill()->mutable_arrskill() = enemy->skills();
    // Kept for logDuel, because the report isn't read for the enemy. A new search replaces it, so
    // the last one found is the one logged.
    session.player->set_duel_enemy(enemy->role());
    session.reply(found);
}

// Writes to the player's own log only; the enemy's is untouched. If the enemy can't be found any
// more, nothing is logged or sent.
void logDuel(Session& session, int result, int gained) {
    const Player* enemy = session.world.player(session.player->duel_enemy());
    if (!enemy) return;
    PseudoInstantPVPLogItem& entry = *session.player->add_duel_log();
    entry.set_actorid(session.player->role());
    entry.set_actorname(session.player->name());
    entry.set_targetactorid(enemy->role());
    entry.set_targetactorname(enemy->name());
    entry.set_result(result);
    entry.set_offsetscore(gained);
    tellLog(session);
}

void judgeDuel(Session& session, const ActorPassInstanceReq& report) {
    constexpr int kWon = 20, kLost = -10, kHonour = 15;
    // Score, honour, rest and log change inside the callback, so that they are bound to the one
    // answer for this pass id.
    answerOnce<SubmitPseudoInstantPVPAck>(session, report.npassid(), [&] {
        Player& player = *session.player;
        const bool won = report.nstarcount() > 0;
        const int gained = won ? kWon : kLost;
        // The score stops at 0: 5 points and a defeat leave 0, not -5. Even a 0 that is set here
        // marks the player as having fought, which has_duel_score asks at the season's end.
        player.set_duel_score(std::max(0, player.duel_score() + gained));
        player.set_duels(player.duels() + 1);
        if (won) player.set_honour(player.honour() + kHonour);
        // The rest runs from the report, not from the moment the enemy was found.
        player.set_duel_rest_until(session.world.clock.seconds() + kRest);
        logDuel(session, won, gained);
        auto ack = session.replyOf<SubmitPseudoInstantPVPAck>();
        ack.set_result(won);
        ack.set_currentscore(player.duel_score());
        ack.set_addscore(gained);
        return ack;
    });
}

// Without a rest there is nothing to buy, and the reply is good without payment. Otherwise the
// price depends on the seconds still left.
void endRest(Session& session) {
    const int rest = restOf(session);
    if (rest == 0) return session.reply();
    if (!session.pay(PREMIUM, session.world.price("Arena_RTPK_GetClearCDInfo", {rest}))) return;
    session.player->clear_duel_rest_until();
    session.reply();
}

void spendHonour(Session& session, const PseudoInstantPVPHonourExchange& request) {
    const Json::Value& row = session.world.tables.row("real_time_pvp_shop", "id", request.id());
    const auto item = numbers(row, "item");
    const int price = number(row, "price");
    // The item must be a pair of model and count. This is tested together with the honour, before
    // any is taken.
    if (item.size() < 2 || session.player->honour() < price) return session.reply(kRefused);
    session.player->set_honour(session.player->honour() - price);
    // The zeros leave the other parts of the reward empty; only the goods are given.
    grant(session, {0, 0, 0, 0, {{item[0], item[1]}}});
    session.reply();
}

// Turns a tenth of the score into honour, rounded down: 57 points bring 5. The score is cleared
// last, since both the bonus and the letter read it. Clearing also removes the mark of having
// fought, so a second call pays nothing.
void endSeason(Town& town, Player& player) {
    if (!player.has_account() || !player.has_duel_score()) return;
    const int honour = bonusOf(player);
    player.set_honour(player.honour() + honour);
    post(town, player,
         letterOf("The duels of the season", "Your score was " + std::to_string(player.duel_score()) +
                                                 ". It brought you " + std::to_string(honour) +
                                                 " honour for the shop. A new season has begun."));
    player.clear_duel_score();
}

}  // namespace

void keepDuels(Town& town) {
    WorldState& state = town.world.state();
    const int season = town.world.clock.seconds() / kSeasonLength;
    // On the very first run no season is stored, so nobody is paid and the number is just set. If
    // several seasons passed meanwhile, the scores are still settled once.
    if (state.has_duel_season() && state.duel_season() < season)
        for (Player& player : *state.mutable_players()) endSeason(town, player);
    state.set_duel_season(lastBegun(town.world, state.duel_season(), season, 1));
}

// tellStanding, findEnemy and endRest take no request data; the other three read theirs from the
// message.
Answers duelAnswers() {
    return {
        {MessageId::AskDuel, answer(tellStanding)},
        {MessageId::PseudoInstantPVPRankReq, answer(rank)},
        {MessageId::AskDuelEnemy, answer(findEnemy)},
        {MessageId::ReportDuel, answer(judgeDuel)},
        {MessageId::ClearDuelCD, answer(endRest)},
        {MessageId::PseudoInstantPVPHonourExchange, answer(spendHonour)},
    };
}

}  // namespace stand_in
