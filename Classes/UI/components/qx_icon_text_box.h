#pragma once
// An icon followed by a text, whose first row begins level with the icon's top.

#include "Classes/UI/components/qx_markup_text_box.h"
#include "engine/render/sprite.h"

class QXIconTextBox : public engine::Node, public engine::TextHolder {
  public:
    // A text without markup is white. Null without an icon.
    static QXIconTextBox* create(engine::Sprite* icon, const std::string& text);
    bool init(engine::Sprite* icon, const std::string& text);

    void setText(const std::string& text) override { box_->setText(markedUp(text, textSize)); }
    const std::string& text() const override { return box_->text(); }
    void setTextBoxPos(engine::Vec2 position) { box_->setPosition(position); }

  private:
    static constexpr int textSize = 24;
    engine::Ref<QXMarkupTextBox> box_;
};
