/*
 * Builds a sheet from the top downwards, all of it below the node rows_. The sections share
 * bottom_, a cursor that starts at 0 and sinks into the negative: each places its pictures and
 * texts there, then lowers it by the height they took. So the sections appear in the order in
 * which init calls them, and the height of the whole is known after the last one. Bonds are
 * remembered as they are placed, and a touch is later compared with them and passed on to the
 * callback.
 */
#include "Classes/UI/card/qx_card_detail_info_layer.h"

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/card_extend_data.h"
#include "Classes/model/card_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "engine/ui/scroll_view.h"

namespace {

// A sheet with little on it is still leastHeight high.
constexpr float width = 462, leastHeight = 410, fontSize = 24, gap = 8;
constexpr float columns[] = {12, 246, 388};
constexpr engine::Vec2 fromUpperLeft{0, 1};

std::string infoPicture(const std::string& name) { return sharedFile(cardsGroup, "carddetail/" + name); }

// Extended data has the first word: where a card carries it, its own groupSkills decide. Otherwise
// the card must have a database id above 0 and a fight flag other than free; for the rest the list
// is empty and no bond lights up.
CardGroupSkills activeBonds(const CardModel& card) {
    const int model = card.getModelId();
    const GameGlobal* global = GameGlobal::instance();
    if (const auto& others = card.getExtendData())
        return global->getCardGroupSkillsByCardModelID(model, others->groupSkills);
    const bool fights = card.getDBId() > 0 && card.getFightFlag() != CardModel::free;
    return fights ? global->getCardGroupSkillsOKByCardModelID(model) : CardGroupSkills();
}

}  // namespace

// The card must not be null, since each section gets it by reference.
bool QXCardDetailInfoLayer::init(CardModel* card, Touched touched) {
    touched_ = std::move(touched);
    rows_ = engine::Node::create();
    addChild(rows_);
    addStrength(*card);
    addRebirths(*card);
    addBonds(*card);
    addStory(*card);
    // Turns the cursor into a height: a bottom_ of -700 gives 700, one of -300 gives 410. The rows
    // hang below their node's origin, so the node is lifted by that height, and what was placed at
    // -100 on a sheet of 700 ends up at 600.
    const float height = std::max(-bottom_, leastHeight);
    rows_->setPosition({0, height});
    setContentSize({width, height});
    setTouchEnabled(true);
    return true;
}

void QXCardDetailInfoLayer::addHeader(const char* name) {
    engine::Sprite* header = addPicture(rows_, {infoPicture(name).c_str(), {0, bottom_}});
    header->setAnchor(fromUpperLeft);
    bottom_ -= header->contentSize().height + gap;
}

void QXCardDetailInfoLayer::addLine() {
    engine::Sprite* line = addPicture(rows_, {infoPicture("infoline_icon.png").c_str(), {0, bottom_ - gap}});
    line->setAnchor(fromUpperLeft);
    bottom_ -= line->contentSize().height + 2 * gap;
}

// Leaves bottom_ where it is, so that several columns can be written on one line; the caller
// lowers it once, by the height returned. The parameter width hides the constant of the same name.
float QXCardDetailInfoLayer::write(const std::string& text, float x, float width, engine::Colour colour) {
    engine::Label* label = engine::Label::create(text, {"serif", fontSize, {width, 0}});
    label->setColour(colour);
    label->setAnchor(fromUpperLeft);
    label->setPosition({x, bottom_});
    rows_->addChild(label);
    return label->contentSize().height;
}

void QXCardDetailInfoLayer::addStrength(const CardModel& card) {
    addHeader("info_icon_3.png");
    float height = 0;
    constexpr const char* titles[] = {"TXT_BASE", "TXT_EQUIP", "TXT_STONE"};
    // The titles stand side by side, and the height of the last one counts for the line.
    for (size_t i = 0; i < std::size(titles); ++i) height = write(gameText(titles[i]), columns[i], 0);
    bottom_ -= height;
    addValue("CARD_DMG", card.getDmg(), card.CalcDmgEquipValue(), card.CalcDmgGemValue());
    addValue("CARD_HP", card.getMaxHP(), card.CalcHPEquipValue(), card.CalcHPGemValue());
    addLine();
}

void QXCardDetailInfoLayer::addValue(const char* name, int value, int ofEquipment, int ofGems) {
    const bool known = value > 0;
    const float height =
        write(gameText(name) + ": " + (known ? std::to_string(value) : "???"), columns[0], 0);
    if (known) {
        write("+" + std::to_string(ofEquipment), columns[1], 0, look::inkGreen);
        write("+" + std::to_string(ofGems), columns[2], 0, look::inkGreen);
    }
    bottom_ -= height;
}

void QXCardDetailInfoLayer::addRebirths(const CardModel& card) {
    constexpr int rebirths = 4;
    constexpr float textAt = 80;
    const std::vector<int>* first = card.getSkillIdByIndex(0);
    // Without a first list the whole section is left out, header included. A later list that is
    // missing costs its own row alone.
    if (!first || first->empty()) return;
    addHeader("info_icon_5.png");
    for (int i = 0; i < rebirths; ++i) {
        const std::vector<int>* additions = card.getSkillIdByIndex(i);
        if (!additions) continue;
        engine::Sprite* badge = addPicture(
            rows_, {infoPicture("lv_" + std::to_string(i) + ".png").c_str(), {columns[0], bottom_}});
        badge->setAnchor(fromUpperLeft);
        // Row i needs more than i rebirths: with two of them, rows 0 and 1 keep their colour and
        // rows 2 and 3 turn grey.
        if (card.getReBirthCount() <= i) setGrey(badge);
        std::string text = "<f c=0,0,0 s=24 />";
        for (const int id : *additions)
            if (const auto* addition = ModelMgr::instance()->getCardAdditionModelMgr()->getModel(id))
                text += addition->getDescription() + "\n";
        const float height = addMarkup(rows_, text, {textAt, bottom_}, width - textAt)->getAllTextHeight();
        // The taller of the two decides, so a row whose ids are all unknown still leaves room for
        // its badge.
        bottom_ -= std::max(height, badge->contentSize().height) + gap;
    }
    addLine();
}

void QXCardDetailInfoLayer::addBonds(const CardModel& card) {
    constexpr float firstAt = 95, step = 150, rowHeight = 80;
    const CardGroupSkills skills = GameGlobal::instance()->getCardGroupSkillsByCardModelID(card.getModelId());
    if (skills.empty()) return;
    addHeader("info_icon_4.png");
    const CardGroupSkills active = activeBonds(card);
    for (size_t i = 0; i < skills.size(); ++i) {
        QXCardGroupSkillNode* bond = QXCardGroupSkillNode::create(skills[i]);
        // Two to a row, placed by their centres. The fourth bond, i = 3, stands at x = 95 + 150 =
        // 245 and 80 * 1.5 = 120 below bottom_, which must therefore not move inside the loop.
        bond->setPosition({firstAt + step * static_cast<float>(i % 2),
                           bottom_ - rowHeight * (static_cast<float>(i / 2) + 0.5f)});
        // Matched by id, so the two lists need not share their objects.
        bond->setHighLight(std::any_of(active.begin(), active.end(),
                                       [&](const auto& other) { return other->id == skills[i]->id; }));
        rows_->addChild(bond);
        bonds_.push_back(bond);
    }
    // Rounded up to full rows: five bonds take three of them, 240 in all.
    bottom_ -= rowHeight * static_cast<float>((skills.size() + 1) / 2);
    addLine();
}

void QXCardDetailInfoLayer::addStory(const CardModel& card) {
    constexpr float storyWidth = 400;
    addHeader("info_icon_1.png");
    const std::string text = "<f c=0,0,0 s=24 />" + card.getDescript();
    bottom_ -= addMarkup(rows_, text, {columns[0], bottom_}, storyWidth)->getAllTextHeight() + gap;
}

bool QXCardDetailInfoLayer::touchBegan(engine::Touch* touch) {
    // A bond that has been scrolled out of view keeps its box, so the clipping has to be checked
    // before the boxes are.
    if (engine::isClippedAway(this, touch)) return false;
    for (const QXCardGroupSkillNode* bond : bonds_) {
        if (!bond->worldBox().contains(touch->location())) continue;
        touched_(bond);
        return true;
    }
    return false;
}
