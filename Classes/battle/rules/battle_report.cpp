/*
 * Turns a decided battle into one request to the server, and its answer into one verdict for the
 * player. From the constructor on it hears what can come during the fight: the pass id, which is
 * put into the battle's record, the fall of a world boss and chapter prizes. send() adds the
 * listeners for the answers and then chooses between a skip request, the full record and a plain
 * defeat. After a request, await() starts the timers. The answers and the timers share answered_,
 * so whichever comes first decides and later ones find the matter closed.
 */
#include "Classes/battle/rules/battle_report.h"

#include "Classes/model/game_global.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"

namespace {

constexpr int accepted = 1, allStars = 3;
// The names of the two timers. answered() stops them by the same names.
constexpr char again[] = "checkPass", enough[] = "giveUp";

// By PVEMode.
constexpr struct {
    // Carries the record. giveUp() also finds by it the reply that is still being waited for.
    MessageId report;
    // isRepeated lets checkPass() send the record again; isAlsoForLost reports a defeat too,
    // instead of going straight to battleLost(). The rows are picked by the mode's number, so
    // their order must follow PVEMode and a new mode needs a row.
    bool isRepeated, isAlsoForLost;
} roads[] = {{MessageId::ReportStage, true, false},
             {MessageId::ReportStage, false, false},
             {MessageId::ReportWorldBoss, false, true},
             {MessageId::ReportGangDungeon, true, false},
             {MessageId::ReportDuel, true, true}};

bool isCampaign(const Battle& battle) { return battle.isMode(PVE_MODE_CHAPTER); }
bool isStage(const Battle& battle) { return isCampaign(battle) || battle.isMode(PVE_MODE_WORLD_WAR); }

template <class Prizes>
std::vector<PrizeGoodsInfo> listOf(const Prizes& prizes) {
    // Copies the prizes, so the list does not depend on the message it came in.
    return {prizes.begin(), prizes.end()};
}

}  // namespace

// Ack is deduced from the method alone. Nothing checks that it belongs to the id, so each pair
// must be matched by hand.
template <class Ack>
void BattleReport::hear(MessageId id, void (BattleReport::*method)(const Ack&)) {
    engine::notices().observe<Frame>(
        this, describe(id), [=](const Frame& frame) { (this->*method)(readBody<Ack>(frame.payload)); });
}

BattleReport::BattleReport(Battle& battle, BattleVerdict& verdict) : battle_(battle), verdict_(verdict) {
    hear(MessageId::ActorPassIDAck, &BattleReport::passGranted);
    hear(MessageId::WorldBossEndAck, &BattleReport::bossFell);
    engine::notices().observe<Frame>(this, describe(MessageId::ChapterBonusAck), [this](const Frame& frame) {
        if (isCampaign(battle_))
            verdict_.chapterRewarded(listOf(readBody<ChapterBonusAck>(frame.payload).arrprizegoods()));
    });
}

void BattleReport::send() {
    // Whatever came earlier was a late word on another battle.
    hear(MessageId::ActorPassInstanceAck, &BattleReport::stageJudged);
    hear(MessageId::PassGangDungeonRes, &BattleReport::dungeonJudged);
    hear(MessageId::WorldBossPassAck, &BattleReport::bossJudged);
    hear(MessageId::SubmitPseudoInstantPVPAck, &BattleReport::duelEnded);
    global().setInBattle(false);
    // A skip is looked at before the outcome: a skipped campaign battle sends no record, won or
    // not.
    if (battle_.vipSkip() && isCampaign(battle_))
        sendSkip();
    else if (battle_.hasWon() || roads[battle_.setup().mode].isAlsoForLost)
        sendRecord();
    else
        verdict_.battleLost();
}

void BattleReport::sendSkip() {
    VIPPassInstanceReq request;
    request.set_ninstanceid(battle_.setup().stage->id);
    request.set_nmode(battle_.setup().difficulty);
    request.set_npassid(battle_.record().npassid());
    sendMessage(MessageId::VIPPassInstanceReq, &request);
    // Not repeated, because checkPass() would send the battle's record and not this request.
    await(false);
}

void BattleReport::sendRecord() {
    ActorPassInstanceReq& record = battle_.record();
    record.set_time(global().getServerTime());
    record.set_ninstanceid(battle_.setup().stage->id);
    const bool counts = isStage(battle_) || battle_.isMode(PVE_MODE_RTPK);
    // Modes without stars of their own report the full three.
    record.set_nstarcount(counts ? battle_.stars() : allStars);
    record.set_nmode(isStage(battle_) ? battle_.setup().difficulty : 0);
    if (battle_.isMode(PVE_MODE_WORLD_BOSS)) record.set_ntotaldmg(battle_.getBossDamage());
    if (battle_.isMode(PVE_MODE_RTPK)) engine::log(record.ShortDebugString());
    const auto& road = roads[battle_.setup().mode];
    // One that is too long will be so for ever.
    if (!sendMessage(road.report, &record)) return lose(LOSE_INVALID);
    await(road.isRepeated);
}

// Given up in the end, or the player would look at a finished battle for ever.
void BattleReport::await(bool isRepeated) {
    // In seconds: room for repeats after about 20 and 40 before it is given up at 60.
    constexpr float patience = 20, longest = 60;
    if (isRepeated) engine::scheduler().schedule(this, again, patience, [this](float) { checkPass(); });
    engine::scheduler().schedule(this, enough, longest, [this](float) { giveUp(); });
}

// The record has not changed since: the server knows it by its pass id.
void BattleReport::checkPass() {
    // While the schedule still holds the first report, a second would only double it.
    const MessageId report = roads[battle_.setup().mode].report;
    if (!QXNet::instance()->schedule().holds(report)) sendMessage(report, &battle_.record());
}

// Asks and marks in one. The first caller gets false, stops both timers and must deliver the
// verdict; whoever comes later gets true and has to keep quiet.
bool BattleReport::answered() {
    if (std::exchange(answered_, true)) return true;
    for (const char* timer : {again, enough}) engine::scheduler().unschedule(this, timer);
    return false;
}

void BattleReport::giveUp() {
    if (answered()) return;
    const MessageKind* report = findMessage(roads[battle_.setup().mode].report);
    QXNet::instance()->recvWaitMsg(report->replies[0]);  // or touches would stay blocked
    verdict_.unanswered();
}

void BattleReport::lose(LoseReason reason) {
    if (answered()) return;
    // Set before the verdict is told, which reads the reason from the battle.
    battle_.setLoseReason(reason);
    verdict_.battleLost();
}

void BattleReport::passGranted(const ActorPassIDAck& ack) {
    raiseResultCode(ack.rescode());
    battle_.record().set_npassid(ack.npassid());
}

void BattleReport::stageJudged(const ActorPassInstanceAck& ack) {
    if (!isStage(battle_)) return;
    // Done for a late answer too, before the test below.
    global().setStagePassID(-1);
    // Only reads the flag. Marking it here with answered() would make lose() below return at once,
    // and the player would hear nothing.
    if (answered_) return;
    raiseResultCode(ack.rescode());
    // A skipped battle takes the server's stars if it sent them; one that was fought keeps its
    // own. A skip answered with 2 shows 2, and one with 0 counts as a defeat below.
    const int stars = battle_.vipSkip() && ack.has_nstarcount() ? ack.nstarcount() : battle_.stars();
    if (ack.rescode() != accepted) return lose(LOSE_INVALID);
    if (battle_.vipSkip() && stars == 0) return lose(LOSE_TOOWEAK);
    answered();
    battle_.events().tutorial("server_game_win");
    verdict_.battleWon({ack.nprizeexp(), ack.nprizemoney(), ack.nprizeenergy(), stars, !battle_.vipSkip(),
                        listOf(ack.arrprizegoods())});
}

void BattleReport::dungeonJudged(const PassGangDungeonRes& ack) {
    if (!battle_.isMode(PVE_MODE_GUILD_DUNGEON) || answered_) return;
    raiseResultCode(ack.rescode());
    if (ack.rescode() != accepted) return lose(LOSE_INVALID);
    answered();
    battle_.events().tutorial("server_game_win");
    // A dungeon brings no energy, and its three stars are fixed, not earned by goals.
    verdict_.battleWon({ack.prizeexp(), ack.prizemoney(), 0, allStars, false, listOf(ack.arrprizegoods())});
}

void BattleReport::bossJudged(const WorldBossPassAck& ack) {
    if (!battle_.isMode(PVE_MODE_WORLD_BOSS)) return;
    global().setStagePassID(-1);
    raiseResultCode(ack.rescode());
    // The answer is handed on whole, whatever its result code.
    if (!answered()) verdict_.bossStruck(ack);
}

// Someone else was faster. The player's own blows still count.
void BattleReport::bossFell(const WorldBossEndAck& ack) {
    if (!battle_.isMode(PVE_MODE_WORLD_BOSS)) return;
    raiseResultCode(ack.rescode());
    // Set first, because gameOver() does nothing before the battle is running. A boss who falls
    // during intro or opening is then found by judge() in its first step.
    battle_.setBossFallen(true);
    battle_.gameOver(true, false);
    verdict_.bossFellTo(ack.szender());
}

void BattleReport::duelEnded(const SubmitPseudoInstantPVPAck& ack) {
    raiseResultCode(ack.rescode());
    if (battle_.isMode(PVE_MODE_RTPK) && !answered()) verdict_.duelJudged(ack);
}
