// Taps on pieces, and carrying them between the bag and the general.

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/equip/equip_layer.h"
#include "Classes/UI/equip/equip_tips.h"
#include "Classes/model/equip_model.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"

namespace {

// Seconds that a tap waits before its tips open. A further touch of an icon within that time can
// still call them off through forgetTap.
constexpr float tapSeconds = 0.3f;
constexpr int topDepth = 100;
constexpr char tapTimer[] = "tap";

}  // namespace

// Decides step by step whose movement this is: the bag's swipe, a drag that follow does not
// accept, or a real drag. Only the last calls off the waiting tap, so tips cannot open over a
// carried icon.
void EquipLayer::nodeTouchMoved(engine::Node* node, engine::Touch* touch) {
    auto* icon = static_cast<EquipItem*>(node);
    if (!carried_.icon() && bag_->isSwipe(icon, *touch)) return;
    if (!carried_.follow(icon, touch)) return;
    forgetTap();
    // Positions count from 1 and places_ from 0: position 1 gives index 0. Position 0 becomes a
    // huge size_t, which the comparison with places_.size() below turns away.
    const auto position = static_cast<size_t>(icon->getEquipModel()->getPosition() - 1);
    if (bag_->placeOf(icon) != EquipBag::none && position < places_.size())
        welcome_ = addPicture(this, {"ui/equip/place_on.png", places_[position]->position(),
                                     engine::Node::noTag, topDepth - 1});
}

void EquipLayer::putBack() {
    carried_.putBack();
    // The member is emptied before the picture goes, so a second putBack finds nothing to remove.
    if (welcome_) std::exchange(welcome_, nullptr)->removeFromParent();
}

void EquipLayer::nodeTouchCancel(engine::Touch* touch) {
    if (carried_.letGo(touch)) putBack();
}

void EquipLayer::nodeTouchEnded(engine::Node* node, engine::Touch* touch) {
    // Held here because the calls below may take the icon out of the scene.
    const engine::Ref<EquipItem> icon(static_cast<EquipItem*>(node));
    // The end of a drag and a tap soon after it do not make two taps.
    const bool twice = std::exchange(tappedTwice_, false) && tapped_ == icon;
    // The end of a drag is dealt with before the tap rules, so it never starts the timer.
    if (const auto dropped = carried_.letGo(touch)) return drop(icon, dropped->at);
    if (carried_.icon() || !CarriedIcon::isTap(*touch)) return;
    // Clears tapped_, so it has to come after twice has been worked out from it.
    forgetTap();
    if (twice) return changeItemPos(icon);
    tapped_ = icon;
    scheduleOnce(tapTimer, tapSeconds, [this](float) {
        // tapped_ is emptied before the tips open, while the local reference keeps the icon alive
        // until the end of the call.
        const engine::Ref<EquipItem> icon = std::exchange(tapped_, nullptr);
        if (icon->running()) showTips(icon);  // it may have left its place meanwhile
    });
}

void EquipLayer::forgetTap() {
    unschedule(tapTimer);
    tapped_ = nullptr;
}

// Tests a rectangle as large as a place and centred on the drop, not just the point. With places
// of 100 by 100, a drop at (300, 200) covers 250 to 350 and 150 to 250.
void EquipLayer::drop(EquipItem* icon, engine::Vec2 at) {
    const engine::Size size = places_[0]->contentSize();
    const engine::Rect place{at - engine::Vec2{size.width, size.height} * 0.5f, size};
    putBack();
    if (bag_->placeOf(icon) == EquipBag::none) return dropOnBag(icon, place);
    // Touching any frame will do, not just the one for this kind of piece: changeItemPos is told
    // only the icon, not the frame.
    const bool onGeneral = std::any_of(places_.begin(), places_.end(), [&](const engine::Node* frame) {
        return frame->worldBox().intersects(place);
    });
    if (onGeneral) changeItemPos(icon);
}

void EquipLayer::dropOnBag(EquipItem* icon, const engine::Rect& place) {
    // A free place is looked for first, so a drop that touches both a free and a taken one still
    // succeeds. Only taken places bring the message, and no place at all does nothing.
    const int free = bag_->under(place, true);
    if (free != EquipBag::none) return unEquipItem(icon, free);
    if (bag_->under(place, false) != EquipBag::none) popTip(gameText("TIP_HAS_EQUIP"));
}

void EquipLayer::showTips(EquipItem* touched) {
    const engine::Ref<EquipItem> icon(touched);
    const EquipModel& piece = *icon->getEquipModel();
    // The reference inside each choice keeps the icon alive for as long as the tips can still be
    // used.
    const auto change = [this, icon] { changeItemPos(icon); };
    std::vector<EquipTips::Choice> choices{{"ui/equip/xiexia.png", change}};
    const EquipModel* rival = nullptr;
    if (bag_->placeOf(touched) != EquipBag::none) {
        choices = {{"ui/equip/zhuangbei.png", change},
                   {"ui/equip/shouchu.png", [this, icon] { askToSell(icon); }}};
        // Only a piece in the bag has a rival, the one worn at the same position. Without one the
        // pointer stays null and the tips show no differences.
        if (const EquipItem* other = worn(piece.getPosition())) rival = other->getEquipModel();
    }
    EquipTips* tips = EquipTips::create(piece, rival, icon->worldBox().centre(), choices);
    addChild(tips, topDepth);
    closeWith(tips, icon);
}

// Ties one popup to the icon it is about; the next call replaces the pair that letGoOfWhatLeft
// looks at.
void EquipLayer::closeWith(engine::Node* popup, EquipItem* icon) {
    popup_ = popup;
    popupSubject_ = icon;
}

// Needed after icons may have left the scene: a carried one is put back, and a popup about a
// vanished one closes.
void EquipLayer::letGoOfWhatLeft() {
    if (carried_.icon() && !carried_.icon()->running()) putBack();
    if (popup_ && !popupSubject_->running()) popup_->removeFromParent();
}

void EquipLayer::askToSell(EquipItem* asked) {
    const EquipModel& piece = *asked->getEquipModel();
    const std::string question =
        askingToSell(fillText(gameText("TIP_CHUSHOU_OK_OR_NO"),
                              {piece.getEquipNameWithQiangHuaLevel(), amountText(piece.getPrice())}),
                     {&piece});
    // Only a yes does anything. The callback holds its own reference, since the answer comes long
    // after this method has returned.
    QXYesNoDialog* dialog = QXYesNoDialog::ask(this, "<f c=255,255,255 s=20 />" + question,
                                               [this, icon = engine::Ref<EquipItem>(asked)](bool yes) {
                                                   if (yes) sellEquipItem(icon);
                                               });
    closeWith(dialog, asked);
}
