// What is heard of a battle, and that it is never too much.

#include <gmock/gmock.h>

#include "Classes/config/json_config.h"
#include "tests/support/field.h"

namespace {

using testing::ElementsAre;

// Listens to a battle through its event interface and notes, in order, which sounds, silences and
// voices it asks for. The tests cause sounds, let time run, and compare the notes made since the
// last take().
class Ear : public BattleEvents {
  public:
    void sound(VOL_TYPE, bool) override { heard.emplace_back("sound"); }
    void soundEnds(VOL_TYPE) override { heard.emplace_back("silence"); }
    void voice(const std::string& file) override { heard.push_back(file); }
    std::vector<std::string> take() { return std::exchange(heard, {}); }

  private:
    std::vector<std::string> heard;
};

class Sounds : public Field {
  protected:
    Sounds() {
        fight();
        storeTable("resmanagement",
                   readRows(R"([{"id": 1, "path": "low.mp3"}, {"id": 2, "path": "high.mp3"}])"));
        JsonConfig::instance()->tableChanged("resmanagement");
        JsonConfig::instance()->mkResDir();
        // Set last, so that nothing from the start of the battle is noted.
        battle->setEvents(&ear);
    }
    // The ear is destroyed before the base class lets go of the battle, which must not keep its
    // address.
    ~Sounds() override { battle->setEvents(nullptr); }
    Ear ear;
};

TEST_F(Sounds, OfSoldiersComeOnceASecondAndGiveWayToGenerals) {
    for (int i = 0; i < 5; ++i) battle->playSoldierVolEffect(VOL_FAIL);
    EXPECT_THAT(ear.take(), ElementsAre("sound"));
    run(1.1f);
    battle->playSoldierVolEffect(VOL_FAIL);
    EXPECT_THAT(ear.take(), ElementsAre("sound"));

    battle->playHeroVol(1, VOICE_DEATH);
    battle->playHeroVol(2, VOICE_WIN);
    battle->playHeroVol(1, VOICE_OWN_DEATH);
    // The choice is made as time runs, not at the call, so all three voices compete and the win
    // outranks both deaths.
    run(0.1f);
    EXPECT_THAT(ear.take(), ElementsAre("high.mp3")) << "the most important one";
    run(2);
    battle->playHeroVol(1, VOICE_WIN);
    battle->playSoldierVolEffect(VOL_FAIL);
    run(0.5f);
    EXPECT_THAT(ear.take(), ElementsAre()) << "he still speaks";
    run(1);
    battle->playHeroVol(1, VOICE_DEATH);
    run(0.1f);
    EXPECT_THAT(ear.take(), ElementsAre("low.mp3"));
}

TEST_F(Sounds, OfRepairsLastUntilTheLastIsDone) {
    Building &west = city(westId), &east = city(eastId);
    west.setRepairing(true);
    east.setRepairing(true);
    EXPECT_THAT(ear.take(), ElementsAre("sound"));
    west.setRepairing(false);
    EXPECT_THAT(ear.take(), ElementsAre());
    // Removing a building counts as the end of its repair.
    battle->removeBuild(&east);
    EXPECT_THAT(ear.take(), ElementsAre("silence"));
}

}  // namespace
