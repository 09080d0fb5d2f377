// The line-up as its player handles it.

#include <gmock/gmock.h>

#include "Classes/UI/card/card_nums.h"
#include "Classes/UI/card/card_order.h"
#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/lineup/troop_limits.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/Item.pb.h"
#include "tests/support/owner.h"

using testing::ElementsAre;

namespace {

// Plays the line-up screen through touches and server answers fed in by hand, then reads back its
// columns, its list of free cards and the shared model. Most tests follow one order: an Owner of a
// chosen level, then its cards, then the saved order, and only then the screen, which starts from
// what it finds. Changes stay in the screen until it is closed and a successful answer arrives;
// only then does the player's model follow. The tests at the end need no screen and check how
// cards are counted, computed, drawn and sorted.
constexpr engine::Vec2 firstCard{395, 150}, secondCard{545, 120};

// Columns count from 0 and lie 199 apart: column 0 is at x 115, column 4 at 115 + 796 = 911.
engine::Vec2 columnMiddle(int type) { return {115 + 199.0f * static_cast<float>(type), 480}; }

// Gives database ids, which differ even between two cards of the same general. An empty column
// gives an empty vector, so callers that take front() need a card to stand there.
std::vector<int> ids(const QXSquadCard* column) {
    std::vector<int> result;
    for (const auto& card : column->cards()) result.push_back(card->getCardModel()->getDBId());
    return result;
}

// The order holds five places a row, 0 for an empty one, and its length grows with the level: 5
// places at level 5, 10 at level 6, 15 at level 14. Place 5 is the first of the second row, so
// card 3 stands in column 0 behind card 1.
TEST(LineUp, IsSavedRowByRow) {
    const struct {
        int level;
        std::vector<int> order;
    } cases[] = {{5, {1, 2, 0, 0, 0}},
                 {6, {1, 2, 0, 0, 0, 3, 0, 0, 0, 0}},
                 {14, {1, 2, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0}}};
    for (const auto& [level, order] : cases) {
        Owner owner(level);
        owner.ownMany(3);
        Owner::standInLine(order);
        // Kept in a variable because begin() and end() below must come from the same message.
        const DrillData saved = owner.openLineUp()->order();
        EXPECT_EQ(saved.drillpostioncount(), static_cast<int>(order.size()));
        EXPECT_EQ(std::vector<int>(saved.drillcard().begin(), saved.drillcard().end()), order);
    }
}

// Closing asks the server to save the state of that moment. What the player changes afterwards
// must neither slip into the model with the late answer nor be forgotten, so a second close has to
// ask again.
TEST(LineUp, ALateAnswerSavesWhatWasAskedFor) {
    Owner owner(5);
    owner.ownMany(3);
    Owner::standInLine({1, 0, 0, 0, 0});
    QXCardChooseLayer* lineUp = owner.openLineUp();
    lineUp->column(0)->switchSoldier();
    lineUp->column(1)->switchSoldier();
    owner.drag(firstCard, columnMiddle(1));
    // Noted before the close, since the next steps change both the soldiers of column 0 and the
    // place of the card.
    const int placed = ids(lineUp->column(1)).front(), soldiers = lineUp->column(0)->getSoldierID();
    lineUp->close(QXCardChooseLayer::toHub);
    QXNet::instance()->clearWaitMsg();  // the player was told of the loss, and goes on
    lineUp->column(0)->switchSoldier();
    // Moves the card away from column 1, so the screen now differs from what was asked for.
    owner.drag(columnMiddle(1), columnMiddle(0));

    // Both answers belong to the first close: the model gets the card in column 1 and the soldiers
    // noted above, not what the screen shows by now.
    Owner::answer<SetDrillArmRes>(MessageId::SetDrillArmRes, 1);
    Owner::answer<SetDrillDataRes>(MessageId::SetDrillDataRes, 1);
    const QXPlayer& side = GameGlobal::instance()->players[OWNER_PLAYER];
    EXPECT_EQ(side.fightCards()[1].cards().front()->getDBId(), placed);
    EXPECT_EQ(side.getSoldierID(0), soldiers);
    lineUp->close(QXCardChooseLayer::toHub);
    EXPECT_TRUE(Owner::asked(MessageId::SetDrillDataRes)) << "the rest is saved as well";
    EXPECT_TRUE(Owner::asked(MessageId::SetDrillArmRes));
}

// Goes through the ways a save can fail: a refusal with 19 brings up a dialog, 15 and 16 lead to
// the server list without one, and no answer at all brings up the dialog again. Each round closes
// the same screen anew with its change still unsaved.
TEST(LineUp, ThatTheServersRefuseCanBeLeft) {
    Owner owner(5);
    owner.ownMany(3);
    Owner::standInLine({1, 0, 0, 0, 0});
    engine::Ref<QXCardChooseLayer> lineUp(owner.openLineUp());
    owner.drag(firstCard, columnMiddle(1));
    const int placed = ids(lineUp->column(1)).front();
    lineUp->close(QXCardChooseLayer::toHub);
    EXPECT_FALSE(QXDialogTips::isExist());
    Owner::answer<SetDrillDataRes>(MessageId::SetDrillDataRes, 19);
    ASSERT_TRUE(QXDialogTips::isExist()) << "whether he leaves it all the same";
    // Removed so that the checks in the loop tell only of dialogs raised by the codes 15 and 16.
    QXDialogTips::popTips("")->removeFromParent();
    int left = 0;
    engine::addScreen(screens::serverList, [&](const auto&) { ++left; });
    for (const int code : {15, 16}) {
        lineUp->close(QXCardChooseLayer::toHub);
        Owner::answer<SetDrillDataRes>(MessageId::SetDrillDataRes, code);
        EXPECT_FALSE(QXDialogTips::isExist()) << "the server has closed";
    }
    EXPECT_EQ(left, 2);
    // The handler before this one holds a reference to the local counter, so one without it is
    // registered under the same name before the test ends.
    engine::addScreen(screens::serverList, [](const auto&) {});
    lineUp->close(QXCardChooseLayer::toHub);
    // Posted by hand in place of waiting until the request runs out of time.
    engine::notices().post(unansweredNotice, MessageId::SetDrillDataRes);
    ASSERT_TRUE(QXDialogTips::isExist());
    QXNet::instance()->clearWaitMsg();

    // One that was only slow counts, wherever he is by now.
    lineUp->column(0)->switchSoldier();
    // Another screen is shown before the answer comes, so the save has to reach the player's model
    // without the line-up being in view.
    lineUp->close(QXCardChooseLayer::toHub);
    Owner::show(engine::Layer::create());
    Owner::answer<SetDrillDataRes>(MessageId::SetDrillDataRes, 1);
    const QXPlayer& side = GameGlobal::instance()->players[OWNER_PLAYER];
    ASSERT_FALSE(side.fightCards()[1].cards().empty());
    EXPECT_EQ(side.fightCards()[1].cards().front()->getDBId(), placed);
}

// The limit is exactly level 8: closed at 7, open at 8.
TEST(LineUp, BetterTroopsComeWithTheirLevel) {
    for (const int level : {7, 8}) {
        const Owner owner(level);
        EXPECT_EQ(areSecondTroopsOpen(), level == 8) << level;
    }
}

// It opens later, perhaps in the same session, and is then to have soldiers.
TEST(LineUp, AClosedColumnKeepsItsSoldiers) {
    Owner owner(8);
    QXPlayer& side = GameGlobal::instance()->players[OWNER_PLAYER];
    // One distinct value for each column, so a mix-up of columns would show in the saved list.
    const int known[] = {1, 5, 9, 13, 17};
    for (int type = 0; type < QXPlayer::soldierTypes; ++type) side.setSoldierID(type, known[type]);
    QXCardChooseLayer* lineUp = owner.openLineUp();
    ASSERT_FALSE(lineUp->column(4)->isOpen());
    lineUp->column(0)->switchSoldier();
    std::vector<int> saved;
    // The message needs a name: a loop over soldiers().armdata() directly would walk through a
    // temporary that is already destroyed.
    const DrillArm soldiers = lineUp->soldiers();
    for (const Arm& arm : soldiers.armdata()) saved.push_back(arm.armtypeid());
    // The closed fifth column is saved with its 17 and not with an empty value, while column 0
    // differs because its soldiers were switched.
    EXPECT_EQ(saved.back(), known[4]);
    EXPECT_NE(saved.front(), known[0]);
}

// The cards get the database ids 1 to 4 in the order they are given, so 1 and 3 are the same
// general. Card 1 stands in column 0, which leaves three in the list.
TEST(LineUp, TakesTheCardsThatAreCarriedThere) {
    Owner owner(5);  // one general a column, the fifth column closed
    for (const int model : {1, 2, 1, 3}) owner.own(model, 10);
    Owner::standInLine({1, 0, 0, 0, 0});
    QXCardChooseLayer* lineUp = owner.openLineUp();
    ASSERT_EQ(lineUp->list()->getCellNum(), 3);
    const int before = lineUp->getSquadCardPower();

    // The list begins with the other card of the same general: he is in line already.
    owner.drag(firstCard, columnMiddle(1));
    EXPECT_TRUE(lineUp->column(1)->cards().empty());
    // Card 3 takes the place and card 1 goes back to the list, so the count stays at three.
    owner.drag(firstCard, columnMiddle(0));
    EXPECT_THAT(ids(lineUp->column(0)), ElementsAre(3)) << "but he can take his own place";
    EXPECT_EQ(lineUp->list()->getCellNum(), 3);

    owner.drag(secondCard, columnMiddle(4));
    EXPECT_EQ(lineUp->list()->getCellNum(), 3) << "closed";
    // This column is open and empty, so nothing comes back in exchange and the list shrinks to
    // two.
    owner.drag(secondCard, columnMiddle(2));
    EXPECT_EQ(lineUp->column(2)->cards().size(), 1u);
    EXPECT_EQ(lineUp->list()->getCellNum(), 2);
    EXPECT_GT(lineUp->getSquadCardPower(), before);

    const int moved = ids(lineUp->column(2)).front();
    // Dropping on an occupied column swaps the two cards: card 3 goes to column 2.
    owner.drag(columnMiddle(2), columnMiddle(0));
    EXPECT_THAT(ids(lineUp->column(0)), ElementsAre(moved));
    EXPECT_THAT(ids(lineUp->column(2)), ElementsAre(3));
    // The flag in the shared model changes with a save, not with a drag, so card 3 still counts as
    // free although it stands in line on the screen.
    EXPECT_EQ(ModelMgr::instance()->getCardModelByDBID(3)->getFightFlag(), CardModel::free)
        << "not saved yet";
}

// The finger that rests on a column must not end what another one carries.
TEST(LineUp, OneFingerCarriesWhileAnotherRests) {
    // Four runs: the second finger rests on an occupied column or away from the cards, and comes
    // down before or after the one that carries.
    for (const engine::Vec2 resting : {columnMiddle(0), engine::Vec2{20, 620}}) {
        for (const bool restsFirst : {true, false}) {
            Owner owner(5);
            for (const int model : {1, 2, 3}) owner.own(model, 10);
            Owner::standInLine({1, 0, 0, 0, 0});
            QXCardChooseLayer* lineUp = owner.openLineUp();
            owner.useFinger(1);
            if (restsFirst) owner.press(resting);
            owner.useFinger(0);
            owner.press(firstCard);
            // Moving upwards lifts the card out of the list, so the carrying is under way when the
            // other finger comes or goes.
            owner.move(firstCard + engine::Vec2{0, 100});
            owner.useFinger(1);
            if (!restsFirst) owner.press(resting);
            // This lifts finger 1, the resting one; finger 0 still holds the card and drops it
            // below.
            owner.lift();
            owner.useFinger(0);
            owner.move(columnMiddle(1));
            owner.lift();
            EXPECT_EQ(lineUp->column(0)->cards().size(), 1u);
            EXPECT_EQ(lineUp->column(1)->cards().size(), 1u);
        }
    }
}

// With the only card in line the list is empty, and a touch there finds no cell to choose or
// carry.
TEST(LineUp, CanBeTappedWhereItsLastFreeCardWas) {
    Owner owner(5);
    owner.ownMany(1);
    QXCardChooseLayer* lineUp = owner.openLineUp();
    owner.drag(firstCard, columnMiddle(0));
    ASSERT_EQ(lineUp->list()->getCellNum(), 0);
    owner.press(firstCard);
    owner.lift();
    EXPECT_EQ(lineUp->list()->getShowNum(), 0);
}

TEST(LineUp, ScrollsUnderAFingerThatMovesSideways) {
    Owner owner(45);
    owner.ownMany(12);
    QXCardChooseLayer* lineUp = owner.openLineUp();
    // 300 to the left and only 10 up: this scrolls the list, where the steep drags of the other
    // tests lift a card out.
    owner.drag({900, 120}, {600, 130});
    // Gives the list time to come to rest before its chosen card is read.
    Owner::frames(60);
    EXPECT_GE(lineUp->list()->getSelectID(), 2);
    // All twelve are still in the list, so no card was carried off by the way.
    EXPECT_EQ(lineUp->list()->getCellNum(), 12);
}

// Filling must give 4 times 3 = 12 different generals, with no stronger one left over. Card 30
// stands in line beforehand, so the screen does not start empty.
TEST(LineUp, FillsItselfWithTheStrongest) {
    Owner owner(14);  // three generals a column, the fifth column closed
    owner.ownMany(60);
    Owner::standInLine({30});
    QXCardChooseLayer* lineUp = owner.openLineUp();
    lineUp->autoSetCard();
    std::vector<int> models;
    int weakest = 1 << 30, strongestFree = 0;
    for (int type = 0; type < 4; ++type) {
        EXPECT_EQ(lineUp->column(type)->cards().size(), 3u) << type;
        for (const auto& card : lineUp->column(type)->cards()) {
            models.push_back(card->getModelID());
            weakest = std::min(weakest, card->getCardModel()->getPowerNum());
        }
    }
    EXPECT_TRUE(lineUp->column(4)->cards().empty());
    // Sorted because both the search for neighbouring duplicates and the binary search below rely
    // on it.
    std::sort(models.begin(), models.end());
    EXPECT_EQ(std::unique(models.begin(), models.end()), models.end());
    // A free card whose general is already in line is passed over: it could not be placed beside
    // him, however strong it is.
    for (const auto& cell : lineUp->list()->getCellList()) {
        const CardModel& card = *static_cast<QXCard*>(cell.get())->getCardModel();
        if (!std::binary_search(models.begin(), models.end(), card.getModelId()))
            strongestFree = std::max(strongestFree, card.getPowerNum());
    }
    // Equal strength is allowed, as either of two equal cards may have been taken.
    EXPECT_GE(weakest, strongestFree);
}

TEST(LineUp, ABondCountsWhileAllItsGeneralsStandInLine) {
    Owner owner(5);
    for (const int model : {6, 26}) owner.own(model, 20);  // together they strike 12 percent harder
    Owner::standInLine({1, 0, 0, 0, 0});
    QXCardChooseLayer* lineUp = owner.openLineUp();
    const QXCard* first = lineUp->column(0)->front();
    const int alone = first->getDynamicDmg();
    owner.drag(firstCard, columnMiddle(1));
    // The rate is in thousandths and the division drops the remainder: 255 would become 255 + 30 =
    // 285.
    EXPECT_EQ(first->getDynamicDmg(), alone + alone * 120 / 1000);
    EXPECT_EQ(first->getCardModel()->getDmg(), first->getDynamicDmg());
    EXPECT_EQ(global().getCardGroupSkillsOKByCardModelID(6).size(), 1u) << "as his page marks them";
    // The server's saved order names card 1 alone. Receiving it must not end the bond, because
    // both generals still stand in the open line-up.
    DrillData saved;
    saved.add_drillcard(1);
    Owner::answer(MessageId::DrillData, saved);
    EXPECT_EQ(global().getCGSOKNum(), 1) << "also after a lost connection";
    // Once the screen is gone the saved order counts again, and with one of the two generals in it
    // the bond is off.
    Owner::show(engine::Layer::create());
    EXPECT_EQ(global().getCGSOKNum(), 0) << "left unsaved";
}

TEST(LineUp, ATapBringsACardForwardAndTwoMoreOpenIt) {
    Owner owner(45);
    owner.ownMany(12);
    QXCardChooseLayer* lineUp = owner.openLineUp();
    // The wait follows each tap, so that two taps in a row are taken one by one.
    const auto tap = [&](engine::Vec2 point) {
        owner.press(point);
        owner.lift();
        Owner::frames(70);  // too long for a double tap
    };
    const size_t shown = lineUp->children().size();
    tap({700, 120});
    EXPECT_EQ(lineUp->list()->getSelectID(), 2);
    // Compared with the number of children before any tap: the first tap here adds nothing, the
    // second adds one.
    tap(firstCard);
    EXPECT_EQ(lineUp->children().size(), shown);
    tap(firstCard);
    EXPECT_EQ(lineUp->children().size(), shown + 1);
    // This order also filters, so only cells that pass are counted by getShowNum and reached by
    // the index below.
    lineUp->onUISort(static_cast<int>(CardOrder::firstNation));
    for (int i = 0; i < lineUp->list()->getShowNum(); ++i)
        EXPECT_EQ(
            static_cast<QXCard*>(lineUp->list()->getCellByIndexInFilter(i))->getCardModel()->getNation_id(),
            1);
    EXPECT_LT(lineUp->list()->getShowNum(), 12);
}

// A full bag, 40 of 40, keeps its colour; 41 of 40 turns red. The colour is looked for in the
// markup, not in the text the player reads.
TEST(CardNums, TurnRedBeyondTheBag) {
    Owner owner(1);
    const CardNumsData cases[] = {{40, 40}, {41, 40}};
    for (const CardNumsData& numbers : cases) {
        const CardNums* shown = CardNums::create(numbers, false);
        const auto& text = static_cast<QXMarkupTextBox*>(shown->children().back().get())->text();
        EXPECT_EQ(text.find("255,0,0") != std::string::npos, numbers.count > numbers.capacity);
    }
    owner.ownMany(3);
    // Without numbers of its own it counts the cards the player owns.
    EXPECT_THAT(static_cast<QXMarkupTextBox*>(CardNums::create()->children().back().get())->shownText(),
                testing::StartsWith("3/"));
}

TEST(Card, AddsItsRatesBeforeItDivides) {
    Owner owner(1);
    QXCard* card = QXCard::createModelCard(1);
    card->setBaseHP(1234);
    card->setAssistBuffHPRate(50);
    card->setCGSAddHPRate(30);
    // The rates are thousandths and add up to 80: 1234 * 1080 / 1000 = 1332.72, cut to 1332.
    // Applied one after the other they would give 1295 and then 1333.
    EXPECT_EQ(card->getDynamicHp(), 1332);
    EXPECT_FALSE(QXCard::create(nullptr));
    EXPECT_FALSE(QXCard::createModelCard(0));
    EXPECT_FALSE(QXCard::createChip(0));
    // A chip has an id of its own and leads to its general: 5003 belongs to model 3.
    EXPECT_EQ(QXCard::createChip(5003)->getModelID(), 3);
}

TEST(Card, HasRoomForSevenStarsWhateverTheServerSays) {
    Owner owner(1);
    CardModel* general = owner.own(1);
    // Builds a new card for each number of stars and counts the parts in its first child.
    const auto parts = [general](int stars) {
        general->setStarLevel(stars);
        return QXCard::create(general)->children().front()->children().size();
    };
    EXPECT_GT(parts(6), parts(5));
    // Beyond seven nothing more is drawn, so 200 stars look like 7.
    EXPECT_EQ(parts(200), parts(7));
}

TEST(Card, OrdersLetTheLaterOfEqualsComeFirst) {
    Owner owner(1);
    // Database ids 1 to 5: model, level.
    for (const auto& [model, level] : {std::pair{182, 50}, {3, 10}, {1, 5}, {8, 10}, {30, 1}})
        owner.own(model, level);
    // Cards 2 and 4 are equal in level and in stars, and 4 comes first whether the order goes up
    // or down. Card 1 stays last in all four, even by falling level, where its 50 would otherwise
    // put it first.
    const struct {
        CardOrder order;
        std::vector<int> sorted;
    } cases[] = {{CardOrder::levelDown, {4, 2, 3, 5, 1}},
                 {CardOrder::levelUp, {5, 3, 4, 2, 1}},
                 {CardOrder::starsUp, {5, 4, 2, 3, 1}},
                 {CardOrder::starsDown, {3, 4, 2, 5, 1}}};
    for (const auto& [order, sorted] : cases) {
        auto* list = QXScaleScrollView::create();
        for (const auto& [id, card] : ModelMgr::instance()->getMapCardModel())
            list->list_Add(QXCard::create(card, {false}), false);
        list->onSort(cardOrder(order));
        std::vector<int> found;
        for (const auto& cell : list->getCellList())
            found.push_back(static_cast<QXCard*>(cell.get())->getCardModel()->getDBId());
        EXPECT_EQ(found, sorted) << static_cast<int>(order);
    }
}

}  // namespace
