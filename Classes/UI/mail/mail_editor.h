/*
 * A panel that holds the recipient's name and a pointer to its input field: open() adds it to the
 * running scene, send() makes the request, and the answer either removes the panel or leaves it
 * for another try.
 */
#pragma once
// Writes a letter to another player, over any screen:
//   QXMailEditorPanle::open("Su Qing");

#include "Classes/UI/components/qx_block_touch_layer.h"

class QXCursorTextFieldTTF;
class SendMailRes;

class QXMailEditorPanle : public QXBlockTouchLayer {
  public:
    static QXMailEditorPanle* create(const std::string& recipient) {
        return engine::make<QXMailEditorPanle>(recipient);
    }
    static void open(const std::string& recipient);
    using QXBlockTouchLayer::init;
    bool init(const std::string& recipient);

    QXCursorTextFieldTTF* field() const { return field_; }
    void send();

  private:
    void sent(const SendMailRes& answer);
    void close() { removeFromParent(); }

    std::string recipient_;
    QXCursorTextFieldTTF* field_ = nullptr;
};
