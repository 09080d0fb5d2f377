// Who stands in line, who assists, which soldiers they lead, and cards taken apart.

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_cards.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/soldier_model.h"
#include "Classes/net/line_up_requests.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/log.h"

namespace {

// The player's own side, looked up anew at each call instead of being held.
QXPlayer& side() { return GameGlobal::instance()->players[OWNER_PLAYER]; }

// Later they come because an order may have gone unanswered. Whoever is fighting goes on with what he has.
bool mayChange() { return QXNet::instance()->isFullSync() || !GameGlobal::instance()->gScene; }

void lineUpArrived(const Frame& frame) {
    // Called before the check, so QXNet hears of the answer even when a fight keeps the line-up
    // from being changed.
    QXNet::instance()->recounted();
    if (!mayChange()) return;
    setLineUp(readBody<DrillData>(frame.payload).drillcard());
    // Comes after setLineUp(), so that whatever it shows rests on the new line-up. A full sync
    // goes without it.
    if (!QXNet::instance()->isFullSync()) showRecounted();
    engine::log("recvKeyMsg:_SERVER_MSG_CARD_DRILL_DATA");
    QXNetCallBack::recvKeyMsg();
}

// Accepted only in a full sync, where the message replaces the whole list; clearing it first keeps
// old assistants from piling up beside the new ones.
void assistantsArrived(const Frame& frame) {
    if (!QXNet::instance()->isFullSync()) return;
    const auto assistants = readBody<ReadAssistantData>(frame.payload);
    side().resetAssistCard();
    for (int index = 0; index < assistants.assistantdataarray_size(); ++index)
        side().assistCards().emplace_back(index).parseData(assistants.assistantdataarray(index));
    // Skills and buff are worked out after the loop, when the list is complete.
    GameGlobal::instance()->updateCardGroupSkills();
    side().calcAssistBuff();
    QXNetCallBack::recvKeyMsg();
}

// Before the table is read nobody can tell; the end of the login then replaces unknown kinds.
bool mayBeFielded(const Arm& arm) {
    SoldierModelMgr* table = ModelMgr::instance()->getSoldierModelMgr();
    if (!table->isLoaded()) return true;
    // The range is checked first, so the table is never asked for a series outside 0 to
    // soldierSeries - 1.
    return arm.index() >= 0 && arm.index() < soldierSeries &&
           table->getSoldierModel(arm.index(), arm.armtypeid());
}

void soldiersArrived(const Frame& frame) {
    constexpr int lastKnown = 21;
    if (!mayChange()) return;
    const auto soldiers = readBody<DrillArm>(frame.payload);
    for (const Arm& arm : soldiers.armdata()) {
        // An entry without a kind is passed over: the soldier set earlier in that place stays and
        // is not cleared.
        if (arm.armtypeid() <= 0) continue;
        if (mayBeFielded(arm)) side().setSoldierID(arm.index(), arm.armtypeid());
        // This only writes to the log. Kind 22 has already been set above if mayBeFielded()
        // accepted it.
        if (arm.armtypeid() > lastKnown)
            engine::logf("ERROR _SERVER_MSG_SOLDIRE_DATA unkown id %d,or add new soldier", arm.armtypeid());
    }
}

// The ids to remove come from the answer, not from what was asked, and a refusal removes nothing.
void cardsTakenApart(const Frame& frame) {
    const auto answer = readBody<SplitCardAck>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    for (const int card : answer.arrcarddbid()) removeCard(card);
}

// Whoever taught or was merged into another is gone, whatever screen is up.
template <class Answer, class Ids>
void cardsUsed(const Frame& frame, const Ids& (Answer::*ids)() const) {
    const auto answer = readBody<Answer>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    // The caller passes the getter because the answers name their list differently, as cards or as
    // itemid.
    for (const int card : (answer.*ids)()) removeCard(card);
}

// These wrappers have the signature that the table needs; the getter passed on also tells the
// template which answer type to read.
void taught(const Frame& frame) { cardsUsed(frame, &CardDevourRes::cards); }
void reborn(const Frame& frame) { cardsUsed(frame, &CardRebirthRes::itemid); }
void promoted(const Frame& frame) { cardsUsed(frame, &CardAdvanceRes::itemid); }
// This answer holds at most one id instead of a list, so it cannot go through cardsUsed(). When
// the id is absent, no card is removed.
void gainedStar(const Frame& frame) {
    const auto answer = readBody<CardStarUpRes>(frame.payload);
    if (raiseResultCode(answer.rescode()) && answer.has_itemid()) removeCard(answer.itemid());
}

}  // namespace

// The local handlers are reached only through this table, so a new one has no effect until it is
// entered here. lineUpGranted and soldiersGranted are defined elsewhere.
const ReplyHandlers cardReplies = {
    {MessageId::DrillData, lineUpArrived},       {MessageId::ReadAssistantData, assistantsArrived},
    {MessageId::DrillArm, soldiersArrived},      {MessageId::SplitCardAck, cardsTakenApart},
    {MessageId::CardDevourRes, taught},          {MessageId::CardRebirthRes, reborn},
    {MessageId::SetDrillDataRes, lineUpGranted}, {MessageId::SetDrillArmRes, soldiersGranted},
    {MessageId::CardAdvanceRes, promoted},       {MessageId::CardStarUpRes, gainedStar}};
