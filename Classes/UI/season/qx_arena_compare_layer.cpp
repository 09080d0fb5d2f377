/*
 * Sets two line-ups next to each other for comparison. addSide() runs once for each of them with
 * the same layout, and only the middle of the column differs. A parchment holds the leader's head
 * and facts, and below it a list gives first the generals and then the bonds between them. All of
 * it is taken from the two messages during init(), and the back button removes the layer from its
 * parent.
 */
#include "Classes/UI/season/qx_arena_compare_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/fighting_side.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/amount_text.h"

namespace {

constexpr engine::Size headSize{484, 210}, lineUpSize{484, 420};
constexpr float headY = 560, listBottom = 24, factHeight = 88;

// Thousandths, as "+3.5%".
std::string bonus(const char* name, int rate) { return gameText(name) + ": +" + tenthsText(rate) + '%'; }

}  // namespace

bool QXArenaCompareLayer::init(const CombatStatistics& attacker, const CombatStatistics& defender) {
    constexpr float fromMiddle = 250;
    constexpr engine::Vec2 middle{512, headY};
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "QXArenaLayer");
    addTitle(this, gameText("ARENA_COMPARE"));
    addCloseButton(this);
    addBackButton(this, [this] { removeFromParent(); });
    // The columns are centred at 512 - 250 = 262 and 512 + 250 = 762.
    addSide(attacker, middle.x - fromMiddle);
    addSide(defender, middle.x + fromMiddle);
    addPicture(this, {"ui/arena/vs.png", middle, engine::Node::noTag, 1})->setScale(0.6f);
    return true;
}

void QXArenaCompareLayer::addSide(const CombatStatistics& side, float x) {
    constexpr engine::Vec2 headAt{76, 124};
    constexpr float textX = 146, first = 176, step = 36, room = 310;
    engine::Node* paper = addPanel(this, {x, headY}, headSize, PanelKind::parchment);
    // An icon id below 1 is replaced by 1, so each side has a head.
    RoleHead* head = RoleHead::createWithHeadId(std::max(side.iconid(), 1));
    head->setPosition(headAt);
    paper->addChild(head);
    float y = first;
    // Each call writes one line and moves y down, so the order of the calls is the order on the
    // paper. The five lines stand at 176, 140, 104, 68 and 32.
    const auto add = [&](const std::string& text, const TextLook& look) {
        shrinkToFit(addLeftText(paper, text, {textX, y}, look), room);
        y -= step;
    };
    add(gameText("UI_MAIN_ZUGONG") + side.name(), look::paperHeading.sized(22));
    add(gameText("UI_MAIN_DENGJI") + std::to_string(side.level()), look::paper);
    const ArenaTitleModel* title = titleOf(side.titleid());
    // The title may be null, so it is tested before each use. Its strength is added only when
    // positive, such as "  +5%".
    add(gameText("UI_MAIN_CHENGHAO") + (title ? title->getName() : gameText("PVP_TXT_NOTITLE")) +
            (title && title->getPowerAdd() > 0 ? "  +" + std::to_string(title->getPowerAdd()) + '%' : ""),
        look::paper);
    add(gameText("PLAYER_ASSISTANCE") + ": " + bonus("UI_0068", side.atkbuffer()), look::paper.sized(18));
    add(bonus("UI_0069", side.hpbuffer()), look::paper.sized(18));

    const auto cards = cardsOf(side);
    const CardGroupSkills bonds = bondsOf(side);
    // The list keeps this function after addSide() has returned, so cards and bonds are captured
    // as copies.
    ListView* list = ListView::create(
        lineUpSize, cards.size() + bonds.size(), factHeight, [cards, bonds](engine::Node* row, size_t index) {
            // Bonds follow the cards: with 6 cards and 2 bonds, rows 0 to 5 are cards, and rows 6
            // and 7 are bonds 0 and 1.
            if (index >= cards.size()) {
                const QXCardGroupSkillModel& bond = *bonds[index - cards.size()];
                return void(fillRow(row, {bond.name, bond.descript, nullptr, nullptr, {}}));
            }
            CardModel* card = cards[index];
            CardHead* icon = CardHead::createWithCardCm(card);
            // The row already has the name as its heading.
            icon->setCardNameVisible(false);
            fillRow(row, {card->getCardName(),
                          gameText("UI_0002") + ": " + std::to_string(card->getDmg()) + "   " +
                              gameText("UI_0003") + ": " + std::to_string(card->getMaxHP()),
                          icon,
                          nullptr,
                          {}});
        });
    // The position is the left edge, not the middle: 262 - 242 = 20 for the left list and 762 -
    // 242 = 520 for the right one.
    list->setPosition({x - lineUpSize.width / 2, listBottom});
    addChild(list);
}
