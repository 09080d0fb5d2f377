/*
 * Plays small generated sounds through Audio and checks what it reports: whether music or an
 * effect is playing, which id an effect got, and what was logged. The fixture writes its sounds
 * into a temporary directory and sends the output to a driver that is not heard. Sounds still run
 * in real time there, so a test that needs an end waits for it with comesTrue.
 */
#include "engine/audio/audio.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <chrono>
#include <thread>

#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/audio/sounds.h"

namespace engine {
namespace {

// Asks every 5 milliseconds for at most 10 seconds. The last call decides, so a condition that
// comes true right at the deadline still counts.
template <class Condition>
bool comesTrue(Condition condition) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!condition() && std::chrono::steady_clock::now() < deadline)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    return condition();
}

class AudioTest : public testing::Test {
  protected:
    // This runs after the member audio is made, and is early enough because the device is opened
    // only when something is played.
    AudioTest() { ::setenv("SDL_AUDIODRIVER", "dummy", 1); }  // nobody wants to hear the tests
    std::string file(const std::string& name, const std::string& content) {
        files().write(home / name, content);
        return home / name;
    }
    // Declared first because the files below are written into it while the members are being
    // initialised.
    engine::TemporaryDirectory home;
    const std::string shortMp3 = file("short.mp3", mp3(tone(0.1f)));
    // WAV data under an mp3 name: the content has to decide the format. Five seconds outlast the
    // checks made while it plays.
    const std::string longWav = file("wav-inside.mp3", wav(tone(5)));
    Audio audio;
};

TEST_F(AudioTest, MusicPlaysPausesAndEnds) {
    EXPECT_FALSE(audio.isMusicPlaying());
    EXPECT_TRUE(audio.playMusic(longWav, true));
    EXPECT_TRUE(audio.isMusicPlaying());
    audio.pauseMusic();
    EXPECT_FALSE(audio.isMusicPlaying());
    audio.resumeMusic();
    EXPECT_TRUE(audio.isMusicPlaying());
    EXPECT_TRUE(audio.playMusic(shortMp3, false));
    EXPECT_TRUE(comesTrue([&] { return !audio.isMusicPlaying(); }));
}

TEST_F(AudioTest, DevicesAndPipesAreNoSounds) {
    const std::string pipe = home / "pipe.mp3";
    ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
    // Reading /dev/zero never ends, and opening a pipe that nobody writes to blocks, so both must
    // be refused before they are read.
    for (const std::string& path : {std::string("/dev/zero"), pipe}) {
        EXPECT_FALSE(audio.playMusic(path, false)) << path;
        EXPECT_EQ(audio.playEffect(path), 0u) << path;
    }
}

TEST_F(AudioTest, EffectsAreToldApartById) {
    const unsigned first = audio.playEffect(longWav, true), second = audio.playEffect(longWav, true);
    EXPECT_NE(first, second);
    audio.pauseEffect(first);
    EXPECT_FALSE(audio.isEffectPlaying(first));
    EXPECT_TRUE(audio.isEffectPlaying(second));
    audio.resumeAllEffects();
    EXPECT_TRUE(audio.isEffectPlaying(first));
    // 0 is what playEffect returns when nothing plays, so stopping it must not touch the others.
    audio.stopEffect(0);
    audio.stopEffect(first);
    EXPECT_FALSE(audio.isEffectPlaying(first));
    EXPECT_TRUE(audio.isEffectPlaying(second));
    // Unloading a file also stops the effects that are playing from it.
    audio.unloadEffect(longWav);
    EXPECT_FALSE(audio.isEffectPlaying(second));

    const unsigned brief = audio.playEffect(shortMp3);
    EXPECT_TRUE(comesTrue([&] { return !audio.isEffectPlaying(brief); }));
}

TEST_F(AudioTest, EndsTwiceAndStartsAgain) {
    audio.playMusic(longWav, true);
    const unsigned effect = audio.playEffect(longWav);
    audio.end();
    audio.end();
    audio.resumeAllEffects();
    audio.resumeMusic();
    EXPECT_FALSE(audio.isMusicPlaying());
    EXPECT_FALSE(audio.isEffectPlaying(effect));
    EXPECT_TRUE(audio.isEffectPlaying(audio.playEffect(longWav)));
    // One piece of music and two effects: the history outlasts end.
    ASSERT_EQ(audio.history().size(), 3u);
    EXPECT_TRUE(audio.history()[0].music && audio.history()[0].loop);
    EXPECT_EQ(audio.history()[2].file, longWav);
}

TEST_F(AudioTest, BrokenSoundsPlayNothingAndNeverHang) {
    // Each bad file gives the id 0 and exactly one log line that names it. The cut WAV stops after
    // 30 bytes, before its samples begin.
    for (const std::string& bad :
         {home / "absent.mp3", file("empty.mp3", ""), file("noise.mp3", std::string(5000, 'x')),
          file("cut.wav", wav(tone(1)).substr(0, 30))}) {
        clearRecentLog();
        EXPECT_EQ(audio.playEffect(bad, true), 0u) << bad;
        ASSERT_EQ(recentLog().size(), 1u) << bad;
        EXPECT_THAT(recentLog().back(), testing::HasSubstr(bad));
        EXPECT_FALSE(audio.playMusic(bad, true)) << bad;
    }
    // A sound without a single sample, repeated for ever, must not keep the mixer busy for ever.
    const std::string nothing = file("nothing.wav", wav({}));
    audio.playMusic(nothing, true);
    audio.playEffect(nothing, true);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    // Has to return even though both sounds were to repeat for ever.
    audio.end();
}

TEST_F(AudioTest, WithoutADeviceItPlaysInSilenceAndSaysSoOnce) {
    ::setenv("SDL_AUDIODRIVER", "no-such-driver", 1);
    clearRecentLog();
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(audio.isEffectPlaying(audio.playEffect(longWav)));
        audio.end();
    }
    // The device is missing in both rounds, yet only the first one logs it.
    EXPECT_EQ(recentLog().size(), 1u);
}

}  // namespace
}  // namespace engine
