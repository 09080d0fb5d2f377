/*
 * Builds a squad from its data, keeps its morale, speech and ownership, and runs its share of each
 * battle step. createSquad places it first, then musters soldiers and general round that place,
 * and hands it to the battle. In each step logic lets the squad's state act before its figures do;
 * their positions follow in a separate call. The general's card is held from mustering until his
 * death or the squad's end, and speech depends on it.
 */
#include "Classes/battle/rules/squad.h"

#include <algorithm>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/squad_states.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/ActorCommonPart.pb.h"

using Config = QXSoldierDataConfig;

namespace {

constexpr int idleTalkStart = 20;  // seconds, drawn below it

// The player is shown each kind of soldiers when he first meets it.
void introduceSoldiers(Battle& battle, int type, int soldierId) {
    // Types from soldierSeries upwards, generals among them, are not introduced.
    if (type >= soldierSeries) return;
    SoldierModel* soldier = ModelMgr::instance()->getSoldierModelMgr()->getSoldierModel(type, soldierId);
    if (soldier && !soldier->getHasShow()) battle.events().newSoldiers(*soldier);
}

// Where the report tells of the squad; null when it has enough of them.
PVEEntityData* newEntry(ActorPassInstanceReq& record, const SquadData& data) {
    constexpr int mostEntries = 5;
    if (!data.recorded) return nullptr;
    if (data.owner == OWNER_ENEMY && record.aidata_size() < mostEntries) return record.add_aidata();
    // A player's general without soldiers gets no entry. Each side has its own limit of five.
    const bool players = data.owner == OWNER_PLAYER && data.type < SOLDIER_HERO;
    return players && record.playerdata_size() < mostEntries ? record.add_playerdata() : nullptr;
}

}  // namespace

Squad* Squad::createSquad(Battle& battle, const SquadData& data, Vec2 position, SoldierDir dir) {
    auto squad = engine::Ref<Squad>::adopt(new Squad(battle, data));
    // Must come before muster, which sets every figure relative to this position.
    squad->placeAt(position);
    squad->aimPoint_ = position;
    if (data.owner != OWNER_ALLY) introduceSoldiers(battle, data.type, squad->soldierId_);
    squad->muster(data, dir);
    battle.addSquad(squad);
    // Spoken after mustering, since without a card nothing is said.
    squad->speak(SPEAK_BORN, 0);
    return squad;
}

Squad::Squad(Battle& battle, const SquadData& data)
    : QXLifeNode(battle, Kind::squad, data.owner),
      type_(data.type),
      states_(*this, theState<QXSquadStateStand>()),
      capacity_(data.capacity),
      idleTime_(static_cast<float>(battle.rand() % idleTalkStart)),
      range_(data.range),
      attackInterval_(data.attackInterval),
      engagementInterval_(data.attackInterval),
      speed_(static_cast<float>(data.moveSpeed)) {
    constexpr int seesFurther = 40, radius = 20;
    // Squads see 40 further than their data says.
    sight_ = data.sight + seesFurther;
    setCollideRadius(radius);
    // An ally has no side to ask here and keeps the default id of 1.
    if (data.owner != OWNER_ALLY) soldierId_ = battle.side(data.owner).getSoldierID(data.type);
    // Two named draws fix which number goes where: the first gives a height of 87 to 102, the
    // second a sideways shift of -8 to 7.
    const int first = battle.rand(), second = battle.rand();
    iconOffset_ = {static_cast<float>(second % 16 - 8), static_cast<float>(first % 16 + 87)};
}

// Frees the card for recruiting if the general is still alive when the squad goes.
Squad::~Squad() { releaseCard(); }

void Squad::muster(const SquadData& data, SoldierDir dir) {
    PVEEntityData* entry = newEntry(battle().record(), data);
    // Soldiers come before the general, whose place depends on whether there are any, and the
    // maximum health is counted after both.
    addSoldiers(data, dir, entry);
    if (data.card) addHero(data, dir, entry);
    calculateHpMax();
    // Set before setMorale, which limits the value to 0 to 100 only for squads that have morale.
    hasMorale_ = data.hasMorale;
    setMorale(data.morale);
    if (getOwner() == OWNER_PLAYER) battle().side(OWNER_PLAYER).changeHaveRes({0, 0, capacity_});
    resetVelocity();
}

void Squad::addSoldiers(const SquadData& data, SoldierDir dir, PVEEntityData* entry) {
    // Fractions are cut off after the factor: a damage of 15 times 1.25 gives 18.
    const SoldierStats stats = {static_cast<int>(static_cast<float>(data.damage) * data.attackFactor),
                                static_cast<int>(static_cast<float>(data.hp) * data.hpFactor),
                                data.range,
                                data.moveSpeed,
                                data.collideRadius,
                                data.attackInterval,
                                static_cast<int>(data.meleePenalty)};
    // Counts down, so place 0 ends up last in the list, and findTarget, which starts from the
    // back, weighs it first.
    for (int place = data.units - 1; place >= 0; --place) {
        engine::Ref<Soldier> soldier = Soldier::createSoldier(soldierId_, *this, type_, dir, stats);
        if (!soldier) return;
        const Vec2 offset = Config::getCenterOffset(place, data.units);
        soldier->setFormation(offset);
        // Laid out unturned; followSquad later brings him to the same offset turned by the squad's
        // heading.
        soldier->setPosition(getPosition() + offset);
        soldiers_.push_back(soldier);
    }
    if (!entry) return;
    entry->set_soldierid(soldierId_);
    entry->set_soldiernum(data.units);
    entry->set_soldieratk(stats.damage);
    entry->set_soldierhp(stats.hp);
    // The report holds whole tenths of a second: an interval of 1.5 becomes 15.
    entry->set_soldieratkspd(static_cast<int>(data.attackInterval * 10));
    entry->set_owner(data.owner);
    entry->set_armindex(data.type);
}

void Squad::addHero(const SquadData& data, SoldierDir dir, PVEEntityData* entry) {
    card_ = data.card;
    // Blocks recruiting while the card is in the field; releaseCard lifts it.
    card_->setCanRecruit(false);
    setCardModelID(card_->getModelId());
    const int radius = Config::getCollideRadius(SOLDIER_HERO);
    // The radius also serves as his range, so he has to come close to strike.
    const SoldierStats stats = {
        static_cast<int>(static_cast<float>(card_->getDmg()) * data.attackFactor),
        static_cast<int>(static_cast<float>(card_->getMaxHP()) * data.hpFactor),
        radius,
        data.moveSpeed,
        radius,
        Config::getAtkSpd(SOLDIER_HERO, battle().side(data.owner), card_),
        static_cast<int>(Config::getMeleePenalty(SOLDIER_HERO, battle().side(data.owner)))};
    hero_ = Soldier::createSoldier(0, *this, SOLDIER_HERO, dir, stats);
    Vec2 offset;
    // Alone he stands at the squad's centre. With soldiers he stands 25 to 32 ahead of it and 5 to
    // 10 to the side.
    if (!soldiers_.empty()) {
        offset.x = static_cast<float>(25 + battle().rand() % 8);
        offset.y = static_cast<float>(5 + battle().rand() % 6);
    }
    hero_->setFormation(offset);
    hero_->setPosition(getPosition() + offset);
    if (!entry) return;
    entry->set_heroid(card_->getDBId());
    entry->set_heroatk(stats.damage);
    entry->set_herohp(stats.hp);
    entry->set_heroatkspd(static_cast<int>(stats.attackInterval * 10));
}

// May be called again without harm: after the general's death the card is already null when the
// squad is destroyed.
void Squad::releaseCard() {
    if (card_) card_->setCanRecruit(true);
    card_ = nullptr;
}

void Squad::forgetHero() { hero_ = nullptr; }

// A squad without any figures counts as dead.
bool Squad::isDead() const {
    bool alive = false;
    forEachUnit([&](const Soldier& soldier) { alive |= !soldier.dying(); });
    return !alive;
}

bool Squad::isDying() const { return states_.is<QXSquadStateDie>(); }
bool Squad::isFight() const { return states_.is<QXSquadStateFight>(); }
bool Squad::isMoving() const { return states_.is<QXSquadStateMove>(); }
bool Squad::isInCity() const { return states_.is<QXSquadStateCity>(); }

bool Squad::isEnemy(OWNER owner) const {
    if (owner == getOwner()) return false;
    // Between the player and an ally this is false, except in the mode where everyone of another
    // owner is an enemy.
    return battle().isMode(PVE_MODE_RTPK) || owner == OWNER_ENEMY || getOwner() == OWNER_ENEMY;
}

bool Squad::standsFor(OWNER owner) const { return getOwner() == owner && !dead() && !isDying(); }

void Squad::setOwner(OWNER owner) {
    if (type_ != SOLDIER_HERO || owner == getOwner()) return;
    // Done under the old owner, so he no longer stands in the city when the side changes.
    if (isInCity()) states_.ChangeState(theState<QXSquadStateStand>());
    QXLifeNode::setOwner(owner);
    leaveFight();  // neither his old enemies nor his old comrades are what they were
}

void Squad::setBattleFlag(bool fights) {
    battleFlag_ = fights;
    if (!fights) leaveFight();
}

void Squad::leaveFight() {
    // Drops the squad's own ties; the figures hold theirs separately and need the same.
    clearTargetAndListeners();
    forEachUnit([](Soldier& soldier) { soldier.clearTargetAndListeners(); });
}

void Squad::cityEnter(Building& building) {
    // Set first, so the building is already known when the city state is entered.
    garrison_ = &building;
    states_.ChangeState(theState<QXSquadStateCity>());
}

void Squad::logic(float seconds) {
    if (dead()) return;
    runBuffs(seconds);
    // Marks the enemies in sight as unknown, so that last step's list is not taken for this one's.
    inSightKnown_ = false;
    if (secondPassed(seconds)) {
        if (isFight()) runAuras();
        forEachUnit([](Soldier& soldier) { soldier.update1Second(); });
    }
    // The squad moves and chooses first; its figures then follow the heading and target of this
    // very step.
    states_.execute(seconds);
    for (const auto& soldier : soldiers_) soldier->update(seconds);
    // His end takes him out of the squad.
    if (const engine::Ref<Soldier> hero = hero_) hero->update(seconds);
    // Reads and clears the flag in one go, for every owner. At 40 percent both messages are sent.
    if (std::exchange(hpChanged_, false) && getOwner() == OWNER_PLAYER) {
        if (hpPercent() < 80) battle().events().tutorial("need_heal_80");
        if (hpPercent() < 50) battle().events().tutorial("need_heal_50");
    }
}

void Squad::update_soldier_position() {
    forEachUnit([](Soldier& soldier) { soldier.updatePosition(); });
}

void Squad::movePictures(float seconds) {
    forEachUnit([=](Soldier& soldier) { soldier.movePictures(seconds); });
    // A badge without a time stays, as setMorale leaves it; one from setAnimState disappears after
    // its two seconds.
    if (badgeTime_ <= 0) return;
    badgeTime_ -= seconds;
    if (badgeTime_ <= 0) badge_ = MORALE_NONE;
}

void Squad::setMorale(int morale) {
    morale_ = morale;
    if (!hasMorale_) return;
    // A loss of 5 from a morale of 3 ends at 0 and shows the broken badge, not at -2.
    morale_ = std::clamp(morale, 0, 100);
    badge_ = morale_ == 0 ? MORALE_BROKEN : morale_ == 100 ? MORALE_FULL : MORALE_NONE;
    badgeTime_ = 0;
}

void Squad::setAnimState(SQUAD_SHIQI_ANIM_TYPE badge) {
    constexpr float shown = 2;
    if (!hasMorale_) return;
    badge_ = badge;
    badgeTime_ = shown;
}

void Squad::recoverMorale(float seconds) {
    constexpr float untilRecovered = 2;
    if (!hasMorale_) return;
    moraleTime_ += seconds;
    // The steps add up to two seconds, then morale jumps back to the configured value at once, be
    // it higher or lower.
    if (moraleTime_ < untilRecovered) return;
    moraleTime_ = 0;
    setMorale(Config::getMorale(type_, battle().side(getOwner())));
}

void Squad::speak(const std::string& text, float seconds) {
    // Any speech restarts the wait at 0 to 19 seconds, so squads do not all grow bored together.
    idleTime_ = static_cast<float>(battle().rand() % idleTalkStart);
    battle().events().squadSpeaks(*this, text, seconds);
}

void Squad::speak(HERO_SPEAK kind, float seconds) {
    constexpr float untilBored = 60, shown = 2;
    if (!card_) return;
    if (kind == SPEAK_IDLE) {
        idleTime_ += seconds;
        // Idle talk comes after 41 to 60 more seconds, depending on the start drawn. Other kinds
        // of speech skip the wait.
        if (idleTime_ <= untilBored) return;
    }
    const auto& lines = card_->getLines();
    // Goes through the other speak, which restarts the idle time. A missing or empty line leaves
    // that time running.
    if (lines && !lines->texts[kind].empty()) speak(lines->texts[kind], shown);
}

void Squad::playFightAnimSfx() {
    if (hero_ && hero_->hp() > 0) hero_->playFightAnim();
}
