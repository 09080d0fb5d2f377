#pragma once
// Music and sound effects, mp3 or wav whatever the file is called. Without an audio device everything
// works, in silence.

#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/io/files.h"

struct Mix_Chunk;
struct _Mix_Music;

namespace engine {

class Audio {
  public:
    struct Played {
        std::string file;
        bool music;
        bool loop;
    };

    ~Audio() { end(); }

    bool playMusic(const std::string& file, bool loop);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    bool isMusicPlaying() const;
    // Volumes go from 0 to 1 and outlive end().
    void setMusicVolume(float volume);

    // The effect's id; 0 when the file cannot be played or too many effects sound already.
    unsigned playEffect(const std::string& file, bool loop = false);
    void stopEffect(unsigned id);
    void pauseEffect(unsigned id);
    void resumeEffect(unsigned id);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    bool isEffectPlaying(unsigned id) const;
    void setEffectsVolume(float volume);
    bool preloadEffect(const std::string& file) { return effect(file) != nullptr; }
    // Stops it where it sounds.
    void unloadEffect(const std::string& file);

    // Closes the device and forgets all sounds; the next play opens it again.
    void end();

    // What began to play, oldest first; the last 100.
    const std::deque<Played>& history() const { return history_; }
    void clearHistory() { history_.clear(); }

  private:
    bool start();
    Mix_Chunk* effect(const std::string& file);
    void makeRoom();
    int channelOf(unsigned id) const;
    void record(Played played);

    bool open_ = false;
    float musicVolume_ = 1, effectsVolume_ = 1;
    _Mix_Music* music_ = nullptr;
    Bytes musicBytes_;  // read while it plays
    std::map<std::string, Mix_Chunk*> effects_;
    std::vector<unsigned> channels_;  // the id that each channel played last
    unsigned lastId_ = 0;
    std::deque<Played> history_;
};

Audio& audio();

}  // namespace engine
