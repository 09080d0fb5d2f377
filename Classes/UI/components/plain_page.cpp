/*
 * Puts a picture, a plaque, a heading and perhaps one tappable text straight onto the parent. Each
 * is placed by addCentred in parts of the window, so the parent should have its origin in the
 * window's lower left corner.
 */
#include "Classes/UI/components/plain_page.h"

#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"

namespace {

constexpr float headingSize = 44, choiceSize = 36;
constexpr float headingHeight = 0.6f, choiceHeight = 0.35f;  // in parts of the window
constexpr engine::Size plaque{480, 190};
constexpr float plaqueHeight = 0.54f;

// In a window of 960 by 640, a height of 0.35 puts the child's middle at {480, 224}.
void addCentred(engine::Node* parent, engine::Node* child, float height) {
    const engine::Size window = engine::director().windowSize();
    child->setAnchor({0.5f, 0.5f});
    child->setPosition({window.width / 2, window.height * height});
    parent->addChild(child);
}

}  // namespace

void addPlainPage(engine::Node* parent, const PlainPage& page) {
    // A picture that cannot be made is left out, and the rest still comes.
    if (engine::Sprite* picture = engine::Sprite::create(page.picture)) addCentred(parent, picture, 0.5f);
    if (engine::Node* back = engine::NineSlice::create("ui/public/text_bg_0.png")) {
        back->setContentSize(plaque);
        addCentred(parent, back, plaqueHeight);
    }
    addCentred(parent, engine::Label::create(page.heading, headingSize), headingHeight);
    if (page.choice.empty()) return;
    engine::Menu* menu = engine::Menu::create();
    parent->addChild(menu);
    // The function is copied, so the page need not outlive this call.
    addCentred(menu,
               engine::MenuItem::createText(page.choice, choiceSize,
                                            [chosen = page.chosen](engine::MenuItem*) { chosen(); }),
               choiceHeight);
}
