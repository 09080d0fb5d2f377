/*
 * Shows the bonds between generals in three forms: a badge that carries the skill's name, a panel
 * with name and description that can fade away, and a list that sets a badge beside the
 * description of each skill. The list builds its rows from the same badge, so a change to the
 * badge changes the list too. The panel starts out hidden; showSkill brings it up and fadeAway
 * later hides it again.
 */
#include "Classes/UI/card/card_group_skills.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/screen_parts.h"
#include "engine/action/actions.h"
#include "engine/render/nine_slice.h"

namespace {

constexpr char badge[] = "ui/cardchoose/btn_skillBG.png";
// The layer and the list inside it share this priority.
constexpr int listPriority = -129;
constexpr float listWidth = 320, rowHeight = 100;

// The description starts where the badge ends, and both are centred on the row's height. The skill
// must not be null: create would then return no badge, and the row uses it unchecked.
void fillRow(engine::Node* row, QXCardGroupSkillModel* skill) {
    constexpr float middle = rowHeight / 2, gap = 3, textWidth = 150;
    QXCardGroupSkillNode* node = QXCardGroupSkillNode::create(skill);
    node->setAnchor({0, 0.5f});
    node->setPosition({0, middle});
    row->addChild(node);
    engine::Label* text = engine::Label::create(
        skill->descript,
        {"serif", 18, {textWidth, rowHeight}, engine::Align::left, engine::VerticalAlign::centre});
    text->setAnchor({0, 0.5f});
    text->setPosition({node->contentSize().width + gap, middle});
    row->addChild(text);
}

}  // namespace

QXCardGroupSkillNode* QXCardGroupSkillNode::create(QXCardGroupSkillModel* skill) {
    return skill ? engine::make<QXCardGroupSkillNode>(skill) : nullptr;
}

// The texture is set before the label is made, because the label's width and centre are worked out
// from contentSize.
bool QXCardGroupSkillNode::init(QXCardGroupSkillModel* skill) {
    constexpr float margin = 12;
    skill_ = skill;
    setTexture(engine::textures().load(badge));
    const engine::Size size = contentSize();
    name_ = engine::Label::create(skill->name, {"serif",
                                                17,
                                                {size.width - margin, size.height},
                                                engine::Align::centre,
                                                engine::VerticalAlign::centre});
    name_->setPosition(engine::Rect({}, size).centre());
    addChild(name_);
    return true;
}

void QXCardGroupSkillNode::setHighLight(bool on) {
    lit_ = on;
    name_->setColour(on ? look::green : engine::Colour());
}

bool QXCardGroupSkillDes::init() {
    constexpr float textWidth = 360;
    setTexture(engine::textures().load("ui/cardchoose/dlg_cgs.png"));
    text_ = addText(this, {}, engine::Rect({}, contentSize()).centre(), {24, look::golden, textWidth});
    setVisible(false);
    return true;
}

// A fade that is still waiting or running would hide the new text, so it is stopped first. An
// earlier fade may also have left the panel transparent, hence the return to full opacity.
void QXCardGroupSkillDes::showSkill(const QXCardGroupSkillModel& skill, bool inForce) {
    stopAllActions();
    text_->setColour(inForce ? look::golden : engine::Colour());
    text_->setText(skill.name + "\n" + skill.descript);
    setOpacity(255);
    setVisible(true);
}

// The text stays for 2.5 seconds, fades for one and is then hidden, so that the next call finds
// nothing to do. Calling again before that starts the wait anew. The opacity stays low after the
// fade until showSkill resets it.
void QXCardGroupSkillDes::fadeAway() {
    constexpr float reading = 2.5f, fading = 1;
    if (!visible()) return;
    stopAllActions();
    runAction(engine::sequence({engine::delay(reading), engine::fadeOut(fading), engine::hide()}));
}

// The text is a child with an opacity of its own. Without handing the value on, it would stay
// solid while the panel behind it fades.
void QXCardGroupSkillDes::setOpacity(int opacity) {
    Sprite::setOpacity(opacity);
    for (const auto& child : children()) child->setOpacity(opacity);
}

QXCGSViewLayer* QXCGSViewLayer::create(const CardGroupSkills& skills) {
    return engine::make<QXCGSViewLayer>(skills);
}

// Each skill needs 100, kept between 240 and 560, with a frame of 10 above and below. Four skills
// give a list of 400 and a layer of 420; none or two give 240, and seven give 560, less than the
// 700 that their rows take up.
bool QXCGSViewLayer::init(const CardGroupSkills& skills) {
    constexpr float least = 240, most = 560, frame = 10;
    const float height = std::clamp(rowHeight * static_cast<float>(skills.size()), least, most);
    setContentSize({listWidth, height + 2 * frame});
    setTouchPriority(listPriority);
    setTouchEnabled(true);
    if (auto* panel = engine::NineSlice::create("ui/cardchoose/kuang01.png")) {
        panel->setContentSize(contentSize());
        panel->setPosition(engine::Rect({}, contentSize()).centre());
        addChild(panel);
    }
    if (skills.empty())
        addPicture(this, {"ui/cardchoose/ui_noskill.png", {listWidth / 2, height / 2}, noTag, 1});
    // The row filler holds its own copy of the skills, so it doesn't depend on the caller's list
    // after init has returned.
    ListView* list = ListView::create({listWidth - 2 * frame, height}, skills.size(), rowHeight,
                                      [skills](engine::Node* row, size_t i) { fillRow(row, skills[i]); });
    list->setTouchPriority(listPriority);
    list->setPosition({frame, frame});
    addChild(list);
    return true;
}
