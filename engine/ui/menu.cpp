/*
 * Lets one finger choose among items and calls the chosen one back. Menu follows the finger:
 * touchBegan() and touchMoved() select the item under it, touchEnded() lets go and then activates.
 * A MenuItem shows one of its looks by its enabled and selected flags. A ToggleItem shows one
 * child out of choices_ instead and passes both flags on to it.
 */
#include "engine/ui/menu.h"

#include "engine/text/label.h"
#include "engine/ui/listener.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/sizes.h"

namespace engine {
namespace {

constexpr float selectedZoom = 1.2f;

}  // namespace

MenuItem::MenuItem() { setAnchor({0.5f, 0.5f}); }

MenuItem* MenuItem::create(Node* normal, Node* selected, Node* disabled, Callback callback) {
    auto* item = make<MenuItem>();
    item->setLook(Look::normal, normal);
    item->setLook(Look::selected, selected);
    item->setLook(Look::disabled, disabled);
    item->setCallback(std::move(callback));
    return item;
}

MenuItem* MenuItem::createLabel(Node* label, Callback callback) {
    MenuItem* item = create(label, nullptr, nullptr, std::move(callback));
    item->setGrows(true);
    return item;
}

MenuItem* MenuItem::createText(const std::string& text, float fontSize, Callback callback) {
    return createLabel(Label::create(text, fontSize), std::move(callback));
}

void MenuItem::setLook(Look look, Node* node) {
    Ref<Node>& place = looks_[static_cast<size_t>(look)];
    if (place == node) return;
    if (place) removeChild(place);
    place = node;
    if (node) {
        node->setAnchor({0.5f, 0.5f});
        addChild(node);
        // Of the looks, the normal one alone sets the size; for another the old size is set again,
        // because setContentSize() is what centres the new node.
        setContentSize(look == Look::normal ? shownSize(node) : contentSize());
    }
    refresh();
}

void MenuItem::setContentSize(Size size) {
    Node::setContentSize(size);
    for (const Ref<Node>& look : looks_) {
        if (look) look->setPosition({size.width / 2, size.height / 2});
    }
}

void MenuItem::refresh() {
    const Look state = !enabled_ ? Look::disabled : selected_ ? Look::selected : Look::normal;
    const Node* shown = look(state) ? look(state) : look(Look::normal);
    for (const Ref<Node>& look : looks_) {
        if (look) look->setVisible(look == shown);
    }
}

void MenuItem::activate() {
    if (!enabled_ || !callback_) return;
    const auto held = holdWithAncestors(this);
    const Callback callback = callback_;  // it may be replaced meanwhile
    callback(this);
}

void MenuItem::setSelected(bool selected) {
    // The scale is multiplied, so selecting twice would grow the item by 1.44. An item at 0.5 goes
    // to 0.6 and back to 0.5.
    if (selected == selected_) return;
    selected_ = selected;
    if (growsWhenSelected_) {
        const float factor = selected ? selectedZoom : 1 / selectedZoom;
        setScale(scaleX() * factor, scaleY() * factor);
    }
    refresh();
}

void MenuItem::setEnabled(bool enabled) {
    enabled_ = enabled;
    refresh();
}

ToggleItem* ToggleItem::create(std::vector<Ref<MenuItem>> choices, Callback callback) {
    auto* item = make<ToggleItem>();
    item->choices_ = std::move(choices);
    item->setCallback(std::move(callback));
    item->setIndex(0);
    return item;
}

MenuItem* ToggleItem::choice() const { return index_ < choices_.size() ? choices_[index_].get() : nullptr; }

void ToggleItem::setIndex(size_t index) {
    if (index >= choices_.size()) return;
    // choices_ keeps the removed item alive. At the first call from create() the choice is not yet
    // a child, so nothing is removed.
    if (MenuItem* old = choice(); old && old->parent() == this) removeChild(old);
    index_ = index;
    MenuItem* shown = choices_[index];
    const Size size = shownSize(shown);
    setContentSize(size);
    shown->setPosition({size.width / 2, size.height / 2});
    // A choice that is not shown hears of no changes, so it catches up with the flags here.
    shown->setEnabled(enabled());
    shown->setSelected(selected());
    addChild(shown);
}

void ToggleItem::activate() {
    if (!enabled()) return;
    // Steps on before the callback, which thus reads the new index(). With three choices 2 goes to
    // (2 + 1) % 3 = 0. Without a callback it still steps.
    if (!choices_.empty()) setIndex((index_ + 1) % choices_.size());
    MenuItem::activate();
}

void ToggleItem::setSelected(bool selected) {
    MenuItem::setSelected(selected);
    if (choice()) choice()->setSelected(selected);
}

void ToggleItem::setEnabled(bool enabled) {
    MenuItem::setEnabled(enabled);
    if (choice()) choice()->setEnabled(enabled);
}

Menu::Menu() {
    setTouchPriority(defaultPriority);
    setTouchEnabled(true);
}

Menu* Menu::create(const std::vector<MenuItem*>& items) {
    auto* menu = make<Menu>();
    for (MenuItem* item : items) menu->addChild(item);
    return menu;
}

void Menu::alignVertically(float padding) {
    // Begins at -padding because the loop adds one gap too many. Two items 40 high with padding 5
    // give 85, so the column runs from 42.5 down to -42.5 and middle-anchored items stand at 22.5
    // and -22.5. Hidden items take up room too.
    float height = -padding;
    for (const Ref<Node>& item : children()) height += shownSize(item).height + padding;
    float top = height / 2;
    for (const Ref<Node>& item : children()) {
        const Size size = shownSize(item);
        item->setPosition({0, top - size.height * (1 - item->anchor().y)});
        top -= size.height + padding;
    }
}

void Menu::alignHorizontally(float padding) {
    float width = -padding;
    for (const Ref<Node>& item : children()) width += shownSize(item).width + padding;
    // Widths 60 and 40 with padding 5 give 105: the left edges lie at -52.5 and 12.5.
    float left = -width / 2;
    for (const Ref<Node>& item : children()) {
        const Size size = shownSize(item);
        item->setPosition({left + size.width * item->anchor().x, 0});
        left += size.width + padding;
    }
}

// The topmost one, where items overlap.
MenuItem* Menu::itemAt(const Touch* touch) const {
    for (auto child = children().rbegin(); child != children().rend(); ++child) {
        auto* item = dynamic_cast<MenuItem*>(child->get());
        // A disabled or hidden item lets the search go on to what it covers.
        if (item && item->visible() && item->enabled() &&
            Rect({}, item->contentSize()).contains(item->toNode(touch))) {
            return item;
        }
    }
    return nullptr;
}

void Menu::select(MenuItem* item) {
    if (item == selected_) return;
    if (selected_) selected_->setSelected(false);
    selected_ = item;
    if (item) item->setSelected(true);
}

bool Menu::touchBegan(Touch* touch) {
    if (!enabled_ || !visibleInTree() || isClippedAway(this, touch)) return false;
    MenuItem* item = itemAt(touch);
    if (!item) return false;
    // A second finger is kept from what lies behind, but chooses nothing.
    if (finger_ != noFinger && finger_ != touch->id()) return true;
    finger_ = touch->id();
    select(item);
    return true;
}

void Menu::touchMoved(Touch* touch) {
    if (finger_ != touch->id()) return;
    // Gives the finger up for good; merely sliding off an item clears the selection but still lets
    // the finger choose another.
    if (isDraggedAlong(this)) return letGo();
    select(itemAt(touch));
}

void Menu::touchEnded(Touch* touch) {
    if (finger_ != touch->id()) return;
    // Found before letGo() shrinks a grown item back, so the finger is tested against the size the
    // player sees.
    const Ref<MenuItem> chosen =
        enabled_ && visibleInTree() && !isDraggedAlong(this) ? itemAt(touch) : nullptr;
    letGo();
    if (chosen) chosen->activate();
}

void Menu::touchCancelled(Touch* touch) {
    if (finger_ == touch->id()) letGo();
}

void Menu::letGo() {
    finger_ = noFinger;
    select(nullptr);
}

void Menu::setTouchEnabled(bool enabled) {
    if (!enabled) letGo();
    Layer::setTouchEnabled(enabled);
}

void Menu::onLeave() {
    // Releases without activating, so that no item is still selected and grown when the menu comes
    // back.
    letGo();
    Layer::onLeave();
}

}  // namespace engine
