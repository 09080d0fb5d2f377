#pragma once
// Binds a phone to the account: the player asks for a code by text message, and types it.

#include <string>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/text/text_field.h"

class CDKeyPrizeAck;
class QXButton;
class QXCursorTextFieldTTF;

namespace engine {
class Label;
struct HttpResponse;
}  // namespace engine

class QXMobileBindingPanle : public QXBlockTouchLayer, public engine::TextFieldDelegate {
  public:
    static QXMobileBindingPanle* create() { return engine::make<QXMobileBindingPanle>(); }
    bool init() override;
    void update(float) override { showWaiting(); }

    // Digits alone are taken.
    bool insertText(engine::TextField* field, const std::string& text) override;
    void askForCode();
    void confirm();
    // What the account's servers say when a code was asked for, as the player reads it.
    static std::string answerText(const engine::HttpResponse& response);

  private:
    QXCursorTextFieldTTF* addField(const char* placeholder, size_t length, float y);
    std::string number() const;
    // Tells when it is missing.
    bool hasNumber() const;
    static int secondsLeft();
    void showWaiting();
    void bound(const CDKeyPrizeAck& answer);

    engine::Node* paper_ = nullptr;
    QXCursorTextFieldTTF *number_ = nullptr, *code_ = nullptr;
    QXButton* ask_ = nullptr;
    engine::Node* cover_ = nullptr;  // in place of the button until another code may be asked for
    engine::Label* waiting_ = nullptr;
    static int64_t nextCodeAt_;  // milliseconds; closing the page does not shorten it
};
