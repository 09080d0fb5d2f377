/*
 * One column of the line-up: its generals, its type of soldiers and the totals of health and
 * damage. cards_ is in order from front to back, and layOut works out every position, size and
 * depth from it, so a change to cards_ is followed by layOut and refreshInfo. setCard and
 * replaceCard leave it to the caller to report the change, while the column's own buttons and the
 * exchange between two columns call changed_. A closed column has only a background and a locked
 * button; its other parts stay null.
 */
#include "Classes/UI/lineup/qx_squad_card.h"

#include <algorithm>

#include "Classes/UI/components/qx_jump_nums_label_ttf.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/lineup/troop_limits.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/model/vip.h"
#include "engine/action/actions.h"

namespace {

constexpr engine::Size columnSize{186, 365};
constexpr float stripHeight = 90;
// All of them are in line, so nobody is marked.
constexpr QXCard::Look inColumn{true, true, false};
// Cards use the depths between cardDepth and partDepth: the front one of three gets 1 + 3 - 0 = 4,
// still below the parts at 10.
enum { backDepth, cardDepth, partDepth = 10, welcomeDepth };

// By the number of cards in the column, in parts of its width.
constexpr float cardWidths[] = {0.95f, 0.95f, 0.95f * 0.9f, 0.95f * 0.8f};
// The foot of each card further back is 19 to the left and 25 higher: the second stands at 162,
// 115 and the third at 143, 140.
constexpr engine::Vec2 frontCard{181, 90}, stepBack{-19, 25};

constexpr engine::Vec2 soldierAt{38, 60}, heartAt{20, 20}, hpAt{35, 20}, swordAt{111, 20}, dmgAt{122, 20};
constexpr engine::Vec2 soldierButtonAt{160, 60}, orderButtonAt{160, 340};
constexpr int buttonPriority = -128;

// The type must have a series, as the pointer is not checked.
const SoldierSeries& seriesOf(int type) {
    return *ModelMgr::instance()->getSoldierModelMgr()->getSoldierSeries(type);
}

// Each general adds to the whole, which loses its fraction every time: so the servers count.
int withLeader(int sum, float percent, int value, float addition) {
    // Two generals with value 51, 0.5 percent and no addition add 25.5 each: 0 becomes 25, then
    // 50.5 becomes 50. Cutting the fraction only once at the end would give 51.
    return static_cast<int>(static_cast<float>(sum) + percent * static_cast<float>(value) * (1 + addition));
}

}  // namespace

QXSquadCard* QXSquadCard::create(const QXFightCard& line, int soldierType, Changed changed) {
    return engine::make<QXSquadCard>(line, soldierType, std::move(changed));
}

bool QXSquadCard::init(const QXFightCard& line, int soldierType, Changed changed) {
    type_ = soldierType;
    changed_ = std::move(changed);
    open_ = areTroopsOpen(type_);
    // Set before the way out for closed columns, because the order of soldiers is made from all
    // columns.
    soldierId_ = line.getSoldierID();
    setContentSize(columnSize);
    const engine::Vec2 centre = engine::Rect({}, columnSize).centre();
    addPicture(this, {"ui/cardchoose/cardmain_bg.png", centre, noTag, backDepth});
    if (!open_) {
        // Type 3 gives weikaifang_1en.png. The name is kept in a variable because the button is
        // given only a pointer into it.
        const std::string locked = "ui/cardchoose/weikaifang_" + std::to_string(type_ - 2) + "en.png";
        addButton(this, {locked.c_str(), centre, noTag, backDepth}, [this] {
            isOpenOrTell(featureOfTroops(type_));
        })->setHandlerPriority(buttonPriority);
        return true;
    }
    addParts();
    // Needs the sprite made by addParts. There are no cards yet, so the totals are first shown by
    // addLine.
    setSoldierID(line.getSoldierID());
    addLine(line);
    return true;
}

void QXSquadCard::addParts() {
    const auto counter = [this](engine::Vec2 at) {
        auto* label = QXJumpNumsLabelTTF::create("0", {"serif", 17, {}});
        // Held by the left edge, so longer numbers grow away from the icon.
        label->setAnchor({0, 0.5f});
        label->setPosition(at);
        addChild(label, partDepth);
        return label;
    };
    hp_ = counter(hpAt);
    dmg_ = counter(dmgAt);
    addPicture(this, {"ui/cardchoose/xueliang_icon.png", heartAt, noTag, partDepth});
    addPicture(this, {"ui/cardchoose/gongji_icon.png", swordAt, noTag, partDepth});
    // Stays empty until setSoldierID gives it a texture.
    soldier_ = engine::Sprite::createEmpty();
    soldier_->setPosition(soldierAt);
    addChild(soldier_, partDepth);

    const auto button = [this](engine::Vec2 at, void (QXSquadCard::*action)()) {
        QXButton* made = addButton(this, {"ui/cardchoose/btn_change.png", at, noTag, partDepth},
                                   [this, action] { (this->*action)(); });
        made->setHandlerPriority(buttonPriority);
        return made;
    };
    button(soldierButtonAt, &QXSquadCard::switchSoldier)->setVisible(areSecondTroopsOpen());
    order_ = button(orderButtonAt, &QXSquadCard::switchCardOrder);

    // Without this privilege company_ stays null, and showsCompany is false for good.
    if (ModelMgr::instance()->getVIP()->getTenCardViewConfig()) {
        company_ = engine::Sprite::create("ui/vip/viplanwei304.jpg");
    }
    if (company_) {
        // The same anchor as that of a card, since put() places both in the same way.
        company_->setAnchor({1, 0});
        addChild(company_);
    }
    const std::string mark = sharedFile(cardsGroup, "btn_showDetail.png");
    detail_ = addPicture(this, {mark.c_str(), {}, noTag, partDepth});
    detail_->setAnchor({1, 0});
    detail_->setVisible(false);
    welcome_ = addPicture(
        this, {"ui/cardchoose/place_on.png", engine::Rect({}, columnSize).centre(), noTag, welcomeDepth});
    welcome_->setVisible(false);
}

void QXSquadCard::addLine(const QXFightCard& line) {
    for (const auto& owned : line.cards()) {
        QXCard* card = QXCard::create(engine::Ref<CardModel>::adopt(new CardModel(*owned)), inColumn);
        card->initProperty();
        // Each one is added at the back, which keeps the order of the saved line. Layout and
        // totals follow once, when all are in.
        join(card, cards_.size());
    }
    layOut();
    refreshInfo(false);
}

bool QXSquadCard::isFull() const { return static_cast<int>(cards_.size()) >= generalsInColumn(); }

// Takes a card from wherever it is and puts it into the column at the given place, which must not
// be beyond the end of cards_. The caller has to lay out the column afterwards.
void QXSquadCard::join(QXCard* card, size_t place) {
    // The old parent may have been the last to hold the card, which would then be gone after
    // removeFromParent.
    const engine::Ref<QXCard> held(card);
    card->removeFromParent();
    card->setFightFlag(CardModel::lineUp, soldierId_);
    card->setVisible(true);
    card->setOpacity(255);
    card->inView(false);
    card->setAnchor({1, 0});
    // The zero position marks a newcomer: put() recognises it and lets the card drop in from
    // above.
    card->setPosition({});
    addChild(card);
    cards_.insert(cards_.begin() + static_cast<long>(place), held);
}

// Puts the card in front of the others. It does not ask whether there is room, so the caller
// checks isFull first.
void QXSquadCard::setCard(QXCard* card) {
    join(card, 0);
    layOut();
    refreshInfo(true);
}

// The newcomer gets the very place of the one who leaves; with null the others just move up. If
// the leaving card is not in this column, nothing happens, and the incoming one is not added
// either.
void QXSquadCard::replaceCard(QXCard* leaving, QXCard* incoming) {
    const auto found = std::find(cards_.begin(), cards_.end(), engine::Ref<QXCard>(leaving));
    if (found == cards_.end()) return;
    const auto place = static_cast<size_t>(found - cards_.begin());
    // Still needed after the column and the parent have let go of the card, as its flag and
    // selection are reset below.
    const engine::Ref<QXCard> held(leaving);
    cards_.erase(found);
    leaving->removeFromParent();
    leaving->setFightFlag(CardModel::free, 0);
    leaving->setSelected(false);
    if (incoming) join(incoming, place);
    layOut();
    refreshInfo(true);
}

// Each takes the other's place: if own is first here and others second there, others becomes first
// here and own second there. Each card must stand in its column, as the results of the searches
// are not checked.
void QXSquadCard::switchQXCardWithOtherSquadCard(QXCard* own, QXSquadCard* other, QXCard* others) {
    if (!own || !other || !others || other == this) return;
    const engine::Ref<QXCard> heldOwn(own), heldOthers(others);
    const auto place = std::find(cards_.begin(), cards_.end(), heldOwn);
    const auto otherPlace = std::find(other->cards_.begin(), other->cards_.end(), heldOthers);
    // Both places are turned into indices before erasing, which makes the iterators invalid.
    const auto at = static_cast<size_t>(place - cards_.begin());
    const auto otherAt = static_cast<size_t>(otherPlace - other->cards_.begin());
    cards_.erase(place);
    other->cards_.erase(otherPlace);
    join(others, at);
    other->join(own, otherAt);
    for (QXSquadCard* column : {this, other}) {
        column->layOut();
        column->refreshInfo(true);
    }
    // Only this column reports, so the exchange counts as one change.
    changed_(Change::cards);
}

void QXSquadCard::switchCardOrder() {
    // Only a picture changes places with the general here. cards_ stays the same, so there is
    // nothing to save or report.
    if (showsCompany()) {
        companyInFront_ = !companyInFront_;
        return layOut();
    }
    if (cards_.size() < 2) return;
    // The front one goes to the back: A, B, C becomes B, C, A, and three taps bring the first
    // order back.
    std::rotate(cards_.begin(), cards_.begin() + 1, cards_.end());
    layOut();
    changed_(Change::cards);
}

void QXSquadCard::switchSoldier() {
    const SoldierSeries& series = seriesOf(type_);
    const SoldierModel* soldier = series.getSolderModelByID(soldierId_);
    // At most two kinds take turns, sub-id 0 to 1 and back to 0. With a single kind the remainder
    // is 0 and the same soldiers are chosen again.
    const int kinds = std::min(2, static_cast<int>(series.soldiers().size()));
    if (!soldier || kinds == 0) return;
    setSoldierID(series.getSolderModelBySubID((soldier->getSubID() + 1) % kinds)->getID());
    changed_(Change::soldiers);
}

void QXSquadCard::setSoldierID(int id) {
    // An id from another type's series is ignored, and the column keeps its soldiers.
    if (!seriesOf(type_).getSolderModelByID(id)) return;
    soldierId_ = id;
    soldier_->setTexture(engine::textures().load(QXSoldierDataConfig::getSIconFile(id)));
    refreshInfo(false);
}

// Sums damage and health over the generals for one unit, then multiplies by the number of units.
// Each card is also told which soldiers it leads.
void QXSquadCard::refreshInfo(bool animated) {
    constexpr int sixDigits = 999999;
    if (cards_.empty()) return;
    int hp = 0, dmg = 0;
    for (const auto& card : cards_) {
        const CardModel& leader = *card->getCardModel();
        dmg = withLeader(dmg, QXSoldierDataConfig::getDMGPercent(soldierId_), card->getDynamicDmg(),
                         leader.getAdditionValue(soldierId_, ADDITION_DMG));
        hp = withLeader(hp, QXSoldierDataConfig::getHPPercent(soldierId_), card->getDynamicHp(),
                        leader.getAdditionValue(soldierId_, ADDITION_HP));
        card->setSoldierID(soldierId_);
    }
    const int units = QXSoldierDataConfig::getUnitsNum(type_, global().players[OWNER_PLAYER]);
    for (const auto& [label, value] : {std::pair{hp_, units * hp}, std::pair{dmg_, units * dmg}}) {
        // A roll still under way is ended before the new number is given.
        label->stopUpdate();
        // 999999 keeps its full size, while 1000000 is drawn at 0.8 to fit.
        label->setScale(value > sixDigits ? 0.8f : 1);
        if (animated)
            label->startShowing(value, 1);
        else
            label->setText(std::to_string(value));
    }
}

// A lone general of a privileged player has company.
bool QXSquadCard::showsCompany() const { return company_ && cards_.size() == 1; }

// Only a lone general with the picture in front of him moves back, from place 0 to 1; otherwise
// place and index are the same.
size_t QXSquadCard::placeOf(size_t card) const { return showsCompany() && companyInFront_ ? 1 : card; }

// The picture counts as a card: a lone general with company is laid out for two, so he is drawn
// smaller and the order button appears.
void QXSquadCard::layOut() {
    const size_t count = cards_.size() + (showsCompany() ? 1 : 0);
    for (size_t i = 0; i < cards_.size(); ++i) put(cards_[i], placeOf(i), count);
    if (company_) {
        company_->setVisible(showsCompany());
        put(company_, companyInFront_ ? 0 : 1, count);
    }
    order_->setVisible(count > 1);
    // Comes last, because the mark is placed by the scale that put() has just set.
    showDetailMark();
}

void QXSquadCard::put(engine::Node* card, size_t place, size_t count) const {
    constexpr float glide = 0.15f;
    constexpr engine::Vec2 above{0, 16};
    const engine::Vec2 at = frontCard + stepBack * static_cast<float>(place);
    // The width depends on how many stand here: two cards are 186 * 0.95 * 0.9, about 159 wide,
    // and three about 141. Larger counts use the last entry.
    card->setScale(columnSize.width * cardWidths[std::min(count, std::size(cardWidths) - 1)] /
                   card->contentSize().width);
    // The nearer to the front, the higher the depth, so each card covers those behind it.
    card->setZ(cardDepth + static_cast<int>(count - place));
    // An earlier glide would go on pulling the card to its old place.
    card->stopAllActions();
    if (!running()) return card->setPosition(at);
    // A new one drops into place, the others make room.
    if (card->position() == engine::Vec2()) card->setPosition(at + above);
    card->runAction(engine::easeOut(engine::moveTo(glide, at), 2));
}

// A card that is not in this column, or null, clears the selection.
void QXSquadCard::select(const QXCard* chosen) {
    for (const auto& card : cards_) card->setSelected(card == chosen);
    // A closed column has no mark to show.
    if (open_) showDetailMark();
}

void QXSquadCard::showDetailMark() {
    constexpr float height = 0.7f;
    const auto chosen =
        std::find_if(cards_.begin(), cards_.end(), [](const auto& card) { return card->getSelected(); });
    detail_->setVisible(chosen != cards_.end());
    if (chosen == cards_.end()) return;
    const QXCard* card = *chosen;
    const size_t place = placeOf(static_cast<size_t>(chosen - cards_.begin()));
    // Cards are held by the lower right corner, so this is a point on the right edge at 0.7 of the
    // card's drawn height.
    detail_->setPosition(frontCard + stepBack * static_cast<float>(place) +
                         engine::Vec2{0, card->contentSize().height * card->scale() * height});
}

void QXSquadCard::setWelcome(Welcome welcome) {
    constexpr int waiting = 140;
    // The sign was never made for a closed column.
    if (!open_) return;
    welcome_->setVisible(welcome != Welcome::none);
    welcome_->setOpacity(welcome == Welcome::here ? 255 : waiting);
}

// Looks at the height alone, so it is also true beside or below the column. The callers add
// pointOnSquad for that reason.
bool QXSquadCard::isOnStrip(engine::Vec2 point) const { return toNode(point).y < stripHeight; }

QXCard* QXSquadCard::onTouchCard(engine::Vec2 point) const {
    // The point only has to be in the column and above the strip. It does not choose between the
    // cards: the answer is front() throughout.
    return pointOnSquad(point) && !isOnStrip(point) ? front() : nullptr;
}

bool QXSquadCard::pointOnBaseInfo(engine::Vec2 point) const {
    return open_ && pointOnSquad(point) && isOnStrip(point);
}
