#pragma once
// For numbers: it takes digits alone, and tells of each change.

#include "Classes/UI/components/qx_text_fields.h"

class AmountField : public QXCursorTextFieldTTF {
  public:
    static AmountField* create(engine::Size size, size_t digits, std::function<void()> changed);
    void insertText(const std::string& added) override;
    // 0 while it is empty.
    int value() const;

  protected:
    void refresh() override;

  private:
    std::function<void()> changed_;
};
