#include "Classes/UI/components/plain_page.h"

#include "engine/app/director.h"
#include "engine/render/sprite.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"

namespace {

constexpr float headingSize = 44, choiceSize = 36;
constexpr float headingHeight = 0.6f, choiceHeight = 0.35f;  // in parts of the window
constexpr engine::ColourA veil{0, 0, 0, 150};

void addCentred(engine::Node* parent, engine::Node* child, float height) {
    const engine::Size window = engine::director().windowSize();
    child->setAnchor({0.5f, 0.5f});
    child->setPosition({window.width / 2, window.height * height});
    parent->addChild(child);
}

}  // namespace

void addPlainPage(engine::Node* parent, const PlainPage& page) {
    if (engine::Sprite* picture = engine::Sprite::create(page.picture)) addCentred(parent, picture, 0.5f);
    parent->addChild(engine::ColourLayer::create(veil));
    addCentred(parent, engine::Label::create(page.heading, headingSize), headingHeight);
    if (page.choice.empty()) return;
    engine::Menu* menu = engine::Menu::create();
    parent->addChild(menu);
    addCentred(menu,
               engine::MenuItem::createText(page.choice, choiceSize,
                                            [chosen = page.chosen](engine::MenuItem*) { chosen(); }),
               choiceHeight);
}
