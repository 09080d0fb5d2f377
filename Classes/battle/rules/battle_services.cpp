// What scripts, buildings and squads ask of the battle.

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/skill_logic.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"

namespace {

// Seconds from one soldier's sound to the next; step() counts them down.
constexpr float quietAfterSound = 1;

// Gives the first that fits, or null. The dead stay in the lists until the sweep that ends a step,
// so they must be passed over here. The pointer is only borrowed from the list.
template <class T, class Fits>
T* findLiving(const std::vector<engine::Ref<T>>& list, Fits fits) {
    const auto found = std::find_if(list.begin(), list.end(),
                                    [&](const auto& node) { return !node->dead() && fits(*node); });
    return found == list.end() ? nullptr : found->get();
}

}  // namespace

Building* Battle::getBuilding(int id) const {
    return findLiving(buildings_, [=](const Building& city) { return city.isKey() && city.mapId() == id; });
}

Squad* Battle::getSquadByScriptID(int id) const {
    // An id of 0 or below finds nobody, even if squads carry it.
    return findLiving(squads_, [=](const Squad& squad) { return id > 0 && squad.getScriptID() == id; });
}

Squad* Battle::getPlayerHeroByModelID(int modelId) const {
    return findLiving(squads_, [=](const Squad& squad) {
        return modelId > 0 && squad.getOwner() == OWNER_PLAYER && squad.hero() &&
               squad.getCardModelID() == modelId;
    });
}

const MapLabel* Battle::getMapLabel(int type, int id) const {
    const auto found = std::find_if(labels_.begin(), labels_.end(), [=](const MapLabel& label) {
        return label.type == type && label.id == id;
    });
    // Points into labels_, so it holds only as long as that list is left alone.
    return found == labels_.end() ? nullptr : &*found;
}

void Battle::addSquad(Squad* squad) {
    squads_.emplace_back(squad);
    events_->squadCame(*squad);
}

void Battle::addBuild(Building* building) {
    buildings_.emplace_back(building);
    events_->buildingCame(*building);
}

// Only marks the building and tells of it; the sweep at the end of the step takes it off the list.
// Unlike squads and chests, which are announced by the sweep, a building is announced here.
void Battle::removeBuild(Building* building) {
    building->setRepairing(false);
    building->markDead();
    building->clearTargetAndListeners();
    events_->buildingGone(*building);
}

Building* Battle::replaceBuild(Building& old, int type, OWNER owner) {
    // The new building is made before anything is touched, so a type that does not exist leaves
    // the old one standing. hold keeps the old one alive through driveOut(), which may lead to
    // another replacement.
    const engine::Ref<Building> hold = &old,
                                built = Building::createBuild(*this, owner, old.mapId(), old.belong(), type,
                                                              old.getPosition(), old.getHeroBornPos());
    if (!built) return nullptr;
    old.driveOut();
    if (old.dead()) return nullptr;  // whoever left has replaced it
    removeBuild(&old);
    addBuild(built);
    QXPlayer& side = this->side(owner);
    side.removeBuild(&old);
    if (built->isKey()) side.addBuild(built);
    // Cities and plots point at each other, so the links are drawn anew once the exchange is done.
    createMapBuildRelation();
    player().updateRateData();
    return built;
}

void Battle::addChest(MapChest* chest) {
    chests_.emplace_back(chest);
    events_->chestCame(*chest);
}

void Battle::pushLogic(QXLogicNode* node) { logicNodes_.emplace_back(node); }

// Gives null if too many are running or the skill cannot be made; castSkill() then takes no mana.
// The result stays alive through logicNodes_, which holds a reference until the node has finished
// and is swept out.
QXLogicNode* Battle::doSkill(int skillId, int level, OWNER caster, Vec2 point) {
    constexpr size_t most = 50;  // a skill's script may cast others, and these again
    if (logicNodes_.size() >= most) return nullptr;
    const engine::Ref<SkillLogic> skill = SkillLogic::create(*this, skillId, level, point, caster);
    if (!skill) return nullptr;
    pushLogic(skill);
    events_->skillCame(*skill);
    return skill;
}

bool Battle::checkRunningSkill(int skillId) const {
    return std::any_of(logicNodes_.begin(), logicNodes_.end(), [=](const auto& node) {
        // A finished skill can still be on the list until the sweep.
        return !node->finished() && skillId > 0 && node->skillId() == skillId;
    });
}

void Battle::playSoldierVolEffect(VOL_TYPE sound) {
    // Dropped, not queued, while a voice speaks or the last sound is too fresh.
    if (voices_.speaking() || soldierSoundTime_ > 0) return;
    soldierSoundTime_ = quietAfterSound;
    events_->sound(sound);
}

void Battle::showHeroDialog(const std::string& text, const std::string& image, int side, float seconds) {
    // Ends the talk before, so listeners hear heroTalkEnded before the next heroTalks. While
    // talking_ is set, step() holds the fight and counts talkTime_ down instead.
    closeHeroDialog();
    if (state_ >= BATTLE_OVER) return;  // the result has the word
    talking_ = true;
    talkTime_ = seconds;
    events_->heroTalks(text, image, side);
}

void Battle::closeHeroDialog() {
    talkTime_ = 0;
    // The flag is cleared before the event, so closing twice, even from a listener, tells it once.
    if (std::exchange(talking_, false)) events_->heroTalkEnded();
}

void Battle::tellBeginner(const char* nameOfText) {
    constexpr int firstChapters = 3;
    // With three chapters open the notice is still shown, with four no longer.
    if (ModelMgr::instance()->getChapters()->getChapterOpenNum(CHAPTER_MODE_NORMAL) <= firstChapters)
        events_->notice(nameOfText);
}
