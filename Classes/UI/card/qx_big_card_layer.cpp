/*
 * Shows a general's big picture on black, or a waiting sign until the picture is there. onEnter
 * listens for arriving resources and makes the first try; both ways lead to showBg, which puts the
 * picture in the sign's place once.
 */
#include "Classes/UI/card/qx_big_card_layer.h"

#include <algorithm>

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "engine/app/director.h"

namespace {

constexpr int aboveDetails = -142;
constexpr engine::Vec2 byLowerLeft{0, 0}, byUpperLeft{0, 1};

// The marks are children of the art, so their places are in its own coordinates and they shrink or
// grow with it.
void addMark(engine::Sprite* art, const std::string& name, engine::Vec2 at, engine::Vec2 anchor) {
    const std::string path = sharedFile(cardsGroup, name);
    addPicture(art, {path.c_str(), at, engine::Node::noTag, 1})->setAnchor(anchor);
}

engine::Node* createBigCard(const CardModel& card, const std::string& path) {
    constexpr float inset = 5, firstStar = 200, starStep = 70, starsBelow = 60;
    constexpr engine::Vec2 centre{0.5f, 0.5f};
    const int stars = card.getInitCardStarLevel();
    engine::Sprite* art = artSprite(path);
    // An empty node instead of null, because showBg adds the result without a check.
    if (!art) return engine::Node::create();
    const engine::Size window = engine::director().windowSize();
    const float height = art->contentSize().height;
    art->setPosition({window.width / 2, window.height / 2});
    // The smaller ratio keeps the whole picture in sight: art of 500 by 800 in a window of 1000 by
    // 800 gets 1, not 2, and black stays at the sides.
    art->setScale(std::min(window.width / art->contentSize().width, window.height / height));
    const std::string frame = stars > 4 ? "3" : stars == 4 ? "2" : "1";
    addMark(art, "kuang0" + frame + "_big.png", {}, byLowerLeft);
    addMark(art, "nation_icon_" + std::to_string(std::max(card.getNation_id(), 1)) + "_big.png",
            {inset, height - inset}, byUpperLeft);
    for (int i = 0; i < stars; ++i)
        addMark(art, "star_big.png", {firstStar + starStep * static_cast<float>(i), height - starsBelow},
                centre);
    return art;
}

engine::Node* createWait() {
    LoadingUI* wait = LoadingUI::create(LoadingUIType::screen);
    // Otherwise the sign could take the tap that is to close the layer.
    wait->setTouchEnabled(false);
    return wait;
}

}  // namespace

bool QXBigCardLayer::init(int cardModelId) {
    QXBlockTouchLayer::init();
    setTouchPriority(aboveDetails);
    setTouchRemove(true);
    addChild(engine::ColourLayer::create(engine::ColourA{0, 0, 0, 255}));
    card_ = engine::Ref<CardModel>::adopt(new CardModel(cardModelId));
    return true;
}

void QXBigCardLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned arrived) {
        if (running() && static_cast<int>(arrived) == card_->getResIdToDownload()) showBg();
    });
    showBg();
}

void QXBigCardLayer::showBg() {
    if (complete_) return;
    const std::string path =
        QXResMgr::instance()->getBigCardPath(static_cast<unsigned>(card_->getResIdToDownload()));
    complete_ = !path.empty();
    // While there is no path, a sign that is already up stays as it is.
    if (!complete_ && shown_) return;
    if (shown_) shown_->removeFromParent();
    shown_ = complete_ ? createBigCard(*card_, path) : createWait();
    addChild(shown_);
}
