/*
 * Gives skill scripts their effects on squads. A script's call passes through scriptFunction,
 * which reads the arguments and asks contextOf for the skill that is running; without one the call
 * does nothing. The effect then gathers the squads inside the skill's ellipse with reached,
 * narrows them down or splits the amount according to way, and changes those that are not dying.
 * The side is counted from the caster, and times come in tenths of a second.
 */
#include "Classes/battle/rules/skill_library.h"

#include "Classes/battle/rules/native_functions.h"
#include "Classes/battle/rules/skill_logic.h"

// The running skill. There is none while the script only describes itself.
template <>
SkillLogic* native::contextOf(lua_State* state) {
    // The first argument is the skill's own table. SkillLogic::runScript puts the skill into
    // instance for the length of a call and clears it afterwards, so outside of one the cast below
    // gives null.
    luaL_checktype(state, 1, LUA_TTABLE);
    lua_getfield(state, 1, "instance");
    auto* skill = dynamic_cast<SkillLogic*>(engine::ScriptValue::read(state, -1).object());
    return skill && skill->battleLasts() ? skill : nullptr;
}

namespace {

using Squads = std::vector<engine::Ref<Squad>>;

// Whom of those reached it is for; with any other number for all of them.
enum Way { WAY_SOMEONE = 2, WAY_SHARED = 3, WAY_WEAKEST = 4, WAY_FIRST = 5 };

Squads reached(SkillLogic& skill, int side) {
    Squads squads;
    if (skill.markSquads(QXPlayer::SwitchSideToOwner(skill.caster(), side)) == 0) return squads;
    for (const auto& squad : skill.battle().squads()) {
        if (!squad->getMark()) continue;
        // Held by reference in a list of its own, so that an effect which changes the battle's
        // list does not disturb the walk over this one.
        squads.push_back(squad);
        squad->setMark(false);  // it would hide the squad from its enemies
    }
    return squads;
}

template <class Amount, class Act>
void affect(const Squads& squads, Amount amount, Act act) {
    for (const auto& squad : squads)
        if (!squad->isDying()) act(*squad, amount);
}

template <class Amount, class Act>
void affect(SkillLogic& skill, int side, int way, Amount amount, Act act) {
    Squads squads = reached(skill, side);
    if (squads.empty()) return;
    const size_t count = squads.size();
    if (way == WAY_SOMEONE) squads = {squads[static_cast<size_t>(skill.battle().rand()) % count]};
    // In whole numbers the rest is lost: 100 among 3 squads is 33 each. Float amounts keep their
    // fraction.
    if (way == WAY_SHARED) amount /= static_cast<Amount>(count);
    affect(squads, amount, act);
}

template <class Amount, class Act>
void affectOrFirst(SkillLogic& skill, int side, int way, Amount amount, Act act) {
    if (way != WAY_FIRST) return affect(skill, side, way, amount, act);
    Squads squads = reached(skill, side);
    squads.resize(std::min<size_t>(squads.size(), 1));
    affect(squads, amount, act);
}

// The least part of its hit points left; everyone when nobody is wounded.
Squads weakest(const Squads& squads) {
    Squads found = squads;
    int least = 100;
    for (const auto& squad : squads) {
        const float percent =
            static_cast<float>(squad->getHp()) * 100 / static_cast<float>(std::max(squad->getHPMax(), 1));
        if (percent >= static_cast<float>(least)) continue;
        found = {squad};
        // Kept as a whole percent: 50 of 150 is 33.3 and becomes 33, so a later squad has to be
        // below 33 to take its place.
        least = static_cast<int>(percent);
    }
    return found;
}

void changeHP(Squad& squad, int amount) { squad.suffer(amount); }

void Heal(SkillLogic& skill, int side, int way, int amount) {
    // The amount is not split here: each squad found gets all of it.
    if (way == WAY_WEAKEST)
        affect(weakest(reached(skill, side)), amount, changeHP);
    else
        affect(skill, side, way, amount, changeHP);
}

void Damage(SkillLogic& skill, int side, int way, int amount) {
    affectOrFirst(skill, side, way, amount, [](Squad& squad, int part) { changeHP(squad, -part); });
}

// Each of the rest comes twice: what it adds with one sign, it takes with the other.

template <int sign>
void changeHPPercent(SkillLogic& skill, int side, int way, float percent) {
    // A share of the maximum, not of what is left: 20 percent with sign -1 is -0.2, and takes
    // about 100 from a squad with 500.
    affect(skill, side, way, sign * percent / 100, [](Squad& squad, float part) {
        changeHP(squad, wholeNumber(part * static_cast<float>(squad.getHPMax())));
    });
}

template <int sign>
void changeMorale(SkillLogic& skill, int side, int way, int amount) {
    affect(skill, side, way, sign * amount, [](Squad& squad, int part) { squad.changeMorale(part); });
}

template <int sign>
void changeMoralePercent(SkillLogic& skill, int side, int way, float percent) {
    // Relative to the morale of the moment and cut towards zero: 10 percent of 15 changes it by 1.
    affect(skill, side, way, sign * percent / 100, [](Squad& squad, float part) {
        squad.changeMorale(static_cast<int>(part * static_cast<float>(squad.morale())));
    });
}

template <int sign>
void changeAttack(SkillLogic& skill, int side, int way, int amount, float tenths) {
    affect(skill, side, way, sign * amount, [=](Squad& squad, int part) {
        int units = 0;
        // Units are counted first because the squad's part is split among them: 10 for 4 units
        // gives 2 each.
        squad.forEachUnit([&](Soldier&) { ++units; });
        squad.forEachUnit([&](Soldier& unit) {
            unit.setBuffValueAttackTemp(part / std::max(units, 1));
            unit.setBuffTimeAttackTemp(tenths / 10);
        });
    });
}

template <int sign>
void changeAttackPercent(SkillLogic& skill, int side, int way, float percent, float tenths) {
    // Becomes a factor: 20 percent is 1.2 or, with sign -1, 0.8.
    affect(skill, side, way, sign * percent / 100, [=](Squad& squad, float part) {
        squad.forEachUnit(
            [=](Soldier& unit) { unit.resetBuffValueAttackTempPercent(1 + part, tenths / 10); });
    });
}

template <int sign>
void changeSpeed(SkillLogic& skill, int side, int way, int amount, float tenths) {
    affect(skill, side, way, sign * amount, [=](Squad& squad, int part) {
        // auto lets one body serve both Soldier and Squad. Each unit and the squad itself get the
        // full part, unlike the attack above, which is split.
        const auto change = [=](auto& walker) {
            walker.setBuffValutSpeedTemp(part);
            walker.setBuffTimeSpeedTemp(tenths / 10);
        };
        squad.forEachUnit(change);
        change(squad);
    });
}

template <int sign>
void changeSpeedPercent(SkillLogic& skill, int side, int way, float percent, float tenths) {
    affect(skill, side, way, sign * percent / 100, [=](Squad& squad, float part) {
        const auto change = [=](auto& walker) {
            walker.setBuffValueSpeedTempPercent(1 + part);
            walker.setBuffTimeSpeedTempPercent(tenths / 10);
        };
        squad.forEachUnit(change);
        change(squad);
    });
}

void NoAttack(SkillLogic& skill, int side, int way, float tenths) {
    // Here the time is the amount, so WAY_SHARED splits the seconds. They are added to what is
    // left: 2 seconds and 30 tenths make 5.
    affect(skill, side, way, tenths / 10, [](Squad& squad, float seconds) {
        squad.forEachUnit(
            [=](Soldier& unit) { unit.setBuffTimeNoAttack(unit.getBuffTimeNoAttack() + seconds); });
    });
}

// Ignored keeps the place of an argument that is passed but not used: the time is the fifth of the
// script's call, after the library, side, way and that one.
void Freeze(SkillLogic& skill, int side, int way, native::Ignored, float tenths) {
    affectOrFirst(skill, side, way, tenths / 10, [](Squad& squad, float seconds) {
        squad.forEachUnit([=](Soldier& unit) { unit.setBuffTimeFreeze(unit.getBuffTimeFreeze() + seconds); });
        squad.setBuffTimeFreeze(seconds);
    });
}

}  // namespace

// Opposite effects share one template and differ in its sign alone. The null entry at the end
// tells Lua where the list stops.
const luaL_Reg skillLibrary[] = {
    {"Heal", scriptFunction<Heal>},
    {"Damage", scriptFunction<Damage>},
    {"IncreaseMoraleTemp", scriptFunction<changeMorale<1>>},
    {"ReduceMoraleTemp", scriptFunction<changeMorale<-1>>},
    {"IncreaseAttackTemp", scriptFunction<changeAttack<1>>},
    {"ReduceAttackTemp", scriptFunction<changeAttack<-1>>},
    {"IncreaseMoveSpeed", scriptFunction<changeSpeed<1>>},
    {"ReduceMoveSpeed", scriptFunction<changeSpeed<-1>>},
    {"HealPercent", scriptFunction<changeHPPercent<1>>},
    {"DamagePercent", scriptFunction<changeHPPercent<-1>>},
    {"IncreaseMoraleTempPercent", scriptFunction<changeMoralePercent<1>>},
    {"ReduceMoraleTempPercent", scriptFunction<changeMoralePercent<-1>>},
    {"IncreaseAttackTempPercent", scriptFunction<changeAttackPercent<1>>},
    {"ReduceAttackTempPercent", scriptFunction<changeAttackPercent<-1>>},
    {"IncreaseMoveSpeedPercent", scriptFunction<changeSpeedPercent<1>>},
    {"ReduceMoveSpeedPercent", scriptFunction<changeSpeedPercent<-1>>},
    {"NoAttack", scriptFunction<NoAttack>},
    {"Freeze", scriptFunction<Freeze>},
    {nullptr, nullptr},
};
