/*
 * Builds the equipment screen and keeps its icons in step with the pieces in ModelMgr. A general
 * coming into focus becomes current_, and his pieces are drawn in the four places. Answers from
 * the servers lead to refresh(), which compares the icons with what is owned and replaces just
 * those that differ. The bag is brought up to date before the worn pieces, because the marks for
 * better pieces are worked out from both.
 */
#include "Classes/UI/equip/equip_layer.h"

#include <algorithm>
#include <tuple>

#include "Classes/UI/card/card_nums.h"
#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/card/wjw_name_head.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/lessons.h"
#include "engine/app/director.h"

namespace {

enum Depth { frameDepth = 1, iconDepth, popupDepth = 10 };
constexpr CardPicker::Layout generalsLayout{{140, 8, 250, 0, 592, 390, 250}, {150, 290}, {866, 630}};
constexpr engine::Vec2 numbersAt{150, 716}, powerNameAt{470, 660}, powerAt{540, 642}, headAt{572, 562},
    firstPlaceAt{85, 618};
constexpr float placeStep = 92;
constexpr int digitGap = -8;

constexpr PartAt pictures[] = {{"ui/public/zhuangbeikuang-2.png", {85, 478}},
                               {"ui/public/zhuangbeikuang-1.png", {382, 168}},
                               {"ui/equip/btn_wujiang.png", {450, 730}}};
// By position.
constexpr const char* silhouettes[EquipModel::positions] = {
    "ui/equip/wuqijianying.png", "ui/equip/xiongjiajianying.png", "ui/equip/toukuijianying.png",
    "ui/equip/xiezijianying.png"};

}  // namespace

// Compares from left to right: a piece converted once goes before an unconverted one of higher
// quality, and damage counts when all else is equal. The strict comparison is what sorting
// requires; equal pieces must not both go first.
bool compareEquipEm(const EquipModel* a, const EquipModel* b) {
    const auto rank = [](const EquipModel* piece) {
        return std::make_tuple(piece->getConvertTimes(), piece->getQuality(), piece->getEnhance(),
                               piece->getDmg());
    };
    return rank(a) > rank(b);
}

bool EquipLayer::init(int cardId) {
    GameGlobal::instance()->setScreenDesign();
    addBackdrop(this, "ui/equip/bg");
    addPictures(this, pictures);
    CardNums* numbers = CardNums::create();
    numbers->setPosition(numbersAt);
    addChild(numbers);
    addText(this, gameText("UI_MAIN_CITY_04"), powerNameAt, look::heading.sized(26));
    // The number may fail to load; the screen then works without it, and showPower checks for
    // that.
    if ((power_ = UINumber::create(QXResouce_GetResoucePath(105) + "num.png"))) {
        power_->setPosition(powerAt);
        power_->setPadding(digitGap);
        addChild(power_);
    }
    head_ = WjwNameHead::create();
    head_->setPosition(headAt);
    addChild(head_);

    // Must come before the first focus, as refreshWorn puts icons where these frames are.
    addPlaces();
    bag_ = EquipBag::create(this);
    addChild(bag_, iconDepth);
    // Manuals are left out only until the player has looked at one nation.
    generals_ = CardPicker::create(
        [this](const CardModel& card) {
            // The picker may ask this while it is still being created, when generals_ is null.
            return !card.isManual() || (generals_ && generals_->hasShownNation());
        },
        generalsLayout);
    addChild(generals_);
    // Filled before a general comes into focus, since that marks the better pieces in the bag.
    refreshBag();
    generals_->onFocus([this](CardModel* card) { selectChange(card); });
    // The handler is set first, so that this first focus already reaches selectChange.
    generals_->focus(cardId);

    static constexpr PartAt buttons[] = {{"ui/equip/qianghuawujiang.png", {866, 560}, trainTag, iconDepth},
                                         {"ui/equip/qianghuazhuangbei.png", {866, 246}, smithTag, iconDepth},
                                         {"ui/equip/yijianzhuangbei.png", {866, 172}, wearBestTag, iconDepth},
                                         {"ui/equip/yijianxiexia.png", {866, 98}, takeOffTag, iconDepth},
                                         {"ui/equip/btn_jianghun.png", {640, 730}, soulsTag, iconDepth}};
    addButtons(this, buttons, [this](int tag) { pressed(tag); });
    addSides(this, "EquipScene");
    addLessons(this, {due::training, due::equipment});
    addCloseButton(this);

    // Answers redraw the bag, the places and the picker, so they are listened to once all of these
    // exist.
    onReply<MessageId::OnEquipAck>(this, &EquipLayer::equipped);
    onReply<MessageId::UnEquipAck>(this, &EquipLayer::unequipped);
    onReply<MessageId::SaleGoodsAck>(this, &EquipLayer::sold);
    onReply<MessageId::DeleteItem>(this, &EquipLayer::removed);
    onReply<MessageId::ObjectPropUpdate>(this, &EquipLayer::playerChanged);
    onNotice(this, "NOTIFY_CARD_GONE", &EquipLayer::generalGone);
    return true;
}

void EquipLayer::addPlaces() {
    constexpr int faint = 60;
    for (size_t i = 0; i < places_.size(); ++i) {
        // From the top down: 618, 526, 434 and 342. Index 0 belongs to position 1.
        const engine::Vec2 at = firstPlaceAt - engine::Vec2{0, placeStep * static_cast<float>(i)};
        places_[i] = addPicture(this, {"ui/public/kuang.png", at, engine::Node::noTag, frameDepth});
        addPicture(this, {silhouettes[i], at, engine::Node::noTag, frameDepth})->setOpacity(faint);
    }
}

void EquipLayer::pressed(int tag) {
    forgetTap();
    switch (tag) {
        case trainTag:
            return openOrTell(screens::generalsHouse, {current_ ? current_->getDBId() : 0});
        case smithTag:
            return openOrTell(screens::blacksmith);
        case wearBestTag:
            return oneKeyEquip();
        case takeOffTag:
            return oneKeyToUnEquipItem();
        case soulsTag:
            return openOrTell(screens::heroSouls);
    }
}

void EquipLayer::selectChange(CardModel* model) {
    head_->show(model);
    // Without a model just the head changes: current_ and his pieces stay until another general
    // comes or generalGone clears them. The same general again needs no redraw.
    if (!model || model == current_) return;
    current_ = model;
    refreshWorn();
    showPower(false);
}

void EquipLayer::showPower(bool rolling) {
    if (!power_) return;
    // Rolling is for a change in the same general's power; another general's number is set
    // directly.
    power_->setNumber(current_ ? current_->getPowerNum() : 0, rolling);
    if (rolling) power_->setAnimSpeed(1);
}

void EquipLayer::refresh() {
    refreshBag();
    refreshWorn();
    generals_->redrawFocused();
    showPower(true);
}

// Works in two passes: first the icons of pieces that are gone or now worn leave, then pieces
// without an icon come in. The order matters for a swap, where the piece taken off goes to the
// place that the new one has just freed. Icons that still belong in the bag are not moved.
void EquipLayer::refreshBag() {
    const auto& owned = ModelMgr::instance()->getEquipModel();
    for (int place = 0; place < bag_->places(); ++place) {
        if (!bag_->at(place)) continue;
        const EquipModel* piece = bag_->at(place)->getEquipModel();
        const auto found = owned.find(piece->getDBId());
        if (found == owned.end() || piece->getCardDBId() != 0) bag_->remove(place);
    }
    std::vector<EquipModel*> arrived;
    for (const auto& [id, piece] : owned) {
        if (piece->getCardDBId() != 0 || bag_->placeOf(id) != EquipBag::none) continue;
        const auto place = returnsTo_.find(id);
        // The remembered place counts only while it is empty; otherwise the piece is treated like
        // any new arrival.
        if (place != returnsTo_.end() && place->second != EquipBag::none && !bag_->at(place->second))
            bag_->put(piece, place->second);
        else
            arrived.push_back(piece);
        // Used or not, the note has served: left behind, it would send the piece to an outdated
        // place the next time it is taken off.
        returnsTo_.erase(id);
    }
    // Sorts the newcomers alone. When the screen opens the bag is empty, so this orders the whole
    // bag; later it fills gaps from the first free place on.
    std::stable_sort(arrived.begin(), arrived.end(), compareEquipEm);
    // What finds no room gets no icon, and is tried again at the next refresh because placeOf
    // still does not find it.
    for (EquipModel* piece : arrived)
        if (const int place = bag_->firstFree(); place != EquipBag::none) bag_->put(piece, place);
}

void EquipLayer::refreshWorn() {
    std::vector<EquipModel*> pieces;
    // Without a general the list stays empty, and the loop below clears the places.
    if (current_) ModelMgr::instance()->getEquipModelsByCardDBId(current_->getDBId(), pieces);
    for (size_t i = 0; i < worn_.size(); ++i) {
        const auto found = std::find_if(pieces.begin(), pieces.end(), [i](const EquipModel* piece) {
            return piece->getPosition() == static_cast<int>(i) + 1;
        });
        EquipModel* piece = found == pieces.end() ? nullptr : *found;
        if (worn_[i] && worn_[i]->getEquipModel() == piece) continue;  // a finger may be on it
        // The entry is cleared before the icon goes, so worn_ does not point to a removed icon.
        if (worn_[i]) std::exchange(worn_[i], nullptr)->removeFromParent();
        if (!piece) continue;
        worn_[i] = createEquipIcon(piece, this);
        worn_[i]->setPosition(places_[i]->position());
        addChild(worn_[i], iconDepth);
    }
    // Needed after any change here, as a piece in the bag is better or not depending on what is
    // worn.
    markBest();
    letGoOfWhatLeft();
}

std::array<EquipItem*, EquipModel::positions> EquipLayer::best() const {
    // Starting from what is worn means that a tie keeps the worn piece; between equal pieces in
    // the bag the earlier place wins.
    std::array<EquipItem*, EquipModel::positions> best = worn_;
    for (int place = 0; place < bag_->places(); ++place) {
        EquipItem* icon = bag_->at(place);
        // Position 0 becomes -1 and, as an unsigned number, far exceeds the size. An empty place
        // gives the size itself, so one check below skips both.
        const auto position =
            icon ? static_cast<size_t>(icon->getEquipModel()->getPosition() - 1) : best.size();
        if (position >= best.size()) continue;
        const EquipItem* rival = best[position];
        if (isBetter(icon->getEquipModel(), rival ? rival->getEquipModel() : nullptr)) best[position] = icon;
    }
    return best;
}

void EquipLayer::markBest() {
    constexpr int markTag = 120;
    constexpr engine::Vec2 corner{66, 64};
    const auto chosen = best();
    for (int place = 0; place < bag_->places(); ++place) {
        EquipItem* icon = bag_->at(place);
        if (!icon) continue;
        // Taken off first, or repeated calls would pile up marks and outdated ones would stay.
        icon->removeChildByTag(markTag);
        // Compares icons, not strength: of several pieces for one position at most one is marked.
        // Without a general there is nobody to compare with, so no marks appear.
        if (current_ && std::find(chosen.begin(), chosen.end(), icon) != chosen.end())
            addPicture(icon, {"ui/equip/better.png", corner, markTag, popupDepth});
    }
}

void EquipLayer::generalGone(const int& dbId) {
    // The notice comes for any general; it matters here just for the one in focus.
    if (!current_ || current_->getDBId() != dbId) return;
    current_ = nullptr;
    refreshWorn();
    showPower(false);
}
