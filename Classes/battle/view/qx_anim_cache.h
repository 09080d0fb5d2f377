#pragma once
// The moving pictures of a battle, read while it loads so that nothing is fetched during the fight. Each
// action given out is the caller's own.

#include <array>
#include <map>
#include <utility>
#include <vector>

#include "Classes/battle/view/qx_anim.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/util/singleton.h"
#include "engine/anim/animation_file.h"
#include "engine/render/loading.h"

class QXAnimCache : public Singleton<QXAnimCache> {
  public:
    void resetPVEAnim() { stage_ = 0; }
    // The pictures that the loading reads, for whoever fetches them beforehand.
    static engine::PictureList pictures();
    // Loads the next part. True with the last one.
    bool loadPVEAnim();
    void releasePVEAnim();

    // One run of a soldier. Those whom nobody expected are read when they come.
    const QXAnim::Frames& getdirAnims(SoldierAnimDir dir, SoldierAnimState state, int soldierId, OWNER owner);
    // By SQUAD_SHIQI_ANIM_TYPE and StatusIconStatus, from 1.
    engine::Action* getShiQiAnims(int badge) { return run(firstMorale + badge - 1); }
    engine::Action* getStatusIconAnims(int status) { return run(firstStatus + status - 1); }
    // Size 1: big.
    engine::Action* getFreezeAnims(int size) { return run(size == 1 ? freezeBig : freeze); }
    engine::Action* getPoisonAnim(int size) { return run(size == 1 ? poisonBig : poison); }
    engine::Action* getMoraleAnim() { return run(moraleBoost); }
    engine::Action* getAvatarAnim() { return run(avatar); }

  private:
    // In the order of their table.
    enum Effect {
        freeze,
        freezeBig,
        poison,
        poisonBig,
        moraleBoost,
        avatar,
        firstMorale,
        firstStatus = firstMorale + 4,
        effects = firstStatus + 6
    };
    static constexpr int stages = 8;
    // Frames by direction and state.
    using Troop = std::array<std::array<QXAnim::Frames, 5>, 2>;

    engine::Action* run(int effect);
    void loadSkills();
    void loadTroops();
    void loadEffect(int effect);
    const Troop& troop(int soldierId, OWNER owner);

    int stage_ = 0;
    std::vector<engine::Ref<engine::AnimationFile>> skills_;
    std::map<std::pair<int, bool>, Troop> troops_;  // by soldier and whether they wear the enemy's red
    std::array<engine::Ref<engine::Action>, effects> effects_;
};
