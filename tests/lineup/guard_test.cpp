// The guards of a guild: their growth, and their line-ups as a member handles them.

#include <gmock/gmock.h>

#include <random>

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/guild/guard_formation.h"
#include "Classes/model/guild_script.h"
#include "Classes/proto/Gang.pb.h"
#include "engine/script/script_engine.h"
#include "tests/support/owner.h"

namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAreArray;
using Line = NPCEntity::Formation;

// Where the selected card of the strip lies; a drag from here takes that card along.
constexpr engine::Vec2 focus{395, 150};

// The ten places stand on two pages of five, so place 7 lies where place 2 does, at 138 + 2 * 187
// = 512, and its page must be open before a drag to it.
engine::Vec2 middleOf(int place) { return {138 + 187.0f * static_cast<float>(place % 5), 528}; }

struct Guard : testing::Test {
    Guard() : owner(45) { runGuildRules(); }

    // Cards get the numbers 101, 102 and so on.
    QXGuardCardConfigLayer* open(const std::vector<int>& models, const std::vector<int>& line,
                                 bool canSet = true) {
        // Builds the guard's state as the server would send it. Property 1 is the model; property
        // 4 runs from 1 to 9 with the position, which makes the later of two cards of one model
        // the stronger among the first nine.
        ViewNPCContainerRes state;
        state.set_npcid(0);
        state.set_npclevel(5);
        GoodsContainer& cards = *state.mutable_npccardcontainer();
        cards.set_isend(true);
        for (size_t i = 0; i < models.size(); ++i) {
            GoodsInfo& card = *cards.add_goodsarr();
            card.set_dbid(101 + static_cast<int>(i));
            for (const auto& [key, value] : {std::pair{1, models[i]}, {4, 1 + static_cast<int>(i) % 9}}) {
                auto* property = card.add_proparr();
                property->set_npropid(key);
                property->set_npropvalue(value);
            }
        }
        // 0 leaves a place empty. Another number is looked up as models[id - 101], so it has to
        // belong to a card listed in models.
        for (const int id : line) {
            NPCDrillData& slot = *state.add_szdrilldata();
            slot.set_ncarddbid(id);
            slot.set_ncardid(id ? models[static_cast<size_t>(id - 101)] : 0);
        }
        guard = NPCEntity::create(0, canSet);
        guard->loadData(state);
        auto* screen = QXGuardCardConfigLayer::create(*guard);
        Owner::show(screen);
        return screen;
    }
    // A general is either in line or in the strip, so the two together must give each number
    // exactly once. One who is lost is missing here, one who is doubled shows up twice.
    static std::vector<int> everybody(const QXGuardCardConfigLayer& screen) {
        std::vector<int> ids;
        for (const int id : screen.order())
            if (id) ids.push_back(id);
        for (const auto& cell : screen.list()->getCellList())
            ids.push_back(static_cast<QXCard*>(cell.get())->getCardModel()->getDBId());
        return ids;
    }
    static void answer(int code) {
        GangNPCDrillDataAck body;
        body.set_rescode(code);
        Owner::answer(MessageId::GangNPCDrillDataAck, body);
    }

    Owner owner;
    engine::Ref<NPCEntity> guard;
};

TEST_F(Guard, GrowsAsTheRulesSay) {
    // Replaces the rule with plain figures: at level 5 the cost is 60 * 5 = 300, and the 20 and 25
    // come on top of 100. Below, a level of 150 is cut to 100.
    engine::scripts().runText("function GuildGuard_StrengthInfo(level) return 60 * level, 20, 25 end");
    const auto growing = NPCEntity::create(1, false);
    growing->setLevel(5);
    EXPECT_EQ(growing->levelUpCost, 300);
    EXPECT_EQ(growing->strength, 120);
    EXPECT_EQ(growing->nextStrength, 125);
    growing->setLevel(150);
    EXPECT_EQ(growing->level(), 100);
}

TEST_F(Guard, StandsInLineAsHisGeneralsAreDragged) {
    QXGuardCardConfigLayer* screen = open({1, 2, 1, 28}, {101});
    screen->onUISort(static_cast<int>(CardOrder::starsUp));  // 104 first
    owner.drag(focus, middleOf(1));
    EXPECT_EQ(screen->order(), (Line{101, 104}));
    screen->switchGuardPage(1);
    screen->list()->setSelectID(0);
    owner.drag(focus, middleOf(7));
    const Line line = screen->order();
    EXPECT_EQ(std::count(line.begin(), line.end(), 0), 7);
    EXPECT_NE(line[7], 0) << "on the second page";
}

TEST_F(Guard, NeverLosesOrDoublesAGeneralHoweverHeIsDragged) {
    std::vector<int> models, all;
    for (int i = 0; i < 34; ++i) {
        models.push_back(i % 17 + 1);
        all.push_back(101 + i);
    }
    // This line-up breaks the rules on purpose: 103 stands twice, 118 is of the same model as 101,
    // and 111 and 112 come after the tenth place. The checks hold from the first step on, so the
    // screen must have put this right by then.
    QXGuardCardConfigLayer* screen = open(models, {101, 0, 103, 103, 105, 0, 0, 108, 118, 0, 111, 112});
    // The seed is fixed, so a failing step can be reached again with the same moves.
    std::mt19937 dice(5);
    const auto any = [&](int below) { return static_cast<int>(dice() % static_cast<unsigned>(below)); };
    const auto anywhere = [&] {
        // About half the points fall into the band of the strip, 40 to 289, the rest into that of
        // the places, 410 to 639.
        const int y = any(2) ? 40 + any(250) : 410 + any(230);
        return engine::Vec2{static_cast<float>(any(1024)), static_cast<float>(y)};
    };
    for (int step = 0; step < 250; ++step) {
        const engine::Vec2 from = anywhere(), to = anywhere();
        const int what = any(20);
        // 0, 1 and 2 come on top of a drag, since they also reach the last branch below.
        if (what == 0) screen->autoSetCard();
        if (what == 1) screen->onUISort(any(12));
        if (what == 2) screen->switchGuardPage(any(2));
        if (what == 3) {
            owner.press(from);
            owner.move(to);
            owner.cancel();
        } else if (what == 4) {  // a second finger joins in
            owner.press(from);
            owner.move(to);
            owner.useFinger(1);
            owner.drag(to, from);
            owner.useFinger(0);
            owner.lift();
        } else {
            owner.drag(from, to);
        }
        Owner::frames(3);
        ASSERT_THAT(everybody(*screen), UnorderedElementsAreArray(all)) << "step " << step;
        std::vector<int> standing;
        for (const int id : screen->order())
            if (id) standing.push_back(models[static_cast<size_t>(id - 101)]);
        // adjacent_find compares neighbours only, so equal models must be brought together first.
        std::sort(standing.begin(), standing.end());
        ASSERT_TRUE(std::adjacent_find(standing.begin(), standing.end()) == standing.end())
            << "step " << step;
    }
}

TEST_F(Guard, FillsHisPlacesWithTheStrongest) {
    QXGuardCardConfigLayer* screen = open({28, 28, 28}, {});
    screen->autoSetCard();
    EXPECT_EQ(screen->order(), (Line{103})) << "one of a kind, the strongest";
    screen = open({30, 1, 2, 182}, {101});
    screen->autoSetCard();
    EXPECT_THAT(screen->order(), testing::UnorderedElementsAre(101, 102, 103, 0, 0, 0, 0, 0, 0, 0));
    // 101 stood first before, so the line is ranked anew and not just filled up. 104 is left out
    // although places are free: its model, 182, is a manual.
    EXPECT_NE(screen->order()[0], 101);
}

TEST_F(Guard, GetsAStrongerCardOfWhoeverStandsLast) {
    // 103 is of the same model as 102 but stronger, so he takes over that very place and 102
    // leaves.
    QXGuardCardConfigLayer* screen = open({1, 2, 2}, {101, 102});
    screen->autoSetCard();
    EXPECT_EQ(screen->order(), (Line{101, 103}));
}

TEST_F(Guard, IsSavedOnceOnTheWayOut) {
    QXGuardCardConfigLayer* screen = open({1, 2}, {101});
    screen->close(QXGuardCardConfigLayer::toGuild);
    EXPECT_FALSE(Owner::asked(MessageId::GangNPCDrillDataAck)) << "nothing has changed";
    screen->autoSetCard();
    const Line wanted = screen->order();
    screen->close(QXGuardCardConfigLayer::toGuild);
    ASSERT_TRUE(Owner::asked(MessageId::GangNPCDrillDataAck));
    answer(refused);
    // The guard keeps his old line until the server accepts the new one, while the screen keeps
    // the player's, so that closing again can send it once more.
    EXPECT_EQ(guard->formation(), (Line{101}));
    EXPECT_EQ(screen->order(), wanted);
    screen->close(QXGuardCardConfigLayer::toGuild);
    ASSERT_TRUE(Owner::asked(MessageId::GangNPCDrillDataAck)) << "the next try";
    answer(1);
    EXPECT_EQ(guard->formation(), wanted);
}

// canSet is false here: dragging and filling change nothing, so closing has nothing to send.
TEST_F(Guard, ObeysNobodyWithoutTheRight) {
    QXGuardCardConfigLayer* screen = open({1, 2}, {101}, false);
    owner.drag(focus, middleOf(1));
    EXPECT_EQ(screen->order(), (Line{101}));
    screen->autoSetCard();
    EXPECT_EQ(screen->order(), (Line{101}));
    screen->close(QXGuardCardConfigLayer::toGuild);
    EXPECT_FALSE(Owner::asked(MessageId::GangNPCDrillDataAck));
}

}  // namespace
