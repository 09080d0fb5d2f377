#pragma once
// What can be seen and heard of a fight. The rules tell it and never ask: a battle runs the same with or
// without anyone who listens. What the rules keep by themselves (places, hit points, the section that a
// figure plays) is not told but read after each step.

#include <string>

#include "Classes/battle/rules/vectors.h"
#include "Classes/util/vol_type.h"

class Building;
class MapChest;
class SkillLogic;
class Soldier;
class SoldierModel;
class Squad;

enum BattleState {
    BATTLE_INIT,
    BATTLE_STARTED,
    BATTLE_INTRO,    // until the conditions of victory have been read
    BATTLE_OPENING,  // until the opening has been seen
    BATTLE_RUNNING,
    BATTLE_OVER,  // decided, three seconds before the result
    BATTLE_WON,
    BATTLE_LOST,
    BATTLE_REPORTED
};

enum class Missile { arrow, lightBall, stone };
enum class UnitEffect { morale, avatar };

// A number that flies up from whoever was struck.
struct HurtNumber {
    int shown;
    int jitter;   // -15 to 14 pixels aside
    float aside;  // away from the attacker; 0: none
};

class BattleEvents {
  public:
    virtual ~BattleEvents() = default;

    // They come and go. When told that something goes, it is still whole.
    virtual void squadCame(Squad&) {}
    virtual void squadGone(Squad&) {}
    virtual void buildingCame(Building&) {}
    virtual void buildingGone(Building&) {}
    virtual void chestCame(MapChest&) {}
    virtual void chestOpened(MapChest&) {}    // for the player
    virtual void chestFinished(MapChest&) {}  // its content is on its way to him
    virtual void chestGone(MapChest&) {}

    virtual void squadChanged(Squad&, int /*hit points, by a spell*/) {}
    virtual void unitHurt(Soldier&, const HurtNumber&) {}
    virtual void unitFell(Soldier&, int /*effect, 0 to 4; below 0: none*/) {}
    virtual void unitEffect(Soldier&, UnitEffect) {}
    virtual void missileFlies(Soldier&, Missile, Vec2 /*from*/, Vec2 /*to*/) {}
    virtual void stoneLanded(Vec2 /*at*/) {}

    virtual void skillCame(SkillLogic&) {}    // its opening is seen first
    virtual void skillBegins(SkillLogic&) {}  // to work on its area
    virtual void skillEnds(SkillLogic&) {}
    // One of many places where it works: plays the sections "bottom" and "top" of its animation there.
    virtual void skillStrikes(SkillLogic&, Vec2 /*at*/, float /*after*/) {}
    virtual void fieldShakes() {}
    virtual void somethingHappened(Vec2 /*where*/) {}  // that is worth a look

    virtual void squadSpeaks(Squad&, const std::string& /*text*/, float /*seconds*/) {}

    virtual void buildingHurt(Building&, const HurtNumber&) {}
    virtual void ownerChanged(Building&) {}  // a city: the map's colours change
    virtual void recruited(Building&) {}
    virtual void repairing(Building&, bool /*running*/) {}
    virtual void built(Building&) {}  // the construction of a camp or a well is over

    virtual void heroTalks(const std::string& /*text*/, const std::string& /*image*/, int /*side*/) {}
    virtual void heroTalkEnded() {}
    virtual void sound(VOL_TYPE, bool /*loop*/ = false) {}
    virtual void soundEnds(VOL_TYPE) {}
    virtual void voice(const std::string& /*file*/) {}
    virtual void notice(const char* /*name of the text*/) {}
    virtual void tutorial(const char* /*event*/) {}
    virtual bool isLesson() const { return false; }               // the tutorial leads the player
    virtual void newSoldiers(SoldierModel&) {}                    // troops that the player has not met before
    virtual void screenText(const std::string&, int /*line*/) {}  // for those who write stages
    virtual void timeLeft(int /*seconds*/) {}

    virtual void paused(bool) {}
    // Who shows the battle leads it through intro and opening with switchStage, and sends the report at last.
    virtual void stateChanged(BattleState) {}
};
