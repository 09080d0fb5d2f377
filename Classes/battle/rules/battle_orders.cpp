// What the player can do. A test plays by the same calls as a finger.

#include "Classes/battle/rules/battle.h"
#include "Classes/model/skill_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"

namespace {

// Counts one more soldier squad in the record that goes out with the report. The general's own
// count goes up only if he is the first hero listed there; another general adds to armnum alone.
void recordRecruit(ActorPassInstanceReq& record, const CardModel* general) {
    record.set_armnum(record.armnum() + 1);
    if (!general || record.herodataarray_size() == 0) return;
    PVEHeroData& first = *record.mutable_herodataarray(0);
    if (first.dbid() == general->getDBId()) first.set_recruitnum(first.recruitnum() + 1);
}

}  // namespace

// By value: a city's garrison shrinks with each one who leaves.
bool Battle::order(std::vector<Squad*> squads, Vec2 to) {
    if (state_ != BATTLE_RUNNING) return false;
    bool anyone = false;
    for (Squad* squad : squads) {
        // A squad that is dead or cannot take the move is left out altogether: its preview and its
        // aim stay as they were.
        if (squad->dead() || !squad->attempMoveTo(to, true)) continue;
        // Whoever fights stays until it is over, and goes then.
        const bool goes = !squad->isFight() && squad->startMove();
        if (!goes) squad->forgetPreview();
        // A fighting squad gets its aim too, although it does not set off now; without it the
        // order would be lost when the fight ends.
        if (goes || squad->isFight()) squad->setAimPoint(to, true);
        anyone |= goes;
    }
    // True as soon as one squad sets off. Squads that only noted the aim do not count.
    return anyone;
}

bool Battle::canPayFor(const SkillModel& skill) const {
    return state_ == BATTLE_RUNNING && player().getResHave().mana >= skill.getMana();
}

bool Battle::canCastAt(const SkillModel& skill, Vec2 at) const {
    constexpr int nearby = 48;
    return skill.getIsFullScreen() || paths_.getTheNearestPathInMapNodePixel(at, nearby);
}

bool Battle::castSkill(const SkillModel& skill, Vec2 at) {
    // The order matters: doSkill acts, so it comes last, after the checks that change nothing. It
    // can still refuse, and then neither mana is taken nor a cast recorded.
    if (!canPayFor(skill) || !canCastAt(skill, at) ||
        !doSkill(skill.getID(), skill.getLevel(), OWNER_PLAYER, at))
        return false;
    player().changeHaveRes({0, -skill.getMana(), 0});
    SkillData& entry = *record().add_skillreleasearray();
    entry.set_id(skill.getID());
    entry.set_level(skill.getLevel());
    entry.set_mp(skill.getMana());
    return true;
}

int Battle::recruitCost(int soldierType) const {
    constexpr int forGeneral = 20;
    // An arm that eats 30 costs 30 without a general to lead it and 50 with one.
    return QXSoldierDataConfig::getFood(soldierType, player()) +
           (player().getCanRecruitCard(soldierType) ? forGeneral : 0);
}

Refusal Battle::whyNotRecruit(const Building& city, int soldierType) const {
    // The first test that fails gives the reason, so a locked arm is never reported as lacking
    // food. canRecruit comes before the lookups by soldierType because it also rejects a type out
    // of range.
    if (state_ != BATTLE_RUNNING || city.getOwner() != OWNER_PLAYER || city.outOfService() ||
        !city.canRecruit(soldierType) || player().soldierLock(soldierType).locked ||
        player().fightCards()[soldierType].cards().empty())
        return Refusal::locked;
    const bool needsGeneral = isMode(PVE_MODE_RTPK);
    if (needsGeneral && !player().getCanRecruitCard(soldierType)) return Refusal::noGeneral;
    if (QXSoldierDataConfig::getCapacity(soldierType, player()) > player().freeCapacity())
        return Refusal::noSupply;
    return recruitCost(soldierType) > player().getResHave().food ? Refusal::noFood : Refusal::none;
}

bool Battle::recruit(Building& city, int soldierType) {
    if (whyNotRecruit(city, soldierType) != Refusal::none) return false;
    const int cost = recruitCost(soldierType);
    // Cost and general are taken before the squad is made, since recruiting may change which card
    // comes next. The reference keeps the card for the record afterwards.
    const engine::Ref<CardModel> general = player().getCanRecruitCard(soldierType);
    city.recruitSquad(soldierType, general, DIR_RIGHT_DOWN);
    recordRecruit(record(), general);
    player().changeHaveRes({-cost, 0, 0});
    events_->sound(VOL_WOFANSHENCHANSHIBING);
    return true;
}

bool Battle::build(Building& plot, int type) {
    if (state_ != BATTLE_RUNNING || plot.type() != BUILD_EMPTY_LAND || plot.getOwner() != OWNER_PLAYER ||
        plot.isLocked() || (type != BUILD_CAMP && type != BUILD_WELL) || player().buildingLock(type).locked)
        return false;
    replaceBuild(plot, type, OWNER_PLAYER);
    events_->sound(VOL_ZHANPENBAGUATAIJIANZHAO);
    return true;
}

// A camp stays while its places are needed.
bool Battle::canDestroy(const Building& satellite) const {
    // A camp of 10 places can go with 10 free ones but not with 8; a well gives no such reason to
    // stay.
    const bool isCamp = satellite.type() == BUILD_CAMP;
    return state_ == BATTLE_RUNNING && satellite.getOwner() == OWNER_PLAYER && !satellite.outOfService() &&
           (isCamp || satellite.type() == BUILD_WELL) &&
           (!isCamp || player().freeCapacity() >= satellite.getCapacity());
}

bool Battle::destroy(Building& satellite) {
    if (!canDestroy(satellite)) return false;
    // The place becomes the player's empty land again, which is what build() asks for.
    replaceBuild(satellite, BUILD_EMPTY_LAND, OWNER_PLAYER);
    return true;
}
