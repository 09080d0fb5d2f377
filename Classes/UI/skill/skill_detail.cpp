/*
 * Writes one skill's details into a scrolling view: name, level, description, then the conditions
 * and costs of the next level. Everything is rebuilt on each show, from the top down, with height_
 * counting how far the text has come. Conditions and costs that are not met turn red. The buttons
 * beside the items only call the handlers given at init, so what they lead to is the owner's
 * business.
 */
#include "Classes/UI/skill/skill_detail.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/skill/skill_rules.h"
#include "Classes/model/chapters.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/amount_text.h"

namespace {

constexpr int letters = 20;
constexpr float buttonX = 298, nameRoom = 242, rowHeight = 48;

std::string caption(const char* key) { return markedUp(gameText(key), letters, look::golden); }
std::string plain(const std::string& text) { return markedUp(text, letters, look::cream); }
// Red marks what the player still lacks.
std::string judged(const std::string& text, bool enough) {
    return markedUp(text, letters, enough ? look::cream : look::red);
}

}  // namespace

bool SkillDetail::init(Handlers handlers) {
    handlers_ = std::move(handlers);
    view_ = engine::ScrollView::create(size);
    view_->setDirection(engine::ScrollDirection::vertical);
    addChild(view_);
    return true;
}

// Lines hang from the top of lines_, so y is the negative of height_. A text 24 high placed at 0
// moves the next one to -32, gap included.
void SkillDetail::addLine(const std::string& markup) {
    constexpr float gap = 8;
    height_ += addMarkup(lines_, markup, {0, -height_}, size.width)->getAllTextHeight() + gap;
}

void SkillDetail::addHeading(const char* key) {
    constexpr float gap = 8;
    // Added to the gap the line above already left, so a heading stands 16 below it.
    height_ += gap;
    addLine(markedUp(gameText(key), 22, look::golden));
}

// Clears the view first, so it can be called again for the same skill after a level or a count has
// changed. height_ must go back to 0 with the new node, or the lines would start too low.
void SkillDetail::show(const SkillModel& skill) {
    view_->removeAllChildren();
    lines_ = engine::Node::create();
    view_->addChild(lines_);
    height_ = 0;
    const int level = skill.getLevel(), highest = skill.getLevelMax();
    addLine(markedUp(skill.getName(), 26, look::golden));
    addLine(caption("SKILL_LVL") +
            plain(": " + (level < 1 ? gameText("SKILL_TXT_NOTLEARN")
                                    : std::to_string(level) + "/" + std::to_string(highest))) +
            plain("     ") + caption("SKILL_MP_COST") + plain(": " + std::to_string(skill.getMana())));
    // The short description stands in when the full one is empty.
    addLine(caption("SKILL_DESC") + plain(skill.getDesc().empty() ? skill.getSampleDesc() : skill.getDesc()));
    // The preview is for skills already learned that can still rise.
    if (level > 0 && level < highest && !skill.getPreview().empty())
        addLine(caption("SKILL_PREVIEW") + plain(skill.getPreview()));
    // At the highest level there is no next one to pay for.
    if (level < highest) {
        addHeading(level < 1 ? "SKILL_LEARN_ITEM" : "SKILL_UP_ITEM");
        addConditions(skill);
        addCosts(skill);
    }
    // The container is never lower than the view, and the lines hang from its top. In a view 400
    // high, 300 of text gets a container of 400 and begins at its upper edge, while 700 of text
    // gets 700 and scrolls. The offset is set last, because it depends on the container's size.
    view_->setContainerSize({size.width, std::max(height_, size.height)});
    lines_->setPosition({0, std::max(height_, size.height)});
    view_->setOffset(view_->minOffset());
}

void SkillDetail::addConditions(const SkillModel& skill) {
    const int level = skill.getRequirePlayerLevel();
    addLine(caption("SKILL_COND_LVL") +
            judged(": " + std::to_string(level), attribute(ACTOR_PROP_LEVEL) >= level));
    // The names are gathered into one line and judged together, so a single skill that is lacking
    // turns the whole list red. With no names there is no line.
    std::string needed;
    for (const SkillRequirePreSkill& other : skill.getRequirePreSkill())
        if (const SkillModel* model = SkillModel::ofPlayer(other.skillId))
            needed +=
                " " + model->getName() + " " + std::to_string(other.level) + gameText("SKILL_TXT_LEVEL");
    if (!needed.empty()) addLine(caption("SKILL_COND_PRESKILL") + judged(":" + needed, hasSkills(skill)));
    // The same string serves the stages next; without clearing, their line would begin with the
    // skills.
    needed.clear();
    for (const SkillRequireChapter& other : skill.getRequireChapter())
        if (const PointModel* stage = models().getChapters()->getPoint(other.stageId))
            needed += " " + stage->name + gameText("SKILL_TXT_PASS") + std::to_string(other.stars);
    if (!needed.empty()) addLine(caption("SKILL_COND_CHAPTER") + judged(":" + needed, hasStages(skill)));
}

void SkillDetail::addCosts(const SkillModel& skill) {
    const int coins = coinsForNextLevel(skill);
    addLine(caption("SKILL_MONEY") + judged(" " + amountText(coins), attribute(ACTOR_PROP_COINS) >= coins));
    for (const SkillRequireItem& item : itemsForNextLevel(skill)) {
        const int page = pageOfBook(item.modelId);
        // Has to come before the book's own row: it takes its y from height_ and does not advance
        // it, so the button lands beside the book. Books are combined from pages only for a skill
        // not yet learned, so the page row follows under the same condition.
        if (skill.getLevel() == 0) addCombine(page);
        addItem(item.modelId, item.count);
        if (skill.getLevel() == 0) addItem(page, pagesABook);
    }
}

// Draws one row of name, owned and needed counts. A row begun at height_ 100 has its middle at
// -124 and leaves height_ at 148.
void SkillDetail::addItem(int itemId, int count) {
    constexpr float small = 18, countRoom = 56, gap = 10;
    const int owned = models().getItemModelCountsByModelID(itemId);
    const ItemModel item(itemId);
    const float middle = -height_ - rowHeight / 2;
    float x = 0;
    const auto add = [&](const std::string& text, engine::Colour colour, float room) {
        engine::Label* label = addLeftText(lines_, text, {x, middle}, {small, colour});
        shrinkToFit(label, room);
        // Moves on by the width after shrinking, so a long name squeezed into its 242 - 56 = 186
        // leaves no hole before the count.
        x += label->contentSize().width * label->scaleX();
    };
    add(item.getItemName(), look::cream, nameRoom - countRoom);
    x += gap;
    add(std::to_string(owned), owned < count ? look::red : look::green, countRoom);
    add("/" + std::to_string(count), look::cream, countRoom);
    // The button appears only for items some dungeon yields. The handler and the number are copied
    // into it, so it does not reach back into this view.
    if (dungeonWith(itemId))
        addButton(lines_, {"ui/skill/tiaozhuan.png", {buttonX, -height_ - rowHeight / 2}},
                  [find = handlers_.find, itemId] { find(itemId); });
    height_ += rowHeight;
}

// Beside the book that comes of it.
void SkillDetail::addCombine(int pageId) {
    // With too few pages the button stays visible but is switched off and greyed; the next show
    // judges it again.
    const bool enough = models().getItemModelCountsByModelID(pageId) >= pagesABook;
    QXButton* button = addButton(lines_, {"ui/skill/hecheng.png", {buttonX, -height_ - rowHeight / 2}},
                                 [combine = handlers_.combine, pageId] { combine(pageId); });
    button->setEnabled(enough);
    setGrey(button->getBackgroundSprite(), !enough);
}
