// Saving the line-up, and leaving it.

#include "Classes/UI/card/leave_unsaved.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/UI/lineup/troop_limits.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/line_up_requests.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

// The servers may have taken the general away meanwhile.
int ownedIn(const QXSquadCard& column, size_t row) {
    // Zero stands for an empty place: a column with two generals gives 0 for row 2.
    if (row >= column.cards().size()) return 0;
    const int id = column.cards()[row]->getCardModel()->getDBId();
    return ModelMgr::instance()->getCardModelByDBID(id) ? id : 0;
}

// A plain vector, so that two orders can be compared with ==.
std::vector<int> cardsOf(const DrillData& order) {
    return {order.drillcard().begin(), order.drillcard().end()};
}

// By column.
std::vector<int> kindsOf(const DrillArm& soldiers) {
    std::vector<int> kinds;
    for (const Arm& arm : soldiers.armdata()) kinds.push_back(arm.armtypeid());
    return kinds;
}

}  // namespace

// The target is kept in a member because leave() may run much later, from the handler of an
// answer.
void QXCardChooseLayer::close(CLOSE_TYPE target) {
    target_ = target;
    if (!mainChange_ && !soldierChange_) return leave();
    // If the cards cannot be sent, the soldiers are not asked for either.
    const bool isSent = (!mainChange_ || saveMainCard()) && (!soldierChange_ || saveSoldierType());
    if (!isSent) notSaved();
}

void QXCardChooseLayer::refused(int resultCode) {
    askToLeaveUnsaved(
        this, [this] { leave(); }, resultCode);
}

// Row by row: the first general of each column, then the second, then the third.
DrillData QXCardChooseLayer::order() const {
    DrillData order;
    const auto rows = static_cast<size_t>(generalsInColumn());
    // Empty places are sent as zeros, so a general's index is row * 5 + column: the second general
    // of column 3 is entry 8. Leaving out a zero would shift all that follow.
    for (size_t row = 0; row < rows; ++row)
        for (const QXSquadCard* column : columns_) order.add_drillcard(ownedIn(*column, row));
    order.set_drillpostioncount(order.drillcard_size());
    return order;
}

bool QXCardChooseLayer::saveMainCard() {
    const DrillData cards = order();
    // Noted from the very message that is sent, as mainCardSaved compares the screen with it.
    askedCards_ = cardsOf(cards);
    return askForLineUp(cards);
}

DrillArm QXCardChooseLayer::soldiers() const {
    DrillArm soldiers;
    for (size_t type = 0; type < columns_.size(); ++type) {
        Arm* arm = soldiers.add_armdata();
        arm->set_index(static_cast<int>(type));
        // A closed column has an id too: it keeps that of the saved line.
        arm->set_armtypeid(columns_[type]->getSoldierID());
    }
    return soldiers;
}

bool QXCardChooseLayer::saveSoldierType() {
    const DrillArm chosen = soldiers();
    askedSoldiers_ = kindsOf(chosen);
    return askForSoldiers(chosen);
}

// An answer may come so late that the player has gone on: then the rest is still to be saved.
void QXCardChooseLayer::mainCardSaved(const SetDrillDataRes& answer) {
    if (!succeeded(answer)) return refused(answer.rescode());
    // If A was sent in front and the player has put B there since, the flag stays set and the
    // screen stays open until the next close().
    mainChange_ = cardsOf(order()) != askedCards_;
    if (!mainChange_ && !soldierChange_) leave();
}

void QXCardChooseLayer::soldierTypeSaved(const SetDrillArmRes& answer) {
    if (!succeeded(answer)) return refused(answer.rescode());
    soldierChange_ = kindsOf(soldiers()) != askedSoldiers_;
    // With both requests under way, the first acceptance clears only its own flag, and the second
    // one leaves.
    if (!mainChange_ && !soldierChange_) leave();
}

void QXCardChooseLayer::leave() {
    QX2GuideManager::getInstance()->trigged("finish_card_choose");
    // The way back counts only for the hub. The other two targets ignore it.
    if (target_ == toHub) return void(engine::openScreen(wayBack_, wayBackArguments_));
    engine::openScreen(target_ == toGetCards ? screens::getCards : screens::generalsHouse);
}
