/*
 * Turns the class names and properties of a layout file into nodes. A registry maps each name to a
 * loader: create() builds the node from the properties, and apply() then sets what nodes have in
 * common, such as position or opacity. Most engine classes differ only in the function that makes
 * them, so two tables pair their names with such functions. The table a class stands in decides
 * which apply() it gets: the plain node's, or the layer's, which adds touch and control state.
 */
#include "engine/layout/node_loader.h"

#include "engine/render/nine_slice.h"
#include "engine/render/particles.h"
#include "engine/text/label.h"
#include "engine/text/picture_label.h"
#include "engine/ui/control_button.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/menu.h"
#include "engine/ui/scroll_view.h"

namespace engine {
namespace {

using layout::Properties;
using layout::Property;

// The new colour, weighted by its alpha, is added to what is there, so it can only brighten. A
// value of 0.4 at alpha 0.5 on top of 0.5 gives 0.7.
constexpr Blend additiveBlend{BlendFactor::sourceAlpha, BlendFactor::one};

// Calls the setter when the layout names the property.
template <class T, class Set>
void with(const Properties& properties, Property property, Set set) {
    // Without the property the setter is not called, and the node keeps what it had from create().
    if (properties.has(property)) set(properties.get<T>(property));
}

// A frame wins over a picture, whichever picture property the caller asks for. Null when the
// layout names neither.
Sprite* sprite(const Properties& p, Property picture = Property::picture) {
    if (p.has(Property::frame)) return Sprite::createFromFrame(p.text(Property::frame));
    return p.has(picture) ? Sprite::create(p.text(picture)) : nullptr;
}

NineSlice* nineSlice(const Properties& p, Property picture = Property::picture) {
    const Vec2 from = p.get<Vec2>(Property::stretchedFrom);
    const Rect stretched(from, p.size(Property::stretchedSize));
    if (p.has(Property::frame)) {
        SpriteFrame* frame = frames().find(p.text(Property::frame));
        // A frame that cannot be found ends in null; the picture is not tried instead.
        return frame ? NineSlice::createWith(frame, stretched) : nullptr;
    }
    return p.has(picture) ? NineSlice::create(p.text(picture), stretched) : nullptr;
}

// With a size of its own the picture is stretched to it.
Node* background(const Properties& p, Property picture) {
    if (p.has(Property::size)) return nineSlice(p, picture);
    return sprite(p, picture);
}

Label::Style labelStyle(const Properties& p) {
    Label::Style style;
    if (p.has(Property::font)) style.font = p.text(Property::font);
    // At least 1, so a font size of 0 or -5 becomes 1. Without the property the style's own
    // default goes through the same bound.
    style.size = std::max(p.get(Property::fontSize, style.size), 1.0f);
    style.box = p.size(Property::box);
    // Negative numbers become 0 before the cast to the enumeration, here and for the vertical
    // alignment.
    style.align = static_cast<Align>(std::max(p.get(Property::align, 0), 0));
    style.vertical = static_cast<VerticalAlign>(std::max(p.get(Property::verticalAlign, 0), 0));
    return style;
}

Node* makeSprite(const Properties& p) {
    Sprite* made = sprite(p);
    // An empty sprite rather than null, so that the node is still a Sprite for whoever takes it as
    // a member. The flips are not applied to it.
    if (!made) return Sprite::createEmpty();
    made->setFlipX(p.get(Property::flipX, false));
    made->setFlipY(p.get(Property::flipY, false));
    return made;
}

Node* makeNineSlice(const Properties& p) { return nineSlice(p); }
Node* makeLabel(const Properties& p) { return Label::create(p.text(Property::text), labelStyle(p)); }
Node* makeBitmapLabel(const Properties& p) {
    return BitmapLabel::create(p.text(Property::text), p.text(Property::font));
}
Node* makeParticles(const Properties& p) { return ParticleSystem::create(p.text(Property::file)); }

Node* makeColourLayer(const Properties& p) {
    // Made fully opaque. An opacity that the layout names is set later by apply().
    return ColourLayer::create(ColourA(p.get<Colour>(Property::colour), 255));
}

Node* makeGradientLayer(const Properties& p) {
    const ColourA start(p.get<Colour>(Property::colour), 255);
    // The end has an opacity of its own, because apply() knows only one for the whole node.
    // Without it the end is opaque, and a negative one counts as 0.
    const ColourA end(p.get<Colour>(Property::endColour),
                      static_cast<uint8_t>(std::max(p.get(Property::endOpacity, 255), 0)));
    return ColourLayer::createGradient(start, end, p.get(Property::direction, Vec2{0, -1}));
}

// Ties a state of the button to the properties that hold its picture and its title. A further
// state needs only a row in the table below.
struct ButtonLook {
    ControlState state;
    Property picture, text;
};
constexpr ButtonLook buttonLooks[] = {
    {ControlState::normal, Property::picture, Property::text},
    {ControlState::highlighted, Property::highlightedPicture, Property::highlightedText},
    {ControlState::disabled, Property::disabledPicture, Property::disabledText},
    {ControlState::selected, Property::selectedPicture, Property::selectedText},
};

Node* makeControlButton(const Properties& p) {
    // Font, size and alignment are read only when there is a normal text. Otherwise the button
    // starts with a null title, and the loop below may still set titles for other states.
    Label* title = p.has(Property::text) ? Label::create(p.text(Property::text), labelStyle(p)) : nullptr;
    ControlButton* button = ControlButton::create(nullptr, title);
    for (const ButtonLook& look : buttonLooks) {
        // States that the layout does not name are left as the button has them.
        if (p.has(look.picture)) button->setBackground(background(p, look.picture), look.state);
        if (p.has(look.text)) button->setTitle(p.text(look.text), look.state);
    }
    with<Colour>(p, Property::titleColour, [&](Colour colour) { button->setTitleColour(colour); });
    // The same property reaches the button twice: here as the preferred size, and later in apply()
    // as the content size. It also makes background() choose a stretched picture.
    if (p.has(Property::size)) button->setPreferredSize(p.size(Property::size));
    button->setZoomOnTouch(p.get(Property::zoomOnTouch, true));
    return button;
}

Node* makeEditBox(const Properties& p) {
    // The size serves twice: for the box itself, and in background(), where its presence means
    // that the picture is stretched.
    EditBox* box = EditBox::create(p.size(Property::size), background(p, Property::picture),
                                   p.text(Property::placeholder), labelStyle(p));
    box->field()->setSecure(p.get(Property::secure, false));
    return box;
}

Node* makeScrollView(const Properties& p) {
    ScrollView* view = ScrollView::create(p.size(Property::size));
    view->setContainerSize(p.size(Property::containerSize));
    // Without the property the view scrolls both ways; a negative number is raised to 0 before the
    // cast.
    const int direction = p.get(Property::scrollDirection, static_cast<int>(ScrollDirection::both));
    view->setDirection(static_cast<ScrollDirection>(std::max(direction, 0)));
    view->setBounces(p.get(Property::bounces, true));
    view->setClips(p.get(Property::clips, true));
    return view;
}

Node* makeMenu(const Properties&) { return Menu::create(); }

Node* makeMenuItem(const Properties& p) {
    MenuItem* item = MenuItem::create(sprite(p));
    const auto setLook = [&](MenuItem::Look look, Property picture) {
        // These looks come from picture files only, while the normal one, made by sprite(), may
        // also be a frame. A look that is not named is not touched.
        if (p.has(picture)) item->setLook(look, Sprite::create(p.text(picture)));
    };
    setLook(MenuItem::Look::selected, Property::selectedPicture);
    setLook(MenuItem::Look::disabled, Property::disabledPicture);
    // Set here because menu items are in the table of plain nodes, whose apply() does not read
    // this property. For controls LayerLoader::apply() does it.
    item->setEnabled(p.get(Property::enabled, true));
    return item;
}

using Make = Node* (*)(const Properties&);

// A class that differs from a plain node or layer only in how it is made.
template <class Base>
class MadeBy : public Base {
  public:
    explicit MadeBy(Make make) : make_(make) {}
    // Only the making is replaced; apply() is inherited from Base. That is why a class must be
    // listed in the table whose loader fits it.
    Node* create(const Properties& properties) override { return make_(properties); }

  private:
    Make make_;
};

// A class name as layout files write it, and the function that makes such a node.
struct EngineClass {
    const char* name;
    Make make;
};
// These get NodeLoader::apply(), so touch and control properties have no effect on them unless
// their make function reads them.
constexpr EngineClass nodeClasses[] = {
    {"Sprite", makeSprite},           {"NineSlice", makeNineSlice}, {"Label", makeLabel},
    {"BitmapLabel", makeBitmapLabel}, {"Particles", makeParticles}, {"MenuItem", makeMenuItem},
};
// These get LayerLoader::apply(), which also handles the touch settings and, for controls, the
// enabled and selected state.
constexpr EngineClass layerClasses[] = {
    {"ColourLayer", makeColourLayer},     {"GradientLayer", makeGradientLayer},
    {"ControlButton", makeControlButton}, {"EditBox", makeEditBox},
    {"ScrollView", makeScrollView},       {"Menu", makeMenu},
};

}  // namespace

Node* NodeLoader::create(const Properties&) { return Node::create(); }

// Changes only what the layout names, so defaults that create() chose for a class survive.
void NodeLoader::apply(Node* node, const Properties& p) {
    with<Vec2>(p, Property::size, [&](Vec2 size) { node->setContentSize({size.x, size.y}); });
    with<Vec2>(p, Property::position, [&](Vec2 position) { node->setPosition(position); });
    with<Vec2>(p, Property::anchor, [&](Vec2 anchor) { node->setAnchor(anchor); });
    with<bool>(p, Property::ignoresAnchor, [&](bool ignores) { node->setIgnoresAnchor(ignores); });
    with<Vec2>(p, Property::scale, [&](Vec2 scale) { node->setScale(scale.x, scale.y); });
    with<float>(p, Property::rotation, [&](float degrees) { node->setRotation(degrees); });
    with<bool>(p, Property::visible, [&](bool visible) { node->setVisible(visible); });
    with<int>(p, Property::z, [&](int z) { node->setZ(z); });
    with<int>(p, Property::tag, [&](int tag) { node->setTag(tag); });
    with<Colour>(p, Property::colour, [&](Colour colour) { node->setColour(colour); });
    with<int>(p, Property::opacity, [&](int opacity) { node->setOpacity(opacity); });
    // Can only switch additive drawing on. When the property is false or absent, the node keeps
    // its own blend.
    if (p.get(Property::additive, false)) node->setBlend(additiveBlend);
}

Node* LayerLoader::create(const Properties&) { return Layer::create(); }

void LayerLoader::apply(Node* node, const Properties& p) {
    NodeLoader::apply(node, p);
    auto* layer = dynamic_cast<Layer*>(node);
    // A node that is not a layer, such as a plain one standing in for a failed create(), has its
    // common properties by now and needs no more.
    if (!layer) return;
    // One setter takes both values, so the one that the layout leaves out is read back from the
    // layer. Naming only the priority thus does not change whether touches are swallowed.
    if (p.has(Property::touchPriority) || p.has(Property::swallowsTouches)) {
        layer->setTouchPriority(p.get(Property::touchPriority, layer->touchPriority()),
                                p.get(Property::swallowsTouches, layer->swallowsTouches()));
    }
    with<bool>(p, Property::touchEnabled, [&](bool enabled) { layer->setTouchEnabled(enabled); });
    if (auto* control = dynamic_cast<Control*>(layer)) {
        // Unlike the properties above, these two are set even when the layout is silent: a control
        // then ends up enabled and not selected.
        control->setEnabled(p.get(Property::enabled, true));
        control->setSelected(p.get(Property::selected, false));
    }
}

// The engine's names are entered before add() can be called, so a loader that the game adds under
// the same name replaces the engine's.
NodeLoaders::NodeLoaders() {
    loaders_["Node"] = Ref<NodeLoader>::adopt(new NodeLoader);
    loaders_["Layer"] = Ref<NodeLoader>::adopt(new LayerLoader);
    for (const EngineClass& c : nodeClasses) {
        loaders_[c.name] = Ref<NodeLoader>::adopt(new MadeBy<NodeLoader>(c.make));
    }
    for (const EngineClass& c : layerClasses) {
        loaders_[c.name] = Ref<NodeLoader>::adopt(new MadeBy<LayerLoader>(c.make));
    }
}

NodeLoader* NodeLoaders::find(const std::string& className) const {
    // Looked up without operator[], which would add an empty entry for each unknown name. The map
    // keeps its reference to the loader it returns.
    const auto found = loaders_.find(className);
    return found == loaders_.end() ? nullptr : found->second.get();
}

NodeLoaders& nodeLoaders() {
    // Built at the first call, so loaders can be registered even while other static objects are
    // still being set up.
    static NodeLoaders shared;
    return shared;
}

}  // namespace engine
