#pragma once
// A skill at work: for a time, on everyone within an ellipse. Its own script says what it does, at its start
// and whenever one of its timers runs out.

#include "Classes/battle/rules/logic_node.h"
#include "Classes/battle/rules/section_clock.h"
#include "Classes/battle/rules/vectors.h"
#include "Classes/model/skill_model.h"
#include "Classes/script/qx_game_script.h"

class Battle;

class SkillLogic : public QXLogicNode {
  public:
    // Null when there is no such skill. The caller pushes it into the battle.
    static engine::Ref<SkillLogic> create(Battle& battle, int skillId, int level, Vec2 point, OWNER caster);
    SkillLogic(Battle& battle, SkillModel* model, Vec2 point, OWNER caster);

    bool inEllipse(Vec2 point) const;
    // Marks those of that side whom it reaches, and no others. Answers how many they are.
    int markSquads(OWNER owner);

    Battle& battle() const { return *battle_.get(); }
    // Scripts may keep a skill for longer.
    bool battleLasts() const { return bool{battle_}; }
    SkillModel& model() const { return *model_; }
    int skillId() const override { return model_->getID(); }
    OWNER caster() const { return caster_; }
    Vec2 centre() const { return centre_; }
    // Its animation: "start" fills the window, "bottom" and "top" show where it works. May be empty.
    const std::string& file() const { return file_; }

  protected:
    // When its opening has been seen.
    virtual void onInit();
    // From then on, for its time.
    virtual void work(float seconds);
    void setKeepTime(float seconds) { keepTime_ = seconds; }
    bool hasSection(const char* name) const { return lengthOf(readFigure(file_), name) >= 0; }
    // False when there is no such function or it took too much: it is not to be called again.
    bool runScript(const std::string& function);

  private:
    void onUpdate(float seconds) final;

    engine::Weak<Battle> battle_;
    engine::Ref<SkillModel> model_;
    Vec2 centre_;
    OWNER caster_;
    std::string file_;
    float halfWidth_ = 112, halfHeight_ = 66, opening_ = 0, keepTime_ = 0, elapsed_ = 0;
    bool started_ = false;
    std::vector<QXGameScript::Timer> timers_;
};
