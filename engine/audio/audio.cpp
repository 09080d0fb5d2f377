/*
 * Plays one piece of music and a limited number of effects at a time through SDL_mixer. The device
 * opens with the first sound that is played or preloaded: playMusic() and effect() call start(),
 * while the other calls do nothing on a closed device beyond keeping the volumes. Decoded effects
 * stay in effects_ by file name until makeRoom(), unloadEffect() or end() frees them. A playing
 * effect is known by an id, which channels_ ties to the mixer channel it was given.
 */
#include "engine/audio/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/io/files.h"

namespace engine {
namespace {

constexpr int sampleRate = 44100;
constexpr int speakers = 2;
// At 44100 samples a second one buffer lasts about 23 ms.
constexpr int bufferedSamples = 1024;
constexpr int mostEffects = 32;
constexpr size_t keptHistory = 100;
constexpr size_t mostKept = 64 << 20;  // of decoded effects, in bytes
constexpr int forEver = -1;
constexpr int everyChannel = -1;
constexpr int noChannel = -1;

bool openDevice() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(sampleRate, MIX_DEFAULT_FORMAT, speakers, bufferedSamples) == 0) return true;
    // Leaves the subsystem closed, so that openSilence() can start it again with another driver.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

// SDL's dummy device keeps time like a real one, so ends of sounds come as they should.
bool openSilence() {
    static bool told = false;
    if (!told) log(std::string("audio: no device, playing in silence: ") + SDL_GetError());
    told = true;
    // The override also beats a driver set in the environment. The hint stays, so after an end()
    // the next start goes to the dummy device at once.
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    return openDevice();
}

int mixerVolume(float volume) {
    // The half rounds to the nearest step: of 128 steps, 0.7 gives 89.6 and so 90, not 89.
    return static_cast<int>(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME + 0.5f);
}

// The bytes must stay for as long as the source does.
SDL_RWops* openBytes(const Bytes& bytes) {
    if (!bytes.empty()) return SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    // Gives logFailure() a reason to print, since Mix_GetError() reads SDL's own error.
    SDL_SetError("no such file");
    return nullptr;
}

void logFailure(const std::string& file) { log("audio: cannot play " + file + ": " + Mix_GetError()); }

}  // namespace

bool Audio::start() {
    if (open_) return true;
    open_ = openDevice() || openSilence();
    if (!open_) return false;
    // The mixer sets volumes on the channels that exist, so they are allocated before the volumes
    // are passed on.
    channels_.assign(static_cast<size_t>(Mix_AllocateChannels(mostEffects)), 0);
    setMusicVolume(musicVolume_);
    setEffectsVolume(effectsVolume_);
    return true;
}

// Sounds are stopped and freed while the device is still open. lastId_ is kept, so ids from before
// do not come up again at once for new effects.
void Audio::end() {
    if (!open_) return;
    stopMusic();
    stopAllEffects();
    for (const auto& [file, chunk] : effects_) Mix_FreeChunk(chunk);
    effects_.clear();
    channels_.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    open_ = false;
}

bool Audio::playMusic(const std::string& file, bool loop) {
    if (!start()) return false;
    // Must come before the new read: the old music still draws on musicBytes_.
    stopMusic();
    musicBytes_ = files().read(file, true);
    if (SDL_RWops* source = openBytes(musicBytes_)) music_ = Mix_LoadMUSType_RW(source, MUS_NONE, SDL_TRUE);
    // Music counts its plays, so 1 is once; effects count repeats, so there 0 is once. Music that
    // loads but does not start stays in music_ until the next stopMusic() frees it.
    if (!music_ || Mix_PlayMusic(music_, loop ? forEver : 1) != 0) {
        logFailure(file);
        return false;
    }
    record({file, true, loop});
    return true;
}

void Audio::stopMusic() {
    if (!music_) return;
    Mix_HaltMusic();
    Mix_FreeMusic(music_);
    music_ = nullptr;
}

void Audio::pauseMusic() {
    if (open_) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    if (open_) Mix_ResumeMusic();
}

// The mixer counts paused music as playing, hence the second question.
bool Audio::isMusicPlaying() const { return open_ && Mix_PlayingMusic() && !Mix_PausedMusic(); }

void Audio::setMusicVolume(float volume) {
    musicVolume_ = volume;
    if (open_) Mix_VolumeMusic(mixerVolume(volume));
}

// Nothing but silence goes: where a script plays ever new files, or much has been heard.
void Audio::makeRoom() {
    size_t kept = 0;
    for (const auto& [file, chunk] : effects_) kept += chunk->alen;
    if (kept < mostKept) return;
    // A channel remembers its last chunk after it has ended, so Mix_Playing() must be asked as
    // well. Paused effects count as sounding and are kept.
    const auto sounds = [this](const Mix_Chunk* chunk) {
        for (int channel = 0; channel < static_cast<int>(channels_.size()); ++channel)
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == chunk) return true;
        return false;
    };
    for (auto effect = effects_.begin(); effect != effects_.end();) {
        // Copies the entry and steps on first, because unloadEffect() erases it from the map.
        const auto [file, chunk] = *effect++;
        if (!sounds(chunk)) unloadEffect(std::string(file));
    }
}

// The chunk belongs to effects_; callers must not free it. Room is made before loading, so the new
// effect cannot be thrown out before it plays, though it may take the total past mostKept.
Mix_Chunk* Audio::effect(const std::string& file) {
    if (!start()) return nullptr;
    const auto known = effects_.find(file);
    if (known != effects_.end()) return known->second;
    makeRoom();
    const Bytes bytes = files().read(file, true);
    SDL_RWops* source = openBytes(bytes);
    Mix_Chunk* chunk = source ? Mix_LoadWAV_RW(source, SDL_TRUE) : nullptr;
    if (chunk)
        effects_[file] = chunk;
    else
        logFailure(file);
    return chunk;
}

unsigned Audio::playEffect(const std::string& file, bool loop) {
    Mix_Chunk* chunk = effect(file);
    const int channel = chunk ? Mix_PlayChannel(everyChannel, chunk, loop ? forEver : 0) : noChannel;
    if (channel == noChannel) return 0;
    // Skips 0 when the counter wraps round, as 0 means that nothing plays.
    if (++lastId_ == 0) ++lastId_;
    channels_[static_cast<size_t>(channel)] = lastId_;
    record({file, false, loop});
    return lastId_;
}

// Once a channel has been given to a newer effect, the old id is no longer found and cannot stop
// the wrong sound. Unused channels hold 0, so 0 must not be looked up.
int Audio::channelOf(unsigned id) const {
    const auto found = std::find(channels_.begin(), channels_.end(), id);
    return id != 0 && found != channels_.end() ? static_cast<int>(found - channels_.begin()) : noChannel;
}

// The mixer would take noChannel for every channel.
void Audio::stopEffect(unsigned id) {
    if (const int channel = channelOf(id); channel != noChannel) Mix_HaltChannel(channel);
}

void Audio::pauseEffect(unsigned id) {
    if (const int channel = channelOf(id); channel != noChannel) Mix_Pause(channel);
}

void Audio::resumeEffect(unsigned id) {
    if (const int channel = channelOf(id); channel != noChannel) Mix_Resume(channel);
}

bool Audio::isEffectPlaying(unsigned id) const {
    const int channel = channelOf(id);
    return channel != noChannel && Mix_Playing(channel) && !Mix_Paused(channel);
}

void Audio::stopAllEffects() {
    if (open_) Mix_HaltChannel(everyChannel);
}

void Audio::pauseAllEffects() {
    if (open_) Mix_Pause(everyChannel);
}

void Audio::resumeAllEffects() {
    if (open_) Mix_Resume(everyChannel);
}

void Audio::setEffectsVolume(float volume) {
    effectsVolume_ = volume;
    if (open_) Mix_Volume(everyChannel, mixerVolume(volume));
}

void Audio::unloadEffect(const std::string& file) {
    const auto known = effects_.find(file);
    if (known == effects_.end()) return;
    Mix_FreeChunk(known->second);
    effects_.erase(known);
}

void Audio::record(Played played) {
    history_.push_back(std::move(played));
    if (history_.size() > keptHistory) history_.pop_front();
}

// Never deleted, so the destructor does not run at exit; only a call of end() closes the shared
// device.
Audio& audio() {
    static Audio& shared = *new Audio;
    return shared;
}

}  // namespace engine
