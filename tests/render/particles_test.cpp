/*
 * Steps particle systems by hand with fixed times and checks where their particles are drawn, in
 * which colour, and when a system ends. Most tests start from one calm style without any variance
 * and change only what they are about, so positions and colours can be worked out exactly. The
 * last test writes a description and its picture to a temporary folder and reads them back as a
 * system. Nothing moves or is born without a call of update, so the order of updates and changes
 * of position is part of each case.
 */
#include "engine/render/particles.h"

#include <gtest/gtest.h>

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/support/offscreen.h"

namespace engine {
namespace {

constexpr float frame = 1.0f / 30;

// One particle a second that stands still and white.
ParticleStyle calm() {
    // The second number of each pair is the variance; at 0 the particles are all alike and a test
    // can name exact pixels.
    ParticleStyle style;
    style.total = 20;
    style.emissionRate = 1;
    // Ten seconds outlast the single steps of the tests, so the particle is still there when
    // drawn.
    style.life = {10, 0};
    style.startSize = {10, 0};
    style.endSize = {ParticleStyle::sameAsStart, 0};
    for (VariedColour* colour : {&style.startColour, &style.endColour}) *colour = {{1}, {1}, {1}, {1}};
    return style;
}

ParticleSystem* systemOf(const ParticleStyle& style) {
    return ParticleSystem::createWith(test::plainTexture(8, 8, {}), style);
}

TEST(Particles, StayBehindMoveAlongOrFollowTheParent) {
    // One particle is born with the system at 20, then the system moves to 50 and the parent to
    // 60. Free stays at 20, relative goes along with the parent alone to 20 + 60 = 80, and grouped
    // follows both to 50 + 60 = 110.
    const struct {
        ParticlePlace place;
        int expected;
    } cases[] = {{ParticlePlace::free, 20}, {ParticlePlace::relative, 80}, {ParticlePlace::grouped, 110}};
    for (const auto& [place, expected] : cases) {
        ParticleStyle style = calm();
        style.place = place;
        ParticleSystem* system = systemOf(style);
        Node* parent = Node::create();
        parent->addChild(system);
        system->setPosition({20, 50});
        // At one particle a second this step bears exactly one. It has to come before the moves,
        // or the three places could not be told apart.
        system->update(1);
        system->setPosition({50, 50});
        parent->setPosition({60, 0});
        EXPECT_EQ(test::draw(parent).at(expected, 50), white) << expected;
    }
}

TEST(Particles, FlyCircleAndFade) {
    ParticleStyle style = calm();
    style.speed = {30, 0};
    style.gravityY = 20;
    // Fades to black but stays opaque, so the red channel alone tells the age: 0.9 * 255 = 229.5
    // after one of ten seconds, hence the tolerance.
    style.endColour = {{0}, {0}, {0}, {1}};
    ParticleSystem* thrown = systemOf(style);
    thrown->setPosition({20, 20});
    thrown->update(1);                                     // 30 to the right, 20 up in this step
    EXPECT_NEAR(test::draw(thrown).at(50, 40).r, 229, 2);  // a tenth of its life is over

    style = calm();
    style.mode = EmitterMode::radius;
    style.startRadius = {40, 0};
    style.endRadius = {ParticleStyle::sameAsStart, 0};
    // A quarter turn in the one step of a second, at an unchanged radius of 40, ends straight
    // below the centre: 80 - 40 = 40.
    style.turnPerSecond = {90, 0};
    ParticleSystem* circling = systemOf(style);
    circling->setPosition({80, 80});
    circling->update(1);
    EXPECT_EQ(test::draw(circling).at(80, 40), white);
}

TEST(Particles, EndAndLeaveTheScene) {
    ParticleStyle style = calm();
    // One frame would bear 1000 / 30 = 33 particles, more than the total of 20.
    style.emissionRate = 1000;
    style.duration = 0.5f;
    style.life = {1, 0};
    style.removeWhenFinished = true;
    ParticleSystem* system = systemOf(style);
    Node* parent = Node::create();
    parent->addChild(system);
    system->update(frame);
    EXPECT_EQ(system->count(), 20u);  // never more than its total
    // With the first step that makes 21 frames, 0.7 seconds. The duration of 0.5 is over, but
    // particles that live for a second are still about, so the system has to stay with its parent.
    for (int i = 0; i < 20; ++i) system->update(frame);
    EXPECT_FALSE(system->emitting());
    EXPECT_EQ(system->parent(), parent);
    // Now 51 frames or 1.7 seconds have passed. The last particle can be born at 0.5 and dies by
    // 1.5, so the system is empty and takes itself out.
    for (int i = 0; i < 30; ++i) system->update(frame);
    EXPECT_EQ(system->parent(), nullptr);
}

// One key of a property list with its value. The strings go in as they are, without escaping, so
// they must not contain markup characters.
std::string entry(const std::string& key, const std::string& kind, const std::string& value) {
    return "<key>" + key + "</key><" + kind + ">" + value + "</" + kind + ">";
}

TEST(Particles, AreDescribedByAFile) {
    engine::TemporaryDirectory folder;
    writePng(folder / "spark.png", test::plainImage(16, 16, {}));
    // The picture is given by its bare name and this test sets no search directory, so it has to
    // be found beside the description.
    std::string text = "<plist><dict>" + entry("textureFileName", "string", "spark.png");
    const std::pair<const char*, float> numbers[] = {{"maxParticles", 150},
                                                     {"particleLifespan", 1.5f},
                                                     {"particleLifespanVariance", 0.5f},
                                                     {"angle", 90},
                                                     {"angleVariance", 12},
                                                     {"speed", 60},
                                                     {"speedVariance", 20},
                                                     {"startParticleSize", 34},
                                                     {"startParticleSizeVariance", 10},
                                                     {"finishParticleSize", 6},
                                                     {"sourcePositionx", 100},
                                                     {"sourcePositiony", 20},
                                                     {"sourcePositionVariancex", 20},
                                                     {"duration", -1},
                                                     {"startColorRed", 0.9f},
                                                     {"startColorGreen", 0.35f},
                                                     {"startColorBlue", 0.1f},
                                                     {"startColorAlpha", 0.6f},
                                                     {"finishColorAlpha", 0},
                                                     {"blendFuncSource", 770},
                                                     {"blendFuncDestination", 1}};
    // Whole numbers are written as reals too, such as 150.000000 for the total, and have to be
    // accepted like that. The bare file below uses an integer instead.
    for (const auto& [key, value] : numbers) text += entry(key, "real", std::to_string(value));
    text += "</dict></plist>";
    files().write(folder / "fire.plist", text);
    files().write(folder / "bare.plist",
                  "<plist><dict>" + entry("maxParticles", "integer", "5") + "</dict></plist>");

    ParticleSystem* fire = ParticleSystem::create(folder / "fire.plist");
    ASSERT_TRUE(fire);
    EXPECT_EQ(fire->position(), (Vec2{100, 20}));
    EXPECT_TRUE(fire->additive());
    // The file has no rate of its own; it follows from the total and the mean life: 150 / 1.5 =
    // 100 a second.
    EXPECT_FLOAT_EQ(fire->style.emissionRate, 100);
    // Three seconds are longer than the longest life of 1.5 + 0.5, so the stream is steady by
    // then. At an angle of 90 it rises from 100, 20 and passes the pixel read 50 above that.
    for (int i = 0; i < 90; ++i) fire->update(frame);
    const Colour glow = test::draw(fire).at(100, 70);
    EXPECT_GT(glow.r, glow.b);
    // A description that gives nothing but a total is refused, just like a file that does not
    // exist.
    EXPECT_EQ(ParticleSystem::create(folder / "bare.plist"), nullptr);
    EXPECT_EQ(ParticleSystem::create(folder / "absent.plist"), nullptr);
    textures().clear();
}

}  // namespace
}  // namespace engine
