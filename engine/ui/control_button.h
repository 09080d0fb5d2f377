#pragma once
// A push button: a background and a title that can differ in each state, and grows a little while pressed.

#include <array>
#include <optional>
#include <string>

#include "engine/ui/control.h"

namespace engine {

class ControlButton : public Control {
  public:
    // Either may be null. The size is that of the background, else of the title.
    static ControlButton* create(Node* background, Node* title = nullptr);
    static ControlButton* create(const std::string& title, float fontSize, Node* background = nullptr);
    bool init(Node* background, Node* title);

    // What a state does not have of its own it takes from the normal one.
    void setBackground(Node* background, ControlState state = ControlState::normal);
    Node* background(ControlState state = ControlState::normal) const;
    // The label that shows the titles; any node that holds text.
    void setTitleLabel(Node* label, ControlState state = ControlState::normal);
    Node* titleLabel(ControlState state = ControlState::normal) const;
    void setTitle(const std::string& title, ControlState state = ControlState::normal);
    std::string title(ControlState state = ControlState::normal) const;
    void setTitleColour(Colour colour, ControlState state = ControlState::normal);
    Colour titleColour(ControlState state = ControlState::normal) const;

    // Backgrounds are stretched to it; zero: each keeps its own size.
    void setPreferredSize(Size size);
    void setZoomOnTouch(bool zoom) { zoomOnTouch_ = zoom; }
    bool zoomOnTouch() const { return zoomOnTouch_; }

    void setHighlighted(bool highlighted) override;
    // Tints the backgrounds; titles keep their own colours.
    void setColour(Colour colour) override;
    // Reaches all children.
    void setOpacity(int opacity) override;
    void setContentSize(Size size) override;
    void onLeave() override;

  protected:
    void refresh() override;

  private:
    struct Look {
        Ref<Node> background, label;
        std::optional<std::string> title;
        std::optional<Colour> titleColour;
    };
    Look& look(ControlState state) { return looks_[indexOf(state)]; }
    const Look& look(ControlState state) const { return looks_[indexOf(state)]; }
    static size_t indexOf(ControlState state);
    void replacePart(Ref<Node>& part, Node* node, int z);
    void fitSize();
    void zoomTo(float factor);

    std::array<Look, 4> looks_;
    Size preferredSize_;
    bool zoomOnTouch_ = true;
    // The scale to come back to, while the button is bigger.
    std::optional<Vec2> restScale_;
};

}  // namespace engine
