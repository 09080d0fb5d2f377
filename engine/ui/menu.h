#pragma once
// A group of items under one touch registration. The item under the finger looks selected and is called
// back when the finger lets go on it.

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/layer.h"

namespace engine {

// Up to three looks, each any node. Taps count inside its content size, which setContentSize() may force.
class MenuItem : public Node {
  public:
    using Callback = std::function<void(MenuItem* sender)>;

    // A look that is missing is replaced by the normal one. The size is that of the normal look.
    static MenuItem* create(Node* normal, Node* selected = nullptr, Node* disabled = nullptr,
                            Callback callback = {});
    // These two grow while they are pressed.
    static MenuItem* createLabel(Node* label, Callback callback = {});
    static MenuItem* createText(const std::string& text, float fontSize, Callback callback = {});
    MenuItem();

    enum class Look { normal, selected, disabled };
    void setLook(Look look, Node* node);
    // Null when the item has none of its own.
    Node* look(Look look) const { return looks_[static_cast<size_t>(look)]; }

    // While it is pressed.
    void setGrows(bool grows) { growsWhenSelected_ = grows; }

    void setCallback(Callback callback) { callback_ = std::move(callback); }
    virtual void activate();
    virtual void setSelected(bool selected);
    virtual void setEnabled(bool enabled);
    bool selected() const { return selected_; }
    bool enabled() const { return enabled_; }
    void setContentSize(Size size) override;

  private:
    void refresh();
    Ref<Node> looks_[3];
    Callback callback_;
    bool selected_ = false, enabled_ = true, growsWhenSelected_ = false;
};

// Shows one of several items; each tap goes on to the next.
class ToggleItem : public MenuItem {
  public:
    static ToggleItem* create(std::vector<Ref<MenuItem>> choices, Callback callback = {});
    void setIndex(size_t index);
    size_t index() const { return index_; }
    MenuItem* choice() const;

    void activate() override;
    void setSelected(bool selected) override;
    void setEnabled(bool enabled) override;

  private:
    std::vector<Ref<MenuItem>> choices_;
    size_t index_ = 0;
};

// Stands at (0, 0); find its items by tag with childByTag().
class Menu : public Layer {
  public:
    static constexpr int defaultPriority = -128;

    static Menu* create(const std::vector<MenuItem*>& items = {});
    Menu();

    void setEnabled(bool enabled) { enabled_ = enabled; }
    bool enabled() const { return enabled_; }
    // In one row or column around the menu's position, in order of adding.
    void alignVertically(float padding = 5);
    void alignHorizontally(float padding = 5);

    bool touchBegan(Touch* touch) override;
    void touchMoved(Touch* touch) override;
    void touchEnded(Touch* touch) override;
    void touchCancelled(Touch* touch) override;
    void setTouchEnabled(bool enabled) override;
    void onLeave() override;

  private:
    MenuItem* itemAt(const Touch* touch) const;
    void select(MenuItem* item);
    void letGo();

    static constexpr int noFinger = -1;
    Ref<MenuItem> selected_;
    int finger_ = noFinger;
    bool enabled_ = true;
};

}  // namespace engine
