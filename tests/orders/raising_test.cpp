// Generals on their whole way, from the first lesson to the first promotion.

#include <gtest/gtest.h>

#include <set>

#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/wu_jiang_wu.h"
#include "engine/app/director.h"
#include "engine/app/seen.h"
#include "tests/net/game.h"

namespace {

// These are the ids that newPlayer() gives to its goods. Teachers are numbered upwards from
// firstTeacher, so another general must come before it.
enum Owned { pupil = 1, rebornLongAgo, rebornEarly, firstTeacher };
constexpr int teachers = 27;

std::string newPlayer() {
    std::string player = R"(players { account: "local-pupil" role: 1 name: "Xin" line_up: [0] main_step: -1
        traits { trait: LEVEL value: 12 } traits { trait: COINS value: 200000 } goods { id: 1 model: 1 }
        goods { id: 2 model: 2 level: 60 rebirths: 4 } goods { id: 3 model: 5 level: 39 rebirths: 4 }
        goods { model: 3001 count: 20 } goods { model: 3002 count: 30 })";
    // With <= there are 28 teachers, ids 4 to 31, one more than the first test uses up.
    for (int i = 0; i <= teachers; ++i)
        player += " goods { model: 21 level: 19 id: " + std::to_string(firstTeacher + i) + " }";
    for (int i = 0; i < 11; ++i) player += " goods { model: 1 }";
    return player + R"( } newcomer { name: "" })";
}

class Raising : public testing::Test {
  protected:
    void open(int general) {
        screen_ = WuJiangWu::create(general);
        engine::director().replaceScene(engine::Scene::createWith(screen_));
        game_.seconds(1);
        general_ = screen_->house().main();
    }
    // Takes the cards first to first + count - 1 as materials. The refresh has to come before the
    // check, which reads the promised values from the page.
    void teach(int first, int count) {
        for (int i = 0; i < count; ++i) screen_->house().materials.push_back(first + i);
        screen_->refresh();
        bringWhatIsShown([&] { screen_->querenshengji(); });
    }
    // Collects all texts on the screen before confirming, since afterwards the old promise may be
    // gone. The step counts as done once the maximal HP rises; then both HP and damage must be
    // among the texts collected.
    void bringWhatIsShown(const std::function<void()>& confirm) {
        game_.seconds(1);
        std::set<std::string> shown;
        for (const engine::Seen& seen : engine::seenNodes()) shown.insert(seen.node->shownText());
        const int before = general_->getMaxHP();
        confirm();
        EXPECT_TRUE(game_.until([&] { return general_->getMaxHP() > before; }, 5));
        for (const int value : {general_->getMaxHP(), general_->getDmg()})
            EXPECT_EQ(shown.count(std::to_string(value)), 1u) << value;
        game_.seconds(1);
    }
    std::vector<int> copies(const GrowthPrice& price) const {
        std::vector<int> all = copiesOf(*general_, screen_->house().cards());
        // Keeps as many copies as the price asks. If there were too few, resize would fill up with
        // zeros, which are no ids of these goods.
        all.resize(static_cast<size_t>(price.copies));
        return all;
    }

    // The comma makes beginAnew() run before the game is constructed. The account must be the one
    // in newPlayer().
    Game game_{(Game::beginAnew(newPlayer()), "local-pupil")};
    engine::Ref<WuJiangWu> screen_;
    engine::Ref<CardModel> general_;
};

TEST_F(Raising, BringsAtEachStepWhatTheHouseHasShown) {
    ASSERT_TRUE(game_.enterHub());
    open(pupil);
    teach(firstTeacher, teachers);
    EXPECT_EQ(general_->getCardLevel(), 60);
    // Five stars are expected before each of the four rebirths, and the sixth only after the last.
    // The copies are chosen inside the lambda, by the price that holds at that moment.
    for (int rebirth = 1; rebirth <= 4; ++rebirth) {
        EXPECT_EQ(general_->getStarLevel(), 5);
        screen_->openRebirth();
        bringWhatIsShown([&] { screen_->rebear(copies(rebirthPrice(*general_))); });
    }
    EXPECT_EQ(general_->getStarLevel(), 6);
    screen_->openPromotion();
    bringWhatIsShown([&] { screen_->promote(copies(promotionPrice(*general_))); });
    EXPECT_EQ(general_->getJie(), 1);
}

TEST_F(Raising, BringsTheNewStarAlsoToThoseWhoWereRebornBefore) {
    ASSERT_TRUE(game_.enterHub());
    open(rebornLongAgo);
    EXPECT_EQ(general_->getStarLevel(), 5);
    open(rebornEarly);
    EXPECT_EQ(general_->getStarLevel(), 3);
    // A single lesson from level 39 must be enough for the fourth star.
    teach(firstTeacher, 1);
    EXPECT_EQ(general_->getStarLevel(), 4);
}

}  // namespace
