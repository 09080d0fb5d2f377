// Strengthening, the next rank, sockets, and selling what nobody wears.

#include <gmock/gmock.h>

#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/smith/bs_streng_then_layer.h"
#include "Classes/UI/smith/bs_upgrade_layer.h"
#include "Classes/UI/smith/material_source.h"
#include "Classes/UI/smith/piece_view.h"
#include "Classes/model/chapters.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "tests/support/owner.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Counted in frames: a refused sale is followed by this wait, so that its tip is gone before the
// next round.
constexpr int untilTipIsGone = 90;

// General 1 comes with 40 against 30 and so counts as the stronger of the two. In ownPiece the
// third argument is the general who wears the piece, 0 for nobody, and the fourth is its level.
struct Smith : Owner {
    Smith() : Owner(45) {
        own(1, 40);
        own(2, 30);
    }
    BsStrengThenLayer* open() {
        BsStrengThenLayer* screen = BsStrengThenLayer::create();
        show(screen);
        return screen;
    }
    // Dereferences the lookup unchecked, so the id must have gone through ownPiece first.
    static EquipModel& piece(int id) { return *models().getEquipModelByEquipDBID(id); }
    // The question that is up, if there is one.
    static QuestionDialog* question(const engine::Node* screen) {
        for (const auto& child : screen->children())
            if (auto* dialog = dynamic_cast<QuestionDialog*>(child.get())) return dialog;
        return nullptr;
    }
    // Presses fixed points on the screen, not the dialog's own buttons, so the question must
    // already be up. That is why the tests let a frame pass between asking and answering.
    void say(bool yes) {
        constexpr engine::Vec2 no{396, 338}, ok{627, 338};
        press(yes ? ok : no);
        lift();
        frames(10);
    }
};

// The pieces are taken in exactly the reverse of the expected order, so a list that kept the order
// of arrival or of the ids would fail. Among the loose ones 2005 goes before 2001, +9 before +3,
// and the helmet comes last.
TEST(Smith, ShowsFirstWhatStrongGeneralsWearThenByKindAndWorth) {
    Smith owner;
    owner.ownPiece(1, 2003);        // loose helmet
    owner.ownPiece(2, 2001, 0, 3);  // loose sword
    owner.ownPiece(3, 2001, 0, 9);  // a stronger one
    owner.ownPiece(4, 2005);        // a better kind
    owner.ownPiece(5, 2004, 2);     // worn by the weaker general
    owner.ownPiece(6, 2003, 1);     // by the stronger one
    owner.ownPiece(7, 2002, 1);
    EXPECT_THAT(owner.open()->list()->ids(), ElementsAre(7, 6, 5, 4, 3, 2, 1));
}

TEST(Smith, AsksForMoreCoinsWithEachRankAndLevel) {
    const Smith owner;
    // The rows fit a base price for each model that grows by half of itself with every level: 2001
    // costs 100 + 4 * 50 = 300 at +4, and 2017 costs 8100 + 4050 = 12150 at +1.
    constexpr struct {
        int model, level, cost;
    } cases[] = {{2001, 0, 100}, {2001, 4, 300}, {2005, 0, 300}, {2017, 1, 12150}};
    for (const auto& [model, level, cost] : cases) {
        EquipModel piece(model);
        piece.setEnhance(level);
        EXPECT_EQ(costToStrengthen(piece), cost) << model << '+' << level;
    }
}

TEST(Smith, ShowsTheNewLevelAndItsCostOnceTheServersAgree) {
    Smith owner;
    owner.ownPiece(1, 2001);
    BsStrengThenLayer* screen = owner.open();
    screen->strengthen();
    ASSERT_TRUE(Smith::asked(MessageId::EnhanceEquipAck));
    Smith::answer<EnhanceEquipAck>(MessageId::EnhanceEquipAck, refused);
    EXPECT_THAT(textsOn(screen), HasSubstr("Cost: 100"));
    screen->strengthen();
    // The changed piece has to be in the model before the answer arrives, because the answer is
    // what makes the screen read it again.
    owner.ownPiece(1, 2001, 0, 1);
    Smith::answer<EnhanceEquipAck>(MessageId::EnhanceEquipAck, success);
    EXPECT_THAT(textsOn(screen), testing::AllOf(HasSubstr("Iron Sword+1"), HasSubstr("Cost: 150")));
}

// One byte a socket: 128 and above is closed, 0 empty, else a gem.
TEST(Smith, PricesASocketByHowManyAreOpen) {
    // The lowest byte is the first socket. From there 0xff800500 reads 00, 05, 80, ff: an empty
    // socket and one with a gem, both open, then two closed, so the next one costs 100. A closed
    // fourth socket is never to be had on this model, but in 0x00ff0001 the fourth byte is 00 and
    // counts as open all the same.
    constexpr struct {
        unsigned word;
        int open, price;
        Socket second, fourth;
    } cases[] = {{0xffffffff, 0, 0, Socket::closed, Socket::never},
                 {0xffffff00, 1, 50, Socket::closed, Socket::never},
                 {0xff800500, 2, 100, Socket::open, Socket::never},
                 {0x00ff0001, 3, 200, Socket::open, Socket::open}};
    Smith owner;
    EquipModel piece(2009);  // has three
    for (const auto& [word, open, price, second, fourth] : cases) {
        piece.setSTONE_SLOT(static_cast<int>(word));
        EXPECT_EQ(openSockets(piece), open) << word;
        EXPECT_EQ(priceOfSocket(piece), price) << word;
        EXPECT_EQ(socketOf(piece, 1), second) << word;
        EXPECT_EQ(socketOf(piece, 3), fourth) << word;
    }
}

TEST(Smith, TheRowOfASoldPieceGoesToTheNextOne) {
    Smith owner;
    // Levels +9, +8 and +7 make the list run in the order of the ids, so the next row is the next
    // id.
    for (int id = 1; id <= 3; ++id) owner.ownPiece(id, 2001, 0, 10 - id);
    BsStrengThenLayer* screen = owner.open();
    for (const int next : {2, 3}) {
        models().getEquipModel().erase(next - 1);
        Smith::answer<SaleGoodsAck>(MessageId::SaleGoodsAck, success);
        EXPECT_EQ(screen->list()->chosen()->getDBId(), next);
    }
    models().getEquipModel().clear();
    Smith::answer<SaleGoodsAck>(MessageId::SaleGoodsAck, success);
    EXPECT_EQ(screen->list()->chosen(), nullptr);
    screen->strengthen();
    EXPECT_FALSE(Smith::asked(MessageId::EnhanceEquipAck));
}

TEST(Smith, WhatIsWornIsNotForSaleButOwned) {
    Smith owner;
    owner.ownPiece(1, 2001, 1);
    BsStrengThenLayer* screen = owner.open();
    screen->switchToOneKeySellMode(true);
    EXPECT_THAT(textsOn(screen), HasSubstr("nothing to sell"));
    EXPECT_THAT(textsOn(screen), testing::Not(HasSubstr("no equipment")));
}

TEST(Smith, RarePiecesAreAskedAboutTwice) {
    Smith owner;
    owner.ownPiece(1, 2017);
    owner.ownPiece(2, 2001);
    BsStrengThenLayer* screen = owner.open();
    screen->switchToOneKeySellMode(true);
    // This tick must be forgotten when the mode is left. Were it kept, the first round, which
    // ticks only the common piece, would get a second question and send no sale after one yes.
    screen->tick(1);
    screen->switchToOneKeySellMode(false);  // and thinks better of it
    for (const bool rare : {false, true}) {
        screen->switchToOneKeySellMode(true);
        screen->tick(2);
        if (rare) screen->tick(1);
        screen->askToSellTicked();
        owner.frames(1);
        owner.say(true);
        if (rare) {
            ASSERT_FALSE(Smith::asked(MessageId::SaleGoodsAck));
            EXPECT_THAT(textsOn(Smith::question(screen)), HasSubstr("Jade Sky Piercer"));
            owner.say(true);
        }
        EXPECT_TRUE(Smith::asked(MessageId::SaleGoodsAck));
        Smith::answer<SaleGoodsAck>(MessageId::SaleGoodsAck, refused);
        owner.frames(untilTipIsGone);
    }
}

TEST(Smith, NamesTheGemsThatWouldGoWithAPiece) {
    Smith owner;
    owner.ownPiece(1, 2001);
    // Both words keep a socket in the same byte: shifted by 8, gem 5 and its level 7 belong to the
    // second socket.
    Smith::piece(1).setSTONE_SLOT(5 << 8);
    Smith::piece(1).setSTONE_LEVEL(7 << 8);
    BsStrengThenLayer* screen = owner.open();
    for (const bool several : {false, true}) {
        screen->switchToOneKeySellMode(several);
        if (several) screen->tick(1);
        several ? screen->askToSellTicked() : screen->askToSell(1);
        owner.frames(1);
        EXPECT_THAT(textsOn(Smith::question(screen)), HasSubstr("Lv. 7"));
        owner.say(false);
    }
}

TEST(Smith, APieceThatIsPutOnWhileTheQuestionIsUpStays) {
    Smith owner;
    owner.ownPiece(1, 2001);
    BsStrengThenLayer* screen = owner.open();
    screen->askToSell(1);
    owner.frames(1);
    // Asking was allowed while the piece was loose. Now general 2 wears it, so the yes has to
    // check once more.
    owner.ownPiece(1, 2001, 2);
    owner.say(true);
    EXPECT_FALSE(Smith::asked(MessageId::SaleGoodsAck));
}

TEST(Smith, ThePieceWithItsNewRankNeedsOtherMaterials) {
    Smith owner;
    // A new rank costs levels: the sword at +7 is promised as a halberd at +2.
    owner.ownPiece(1, 2001, 0, 7);
    BsUpgradeLayer* screen = BsUpgradeLayer::create(1, BsUpgradeLayer::RETURN_STRENG);
    Smith::show(screen);
    EXPECT_THAT(textsOn(screen), testing::AllOf(HasSubstr("Steel Halberd+2"), HasSubstr("Iron Ore")));
    screen->forge();
    ASSERT_TRUE(Smith::asked(MessageId::UpgradeEquipAck));
    owner.ownPiece(1, 2005, 0, 2);
    Smith::answer<UpgradeEquipAck>(MessageId::UpgradeEquipAck, success);
    EXPECT_THAT(textsOn(screen),
                testing::AllOf(HasSubstr("Silver Crescent Blade"), HasSubstr("Steel Ingot")));
}

TEST(Smith, MaterialsAreFoundInTheLatestStageThatThePlayerHasReached) {
    Smith owner;
    Chapters& chapters = *models().getChapters();
    chapters.init();
    constexpr int ore = 3004, dragonBone = 3029, nowhere = 3055;  // the ore in the stages 1 and 9
    // Nothing has been won yet, so the ore is found in stage 1 and not in the later stage 9.
    EXPECT_EQ(stageWith(ore, StageKind::hero)->id, 1) << "no hero stage has it";
    for (int won = 1; won <= 12; ++won) chapters.getPoint(won)->difficulties[0].stars = 1;
    EXPECT_EQ(stageWith(ore, StageKind::normal)->id, 9);
    EXPECT_EQ(stageWith(dragonBone, StageKind::hero)->id, 201);
    EXPECT_EQ(stageWith(nowhere, StageKind::normal), nullptr);
    EXPECT_EQ(stageWith(5, StageKind::hero), chapters.getPoint(201)) << "any number of {3028,5} counts there";
}

TEST(Smith, TellsThatAMaterialLiesInAHeroStage) {
    Smith owner;
    models().getChapters()->init();
    owner.ownPiece(1, 2013, 0, 0);
    BsUpgradeLayer* screen = BsUpgradeLayer::create(1, BsUpgradeLayer::RETURN_STRENG);
    Smith::show(screen);
    EXPECT_THAT(textsOn(screen), HasSubstr("Hero: Spear of the North"));
}

}  // namespace
