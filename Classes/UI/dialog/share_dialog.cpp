/*
 * Shows a text above the rest of the scene, with buttons to share it, open an activity or close.
 * popTips() is the way in: it reuses the dialog that is still running, found through a weak
 * pointer, or makes a new one, then sets text, buttons and timer afresh. A tap on a button starts
 * the removal and then does its work. A small base class for panels that close on a touch stands
 * beside it.
 */
#include "Classes/UI/dialog/share_dialog.h"

#include <limits>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/front.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

namespace {

constexpr int besideTheTip = -138, overTips = -140;
constexpr int shareBackgroundTag = 8, sharedActivity = 9;
constexpr float sharedTextWidth = 400, shareNoteSeconds = 1;

engine::Weak<ShareDialog>& shownShare() {
    static engine::Weak<ShareDialog> dialog;
    return dialog;
}

}  // namespace

ShareDialog* ShareDialog::popTips(const std::string& text, bool autoClose, Buttons buttons) {
    engine::Ref<ShareDialog> dialog = shownShare().get();
    if (!dialog || !dialog->running()) {
        dialog = create();
        shownShare() = dialog.get();
        if (engine::Scene* scene = engine::director().runningScene())
            scene->addChild(dialog, std::numeric_limits<int>::max());
    }
    // A reused dialog may still have its timed removal running, which would close the new text
    // early.
    dialog->stopAllActions();
    dialog->setDialogMsg(markedUp(text, 24, look::cream));
    dialog->resetButtons(autoClose ? Buttons{false, false} : buttons);
    if (autoClose) dialog->autoRemoveAfter(shareNoteSeconds);
    return dialog;
}

bool ShareDialog::init() {
    const engine::Vec2 middle = engine::Rect({}, contentSize()).centre();
    background_ = addPicture(this, {"ui/dialog/feed_bg.png", middle, shareBackgroundTag});
    // Half of 400 is divided by the width that inBackground() multiplies by again, so the text
    // starts 200 left of the middle on a background of any width.
    text_ =
        addMarkup(this, {}, inBackground({-sharedTextWidth / 2 / background_->contentSize().width, 0.32f}),
                  sharedTextWidth);
    text_->centreRows();
    const auto add = [this](const char* picture, Tag tag) {
        return addButton(this, {picture, inBackground({0.17f, -0.3f}), tag}, [this, tag] { tapped(tag); });
    };
    share_ = add("ui/dialog/feed_weib.png", shareTag);
    activity_ = add("ui/dialog/feed_ck.png", activityTag);
    close_ = add("ui/mission/guanbi.png", closeTag);
    // registerTouch() reaches for all three buttons, so they have to exist before touches are
    // switched on.
    setTouchPriority(besideTheTip);
    setTouchEnabled(true);
    return true;
}

engine::Vec2 ShareDialog::inBackground(engine::Vec2 fromMiddle) const {
    const engine::Size size = background_->contentSize();
    return background_->position() + engine::Vec2{fromMiddle.x * size.width, fromMiddle.y * size.height};
}

// The share button goes with the others, but never comes between them.
void ShareDialog::resetButtons(Buttons buttons) {
    activity_->setVisible(buttons.activity);
    activity_->setPosition(
        inBackground(buttons.close ? engine::Vec2{-0.18f, -0.3f} : engine::Vec2{0, -0.5f}));
    close_->setVisible(buttons.close);
    close_->setPosition(inBackground({0.39f, 0.44f}));
    // With both buttons the share button shows, with neither it goes; with just one of them it
    // stays as it was.
    if (buttons.activity == buttons.close) share_->setVisible(buttons.close);
}

void ShareDialog::autoRemoveAfter(float seconds) {
    activity_->setVisible(false);
    runAction(engine::sequence({engine::delay(seconds), engine::removeSelf()}));
}

void ShareDialog::registerTouch() {
    Layer::registerTouch();
    for (QXButton* button : {share_, activity_, close_}) button->setHandlerPriority(touchPriority());
}

void ShareDialog::tapped(int tag) {
    // The removal runs as an action, so text_ can still be read below.
    autoRemoveAfter(0);
    if (tag == shareTag) platform().shareSns(text_->text(), 0);
    if (tag == activityTag) engine::openScreen(screens::activity, {sharedActivity});
}

ClickRemoveDialog::ClickRemoveDialog() {
    setTouchPriority(overTips);
    setTouchEnabled(true);
}

bool ClickRemoveDialog::touchBegan(engine::Touch* touch) {
    if (closeClickDlg(touch)) removeFromParent();
    return true;
}
