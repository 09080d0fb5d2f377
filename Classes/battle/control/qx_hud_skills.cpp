// The player's skills: chosen by a tap, or dragged onto the field.

#include "Classes/UI/components/screen_parts.h"
#include "Classes/battle/control/qx_hud.h"
#include "Classes/battle/control/qx_skill_button.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/store_colours.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/fault.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/log.h"

using namespace engine;

namespace {

constexpr float apart = 103, firstAt = 67, overBottom = 56;
constexpr Vec2 skillAboveFinger = {0, 40};

// Number 0 stands at 67, number 2 at 67 + 206 = 273.
Vec2 placeOf(int number) {
    const auto bottom = static_cast<float>(GameGlobal::instance()->getScreenFixBottomHeight(false));
    return {firstAt + apart * static_cast<float>(number), bottom + overBottom};
}

}  // namespace

void QXHUD::addSkills() {
    skillPanel_ = addPicture(this, {"ui/hud/ui_skilltip.png", {}});
    const Size panel = skillPanel_->contentSize(), window = director().windowSize();
    skillPanel_->setPosition({window.width - panel.width / 2 - 8, placeOf(0).y - 8});
    skillPanel_->setVisible(false);
    skillText_ = addText(skillPanel_, {}, {panel.width / 2, 56}, {17, manaColour, panel.width - 36});
    skillHint_ = addText(skillPanel_, gameText("SKILL_RELEASE"), {panel.width / 2, 20}, {17, foodColour});
    QXPlayer& player = GameGlobal::instance()->players[OWNER_PLAYER];
    for (int slot = 0; slot < QXPlayer::skillSlots; ++slot) {
        SkillModel* skill = player.getGameSkill(slot);
        // Empty slots and skills without a level get no button.
        if (!skill || skill->getLevel() <= 0) continue;
        if (QXSkillButton* button = addSkillButton(*skill, slot, QXSkillButton::unlimited)) {
            // Places are counted by buttons made, not by slot, so no gap is left: skills in slots
            // 0 and 2 take places 0 and 1.
            button->setPosition(placeOf(broughtSkills_++));
            if (slot == 0) QX2GuideManager::getInstance()->setSkillButtonPos(button);
        }
        // A locked skill is merely hidden, and keeps its place in the row.
        setSkillLockState(slot, player.skillLock(slot).locked);
    }
}

QXSkillButton* QXHUD::addSkillButton(SkillModel& skill, int slot, int uses) {
    constexpr int firstTag = 100;
    if (skills_.count(slot)) {
        logf("ERROR QXHUD::addSkillButton index:%d", slot);
        REPORT_FAULT("a skill's place is taken");
        return nullptr;
    }
    QXSkillButton* button = QXSkillButton::create(skill, uses);
    button->setUIDelegate(this);
    button->on(ControlEvent::all, [this, button](Control*, ControlEvent event) {
        // Casting the last use makes skillCast remove the button while its own event is still
        // being handled; this reference keeps it alive until then.
        const Ref<QXSkillButton> hold = button;
        skillControlEvent(*button, event, finger_);
    });
    addChild(button, 0, firstTag + slot);
    skills_[slot] = button;
    // A new button starts as not valid, so it is matched with the mana at once.
    refreshSkills();
    return button;
}

void QXHUD::setSkillLockState(int slot, bool locked) {
    // Looked up with find, so that an unknown slot is ignored and leaves no null entry behind for
    // refreshSkills to trip over.
    const auto button = skills_.find(slot);
    if (button == skills_.end()) return;
    button->second->setVisible(!locked);
    button->second->setEnabled(!locked);
}

// Control events carry no position, so the last one told here is where skillControlEvent aims.
void QXHUD::nodeTouchMoved(Node*, Touch* touch) { finger_ = touch->location(); }

void QXHUD::skillControlEvent(QXSkillButton& button, ControlEvent event, Vec2 finger) {
    SkillModel* skill = button.getSkillModel();
    // Taken before the switch, because the cases below change the chosen skill.
    const bool isChosen = hands_->skill() == skill;
    idle_ = 0;
    if (battle().getGameState() != BATTLE_RUNNING || battle().isPaused()) return;
    switch (event) {
        case ControlEvent::touchDown:
            return describe(skill);
        case ControlEvent::dragExit:
        case ControlEvent::dragOutside:
            hands_->setSkill(skill);
            // The hands may end up without a skill after setSkill, so they are asked again before
            // aiming. The aim lies 40 above the finger: one at (300, 200) aims at (300, 240).
            return hands_->skill() ? hands_->aimSkill(finger + skillAboveFinger) : describe(nullptr);
        case ControlEvent::upOutside:
            // Letting go outside the button casts only the skill that was being dragged.
            return isChosen ? hands_->doSkill(finger + skillAboveFinger) : describe(nullptr);
        case ControlEvent::upInside:
            // A tap toggles: the chosen skill is put back, another one is taken.
            hands_->setSkill(isChosen ? nullptr : skill);
            // Tells of missing mana only when nothing was chosen and the button is not valid;
            // putting back a valid skill stays silent.
            if (!hands_->skill() && !button.isValid()) notice("PVE_NO_MANA");
            return skillChosen();
        case ControlEvent::cancel:
            hands_->setSkill(nullptr);
            return skillChosen();
        default:
            return;
    }
}

void QXHUD::describe(const SkillModel* skill) {
    skillPanel_->setVisible(skill);
    if (!skill) return;
    // The sample text steps in when the skill has no description of its own.
    const std::string& effect = skill->getDesc().empty() ? skill->getSampleDesc() : skill->getDesc();
    skillText_->setText(skill->getName() + ": " + effect);
}

void QXHUD::skillChosen() {
    refreshSkills();
    describe(hands_->skill());
}

void QXHUD::refreshSkills() {
    for (const auto& [slot, button] : skills_) {
        // Mana equal to the cost is enough. setValid must come before setSelect, which refuses a
        // button that is not valid.
        button->setValid(GameGlobal::instance()->players[OWNER_PLAYER].getResHave().mana >=
                         button->getSkillModel()->getMana());
        button->setSelect(hands_->skill() == button->getSkillModel());
    }
}

void QXHUD::skillCast(SkillModel& skill) {
    const auto used = std::find_if(skills_.begin(), skills_.end(), [&](const auto& entry) {
        return entry.second->getSkillModel() == &skill;
    });
    // Brought skills have unlimited uses and are never counted down.
    if (used == skills_.end() || used->second->getUseCount() == QXSkillButton::unlimited) return;
    used->second->setUseCount(used->second->getUseCount() - 1);
    if (used->second->getUseCount() > 0) return;
    used->second->removeFromParent();
    // The slot and place are not given out again, since foundSkills_ does not go down.
    skills_.erase(used);
}

// A skill that was found flies from the chest to its place.
void QXHUD::chestFinished(MapChest& chest) {
    constexpr float flight = 1.5f;
    if (!chest.skill()) return;
    // Found skills take the slots after the brought ones, with a single use each.
    QXSkillButton* button = addSkillButton(*chest.skill(), QXPlayer::skillSlots + foundSkills_, 1);
    if (!button) return;
    // The chest's position belongs to the map and the button to this layer, so it goes through
    // world coordinates.
    button->setPosition(toNode(field_->getMapNode()->toWorld(chest.getPosition())));
    // With 2 brought and none found yet, it flies to place 2, and the next goes to 3. The count
    // rises only here, so a chest without a skill or a refused button uses up no place.
    button->runAction(moveTo(flight, placeOf(broughtSkills_ + foundSkills_++)));
}
