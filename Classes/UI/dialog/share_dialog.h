#pragma once
// Tells of something worth sharing. Scripts show it; while one is up, the next takes its place.

#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/components/qx_markup_text_box.h"

class ShareDialog : public engine::Layer {
  public:
    struct Buttons {
        bool activity, close;
    };
    // Text without markup is light yellow. One that closes by itself has no buttons.
    static ShareDialog* popTips(const std::string& text, bool autoClose, Buttons buttons);
    static ShareDialog* create() { return engine::make<ShareDialog>(); }
    bool init() override;

    void setDialogMsg(const std::string& markup) { text_->setText(markup); }
    void resetButtons(Buttons buttons);
    void autoRemoveAfter(float seconds);

    void registerTouch() override;
    bool touchBegan(engine::Touch*) override { return true; }

  private:
    enum Tag { shareTag = 9, activityTag, closeTag };
    void tapped(int tag);
    engine::Vec2 inBackground(engine::Vec2 fromMiddle) const;

    engine::Sprite* background_ = nullptr;
    engine::Ref<QXMarkupTextBox> text_;
    QXButton *share_ = nullptr, *activity_ = nullptr, *close_ = nullptr;
};

// Base of panels that close when the player touches where they say; they keep the touch in any case.
class ClickRemoveDialog : public engine::Layer {
  public:
    ClickRemoveDialog();
    bool touchBegan(engine::Touch* touch) override;

  protected:
    virtual bool closeClickDlg(engine::Touch* touch) = 0;
};
