// What the player can do. A test plays by the same calls as a finger.

#include "Classes/battle/rules/battle.h"
#include "Classes/model/game_global.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/base/notices.h"

namespace {

QXPlayer& player() { return GameGlobal::instance()->players[OWNER_PLAYER]; }

int freeCapacity() { return player().getResRate().troops - player().getResHave().troops; }

void reportRecruit(const CardModel* general) {
    ActorPassInstanceReq* report = GameGlobal::instance()->m_pPassInstance.get();
    if (!report) return;
    report->set_armnum(report->armnum() + 1);
    if (!general || report->herodataarray_size() == 0) return;
    PVEHeroData& first = *report->mutable_herodataarray(0);
    if (first.dbid() == general->getDBId()) first.set_recruitnum(first.recruitnum() + 1);
}

}  // namespace

// By value: a city's garrison shrinks with each one who leaves.
bool Battle::order(std::vector<Squad*> squads, Vec2 to) {
    if (state_ != BATTLE_RUNNING) return false;
    bool anyone = false;
    for (Squad* squad : squads) {
        if (squad->dead() || !squad->attempMoveTo(to, true) || !squad->startMove()) continue;
        squad->setAimPoint(to, true);
        anyone = true;
    }
    return anyone;
}

int Battle::recruitCost(int soldierType) const {
    constexpr int forGeneral = 20;
    return QXSoldierDataConfig::getFood(soldierType, OWNER_PLAYER) +
           (player().getCanRecruitCard(soldierType) ? forGeneral : 0);
}

bool Battle::canRecruit(const Building& city, int soldierType) const {
    if (state_ != BATTLE_RUNNING || city.getOwner() != OWNER_PLAYER || city.outOfService() ||
        !city.canRecruit(soldierType) || player().soldierLock(soldierType).locked ||
        player().fightCards()[soldierType].cards().empty())
        return false;
    const bool needsGeneral = GameGlobal::instance()->getPVEMode() == PVE_MODE_RTPK;
    if (needsGeneral && !player().getCanRecruitCard(soldierType)) return false;
    return QXSoldierDataConfig::getCapacity(soldierType, OWNER_PLAYER) <= freeCapacity() &&
           recruitCost(soldierType) <= player().getResHave().food;
}

bool Battle::recruit(Building& city, int soldierType) {
    if (!canRecruit(city, soldierType)) return false;
    const int cost = recruitCost(soldierType);
    const engine::Ref<CardModel> general = player().getCanRecruitCard(soldierType);
    city.recruitSquad(soldierType, general, DIR_RIGHT_DOWN);
    reportRecruit(general);
    engine::notices().post("NOTIFY_PLAYER_CHANGE_HAVERES", QXRes{-cost, 0, 0});
    events_->sound(VOL_WOFANSHENCHANSHIBING);
    return true;
}

bool Battle::build(Building& plot, int type) {
    if (state_ != BATTLE_RUNNING || plot.type() != BUILD_EMPTY_LAND || plot.getOwner() != OWNER_PLAYER ||
        plot.isLocked() || (type != BUILD_CAMP && type != BUILD_WELL) || player().buildingLock(type).locked)
        return false;
    replaceBuild(plot, type, OWNER_PLAYER);
    player().updateRateData();
    events_->sound(VOL_ZHANPENBAGUATAIJIANZHAO);
    return true;
}

// A camp stays while its places are needed.
bool Battle::destroy(Building& satellite) {
    const bool isCamp = satellite.type() == BUILD_CAMP;
    if (state_ != BATTLE_RUNNING || satellite.getOwner() != OWNER_PLAYER || satellite.outOfService() ||
        (!isCamp && satellite.type() != BUILD_WELL) || (isCamp && freeCapacity() < satellite.getCapacity()))
        return false;
    replaceBuild(satellite, BUILD_EMPTY_LAND, OWNER_PLAYER);
    player().updateRateData();
    return true;
}
