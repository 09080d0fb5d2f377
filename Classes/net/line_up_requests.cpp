/*
 * Remembers what was asked for until the servers answer, then applies it to the models. The asking
 * functions store a request only once it is sent; the matching granted function takes it out and
 * applies it only on success. An answer without a remembered request changes nothing.
 */
#include "Classes/net/line_up_requests.h"

#include <optional>
#include <utility>

#include "Classes/model/game_global.h"
#include "Classes/model/owned_cards.h"
#include "Classes/model/qx_player.h"
#include "Classes/net/send.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

std::optional<DrillData> askedOrder;
std::optional<DrillArm> askedSoldiers;

}  // namespace

bool askForLineUp(const DrillData& order) {
    if (!sendMessage(MessageId::SetDrillData, &order)) return false;
    askedOrder = order;
    return true;
}

bool askForSoldiers(const DrillArm& soldiers) {
    if (!sendMessage(MessageId::SetDrillArm, &soldiers)) return false;
    askedSoldiers = soldiers;
    return true;
}

void lineUpGranted(const Frame& frame) {
    // Taken out before the answer is judged, so that a refused order is not left for a later
    // answer to apply.
    const auto order = std::exchange(askedOrder, std::nullopt);
    if (order && succeeded(readBody<SetDrillDataRes>(frame.payload))) setLineUp(order->drillcard());
}

void soldiersGranted(const Frame& frame) {
    const auto soldiers = std::exchange(askedSoldiers, std::nullopt);
    if (!soldiers || !succeeded(readBody<SetDrillArmRes>(frame.payload))) return;
    for (const Arm& arm : soldiers->armdata())
        GameGlobal::instance()->players[OWNER_PLAYER].setSoldierID(arm.index(), arm.armtypeid());
}
