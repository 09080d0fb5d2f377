#pragma once
// Every number and picture of troops that a battle asks for, by side and kind. Troops of a side that has none
// get usable defaults: a missing row never stops a battle.

#include <string>

#include "Classes/model/qx_player.h"
#include "Classes/model/soldier_model.h"
#include "engine/base/geometry.h"

enum SoldierAnimState { ANIM_STAND, ANIM_GO, ANIM_ATTACK, ANIM_DIE, ANIM_MELEE };
enum SoldierAnimDir { ANIM_UP, ANIM_DOWN };
enum SoldierSwfState { SWF_IDLE, SWF_WALK, SWF_ATTACK1, SWF_ATTACK2, SWF_DIE, SWF_SUPERATTACK };

class QXSoldierDataConfig {
  public:
    enum IconColor { green = 0, red = 1, grey = 2, yellow = 3 };

    // Of one soldier in a squad of `count`, from its middle.
    static engine::Vec2 getCenterOffset(int index, int count);
    static int getCollideRadius(int type);
    static float getWeightReciprocal(int type);

    static const char* getAnimStateName(int state);
    static const char* getAnimDirName(int dir);
    static const char* getAnimSectionName(int section);

    static int getSoldierPower(int hp, int dmg) { return hp / 14 + dmg / 2; }
    static int getAIPower(int hp, int dmg) { return static_cast<int>(getSoldierPower(hp, dmg) * 3.5); }

    // By soldier id; 0 and empty texts for an unknown one.
    static int getFrameNum(int soldierId, int state);
    static int getSoldierSize(int soldierId);
    static float getDMGPercent(int soldierId);
    static float getHPPercent(int soldierId);
    static std::string getName(int soldierId);
    static std::string getIconName(int soldierId);
    static std::string getAnimFileNamePrifix(int soldierId, int state, int dir, OWNER owner);
    static std::string getAnimPath(int soldierId, int state, int dir);
    static std::string getAnimFrame(int soldierId, int state, int dir, OWNER owner, int frame);

    // By the side's soldiers of a type.
    static float getMeleePenalty(int type, const QXPlayer& side);
    static int getMorale(int type, const QXPlayer& side);
    static bool isMoraleEffect(int type, const QXPlayer& side);
    static int getSight(int type, const QXPlayer& side);
    static int getRange(int type, const QXPlayer& side);
    static int getFood(int type, const QXPlayer& side);
    static int getCapacity(int type, const QXPlayer& side);
    static int getUnitsNum(int type, const QXPlayer& side);

    // The same led by a general, who may be null.
    static float getMovSpd(int type, const QXPlayer& side, const CardModel* leader);
    static float getAtkSpd(int type, const QXPlayer& side, const CardModel* leader);
    static float getDMG(int type, const QXPlayer& side, const CardModel* leader);
    static float getHP(int type, const QXPlayer& side, const CardModel* leader);
    static int getSquadPower(int type, const QXPlayer& side, const CardModel* leader);

    // Full paths of the square, the recruiting and the round icon.
    static std::string getSIconFile(int soldierId);
    static std::string getRIconFile(int type, const QXPlayer& side, IconColor color);
    static std::string getCIconFile(int type, const QXPlayer& side, IconColor color);
    static std::string getCIconFile(int soldierId, IconColor color);
};
