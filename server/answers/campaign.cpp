// Campaign stages: leave to fight, results, sweeps, resets and star rewards.
#include <algorithm>

#include "server/answers/answers.h"
#include "server/battles.h"
#include "server/calendar.h"
#include "server/general.h"
#include "server/rewards.h"
#include "server/season.h"

namespace stand_in {

namespace {

constexpr int kStars = 3;  // at most, and the mask of a difficulty's two bits

// The chapter comes from the stage's table row, so the range is of chapters, not of stage ids.
// Both ends, 51 and 99, count as hero chapters.
bool isHeroStage(World& world, int stage) {
    constexpr int kFirstHeroChapter = 51, kLastHeroChapter = 99;
    const int chapter = number(world.tables.stage(stage), "chapter_id");
    return chapter >= kFirstHeroChapter && chapter <= kLastHeroChapter;
}

// Hero stages and the school's trials have one fight a day: the bit above their stars, which are of one and
// of three difficulties, says that it is over. Other stages have no such bit.
int foughtTodayBit(World& world, int stage) {
    constexpr int kFirstTrial = 401, kLastTrial = 500;
    if (isHeroStage(world, stage)) return 1 << 2;
    return stage >= kFirstTrial && stage <= kLastTrial ? 1 << 6 : 0;
}

// Only the day's bit goes and the stars stay: a trial at 67 (64 + 3) falls back to 3. For a stage
// without such a bit the mask is 0, and the record keeps its value.
void allowAgain(World& world, Stage& record) {
    record.set_pass(record.pass() & ~foughtTodayBit(world, record.id()));
}

const Json::Value& vipRow(Session& session) {
    return session.world.tables.row("vip_config", "vip_level", trait(*session.player, VIP));
}

// Of those whom a stage names, by falling stars.
int joiningGeneral(World& world, const Json::Value& stage) {
    constexpr int kJoinsOneIn = 3;
    // The first place stands for the most stars. With five places of which the first and the third
    // are set, the list becomes 5 and 3. A result of 0 means that nobody joins.
    const auto places = numbers(stage, "card_drop");
    std::vector<int> stars;
    for (std::size_t i = 0; i < places.size(); ++i)
        if (places[i]) stars.push_back(static_cast<int>(places.size() - i));
    if (stars.empty() || world.random(kJoinsOneIn)) return 0;
    return anyGeneral(world, stars[static_cast<std::size_t>(world.random(static_cast<int>(stars.size())))]);
}

// This only works out a reward; the callers hand it to grant. It draws at random, so a second call
// for the same battle may differ: take one result and use it both for granting and for telling.
Reward rewardOf(Session& session, int stage) {
    constexpr int kCoinsALevel = 40, kExpAnEnergy = 5, kDropOneIn = 2;
    const Json::Value& row = session.world.tables.stage(stage);
    Reward reward;
    // A stage without an enemy level uses its design level, and failing that 1. Level 10 gives 200
    // + 40 * 10 = 600 coins.
    reward.coins = 200 + kCoinsALevel * number(row, "enemy_level", number(row, "design_level", 1));
    reward.exp = kExpAnEnergy * std::max(1, number(row, "action", 6));
    const bool isHero = isHeroStage(session.world, stage);
    if (isHero) {
        // The bonus is in tenths, and 10 changes nothing. With 15, 600 coins become 900.
        // Multiplying before dividing keeps the fraction that whole numbers would lose.
        const int tenths = number(vipRow(session), "adv_hero_bonus", 10);
        reward.coins = reward.coins * tenths / 10;
        reward.exp = reward.exp * tenths / 10;
    }
    // At most one pile drops. The test for an empty list comes first, so that a stage without
    // drops never picks an index from nothing.
    const auto drops = pilesIn(row, isHero ? "hero_item_drop" : "item_drop");
    if (!drops.empty() && session.world.random(kDropOneIn) == 0)
        reward.goods.push_back(drops[session.world.random(static_cast<int>(drops.size()))]);
    if (const int general = joiningGeneral(session.world, row)) reward.goods.push_back({general, 1});
    return unpack(session.world.tables, reward);
}

// Finds the stage's record or adds an empty one, so that each stage has one record. The reference
// leads into the player's own list: what is written to it changes him, and merely asking for an
// unknown stage makes his list longer.
Stage& recordOf(Player& player, int stage) {
    for (Stage& known : *player.mutable_stages())
        if (known.id() == stage) return known;
    Stage& fresh = *player.add_stages();
    fresh.set_id(stage);
    fresh.set_pass(0);
    return fresh;
}

// Keeps the better of the old and new stars for one difficulty, and marks the day's fight as over
// where the stage has such a bit. A mode outside 0 to 2 has no place in the record, so nothing is
// written then, not even the day's bit.
void recordWin(Session& session, int stage, int mode, int stars) {
    if (mode < 0 || mode > 2) return;
    Stage& record = recordOf(*session.player, stage);
    // Each mode owns two bits. With pass 6, mode 1 and three stars, the shift is 2, the old stars
    // are 1 and the best is 3; clearing the pair leaves 2, and adding 12 makes 14. Mode 0 keeps
    // its 2 stars.
    const int shift = 2 * mode, best = std::max(record.pass() >> shift & kStars, stars);
    record.set_pass((record.pass() & ~(kStars << shift)) | best << shift);
    record.set_pass(record.pass() | foughtTodayBit(session.world, stage));
}

// A stage without a daily bit is always open, and the answer comes before recordOf could add a
// record for it.
bool mayFight(Session& session, int stage) {
    const int fought = foughtTodayBit(session.world, stage);
    return !fought || !(recordOf(*session.player, stage).pass() & fought);
}

// The chat hears from the game as well.
void passTime(Session& session) {
    if (session.kind != ServerKind::Gate) return;
    // A connection may have no player yet, so that is tested first. The new figure is sent only
    // when liftSpirits says that something changed.
    if (session.player && liftSpirits(session)) tellSpirits(session);
}

// When this fails the caller just returns, without a reply of its own: the answer to the player is
// left to session.pay.
bool payEnergy(Session& session, int stage) {
    return session.pay(ENERGY, number(session.world.tables.stage(stage), "action"));
}

// A template because reports and sweeps answer with different messages that have the same prize
// fields.
template <class Ack>
void tellPrizes(Ack& ack, const Reward& reward, const std::vector<PrizeGoodsInfo>& prizes) {
    ack.set_nprizemoney(reward.coins);
    ack.set_nprizeexp(reward.exp);
    for (const PrizeGoodsInfo& prize : prizes) *ack.add_arrprizegoods() = prize;
}

// Energy is only checked here. It is taken in judge, when the battle is reported, so a battle that
// is never reported costs nothing. The new pass id is what judge goes by to answer once.
void grantPass(Session& session, const ActorPassIDReq& request) {
    const int stage = request.linstanceid(), cost = number(session.world.tables.stage(stage), "action");
    if (trait(*session.player, ENERGY) < cost || !mayFight(session, stage)) return session.reply(kRefused);
    auto ack = session.replyOf<ActorPassIDAck>();
    ack.set_npassid(session.world.newId());
    session.reply(ack);
}

// A battle that was won, or skipped by a VIP.
template <class Report>
void judge(Session& session, const Report& report, int stars, Naming naming) {
    // Worked out before answerOnce because both the callback and the message after it need it.
    // Whatever changes the player stays inside the callback; outside it, the change would be made
    // again for a repeated report.
    const bool isYesterdays = beganBeforeToday(session, report.npassid());
    answerOnce<ActorPassInstanceAck>(session, report.npassid(), [&] {
        const int stage = report.ninstanceid(), cost = number(session.world.tables.stage(stage), "action");
        // The battle is over by now, so a shortage doesn't refuse it: with a cost of 6 and 4 left,
        // 4 are taken and the energy stops at 0.
        session.change(ENERGY, -std::min(cost, trait(*session.player, ENERGY)));
        recordWin(session, stage, report.nmode(), stars);
        // This must follow recordWin, which has just set the day's bit. A battle begun yesterday
        // keeps its stars but leaves today's fight open; in the other order the bit would stay
        // set.
        if (isYesterdays) allowAgain(session.world, recordOf(*session.player, stage));
        const Reward reward = rewardOf(session, stage);
        auto ack = session.replyOf<ActorPassInstanceAck>();
        ack.set_nstarcount(stars);
        tellPrizes(ack, reward, grant(session, reward, naming));
        // rewardOf puts no energy into the reward itself, so there is some only if unpack brought
        // it.
        if (reward.energy) ack.set_nprizeenergy(reward.energy);
        return ack;
    });
    // The game counts every victory for today.
    if (isYesterdays) session.send(MessageId::HeroInstanceResetAck, HeroInstanceResetAck());
}

// The count comes from the device and must fit two bits. An unclamped 4 would spill over the stars
// of its difficulty into the bits above them.
void judgeStage(Session& session, const ActorPassInstanceReq& report) {
    judge(session, report, std::clamp(report.nstarcount(), 0, kStars), Naming::ByDatabaseId);
}

// A skipped battle has no star count to read and is entered with all three. Its prizes are named
// by model, those of a reported one by database id.
void skip(Session& session, const VIPPassInstanceReq& report) {
    judge(session, report, kStars, Naming::ByModel);
}

// A sweep has no pass id and isn't answered through answerOnce: each request pays and is rewarded
// anew. Whether the stage is open is asked before paying, so that a refusal costs no energy.
void sweep(Session& session, const AutoPassInstanceReq& request) {
    if (!mayFight(session, request.ninstanceid())) return session.reply(kRefused);
    if (!payEnergy(session, request.ninstanceid())) return;
    // Zero stars in mode 0 can't beat what is there, so the call only sets the day's bit. Stages
    // without one are passed over and get no empty record.
    if (foughtTodayBit(session.world, request.ninstanceid())) recordWin(session, request.ninstanceid(), 0, 0);
    const Reward reward = rewardOf(session, request.ninstanceid());
    auto ack = session.replyOf<AutoPassInstanceAck>();
    tellPrizes(ack, reward, grant(session, reward, Naming::ByDatabaseId));
    session.reply(ack);
}

// The list borrows the Stage message for counting: here the id is a chapter and pass is its number
// of resets, not stars.
int resetsOf(const Player& player, int chapter) {
    for (const Stage& reset : player.resets())
        if (reset.id() == chapter) return reset.pass();
    return 0;
}

void addReset(Player& player, int chapter) {
    for (Stage& reset : *player.mutable_resets())
        if (reset.id() == chapter) return reset.set_pass(reset.pass() + 1);
    Stage& reset = *player.add_resets();
    reset.set_id(chapter);
    reset.set_pass(1);
}

// Counts one reset and reopens each fought stage of the chapter, with its stars kept. It takes no
// payment; the callers must have done that before.
void renewChapter(Session& session, int chapter) {
    addReset(*session.player, chapter);
    for (Stage& record : *session.player->mutable_stages())
        if (number(session.world.tables.stage(record.id()), "chapter_id") == chapter)
            allowAgain(session.world, record);
}

void countHeroResets(Session& session, const HInstanceResetQueryReq& request) {
    auto ack = session.replyOf<HInstanceResetQueryAck>();
    ack.set_nresetcount(resetsOf(*session.player, request.nchapterid()));
    session.reply(ack);
}

// Payment comes first, so a player who can't pay keeps the chapter and its count as they were.
void resetHeroChapter(Session& session, const HInstanceResetReq& request) {
    if (!session.pay(PREMIUM, session.world.price("GetRMBCostHeroChapter"))) return;
    renewChapter(session, request.nchapterid());
    session.reply();
}

void countSkillResets(Session& session, const SkillInstanceResetQueryReq& request) {
    auto ack = session.replyOf<SkillInstanceResetQueryAck>();
    ack.set_nresetcount(resetsOf(*session.player, request.nchapterid()));
    session.reply(ack);
}

// From the skill tree the game doesn't ask for today's resets; and a day that began meanwhile gives the fight
// for nothing.
void resetSkillStage(Session& session, const SkillInstanceResetReq& request) {
    constexpr int kNoneLeft = 63;
    const int trial = request.nchapterid();  // its one stage has the chapter's id
    if (!mayFight(session, trial)) {
        // With two resets allowed, the third request finds 2 >= 2 and is turned away before
        // anything is paid.
        if (resetsOf(*session.player, trial) >= number(vipRow(session), "skillchapter_reset_times"))
            return session.reply(static_cast<ResultCode>(kNoneLeft));
        if (!session.pay(PREMIUM, session.world.price("GetRMBCostSkillChapterReset"))) return;
        renewChapter(session, trial);
    }
    auto ack = session.replyOf<SkillInstanceResetAck>();
    // The count is read after the reset, so it includes the one just paid for; if the fight was
    // open anyway it is unchanged.
    ack.set_nresetcount(resetsOf(*session.player, trial));
    session.reply(ack);
}

// One bit a reward, 32 to a word; false when it was set before.
bool claim(google::protobuf::RepeatedField<int>& words, int reward) {
    // Rewards count from 1: number 32 is the last bit of word 0, number 33 the first of word 1.
    // The bit is unsigned because the 32nd would not fit a signed shift.
    const int word = (reward - 1) / 32;
    const unsigned bit = 1u << (reward - 1) % 32;
    while (words.size() <= word) words.Add(0);
    if (static_cast<unsigned>(words[word]) & bit) return false;
    words[word] = static_cast<int>(static_cast<unsigned>(words[word]) | bit);
    return true;
}

void claimStarReward(Session& session, const ChapterStarShopReq& request) {
    const Json::Value& row = session.world.tables.row("chapter_star", "id", request.lid());
    // The order matters: claim sets the bit as it tests it, so it must come last, or a refused
    // request would use up the reward. Ids below 1 have to be stopped before it, since they would
    // give a negative shift.
    if (!row.isObject() || request.lid() < 1 ||
        !claim(*session.player->mutable_star_rewards(), request.lid()))
        return session.reply(kRefused);
    Reward reward;
    reward.coins = number(row, "money");
    reward.premium = number(row, "rmb");
    reward.goods = pilesIn(row, "item");
    grant(session, reward);
    session.reply();
}

// Who came to the game first has won first.
void listFirstWins(Session& session, const InstanceRankReq& request) {
    // A mode out of range becomes the nearest valid one here, whereas recordWin ignores it.
    const int shift = 2 * std::clamp(request.lmode(), 0, 2);
    auto ranks = session.replyOf<InstanceRankAck>();
    for (const Player* player : session.world.ranked([](const Player& player) { return -player.role(); })) {
        for (const Stage& stage : player->stages()) {
            // One star in the chosen difficulty is enough to be listed; wins in other difficulties
            // don't count.
            if (stage.id() != request.linstanceid() || !(stage.pass() >> shift & kStars)) continue;
            InstanceFirstKill& win = *ranks.add_firstkillarray();
            win.set_szactorname(player->name());
            // The role number stands in for the time, in the same order as the list.
            win.set_llogtime(player->role());
        }
    }
    session.reply(ranks);
}

}  // namespace

// Reopens the daily fights of one player, in all chapters at once. Stars and the counts of resets
// are left alone.
void renewStages(World& world, Player& player) {
    for (Stage& record : *player.mutable_stages()) allowAgain(world, record);
}

// The handlers are local to this file and are reached through this table. A reported stage and a
// skipped one end in the same judge.
Answers campaignAnswers() {
    return {
        {MessageId::KeepAlive, answer(passTime)},
        {MessageId::ActorPassIDReq, answer(grantPass)},
        {MessageId::ReportStage, answer(judgeStage)},
        {MessageId::VIPPassInstanceReq, answer(skip)},
        {MessageId::AutoPassInstanceReq, answer(sweep)},
        {MessageId::HInstanceResetQueryReq, answer(countHeroResets)},
        {MessageId::HInstanceResetReq, answer(resetHeroChapter)},
        {MessageId::SkillInstanceResetQueryReq, answer(countSkillResets)},
        {MessageId::SkillInstanceResetReq, answer(resetSkillStage)},
        {MessageId::InstanceRankReq, answer(listFirstWins)},
        {MessageId::ChapterStarShopReq, answer(claimStarReward)},
    };
}

}  // namespace stand_in
