/*
 * Shows a general beside a copy of himself raised by one star, with the rebirths between them
 * drawn as a row of heads. open makes the layer, init takes its copies and waits for the pictures,
 * and only then does draw place the children. For generals who start with five stars two animated
 * figures are added, and figures_ links them to the touches and to the section ends, which come
 * back by index.
 */
#include "Classes/UI/house/wjw_upgrade_help.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/house/wjw_public.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/config/qx_res_mgr.h"

using namespace engine;

namespace {

constexpr unsigned pathGroup = 4;
constexpr int great = 5, overScreen = 100;
constexpr float cardsY = 450, nowX = 120, laterX = 904;

std::string pathPicture(const char* name) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(pathGroup, name);
}

// The same general with the most rebirths, the highest level and one more star.
Ref<CardModel> withStar(const CardModel& card) {
    // A copy, so that the raised values never reach the caller's card.
    const auto later = Ref<CardModel>::adopt(new CardModel(card));
    later->setStarLevel(card.getInitCardStarLevel() + 1);
    later->setReBirthCount(WjwPublic::getMaxReBirthCountByStar(card.getInitCardStarLevel()));
    later->setCardLevel(WjwPublic::getMaxLevelByStar(card.getStarLevel()));
    // Damage and health come last, because growth() is asked of the copy once its stars, rebirths
    // and level are set.
    later->setDmg(later->CalcDMGTotal(later->growth()));
    later->setMaxHP(later->CalcHPTotal(later->growth()));
    return later;
}

}  // namespace

void WjwUpgradeHelp::open(Node* screen, const CardModel* card) {
    if (card) screen->addChild(create(*card), overScreen);
}

bool WjwUpgradeHelp::init(const CardModel& card) {
    QXBlockTouchLayer::init();
    // draw runs later, once the pictures are loaded, so the layer keeps its own copy instead of a
    // reference to card.
    card_ = Ref<CardModel>::adopt(new CardModel(card));
    later_ = withStar(card);
    addChild(ColourLayer::create({23, 20, 13, 240}));
    std::vector<unsigned> groups = {pathGroup, static_cast<unsigned>(later_->getResIdToDownload())};
    if (card.getInitCardStarLevel() == great)
        for (const CardModel* figure : {card_.get(), later_.get()})
            groups.push_back(static_cast<unsigned>(figure->getCardAnimID()));
    whenLoaded(
        this, groups, [this] { draw(); }, LoadingUI::ShowType::spinner);
    return true;
}

void WjwUpgradeHelp::draw() {
    constexpr float first = 250, last = 725, arrowY = cardsY, captionY = 560;
    const int now = card_->getReBirthCount(), most = later_->getReBirthCount();
    addText(this, gameText("HOUSE_PATH", {later_->getCardLevel(), most}), {512, 690}, look::title);
    addCard(card_, nowX);
    const int steps = std::max(most - now, 0);
    // With 4 rebirths ahead the width is 475 / 5 = 95: arrows at 250, 345, 440 and 535, each head
    // 47.5 further right. The extra 1 leaves room before the star arrow and avoids a division by
    // zero when no rebirth is left.
    const float width = (last - first) / static_cast<float>(steps + 1);
    for (int step = 1; step <= steps; ++step) {
        const float x = first + width * static_cast<float>(step - 1);
        const auto reborn = Ref<CardModel>::adopt(new CardModel(*card_));
        reborn->setReBirthCount(now + step);
        addPicture(this, {"ui/public/arrow_right.png", {x, arrowY}})->setScale(0.6f);
        CardHead* head = CardHead::createWithCardCm(reborn);
        head->setPosition({x + width / 2, arrowY});
        addChild(head);
    }
    if (steps > 0)
        addText(this, gameText("HOUSE_REBIRTH"), {(first + last - width) / 2, captionY}, look::heading);
    addPicture(this, {pathPicture("shengxing.png").c_str(), {last, arrowY}});
    addText(this, gameText("HOUSE_STAR"), {last, captionY}, look::heading);
    addCard(later_, laterX);
    if (card_->getInitCardStarLevel() == great) {
        addFigure(0, *card_, nowX);
        addFigure(1, *later_, laterX);
    }
    addText(this, gameText("HOUSE_TAP_TO_CLOSE"), {512, 60}, look::quiet);
}

void WjwUpgradeHelp::addCard(CardModel* card, float x) {
    constexpr float scale = 0.62f;
    QXCard* view = QXCard::create(card, {true, true, false});
    view->setAnchor({0.5f, 0.5f});
    view->setScale(scale);
    view->setPosition({x, cardsY});
    addChild(view);
}

void WjwUpgradeHelp::addFigure(size_t figure, const CardModel& card, float x) {
    constexpr float y = 180;
    const std::string path =
        QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(card.getCardAnimID()));
    // The index goes in with the animation and comes back in onSectionEnd. Without a file the slot
    // in figures_ stays null, which touchEnded allows for.
    Animation* animation = path.empty() ? nullptr : Animation::create(path, static_cast<int>(figure), this);
    if (!animation) return;
    addPicture(this, {pathPicture("wujiangdonghuabg.png").c_str(), {x, y}});
    animation->setAnchor({0.5f, 0});
    animation->setPosition({x, y});
    animation->setFlipX(figure == 1);
    addChild(animation);
    // If walk cannot be played he starts with idle at once.
    if (!animation->playSection("walk")) animation->playSection("idle");
    figures_[figure] = animation;
}

void WjwUpgradeHelp::onSectionEnd(int figure, const std::string&) { figures_[figure]->playSection("idle"); }

void WjwUpgradeHelp::touchEnded(Touch* touch) {
    constexpr Vec2 reach = {60, 120};
    for (Animation* figure : figures_) {
        if (!figure) continue;
        // The figure is anchored at his feet, so the offset must lie within 60 to either side and
        // from 0 to 120 upwards. For the figure at 120, 180 a tap at 170, 250 sets off the strike,
        // while one at 190, 250 closes the layer.
        const Vec2 from = touch->location() - figure->position();
        if (std::abs(from.x) > reach.x || from.y < 0 || from.y > reach.y) continue;
        figure->playSection("superattack");
        return;
    }
    removeFromParent();
}
