#pragma once
// A text in several colours, fonts and sizes, written in the game's markup. Its position is its upper left
// corner: the rows hang below.

#include "Classes/UI/components/text_rows.h"
#include "Classes/util/property.h"
#include "engine/text/label.h"

struct MarkupOptions {
    float showHeight = 0;     // rows beyond it are left out; 0: all are shown
    bool fromBottom = false;  // the position is the lower left corner, and the oldest rows are left out
    bool xmlSafe = false;
};

class QXMarkupTextBox : public engine::Node, public engine::TextHolder {
  public:
    QXMarkupTextBox() : QXMarkupTextBox(Wrap::words, 0.1f) {}
    // As wide as the window, and empty.
    static QXMarkupTextBox* create();
    static QXMarkupTextBox* create(float width, const std::string& text, const MarkupOptions& options = {});
    bool init(float width, const std::string& text, const MarkupOptions& options);

    void setText(const std::string& text) override;
    const std::string& text() const override { return text_; }
    void appendString(const std::string& text) { setText(text_ + text); }
    // For what no tag styles.
    void setDefault(const TextStyle& style);
    void setMaxWidth(float width);
    float getMaxWidth() const { return width_; }
    void setOptions(const MarkupOptions& options);
    const MarkupOptions& options() const { return options_; }
    // Each in the middle of the width, which the box then always has.
    void centreRows();

    size_t getAllRow() const { return rows_.rows.size(); }
    // Also of the rows that are not shown.
    float getAllTextHeight() const { return rows_.height(); }
    PROPERTY(int, AutoCleanCount, 50)  // only scripts know what for

    // Also that of the text.
    void setOpacity(int opacity) override;
    void draw(engine::Renderer& renderer, const engine::Affine& world) override;
    std::string shownText() const override;

  protected:
    // `lift` raises the text above the bottom of its row, as a part of the row's height.
    QXMarkupTextBox(Wrap wrap, float lift) : wrap_(wrap), lift_(lift) {}

  private:
    void layOut();
    void showRows();

    const Wrap wrap_;
    const float lift_;
    std::string text_;
    float width_ = 0;
    MarkupOptions options_;
    bool centred_ = false;
    TextDefaults defaults_;
    std::vector<StyledText> styled_;
    TextRows rows_;
    struct Underline {
        engine::Rect place;
        engine::Colour colour;
    };
    std::vector<Underline> underlines_;
};

// The same for chat: rows are filled letter by letter, and the text stands on their bottom line.
class QXRichTextLabel : public QXMarkupTextBox {
  public:
    static QXRichTextLabel* create(float width, const std::string& text, const MarkupOptions& options = {});
    QXRichTextLabel() : QXMarkupTextBox(Wrap::letters, 0) {}
};
