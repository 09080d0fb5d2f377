/*
 * Builds four question dialogs on a shared base. Each init() puts up the frame, then the touch
 * blocker, and gives up with false if either fails; only then come text and answer buttons. The
 * order of the items handed to addMenu() decides which answer stands on the left, and it differs
 * between the dialogs. The texts follow after creation, through setDialogMsg() or
 * setOptionTexts().
 */
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"

#include "Classes/UI/components/screen_parts.h"
#include "engine/app/director.h"

namespace {

constexpr char plainFrame[] = "ui/dialog/kuang01.png", highFrame[] = "ui/dialog/kuang02.png";
constexpr char tickedPicture[] = "ui/vip/gou.png", untickedPicture[] = "ui/vip/goubg.png";
// One below the blocking layer's priority. QXYesNoDialog and QXYesNoTxtDialog move there; the
// other two keep what the blocker's init() leaves them.
constexpr int besideTheBlocker = QXBlockTouchLayer::getBlockPriority() - 1, aboveScreen = 2000;
constexpr float messageHeight = 0.8f, messageWidth = 0.7f, spacing = 40, buttonsBelow = -50;

}  // namespace

struct QXYesNoDialog::Look {
    float messageWidth, buttonsBelow, spacing;
};

QXYesNoDialog* QXYesNoDialog::create() {
    constexpr Look wide{0.8f, -48, 70};
    return engine::make<QXYesNoDialog>("ui/dialog/queren.png", "ui/dialog/quxiao.png", wide);
}

QXYesNoDialog* QXYesNoDialog::create(const std::string& yesPicture, const std::string& noPicture) {
    constexpr Look narrow{messageWidth, ::buttonsBelow, ::spacing};
    return engine::make<QXYesNoDialog>(yesPicture, noPicture, narrow);
}

QXYesNoDialog* QXYesNoDialog::ask(engine::Node* parent, const std::string& text,
                                  std::function<void(bool yes)> answered) {
    QXYesNoDialog* dialog = create();
    dialog->setDialogMsg(markedUp(text, 24));
    dialog->onAnswer(std::move(answered));
    parent->addChild(dialog, aboveScreen);
    return dialog;
}

bool QXYesNoDialog::init(const std::string& yesPicture, const std::string& noPicture, const Look& look) {
    if (!addFrame(plainFrame) || !QXBlockTouchLayer::init()) return false;
    setTouchPriority(besideTheBlocker);
    addMessage(messageHeight, look.messageWidth);
    addMenu({answerItem(noPicture, no), answerItem(yesPicture, yes)}, {0, look.buttonsBelow}, look.spacing);
    return true;
}

QXYesNoKeepDialog* QXYesNoKeepDialog::create(const std::string& yesPicture, const std::string& noPicture) {
    return engine::make<QXYesNoKeepDialog>(yesPicture, noPicture);
}

bool QXYesNoKeepDialog::init(const std::string& yesPicture, const std::string& noPicture) {
    if (!addFrame(plainFrame) || !QXBlockTouchLayer::init()) return false;
    addMessage(messageHeight, messageWidth);
    title_ = addText(frame_, {}, inFrame({0.5f, 0.87f}));
    addMenu({answerItem(yesPicture, yes), answerItem(noPicture, no)}, {0, buttonsBelow}, spacing);

    const engine::Size window = engine::director().windowSize();
    // Shares of the window, not of the frame: a window of 1000 by 600 gives 20 to the left and 15
    // up. The label goes 35 to the right of where the menu ended up, so it has to follow
    // addMenu().
    const engine::Vec2 tickOffset{-0.02f * window.width, 0.025f * window.height};
    box_ = menuItem(untickedPicture, [this] { tick(); });
    const engine::Menu* menu = addMenu({box_}, tickOffset, 0);
    addLeftText(this, gameText("UI_BUZAITISHI"), menu->position() + engine::Vec2{35, 0});
    return true;
}

void QXYesNoKeepDialog::setDialogMsg(const std::string& text) {
    QuestionDialog::setDialogMsg(markedUp(text, 20));
}

void QXYesNoKeepDialog::tick() {
    if (!isHeard()) return;
    ticked_ = !ticked_;
    box_->setLook(engine::MenuItem::Look::normal,
                  engine::Sprite::create(ticked_ ? tickedPicture : untickedPicture));
    // The delegate hears only of changes, not of the start, so it has to take the box as unticked
    // until told. It may be gone by now; then just the box changes.
    if (auto delegate = delegate_.hold()) delegate->keyChecked(ticked_);
}

QXYesNoPritoryDialog* QXYesNoPritoryDialog::create(const std::string& framePicture,
                                                   const std::string& yesPicture,
                                                   const std::string& noPicture) {
    return engine::make<QXYesNoPritoryDialog>(framePicture, yesPicture, noPicture);
}

bool QXYesNoPritoryDialog::init(const std::string& framePicture, const std::string& yesPicture,
                                const std::string& noPicture) {
    constexpr float fromMiddle = 90, belowInHighFrame = -90;
    if (!addFrame(framePicture) || !QXBlockTouchLayer::init()) return false;
    addMessage(0.83f, messageWidth);
    engine::MenuItem* left = answerItem(noPicture, no);
    engine::MenuItem* right = answerItem(yesPicture, yes);
    // The high frame needs its buttons 90 down rather than 50. The items are set 90 to each side
    // by hand, after addMenu() has placed them, so they stay 180 apart whatever the widths of
    // their pictures.
    addMenu({left, right}, {0, framePicture == highFrame ? belowInHighFrame : buttonsBelow}, 0);
    left->setPosition({-fromMiddle, 0});
    right->setPosition({fromMiddle, 0});
    return true;
}

QXYesNoTxtDialog* QXYesNoTxtDialog::create(const std::string& background, const std::string& secondPicture,
                                           const std::string& firstPicture) {
    return engine::make<QXYesNoTxtDialog>(background, secondPicture, firstPicture);
}

bool QXYesNoTxtDialog::init(const std::string& background, const std::string& secondPicture,
                            const std::string& firstPicture) {
    if (!addFrame(background) || !QXBlockTouchLayer::init()) return false;
    setTouchPriority(besideTheBlocker);
    addMenu({option(secondPicture, yes), option(firstPicture, no)}, {}, spacing);
    // Only removes the dialog, so the asker can't count on getting an answer.
    engine::MenuItem* close = menuItem("ui/mission/guanbi.png", [this] { removeFromParent(); });
    const engine::Size size = frame_->contentSize();
    addMenu({close}, {0.45f * size.width, 0.4f * size.height}, 0);
    return true;
}

engine::MenuItem* QXYesNoTxtDialog::option(const std::string& picture, Answer answer) {
    engine::MenuItem* item = answerItem(picture, answer);
    const engine::Size size = item->contentSize();
    // A margin of 4% stays on either side: on a picture 300 wide the text starts at 12 and takes
    // 276. texts_ has two places and is indexed by the answer, so no and yes must stay 0 and 1.
    texts_[answer] = addMarkup(item, {}, {0.04f * size.width, 0.55f * size.height}, 0.92f * size.width);
    texts_[answer]->centreRows();
    return item;
}

// Takes the first text before the second, while create() takes the second picture before the
// first; the first goes with no, the second with yes.
void QXYesNoTxtDialog::setOptionTexts(const std::string& first, const std::string& second) {
    texts_[no]->setText(first);
    texts_[yes]->setText(second);
}
