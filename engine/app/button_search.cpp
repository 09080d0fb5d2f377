/*
 * Lists what can be pressed by going through the targeted touch handlers and matching their nodes
 * with those that seenNodes() finds on the screen. A Search holds that match for one call and
 * collects the buttons. A Button can later be asked whether the finger that is down went to it or
 * to something above it. For the effect of a tap, presentLook() puts the look of each seen node
 * into words, and hasChanged() compares three such looks.
 */
#include "engine/app/button_search.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/app/director.h"
#include "engine/app/seen.h"
#include "engine/render/sprite.h"
#include "engine/ui/control.h"
#include "engine/ui/menu.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/tap_targets.h"

namespace engine {
namespace {

std::string place(const Rect& box) {
    return std::to_string(std::lround(box.centre().x)) + " " + std::to_string(std::lround(box.centre().y));
}

// Of the button or of what it is made of.
std::string inscription(const Node& node) {
    // Depth first: the node's own text, then its picture, then the first visible child that yields
    // something.
    std::string words = node.shownText();
    if (words.empty()) words = node.shownPicture();
    for (const auto& child : node.children()) {
        if (!words.empty()) break;
        if (child->visible()) words = inscription(*child);
    }
    return words;
}

struct Search {
    std::map<const Node*, const Seen*> seen;
    std::vector<Button> buttons;

    // Keeps pointers into the list, so the list must outlive the Search.
    explicit Search(const std::vector<Seen>& nodes) {
        for (const Seen& node : nodes) seen[node.node] = &node;
    }
    // Aims at the middle of the part that shows, not of the whole node. A strip of 200 by 10 is
    // left out, since 10 is below 16.
    void add(Node* node, const TouchDelegate* taker) {
        constexpr float smallest = 16;  // else it is only an edge that peeps out of a list
        const auto found = seen.find(node);
        if (found == seen.end() || !node->visibleInTree()) return;
        const Seen& place = *found->second;
        const Size part = place.part.size;
        if (part.width < smallest || part.height < smallest) return;
        buttons.push_back({node, taker, place.part.centre(),
                           className(*node) + " at " + engine::place(place.part) + " " + inscription(*node)});
    }
    // The order counts: a taker that names its own targets is asked for them, whatever else it is.
    // For a menu the items become buttons, but the menu stays the taker, as it is what gets the
    // touch.
    void addFrom(TouchDelegate* taker) {
        if (const auto* several = dynamic_cast<const TapTargets*>(taker)) {
            for (Node* target : several->tapTargets()) add(target, taker);
        } else if (auto* menu = dynamic_cast<Menu*>(taker)) {
            for (const auto& child : menu->children())
                if (auto* item = dynamic_cast<MenuItem*>(child.get()); item && item->enabled())
                    add(item, taker);
        } else if (auto* control = dynamic_cast<Control*>(taker)) {
            if (control->enabled()) add(control, taker);
        } else if (auto* picture = dynamic_cast<Sprite*>(taker)) {
            add(picture, taker);
        }
    }
};

// A node is within itself. The walk ends at null when it does not meet the whole.
bool isWithin(const Node* node, const Node* whole) {
    while (node && node != whole) node = node->parent();
    return node;
}

bool holdsMore(const ScrollView& view) {
    const Size window = view.contentSize(), inner = view.containerSize();
    return (view.direction() != ScrollDirection::vertical && inner.width > window.width) ||
           (view.direction() != ScrollDirection::horizontal && inner.height > window.height);
}

std::string lookOf(const Seen& seen) {
    const Node& node = *seen.node;
    const Colour colour = node.colour();
    std::string look = place(seen.box) + "|" + node.shownText() + "|" + node.shownPicture();
    for (const int part : {int(colour.r), int(colour.g), int(colour.b), node.opacity()})
        look += "|" + std::to_string(part);
    return look;
}

}  // namespace

bool Button::isPressed() const {
    const TouchHandler* handler = touches().find(taker);
    if (!handler) return true;  // it has acted already, and is gone
    if (handler->owned.empty()) return false;
    // The menu owns the finger for all its items; only the selected one is pressed.
    const auto* item = dynamic_cast<const MenuItem*>(node.get());
    return !item || item->selected();
}

bool Button::isCovered() const {
    const Node* holder = nullptr;  // whoever was asked last
    for (const auto& handler : touches().targeted())
        if (!handler->owned.empty()) holder = dynamic_cast<const Node*>(handler->delegate);
    // A list that scrolls under the finger holds the button, and a child belongs to it: neither
    // covers it.
    if (!holder || isWithin(holder, node) || isWithin(node, holder)) return false;
    const auto seen = seenNodes([holder](const Node& other) { return &other == holder; });
    return !seen.empty() && seen.front().part.contains(pixel);
}

std::vector<Button> seenButtons() {
    const std::vector<Seen> nodes = seenNodes();
    Search search(nodes);
    for (const auto& handler : touches().targeted()) search.addFrom(handler->delegate);
    // A member of a local is not moved by itself on return; without this the list would be copied.
    return std::move(search.buttons);
}

std::vector<Button> seenViews() {
    const std::vector<Seen> nodes = seenNodes();
    Search search(nodes);
    for (const auto& handler : touches().targeted())
        if (auto* view = dynamic_cast<ScrollView*>(handler->delegate); view && holdsMore(*view))
            search.add(view, view);
    return std::move(search.buttons);
}

Look presentLook() {
    Look look;
    for (const Seen& seen : seenNodes()) look.emplace(seen.node, lookOf(seen));
    return look;
}

// The step from earlier to before shows what moves by itself. If a clock changed then, and now the
// clock and a label, the label makes it true; the clock alone does not. A node that came or went
// counts as changed. std::includes needs sorted ranges, which the sets provide.
bool hasChanged(const Look& earlier, const Look& before, const Look& now) {
    const auto difference = [](const Look& a, const Look& b) {
        std::set<const Node*> nodes;
        for (const auto& entry : a)
            if (!b.count(entry)) nodes.insert(entry.first);
        for (const auto& entry : b)
            if (!a.count(entry)) nodes.insert(entry.first);
        return nodes;
    };
    const auto restless = difference(earlier, before), changed = difference(before, now);
    return !std::includes(restless.begin(), restless.end(), changed.begin(), changed.end());
}

}  // namespace engine
