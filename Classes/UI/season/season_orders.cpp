// What the player does in the points arena.

#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/season/qx_arena_add_morale_layer.h"
#include "Classes/UI/season/qx_arena_challenger_info_layer.h"
#include "Classes/UI/season/qx_arena_points_layer.h"
#include "Classes/UI/season/qx_arena_points_page_view.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/util/front.h"

namespace {

constexpr int overPanels = 2;

}  // namespace

// The answer goes to awardsArrived, which renews the points and the claimed bits and finds new
// claims by comparing them with the former ones.
void QXArenaPointsLayer::askForAwards() {
    ActorActivityDataReq request;
    request.set_nactivityid(seasonActivity);
    sendMessage(MessageId::ActorActivityDataReq, &request, {Await::never});
}

void QXArenaPointsLayer::openPages(Page page) {
    arena().setArenaPopImgFlag(true);
    // Claims made on the pages come back through the callback, so the request is sent by this
    // layer, which also gets the answer.
    addChild(QXArenaPointsPageView::create(page, season_, [this](int award) { claim(award); }), overPanels);
    askForAwards();
}

// The number counts from 1, as in Season::isClaimed. Whatever the answer says, claimed() then asks
// for the awards again.
void QXArenaPointsLayer::claim(int award) {
    ActorActivityReq request;
    request.set_nactivityid(seasonActivity);
    request.set_nreqtype(award);
    sendOnce(MessageId::ActorActivityReq, &request);
}

void QXArenaPointsLayer::exchange(int offer, int count) {
    PointShopDataReq request;
    request.set_buyidx(offer);
    request.set_buynum(count);
    sendOnce(MessageId::PointShopDataReq, &request);
}

QXArenaChallengerInfoLayer* QXArenaPointsLayer::opponent() const {
    return opponentOn(opponents_->getCurPage());
}

QXArenaChallengerInfoLayer* QXArenaPointsLayer::opponentOn(int page) const {
    // The cast relies on the pages being of this type, which is what opponentArrived adds. Callers
    // have to expect null.
    return static_cast<QXArenaChallengerInfoLayer*>(opponents_->getPageLayer(page));
}

// Asked before spirits are lifted, too: nobody should pay for a fight that is refused.
bool QXArenaPointsLayer::mayFight() {
    if (season_.clock.phase == SeasonPhase::exchange) {
        popTip(gameText("PVP_TXT_TIMEOUT_FIGHT"));
        return false;
    }
    if (!checkOpen(true)) return false;
    // Without an opponent, others are asked for. If there is still none after that, the fight does
    // not start.
    if (!opponent()) ask();
    return opponent() != nullptr;
}

void QXArenaPointsLayer::attack(bool fullForce) {
    if (!mayFight()) return;
    // Has to be set before hasSpirits() is asked, which reads it, as do clarionsNeeded() and
    // fight().
    fullForce_ = fullForce;
    if (hasSpirits()) return fight();
    // A dialog that is already open stays; no second one is laid over it.
    if (!lift_) offerSpirits();
}

void QXArenaPointsLayer::fight() {
    // Checked again because buy() and spiritsLifted() lead here later than attack() did, and the
    // fights may have ended since.
    if (!mayFight()) return;
    PVP fight;
    fight.set_actorid(opponent()->getChallengesData().actorid());
    fight.set_isinfull(fullForce_);
    sendOnce(MessageId::FightSeason, &fight);
}

// Full force needs the whole of mostSpirits, a plain fight just one.
bool QXArenaPointsLayer::hasSpirits() const { return spirits_ >= (fullForce_ ? mostSpirits : 1); }

int QXArenaPointsLayer::clarionsNeeded() const {
    // One clarion for each spirit that is missing, so with three missing it takes three. The lower
    // limit keeps the number from going negative when there are more spirits than mostSpirits.
    return fullForce_ ? std::max(mostSpirits - spirits_, 0) : 1;
}

void QXArenaPointsLayer::offerSpirits() {
    auto* dialog = QXArenaAddMoraleLayer::create({spirits_, clarionsNeeded(), liftPrice_, fullForce_},
                                                 [this](auto way) { buy(way); });
    // Kept so that later answers can reach the dialog: spiritsArrived renews or closes it,
    // spiritsLifted closes it.
    lift_ = dialog;
    addChild(dialog, overPanels);
}

// They may have risen while the player was choosing.
void QXArenaPointsLayer::buy(int way) {
    constexpr int countForIngots = 3;
    if (hasSpirits()) {
        if (lift_) lift_->removeFromParent();
        return fight();
    }
    const bool byClarion = way == QXArenaAddMoraleLayer::byClarion;
    // For ingots the count is 3 whatever is missing, at the price of liftPrice_. Clarions are
    // counted by need.
    const int count = byClarion ? clarionsNeeded() : countForIngots;
    if (byClarion && models().getItemModelCountsByModelID(QXArenaAddMoraleLayer::clarion) < count)
        return popTip(gameText("PVP_TXT_NO_TOOL"));
    if (!byClarion && !canPay(Currency::ingots, liftPrice_)) return;
    RecoverMorale request;
    request.set_recoverway(way);
    request.set_count(count);
    // The dialog stays open until the answer. spiritsLifted then closes it and starts the fight; a
    // refusal leaves it open.
    sendOnce(MessageId::RecoverMorale, &request);
}
