// What scripts do to single nodes of a layout.

#include <algorithm>

#include "Classes/UI/lua/qx_layout_file_proxy.h"
#include "engine/io/files.h"
#include "engine/render/nine_slice.h"
#include "engine/render/particles.h"
#include "engine/script/script_types.h"
#include "engine/text/picture_label.h"

using namespace engine;

namespace {

// The names that nodeToType tests. Taking one out would switch its test off, not make it fail.
constexpr const char* layoutTypes[] = {"Sprite",     "ControlButton", "Layer",         "ColourLayer",
                                       "ScrollView", "NineSlice",     "Label",         "BitmapLabel",
                                       "Menu",       "MenuItem",      "ParticleSystem"};

// The part of the look that BitmapLabel, Sprite and NineSlice have in common; Label and
// ParticleSystem copy a selection of their own.
void copyLook(Node& target, const Node& pattern) {
    target.setOpacity(pattern.opacity());
    target.setColour(pattern.colour());
    target.setBlend(pattern.blend());
}

void copyOwn(Label& target, const Label& pattern) {
    target.setStyle(pattern.style());
    target.setOpacity(pattern.opacity());
}

void copyOwn(BitmapLabel& target, const BitmapLabel& pattern) {
    target.setFont(pattern.font());
    copyLook(target, pattern);
}

void copyOwn(Sprite& target, const Sprite& pattern) {
    target.setFrame(pattern.frame());
    target.setFlipX(pattern.flipX());
    target.setFlipY(pattern.flipY());
    copyLook(target, pattern);
}

void copyOwn(NineSlice& target, const NineSlice& pattern) {
    target.setFrame(pattern.frame());
    target.setStretched(pattern.stretched());
    copyLook(target, pattern);
}

void copyOwn(ParticleSystem& target, const ParticleSystem& pattern) {
    target.style = pattern.style;
    target.setTexture(pattern.texture());
    target.setBlend(pattern.blend());
    target.setOpacityModifiesColour(pattern.opacityModifiesColour());
}

// Gives all kinds one signature, so that they fit into the table below. Kind selects the copyOwn
// overload, and the casts check both nodes: if either is of another kind, nothing is copied and no
// error is raised.
template <class Kind>
void copyAs(Node* target, Node* pattern) {
    auto* to = dynamic_cast<Kind*>(target);
    const auto* from = dynamic_cast<Kind*>(pattern);
    if (to && from) copyOwn(*to, *from);
}

// The name only selects a copier; the casts in copyAs decide whether it applies. A further kind
// needs a copyOwn overload and an entry here. For a name that is not listed, duplicate copies the
// placement alone.
constexpr struct {
    const char* type;
    void (*copy)(Node*, Node*);
} copiers[] = {{"Label", copyAs<Label>},
               {"BitmapLabel", copyAs<BitmapLabel>},
               {"Sprite", copyAs<Sprite>},
               {"NineSlice", copyAs<NineSlice>},
               {"ParticleSystem", copyAs<ParticleSystem>}};

void copyPlacement(Node& target, const Node& pattern) {
    target.setPosition(pattern.position());
    target.setContentSize(pattern.contentSize());
    target.setAnchor(pattern.anchor());
    target.setScale(pattern.scaleX(), pattern.scaleY());
    target.setRotation(pattern.rotation());
    target.setVisible(pattern.visible());
}

// With a scale of 2, text of size 20 in a box of 100 x 40 is set at size 40 in 200 x 80 and shown
// at 0.5, which is 20 in 100 x 40 again. Size and box must grow together, or the lines would break
// elsewhere. An empty font name keeps the present font.
void enlarge(Label& label, float scale, const std::string& font) {
    Label::Style style = label.style();
    style.size *= scale;
    style.box = {style.box.width * scale, style.box.height * scale};
    if (!font.empty()) style.font = font;
    label.setStyle(style);
    label.setScale(1 / scale);
}

}  // namespace

Object* QXLayoutFileProxy::nodeToType(Object* object, const std::string& type) {
    const bool known =
        std::find(std::begin(layoutTypes), std::end(layoutTypes), type) != std::end(layoutTypes);
    // Null comes back as null. A Label asked for as "Sprite" gives null too, while a type outside
    // the list returns it unchecked.
    return object && known && !isScriptType(*object, type.c_str()) ? nullptr : object;
}

QXLayoutFileProxy* QXLayoutFileProxy::deliverChildren(Node* from, Node* to) {
    // A copy, because removing and adding change the child lists while the loop runs. Its
    // references also keep each child alive while it has no parent.
    const std::vector<Ref<Node>> children = from->children();
    for (const auto& child : children) {
        child->stayWithParent();
        child->removeFromParent(false);
        to->addChild(child);
        child->setLoose();
    }
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::fixLabel(Node* node, float scale, bool recursive,
                                               const std::string& font) {
    // Written this way, the test turns away NaN as well as zero and negative scales; enlarge
    // divides by the scale.
    if (!(scale > 0)) return this;
    if (auto* label = dynamic_cast<Label*>(node)) enlarge(*label, scale, font);
    if (!recursive) return this;
    // Each level gets the same scale, not a product of the levels above.
    for (const auto& child : node->children()) fixLabel(child, scale, true, font);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::duplicate(Node* target, Node* pattern, const std::string& type) {
    if (!target || !pattern) return this;
    for (const auto& copier : copiers)
        if (type == copier.type) copier.copy(target, pattern);
    // Comes after the copiers, so that the pattern's content size stands whatever a new frame,
    // font or style did to it.
    copyPlacement(*target, *pattern);
    return this;
}

Object* touchedNodesChild(Node* node, float x, float y, const std::string& type) {
    if (!node) return nullptr;
    const Vec2 point = node->toNode({std::trunc(x), std::trunc(y)});
    // The first child hit decides. If it is of another type the result is null, and later children
    // under the same point are not tried.
    for (const auto& child : node->children())
        if (child->boundingBox().contains(point)) return QXLayoutFileProxy::nodeToType(child, type);
    return nullptr;
}
