/*
 * Plays music and effects through the engine's audio, subject to two switches that are kept in the
 * settings. All state is in one static struct: preload() fills the switches, the setters store
 * changes, and close() puts everything back to its defaults. Music is remembered by file name so
 * that it can start again, looping effects by their ids so that they can be stopped.
 */
#include "Classes/util/qx_vol.h"

#include <array>
#include <utility>

#include "engine/io/settings.h"

namespace {

constexpr char musicKey[] = "music_on", effectKey[] = "effect_on", writtenKey[] = "first_init";

// By VOL_TYPE.
constexpr const char* soundFiles[] = {
    "chilaba",
    "daokan",
    "dievol1",
    "dievol2",
    "dievol3",
    "duibuduixiadazilin",
    "fenmian",
    "gongpojudian",
    "jinzhanggongjudian",
    "kaishigongdajudian",
    "shandian",
    "shejian",
    "toushichebaozha",
    "toushichefashe",
    "wofanshenchanshibing",
    "zhanpenbaguataijianzhao",
    "guanyu",
    "fullscreenfont",
    "fullscreenhuoqiuluoxia",
    "LOADING_MUSIC",
    "PVE01",
    "PVE02",
    "PVE03",
    "PVE04",
    "PVE05",
    "PVE06",
    "pve_fix",
    "pve_horse_go",
    "pve_horse_die",
    "pve_tiger_go",
    "pve_tiger_die",
    "pve_wood_die",
    "pve_gongcheng_attack",
    "pve_wuniang_attack_001",
    "win",
    "win_getsth",
    "win_coin",
    "win_exp",
    "lose",
    "press",
    "success",
    "fail",
    "wear_equipement",
    "unwear_equipement",
    "embed_gem_load",
    "embed_gem_unload",
    "add_gem_slot",
    "lvl_up",
    "pvpbg",
    "pve_treasure_open",
    "pve_treasure_bomb",
    "equipment_update",
    "gocha_open",
    "gocha_get",
    "card_lvl_up",
    "pvp_start",
    "pvp_win",
    "pvp_lose",
    "pvp_buff",
};
// This checks the number of names only; their order must be kept in step with VOL_TYPE by hand.
static_assert(std::size(soundFiles) == VOL_TYPES);

struct Sound {
    bool musicOn = true, effectOn = true;
    bool loaded = false;  // the switches; until then the player cannot change them
    std::string music;    // the last one asked for, also while music is off
    // Ids of the looping effects by type, 0 where none is known to run. Effects played once are
    // not noted here.
    std::array<unsigned, VOL_TYPES> looping{};
} sound;

void store(const char* key, bool on) {
    engine::settings().setTruth(key, on);
    engine::settings().flush();
}

bool isKnown(VOL_TYPE type) { return type >= 0 && type < VOL_TYPES; }

}  // namespace

void QXVol::preload() {
    engine::Settings& settings = engine::settings();
    // Without this mark the switches have never been written, so both start as on and are stored
    // together with it.
    if (settings.truth(writtenKey)) {
        sound.effectOn = settings.truth(effectKey);
        sound.musicOn = settings.truth(musicKey);
        // What plays since the start did not know yet.
        if (!sound.musicOn) engine::audio().stopMusic();
    } else {
        sound.effectOn = sound.musicOn = true;
        for (const char* key : {writtenKey, effectKey, musicKey}) settings.setTruth(key, true);
    }
    sound.loaded = true;
}

bool QXVol::getMusicOn() { return sound.musicOn; }
bool QXVol::getEffectOn() { return sound.effectOn; }

// Ignored until preload() has read the settings, so that an early call cannot overwrite the stored
// choice.
void QXVol::setMusicOn(bool on) {
    if (!sound.loaded) return;
    sound.musicOn = on;
    store(musicKey, on);
    if (!on) return stopBackgroundMusic();
    // The name equals the remembered one, so without force playBackgroundMusic() would return at
    // once. It always loops from here, however it was first asked for.
    if (!sound.music.empty()) playBackgroundMusic(sound.music, true, true);
}

void QXVol::setEffectOn(bool on) {
    if (!sound.loaded) return;
    sound.effectOn = on;
    store(effectKey, on);
    // This also forgets the looping ids, so loops do not come back with the switch; they have to
    // be asked for again.
    stopAllEffects();
    if (on) engine::audio().setEffectsVolume(1);
}

// The name is noted even while music is off, which lets setMusicOn() start the latest request
// later.
void QXVol::playBackgroundMusic(const std::string& file, bool loop, bool force) {
    if (file == sound.music && !force) return;
    sound.music = file;
    if (sound.musicOn) engine::audio().playMusic(file, loop);
}

void QXVol::stopBackgroundMusic(bool forget) {
    engine::audio().stopMusic();
    if (forget) sound.music.clear();
}

unsigned QXVol::playEffect(const std::string& file, bool loop) {
    return sound.effectOn ? engine::audio().playEffect(file, loop) : 0;
}

void QXVol::playEffect(VOL_TYPE type, bool loop) {
    if (!isKnown(type)) return;
    unsigned& looping = sound.looping[type];
    // A type loops once at most: a second request would overwrite the id needed to stop the first.
    if (loop && looping) return;
    const unsigned id = playEffect(std::string("vol/") + soundFiles[type] + ".mp3", loop);
    // With effects off the id is 0, so the slot stays free and a later request can still start the
    // loop. Type 0 would play "vol/chilaba.mp3".
    if (loop) looping = id;
}

void QXVol::stopEffect(VOL_TYPE type) {
    // Takes the id out and leaves 0 in one step, so the type can loop again.
    if (isKnown(type)) engine::audio().stopEffect(std::exchange(sound.looping[type], 0));
}

void QXVol::stopAllEffects() {
    sound.looping.fill(0);
    engine::audio().stopAllEffects();
}

void QXVol::close() {
    stopAllEffects();
    stopBackgroundMusic(true);
    engine::audio().end();
    // Clears loaded too, so the setters do nothing until preload() runs again.
    sound = {};
}
