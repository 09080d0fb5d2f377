/*
 * Supplies the two helpers with which the pages place centred captions and buttons. Both set the
 * node up first and then hand it to put, which adds it to the parent and returns it, so a caller
 * can go on to change it.
 */
#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"

namespace workbench {

engine::Label* addCaption(engine::Node* parent, const std::string& text, engine::Vec2 at, float size) {
    engine::Label* label = engine::Label::create(text, size);
    label->setAnchor({0.5f, 0.5f});
    return put(parent, label, at);
}

engine::ControlButton* addButton(engine::Node* parent, const std::string& title, engine::Vec2 at,
                                 std::function<void()> pressed, engine::Size size) {
    constexpr float titleShare = 0.4f;
    // Its ends keep their width; its gloss goes with the height.
    constexpr engine::Rect middle{50, 0, 60, 62};
    engine::Node* background = engine::NineSlice::create("ui/public/button_plain.png", middle);
    // The title grows with the button: at the default height of 56 it is 56 * 0.4 = 22.4 in size.
    auto* button = engine::ControlButton::create(title, size.height * titleShare, background);
    button->setPreferredSize(size);
    button->on(engine::ControlEvent::upInside,
               [pressed = std::move(pressed)](engine::Control*, engine::ControlEvent) { pressed(); });
    return put(parent, button, at);
}

}  // namespace workbench
