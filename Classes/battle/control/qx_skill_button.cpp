/*
 * Builds a skill's button from its icon, a cancel frame, the mana cost and, for newcomers, a
 * flash. init makes the parts once; afterwards setValid and setSelect change two flags, and
 * refresh turns these into grey, frame and flash. A button that is not valid is never chosen.
 */
#include "Classes/battle/control/qx_skill_button.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "engine/anim/animation.h"

using namespace engine;

namespace {

std::string iconOf(const SkillModel& skill) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(static_cast<unsigned>(skill.getResIDIcon()),
                                                      "game_opened.png");
}

bool isNewToSkills() {
    return ModelMgr::instance()->getChapters()->getChapterOpenNum(CHAPTER_MODE_NORMAL) <= 2;
}

}  // namespace

bool QXSkillButton::init(SkillModel& skill, int uses) {
    skill_ = &skill;
    uses_ = uses;
    QXButton::init(iconOf(skill), nullptr);
    const Vec2 centre = Rect({}, contentSize()).centre();
    if (isNewToSkills()) {
        const std::string file = sharedFile(effectsGroup, "effect/shan/jnzd.sam");
        // Without the animation flash_ stays null, and refresh passes over it.
        if (Animation* flash = Animation::create(file)) {
            flash->setRepeating(true);
            flash->playSection("xing");
            flash->setPosition(centre);
            addChild(flash);
            flash_ = flash;
        }
    }
    cancel_ = addPicture(this, {"ui/hud/btn_skillcancel.png", centre});
    addPicture(cancel_, {"ui/hud/btn_skillcancel_x.png",
                         {cancel_->contentSize().width, cancel_->contentSize().height}});
    addCost();
    refresh();
    return true;
}

void QXSkillButton::addCost() {
    constexpr float size = 0.8f;
    // A skill that costs nothing shows no cost.
    if (skill_->getMana() == 0) return;
    const Vec2 at = {contentSize().width / 2, 0};
    addPicture(this, {"ui/hud/falizhi.png", at, noTag, 1});
    addPicture(this, {"ui/hud/mana.png", at - Vec2{17, 0}, noTag, 1})->setScale(size);
    if (UINumber* cost = UINumber::create("ui/hud/number.png")) {
        cost->setPadding(-4);
        cost->setAlign(NumberAlignCenter);
        cost->setNumber(skill_->getMana());
        cost->setScale(size);
        cost->setPosition(at + Vec2{13, -9});
        addChild(cost, 1);
    }
}

void QXSkillButton::setValid(bool valid) {
    if (valid == valid_) return;
    valid_ = valid;
    // Losing the mana also drops the choice; it does not return with the mana until setSelect is
    // called again.
    if (!valid) chosen_ = false;
    refresh();
}

void QXSkillButton::setSelect(bool select) {
    // Choosing a button that is not valid is dropped, not remembered.
    chosen_ = select && valid_;
    refresh();
}

void QXSkillButton::refresh() {
    // This overrides a method of the base, so it must bear being called before init has made the
    // frame.
    if (!cancel_) return;
    setGrey(getBackgroundSprite(), !valid_);
    cancel_->setVisible(chosen_);
    // The flash invites a tap, so it shows only while the skill can be paid for and is not yet
    // chosen.
    if (flash_) flash_->setVisible(valid_ && !chosen_);
}
