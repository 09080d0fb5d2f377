#pragma once
// What a finger can press at this moment, and whether a tap has changed anything, for scripted play.

#include <set>
#include <string>
#include <vector>

#include "engine/input/touch.h"
#include "engine/scene/node.h"

namespace engine {

struct Button {
    Ref<Node> node;
    const TouchDelegate* taker;  // only to compare; the menu of an item
    Vec2 pixel;
    std::string name;  // the same one when its screen is opened again

    // Whether it has the finger that is down now, and nothing that lies over it.
    bool isPressed() const;
    // Something has that finger that can be seen there, and isn't a part of the button or the page around it.
    bool isCovered() const;
};

// Enabled and to be seen: items of menus, controls, pictures that take touches, and TapTargets.
std::vector<Button> seenButtons();
// Scroll views that hold more than they show.
std::vector<Button> seenViews();

// Every node that can be seen and how it looks.
using Look = std::set<std::pair<const Node*, std::string>>;
Look presentLook();
// Whether there is more to it than what had changed by itself just before.
bool hasChanged(const Look& earlier, const Look& before, const Look& now);

}  // namespace engine
