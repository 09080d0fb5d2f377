/*
 * Covers the screen after a general has grown, plays an animation and then shows a board that
 * compares him before and after. init builds it all from the CardStep, with the board hidden. When
 * the section "sj" ends, "idle" follows and the board appears; confirming hides it and plays
 * "end", after which the layer removes itself. Without an animation the board is there from the
 * start and confirming removes the layer at once.
 */
#include "Classes/UI/house/card_upgrade_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"

using namespace engine;

namespace {

constexpr int animationFolder = 108, wholeScreen = 0x7fffffff;

std::string headline(CardUpgradeLayerUsage usage, const std::string& folder) {
    switch (usage) {
        case CardUpgradeLayerUsage::rebirth:
            return folder + "12.2.png";
        case CardUpgradeLayerUsage::starUp:
            return folder + "12.1.png";
        case CardUpgradeLayerUsage::advancement:
            return "ui/wujiangwu/shengjie/jjcg.png";
        case CardUpgradeLayerUsage::enhancement:
            break;
    }
    // Enhancement ends up here, with the plain headline from the animation's own folder.
    return folder + "tip.png";
}

// The picture that comes with his last stars may still be on its way; the one before does meanwhile.
std::string artOf(const CardModel& card) {
    constexpr int lastStars = 20000;
    const int picture = card.getResIdToDownload();
    // If picture 20123 has no path yet, 123 is tried instead. Numbers up to 20000 have nothing to
    // fall back on, and their path may come back empty.
    const std::string art = QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(picture));
    return art.empty() && picture > lastStars
               ? QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(picture - lastStars))
               : art;
}

}  // namespace

// The values are copied out, so a standing taken before the step stays as it was when the card
// changes.
CardStanding standingOf(const CardModel& card) {
    return {card.getCardName(), card.getCardLevel(), card.getMaxHP(), card.getDmg()};
}

bool CardUpgradeLayer::init(const CardStep& step) {
    QXBlockTouchLayer::init();
    setZ(wholeScreen);
    addChild(ColourLayer::create({0, 0, 0, 255}));
    addSides(this, "CardUpgradeLayer");
    const std::string folder = QXResouce_GetResoucePath(animationFolder);
    // The layer passes itself as the listener; the ends of sections come back through
    // onSectionEnd.
    animation_ = Animation::create(folder + "card_upgrade.sam", 0, this);
    // Built before the animation is checked, because both ways need the board.
    addBoard(step);
    if (!animation_) {
        board_->setVisible(true);
        return true;
    }
    animation_->setPosition(windowCentre());
    addChild(animation_);
    animation_->replacePicture("tip.png", headline(step.usage, folder));
    animation_->replacePicture("main_card.jpg", artOf(*step.card));
    // With no teacher the general's own picture takes the second place as well.
    animation_->replacePicture("sub_card.jpg", artOf(step.teacher ? *step.teacher : *step.card));
    // Without it the animation does well enough.
    const std::string name =
        QXResMgr::instance()->getCardNamePath(static_cast<unsigned>(step.card->getModelId()));
    if (!name.empty()) animation_->replacePicture("name.png", name);
    animation_->playSection("sj");
    QXVol::playEffect(VOL_CARD_LVL_UP);
    return true;
}

void CardUpgradeLayer::addBoard(const CardStep& step) {
    constexpr Vec2 middle = {710, 390}, confirmAt = {710, 190};
    constexpr Size size = {480, 260};
    constexpr float first = 215, between = 56, titleAt = 34, beforeAt = 250, arrowAt = 320, afterAt = 390;
    board_ = Node::create();
    board_->setVisible(false);
    addChild(board_, 1);
    Node* panel = addPanel(board_, middle, size);
    float y = first;
    const auto addRow = [&](const std::string& title, const std::string& before, const std::string& after) {
        addLeftText(panel, title, {titleAt, y}, look::body.sized(22));
        addText(panel, before, {beforeAt, y}, look::heading.coloured(look::cream));
        // A value that stayed the same is shown once, without an arrow.
        if (after != before) {
            addPicture(panel, {"ui/public/ui_arrowto.png", {arrowAt, y}});
            addText(panel, after, {afterAt, y}, look::heading.coloured(look::green).sized(27));
        }
        y -= between;
    };
    // A new name takes the first line at 215 and the rows follow at 159, 103 and 47. Otherwise
    // they start half a step down, at 187, 131 and 75, which keeps them near the middle of the
    // panel.
    if (step.before.name != step.after.name) {
        shrinkToFit(addText(panel, step.after.name, {size.width / 2, y}, look::title), size.width - 40);
        y -= between;
    } else {
        y -= between / 2;
    }
    const auto text = [](int number) { return std::to_string(number); };
    addRow(gameText("HOUSE_LEVEL"), text(step.before.level), text(step.after.level));
    addRow(gameText("CARD_HP"), text(step.before.hp), text(step.after.hp));
    addRow(gameText("CARD_DMG"), text(step.before.dmg), text(step.after.dmg));
    addButton(board_, {"ui/dialog/queren.png", confirmAt}, [this] { confirm(); });
}

void CardUpgradeLayer::confirm() {
    QX2GuideManager::getInstance()->trigged("finish_card_upgrade");
    board_->setVisible(false);
    // If "end" can't be played, no section end will come to remove the layer, so that is done
    // here.
    if (!animation_ || !animation_->playSection("end")) removeFromParent();
}

void CardUpgradeLayer::onSectionEnd(int, const std::string& section) {
    if (section == "end") return removeFromParent();
    // Any section other than "end" leads here, so "idle" is started again when it ends and goes on
    // until the player confirms.
    animation_->playSection("idle");
    board_->setVisible(true);
}
