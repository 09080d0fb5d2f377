#pragma once
// Music and sounds, as far as the player wants them.

#include <string>

#include "Classes/util/vol_type.h"
#include "engine/audio/audio.h"

class QXVol {
  public:
    // Reads the player's two switches. Both are on before, and cannot be changed.
    static void preload();
    static bool getMusicOn();
    static bool getEffectOn();
    static void setMusicOn(bool on);
    static void setEffectOn(bool on);

    // Goes on when it plays already, unless forced. While music is off the file is remembered.
    static void playBackgroundMusic(const std::string& file, bool loop, bool force = false);
    static void stopBackgroundMusic(bool forget = false);
    static void pauseBackgroundMusic() { engine::audio().pauseMusic(); }
    static void resumeBackgroundMusic() { engine::audio().resumeMusic(); }

    // The effect's id; 0 when nothing plays.
    static unsigned playEffect(const std::string& file, bool loop = false);
    // A looping one sounds once, and until it is stopped by its type.
    static void playEffect(VOL_TYPE type, bool loop = false);
    static void stopEffect(VOL_TYPE type);
    static void stopEffect(unsigned id) { engine::audio().stopEffect(id); }
    static void stopAllEffects();
    static void pauseAllEffects() { engine::audio().pauseAllEffects(); }
    static void resumeAllEffects() { engine::audio().resumeAllEffects(); }

    static void close();
};
