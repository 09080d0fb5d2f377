/*
 * Sets up one general of a replayed fight from the record and runs his picture. Strength, size and
 * card are brought into usable ranges first, and the place follows from his number in the side.
 * Afterwards the picture decides when a new section may start and when his spotlight ends, which
 * he takes from and gives back to the fight.
 */
#include "Classes/battle/replay/qx_pvp_entity.h"

#include <algorithm>

#include "Classes/battle/replay/fight_replay.h"
#include "Classes/config/qx_res_mgr.h"

namespace {

// Records come from outside: what is out of all proportion, or no number at all, still gives a fight.
int strengthened(int value, float factor) {
    constexpr float most = 1e9f;
    const float result = static_cast<float>(value) * factor;
    // Written so that a result that is no number fails the comparison and gives 0. Larger ones
    // stop at 1e9, which an int can hold.
    return result > 0 ? static_cast<int>(std::min(result, most)) : 0;
}

float usableZoom(const General& general) {
    constexpr float least = 0.2f, most = 3;
    const float zoom = general.has_zoom() ? general.zoom() : 1;
    return zoom >= least && zoom <= most ? zoom : 1;
}

engine::Ref<CardModel> cardOf(const General& general) {
    constexpr int known = 1;
    auto card = engine::Ref<CardModel>::adopt(new CardModel());
    card->forUIInit(general.model());
    // A model without a picture of its own falls back to card 1; the values from the record are
    // set after that.
    if (card->getCardResId() == 0) card->forUIInit(known);
    if (general.has_rebirth()) card->setReBirthCount(general.rebirth());
    if (general.has_star()) card->setStarLevel(general.star());
    if (general.has_level()) card->setCardLevel(general.level());
    card->setDmg(general.dmg());
    card->setMaxHP(general.hp());
    return card;
}

// While it is not on the device, the group is sent for.
std::string figureOf(const CardModel& card) {
    const int id = card.getCardAnimID();
    return id > 0 ? QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(id)) : std::string();
}

// Columns of five, filled from the front. Place 7 of 12 is column 1, row 2: x is 280 - 65 = 215
// and y is 455 - 170 = 285. A defender stands mirrored at 809.
Vec2 placeOf(PVPOWNER owner, int place, int count) {
    constexpr float inFront = 215, inFrontOfMany = 280, betweenColumns = 65, top = 455, betweenRows = 85;
    const float front = count <= FightReplay::rows ? inFront : inFrontOfMany;
    const float x = front - betweenColumns * static_cast<float>(place / FightReplay::rows);
    const float y = top - betweenRows * static_cast<float>(place % FightReplay::rows);
    return {owner == PVP_ATTACKER ? x : FightReplay::field.width - x, y};
}

}  // namespace

// Rolls one die for the speed, 80 to 116 in steps of 4, so creating a general moves the shared
// dice on.
QXPVPEntity::QXPVPEntity(FightReplay& fight, const General& general, PVPOWNER owner, Place place,
                         float strength)
    : QXStateMachine(*this, theState<QXPVPEntityStateWait>()),
      fight_(fight),
      side_(owner),
      place_(place.number),
      card_(cardOf(general)),
      zoom_(usableZoom(general)),
      figure_(figureOf(*card_)),
      maxSpeed_(static_cast<float>(FightReplay::rand() % 10) * 80 / 20 + 80),
      facesLeft_(owner == PVP_DEFENDER) {
    setPosition(placeOf(owner, place.number, place.count));
    setHP(strengthened(general.hp(), strength));
    setHPMax(getHP());
    setDMG(strengthened(general.dmg(), strength));
    const engine::AnimationFile* file = readFigure(figure_);
    for (int section = SWF_IDLE; section <= SWF_SUPERATTACK; ++section)
        pictureLengths_[section] = lengthOf(file, QXSoldierDataConfig::getAnimSectionName(section));
    picture_.play(SWF_IDLE, pictureLengths_[SWF_IDLE]);
}

void QXPVPEntity::setAvatar(float part) {
    // Taken before the doubling: with 1000 points and a part of 0.2 the floor is 200, while the
    // points become 2000.
    hpFloor_ = static_cast<int>(static_cast<float>(getHP()) * part);
    setHP(getHP() * 2);
    setHPMax(getHPMax() * 2);
    setSuperKillNum(getSuperKillNum() + 1);
}

void QXPVPEntity::movePicture(float seconds) {
    const bool before = picture_.ended();
    picture_.advance(seconds);
    // Acts at the moment the section ends, not on the updates after it.
    if (picture_.ended() && !before) closeCG();
}

// What plays goes on, unless it is a rest or the change is forced.
void QXPVPEntity::PlayAnim(SoldierSwfState section, bool force) {
    const bool leavesRest = section != SWF_IDLE && picture_.section() == SWF_IDLE;
    if (!force && !leavesRest && !picture_.ended()) return;
    // The wish to turn waits for the next section, so nobody turns round in the middle of a blow.
    if (picture_.play(section, pictureLengths_[section])) facesLeft_ = wantsLeft_;
}

void QXPVPEntity::showCG() {
    // Gives back a spotlight still held, so that a general counts once at most in the fight's
    // number.
    closeCG();
    spotlight_ = true;
    fight_.showSuperAttackCG();
}

void QXPVPEntity::closeCG() {
    // The mark is cleared while it is read, so closing twice lowers the fight's count once.
    if (std::exchange(spotlight_, false)) fight_.closeSuperAttackCG();
}
