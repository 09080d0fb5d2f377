/*
 * Keeps one tip on stage and uses it again for the next text: popTips() finds it through
 * GameGlobal, where onEnter() enters it and onLeave() clears it. show() resets the tip and lays
 * out buttons, text and background; a note then goes by itself, while a message or a question
 * stays until a button calls answer(). That starts the fade, tells the listeners and posts the
 * note that came meanwhile.
 */
#include "Classes/UI/dialog/qx_dialog_tips.h"

#include <limits>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/model/game_global.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/scheduler.h"
#include "engine/render/nine_slice.h"

namespace {

enum Part { backgroundTag = 9, okTag, cancelTag, veilTag };

constexpr engine::Size largeFrame{480, 250}, smallFrame{400, 194};
constexpr float largeMargin = 90, smallMargin = 15, textWidthShare = 0.8f, textAboveMiddle = 35,
                buttonRoom = 40;
constexpr float noteSeconds = 1.5f, tipFadeSeconds = 1, doubleTapSeconds = 0.25f, buttonShare = 0.24f,
                buttonsBelowShare = 0.2f;
constexpr int aboveEverything = std::numeric_limits<int>::max(), textSize = 24;

engine::Node* createBackground(TipFrame frame) {
    const bool large = frame == TipFrame::large;
    engine::Node* background =
        engine::NineSlice::create(large ? "ui/public/panel_dark.png" : "ui/public/text_bg_0.png");
    if (background) background->setContentSize(large ? largeFrame : smallFrame);
    return background;
}

}  // namespace

QXDialogTips* QXDialogTips::popTips(const std::string& text, TipKind kind, TipFrame frame) {
    QXDialogTips* tip = GameGlobal::instance()->getPopingTips();
    // Only the last note is kept, as a further one overwrites waiting_. A message or a question
    // does not wait: it takes over the tip at once.
    if (tip && kind == TipKind::note && tip->isAsking()) {
        tip->waiting_ = text;
        return tip;
    }
    if (!tip) {
        tip = create(frame);
        engine::Scene* scene = engine::director().runningScene();
        // Without a scene the caller still gets a tip, but it is not on stage, so isExist() does
        // not know of it.
        if (scene) scene->addChild(tip, aboveEverything);
    }
    tip->show(text, kind);
    return tip;
}

bool QXDialogTips::isExist() { return GameGlobal::instance()->getPopingTips() != nullptr; }

QXDialogTips* QXDialogTips::create(TipFrame frame) { return engine::make<QXDialogTips>(frame); }

bool QXDialogTips::init(TipFrame frame) {
    frame_ = frame;
    background_ = createBackground(frame);
    // A plain node stands in for a missing picture, so that the text still has a parent.
    if (!background_) background_ = engine::Node::create();
    background_->setPosition(engine::Rect({}, contentSize()).centre());
    addChild(background_, 0, backgroundTag);
    text_ = addMarkup(background_, {}, {}, background_->contentSize().width * textWidthShare);
    text_->centreRows();
    cancel_ = addButton(this, {"ui/dialog/quxiao.png", {}, cancelTag}, [this] { answer(false); });
    ok_ = addButton(this, {"ui/dialog/queren.png", {}, okTag}, [this] { answer(true); });
    setTouchPriority(defaultPriority);
    setTouchEnabled(true);
    return true;
}

// The listeners of the former text are dropped here, so callers must set theirs after popTips()
// has returned.
void QXDialogTips::show(const std::string& text, TipKind kind) {
    // Ends a fade that is under way, whose last step would remove the tip now shown anew.
    stopAllActions();
    setTouchEnabled(true);
    setOpacityOfAll(background_, 255);
    delegate_ = {};
    closed_ = nullptr;
    // A note may have shrunk the frame, and the buttons are placed by its size, so it is restored
    // first. The buttons come before the text, whose layout depends on whether OK is visible.
    if (frame_ == TipFrame::large) background_->setContentSize(largeFrame);
    resetButtons(kind != TipKind::note, kind == TipKind::question);
    setDialogMsg(markedUp(text, textSize));
    if (kind == TipKind::note) autoRemoveAfter(noteSeconds);
}

void QXDialogTips::setDialogMsg(const std::string& markup) {
    text_->setText(markup);
    if (frame_ == TipFrame::small)
        background_->setContentSize({smallFrame.width, text_->getAllTextHeight() + smallMargin});
    else if (!ok_->visible())
        background_->setContentSize({largeFrame.width, text_->getAllTextHeight() + largeMargin});
    const engine::Size frame = background_->contentSize(), text = text_->contentSize();
    // Centred, unless a large frame has its OK button. That frame is 250 high with the buttons'
    // line at 75, so the text has to end at 115 or above: a text 30 high has its top at 160, one
    // 100 high at 115 + 100 = 215.
    float top = (frame.height + text.height) / 2;
    // Long texts grow upwards from the buttons, if there are any.
    if (frame_ == TipFrame::large && ok_->visible())
        top = std::max(frame.height / 2 + textAboveMiddle,
                       frame.height * (0.5f - buttonsBelowShare) + buttonRoom + text.height);
    text_->setPosition({(frame.width - text.width) / 2, top});
}

// The distance is a share of the frame's width, to the left if below 0: 0.24 of 480 is 115.2 to
// the right.
engine::Vec2 QXDialogTips::below(float fromMiddle) const {
    const engine::Size frame = background_->contentSize();
    return background_->position() +
           engine::Vec2{fromMiddle * frame.width, -buttonsBelowShare * frame.height};
}

void QXDialogTips::resetButtons(bool withOk, bool withCancel) {
    const float apart = withOk && withCancel ? buttonShare : 0;
    ok_->setVisible(withOk);
    ok_->setPosition(below(apart));
    cancel_->setVisible(withCancel);
    cancel_->setPosition(below(-apart));
    // The old veil goes first, or repeated calls would lay one over the other and darken the
    // screen.
    removeChildByTag(veilTag);
    if (!isAsking()) return;
    engine::Node* veil = addVeil(this);
    veil->setTag(veilTag);
    veil->setZ(-1);
}

// Hiding the buttons also makes isAsking() false, so from here on a note may take over the tip.
// With the 1.5 seconds of a note, the tip stops taking touches after 1.75 and is gone after 2.5.
void QXDialogTips::autoRemoveAfter(float seconds) {
    resetButtons(false, false);
    const auto fade = engine::tween(tipFadeSeconds, 255, 0, [this](engine::Node*, float opacity) {
        setOpacityOfAll(background_, static_cast<int>(opacity));
    });
    runAction(engine::sequence({engine::delay(seconds), fade, engine::removeSelf()}));
    // Whoever plays on need not wait for the last shimmer; but a second tap on its button stays here.
    runAction(engine::sequence(
        {engine::delay(seconds + doubleTapSeconds), engine::call([this] { setTouchEnabled(false); })}));
}

// A waiting note is handed to the scheduler by its text alone, so the posted call does not need
// this tip. If another question is up by then, popTips() makes the note wait again.
void QXDialogTips::answer(bool ok) {
    // Both are emptied before the calls, so each is told once. The fade starts before them too: if
    // a listener calls popTips(), show() stops that fade and the tip stays.
    const auto delegate = std::exchange(delegate_, {}).hold();
    const auto closed = std::exchange(closed_, nullptr);
    autoRemoveAfter(0);
    // From here on the tip may be shown anew, for another question.
    if (delegate) delegate->nodeDialogYesNo(this, ok);
    if (closed) closed(ok);
    // In the coming frame: the answer may have led to another scene.
    if (!waiting_.empty()) engine::scheduler().post([text = std::exchange(waiting_, {})] { popTips(text); });
}

void QXDialogTips::registerTouch() {
    Layer::registerTouch();
    for (QXButton* button : {cancel_, ok_}) button->setHandlerPriority(touchPriority());
}

void QXDialogTips::onEnter() {
    Layer::onEnter();
    GameGlobal::instance()->setPopingTips(this);
}

void QXDialogTips::onLeave() {
    Layer::onLeave();
    // A callback without an answer is dropped as the tip leaves, since what it captured may go
    // with the screen.
    closed_ = nullptr;
    GameGlobal::instance()->setPopingTips(nullptr);
}
