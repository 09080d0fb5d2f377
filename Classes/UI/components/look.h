#pragma once
// How texts look, by what they are for. Scripts ask for the colours by name: lookColour "golden".
//   addText(this, gameText("SHOP_TITLE"), {512, 700}, look::heading);
//   addText(this, name, at, look::body.wrapped(300));

#include "engine/base/geometry.h"

struct TextLook {
    float size = 20;
    engine::Colour colour = {};
    float width = 0;  // wraps there, its lines centred

    constexpr TextLook sized(float letters) const { return {letters, colour, width}; }
    constexpr TextLook coloured(engine::Colour other) const { return {size, other, width}; }
    constexpr TextLook wrapped(float room) const { return {size, colour, room}; }
};

namespace look {

inline constexpr engine::Colour golden{255, 214, 120}, cream{247, 236, 200}, pale{176, 180, 190},
    green{140, 226, 120}, red{255, 128, 104}, ink{50, 30, 14}, inkRed{150, 30, 18}, inkGreen{24, 110, 28};

struct NamedColour {
    const char* name;
    engine::Colour colour;
};
inline constexpr NamedColour palette[] = {{"golden", golden}, {"cream", cream},      {"pale", pale},
                                          {"green", green},   {"red", red},          {"ink", ink},
                                          {"inkRed", inkRed}, {"inkGreen", inkGreen}};

// On dark ground.
inline constexpr TextLook title{30, golden}, heading{24, golden}, body{20, cream}, quiet{18, pale},
    good{20, green}, bad{20, red};
// On parchment and paper.
inline constexpr TextLook paperHeading{24, inkRed}, paper{20, ink}, paperGood{20, inkGreen},
    paperBad{20, inkRed};

}  // namespace look
