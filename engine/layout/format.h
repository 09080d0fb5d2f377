/*
 * Defines the vocabulary of layout files: signature, nesting limits, properties, value types,
 * targets and curves. Properties, targets and curves are stored as single bytes, and a table gives
 * each property its name, the type its value is read as and the limit for its numbers. The decoder
 * uses a property's number as the index of its row, so the enum and the table must keep the same
 * order, which is checked at compile time.
 */
#pragma once
// What the writer and the reader of layout files agree on; FORMAT.md tells how it lies in the file.

#include <array>
#include <cstdint>
#include <string_view>

namespace engine::layout {

constexpr std::string_view signature = "LYT1";
// Deeper trees are refused, and so are layouts within layouts beyond the second limit.
constexpr int deepestNode = 64, deepestSubLayout = 8;

// The file carries no type beside a value, so a property's type fixes how many bytes are read: one
// for a flag, four for a whole or real number, two for the index of a text, eight for a pair and
// three for a colour.
enum class Type : uint8_t { flag, whole, real, text, pair, colour };

// Numbers are part of the format: new ones go to the end.
enum class Property : uint8_t {
    // Numbers start at 0, so a 2 in the file means the anchor. An entry put in before it would
    // make existing files read as other properties, possibly with values of another length.
    position,
    size,
    anchor,
    scale,
    rotation,
    visible,
    z,
    tag,
    colour,
    opacity,
    additive,
    ignoresAnchor,
    picture,
    frame,
    flipX,
    flipY,
    stretchedFrom,
    stretchedSize,
    text,
    font,
    fontSize,
    box,
    align,
    verticalAlign,
    touchEnabled,
    touchPriority,
    swallowsTouches,
    endColour,
    endOpacity,
    direction,
    file,
    enabled,
    selected,
    handler,
    // Read as the number of a target below. The builder takes 1, the owner, when it is left out,
    // and raises a negative number to 0.
    handlerTarget,
    events,
    highlightedPicture,
    disabledPicture,
    selectedPicture,
    highlightedText,
    disabledText,
    selectedText,
    titleColour,
    zoomOnTouch,
    containerSize,
    scrollDirection,
    bounces,
    clips,
    placeholder,
    secure
};

struct PropertyInfo {
    Property property;
    std::string_view name;
    Type type;
    // Numbers reach from minus to plus the limit; in the file they are cut to it.
    float limit = 1e5f;
};

// Two to the power of 31, which a float holds exactly, unlike the largest int, which is one less.
// Whole numbers with this limit are taken uncut.
constexpr float anyWhole = 2147483648.0f;

// Rows without a limit of their own cut numbers to 100,000 either way, while an opacity of 300
// becomes 255. The cut is the same on both sides, so an alignment may also arrive as -2. Flags,
// texts and colours ignore the limit.
constexpr std::array properties = {
    PropertyInfo{Property::position, "position", Type::pair},
    PropertyInfo{Property::size, "size", Type::pair},
    PropertyInfo{Property::anchor, "anchor", Type::pair},
    PropertyInfo{Property::scale, "scale", Type::pair, 1000},
    PropertyInfo{Property::rotation, "rotation", Type::real},
    PropertyInfo{Property::visible, "visible", Type::flag},
    PropertyInfo{Property::z, "z", Type::whole, anyWhole},
    PropertyInfo{Property::tag, "tag", Type::whole, anyWhole},
    PropertyInfo{Property::colour, "colour", Type::colour},
    PropertyInfo{Property::opacity, "opacity", Type::whole, 255},
    PropertyInfo{Property::additive, "additive", Type::flag},
    PropertyInfo{Property::ignoresAnchor, "ignoresAnchor", Type::flag},
    PropertyInfo{Property::picture, "picture", Type::text},
    PropertyInfo{Property::frame, "frame", Type::text},
    PropertyInfo{Property::flipX, "flipX", Type::flag},
    PropertyInfo{Property::flipY, "flipY", Type::flag},
    PropertyInfo{Property::stretchedFrom, "stretchedFrom", Type::pair},
    PropertyInfo{Property::stretchedSize, "stretchedSize", Type::pair},
    PropertyInfo{Property::text, "text", Type::text},
    PropertyInfo{Property::font, "font", Type::text},
    PropertyInfo{Property::fontSize, "fontSize", Type::real, 300},
    PropertyInfo{Property::box, "box", Type::pair},
    PropertyInfo{Property::align, "align", Type::whole, 2},
    PropertyInfo{Property::verticalAlign, "verticalAlign", Type::whole, 2},
    PropertyInfo{Property::touchEnabled, "touchEnabled", Type::flag},
    PropertyInfo{Property::touchPriority, "touchPriority", Type::whole, anyWhole},
    PropertyInfo{Property::swallowsTouches, "swallowsTouches", Type::flag},
    PropertyInfo{Property::endColour, "endColour", Type::colour},
    PropertyInfo{Property::endOpacity, "endOpacity", Type::whole, 255},
    PropertyInfo{Property::direction, "direction", Type::pair},
    PropertyInfo{Property::file, "file", Type::text},
    PropertyInfo{Property::enabled, "enabled", Type::flag},
    PropertyInfo{Property::selected, "selected", Type::flag},
    PropertyInfo{Property::handler, "handler", Type::text},
    PropertyInfo{Property::handlerTarget, "handlerTarget", Type::whole, 2},
    PropertyInfo{Property::events, "events", Type::whole, anyWhole},
    PropertyInfo{Property::highlightedPicture, "highlightedPicture", Type::text},
    PropertyInfo{Property::disabledPicture, "disabledPicture", Type::text},
    PropertyInfo{Property::selectedPicture, "selectedPicture", Type::text},
    PropertyInfo{Property::highlightedText, "highlightedText", Type::text},
    PropertyInfo{Property::disabledText, "disabledText", Type::text},
    PropertyInfo{Property::selectedText, "selectedText", Type::text},
    PropertyInfo{Property::titleColour, "titleColour", Type::colour},
    PropertyInfo{Property::zoomOnTouch, "zoomOnTouch", Type::flag},
    PropertyInfo{Property::containerSize, "containerSize", Type::pair},
    PropertyInfo{Property::scrollDirection, "scrollDirection", Type::whole, 2},
    PropertyInfo{Property::bounces, "bounces", Type::flag},
    PropertyInfo{Property::clips, "clips", Type::flag},
    PropertyInfo{Property::placeholder, "placeholder", Type::text},
    PropertyInfo{Property::secure, "secure", Type::flag},
};

// Goes through the rows that exist, so a row out of place stops the build. A property added to the
// enum needs its own row as well, since the decoder accepts numbers up to the last row.
constexpr bool tableFollowsEnum() {
    for (size_t i = 0; i < properties.size(); ++i) {
        if (static_cast<size_t>(properties[i].property) != i) return false;
    }
    return true;
}
static_assert(tableFollowsEnum());

// Who gets a member or handler by its name.
enum class Target : uint8_t { none, owner, root };

// How a value goes from one key to the next.
enum class Curve : uint8_t { linear, hold };

}  // namespace engine::layout
