/*
 * Lays out a question in a framed window and passes on the answer. addFrame() has to come first,
 * because inFrame() and addMessage() measure the frame; the message and the menus come before
 * setDialogMsg(), which fits the text in above the buttons. A tap on an answer item leads to
 * answer(), which tells the delegate, then the callback, and removes the dialog.
 */
#include "Classes/UI/dialog/question_dialog.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "engine/app/director.h"

bool QuestionDialog::addFrame(const std::string& picture) {
    frame_ = engine::Sprite::create(picture);
    if (!frame_) return false;
    addVeil(this);
    frame_->setPosition(engine::windowCentre());
    addChild(frame_);
    return true;
}

engine::Vec2 QuestionDialog::inFrame(engine::Vec2 part) const {
    return {frame_->contentSize().width * part.x, frame_->contentSize().height * part.y};
}

void QuestionDialog::addMessage(float height, float width) {
    message_ = QXMarkupTextBox::create(inFrame({width, 0}).x, {});
    message_->centreRows();
    // A width of 0.8 leaves 0.1 on either side: in a frame 500 wide, the box of 400 starts at 50.
    message_->setPosition(inFrame({(1 - width) / 2, height}));
    frame_->addChild(message_);
}

float QuestionDialog::topOfMenus() const {
    float top = 0;
    for (const engine::Menu* menu : menus_)
        for (const auto& item : menu->children())
            top = std::max(top, menu->position().y + item->position().y + item->contentSize().height / 2);
    // From the dialog's coordinates to the frame's, whose middle is the window's. With that middle
    // at 320, a frame 300 high and an item that reaches up to 220, the result is 220 - 320 + 150 =
    // 50.
    return top - engine::windowCentre().y + inFrame({0, 0.5f}).y;
}

void QuestionDialog::setDialogMsg(const std::string& markup) {
    constexpr float highest = 0.9f, gap = 6;
    message_->setText(markup);
    const float height = message_->getAllTextHeight(), floor = topOfMenus() + gap;
    engine::Vec2 at = message_->position();
    // The top rises as far as the text needs, but not past 0.9 of the frame; after that the text
    // shrinks. With a floor of 70, a frame 300 high and a text of 250, the top would be 320, is
    // held at 270, and the scale becomes 200 / 250 = 0.8.
    at.y = std::clamp(floor + height, at.y, std::max(at.y, inFrame({0, highest}).y));
    const float scale = std::min(1.0f, (at.y - floor) / std::max(height, 1.0f));
    message_->setScale(scale);
    // Half of the lost width goes to the left: a box of 400 at scale 0.8 moves by 40, which keeps
    // its middle in place.
    at.x += message_->getMaxWidth() * (1 - scale) / 2;
    message_->setPosition(at);
}

engine::MenuItem* QuestionDialog::menuItem(const std::string& picture, std::function<void()> tapped) {
    return engine::MenuItem::create(
        engine::Sprite::create(picture), nullptr, nullptr,
        [tapped = whileOnStage(this, std::move(tapped))](engine::MenuItem*) { tapped(); });
}

engine::MenuItem* QuestionDialog::answerItem(const std::string& picture, Answer answer) {
    engine::MenuItem* item = menuItem(picture, [this, answer] { this->answer(answer == yes); });
    item->setGrows(true);
    return item;
}

engine::Menu* QuestionDialog::addMenu(const std::vector<engine::MenuItem*>& items, engine::Vec2 offset,
                                      float spacing) {
    engine::Menu* menu = engine::Menu::create(items);
    menu->setPosition(engine::windowCentre() + offset);
    menu->alignHorizontally(spacing);
    addChild(menu);
    menus_.push_back(menu);
    return menu;
}

// The menus go wherever the dialog goes, one ahead of what keeps the touches from the screen.
void QuestionDialog::registerTouch() {
    QXBlockTouchLayer::registerTouch();
    for (engine::Menu* menu : menus_) menu->setTouchPriority(touchPriority() - 1);
}

void QuestionDialog::answer(bool yes) {
    if (!isHeard()) return;
    // Both are emptied before either is told, so a second tap during the calls does not repeat the
    // answer.
    const auto answered = std::exchange(answered_, nullptr);
    const auto delegate = std::exchange(delegate_, {}).hold();
    if (delegate) delegate->nodeDialogYesNo(this, yes);
    if (answered) answered(yes);
    removeFromParent();
}
