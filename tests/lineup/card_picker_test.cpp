// How the player picks generals, one or many.

#include <gmock/gmock.h>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/card/card_row.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_goods.h"
#include "tests/support/owner.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// The filter handed to the picker. It is asked again on refill, so a card can enter or leave the
// choice when the line-up changes.
bool isFree(const CardModel& card) { return card.getFightFlag() == CardModel::free; }

// Five free generals of three nations, and one in line.
struct Gallery : testing::Test {
    // Ids follow the order of the calls: 1 to 5 get levels 10, 40, 20, 50 and 30, so rising level
    // reads 1, 3, 5, 2, 4. General 6 stands in line and is filtered out.
    Gallery() : owner(45) {
        for (const int level : {10, 40, 20, 50, 30}) owner.own(++model, level);
        owner.own(++model, 60);
        Owner::standInLine({6});
        GameGlobal::instance()->setScreenDesign();
        picker = CardPicker::create(isFree);
        engine::Layer* screen = engine::Layer::create();
        screen->addChild(picker);
        picker->onFocus([this](CardModel* card) { focused = card ? card->getDBId() : 0; });
        Owner::show(screen);
    }
    // Reads the ids in strip order. The cast relies on the strip holding QXCard cells.
    std::vector<int> shown() const {
        std::vector<int> ids;
        for (const auto& cell : picker->strip()->getCellList())
            ids.push_back(static_cast<QXCard*>(cell.get())->getCardModel()->getDBId());
        return ids;
    }
    // The id must belong to an owned card, as the result is used without a check.
    static int nationOfCard(int id) { return ModelMgr::instance()->getCardModelByDBID(id)->getNation_id(); }

    Owner owner;
    // focused starts at -1 to tell "not called yet" from 0, which stands for nobody.
    int model = 0, focused = -1;
    engine::Ref<CardPicker> picker;
    std::vector<int> ticked;
};

// Sorting by rising level puts known generals under the fixed points that the tests tap.
struct Ticks : Gallery {
    Ticks() {
        picker->onTicked([this](const std::vector<int>& ids) { ticked = ids; });
        picker->sort(CardOrder::levelUp);
    }
    int ticksShown() const {
        int count = 0;
        // A ticked card carries a child with tag 1001.
        for (const auto& cell : picker->strip()->getCellList()) count += cell->childByTag(1001) ? 1 : 0;
        return count;
    }
};

TEST_F(Gallery, OffersWhomTheScreenAsksForInTheChosenOrder) {
    picker->sort(CardOrder::levelUp);
    EXPECT_THAT(shown(), ElementsAre(1, 3, 5, 2, 4));
    EXPECT_EQ(focused, 1);
    picker->sort(CardOrder::levelDown);
    EXPECT_THAT(shown(), ElementsAre(4, 2, 5, 3, 1));
    EXPECT_EQ(focused, 4);
}

TEST_F(Gallery, ShowsOneNationInTheFirstOrderUntilTheNextOrder) {
    picker->setFirstOrder(CardOrder::levelUp);
    picker->sort(CardOrder::levelDown);
    const int nation = nationOfCard(4);
    std::vector<int> expected;
    for (const int id : {1, 3, 5, 2, 4})
        if (nationOfCard(id) == nation) expected.push_back(id);
    // Nations count from 1 and their orders follow one another from firstNation, so nation 1 maps
    // to firstNation itself.
    picker->sort(static_cast<CardOrder>(static_cast<int>(CardOrder::firstNation) + nation - 1));
    EXPECT_EQ(shown(), expected);
    EXPECT_EQ(focused, expected.front());
    // An ordinary order lifts the nation filter, so all five are back.
    picker->sort(CardOrder::levelDown);
    EXPECT_EQ(shown().size(), 5u);
}

TEST_F(Gallery, LetsGoOfAnOrderThatWasForTheGeneralChosenBefore) {
    constexpr engine::Vec2 order{512, 700}, next{440, 288};
    int ordered = 0;
    // One finger holds this button while another picks a different general. In the first pass that
    // choice voids the press and the count stays 0; in the second nobody interferes and it becomes
    // 1.
    addButton(picker->parent(), {"ui/dialog/queren.png", order}, [&] { ++ordered; });
    for (const int expected : {0, 1}) {
        owner.press(order);
        owner.useFinger(1);
        if (expected == 0) owner.drag(next, next);
        owner.useFinger(0);
        owner.lift();
        EXPECT_EQ(ordered, expected);
    }
}

TEST_F(Gallery, LetsGoOfWhomTheServersRemoveAndOfWhomIsTakenElsewhere) {
    picker->focus(2);
    removeGoods(CONTAINER_CARD, 4);
    EXPECT_EQ(focused, 2) << "the others move up";
    removeGoods(CONTAINER_CARD, 2);
    EXPECT_NE(focused, 2);
    // Replaces the line-up, which frees 6 and takes 1, 3 and 5. The picker learns of it through
    // refill.
    Owner::standInLine({1, 3, 5});
    picker->refill();
    EXPECT_THAT(shown(), ElementsAre(6));
    removeGoods(CONTAINER_CARD, 6);
    EXPECT_EQ(focused, 0);
    EXPECT_TRUE(picker->isEmpty());
}

// The points lie on generals 1 and 3. Ticked ids keep the order of ticking: a second tap on 1
// removes it, and a third appends it behind 3.
TEST_F(Ticks, FollowTheTapsHoweverQuick) {
    constexpr engine::Vec2 large{200, 400}, small{440, 288};
    for (const engine::Vec2 at : {large, small}) {
        owner.press(at);
        owner.lift();
    }
    EXPECT_THAT(ticked, ElementsAre(1, 3));
    EXPECT_EQ(ticksShown(), 2);
    owner.press(large);
    owner.lift();
    EXPECT_THAT(ticked, ElementsAre(3));
    owner.press(large);
    owner.lift();
    EXPECT_THAT(ticked, ElementsAre(3, 1));
}

TEST_F(Ticks, LeaveOutWhomAFingerOnlyStopsOrDrags) {
    constexpr engine::Vec2 large{200, 400}, small{440, 288}, aside{500, 288};
    // Sets the row rolling, so the press that follows merely stops it and must not tick.
    owner.drag(small, {240, 288});
    owner.press(small);
    owner.lift();
    EXPECT_THAT(ticked, IsEmpty());
    owner.frames(60);
    owner.press(small);
    // Going 60 units aside and coming back ends where it began, yet it counts as a drag.
    owner.move(aside);
    owner.move(small);
    owner.lift();
    EXPECT_THAT(ticked, IsEmpty());
    owner.frames(60);
    owner.press(small);
    owner.move({480, 288});
    owner.move({481, 288});  // too slow to roll on
    owner.lift();
    owner.frames(2);
    owner.press(large);
    owner.lift();
    EXPECT_THAT(ticked, IsEmpty()) << "the row was still settling";
    owner.frames(60);
    owner.press(large);
    owner.lift();
    // Checks the number alone, since the drags have shifted the row.
    EXPECT_THAT(ticked, SizeIs(1));
}

TEST_F(Ticks, ChooseAllTakesOnlyWhatMayGoTogetherAndNobodyTwice) {
    // General 4 has level 50 and fails this rule, but stays because it was ticked beforehand.
    // tickAll appends the remaining fitting ones in shown order, 1, 3, 2, and a second call adds
    // nothing.
    picker->setTickedTogether([](const CardModel& card) { return card.getCardLevel() < 50; });
    picker->setTicked({4, 5});
    picker->tickAll();
    picker->tickAll();
    EXPECT_THAT(ticked, ElementsAre(4, 5, 1, 3, 2));
    // Filled up with repeated unknown ids, which setTicked accepts, there is room for one more
    // before 600.
    picker->setTicked(std::vector<int>(599, 1000));
    picker->tickAll();
    EXPECT_THAT(ticked, SizeIs(600)) << "as many as fit into one request";
    picker->tickNone();
    EXPECT_THAT(ticked, IsEmpty());
    EXPECT_EQ(ticksShown(), 0);
}

TEST_F(Ticks, StayWithTheirCardsUntilTheseAreGone) {
    picker->setTicked({1, 2, 3});
    picker->sort(CardOrder::firstNation);
    EXPECT_THAT(ticked, ElementsAre(1, 2, 3)) << "hidden ones too";
    picker->sort(CardOrder::levelUp);
    EXPECT_EQ(ticksShown(), 3);
    removeGoods(CONTAINER_CARD, 2);
    EXPECT_THAT(ticked, ElementsAre(1, 3));
    // General 1 is still owned but no longer passes the filter, so refill drops its tick as well.
    Owner::standInLine({1});
    picker->refill();
    EXPECT_THAT(ticked, ElementsAre(3));
}

TEST_F(Gallery, WhoStaysInARowKeepsHisCard) {
    CardRow* row = CardRow::create({600, 240});
    // cards refers to the live list and changes with each show, while the copy called before keeps
    // the first four cells alive for comparison.
    const auto& cards = static_cast<WjwBigScrollView*>(row->children().front().get())->getCellList();
    const auto show = [&](const std::vector<int>& ids) { row->show(ids, models().getMapCardModel()); };
    show({1, 2, 3, 4});
    const auto before = cards;
    show({2, 4});
    EXPECT_THAT(cards, ElementsAre(before[1], before[3]));
    show({4, 1});
    ASSERT_THAT(cards, SizeIs(2));
    // The kept card moves to the front with the new order. General 1 had left the row, so only its
    // id is compared, not its cell.
    EXPECT_EQ(cards[0], before[3]);
    EXPECT_EQ(static_cast<QXCard*>(cards[1].get())->getCardModel()->getDBId(), 1);
}

}  // namespace
