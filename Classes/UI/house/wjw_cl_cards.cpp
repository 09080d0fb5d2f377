/*
 * Lets the player tick teachers and shows at once what the lesson would bring and cost. The ticks
 * live in the picker until confirm copies them into the materials of the house, which the whole
 * screen shares; going back leaves the materials as they were.
 */
#include "Classes/UI/house/wjw_cl_cards.h"

#include <algorithm>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/card/wjw_name_head.h"
#include "Classes/UI/components/page.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"

bool WjwCLCards::init(WuJiangWu& screen) {
    constexpr engine::Vec2 headAt{500, 610};
    screen_ = &screen;
    addPage(this, gameText("HOUSE_WHO_TEACHES"), screen.leave());
    addBackButton(this, [this] { screen_->closePage(); });
    head_ = WjwNameHead::create();
    head_->setPosition(headAt);
    addChild(head_);
    sums_ = engine::Node::create();
    addChild(sums_);
    cards_ =
        CardPicker::create([&house = screen.house()](const CardModel& card) { return house.canTeach(card); });
    cards_->setCards(screen.house().cards());
    addChild(cards_);
    cards_->setFirstOrder(CardOrder::starsUp);
    // Cards of four stars or more are left out of ticking together, unless they are manuals, so
    // such generals have to be ticked one by one.
    cards_->setTickedTogether(
        [](const CardModel& card) { return card.getStarLevel() <= 3 || card.isManual(); });
    cards_->setTicked(screen.house().materials);
    cards_->onTicked([this](const std::vector<int>& ids) { showLesson(ids); });
    if (cards_->isEmpty())
        showWayToTeachers();
    else
        addButton(this, {"ui/wujiangwu/querenshengji.png", {512, 90}}, [this] { confirm(); });
    onReply<MessageId::ObjectPropUpdate>(this, &WjwCLCards::playerChanged);
    return true;
}

// The player's coins may have changed, so the sums are made again for the same ticks.
void WjwCLCards::playerChanged(const ObjectPropUpdate&) { showLesson(cards_->ticked()); }

void WjwCLCards::showLesson(const std::vector<int>& teachers) {
    constexpr float left = 356, first = 530, between = 30, coinsRoom = 232;
    const WjwPublic& house = screen_->house();
    CardModel* card = house.main();
    const auto progress = house.progressWith(teachers);
    // From level 12 to 15 this is 3. Without a chosen general it is 0.
    const int gained = card ? std::max(progress.level - card->getCardLevel(), 0) : 0;
    head_->show(card, markedUp(" + " + std::to_string(gained), look::paperGood.size, look::paperGood.colour));
    // The first number is what he has already on the bar. Once he gains a level the bar belongs to
    // the new level, where he had nothing before, hence 0.
    head_->setPercent(card && gained == 0 ? card->getExpPercent() : 0, static_cast<int>(progress.percent));

    sums_->removeAllChildren();
    const int coins = attribute(ACTOR_PROP_COINS), cost = house.lessonOf(teachers).coins;
    addLeftText(sums_, gameText("HOUSE_TICKED", {static_cast<int>(teachers.size())}), {left, first},
                look::body);
    // Too high a cost turns the line to the bad look, but does not keep the player from
    // confirming.
    addLeftText(sums_, gameText("HOUSE_COST", {cost}), {left, first - between},
                cost > coins ? look::bad : look::body);
    shrinkToFit(
        addLeftText(sums_, gameText("HOUSE_COINS", {coins}), {left + 190, first - between}, look::quiet),
        coinsRoom);
    if (const int rare = countPrecious(house.cards(), teachers, preciousTeacher))
        addLeftText(sums_, gameText("HOUSE_PRECIOUS", {rare}), {left, first - 2 * between}, look::bad);
}

void WjwCLCards::showWayToTeachers() {
    constexpr int tavern = 1;
    addText(cards_, gameText("HOUSE_ALL_FIGHT"), {512, 298}, look::paper);
    addButton(this, {"ui/wujiangwu/jiuguan.png", {512, 90}}, [] { openOrTell(screens::getCards, {tavern}); });
}

void WjwCLCards::confirm() {
    // All that is needed after closePage is taken out first, because closing ends this page and
    // its members with it. With nobody ticked the materials become empty and no lesson starts.
    screen_->house().materials = cards_->ticked();
    const bool teaches = !cards_->ticked().empty();
    WuJiangWu* screen = screen_;
    screen->closePage();  // and with it this one
    if (teaches) screen->querenshengji();
}
