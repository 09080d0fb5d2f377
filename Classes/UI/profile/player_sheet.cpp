/*
 * Provides the building blocks of a player's page: a parchment with head, rows and bonds above,
 * and a panel with the generals below. Derived pages call addFrame first, as it sets the priority,
 * the first row's height and the description box that later calls and touches use. Rows are placed
 * by a running height in nextRow_, so the order of calls is their order on the page. Pressing a
 * bond shows its description until the finger lifts.
 */
#include "Classes/UI/profile/player_sheet.h"

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/model/arena_title.h"
#include "Classes/util/amount_text.h"

namespace {

constexpr engine::Vec2 paperAt{512, 554}, cardsAt{512, 232};
constexpr engine::Size paperSize{976, 236}, cardsSize{976, 372};
constexpr engine::Vec2 headAt{120, 574}, nameAt{120, 492}, cardsTitleAt{512, 388};
// Rows run down from 634 in steps of 38, so a fifth one is at 482, still above the parchment's
// lower edge at 554 - 118 = 436.
constexpr float nameRoom = 160, captionX = 220, valueX = 362, firstRow = 634, rowStep = 38;

constexpr engine::Vec2 bondsTitleAt{698, 646}, descriptionAt{512, 330};
constexpr float firstBondX = 764, bondWidth = 140, firstBondY = 604, bondHeight = 50;
constexpr engine::Vec2 generalsAt{40, 98};
constexpr QXScaleScrollView::ShowInfo generalsShape{170, 16, 170, 0, 770, 250, 170};
constexpr float detailScale = 0.8f;

std::string percent(int thousandths) { return "+" + tenthsText(thousandths) + "%"; }

}  // namespace

void PlayerSheet::addFrame(int priority) {
    priority_ = priority;
    nextRow_ = firstRow;
    setTouchPriority(priority);
    setTouchEnabled(true);
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "MainCity");
    addPanel(this, paperAt, paperSize, PanelKind::parchment);
    addPanel(this, cardsAt, cardsSize);
    addText(this, gameText("PLAYER_LINEUP"), cardsTitleAt, look::heading);
    description_ = QXCardGroupSkillDes::create();
    description_->setPosition(descriptionAt);
    // A z of 1 keeps the description above the badges and the card list, which are added later.
    addChild(description_, 1);
}

void PlayerSheet::addHead(int headId, const std::string& name) {
    RoleHead* head = RoleHead::createWithHeadId(headId);
    head->setPosition(headAt);
    addChild(head);
    shrinkToFit(addText(this, name, nameAt, look::paperHeading), nameRoom);
}

// Returns the label of the value, not of the caption, so that a caller can change the text later
// or put something beside it.
engine::Label* PlayerSheet::addRow(const char* caption, const std::string& value) {
    const float y = nextRow_;
    nextRow_ -= rowStep;
    addLeftText(this, gameText(caption) + ":", {captionX, y}, look::paper.sized(22));
    return addLeftText(this, value, {valueX, y}, look::paper.sized(22));
}

// Half a step, 19, which shifts all rows added afterwards.
void PlayerSheet::skipRow() { nextRow_ -= rowStep / 2; }

void PlayerSheet::addTitleRow(const ArenaTitleModel* title) {
    constexpr float iconScale = 0.6f, gap = 28;
    const engine::Label* name =
        addRow("UI_MAIN_CITY_02", title ? title->getName() : gameText("PVP_TXT_NOTITLE"));
    // Without a title the row still appears, with its own text, but gets no picture.
    if (!title) return;
    addPicture(
        this, {title->picture().c_str(), name->position() + engine::Vec2{name->contentSize().width + gap, 0}})
        ->setScale(iconScale);
}

void PlayerSheet::addBonds(const CardGroupSkills& bonds) {
    addLeftText(this, gameText("PLAYER_BONDS"), bondsTitleAt, look::paperHeading.sized(22));
    for (const auto& bond : bonds) {
        // Counting from bonds_ rather than from the loop lets a second call continue the grid. Two
        // stand in a row: place 3 gets x = 764 + 140 = 904 and y = 604 - 50 = 554.
        const auto place = static_cast<int>(bonds_.size());
        QXCardGroupSkillNode* badge = QXCardGroupSkillNode::create(bond);
        badge->setPosition({firstBondX + bondWidth * static_cast<float>(place % 2),
                            firstBondY - bondHeight * static_cast<float>(place / 2)});
        addChild(badge);
        bonds_.push_back(badge);
    }
}

void PlayerSheet::addGenerals(const std::vector<QXCard*>& cards) {
    QXScaleScrollView* list = QXScaleScrollView::create();
    list->setShowInfo(generalsShape);
    list->setPosition(generalsAt);
    list->setSelectType(QXScaleScrollView::SelectType::inPlace);
    list->setOpenDetailFlag(true, detailScale);
    // Takes the priority stored by addFrame, which must therefore have run.
    list->setTouchPriority(priority_);
    for (QXCard* card : cards) list->list_Add(card, false);
    addChild(list);
    // Called once, after all the cards are in the list.
    list->refresh();
}

// Stands at a fixed height and doesn't use up a row, so it may be called at any point after the
// frame.
void PlayerSheet::addAssistance(int attack, int health) {
    constexpr float y = 72, captionAt = 60, attackAt = 420, healthAt = 640, value = 110;
    const TextLook good = look::good.sized(22);
    addLeftText(this, gameText("PLAYER_ASSISTANCE"), {captionAt, y}, look::body);
    addLeftText(this, gameText("UI_0002"), {attackAt, y}, look::body);
    addLeftText(this, percent(attack), {attackAt + value, y}, good);
    addLeftText(this, gameText("UI_0003"), {healthAt, y}, look::body);
    addLeftText(this, percent(health), {healthAt + value, y}, good);
}

bool PlayerSheet::touchBegan(engine::Touch* touch) {
    for (const QXCardGroupSkillNode* bond : bonds_)
        if (bond->worldBox().contains(touch->location())) description_->showSkill(*bond->getCGSModel());
    // True even when no bond was hit: accepting the touch is what lets touchEnded follow and hide
    // the description.
    return true;
}

void PlayerSheet::touchEnded(engine::Touch*) { description_->setVisible(false); }
