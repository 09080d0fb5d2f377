/*
 * Draws one skill as a tappable picture and works out where a skill stands in the tree. An icon
 * made for the tree also gets a level frame, a level text and a badge, which refresh() sets from
 * the model. The model is read only then, so a change of level shows after the next refresh().
 */
#include "Classes/UI/skill/skill_icon.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/skill_model.h"

bool QXSkillIcon::init(SkillModel* skill, QXUIEventDelegate* owner, int slot) {
    constexpr engine::Vec2 levelAt{66, 8}, badgeAt{14, 74};
    skill_ = skill;
    slot_ = slot;
    const std::string picture = QXResMgr::instance()->getLuaOrCppGroupPath(
        static_cast<unsigned>(skill->getResIDIcon()), "opened.png");
    TouchIcon::init(picture, [](QXTouchAbleSprite*) {});
    setUIDelegate(owner);
    // An icon for a battle place ends here with levelFrame_, level_ and badge_ still null, so
    // refresh() is only for icons in the tree.
    if (slot != inTree) return true;
    levelFrame_ = addPicture(this, {"ui/skill/kuang01.png", levelAt, engine::Node::noTag, 1});
    level_ =
        addText(levelFrame_, "", engine::Rect({}, levelFrame_->contentSize()).centre(), look::body.sized(16));
    badge_ = addPicture(this, {"ui/skill/skill_max.png", badgeAt, engine::Node::noTag, 1});
    refresh();
    return true;
}

void QXSkillIcon::refresh() {
    const int level = skill_->getLevel(), highest = skill_->getLevelMax();
    setGrey(this, level < 1);
    levelFrame_->setVisible(level > 0);
    level_->setText(std::to_string(level) + "/" + std::to_string(highest));
    badge_->setVisible(level >= highest);
}

engine::Vec2 placeInTree(const SkillModel& skill) {
    constexpr float firstColumn = 128, column = 99, top = 716, row = 110;
    float series = static_cast<float>(skill.getSeriesID());
    const auto& roots = skill.getRequirePreSkill();
    if (roots.size() > 1) {
        series = 0;
        for (const SkillRequirePreSkill& root : roots)
            if (const SkillModel* other = SkillModel::ofPlayer(root.skillId))
                series += static_cast<float>(other->getSeriesID()) / static_cast<float>(roots.size());
    }
    // Series 2 with sub id 1 gives 227, 606. Two roots in series 1 and 2 average 1.5, and 177.5 is
    // cut to 177.
    return {static_cast<float>(static_cast<int>(firstColumn + column * (series - 1))),
            top - row * static_cast<float>(skill.getSubID())};
}
