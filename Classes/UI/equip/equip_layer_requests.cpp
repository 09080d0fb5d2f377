// Putting on, taking off and selling. Nothing on the screen changes before the answer.

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/equip/equip_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"

namespace {

// Wearing and taking off send the same two ids, so one template fills either request.
template <class Request>
void send(MessageId id, int card, int piece) {
    Request request;
    request.set_lcarddbid(card);
    request.set_lequipdbid(piece);
    sendMessage(id, &request);
}

}  // namespace

bool EquipLayer::hasRoomToWear() const {
    constexpr int mostWorn = 60;
    const auto& owned = ModelMgr::instance()->getEquipModel();
    // Counts the worn pieces of all generals together: with 59 one more may be asked for, with 60
    // the player gets a tip instead.
    const auto worn = std::count_if(owned.begin(), owned.end(),
                                    [](const auto& piece) { return piece.second->getCardDBId() != 0; });
    if (worn >= mostWorn) popTip(gameText("TIP_EQUIP_MAX_60"));
    return worn < mostWorn;
}

// Needs a general in focus: current_ is used unchecked, so changeItemPos and oneKeyEquip test it
// before they call this.
void EquipLayer::toEquipItem(EquipItem* icon) {
    const EquipModel& piece = *icon->getEquipModel();
    if (!hasRoomToWear() || piece.getCardDBId() != 0) return;
    // The two pieces trade places: if the new one lies at place 5, the old one is noted for 5, and
    // refreshBag puts it there once the answer has come.
    if (const EquipItem* replaced = worn(piece.getPosition()))
        returnsTo_[replaced->getEquipModel()->getDBId()] = bag_->placeOf(icon);
    send<OnEquipReq>(MessageId::OnEquipReq, current_->getDBId(), piece.getDBId());
    QXVol::playEffect(VOL_WEAR_EQUIPEMENT);
}

void EquipLayer::unEquipItem(EquipItem* icon, int place) {
    if (bag_->firstFree() == EquipBag::none) return popTip(gameText("TIP_BEIBAO_MANG"));
    const EquipModel& piece = *icon->getEquipModel();
    if (piece.getCardDBId() == 0) return;
    // With no place given this stores none, and refreshBag then chooses a free one. It also
    // overwrites what an earlier attempt left.
    returnsTo_[piece.getDBId()] = place;
    QXVol::playEffect(VOL_UNWEAR_EQUIPEMENT);
    // The general is taken from the piece itself, not from the focus.
    send<UnEquipReq>(MessageId::UnEquipReq, piece.getCardDBId(), piece.getDBId());
}

void EquipLayer::changeItemPos(EquipItem* icon) {
    // Taking off needs no general in focus, so it is settled before that check.
    if (icon->getEquipModel()->getCardDBId() != 0) return unEquipItem(icon);
    if (!current_) return popTip(gameText("TIP_NEED_CHOOSE_CARD"));
    toEquipItem(icon);
}

void EquipLayer::oneKeyEquip() {
    if (!current_) return popTip(gameText("TIP_NEED_CHOOSE_CARD"));
    if (!hasRoomToWear()) return;
    if (bag_->isEmpty()) return popTip(gameText("TIP_NO_EQUIP_CAN_EQUIP"));
    const auto chosen = best();
    // Both hold icons by position, so they are equal when the bag offers nothing stronger for any
    // of them.
    if (chosen == worn_) return popTip(gameText("EQUIPMENT_IS_BEST"));
    // One request for each position that changes. Where the two differ, chosen[i] is an icon from
    // the bag and not null, since best() replaces worn icons with nothing else.
    for (size_t i = 0; i < chosen.size(); ++i)
        if (chosen[i] != worn_[i]) toEquipItem(chosen[i]);
}

void EquipLayer::oneKeyToUnEquipItem() {
    if (generals_->strip()->getCellNum() == 0 || !current_) return;
    if (bag_->firstFree() == EquipBag::none) return popTip(gameText("TIP_BEIBAO_MANG"));
    QXVol::playEffect(VOL_UNWEAR_EQUIPEMENT);
    for (const EquipItem* icon : worn_) {
        if (!icon) continue;
        const int id = icon->getEquipModel()->getDBId();
        // Without a remembered place the pieces arrive as a group, sorted, in the free places.
        returnsTo_.erase(id);
        send<UnEquipReq>(MessageId::UnEquipReq, current_->getDBId(), id);
    }
}

void EquipLayer::sellEquipItem(const EquipItem* icon) {
    // A worn piece has to be taken off before it can be sold.
    if (icon->getEquipModel()->getCardDBId() != 0) return;
    SaleGoodsReq request;
    request.add_lgoodsdbid(icon->getEquipModel()->getDBId());
    sendMessage(MessageId::SaleGoodsReq, &request);
}

void EquipLayer::equipped(const OnEquipAck& answer) {
    // The refresh follows whatever the result is: after a refusal what is owned is unchanged, so
    // the icons stay as they were.
    raiseResultCode(answer.rescode());
    refresh();
}

void EquipLayer::unequipped(const UnEquipAck& answer) {
    raiseResultCode(answer.rescode());
    refresh();
}

// When an answer was lost, this comes once the servers have told anew what the player owns. While one is on
// its way, pieces change one by one, and each would lose its place.
void EquipLayer::playerChanged(const ObjectPropUpdate&) {
    if (!QXNet::instance()->isWaitAnyOf({MessageId::OnEquipAck, MessageId::UnEquipAck})) refresh();
}

void EquipLayer::sold(const SaleGoodsAck& answer) {
    refresh();
    // The message of success depends on the result code, while the icons are brought up to date in
    // either case.
    if (raiseResultCode(answer.rescode())) popTip(gameText("TIP_CHUSHOU_OK"));
}
