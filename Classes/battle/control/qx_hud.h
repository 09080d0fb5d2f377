#pragma once
// The edge of the battle: what the player has, his skills, and the buttons that steer the battle as a whole.
//   qx_hud.cpp (how it is laid out, the buttons), qx_hud_skills.cpp, qx_hud_events.cpp (what it is told)

#include <map>
#include <vector>

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/battle/control/battle_hands.h"
#include "Classes/battle/control/battle_result.h"
#include "Classes/battle/rules/battle_events.h"
#include "engine/ui/control.h"

class BuildDlg;
class QXButton;
class QXSkillButton;
namespace engine {
class Animation;
class Label;
class Sprite;
}  // namespace engine

class QXHUD : public engine::Layer,
              public BattleEvents,
              public BattleHands::Watcher,
              public QXUIEventDelegate {
  public:
    // Both go with the same scene.
    static QXHUD* create(GameLayer& field, BattleHands& hands) { return engine::make<QXHUD>(field, hands); }
    QXHUD();
    ~QXHUD() override;
    bool init(GameLayer& field, BattleHands& hands);

    // What the player has.
    void setGoldString(int current, int rate);
    void setEnergyString(int current, int rate);
    void setHumanString(int current, int capacity);
    void setHumanTwinkle();
    void setTimeString(int secondsLeft);
    void showNotice(const std::string& text);
    void setMenuEnable(bool enabled);

    // Slots 0 to 2 hold what he brought, the others what he found. Null, with a fault, for one that is taken.
    QXSkillButton* addSkillButton(SkillModel& skill, int slot, int uses);
    void setSkillLockState(int slot, bool locked);

    void onEnter() override;
    void onLeave() override;
    void update(float seconds) override;

    // Of the hands.
    void fieldTouched() override { idle_ = 0; }
    void buildingTapped(Building& building) override;
    void skillChosen() override;
    void skillCast(SkillModel& skill) override;
    void nodeTouchMoved(engine::Node* button, engine::Touch* touch) override;

    // Of the battle.
    void buildingGone(Building& building) override;
    void ownerChanged(Building& building) override { buildingGone(building); }
    void chestFinished(MapChest& chest) override;
    void notice(const char* name) override;
    void tutorial(const char* event) override;
    void newSoldiers(SoldierModel& soldier) override;
    void screenText(const std::string& text, int line) override;
    void timeLeft(int seconds) override;
    void stateChanged(BattleState state) override;

  private:
    enum Buttons { pauseTag = 1, infoTag, speedTag, helpTag, skipTag = 6, soldiersTag };

    Battle& battle() const;
    void addTexts();
    void addChart();
    void addButtons();
    void setShown(int tag, bool shown);
    void readSkipCondition();
    void showResources();
    void pressed(int tag);
    void pause();
    void askToGiveUp();
    void showGoals();
    void switchSpeed();
    void askToSkip();
    void showNewSoldiers();
    void showIntro();
    void idleFor(float seconds);
    void closeRing();

    void addSkills();
    void skillControlEvent(QXSkillButton& button, engine::ControlEvent event, Vec2 finger);
    void describe(const SkillModel* skill);
    void refreshSkills();

    engine::Ref<GameLayer> field_;  // goes last, whoever leaves the scene first
    BattleHands* hands_ = nullptr;
    BattleResult result_;
    engine::Label *food_ = nullptr, *mana_ = nullptr, *troops_ = nullptr, *time_ = nullptr;
    engine::Label *skillText_ = nullptr, *skillHint_ = nullptr;
    engine::Node *skillPanel_ = nullptr, *recruitHint_ = nullptr;
    engine::Animation* lastMinutes_ = nullptr;
    std::map<int, QXButton*> buttons_;      // by tag
    std::map<int, QXSkillButton*> skills_;  // by slot
    int broughtSkills_ = 0, foundSkills_ = 0;
    Vec2 finger_;  // that drags a skill
    engine::Ref<BuildDlg> ring_;
    std::vector<engine::Ref<SoldierModel>> newSoldiers_;
    struct {
        int vipLevel = 99;
        std::string tooLow, question;
    } skip_;
    float idle_ = 0;
    bool introduced_ = false, toldCapacity_ = false;
};
