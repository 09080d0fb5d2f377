#pragma once
// What screens do most, in one line each. Everything is added to the parent, which owns it, centred on its
// point, and is never null: a picture that is missing shows nothing.
//
//   constexpr PartAt buttons[] = {{"ui/shop/buy.png", {200, 80}, buyTag}, {"ui/shop/sell.png", {400, 80}}};
//   addButtons(this, buttons, [this](int tag) { pressed(tag); });
//   addText(this, gameText("SHOP_TITLE"), {512, 700}, look::title);

#include <functional>

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/config/txt_config.h"

namespace engine {
class TimedAction;
}

struct PartAt {
    const char* picture;
    engine::Vec2 at;
    int tag = engine::Node::noTag;
    int z = 0;
};

engine::Sprite* addPicture(engine::Node* parent, const PartAt& picture);
QXButton* addButton(engine::Node* parent, const PartAt& button, std::function<void()> tapped);

// Does nothing any more once the node has left the stage, or what it lies on now. Scripts may put the game's
// own parts elsewhere, and what these act for may have gone when they are touched.
std::function<void()> whileOnStage(engine::Node* node, std::function<void()> action);

template <class Table>
void addPictures(engine::Node* parent, const Table& pictures) {
    for (const PartAt& picture : pictures) addPicture(parent, picture);
}
// The tag tells which one was tapped.
template <class Table>
void addButtons(engine::Node* parent, const Table& buttons, const std::function<void(int tag)>& tapped) {
    for (const PartAt& button : buttons)
        addButton(parent, button, [tapped, tag = button.tag] { tapped(tag); });
}

engine::Label* addText(engine::Node* parent, const std::string& text, engine::Vec2 at,
                       const TextLook& look = {});
// A line that begins at the point.
engine::Label* addLeftText(engine::Node* parent, const std::string& text, engine::Vec2 at,
                           const TextLook& look = {});
// Smaller when it is wider than that.
void shrinkToFit(engine::Label* text, float width);
// Hangs below the point and to its right.
QXMarkupTextBox* addMarkup(engine::Node* parent, const std::string& text, engine::Vec2 at, float width);

// "ui/public/bg2": the finest picture of that name that the device is for.
std::string backdropPicture(const std::string& name);
// Fills the window.
void addBackdrop(engine::Node* parent, const std::string& name);

// The node with everything on it.
void setOpacityOfAll(engine::Node* node, int opacity);
engine::TimedAction* fadeOfAll(float seconds, int from, int to);

// As what cannot be had is drawn; the node alone, not what is on it.
void setGrey(engine::Node* node, bool grey = true);

// A text on a dark band, readable over whatever it floats over.
engine::Node* createBand(const std::string& text, const TextLook& look);

// Stands on its point, and goes by itself. Whoever speaks may carry it along.
engine::Node* speechBubble(const std::string& text, float seconds);
