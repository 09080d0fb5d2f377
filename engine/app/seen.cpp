/*
 * Lists the visible nodes of the running scene, the overlay and the panels, from the lowest to the
 * topmost, with their boxes in frame pixels. Sighting walks each tree and narrows the clip on the
 * way down. The find functions search such a list from its end, so the topmost match wins. They
 * return pointers into the caller's list, which in turn points to the live nodes: neither may go
 * while a result is in use.
 */
#include "engine/app/seen.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <memory>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>

#include "engine/app/director.h"
#include "engine/app/panels.h"

namespace engine {
namespace {

using ToPixel = std::function<Vec2(Vec2)>;

// Points count upwards and pixels downwards, so the top left corner becomes the origin and the
// height stays positive. In a frame 768 high at scale 1, a box from y 20 to 70 runs from pixel 698
// to 748.
Rect pixelBox(const Rect& points, const ToPixel& toPixel) {
    const Vec2 upperLeft = toPixel({points.left(), points.top()});
    const Vec2 lowerRight = toPixel({points.right(), points.bottom()});
    return {upperLeft, {lowerRight.x - upperLeft.x, lowerRight.y - upperLeft.y}};
}

struct Sighting {
    std::function<bool(const Node&)> wanted;
    std::vector<Seen> seen;

    // An invisible node hides its whole subtree, while one that is merely not wanted still has its
    // children searched. Children with negative z lie below their parent and come before it; the
    // split at the first other child needs them sorted by z.
    void look(const Node& node, int depth, const Rect& clip, const ToPixel& toPixel) {
        if (!node.visible()) return;
        const auto own = node.clipBox();
        // A node's own clip box applies to its children only; the node itself is held against the
        // clip from above.
        const Rect inner = own ? pixelBox(*own, toPixel).intersection(clip) : clip;
        const auto& children = node.children();
        auto child = children.begin();
        for (; child != children.end() && (*child)->z() < 0; ++child)
            look(**child, depth + 1, inner, toPixel);
        if (!wanted || wanted(node)) add(node, depth, clip, toPixel);
        for (; child != children.end(); ++child) look(**child, depth + 1, inner, toPixel);
    }

    void add(const Node& node, int depth, const Rect& clip, const ToPixel& toPixel) {
        const Rect box = pixelBox(node.worldBox(), toPixel);
        if (box.intersects(clip)) seen.push_back({&node, depth, box, box.intersection(clip)});
    }
};

// Passes over nodes that are in the list but show nothing: those with an empty visible part or no
// opacity.
const Seen* topmost(const std::vector<Seen>& seen, const std::function<bool(const Node&)>& fits) {
    const auto found = std::find_if(seen.rbegin(), seen.rend(), [&](const Seen& entry) {
        const Size size = entry.part.size;
        return size.width > 0 && size.height > 0 && entry.node->opacity() > 0 && fits(*entry.node);
    });
    return found == seen.rend() ? nullptr : &*found;
}

bool endsWith(const std::string& text, const std::string& end) {
    return text.size() >= end.size() && text.compare(text.size() - end.size(), end.size(), end) == 0;
}

std::string plainName(const std::type_info& type) {
    // The demangled name is allocated with malloc, hence free. When demangling fails the pointer
    // is null and the raw name serves.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    const std::string full = name ? name.get() : type.name();
    const size_t colon = full.rfind("::");
    return colon == std::string::npos ? full : full.substr(colon + 2);
}

}  // namespace

// Scene and overlay share the view's mapping, while panels have their own. The order of the three
// searches is what puts panels on top.
std::vector<Seen> seenNodes(const std::function<bool(const Node&)>& wanted) {
    Sighting search{wanted, {}};
    const Rect screen({}, director().view().frameSize());
    const ToPixel fromScene = [](Vec2 point) { return director().view().toPixel(point); };
    const ToPixel fromPanel = [](Vec2 point) { return panels().toPixel(point); };
    if (const Node* scene = director().runningScene()) search.look(*scene, 0, screen, fromScene);
    if (const Node* overlay = director().overlay()) search.look(*overlay, 0, screen, fromScene);
    for (const Node* panel : panels().nodes()) search.look(*panel, 0, screen, fromPanel);
    return std::move(search.seen);
}

// The exact search covers the whole list first, so a label "Play" is found even beneath a "Play
// again".
const Seen* findText(const std::vector<Seen>& seen, const std::string& text) {
    if (const Seen* exact = topmost(seen, [&](const Node& node) { return node.shownText() == text; }))
        return exact;
    return topmost(seen, [&](const Node& node) { return node.shownText().find(text) != std::string::npos; });
}

const Seen* findPicture(const std::vector<Seen>& seen, const std::string& pathEnd) {
    return topmost(seen, [&](const Node& node) { return endsWith(node.shownPicture(), pathEnd); });
}

// The reference stays good, because an unordered_map does not move its elements when it grows.
const std::string& className(const Node& node) {
    // Scripts that wait for a screen ask this of every node in every frame.
    static std::unordered_map<std::type_index, std::string> names;
    const std::type_info& type = typeid(node);
    std::string& name = names[type];
    if (name.empty()) name = plainName(type);
    return name;
}

}  // namespace engine
