#pragma once
// A frame with a text field in it: a tap anywhere on it opens the keyboard.

#include "engine/text/text_field.h"
#include "engine/ui/control.h"

namespace engine {

class EditBox : public Control {
  public:
    // The background, which may be null, is stretched to the size; a zero size takes over that of the
    // background.
    static EditBox* create(Size size, Node* background, const std::string& placeholder,
                           const Label::Style& style);
    bool init(Size size, Node* background, const std::string& placeholder, const Label::Style& style);
    TextField* field() const { return field_; }
    void visit(Renderer& renderer, const Affine& parent) override;
    std::optional<Rect> clipBox() const override { return worldBox(); }

  private:
    Ref<TextField> field_;
};

}  // namespace engine
