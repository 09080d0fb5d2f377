#pragma once
// The four looks of a question:
//   QXYesNoDialog::ask(this, gameText("SELL_IT"), [this](bool yes) { if (yes) sell(); });

#include "Classes/UI/dialog/question_dialog.h"

// No on the left, yes on the right.
class QXYesNoDialog : public QuestionDialog {
  public:
    static QXYesNoDialog* ask(engine::Node* parent, const std::string& text,
                              std::function<void(bool yes)> answered);
    static QXYesNoDialog* create();
    // With less room for the text.
    static QXYesNoDialog* create(const std::string& yesPicture, const std::string& noPicture);
    using QXBlockTouchLayer::init;
    struct Look;
    bool init(const std::string& yesPicture, const std::string& noPicture, const Look& look);
};

// With a title and a box to tick against further reminders. Yes on the left, no on the right.
class QXYesNoKeepDialog : public QuestionDialog {
  public:
    static QXYesNoKeepDialog* create(const std::string& yesPicture, const std::string& noPicture);
    using QXBlockTouchLayer::init;
    bool init(const std::string& yesPicture, const std::string& noPicture);

    void setTitle(const std::string& title) { title_->setText(title); }
    // White where it has no markup.
    void setDialogMsg(const std::string& text) override;

  private:
    void tick();
    engine::Label* title_ = nullptr;
    engine::MenuItem* box_ = nullptr;
    bool ticked_ = false;
};

// In a frame of the caller's. It can be moved to any touch priority.
class QXYesNoPritoryDialog : public QuestionDialog {
  public:
    static QXYesNoPritoryDialog* create(const std::string& framePicture, const std::string& yesPicture,
                                        const std::string& noPicture);
    using QXBlockTouchLayer::init;
    bool init(const std::string& framePicture, const std::string& yesPicture, const std::string& noPicture);
};

// Two large pictures with a text each, to choose from; the second one counts as yes. It can be closed without
// an answer.
class QXYesNoTxtDialog : public QuestionDialog {
  public:
    static QXYesNoTxtDialog* create(const std::string& background, const std::string& secondPicture,
                                    const std::string& firstPicture);
    using QXBlockTouchLayer::init;
    bool init(const std::string& background, const std::string& secondPicture,
              const std::string& firstPicture);
    void setOptionTexts(const std::string& first, const std::string& second);

  private:
    engine::MenuItem* option(const std::string& picture, Answer answer);
    QXMarkupTextBox* texts_[2] = {};
};
