#pragma once
// The form for a problem report: what it is about, and the player's words.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/text/text_field.h"

class QXButton;
class QXMultiCursorTextFieldTTF;

class ReportView : public QXBlockTouchLayer, public engine::TextFieldDelegate {
  public:
    enum Tag { bug = 1001, complaint, idea, other };

    static ReportView* create() { return engine::make<ReportView>(); }
    bool init() override;
    void selectedTag(int tag);

    // A text is full once it is longer than that; what is pasted before is taken whole.
    static constexpr size_t fullAt = 250;
    bool insertText(engine::TextField* field, const std::string& text) override;

  private:
    void submit();
    void sent(bool done);

    int selected_ = bug;
    engine::Node* paper_ = nullptr;
    QXMultiCursorTextFieldTTF* text_ = nullptr;
    bool sending_ = false;
};
