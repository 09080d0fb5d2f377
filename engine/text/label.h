#pragma once
// Lines of text. Its content size is the measured size, at once after every change; nothing is uploaded
// before it is drawn. An empty text is as high as one line.

#include <string>

#include "engine/scene/node.h"
#include "engine/text/pieces.h"

namespace engine {

enum class Align { left, centre, right };
enum class VerticalAlign { top, centre, bottom };

// What shows a text, whatever draws it.
class TextHolder {
  public:
    virtual ~TextHolder() = default;
    virtual void setText(const std::string& text) = 0;
    virtual const std::string& text() const = 0;
};

class Label : public Node, public TextHolder {
  public:
    struct Style {
        std::string font = "serif";
        float size = 20;
        Size box;  // width 0: one line a "\n"; height 0: as high as the text
        Align align = Align::left;
        VerticalAlign vertical = VerticalAlign::top;
    };
    static Label* create(const std::string& text, float size = 20);
    static Label* create(const std::string& text, const Style& style);
    bool init(const std::string& text, const Style& style);

    void setText(const std::string& text) override;
    const std::string& text() const override { return text_; }
    void setStyle(const Style& style);
    const Style& style() const { return style_; }
    void setFontSize(float size);
    void setBox(Size box);
    void setAlign(Align align, VerticalAlign vertical = VerticalAlign::top);

    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownText() const override { return text_; }

  protected:
    virtual ColourA textColour() const { return tint(); }
    // On the base line, before the first and behind the last character.
    Vec2 textBegin() const { return begin_; }
    Vec2 textEnd() const { return end_; }

  private:
    struct PlacedGlyph {
        uint32_t glyph;
        Vec2 pen;
    };
    void layOut();
    void findPictures(float pixelsPerPoint);

    std::string text_;
    TalliedText tally_;
    Style style_;
    std::vector<PlacedGlyph> glyphs_;
    Vec2 begin_, end_;
    // What is drawn, for as long as the screen's scale and the shared pictures stay.
    std::vector<Piece> pieces_;
    float piecesScale_ = 0;
    int piecesGeneration_ = 0;
};

// Size of a text in one line, without a label.
Size measureText(const std::string& text, const std::string& font, float size);

}  // namespace engine
