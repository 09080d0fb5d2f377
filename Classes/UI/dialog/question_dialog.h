#pragma once
// Base of the dialogs that ask for a yes or a no. An answer is told once, and the dialog leaves; while nobody
// is there to be told, it stays.

#include <functional>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_markup_text_box.h"
#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "engine/render/sprite.h"
#include "engine/ui/menu.h"

class QuestionDialog : public QXBlockTouchLayer {
  public:
    // Told nodeDialogYesNo(this, yes); it tells several questions apart by their tags.
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    void onAnswer(std::function<void(bool yes)> answered) { answered_ = std::move(answered); }

    // As large as there is room for above the buttons.
    virtual void setDialogMsg(const std::string& markup);
    // Of the message's upper left corner, in the frame.
    void setDlgMsgPos(engine::Vec2 position) { message_->setPosition(position); }
    engine::Vec2 getDlgMsgPos() const { return message_->position(); }

    void registerTouch() override;

  protected:
    enum Answer { no, yes };

    // In the middle of the window. False when the picture is missing.
    bool addFrame(const std::string& picture);
    // Centred, its top at that height; both in parts of the frame's size.
    void addMessage(float height, float width);
    engine::MenuItem* menuItem(const std::string& picture, std::function<void()> tapped);
    engine::MenuItem* answerItem(const std::string& picture, Answer answer);
    // At a distance from the window's middle.
    engine::Menu* addMenu(const std::vector<engine::MenuItem*>& items, engine::Vec2 offset, float spacing);
    engine::Vec2 inFrame(engine::Vec2 part) const;
    bool isHeard() const { return answered_ || delegate_.hold(); }

    engine::Sprite* frame_ = nullptr;
    UIListener delegate_;

  private:
    void answer(bool yes);
    // Of the highest item, in the frame.
    float topOfMenus() const;

    engine::Ref<QXMarkupTextBox> message_;
    std::vector<engine::Menu*> menus_;
    std::function<void(bool)> answered_;
};
