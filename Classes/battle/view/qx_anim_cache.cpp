/*
 * Keeps the animations of a battle, so that figures share frames instead of loading them again.
 * LoadingScene first has the sheets named by pictures decoded, then calls loadPVEAnim once per
 * frame until it returns true; each call does one portion, which lets the bar move. Whatever was
 * not prepared is loaded at the first request by troop or run. Effects are kept as patterns and
 * handed out as copies, troops as lists of frames.
 */
#include "Classes/battle/view/qx_anim_cache.h"

#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/skill_model.h"
#include "engine/app/director.h"
#include "engine/io/files.h"

using Config = QXSoldierDataConfig;

namespace {

// How one effect is played: delay is in seconds per frame, and forever wraps the action in an
// endless repeat.
struct Series {
    const char* folder;
    const char* prefix;
    int frames;
    float delay;
    bool restore, forever;
};
// The place in this table is the number of the effect, so rows must keep the order of those
// numbers. The assertion in loadPVEAnim compares the count alone and would not notice two rows
// swapped.
constexpr Series series[] = {
    {"effect/bingdong", "bingdong_", 1, 1, true, true},
    {"effect/bingdong_big", "bingdong_big_", 1, 1, true, true},
    {"effect/du", "du_", 6, 0.1f, true, true},
    {"effect/du_big", "du_big_", 6, 0.1f, true, true},
    {"effect/shiqi", "sq_", 14, 0.1f, true, false},
    {"effect/zhanshenfuti", "zs_", 8, 0.2f, true, false},
    {"shiqi/laba", "laba_", 3, 0.1f, false, true},
    {"shiqi/xiaolian", "xiaolian_", 4, 0.1f, false, true},
    {"shiqi/jingkong", "jingkong_", 3, 0.1f, false, true},
    {"shiqi/baiqi", "baiqi_", 3, 0.1f, false, true},
    {"status/yidong", "xiezi_", 4, 0.2f, true, true},
    {"status/jinzhang", "shuangjian_", 6, 0.2f, true, true},
    {"status/farattk", "gongjian_", 29, 0.05f, true, true},
    {"status/shouchen", "dunpai_", 5, 0.2f, true, true},
    {"status/xiuli", "tiejiang_", 4, 0.2f, true, true},
    {"status/shuijiao", "zz_", 4, 0.2f, true, true},
};

std::string folderOf(const Series& one) { return sharedFile(effectsGroup, one.folder); }

template <class Visit>
void forEachRun(Visit visit) {
    // Shared by pictures and troop, so the sheets decoded ahead are the ones whose frames are read
    // later. The states from ANIM_STAND to ANIM_MELEE must stay consecutive.
    for (const SoldierAnimDir dir : {ANIM_UP, ANIM_DOWN})
        for (int state = ANIM_STAND; state <= ANIM_MELEE; ++state) visit(dir, state);
}

// The allies fight with generals alone.
template <class Visit>
void forEachTroop(Visit visit) {
    for (const OWNER owner : {OWNER_ENEMY, OWNER_PLAYER})
        for (int type = 0; type < QXPlayer::soldierTypes; ++type)
            if (const int id = GameGlobal::instance()->players[owner].getSoldierID(type); id > 0)
                visit(id, owner);
}

}  // namespace

engine::PictureList QXAnimCache::pictures() {
    engine::PictureList list;
    const auto add = [&](const std::string& sheet) {
        // Series without a sheet are left out here; QXAnim::frames reads their single files when
        // they are loaded.
        if (engine::files().exists(sheet)) list.sheets.push_back(sheet);
    };
    for (const Series& one : series) add(QXAnim::sheetOf(folderOf(one), one.prefix));
    forEachTroop([&](int id, OWNER owner) {
        forEachRun([&](SoldierAnimDir dir, int state) {
            add(QXAnim::sheetOf(Config::getAnimPath(id, state, dir),
                                Config::getAnimFileNamePrifix(id, state, dir, owner)));
        });
    });
    return list;
}

bool QXAnimCache::loadPVEAnim() {
    static_assert(std::size(series) == effects);
    // How far the effects have come with each stage.
    constexpr int loaded[stages] = {0,           poison,      moraleBoost, moraleBoost,
                                    firstMorale, firstStatus, effects,     effects};
    // Stage 0 has no entry before it, so it is kept out of the loop and given to the skills.
    if (stage_ == 0)
        loadSkills();
    else
        for (int effect = loaded[stage_ - 1]; effect < loaded[stage_]; ++effect) loadEffect(effect);
    if (stage_ == 3) loadTroops();
    // After true it must not be called again until stage_ is back at 0, or it would read beyond
    // the table. LoadingScene keeps to this by jumping to its waiting phase.
    return ++stage_ >= stages;
}

void QXAnimCache::releasePVEAnim() {
    stage_ = 0;
    // The cache lets go of its own frames and actions before the purge, so that it does not hold
    // on to their pictures itself.
    troops_.clear();
    effects_ = {};
    engine::director().purgeCaches();
}

void QXAnimCache::loadSkills() {
    skills_.clear();
    for (int slot = 0; slot < QXPlayer::skillSlots; ++slot) {
        const SkillModel* skill = GameGlobal::instance()->getGameSkill(slot);
        if (!skill) continue;
        const std::string file =
            QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(skill->getResIDAnim()));
        // Empty slots and groups without a path add nothing, so a place in skills_ is not the
        // number of a slot.
        if (!file.empty()) skills_.emplace_back(engine::AnimationFile::load(file));
    }
}

void QXAnimCache::loadTroops() {
    troops_.clear();
    forEachTroop([this](int id, OWNER owner) { troop(id, owner); });
}

void QXAnimCache::loadEffect(int effect) {
    const Series& one = series[effect];
    engine::TimedAction* action =
        QXAnim::png2AnimWithFileAndSpeed(folderOf(one), one.prefix, one.frames, one.delay, one.restore);
    // Kept as a pattern that is not run itself.
    effects_[effect] = one.forever ? engine::repeatForever(action) : action;
}

const QXAnimCache::Troop& QXAnimCache::troop(int soldierId, OWNER owner) {
    // The key asks only whether the owner is the enemy, so an ally and the player share one entry
    // for the same soldier. It is filled once, when new; a series without pictures stays empty and
    // is not looked for again while the entry lives.
    const auto [place, isNew] = troops_.try_emplace({soldierId, owner == OWNER_ENEMY});
    if (isNew)
        forEachRun([&, &troop = place->second](SoldierAnimDir dir, int state) {
            troop[dir][state] = QXAnim::frames(Config::getAnimPath(soldierId, state, dir),
                                               Config::getAnimFileNamePrifix(soldierId, state, dir, owner),
                                               Config::getFrameNum(soldierId, state));
        });
    return place->second;
}

const QXAnim::Frames& QXAnimCache::getdirAnims(SoldierAnimDir dir, SoldierAnimState state, int soldierId,
                                               OWNER owner) {
    // Soldiers that forEachTroop passes over, such as an ally's, are loaded here on first use,
    // within the running battle.
    return troop(soldierId, owner)[dir][state];
}

engine::Action* QXAnimCache::run(int effect) {
    if (!effects_[effect]) loadEffect(effect);
    // A copy for each caller, since an action keeps its own progress and several figures may show
    // the same effect at once.
    return effects_[effect]->copy();
}
