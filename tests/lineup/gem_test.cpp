// Gems: which takes in which, and that each is shown in one place whatever the hand and the servers do.

#include <gmock/gmock.h>

#include <random>

#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/gem/bs_inlay_layer.h"
#include "Classes/UI/gem/gem_main_layer.h"
#include "Classes/UI/smith/piece_view.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_goods.h"
#include "Classes/model/stone_model.h"
#include "Classes/model/vip.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/seen.h"
#include "engine/base/notices.h"
#include "tests/lineup/lesson_step.h"
#include "tests/support/owner.h"

namespace {

// Creates the gem or replaces the one with the same id. The returned reference stays valid as long
// as the gem remains in the models.
StoneModel& ownGem(int id, int model, int level = 1) {
    auto& gem = models().getStoneModel()[id];
    gem = engine::Ref<StoneModel>::adopt(new StoneModel(model));
    gem->setDBId(id);
    gem->setLevel(level);
    return *gem;
}

// Quality decides first, then level; the other two values count when both are equal. Row three
// shows that less exp does no harm with equal convertTimes, and row five that more exp makes up
// for fewer. With everything equal, the carried gem survives.
TEST(Gem, TheWorthierOneTakesInTheOther) {
    struct Worth {
        int quality, level, convertTimes, exp;
    };
    const struct {
        Worth carried, target;
        bool survives;
    } cases[] = {{{2, 1, 0, 0}, {1, 9, 9, 9}, true}, {{2, 1, 9, 9}, {2, 2, 0, 0}, false},
                 {{2, 2, 1, 0}, {2, 2, 1, 9}, true}, {{2, 2, 0, 5}, {2, 2, 1, 5}, false},
                 {{2, 2, 0, 6}, {2, 2, 1, 5}, true}, {{1, 1, 0, 0}, {1, 1, 0, 0}, true}};
    for (const auto& [carried, target, survives] : cases) {
        StoneModel gems[2];
        const Worth* worths[] = {&carried, &target};
        for (int i = 0; i < 2; ++i) {
            gems[i].setQuality(worths[i]->quality);
            gems[i].setLevel(worths[i]->level);
            gems[i].setConvertTimes(worths[i]->convertTimes);
            gems[i].setExp(worths[i]->exp);
        }
        EXPECT_EQ(whoDeveour(gems[0], gems[1]), survives) << carried.quality << carried.level << carried.exp;
    }
}

// A place is a socket number, or -1 followed by the id of a loose gem. The message depends on
// whether survivor and eaten gem are loose or set, and the survivor decides which of two mixed
// messages is sent. lIsSwap is 1 where the carried gem survives and was dropped on a socket, since
// it then has to move there.
TEST(Gem, EachMergeHasItsOwnRequest) {
    constexpr GemPlace first{0, 0}, third{2, 0}, loose{-1, 71}, other{-1, 72};
    const struct {
        GemPlace carried, target;
        bool survives;
        MessageId id;
        const char* body;
    } cases[] = {{first, third, true, MessageId::EquipDevourEquipReq,
                  "lEquipDBID1: 5 lSlotIndex1: 0 lEquipDBID2: 5 lSlotIndex2: 2 lIsSwap: 1"},
                 {first, third, false, MessageId::EquipDevourEquipReq,
                  "lEquipDBID1: 5 lSlotIndex1: 2 lEquipDBID2: 5 lSlotIndex2: 0 lIsSwap: 0"},
                 {loose, other, true, MessageId::StoneDevourReq, "lStoneDBID: 71 stoneDevour: 72"},
                 {loose, other, false, MessageId::StoneDevourReq, "lStoneDBID: 72 stoneDevour: 71"},
                 {loose, third, true, MessageId::StoneDevourEquipReq,
                  "lStoneDBID: 71 lEquipDBID: 5 lSlotIndex: 2 lIsSwap: 1"},
                 {third, loose, false, MessageId::StoneDevourEquipReq,
                  "lStoneDBID: 71 lEquipDBID: 5 lSlotIndex: 2 lIsSwap: 0"},
                 {loose, third, false, MessageId::EquipDevourStoneReq,
                  "lEquipDBID: 5 lSlotIndex: 2 lIsSwap: 0 stoneDevour: 71"},
                 {third, loose, true, MessageId::EquipDevourStoneReq,
                  "lEquipDBID: 5 lSlotIndex: 2 lIsSwap: 0 stoneDevour: 71"}};
    for (const auto& [carried, target, survives, id, body] : cases) {
        const MergeRequest request = mergeRequest(5, carried, target, survives);
        EXPECT_EQ(request.id, id) << body;
        // Compares the whole text, so fields with the value 0 must be set as well, not left out.
        EXPECT_EQ(request.body->ShortDebugString(), body);
    }
}

TEST(Gem, TheBestThatCanGrowTakesInAllOthersThatCan) {
    const Owner owner(45);
    ownGem(1, 4009);      // a pebble
    ownGem(2, 4005, 10);  // full grown
    ownGem(3, 4003, 2);
    ownGem(4, 4003, 4);
    ownGem(5, 4001);
    // Gems 1 and 2 cannot grow, so they are neither chosen nor eaten. Of the rest, 4 beats 3 by
    // level, and 3 and 5 are taken in.
    const MergeAll all = chooseMergeAll(looseGems(true));
    EXPECT_EQ(all.survivor->getDBId(), 4);
    EXPECT_THAT(all.eaten, testing::ElementsAre(3, 5)) << "pebbles do not grow";
}

struct Inlay : Owner {
    static constexpr int piece = 5, gems = 9;
    // Opens three sockets, then adds nine gems of models 4001 to 4004: id 1 becomes 4002 and id 4
    // becomes 4001. The screen comes last because it is built from these models.
    Inlay() : Owner(45) {
        ownPiece(piece, 2013);
        setSocket(0, 0);
        setSocket(1, 0);
        setSocket(2, 0);
        for (int id = 1; id <= gems; ++id) ownGem(id, 4001 + id % 4);
        screen = BsInlayLayer::create(BsInlayLayer::toSmith, piece);
        show(screen);
    }
    static EquipModel& equipment() { return *models().getEquipModelByEquipDBID(piece); }
    // The sockets share one int, a byte for each. Gem 2 in slot 1 shifts by 8, clears 0xff00 and
    // sets 0x0200. The work is done in unsigned because slot 3 reaches the sign bit. A gem number
    // above 255 would spill into the next socket.
    static void setSocket(int slot, int gem) {
        const auto word = static_cast<unsigned>(equipment().getSTONE_SLOT());
        const int shift = 8 * slot;
        equipment().setSTONE_SLOT(
            static_cast<int>((word & ~(0xffu << shift)) | static_cast<unsigned>(gem) << shift));
    }
    static int gemIn(int slot) { return ModelMgr::getByteValue(equipment().getSTONE_SLOT(), slot); }

    // Counts the icons in the bag and in the sockets. A gem shown twice raises the sum and a lost
    // one lowers it, so comparing it with the number owned finds both.
    int shown() const {
        int count = 0;
        for (int place = 0; place < screen->bag()->places(); ++place)
            count += screen->bag()->at(place) != nullptr;
        for (int slot = 0; slot < 4; ++slot) count += screen->piece()->gemAt(slot) != nullptr;
        return count;
    }
    void dismissQuestion() {
        // Returns straight after the removal, because that changes the list being walked.
        for (const auto& child : screen->children())
            if (dynamic_cast<QuestionDialog*>(child.get())) return child->removeFromParent();
    }
    BsInlayLayer* screen;
};

// Half of the drags end nowhere in particular; the servers agree, refuse, or say nothing.
TEST(Gem, IsAlwaysShownInOnePlace) {
    Inlay owner;
    std::mt19937 random(7);
    const auto any = [&random](int below) {
        return static_cast<int>(random() % static_cast<unsigned>(below));
    };
    int set = 0, takenOut = 0;
    for (int round = 0; round < 500; ++round) {
        // Numbers 0 to 3 are sockets; 4 to 18 cover a grid of five columns and three rows in the
        // bag. Number 14 gives column 4 and row 2, so x is 506 + 384 = 890 and y is 256 - 168 =
        // 88.
        const auto place = [&](int number) {
            return number < 4 ? owner.screen->piece()->socket(number)->worldBox().centre()
                              : engine::Vec2{506.0f + 96 * static_cast<float>(number % 5),
                                             256.0f - 84 * static_cast<float>((number - 4) / 5)};
        };
        const int from = any(19), to = any(19);
        GemItem* icon = nullptr;
        for (int slot = 0; slot < 4; ++slot)
            if (GemItem* gem = owner.screen->piece()->gemAt(slot); gem && from == slot) icon = gem;
        // Looks through the first half of the bag alone, as the test never turns to another page.
        for (int i = 0; i < owner.screen->bag()->places() / 2; ++i)
            if (GemItem* gem = owner.screen->bag()->at(i); gem && gem->worldBox().contains(place(from)))
                icon = gem;
        // Id and kind are noted before the drag, because the icon may be replaced by it. The kind
        // is the number a socket stores: model 4003 becomes 3.
        const int id = icon ? icon->getStoneModel()->getDBId() : 0;
        const int kind = icon ? icon->getStoneModel()->getModelId() - 4000 : 0;
        owner.drag(place(from), place(to));
        // Dropping one gem on another can open a question. Closing it unanswered keeps gems from
        // being merged, so the total stays nine.
        owner.dismissQuestion();
        // When a request is out, 0 agrees and the other two values refuse.
        const int answer = any(3);
        if (Owner::asked(MessageId::EquipEmbedStoneAck)) {
            if (answer == 0) {
                // Setting a gem turns it from an entry among the loose gems into a byte of the
                // equipment. Both changes must come before the answer, which makes the screen look
                // at the models.
                Inlay::setSocket(to, kind);
                models().getStoneModel().erase(id);
                ++set;
            }
            Owner::answer<EquipEmbedStoneAck>(MessageId::EquipEmbedStoneAck, answer == 0 ? success : refused);
        } else if (Owner::asked(MessageId::EquipUnEmbedStoneAck)) {
            if (answer == 0) {
                Inlay::setSocket(from, 0);
                // A gem taken out comes back as a new one. Ids from 1000 plus the round cannot
                // clash with the first nine or with earlier rounds.
                ownGem(1000 + round, 4000 + kind);
                ++takenOut;
            }
            Owner::answer<EquipUnEmbedStoneAck>(MessageId::EquipUnEmbedStoneAck,
                                                answer == 0 ? success : refused);
        } else if (Owner::asked(MessageId::EquipDevourEquipAck)) {
            if (answer == 0) {
                // A move between sockets touches the equipment alone: one byte is cleared and the
                // other filled.
                Inlay::setSocket(from, 0);
                Inlay::setSocket(to, kind);
            }
            Owner::answer<EquipDevourEquipAck>(MessageId::EquipDevourEquipAck,
                                               answer == 0 ? success : refused);
        }
        ASSERT_EQ(owner.shown(), Inlay::gems) << "after round " << round;
        // Lets icons come to rest, so that the next round finds them at their places.
        Owner::frames(60);
    }
    // Without these, a run in which hardly any request succeeded would pass unnoticed.
    EXPECT_GT(set, 3);
    EXPECT_GT(takenOut, 3);
}

TEST(Gem, IsDraggedAndTappedInALesson) {
    Inlay owner;
    const engine::Vec2 gem = owner.screen->bag()->at(0)->worldBox().centre();
    const auto socket = [&](int slot) { return owner.screen->piece()->socket(slot)->worldBox().centre(); };
    {
        // While a step is active, only the drag it shows may go through. The drag to socket 2 is
        // swallowed without a request, and the one to socket 1 completes the step.
        const LessonStep drag(gem, socket(1));
        owner.drag(gem, socket(2));
        EXPECT_FALSE(drag.isDone() || Owner::asked(MessageId::EquipEmbedStoneAck)) << "not the one shown";
        owner.drag(gem, socket(1));
        EXPECT_TRUE(drag.isDone());
        EXPECT_TRUE(Owner::asked(MessageId::EquipEmbedStoneAck));
    }
    Owner::answer<EquipEmbedStoneAck>(MessageId::EquipEmbedStoneAck, refused);
    // The refused gem needs time to travel back before it is tapped at its old place.
    Owner::frames(90);
    const LessonStep tap(gem);
    // A tap displaced from the gem by reach still counts as hitting it.
    owner.drag(gem + LessonStep::reach, gem + LessonStep::reach);
    EXPECT_TRUE(tap.isDone());
    EXPECT_THAT(textsOn(owner.screen), testing::HasSubstr(" lv1")) << "its tip";
}

// The servers first tell of the equipment, which has the gem by then, and then of the rest.
TEST(Gem, APushBeforeTheAnswerDoesNotShowItTwice) {
    Inlay owner;
    owner.drag(owner.screen->bag()->at(0)->worldBox().centre(),
               owner.screen->piece()->socket(1)->worldBox().centre());
    ASSERT_TRUE(Owner::asked(MessageId::EquipEmbedStoneAck));
    // The socket now has the gem while its loose entry is still in the models, so a screen that
    // simply drew both would show ten.
    Inlay::setSocket(1, 2);
    GoodsPropUpdate push;
    push.set_dbid(Inlay::piece);
    push.set_ncontainertype(CONTAINER_EQUIP);
    const Frame change{MessageId::GoodsChanged, 0, writeBody(push)};
    // The models take in the message first; after that the screens are told to look at them.
    findReplyHandler(change.id)->apply(change);
    engine::notices().post(describe(change.id), change);
    EXPECT_EQ(owner.shown(), Inlay::gems);
    QXNet::instance()->clearWaitMsg();  // the answer never comes, and the servers tell anew what he owns
    engine::notices().post(describe(change.id), change);
    EXPECT_EQ(owner.shown(), Inlay::gems);
    EXPECT_TRUE(owner.screen->piece()->gemAt(1));
}

TEST(Gem, AFullBagTakesNoneBack) {
    Inlay owner;
    Inlay::setSocket(0, 5);
    // Twenty-one more gems bring the total to thirty, which fills the bag although these are not
    // shown here.
    for (int id = 10; id <= 30; ++id) ownGem(id, 4009);  // for sale, and not in this bag
    // Nothing asked for this answer. It serves to make the screen take up the socket that was
    // filled after it opened.
    Owner::answer<StoneDevourAck>(MessageId::StoneDevourAck, refused);
    Owner::frames(90);
    owner.drag(owner.screen->piece()->socket(0)->worldBox().centre(), {890, 88});
    EXPECT_FALSE(Owner::asked(MessageId::EquipUnEmbedStoneAck));
}

struct Hunter : Owner {
    // The coins go into the player's data before the screen is created.
    explicit Hunter(int coins) : Owner(45) {
        SinglePropInfo& purse = *models().getUserInfo()->add_proparr();
        purse.set_npropid(ACTOR_PROP_COINS);
        purse.set_npropvalue(coins);
        screen = GemMainLayer::create();
        show(screen);
    }
    // One value for each of the six seams, first to last, with 1 for lit.
    static void light(std::initializer_list<int> lights) {
        StoneFindDataAck answer;
        answer.set_lreqtype(0);
        for (const int light : lights) answer.add_finddata(light);
        Owner::answer(MessageId::StoneFindDataAck, answer);
    }
    // Levels count from 1, while lights() counts from 0. The result tells whether a hunt was
    // requested.
    bool hunts(int level) const {
        screen->towerCallback(level);
        return Owner::asked(MessageId::StoneFindAck);
    }
    GemMainLayer* screen;
};

TEST(Gem, IsHuntedOnlyInSeamsThatAreKnownToBeLit) {
    const Hunter owner(5000);
    // Until the lights have been told, even the first seam counts as dark.
    EXPECT_FALSE(owner.hunts(1)) << "not before the servers have told";
    Hunter::light({1, 1, 0, 0, 0, 0});
    EXPECT_FALSE(owner.hunts(3));
    ASSERT_TRUE(owner.hunts(2));
    EXPECT_EQ(owner.screen->lights()[1], 0) << "it goes out at once";

    StoneFindAck found;
    found.set_rescode(success);
    // A successful hunt names the seam that lights up next: 3 sets the third entry, while the
    // second, just used, stays dark.
    found.set_lnextid(3);
    Owner::answer(MessageId::StoneFindAck, found);
    EXPECT_THAT(owner.screen->lights(), testing::ElementsAre(1, 0, 1, 0, 0, 0));
    ASSERT_TRUE(owner.hunts(1));
    EXPECT_EQ(owner.screen->lights()[0], 1) << "the first one never goes out";
}

TEST(Gem, AButtonOverADarkSeamOffersToLightIt) {
    Hunter owner(5000);
    models().getVIP()->setVipLevel(2);
    Hunter::light({1, 1, 0, 0, 0, 0});
    Owner::frames(1);
    const auto seen = engine::seenNodes();
    const engine::Seen* button = engine::findPicture(seen, "dianwo.png");
    ASSERT_TRUE(button);
    // Taken once, before the taps, so both aim at the same two spots: four units inside the lower
    // and the upper edge.
    const engine::Rect box = button->node->worldBox();
    // Its lower half lies on the seam, which answers as well.
    for (const float y : {box.bottom() + 4, box.top() - 4}) {
        owner.press({box.centre().x, y});
        owner.lift();
        // Holds a reference, so the dialog outlives its removal from the screen. If button and
        // seam had both answered the tap, a second dialog would now be last.
        const engine::Ref<engine::Node> question = owner.screen->children().back();
        ASSERT_TRUE(dynamic_cast<QXYesNoDialog*>(question.get())) << y;
        question->removeFromParent();
        EXPECT_FALSE(dynamic_cast<QXYesNoDialog*>(owner.screen->children().back().get())) << "once";
    }
}

TEST(Gem, ARefusedHuntAsksWhichSeamsAreLit) {
    const Hunter owner(5000);
    Hunter::light({1, 1, 0, 0, 0, 0});
    ASSERT_TRUE(owner.hunts(2));
    Owner::answer<StoneFindAck>(MessageId::StoneFindAck, refused);
    // The seam was put out as the hunt was requested. After a refusal the screen no longer knows
    // its real state and has to ask.
    EXPECT_TRUE(Owner::asked(MessageId::StoneFindDataAck));
}

TEST(Gem, ALostHuntShowsWhatItHasBrought) {
    const Hunter owner(5000);
    Hunter::light({1, 1, 0, 0, 0, 0});
    QXNet::instance()->clearWaitMsg();
    ASSERT_TRUE(owner.hunts(2));
    // Drops the hunt without an answer. The gem is then put into the models alone, and the later
    // update has to bring it into the bag, which was empty until then.
    QXNet::instance()->clearWaitMsg();
    ownGem(7, 4001);
    Owner::answer(MessageId::ObjectPropUpdate, ObjectPropUpdate());
    EXPECT_NE(owner.screen->bag()->at(0), nullptr);
}

TEST(Gem, IsNotHuntedWithoutCoinsOrRoom) {
    {
        // A hunt in the first seam needs 500 coins: 499 are one too few, and the exact amount
        // below is enough.
        const Hunter poor(499);
        Hunter::light({1, 0, 0, 0, 0, 0});
        EXPECT_FALSE(poor.hunts(1));
    }
    const Hunter rich(500);
    Hunter::light({1, 0, 0, 0, 0, 0});
    for (int id = 1; id <= 30; ++id) ownGem(id, 4001);
    EXPECT_FALSE(rich.hunts(1));
    // With 29 gems there is room for one more. No notice is posted, so the room has to be counted
    // from the models at the moment of the hunt.
    models().getStoneModel().erase(30);
    EXPECT_TRUE(rich.hunts(1));
}

}  // namespace
