#include <gmock/gmock.h>

#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/model/game_global.h"
#include "tests/widgets/widgets_stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> played;

class Show : public QXEffectLayer {
  public:
    static Show* create(std::string name, QXEffectType type) {
        auto* show = engine::make<Show>();
        show->name_ = std::move(name);
        show->type_ = type;
        return show;
    }
    QXEffectType getEffectType() const override { return type_; }
    void play() override { played.push_back(name_); }

  private:
    std::string name_;
    QXEffectType type_ = EFFECT_OTHER;
};

class Gains : public WidgetsStage {
  protected:
    // The list and the effect manager outlive a fixture, so both are reset here; otherwise effects
    // queued or kinds opened by one test would show up in the next.
    ~Gains() override {
        played.clear();
        GameGlobal::instance()->gEffectMgr = nullptr;
    }
    Show* add(const char* name, QXEffectType type) {
        Show* show = Show::create(name, type);
        effects().addEffect(show);
        return show;
    }
    // Empties the list as it reads it, so each check sees just what was played since the check
    // before.
    static std::vector<std::string> taken() { return std::exchange(played, {}); }
};

TEST_F(Gains, WaitForEachOtherAndForWhoeverWantsNone) {
    // The references keep the effects alive after they leave the scene, so that the test can still
    // use their pointers.
    const engine::Ref<Show> coins = add("coins", EFFECT_COINS), first = add("level 2", EFFECT_LEVEL_UP),
                            second = add("level 3", EFFECT_LEVEL_UP);
    seconds(1);
    EXPECT_THAT(taken(), IsEmpty()) << "nothing is open yet";

    effects().openEffect(EFFECT_LEVEL_UP);
    effects().play();
    // Playing starts a short while after the call: two frames are too few, 0.2 seconds are enough.
    frames(2);
    EXPECT_THAT(taken(), IsEmpty());
    seconds(0.2f);
    EXPECT_THAT(taken(), ElementsAre("level 2")) << "coins are passed over";
    first->removeFromParent();
    seconds(0.3f);
    EXPECT_THAT(taken(), ElementsAre("level 3"));
    effects().openEffect(EFFECT_ALL);
    // "level 3" is still on the scene, so opening the other kinds and asking again must not start
    // the coins.
    effects().play();
    seconds(0.3f);
    EXPECT_THAT(taken(), IsEmpty()) << "one at a time";
    second->removeFromParent();
    seconds(0.3f);
    EXPECT_THAT(taken(), ElementsAre("coins"));
}

TEST_F(Gains, TheNextOnePlaysOnTheNewSceneWhenTheOldOneGoes) {
    effects().openEffect(EFFECT_ALL);
    add("first", EFFECT_COINS);
    const engine::Ref<Show> second = add("second", EFFECT_COINS);
    seconds(0.2f);
    // The first effect is never removed by hand; the old scene going away is what frees the queue.
    // The fixture's own pointer has to follow, as the check below compares against it.
    scene = engine::Scene::create();
    engine::director().replaceScene(scene);
    seconds(0.3f);
    EXPECT_THAT(taken(), ElementsAre("first", "second"));
    EXPECT_EQ(second->parent(), scene);
}

TEST_F(Gains, AreDroppedByKind) {
    effects().setReceiveEffectType(EFFECT_LEVEL_UP);
    effects().addEffect(nullptr);
    add("refused", EFFECT_COINS);
    effects().setReceiveEffectType(EFFECT_ALL);
    effects().openEffect(EFFECT_ALL);
    const engine::Ref<Show> shown = add("shown", EFFECT_COINS);
    add("removed", EFFECT_COINS);
    // With false, effects still waiting are dropped but the one on show stays; with true, as
    // further down, that one is taken off the scene too.
    effects().removeEffect(EFFECT_COINS, false);
    EXPECT_TRUE(shown->parent()) << "to its end";
    shown->removeFromParent();
    seconds(0.3f);
    // Even "shown" is missing from the list: it joined the scene as soon as it was added, but was
    // removed before any time passed, so its play() was never called.
    EXPECT_THAT(taken(), IsEmpty());

    const engine::Ref<Show> other = add("other", EFFECT_COINS);
    effects().removeEffect(EFFECT_COINS, true);
    EXPECT_FALSE(other->parent());
}

TEST_F(Gains, PrizesComeUpOneAfterTheOther) {
    effects().beginGetPrize(500, 400);
    effects().addGetPrize("never shown");
    // Beginning again throws away the lines collected so far. After the end, a second end changes
    // nothing and a further line is ignored, which leaves 1 + 1 + 4 = 6 lines.
    effects().beginGetPrize(500, 400);
    effects().addGetPrizeMoney(100);
    // The percent sign checks that a name is shown as it is and not read as a format.
    effects().addGetPrizeItem("100%s", 2);
    for (int i = 2; i < 6; ++i) effects().addGetPrize("line");
    effects().endGetPrize();
    effects().endGetPrize();
    effects().addGetPrize("to nobody");

    const auto lines = scene->children();
    ASSERT_EQ(lines.size(), 6u);
    EXPECT_EQ(lines[0]->children()[0]->shownText(), "You gained Coins x100");
    EXPECT_EQ(lines[1]->children()[0]->shownText(), "You gained 100%s x2");
    const auto visible = [&] {
        return std::count_if(lines.begin(), lines.end(),
                             [](const auto& line) { return line->opacity() > 0; });
    };
    // Samples fall at 0.1, 0.3, 0.5, 0.7 and 0.9 seconds, midway between the moments when a
    // further line appears, so small timing differences don't change the counts.
    std::vector<long> seen;
    for (int i = 0; i < 5; ++i) {
        seconds(0.1f);
        seen.push_back(visible());
        seconds(0.1f);
    }
    EXPECT_THAT(seen, ElementsAre(1, 2, 3, 4, 6)) << "the last two together";
    EXPECT_EQ(lines[1]->position().y, 400 - 40 + 20);
    seconds(3);
    EXPECT_THAT(scene->children(), IsEmpty());
}

// Neither could be read over the other.
TEST_F(Gains, PrizesAndALevelUpWaitForEachOther) {
    const auto tell = [](const char* prize) {
        effects().beginGetPrize(500, 400);
        effects().addGetPrize(prize);
        effects().endGetPrize();
    };
    effects().openEffect(EFFECT_ALL);
    tell("before");
    const engine::Ref<Show> levelUp = add("level 2", EFFECT_LEVEL_UP);
    tell("after");
    // The level-up waits for the first prize line to finish: nothing at 1.5 seconds, played by
    // 2.1. The second prize was told later, so it stays behind the level-up.
    seconds(1.5f);
    EXPECT_THAT(taken(), IsEmpty());
    seconds(0.6f);
    EXPECT_THAT(taken(), ElementsAre("level 2"));
    EXPECT_THAT(scene->children(), ElementsAre(levelUp)) << "the first line has gone, the second waits";
    levelUp->removeFromParent();
    seconds(0.3f);
    ASSERT_EQ(scene->children().size(), 1u);
    EXPECT_EQ(scene->children()[0]->children()[0]->shownText(), "after");
}

}  // namespace
