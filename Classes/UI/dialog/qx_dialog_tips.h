#pragma once
// The one tip over the running scene: a note that goes by itself, a message with an OK button, or a question.
// While one is up, the next takes its place; but a note waits until the player has pressed a button.
//   QXDialogTips::popTips(gameText("NO_MONEY"));
//   QXDialogTips::popTips(gameText("BUY_MORE"), TipKind::question)
//       ->setCloseCallBack([this](bool ok) { ... });

#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/util/front.h"

enum class TipFrame { large, small };

class QXDialogTips : public engine::Layer {
  public:
    static constexpr int defaultPriority = -138;

    // Never null. A tip that is up keeps its frame, and forgets whom it would have told. Text without markup
    // is white.
    static QXDialogTips* popTips(const std::string& text, TipKind kind = TipKind::note,
                                 TipFrame frame = TipFrame::large);
    static bool isExist();
    static QXDialogTips* create(TipFrame frame);
    using Layer::init;
    bool init(TipFrame frame);

    // Each is told once which button closed the tip.
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    void setCloseCallBack(std::function<void(bool ok)> closed) { closed_ = std::move(closed); }

    void setDialogMsg(const std::string& markup);
    void setTextBoxPos(engine::Vec2 offset) { text_->setPosition(text_->position() + offset); }
    engine::Vec2 getDialogPosition() const { return text_->position(); }
    void resetButtons(bool withOk, bool withCancel);
    void autoRemoveAfter(float seconds);

    std::string shownText() const override { return text_->shownText(); }
    bool touchBegan(engine::Touch*) override { return visible(); }
    // The buttons go wherever the tip goes.
    void registerTouch() override;
    void onEnter() override;
    void onLeave() override;

  private:
    void show(const std::string& text, TipKind kind);
    void answer(bool ok);
    bool isAsking() const { return ok_->visible() || cancel_->visible(); }
    engine::Vec2 below(float fromMiddle) const;

    engine::Node* background_ = nullptr;
    QXMarkupTextBox* text_ = nullptr;
    QXButton *ok_ = nullptr, *cancel_ = nullptr;
    TipFrame frame_ = TipFrame::large;
    UIListener delegate_;
    std::function<void(bool)> closed_;
    std::string waiting_;  // the last note that came meanwhile
};
