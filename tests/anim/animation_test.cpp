/*
 * Follows an animation from its JSON source to the pixels and callbacks that come out of it. The
 * fixture has anim::write turn the source into bytes, stores them as figure.sam beside three plain
 * pictures, and the tests play that file through Animation nodes. Some nodes are drawn and
 * advanced by hand, others stand on the director's stage and get their time from there. The last
 * tests leave the nodes aside and give cut, damaged or contradictory input to AnimationFile::parse
 * and to the writer itself.
 */
#include "engine/anim/animation.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "content/anim/anim_writer.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/scheduler.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// A red arm with a green hand hangs on a body that moves; both stand in a box of 100 by 60.
const char* const source = R"({
  "size": [100, 60],
  "images": {
    "arm": {"picture": "red.png", "anchor": [0, 0.5]},
    "hand": {"picture": "green.png"}
  },
  "layers": [
    {"name": "hand", "on": "arm", "at": [20, 0], "image": "hand"},
    {"name": "body", "at": [20, 30]},
    {"name": "arm", "on": "body", "image": "arm"}
  ],
  "sections": {
    "": {"length": 0.5},
    "raise": {"length": 1, "tracks": {
      "body.x": [[0, 0], [1, 40, "straight"]],
      "arm.rotation": [[0, 0, "hold"], [0.5, -90]],
      "hand.opacity": [[0, 1, "hold"], [0.9, 0]]}}
  }
})";

class AnimationTest : public testing::Test {
  protected:
    void SetUp() override {
        writePng(directory_ / "red.png", test::plainImage(20, 10, {255, 0, 0, 255}));
        writePng(directory_ / "green.png", test::plainImage(10, 10, {0, 255, 0, 255}));
        writePng(directory_ / "blue.png", test::plainImage(10, 10, {0, 0, 255, 255}));
        const Bytes bytes = anim::write(source, "source");
        files().write(file(), bytes.data(), bytes.size());
    }
    // A loaded file stays in memory under its path even when no node uses it, so each test drops
    // its own after the stage is gone.
    void TearDown() override {
        director().shutDown();
        AnimationFile::unload(file());
    }
    std::string file() const { return directory_ / "figure.sam"; }

    // Gives the figure the id 7, which Recorder puts before the section name, as in "7raise".
    // Advancing by 0 steps the director once without using up any animation time.
    Animation* onStage(AnimationListener* listener = nullptr) {
        Animation* figure = Animation::create(file(), 7, listener);
        director().replaceScene(Scene::createWith(figure));
        director().advance(0);
        return figure;
    }

    // The pictures lie next to figure.sam because the source names them relative to its own
    // directory.
    engine::TemporaryDirectory directory_;
};

// Notes the end before it calls then, because then may release the recorder itself and ends would
// be gone. The empty default matters: calling a std::function without a target throws.
struct Recorder : Object, AnimationListener {
    std::vector<std::string> ends;
    std::function<void()> then = [] {};
    void onSectionEnd(int id, const std::string& section) override {
        ends.push_back(std::to_string(id) + section);
        then();
    }
};

TEST_F(AnimationTest, MovesLayersWithThoseTheyHangOn) {
    Animation* figure = Animation::create(file());
    ASSERT_TRUE(figure);
    EXPECT_EQ(figure->contentSize(), (Size{100, 60}));
    figure->setAnchor({0, 0});
    EXPECT_EQ(test::draw(figure).at(30, 30), black) << "nothing shows before the first section";

    figure->playSection("raise");
    // At rest the body is at (20, 30) and the arm, 20 long and anchored at its left middle, covers
    // x 20 to 40. So (30, 30) is arm, and (42, 30) is the part of the hand that sticks out beyond
    // it.
    test::Picture start = test::draw(figure);
    EXPECT_EQ(start.at(30, 30), red);
    EXPECT_EQ(start.at(42, 30), green);

    figure->advance(0.75f);  // the body is 30 further, the arm points up
    test::Picture raised = test::draw(figure);
    // At 0.75 the body is at 20 + 30 = 50. The arm was held level until 0.5 and now stands from
    // (50, 30) to (50, 50) with the hand around its tip; a level arm would still cover (65, 30).
    EXPECT_EQ(raised.at(50, 42), red);
    EXPECT_EQ(raised.at(50, 53), green);
    EXPECT_EQ(raised.at(65, 30), black);
    figure->setFlipX(true);
    // The box is 100 wide, so flipping sends x to 100 - x and an arm at 50 stays where it was.
    EXPECT_EQ(test::draw(figure).at(50, 42), red);
    figure->advance(0.2f);
    test::Picture mirrored = test::draw(figure);
    // At 0.95 the body is at 20 + 38 = 58, which the flip shows at 42. The hand's opacity fell to
    // 0 at 0.9.
    EXPECT_EQ(mirrored.at(42, 42), red);
    EXPECT_EQ(mirrored.at(42, 53), black) << "the hand has faded";
}

TEST_F(AnimationTest, ShowsAnotherPictureForANamedOne) {
    Animation* figure = Animation::create(file());
    figure->setAnchor({0, 0});
    figure->playSection("raise");
    EXPECT_TRUE(figure->replacePicture("hand", directory_ / "blue.png"));
    EXPECT_FALSE(figure->replacePicture("foot", directory_ / "blue.png"));
    EXPECT_FALSE(figure->replacePicture("hand", directory_ / "missing.png"));
    // Neither refused call undid the first one: an unknown name and an unreadable picture leave
    // the figure as it was.
    EXPECT_EQ(test::draw(figure).at(42, 30), blue);
    // A second figure from the same loaded file keeps the green hand, so a replacement belongs to
    // one node and not to the file.
    Animation* other = Animation::create(file());
    other->setAnchor({0, 0});
    other->playSection("raise");
    EXPECT_EQ(test::draw(other).at(42, 30), green);
}

TEST_F(AnimationTest, TellsEachEndOnce) {
    Recorder recorder;
    Animation* figure = onStage(&recorder);
    // A figure that has not played anything counts as ended, and an unknown section is refused
    // with false.
    EXPECT_TRUE(figure->sectionEnded());
    EXPECT_FALSE(figure->playSection("dance"));
    EXPECT_TRUE(figure->playSection("raise"));
    // 40 frames of 1/30 are 1.33 seconds, well past the one second of "raise", yet its end is told
    // only once.
    for (int frame = 0; frame < 40; ++frame) director().advance(1.0f / 30);
    EXPECT_THAT(recorder.ends, ElementsAre("7raise"));
    EXPECT_TRUE(figure->sectionEnded());
    EXPECT_EQ(figure->section(), "raise");

    // The callback starts the same section again. It lasts 0.5 seconds, or 15 frames, so 30 frames
    // bring two ends, the second from the run that the callback began.
    recorder.then = [&] { figure->playSection(""); };
    figure->playSection("");
    for (int frame = 0; frame < 30; ++frame) director().advance(1.0f / 30);
    EXPECT_THAT(recorder.ends, ElementsAre("7raise", "7", "7"));

    recorder.then = [] {};
    figure->setRepeating(true);
    figure->playSection("");
    EXPECT_FALSE(figure->sectionEnded());
    for (int frame = 0; frame < 30; ++frame) {
        director().advance(1.0f / 30);
        // Three ends are noted already, so the fourth is the first of this run: sectionEnded is
        // false up to it and true from then on. The fifth comes around frame 30.
        EXPECT_EQ(figure->sectionEnded(), recorder.ends.size() > 3) << "it stays ended while it repeats";
    }
    EXPECT_EQ(recorder.ends.size(), 5u);
}

TEST_F(AnimationTest, AllowsEverythingInTheCallback) {
    auto* listener = new Recorder;
    const Weak<Recorder> watched = listener;
    Animation* figure = onStage(listener);
    figure->playSection("");
    // The callback takes away the figure that is calling it and then the listener, so advance must
    // touch neither of them afterwards.
    listener->then = [&] {
        figure->removeFromParent();
        releaseFrameObjects();
        listener->release();
    };
    director().advance(1);
    EXPECT_FALSE(watched);

    // The temporary unique_ptr deletes the recorder at the end of this statement, before the
    // section is even started.
    Animation* orphan = Animation::create(file(), 1, std::make_unique<Recorder>().get());
    orphan->playSection("");
    orphan->advance(1);  // its listener is gone
    EXPECT_TRUE(orphan->sectionEnded());
}

TEST_F(AnimationTest, FollowsTheGameTimeUnlessPausedOrManual) {
    Animation* figure = onStage();
    // With time doubled, 0.6 seconds count as 1.2 and finish "raise"; undoubled they would not.
    // The first 0.6 are lost on the pause.
    scheduler().setTimeScale(2);
    figure->playSection("raise");
    figure->pauseSection();
    director().advance(0.6f);
    EXPECT_FALSE(figure->sectionEnded());
    figure->resumeSection();
    director().advance(0.6f);
    EXPECT_TRUE(figure->sectionEnded());

    figure->setManual(true);
    figure->playSection("raise");
    director().advance(2);
    EXPECT_FALSE(figure->sectionEnded());
    // A manual figure ignores the director and moves only by these direct calls, 15 times 1/15 for
    // the full second.
    for (int step = 0; step < 15; ++step) figure->advance(1.0f / 15);
    EXPECT_TRUE(figure->sectionEnded());
}

TEST_F(AnimationTest, StaysLoadedWhileANodeLives) {
    Ref<Animation> figure = Animation::create(file());
    releaseFrameObjects();
    // With the file off the disk, the next create can only succeed from what is in memory; after
    // unload it fails, while the first figure still plays what it holds.
    files().remove(file());
    EXPECT_TRUE(Animation::create(file()));
    AnimationFile::unload(file());
    EXPECT_FALSE(Animation::create(file()));
    EXPECT_TRUE(figure->playSection("raise"));
}

TEST_F(AnimationTest, RefusesBrokenFiles) {
    const Bytes whole = anim::write(source, "source");
    // Tries each true beginning of the file, from no bytes up to one byte short.
    for (size_t length = 0; length < whole.size(); ++length)
        ASSERT_FALSE(AnimationFile::parse(Bytes(whole.begin(), whole.begin() + length), "cut")) << length;
    Bytes longer = whole;
    longer.push_back(0);
    EXPECT_FALSE(AnimationFile::parse(longer, "longer"));
    EXPECT_THAT(recentLog().back(), HasSubstr("longer: goes on"));
    // Any damaged byte is refused or harmless, never a crash.
    for (size_t place = 0; place < whole.size(); ++place) {
        Bytes damaged = whole;
        damaged[place] ^= 0xff;
        if (AnimationFile* file = AnimationFile::parse(damaged, "damaged")) {
            std::vector<Pose> poses;
            // What still parses is also posed, so that values the parser let through are put to
            // use.
            for (const AnimationSection& section : file->sections) file->pose(section, 0.5f, poses);
        }
    }
}

// Replaces the first from in the source by to and expects reason. A from that is not in the source
// makes replace throw std::out_of_range, so a case cannot go stale unnoticed.
struct WrongSource {
    const char* from;
    const char* to;
    const char* reason;
};

TEST_F(AnimationTest, RefusesFilesThatContradictThemselves) {
    // The writer accepts both of these, so it is the parser that refuses. In the first, body hangs
    // on hand, hand on arm and arm on body.
    const WrongSource cases[] = {
        {R"({"name": "body",)", R"({"name": "body", "on": "hand",)", "layers that hang on each other"},
        {"red.png", "../red.png", "a picture outside of its directory"},
    };
    for (const WrongSource& wrong : cases) {
        std::string text = source;
        text.replace(text.find(wrong.from), std::string(wrong.from).size(), wrong.to);
        EXPECT_FALSE(AnimationFile::parse(anim::write(text, "source"), "wrong.sam"));
        EXPECT_EQ(recentLog().back(), std::string("animation wrong.sam: ") + wrong.reason);
    }
}

TEST(AnimationWriter, NamesWhatIsWrongInASource) {
    const WrongSource cases[] = {{"arm.rotation", "leg.rotation", "no layer \"leg\""},
                                 {"arm.rotation", "arm.turn", "unknown property \"turn\""},
                                 {"[0.5, -90]", "[1.5, -90]", "too late"},
                                 {"\"length\": 1,", "", "needs a length"},
                                 {"\"image\": \"arm\"", "\"image\": \"leg\"", "no image \"leg\""}};
    for (const WrongSource& wrong : cases) {
        std::string text = source;
        text.replace(text.find(wrong.from), std::string(wrong.from).size(), wrong.to);
        try {
            anim::write(text, "figure.json");
            // Reached only when the writer accepted the wrong source without throwing.
            ADD_FAILURE() << wrong.reason;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::AllOf(HasSubstr("figure.json"), HasSubstr(wrong.reason)));
        }
    }
}

}  // namespace
}  // namespace engine
