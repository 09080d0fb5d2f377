// How a building is damaged, falls, changes hands and is repaired.

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/building.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/net/qx_net.h"
#include "Classes/script/qx_game_script.h"

int Building::hpPercent() const {
    // The product is taken in 64 bits because hp_ * 100 leaves the range of int above 21,474,836.
    // The result is rounded down, so 1999 of 2000 gives 99.
    return getHPMax() > 0 ? static_cast<int>(int64_t{hp_} * 100 / getHPMax()) : 0;
}

bool Building::changeHP(int amount, QXLifeNode* source, bool showNumber) {
    if (amount == 0) return false;
    if (amount > 0) {
        hp_ = std::min(wholeNumber(int64_t{hp_} + amount), getHPMax());
        // A fallen or unfinished building returns to service at full hit points; a partial repair
        // leaves outOfService_ set.
        if (hp_ == getHPMax() && outOfService_) repaired();
        return false;
    }
    hp_ += amount;
    if (showNumber) {
        // The jitter changes the number shown, not the damage. With an amount of -40 and a jitter
        // of 10 the event gets 50; with -10 and -15 it gets 0 instead of -5.
        const int jitter = battle().rand() % 30 - 15;
        battle().events().buildingHurt(*this, {std::max(jitter - amount, 0), jitter, 0});
    }
    // This must precede goDead, which drives the garrison out and so leaves nobody to turn on the
    // attacker.
    if (Squad* attacker = asSquad(source); attacker && !attacker->isDying())
        for (Squad* squad : garrison_) squad->forceAddEnemyWhenIdle(*attacker);
    if (hp_ > 0) return false;
    // goDead picks its messages by the present owner, so it runs before changeOwner. Without a
    // source the building keeps its side, fallen at 0 hit points.
    goDead();
    // Whoever was driven out may have replaced it.
    if (source && !dead()) changeOwner(source->getOwner());
    return true;
}

void Building::repaired() {
    outOfService_ = false;
    if (getOwner() == OWNER_PLAYER) {
        battle().tellBeginner("PVE_REPAIR");
        battle().side(OWNER_PLAYER).updateRateData();
        battle().events().tutorial("repair_finish");
    }
    // True marks a repair; changeOwner makes the same call with false.
    battle().script().buildChangeOwner(mapId_, getOwner(), true);
}

void Building::goDead() {
    // The building is not marked dead: it stays on the field with 0 hit points until changeHP has
    // filled it again.
    hp_ = 0;
    outOfService_ = true;
    driveOut();
    clearTargetAndListeners();
    battle().events().somethingHappened(getGamePosition());
    battle().events().sound(VOL_GONGPOJUDIAN);
    const bool enemys = getOwner() == OWNER_ENEMY;
    if (enemys) battle().events().tutorial("destory_build");
    battle().tellBeginner(enemys ? "PVE_CAPTURE" : "PVE_FALL");
}

// Camps and wells are lost with their city.
void Building::replaceSatellites(OWNER owner) {
    for (auto& plot : satellites_) {
        // The slot is overwritten next, so this reference keeps the old plot alive while its
        // place, ids and lock are copied and it is taken out of the battle.
        const engine::Ref<Building> old = plot;
        plot = createBuild(battle(), owner, old->mapId_, old->belong_, BUILD_EMPTY_LAND, old->getPosition(),
                           old->getHeroBornPos());
        plot->city_ = this;
        if (old->locked_) plot->setLock(true);
        old->city_ = nullptr;
        battle().removeBuild(old);
        battle().addBuild(plot);
    }
}

namespace {

// How far new players get in the third stage.
void reportProgress(const Battle& battle, int mapId) {
    if (battle.setup().stage->pointId != 3 || ModelMgr::instance()->getChapters()->isPointPass(3)) return;
    // City 2 is reported as 8 and city 3 as 9.
    if (mapId == 2 || mapId == 3) QXNet::instance()->sendClientLogRecordReq(0, mapId + 6);
}

}  // namespace

bool Building::changeOwner(OWNER owner) {
    if (owner == getOwner()) return false;
    // Only in a duel does the third side take cities for itself. Plots go with theirs, also with a neutral
    // one.
    if (owner == OWNER_ALLY && isKey() && !battle().isMode(PVE_MODE_RTPK)) owner = OWNER_PLAYER;
    // Kept because setOwner overwrites it, and the city must still be taken from the list of its
    // former side.
    const OWNER before = getOwner();
    setOwner(owner);
    // A plot just changes its owner and perhaps its look; the lists of the sides, the rates and
    // the script are touched for cities alone.
    if (!isKey()) {
        if (type_ == BUILD_EMPTY_LAND && owner == OWNER_PLAYER && !locked_) play(LOOK_PLAY);
        return true;
    }
    replaceSatellites(owner);
    battle().side(before).removeBuild(this);
    battle().side(owner).addBuild(this);
    // The player's rates are renewed after both lists have changed, whether the player won or lost
    // the city.
    battle().side(OWNER_PLAYER).updateRateData();
    battle().events().ownerChanged(*this);
    if (owner == OWNER_PLAYER) {
        battle().events().tutorial("build_occupy");
        reportProgress(battle(), mapId_);
    }
    battle().script().buildChangeOwner(mapId_, owner, false);
    return true;
}
