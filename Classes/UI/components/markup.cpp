/*
 * Cuts a text with tags into pieces that each have a style, and writes such tags in front of other
 * texts. parseMarkup() looks for the marks and hands a MarkupReader the text before a tag, then
 * the tag itself. The reader gathers attributes in a pending style, which the next piece of text
 * takes with it. The defaults belong to the caller and may change during reading, so a style can
 * carry over from one text to the next.
 */
#include "Classes/UI/components/markup.h"

#include <cstdlib>

#include "Classes/UI/components/look.h"
#include "Classes/util/text.h"
#include "engine/base/log.h"

namespace {

struct Marks {
    std::string_view open, close;
};
constexpr Marks plainMarks{"<f", "/>"}, xmlSafeMarks{"^f", "_-"};

// What can still be read, and still fits a screen.
constexpr long smallestSize = 6, largestSize = 200;

struct NamedColour {
    std::string_view name;
    engine::Colour colour;
};
constexpr NamedColour namedColours[] = {
    {"red", {213, 30, 30}},         {"green", {45, 178, 67}},      {"blue", {30, 147, 228}},
    {"yellow", {212, 203, 52}},     {"purple", {198, 42, 249}},    {"grey", {127, 127, 127}},
    {"orange", {233, 100, 27}},     {"golden", {255, 163, 16}},    {"freshRed", {255, 36, 36}},
    {"lightBlue", {159, 179, 255}}, {"darkGrey", {157, 157, 157}},
};

// The game's tables write the colours of lamps. What is read shows the ones of its pictures instead.
struct PureColour {
    engine::Colour written, shown;
};
constexpr PureColour pureColours[] = {
    {{255, 0, 0}, look::red},      {{255, 36, 100}, look::red},   {{255, 90, 70}, look::red},
    {{255, 255, 0}, look::golden}, {{255, 247, 0}, look::golden}, {{0, 255, 0}, look::green},
    {{70, 251, 46}, look::green},
};

engine::Colour softened(engine::Colour colour) {
    for (const PureColour& pure : pureColours) {
        if (pure.written == colour) return pure.shown;
    }
    return colour;
}

// A name, or three numbers.
engine::Colour readColour(const std::string& value) {
    // Names are not softened: red gives 213,30,30 from the table, while 255,0,0 gives look::red.
    if (value.find(',') == std::string::npos) return getPredefinedColorByStrId(value);
    std::vector<std::string> parts;
    strsplit(value, ",", parts);
    // Missing numbers become empty strings and read as 0, and surplus ones are dropped, so 255,0
    // means 255,0,0. The cast to a byte wraps: 300 becomes 44.
    parts.resize(3);
    const auto part = [&](size_t i) {
        return static_cast<uint8_t>(std::strtol(parts[i].c_str(), nullptr, 10));
    };
    return softened({part(0), part(1), part(2)});
}

// Writes the plain form, so the result must be parsed with xmlSafe false. On the way back the
// colour passes through readColour(), which softens a pure 255,0,0 to look::red.
std::string tagFor(int size, engine::Colour colour) {
    return "<f c=" + std::to_string(colour.r) + "," + std::to_string(colour.g) + "," +
           std::to_string(colour.b) + " s=" + std::to_string(size) + " />";
}

class MarkupReader {
  public:
    MarkupReader(TextDefaults& defaults) : defaults_(defaults), style_(defaults.style) {}

    void addText(std::string_view text) {
        // Empty text leaves the pending style alone, so adjacent tags add up: c=red in one and
        // s=24 in the next both reach the words after them. Real text uses the style up, and the
        // next piece starts from the defaults.
        if (text.empty()) return;
        result_.push_back({std::string(text), style_});
        style_ = defaults_.style;
    }
    void applyTag(std::string_view tag) {
        std::vector<std::string> attributes;
        strsplit(tag, " ", attributes);
        for (const std::string& attribute : attributes) {
            // Two characters of key, then the value. A key without a value is passed over, and so
            // are empty parts between spaces.
            if (attribute.size() > 2) apply(attribute.substr(0, 2), attribute.substr(2));
        }
    }
    std::vector<StyledText> take() { return std::move(result_); }

  private:
    void apply(const std::string& key, const std::string& value) {
        if (key == "n=") {
            style_.font = value;
        } else if (key == "c=") {
            style_.colour = readColour(value);
        } else if (key == "s=") {
            setSize(std::strtol(value.c_str(), nullptr, 10));
        } else if (key == "u=") {
            style_.underlined = std::strtol(value.c_str(), nullptr, 10) != 0;
        } else if (key == "d=") {
            // The value does not matter. Attributes earlier in the same tag are lost as well,
            // later ones still apply.
            style_ = defaults_.style;
        } else {
            engine::log("Markup does not know " + key + value);
        }
    }
    // The whole pending style becomes the default, so order within a tag counts: c=red s=24 makes
    // red the default too, s=24 c=red does not. sizeSeen_ lasts as long as the reader, so one text
    // changes the defaults at most once. A value that is no number reads as 0 and ends up as 6.
    void setSize(long size) {
        style_.size = static_cast<float>(std::clamp(size, smallestSize, largestSize));
        if (defaults_.fixed || sizeSeen_) return;
        sizeSeen_ = true;
        defaults_.style = style_;
        defaults_.style.underlined = false;
    }

    TextDefaults& defaults_;
    TextStyle style_;
    std::vector<StyledText> result_;
    bool sizeSeen_ = false;
};

}  // namespace

std::vector<StyledText> parseMarkup(const std::string& text, bool xmlSafe, TextDefaults& defaults) {
    const Marks& marks = xmlSafe ? xmlSafeMarks : plainMarks;
    const std::string_view all = text;
    MarkupReader reader(defaults);
    size_t at = 0;
    while (true) {
        const size_t open = all.find(marks.open, at);
        const size_t close = open == all.npos ? open : all.find(marks.close, open + marks.open.size());
        // An opening mark that is never closed ends the search, and it is shown with the rest as
        // plain text.
        if (close == all.npos) break;
        // Comes before applyTag(), because this text still belongs to the style set by the tag
        // before it.
        reader.addText(all.substr(at, open - at));
        const size_t tag = open + marks.open.size();
        reader.applyTag(all.substr(tag, close - tag));
        at = close + marks.close.size();
    }
    reader.addText(all.substr(at));
    return reader.take();
}

engine::Colour getPredefinedColorByStrId(const std::string& name) {
    for (const NamedColour& entry : namedColours) {
        if (entry.name == name) return entry.colour;
    }
    return {};
}

std::string markedUp(const std::string& text, int size, engine::Colour colour) {
    if (text.compare(0, plainMarks.open.size(), plainMarks.open) == 0) return text;
    return tagFor(size, colour) + text;
}

std::string literalText(const std::string& text, int size, engine::Colour colour) {
    const std::string tag = tagFor(size, colour);
    // Each piece of text uses up its style, so the same tag has to follow every split. An opening
    // mark typed by a player is parted between its two letters and no longer found by
    // parseMarkup(). A closing mark needs no split, as it is looked for only after an opening one.
    std::string literal = tag;
    for (const char letter : text) {
        literal += letter;
        // A tag in between keeps these from meaning anything together with what follows.
        if (letter == '<' || letter == '\\') literal += tag;
    }
    return literal;
}
