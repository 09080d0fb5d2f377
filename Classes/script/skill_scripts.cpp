// The scripts of skills: each fills the table "Skill" with the skill's id.

#include "Classes/script/qx_game_script.h"

#include "Classes/model/skill_model.h"
#include "engine/script/script_engine.h"

namespace {

int getLevel(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    lua_getfield(state, 1, "model");
    const auto* skill = dynamic_cast<SkillModel*>(engine::ScriptValue::read(state, -1).object());
    lua_pushinteger(state, skill ? skill->getLevel() : 0);
    return 1;
}

constexpr luaL_Reg skillFunctions[] = {{"GetLevel", getLevel}, {nullptr, nullptr}};

}  // namespace

std::string QXGameScript::tableOf(int skillId) { return "Skill" + std::to_string(skillId); }

void QXGameScript::registerSkill(SkillModel* skill) {
    const std::string table = tableOf(skill->getID());
    engine::scripts().addLibrary(table, skillFunctions);
    if (skillLibrary) engine::scripts().addLibrary(table, skillLibrary);
    engine::scripts().set(table + ".model", skill);
    engine::scripts().set(table + ".instance", {});
    engine::scripts().runText(skill->getLuaString(), table);
}

std::string QXGameScript::getSkillDescript(SkillModel* skill) {
    const std::string table = tableOf(skill->getID());
    // Both sides of a battle may have this skill, each at its own level.
    engine::scripts().set(table + ".model", skill);
    return engine::scripts().call(table + ".Description", {engine::ScriptGlobal{table}})->text();
}
