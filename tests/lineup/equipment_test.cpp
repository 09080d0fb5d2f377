// What generals wear, and how it changes.

#include <gmock/gmock.h>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/equip/equip_layer.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_goods.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/front.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"
#include "tests/support/owner.h"

namespace {

// Positions count from 1, so an array indexed by position needs one subtracted, as with best.
enum Position { weapon = 1, armour, helmet, boots };

// Points on the screen. Bag places are 85 apart: the third is 127 + 2 * 85 = 297, and the last in
// the row is 127 + 6 * 85 = 637, the seventh.
constexpr engine::Vec2 firstInBag{127, 210}, thirdInBag{297, 210}, fourthInBag{382, 210},
    weaponPlace{85, 618}, helmetPlace{85, 434}, nextPage{720, 168}, sellButton{328, 258}, lastInRow{637, 210},
    bootsPlace{85, 342};

// Owns two generals, 1 and 2. Pieces have to be added before open, since the screen is built from
// the models.
struct Wardrobe : Owner {
    Wardrobe() : Owner(45) {
        own(1, 40);
        own(2, 30);
    }
    EquipLayer* open() {
        EquipLayer* screen = EquipLayer::create(1);
        show(screen);
        return screen;
    }
};

// What stands on the screen while nothing is carried and nothing is asked.
struct Hand : Wardrobe {
    // General 1 wears helmet 1, while 2 and 3 fill the first two bag places. The children are
    // counted once the screen stands, so a carried icon, a tip or a question shows up as a
    // different number.
    Hand() {
        ownPiece(1, 2003, 1);
        ownPiece(2, 2001);
        ownPiece(3, 2002);
        screen = open();
        atRest = screen->children().size();
    }
    bool isAtRest() const { return screen->children().size() == atRest; }
    // What the servers do at any time.
    static void loseAll() {
        // The models are emptied first because the notice makes the screen compare itself with
        // them.
        ModelMgr::instance()->getEquipModel().clear();
        engine::notices().post(describe(MessageId::DeleteItem), Frame{MessageId::DeleteItem, 0, {}});
    }
    EquipLayer* screen;
    size_t atRest;
};

// Gives 0 for an empty place, so tests can compare ids without checking for null.
int pieceAt(const EquipLayer* screen, int place) {
    const EquipItem* icon = screen->bag()->at(place);
    return icon ? icon->getEquipModel()->getDBId() : 0;
}

int wornAt(const EquipLayer* screen, int position) {
    const EquipItem* icon = screen->worn(position);
    return icon ? icon->getEquipModel()->getDBId() : 0;
}

TEST(Equipment, TheReplacedPieceTakesThePlaceOfTheNewOne) {
    Wardrobe owner;
    owner.ownPiece(1, 2003, 1);
    // Fifteen pieces with values 28 down to 14 fill places 0 to 14, which leaves place 15 for
    // piece 17 and place 16 for piece 18.
    for (int id = 2; id <= 16; ++id) owner.ownPiece(id, 2013, 0, 30 - id);
    owner.ownPiece(17, 2003, 0, 5);  // the least of all: third on the second page
    owner.ownPiece(18, 2003, 0, 0);
    EquipLayer* screen = owner.open();
    ASSERT_EQ(pieceAt(screen, 15), 17);
    owner.press(nextPage);
    owner.lift();
    owner.drag(firstInBag + engine::Vec2{85, 0}, weaponPlace);  // any of the places will do
    ASSERT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
    EXPECT_EQ(wornAt(screen, helmet), 1) << "not before the servers agree";

    // The answer carries just a result code, so the test changes the models itself before
    // delivering it.
    owner.ownPiece(17, 2003, 1, 5);
    owner.ownPiece(1, 2003, 0);
    Wardrobe::answer<OnEquipAck>(MessageId::OnEquipAck, success);
    EXPECT_EQ(wornAt(screen, helmet), 17);
    // The old helmet takes over the exact place that 17 left. Piece 18 staying at 16 shows that
    // the bag is not sorted anew.
    EXPECT_EQ(pieceAt(screen, 15), 1);
    EXPECT_EQ(pieceAt(screen, 16), 18);
}

TEST(Equipment, APieceGoesBackToThePlaceWhereItIsDropped) {
    Hand owner;
    // Piece 1 is dropped on a place that is in use, so no request goes out.
    owner.drag(helmetPlace, firstInBag);
    EXPECT_FALSE(Wardrobe::asked(MessageId::UnEquipAck)) << "taken";

    owner.drag(helmetPlace, fourthInBag);
    ASSERT_TRUE(Wardrobe::asked(MessageId::UnEquipAck));
    Wardrobe::answer<UnEquipAck>(MessageId::UnEquipAck, refused);
    EXPECT_EQ(wornAt(owner.screen, helmet), 1);
    EXPECT_EQ(pieceAt(owner.screen, 3), 0);

    // The refused wish is forgotten.
    owner.screen->changeItemPos(owner.screen->worn(helmet));
    owner.ownPiece(1, 2003, 0);
    Wardrobe::answer<UnEquipAck>(MessageId::UnEquipAck, success);
    EXPECT_EQ(wornAt(owner.screen, helmet), 0);
    EXPECT_EQ(pieceAt(owner.screen, 2), 1);
}

TEST(Equipment, ACarriedPieceIsPutBackWhenItsTouchIsCancelled) {
    Hand owner;
    owner.press(helmetPlace);
    owner.move(thirdInBag);
    // A cancelled touch has to clear the carried piece. Otherwise lifting the finger from the next
    // tap would drop the helmet into the bag.
    owner.cancel();
    owner.press(firstInBag);
    owner.lift();
    EXPECT_FALSE(Wardrobe::asked(MessageId::UnEquipAck)) << "the next tap drops nothing";
    EXPECT_EQ(wornAt(owner.screen, helmet), 1);
}

TEST(Equipment, WhatALostAnswerHasChangedShowsOnceItIsToldAnew) {
    Hand owner;
    owner.drag(firstInBag, weaponPlace);
    ASSERT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
    // Which piece comes first depends on the bag's sorting, so its id and position are read
    // instead of assumed.
    const int taken = pieceAt(owner.screen, 0);
    const EquipModel* piece = ModelMgr::instance()->getEquipModelByEquipDBID(taken);
    owner.ownPiece(taken, piece->getModelId(), 1);
    // Ends the wait without an answer. The model already says the piece is worn, and the notice
    // after this makes the screen catch up.
    QXNet::instance()->clearWaitMsg();
    engine::notices().post(describe(MessageId::ObjectPropUpdate), Frame{MessageId::ObjectPropUpdate, 0, {}});
    EXPECT_EQ(pieceAt(owner.screen, 0), 0);
    EXPECT_EQ(wornAt(owner.screen, piece->getPosition()), taken);
}

// The servers may take a piece off while its tips are open.
TEST(Equipment, APieceWithoutAPlaceInTheBagGetsTheFirstFreeOne) {
    Wardrobe owner;
    owner.ownPiece(1, 2003, 1);
    EquipLayer* screen = owner.open();
    // Changes the model alone. No notice is posted, so the screen still shows the helmet as worn
    // when the next line uses its icon.
    owner.ownPiece(1, 2003, 0);
    screen->changeItemPos(screen->worn(helmet));
    Wardrobe::answer<OnEquipAck>(MessageId::OnEquipAck, refused);
    EXPECT_EQ(wornAt(screen, helmet), 0);
    EXPECT_EQ(pieceAt(screen, 0), 1);
}

TEST(Equipment, TheBestIsWhatStrikesHardestThenWhatProtectsMost) {
    Wardrobe owner;
    owner.ownPiece(1, 2003, 1, 3);   // helmet, 5 damage, 52 hit points
    owner.ownPiece(2, 2007);         // 4 and 80
    owner.ownPiece(3, 2006);         // armour, 0 and 120
    owner.ownPiece(4, 2002, 0, 10);  // 0 and 120 as well
    EquipLayer* screen = owner.open();
    // Helmet 1 beats helmet 2 by damage, 5 to 4, although 2 has more hit points, 80 to 52. Nobody
    // owns a weapon, so that entry is null, and the winner may be the piece already worn.
    const auto best = screen->best();
    EXPECT_EQ(best[weapon - 1], nullptr);
    ASSERT_TRUE(best[armour - 1]);
    EXPECT_EQ(best[armour - 1]->getEquipModel()->getDBId(), 3) << "the first of equals";
    EXPECT_EQ(best[helmet - 1], screen->worn(helmet));

    screen->oneKeyEquip();
    ASSERT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
    owner.ownPiece(3, 2006, 1);
    Wardrobe::answer<OnEquipAck>(MessageId::OnEquipAck, success);
    // Armour and helmet are now the best owned, so there is nothing left to ask for.
    screen->oneKeyEquip();
    EXPECT_FALSE(Wardrobe::asked(MessageId::OnEquipAck));
}

TEST(Equipment, IsWornUpToSixtyPieces) {
    Wardrobe owner;
    owner.ownPiece(100, 2001);
    // All sixty are worn by general 2, while the screen shows general 1, so the limit covers all
    // generals together.
    for (int id = 1; id <= 60; ++id) owner.ownPiece(id, 2001, 2);
    EquipLayer* screen = owner.open();
    screen->changeItemPos(screen->bag()->at(0));
    screen->oneKeyEquip();
    EXPECT_FALSE(Wardrobe::asked(MessageId::OnEquipAck));
    // Brings the count down to 59 in the models without a notice, so the limit must be counted
    // afresh at each attempt.
    owner.ownPiece(60, 2001, 0);
    screen->changeItemPos(screen->bag()->at(0));
    EXPECT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
}

TEST(Equipment, ASoldPieceLeavesOnlyWhenItIsSold) {
    Wardrobe owner;
    owner.ownPiece(1, 2001);
    EquipLayer* screen = owner.open();
    screen->sellEquipItem(screen->bag()->at(0));
    Wardrobe::answer<SaleGoodsAck>(MessageId::SaleGoodsAck, refused);
    EXPECT_EQ(pieceAt(screen, 0), 1);
    // Takes the piece out of the models before the success arrives, as the answer itself names no
    // piece.
    ModelMgr::instance()->getEquipModel().clear();
    Wardrobe::answer<SaleGoodsAck>(MessageId::SaleGoodsAck, success);
    EXPECT_TRUE(screen->bag()->isEmpty());
}

// Models and screen report the code alike.
TEST(Equipment, ARefusalForWantOfCoinsOpensOneExchange) {
    Wardrobe owner;
    owner.ownPiece(1, 2001);
    owner.open();
    const QXNetCallBack callBack;
    int opened = 0;
    // Counts openings in place of showing the real screen. Each reply must add exactly one, even
    // though more than one part of the program reads its code.
    engine::addScreen(screens::currencyExchange, [&](const auto&) { ++opened; });
    constexpr int coinsShort = 2;
    SaleGoodsAck answer;
    answer.set_rescode(coinsShort);
    for (const int replies : {1, 2}) {
        QXNetCallBack::deliver({MessageId::SaleGoodsAck, 0, writeBody(answer)});
        EXPECT_EQ(opened, replies);
    }
    // The counting function refers to a local variable, so it has to be replaced before the test
    // returns.
    engine::addScreen(screens::currencyExchange, [](const auto&) {});
}

TEST(Equipment, APieceThatTheServersRemoveLeavesTheScreen) {
    Hand owner;
    Hand::loseAll();
    EXPECT_EQ(wornAt(owner.screen, helmet), 0);
    EXPECT_TRUE(owner.screen->bag()->isEmpty());
}

// Runs once with the tips open and once with the question to sell on top of them.
TEST(Equipment, TipsAndQuestionsLeaveWithTheirPiece) {
    for (const bool asksToSell : {false, true}) {
        Hand owner;
        owner.press(firstInBag);
        owner.lift();
        // Gives the tips time to appear after the tap.
        Owner::frames(12);
        ASSERT_FALSE(owner.isAtRest());
        if (asksToSell) {
            owner.press(sellButton);
            owner.lift();
            Owner::frames(1);
            ASSERT_FALSE(owner.isAtRest());
        }
        // Tips or question go together with the worn helmet's icon, which is why the count falls
        // below atRest and not back to it.
        Hand::loseAll();
        EXPECT_LT(owner.screen->children().size(), owner.atRest) << "the helmet has left, too";
    }
}

TEST(Equipment, ASecondFingerNeitherMovesNorDropsWhatTheFirstCarries) {
    Hand owner;
    owner.press(firstInBag);
    owner.move(weaponPlace);
    owner.useFinger(1);
    // The first finger still holds a piece over the weapon place. A drag by the second must
    // neither send a request nor take over that piece.
    owner.drag(firstInBag + engine::Vec2{85, 0}, weaponPlace);
    EXPECT_FALSE(Wardrobe::asked(MessageId::OnEquipAck));
    EXPECT_FALSE(owner.isAtRest());
    owner.useFinger(0);
    owner.lift();
    EXPECT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
    EXPECT_TRUE(owner.isAtRest());
}

TEST(Equipment, WhatIsCarriedStaysInTheHandUntilItIsGone) {
    Hand owner;
    owner.press(helmetPlace);
    owner.move(thirdInBag);
    // Another piece changes hands while the helmet is being carried. The refresh that follows must
    // not take the helmet out of the hand.
    owner.ownPiece(3, 2002, 1);
    Wardrobe::answer<OnEquipAck>(MessageId::OnEquipAck, success);
    EXPECT_FALSE(owner.isAtRest());
    Hand::loseAll();
    EXPECT_LT(owner.screen->children().size(), owner.atRest);
    // The carried piece no longer exists, so letting go must not ask for it.
    owner.lift();
    EXPECT_FALSE(Wardrobe::asked(MessageId::UnEquipAck));
}

TEST(Equipment, TheBagsLastPieceReachesTheLowestPlace) {
    Wardrobe owner;
    // Seven pieces fill the first row, so the seventh lies under lastInRow.
    for (int id = 1; id <= 7; ++id) owner.ownPiece(id, 2003);
    owner.open();
    owner.drag(lastInRow, bootsPlace);
    EXPECT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
}

TEST(Equipment, ATapSoonAfterADragIsASingleOne) {
    // A scripted clock takes real time out of the test, so a slow machine cannot change which taps
    // count as a pair.
    engine::clock().script(1600000000, 0);
    Hand owner;
    owner.drag(firstInBag, firstInBag + engine::Vec2{150, 150});
    // The finger touched this piece just before, in the drag. That touch must not pair with this
    // tap; only the second tap makes a double one.
    owner.press(firstInBag);
    owner.lift();
    EXPECT_FALSE(Wardrobe::asked(MessageId::OnEquipAck));
    owner.press(firstInBag);
    owner.lift();
    EXPECT_TRUE(Wardrobe::asked(MessageId::OnEquipAck));
    // The clock is shared by all tests and must run normally again. The checks above are EXPECT
    // ones, which do not return early, so this line is reached.
    engine::clock().followSystem();
}

TEST(Equipment, NobodyIsDressedOnceTheLastGeneralIsGone) {
    Hand owner;
    removeGoods(CONTAINER_CARD, 1);
    removeGoods(CONTAINER_CARD, 2);
    // The helmet leaves the screen with its general. The bag stays usable, but there is nobody
    // left to dress.
    EXPECT_EQ(wornAt(owner.screen, helmet), 0);
    owner.screen->changeItemPos(owner.screen->bag()->at(0));
    EXPECT_FALSE(Wardrobe::asked(MessageId::OnEquipAck));
}

TEST(Equipment, ManualsAppearOnceANationHasBeenChosen) {
    Wardrobe owner;
    // A third card, which the row leaves out at first: it shows 2, then 0 for the chosen nation,
    // then 3 under the next order.
    owner.own(193);
    EquipLayer* screen = owner.open();
    EXPECT_EQ(screen->generals()->strip()->getCellNum(), 2);
    screen->generals()->sort(CardOrder::firstNation);
    EXPECT_EQ(screen->generals()->strip()->getCellNum(), 0);
    screen->generals()->sort(CardOrder::levelDown);
    EXPECT_EQ(screen->generals()->strip()->getCellNum(), 3);
}

TEST(Equipment, TheGeneralIsNamedAgainAfterANationWithoutGenerals) {
    Wardrobe owner;
    EquipLayer* screen = owner.open();
    // No owned general belongs to this nation, so nobody is focused and the level text goes. It
    // has to return once an order brings generals back.
    screen->generals()->sort(CardOrder::firstNation);
    EXPECT_THAT(textsOn(screen), testing::Not(testing::HasSubstr("Lv.")));
    screen->generals()->sort(CardOrder::starsDown);
    EXPECT_THAT(textsOn(screen), testing::HasSubstr("Lv."));
}

TEST(Equipment, IsShownToPlayersWithoutGenerals) {
    Owner owner(1);
    owner.ownPiece(1, 2001);
    // With no general there is no id to open for, so 0 is passed. The calls below must do nothing
    // instead of reaching for a missing general.
    EquipLayer* screen = EquipLayer::create(0);
    Owner::show(screen);
    screen->changeItemPos(screen->bag()->at(0));
    screen->oneKeyEquip();
    screen->oneKeyToUnEquipItem();
    EXPECT_FALSE(Wardrobe::asked(MessageId::OnEquipAck));
}

TEST(Equipment, UnknownToTheTablesIsWornByAskingTheServersAlone) {
    Wardrobe player;
    // No table describes this model number. The piece still gets an icon, and the decision whether
    // it can be worn is left to the servers.
    player.ownPiece(1, 999999);
    EquipLayer* screen = player.open();
    ASSERT_TRUE(screen->bag()->at(0));
    screen->changeItemPos(screen->bag()->at(0));
    EXPECT_TRUE(Owner::asked(MessageId::OnEquipAck));
}

}  // namespace
