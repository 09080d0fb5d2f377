/*
 * Makes one figure of a squad, fills in its stats and picture lengths, and carries it through a
 * logic step. createSoldier picks the class by type and calls setUp; until then health, damage and
 * model number are 0. In update the timed buffs run down first, and the state machine gets its
 * turn unless he is still frozen. movePictures runs on the time of the pictures instead, and it
 * moves him too while he is being knocked back.
 */
#include "Classes/battle/rules/soldier.h"

#include <cstdlib>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier_states.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/util/fault.h"

namespace {

constexpr float secondsOfFrame = 0.08f;  // in the pictures of soldiers

template <size_t Size>
void readFrames(int soldierId, std::array<float, Size>& lengths) {
    // A length of -1 stays wherever the table has no frames. Otherwise 10 frames make 0.8 seconds.
    lengths.fill(-1);
    for (int state = ANIM_STAND; state <= ANIM_MELEE; ++state)
        if (const int frames = QXSoldierDataConfig::getFrameNum(soldierId, state); frames > 0)
            lengths[state] = static_cast<float>(frames) * secondsOfFrame;
}

// Without its file a general is not seen, but fights.
template <size_t Size>
void readSections(const CardModel* card, std::array<float, Size>& lengths) {
    lengths.fill(-1);
    const int id = card ? card->getCardAnimID() : 0;
    // No card, or a card without a figure, leaves each length at -1.
    if (id < 1) return;
    const engine::AnimationFile* file =
        readFigure(QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(id)));
    // The section number is itself the index, and Soldier keeps 6 lengths, so no section may be
    // numbered above 5.
    for (int section = SWF_IDLE; section <= SWF_SUPERATTACK; ++section)
        lengths[section] = lengthOf(file, QXSoldierDataConfig::getAnimSectionName(section));
}

SoldierDir adjustDir(int type, SoldierDir dir) {
    // A general looks only to the lower left or lower right: DIR_LEFT_UP becomes DIR_LEFT_DOWN,
    // and DIR_RIGHT_UP becomes DIR_RIGHT_DOWN.
    if (type != SOLDIER_HERO) return dir;
    return dir == DIR_LEFT_UP || dir == DIR_LEFT_DOWN ? DIR_LEFT_DOWN : DIR_RIGHT_DOWN;
}

Soldier* newSoldier(int type, Squad& squad) {
    switch (type) {
        case SOLDIER_INFANTRY:
            return new Infantry(squad);
        case SOLDIER_ARCHER:
            return new Archer(squad);
        case SOLDIER_CAVALRY:
            return new Cavalry(squad);
        case SOLDIER_SIEGE:
            return new Siege(squad);
        case SOLDIER_SPECIAL:
            return new Special(squad);
        case SOLDIER_HERO:
            return new Hero(squad);
        default:
            return nullptr;
    }
}

}  // namespace

engine::Ref<Soldier> Soldier::createSoldier(int modelId, Squad& squad, int type, SoldierDir dir,
                                            const SoldierStats& stats) {
    auto soldier = engine::Ref<Soldier>::adopt(newSoldier(type, squad));
    if (soldier)
        soldier->setUp(modelId, dir, stats);
    else
        REPORT_FAULT("no such soldiers");
    return soldier;
}

// The squad is held by reference and must outlive him. He starts out standing.
Soldier::Soldier(Squad& squad, int type, float massFactor, bool canBeKnockedBack)
    : TargetNode(Kind::soldier),
      squad_(squad),
      states_(*this, theState<QXSoldierStateStand>()),
      type_(type),
      number_(squad.battle().nextUnitNumber()),
      massFactor_(massFactor),
      canBeKnockedBack_(canBeKnockedBack) {}

void Soldier::setUp(int modelId, SoldierDir dir, const SoldierStats& stats) {
    modelId_ = modelId;
    facing_ = adjustDir(type_, dir);
    if (isHero()) {
        // The fault does not end the setup: he still gets his stats below.
        if (!squad_.card() || squad_.card()->getCardAnimID() < 1) REPORT_FAULT("a general without a figure");
        findFigure();
        showsDeath_ = true;
    } else {
        readFrames(modelId, pictureLengths_);
        // 7, 8 and 9 pass, so about three soldiers in ten get the flag, while a general has it for
        // certain.
        showsDeath_ = battle().rand() % 10 > 6;
    }
    size_ = QXSoldierDataConfig::getSoldierSize(modelId);
    hp_ = hpMax_ = stats.hp;
    damage_ = stats.damage;
    setCollideRadius(stats.collideRadius);
    speed_ = stats.speed;
    attackInterval_ = stats.attackInterval;
    range_ = stats.range;
    // The penalty is in percent: 30 gives a factor of 0.7, which getDamageNum applies in melee.
    meleeFactor_ = static_cast<float>(100 - stats.meleePenalty) / 100;
}

void Soldier::findFigure() {
    // update1Second calls this again and again, so it stops here once a picture has been started.
    if (!isHero() || picture_.starts() > 0) return;
    readSections(squad_.card(), pictureLengths_);
    playPicture(SWF_IDLE);
}

Battle& Soldier::battle() const { return squad_.battle(); }

// These are the archer, javelin thrower, catapult and sage of the table. A general has model 0 and
// so counts as a close fighter.
bool Soldier::isRemote() const { return modelId_ == 5 || modelId_ == 7 || modelId_ == 13 || modelId_ == 17; }

bool Soldier::dying() const { return states_.is<QXSoldierStateDie>(); }

Soldier* Soldier::targetSoldier() const { return asSoldier(getTarget()); }

void Soldier::update(float seconds) {
    if (runBuffs(seconds)) states_.execute(seconds);
}

namespace {

// A bonus that is over leaves nothing behind.
template <class Value>
void runBuff(float seconds, float time, Value value, Value neutral, Soldier& soldier,
             void (Soldier::*setTime)(const float&), void (Soldier::*setValue)(const Value&)) {
    // With 0.5 seconds left, a step of 0.6 ends the buff: time 0, value neutral. A value set
    // without a time is likewise gone after the next step, so both must be set together.
    if (time > 0) time -= seconds;
    (soldier.*setTime)(time > 0 ? time : 0);
    (soldier.*setValue)(time > 0 ? value : neutral);
}

}  // namespace

// False while he is frozen: then nothing else of him goes on, not even the poison.
bool Soldier::runBuffs(float seconds) {
    // In the step in which he thaws he goes on at once, and the whole step counts for everything
    // below.
    if (freezeTime_ > 0) {
        freezeTime_ -= seconds;
        if (freezeTime_ > 0) return false;
        freezeTime_ = 0;
    }
    // Only the time runs here; the loss comes from update1Second. The value must go with the time,
    // because Archer::attack adds its dose to whatever value it finds.
    if (poisonTime_ > 0) {
        poisonTime_ -= seconds;
        if (poisonTime_ <= 0) {
            poisonTime_ = 0;
            setBuffValuePoison(0);
        }
    }
    // This may end a little below 0, which does no harm, as fight only asks whether it is above 0.
    if (getBuffTimeNoAttack() > 0) setBuffTimeNoAttack(getBuffTimeNoAttack() - seconds);
    runBuff(seconds, getBuffTimeSpeedTemp(), getBuffValutSpeedTemp(), 0, *this,
            &Soldier::setBuffTimeSpeedTemp, &Soldier::setBuffValutSpeedTemp);
    runBuff(seconds, getBuffTimeAttackTemp(), getBuffValueAttackTemp(), 0, *this,
            &Soldier::setBuffTimeAttackTemp, &Soldier::setBuffValueAttackTemp);
    // The neutral value is 1 here because these are factors; the two buffs above are added, so
    // theirs is 0.
    runBuff(seconds, getBuffTimeSpeedTempPercent(), getBuffValueSpeedTempPercent(), 1.0f, *this,
            &Soldier::setBuffTimeSpeedTempPercent, &Soldier::setBuffValueSpeedTempPercent);
    runBuff(seconds, getBuffTimeAttackTempPercent(), getBuffValueAttackTempPercent(), 1.0f, *this,
            &Soldier::setBuffTimeAttackTempPercent, &Soldier::setBuffValueAttackTempPercent);
    return true;
}

void Soldier::resetBuffValueAttackTempPercent(float value, float seconds) {
    // No bonus lifts a curse, or takes the place of a greater one.
    const float present = getBuffValueAttackTempPercent();
    // With 1.5 present, 1.2 is refused and the old time runs on, while another 1.5 renews the
    // time. With 0.8 present, 1.2 is refused too. A value below 1 is taken whatever is present.
    if (value >= 1 && (present < 1 || value < present)) return;
    setBuffValueAttackTempPercent(value);
    setBuffTimeAttackTempPercent(seconds);
}

void Soldier::setDir(float dx, float dy) {
    // Zero counts as right and as up, so (0, 0) gives DIR_RIGHT_UP, which adjustDir turns into
    // DIR_RIGHT_DOWN for a general.
    const SoldierDir dir =
        dx >= 0 ? (dy >= 0 ? DIR_RIGHT_UP : DIR_RIGHT_DOWN) : (dy >= 0 ? DIR_LEFT_UP : DIR_LEFT_DOWN);
    facing_ = adjustDir(type_, dir);
}

// A picture that still plays goes on, but a general who rests sets off at once.
void Soldier::showWalking(bool moved) {
    const bool rests = isHero() && picture_.section() == SWF_IDLE;
    if (!picture_.ended() && !(moved && rests)) return;
    // Generals and soldiers number their pictures differently, and playPicture looks up the length
    // by that number, so the two sets must not be mixed.
    if (isHero())
        playPicture(moved ? SWF_WALK : SWF_IDLE);
    else
        playPicture(moved ? ANIM_GO : ANIM_STAND);
}

void Soldier::playFightAnim() { playPicture(ANIM_ATTACK); }

void Soldier::movePictures(float seconds) {
    picture_.advance(seconds);
    if (shake_.left <= 0) return;
    // The step that uses up the delay does not move him yet; the push begins with the next call.
    if (shake_.delay > 0) {
        shake_.delay -= seconds;
        return;
    }
    // The last step is cut to the time left, so the whole way is the same whatever the length of
    // the steps.
    const float part = std::min(seconds, shake_.left);
    shake_.left -= part;
    setPosition(getPosition() + shake_.by * part);
}
