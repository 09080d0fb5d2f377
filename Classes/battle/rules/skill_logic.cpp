/*
 * Runs one cast of a skill for as long as it lasts in the battle. create builds it from the
 * skill's table row, and the constructor asks the script for its duration and timers. onUpdate
 * then waits for the opening picture to pass, runs Init once, and from the next update on lets
 * work call the script's TimeOut functions until keepTime_ is over. The script finds its cast in
 * the table's instance field, which runScript sets before a call and clears after it.
 */
#include "Classes/battle/rules/skill_logic.h"

#include <limits>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/great_skills.h"
#include "Classes/battle/rules/skill_library.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/script/script_engine.h"
#include "engine/script/script_limits.h"

namespace {

// A skill's text runs as soon as anyone has the skill, mostly long before a battle.
[[maybe_unused]] const bool libraryIsKnown = (QXGameScript::skillLibrary = skillLibrary) != nullptr;

}  // namespace

engine::Ref<SkillLogic> SkillLogic::create(Battle& battle, int skillId, int level, Vec2 point, OWNER caster) {
    // Skill ids count from 1, rows from 0.
    const Json::Value& row = tableRow(JsonConfig::instance()->readJsonConfig("skill", true), skillId - 1);
    if (row.isNull()) return {};
    const std::string table = QXGameScript::tableOf(skillId);
    // Read before the new cast is made. instance holds an object only while runScript is in a
    // call, so it tells below whether the skill is being cast from its own script.
    const engine::ScriptValue running = engine::scripts().find(table + ".instance"),
                              itsModel = engine::scripts().find(table + ".model");
    const auto model = engine::Ref<SkillModel>::adopt(new SkillModel(row));
    model->setLevel(level, false);
    const engine::Ref<SkillLogic> skill = makeSkill(battle, model, point, caster);
    if (running.object()) {
        // It casts itself, and goes on as it was.
        engine::scripts().set(table + ".instance", running);
        engine::scripts().set(table + ".model", itsModel);
    }
    return skill;
}

SkillLogic::SkillLogic(Battle& battle, SkillModel* model, Vec2 point, OWNER caster)
    : battle_(&battle),
      model_(model),
      centre_(point),
      caster_(caster),
      file_(QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(model->getResIDAnim()))) {
    if (const engine::AnimationFile* figure = readFigure(file_)) {
        halfWidth_ = figure->size.width / 2;
        halfHeight_ = figure->size.height / 2;
        opening_ = std::max(lengthOf(figure, "start"), 0.0f);
    }
    const std::string table = QXGameScript::tableOf(model->getID());
    keepTime_ = static_cast<float>(
        engine::scripts().call(table + ".KeepTime", {engine::ScriptGlobal{table}})->number());
    timers_ = QXGameScript::readTimers(table);
}

bool SkillLogic::inEllipse(Vec2 point) const {
    const float a = halfWidth_ * halfWidth_, b = halfHeight_ * halfHeight_;
    const Vec2 from = point - centre_;
    // The ellipse's equation multiplied out, so nothing is divided. With halves 100 and 50, the
    // point (60, 40) gives 9000000 + 16000000, just a * b, and is still inside.
    return b * from.x * from.x + a * from.y * from.y <= a * b;
}

int SkillLogic::markSquads(OWNER owner) {
    int count = 0;
    for (const auto& squad : battle().squads()) {
        const bool reached = squad->standsFor(owner) && inEllipse(squad->getGamePosition());
        // Written for every squad, reached or not, so marks of an earlier call do not survive.
        squad->setMark(reached);
        count += reached;
    }
    return count;
}

// Two casts may run at once, each at its own level: the script sees the one that calls it.
bool SkillLogic::runScript(const std::string& function) {
    const std::string table = QXGameScript::tableOf(model_->getID());
    if (!engine::scripts().isFunction(table + "." + function)) return false;
    engine::scripts().set(table + ".model", model_.get());
    engine::scripts().set(table + ".instance", this);
    engine::scripts().call(table + "." + function, {engine::ScriptGlobal{table}}, 0);
    const bool overran = engine::scriptOverran();
    engine::scripts().set(table + ".instance", {});
    return !overran;
}

void SkillLogic::onInit() {
    battle().events().skillBegins(*this);
    runScript("Init");
}

void SkillLogic::onUpdate(float seconds) {
    if (!started_) {
        // elapsed_ stands still during the opening, so keepTime_ counts from after Init.
        opening_ -= Battle::tick;
        if (opening_ > 0) return;
        started_ = true;
        onInit();
        return;
    }
    elapsed_ += seconds;
    if (elapsed_ >= keepTime_) {
        battle().events().skillEnds(*this);
        finish();
    } else {
        work(seconds);
    }
}

void SkillLogic::work(float seconds) {
    for (size_t i = 0; i < timers_.size(); ++i) {
        QXGameScript::Timer& timer = timers_[i];
        timer.elapsed += seconds;
        // The period must be passed, not just met, and the excess is dropped: with period 1 and
        // steps of 0.25 it fires at every fifth step.
        if (timer.elapsed <= timer.period) continue;
        timer.elapsed = 0;
        // There is no such function, or it overran: with an endless period it is not called again
        // in this cast.
        if (!runScript("TimeOut" + std::to_string(i + 1)))
            timer.period = std::numeric_limits<float>::infinity();
    }
}
