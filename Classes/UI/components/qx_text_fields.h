#pragma once
// The game's text fields. A tap on one opens the keyboard, a tap elsewhere closes it. Their place is the
// designed size: longer texts show their end.

#include "Classes/UI/components/keyboard_lift.h"
#include "engine/text/text_field.h"

// One line.
class QXCursorTextFieldTTF : public engine::TextField, public engine::TouchDelegate {
  public:
    static QXCursorTextFieldTTF* create(const std::string& placeholder, engine::Size designedSize,
                                        float fontSize = 20);
    bool init(const std::string& placeholder, engine::Size designedSize, float fontSize);

    void setDesignedSize(engine::Size size);
    // In characters; what would go beyond it is not taken at all.
    void setMaxLength(size_t length) { maxLength_ = length; }
    size_t getMaxLength() const { return maxLength_; }
    // Moves up with everything on it while the keyboard would cover the field.
    void setContainer(engine::Node* container) { container_ = container; }

    void insertText(const std::string& text) override;
    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void setContentSize(engine::Size) override;
    void onEnter() override;
    void onLeave() override;
    void visit(engine::Renderer& renderer, const engine::Affine& parent) override;
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;

  protected:
    // Without them, the return key closes the keyboard.
    virtual bool takesLineBreaks() const { return false; }
    virtual size_t lengthOf(const std::string& text) const;
    // One star a byte; an empty password shows nothing.
    std::string masked() const override;
    void refresh() override;
    bool isInField(const engine::Touch* touch) const;
    engine::Size textSize() const { return textSize_; }
    // Where the text lies in the field.
    virtual engine::Vec2 textOffset() const;

  private:
    void keyboardWillShow(const engine::Rect& keyboard);
    void keyboardWillHide();

    engine::Size designedSize_, textSize_;
    size_t maxLength_ = 30;
    engine::Weak<engine::Node> container_;
    KeyboardLift lift_;
};

// For the names that players give: twelve letters, of which those beyond ASCII count twice, and no space
// typed by itself.
class NameField : public QXCursorTextFieldTTF {
  public:
    static NameField* create(const std::string& placeholder, engine::Size designedSize, float fontSize = 20);
    void insertText(const std::string& text) override;

  protected:
    size_t lengthOf(const std::string& text) const override;
};

// Several lines, wrapped at the designed width. The length counts bytes, and a tap elsewhere leaves the
// keyboard open.
class QXMultiCursorTextFieldTTF : public QXCursorTextFieldTTF {
  public:
    static QXMultiCursorTextFieldTTF* create(const std::string& placeholder, engine::Size designedSize,
                                             float fontSize = 20);
    bool init(const std::string& placeholder, engine::Size designedSize, float fontSize);
    bool touchBegan(engine::Touch* touch) override;

  protected:
    bool takesLineBreaks() const override { return true; }
    size_t lengthOf(const std::string& text) const override { return text.size(); }
    engine::Vec2 textOffset() const override;
};

// The one that scripts make: its length counts bytes, and a text that is too long runs out of its place.
class CursorTextField : public QXCursorTextFieldTTF {
  public:
    static CursorTextField* create(const std::string& placeholder, engine::Size designedSize,
                                   float fontSize = 20);
    void visit(engine::Renderer& renderer, const engine::Affine& parent) override {
        TextField::visit(renderer, parent);
    }

  protected:
    size_t lengthOf(const std::string& text) const override { return text.size(); }
    engine::Vec2 textOffset() const override { return {0, (contentSize().height - textSize().height) / 2}; }
};
