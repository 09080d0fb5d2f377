#pragma once
// Texts set in pictures of their own: a bitmap font with its descriptor, or a strip of digits.

#include <string>
#include <unordered_map>

#include "engine/text/label.h"

namespace engine {

class PictureLabel : public Node, public TextHolder {
  public:
    void setText(const std::string& text) override;
    const std::string& text() const override { return text_; }
    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownText() const override { return text_; }

  protected:
    PictureLabel() { setAnchor({0.5f, 0.5f}); }
    // Gives the pieces and the content size for text().
    virtual void layOut(std::vector<Piece>& pieces) = 0;

  private:
    std::string text_;
    TalliedText tally_;
    std::vector<Piece> pieces_;
};

// What a .fnt file says, with its pictures.
class BitmapFont : public Object {
  public:
    // Shared by path. Null, with a log line, when the file or a picture of it cannot be read.
    static BitmapFont* load(const std::string& path);
    bool init(const std::string& path);

    struct Character {
        Rect source;
        Vec2 offset;  // from the pen at the line's top left, downwards
        float advance = 0;
        Texture* page = nullptr;
    };
    // Null for characters that the font does not have.
    const Character* find(char32_t character) const;
    float lineHeight() const { return lineHeight_; }

  private:
    std::unordered_map<char32_t, Character> characters_;
    std::unordered_map<int, Ref<Texture>> pages_;
    float lineHeight_ = 0;
};

class BitmapLabel : public PictureLabel {
  public:
    // Null when the font cannot be loaded.
    static BitmapLabel* create(const std::string& text, const std::string& fontPath);
    bool init(const std::string& text, const std::string& fontPath);
    void setFont(BitmapFont* font);
    BitmapFont* font() const { return font_; }

  private:
    void layOut(std::vector<Piece>& pieces) override;
    Ref<BitmapFont> font_;
};

class DigitLabel : public PictureLabel {
  public:
    // The picture holds equal cells, row after row, that begin with the character `first`.
    struct Strip {
        std::string picture;
        Size cell;
        char first = '0';
    };
    // Null when the picture cannot be loaded.
    static DigitLabel* create(const std::string& text, const Strip& strip);
    bool init(const std::string& text, const Strip& strip);

  private:
    void layOut(std::vector<Piece>& pieces) override;
    Ref<Texture> texture_;
    Strip strip_;
};

}  // namespace engine
