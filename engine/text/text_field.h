#pragma once
// A label that the player types into while the keyboard is open for it.

#include "engine/input/ime.h"
#include "engine/text/label.h"

namespace engine {

class TextField;

// Is asked before anything happens to the field.
class TextFieldDelegate {
  public:
    virtual ~TextFieldDelegate() = default;
    // False refuses.
    virtual bool mayOpenKeyboard(TextField*) { return true; }
    virtual bool mayCloseKeyboard(TextField*) { return true; }
    // True: it is dealt with, the field does nothing. The return key comes as "\n"; by itself it closes the
    // keyboard.
    virtual bool insertText(TextField*, const std::string& /*text*/) { return false; }
    virtual bool deleteBackward(TextField*, const std::string& /*character*/) { return false; }
};

class TextField : public Label, public TextReceiver {
  public:
    static TextField* create(const std::string& placeholder, const Style& style);
    bool init(const std::string& placeholder, const Style& style);
    ~TextField() override;

    // What was typed, not what is shown.
    void setText(const std::string& text) override;
    const std::string& text() const override { return typed_; }
    void setPlaceholder(const std::string& placeholder);
    const std::string& placeholder() const { return placeholder_; }
    // Shows stars.
    void setSecure(bool secure);
    bool secure() const { return secure_; }
    // A delegate that is an Object may end before the field.
    void setDelegate(TextFieldDelegate* delegate);
    TextFieldDelegate* delegate() const;

    // False when it is refused.
    bool openKeyboard() { return inputMethod().attach(this); }
    bool closeKeyboard() { return inputMethod().detach(this); }
    bool isOpen() const { return inputMethod().receiver() == this; }

    bool mayAttach() override;
    bool mayDetach() override;
    void insertText(const std::string& text) override;
    void deleteBackward() override;
    void compose(const std::string& letters) override;
    Rect inputArea() const override { return worldBox(); }

    void onLeave() override;
    void draw(Renderer& renderer, const Affine& world) override;

  protected:
    // The text as it is shown while there is one.
    virtual std::string masked() const;
    // Shows what has changed.
    virtual void refresh();
    ColourA textColour() const override;

  private:
    bool showsPlaceholder() const { return typed_.empty() && composed_.empty(); }
    void drawCursor(Renderer& renderer, const Affine& world);

    std::string typed_, composed_, placeholder_;
    bool secure_ = false;
    TextFieldDelegate* delegate_ = nullptr;
    Weak<Object> delegateObject_;
    bool delegateIsObject_ = false;
};

}  // namespace engine
