/*
 * Plays a chest's idle loop, then its opening, and lets a picture of the content rise out of it.
 * open() must come before finish(), because it makes the picture that finish() labels and sends
 * off. Where no picture was made, finish() does nothing.
 */
#include "Classes/battle/view/chest_view.h"

#include "Classes/battle/view/store_colours.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/action/actions.h"
#include "engine/anim/animation.h"
#include "engine/render/sprite.h"
#include "engine/text/label.h"

using namespace engine;

namespace {

std::string chestPicture(const std::string& name) {
    constexpr int folder = 109;
    return QXResouce_GetResoucePath(folder) + name;
}

// In the window: where the player's stores are shown.
struct Store {
    Vec2 at;
    Colour colour;
};
constexpr Store food = {{275, 740}, foodColour}, mana = {{425, 740}, manaColour};

}  // namespace

bool ChestView::init(MapChest& chest) {
    chest_ = &chest;
    figure_ = Animation::create(chestPicture("chest.sam"));
    if (figure_) {
        figure_->setAnchor({0.5f, 0.3f});
        figure_->setRepeating(true);
        figure_->playSection("bx3");
        addChild(figure_);
    }
    stand(chest_->getPosition());
    return true;
}

void ChestView::open() {
    const int type = chest_->content().type;
    if (figure_) {
        figure_->setRepeating(false);
        figure_->playSection(type == CHEST_BOMB ? "bx2" : "bx1");
    }
    // Bombs and heroes have no picture here, so content_ stays null for them.
    if (type == CHEST_BOMB || type == CHEST_HERO) return;
    content_ = Sprite::create(chestPicture("chest_" + std::to_string(type) + ".png"));
    if (!content_) return;
    // Lifts the whole view, chest included, above people and icons.
    setZ(wordsZ);
    content_->setScale(0.1f);
    // Waits a second, rises 100 while growing from a tenth to full size, then drops 20 and springs
    // back 10, to rest at 90 after 2.2 seconds.
    content_->runAction(sequence({delay(1), together({moveBy(1, {0, 100}), scaleTo(1, 1)}),
                                  moveBy(0.15f, {0, -20}), moveBy(0.05f, {0, 10})}));
    addChild(content_, 1);
}

void ChestView::finish() {
    const MapChest::Content& content = chest_->content();
    if (!content_ || (content.type != CHEST_FOOD && content.type != CHEST_MANA)) return;
    const Store& store = content.type == CHEST_FOOD ? food : mana;
    Label* amount = Label::create("+" + std::to_string(content.value), 30);
    amount->setAnchor({0, 0.5f});
    amount->setPosition({content_->contentSize().width, content_->contentSize().height / 2});
    amount->setColour(store.colour);
    // As a child of the picture the amount flies along with it.
    content_->addChild(amount);
    // The store's place is a window point, while the picture moves in this view's own space.
    content_->runAction(moveTo(1.5f, toNode(store.at)));
}
