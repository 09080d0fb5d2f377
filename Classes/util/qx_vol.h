#pragma once
// Music and sounds, as far as the player wants them.

#include "engine/audio/audio.h"
#include "engine/base/log.h"

class QXVol {
  public:
    static constexpr int press = 39, loggedInElsewhere = 41;

    static void pauseBackgroundMusic() { engine::audio().pauseMusic(); }
    static void pauseAllEffects() { engine::audio().pauseAllEffects(); }
    static void resumeAllEffects() { engine::audio().resumeAllEffects(); }
    static void stopAllEffects() { engine::audio().stopAllEffects(); }
    static bool getMusicOn() { return true; }
    static void setMusicOn(bool) {}
    static void playEffect(int sound) { engine::logf("Sound %d", sound); }
    static void close() { engine::audio().end(); }
};
