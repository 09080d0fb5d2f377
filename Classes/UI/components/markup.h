#pragma once
// The markup of the game's texts: "<f c=red s=24 u=1 />" styles what follows up to the next tag. The form for
// XML files writes "^f" and "_-" for the two ends.

#include <string>
#include <vector>

#include "engine/base/geometry.h"

struct TextStyle {
    std::string font = "serif";
    engine::Colour colour = {};
    float size = 30;
    bool underlined = false;
};

struct StyledText {
    std::string text;
    TextStyle style;
};

// What a text has where no tag says otherwise. Unless fixed, the first size of each text makes the style of
// that moment the new one.
struct TextDefaults {
    TextStyle style;
    bool fixed = false;
};

// Whatever is no markup is shown as it stands.
std::vector<StyledText> parseMarkup(const std::string& text, bool xmlSafe, TextDefaults& defaults);

// White for a name that is not known.
engine::Colour getPredefinedColorByStrId(const std::string& name);

// A text of the game's own with a tag before it. One that begins with a tag stays as it is.
std::string markedUp(const std::string& text, int size, engine::Colour colour = {});

// For whatever players have written, names and messages: shown letter by letter, also what looks like markup.
std::string literalText(const std::string& text, int size, engine::Colour colour = {});
