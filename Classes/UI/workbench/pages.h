#pragma once
// The pages of the workbench, each in a file of its own, and what they are put together from. A page is
// pageSize large and stands on its lower left corner.

#include <string>

#include "engine/text/label.h"
#include "engine/ui/control_button.h"

namespace workbench {

inline constexpr engine::Size pageSize{824, 768};

engine::Node* lookPage();
engine::Node* pickerPage();
engine::Node* picturesPage();
engine::Node* textPage();
engine::Node* motionPage();
engine::Node* touchPage();
engine::Node* controlsPage();
engine::Node* typingPage();
engine::Node* listsPage();
engine::Node* devicePage();
engine::Node* buttonsPage();
engine::Node* markupPage();
engine::Node* numbersPage();
engine::Node* fieldsPage();
engine::Node* dialogsPage();
engine::Node* chatPage();
engine::Node* ownedPage();
engine::Node* iconsPage();
engine::Node* generalsPage();
engine::Node* pagesPage();
engine::Node* gainsPage();
engine::Node* resultsPage();

// Both are centred on the point and added to the parent, which owns them.
engine::Label* addCaption(engine::Node* parent, const std::string& text, engine::Vec2 at, float size = 18);
engine::ControlButton* addButton(engine::Node* parent, const std::string& title, engine::Vec2 at,
                                 std::function<void()> pressed, engine::Size size = {170, 56});

template <class T>
T* put(engine::Node* parent, T* node, engine::Vec2 at) {
    node->setPosition(at);
    parent->addChild(node);
    return node;
}

}  // namespace workbench
