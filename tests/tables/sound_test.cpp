/*
 * Plays through QXVol and reads the history of the audio engine to see what really sounded. The
 * fixture writes short tones under the names of the real files, then clears the history, so
 * played() counts from zero in each test. QXVol has static state, and the fixture closes it at the
 * end.
 */
#include "Classes/util/qx_vol.h"
#include "engine/io/files.h"
#include "engine/io/settings.h"
#include "tests/audio/sounds.h"
#include "tests/support/device.h"

namespace {

constexpr char music[] = "vol/PVE01.mp3", otherMusic[] = "vol/PVE02.mp3";

class Sound : public Device {
  protected:
    Sound() {
        // Only the writable directory is searched, so the tones stored below are what gets found.
        engine::files().setSearchDirectories({engine::files().writableDirectory()});
        engine::files().makeDirectories(engine::files().writableDirectory() + "vol");
        for (const char* file : {music, otherMusic, "vol/pvpbg.mp3", "vol/win.mp3"})
            storeFile(file, wav(tone(0.1f)));
        engine::settings().setTruth("first_init", false);
        engine::audio().clearHistory();
    }
    ~Sound() override { QXVol::close(); }
    static size_t played() { return engine::audio().history().size(); }
};

TEST_F(Sound, FollowsTheSwitchesAlsoAfterARestart) {
    // Before preload the switch has no effect, and the music still counts as on.
    QXVol::setMusicOn(false);  // too early
    EXPECT_TRUE(QXVol::getMusicOn());
    QXVol::preload();
    EXPECT_TRUE(QXVol::getMusicOn() && QXVol::getEffectOn());
    QXVol::setMusicOn(false);
    QXVol::setEffectOn(false);

    QXVol::close();
    QXVol::preload();
    EXPECT_FALSE(QXVol::getMusicOn() || QXVol::getEffectOn());
    QXVol::playBackgroundMusic(music, true);
    QXVol::playEffect(VOL_PVPBG, true);
    EXPECT_EQ(played(), 0u);
    // The music asked for while the switch was off begins now, with its loop; the effect is not
    // made up for, so the count is 1.
    QXVol::setMusicOn(true);
    ASSERT_EQ(played(), 1u);
    EXPECT_EQ(engine::audio().history().back().file, music);
    EXPECT_TRUE(engine::audio().history().back().loop);
}

TEST_F(Sound, MusicIsNotBegunAgainUnlessForced) {
    QXVol::playBackgroundMusic(music, true);
    QXVol::playBackgroundMusic(music, true);
    EXPECT_EQ(played(), 1u);
    // The third argument forces a new beginning: 1 before, 1 forced and 1 for the other piece make
    // 3.
    QXVol::playBackgroundMusic(music, true, true);
    QXVol::playBackgroundMusic(otherMusic, true);
    EXPECT_EQ(played(), 3u);
}

TEST_F(Sound, ALoopingEffectSoundsOnceUntilItIsStopped) {
    QXVol::playEffect(VOL_PVPBG, true);
    QXVol::playEffect(VOL_PVPBG, true);
    EXPECT_EQ(played(), 1u);
    QXVol::stopEffect(VOL_PVPBG);
    QXVol::playEffect(VOL_PVPBG, true);
    EXPECT_EQ(played(), 2u);
    // Without the loop both calls sound, which takes the count from 2 to 4.
    QXVol::playEffect(VOL_WIN);
    QXVol::playEffect(VOL_WIN);
    EXPECT_EQ(played(), 4u);
    QXVol::playEffect(static_cast<VOL_TYPE>(1000));  // scripts name any number
    EXPECT_EQ(played(), 4u);
}

}  // namespace
