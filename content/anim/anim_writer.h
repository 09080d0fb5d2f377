#pragma once
// Turns the readable source of an animation into the file that the game plays (engine/anim/FORMAT.md).
// README.md beside this file describes the source.

#include <cstdint>
#include <string>
#include <vector>

namespace anim {

// One picture that the animation is put together from.
struct Part {
    std::string name;
    std::string drawing;  // what to paint on it, in the painter's words; empty for a finished picture
    int width = 0, height = 0;
    // Where it stands: file relative to the animation, pixels from the top left. No width: the whole file.
    std::string picture;
    int x = 0, y = 0, partWidth = 0, partHeight = 0;
    double anchorX = 0.5, anchorY = 0.5;
};

// Both throw std::runtime_error, with `origin` and the reason, when the source cannot be understood.
std::vector<Part> readParts(const std::string& json, const std::string& origin);
std::vector<uint8_t> write(const std::string& json, const std::string& origin,
                           const std::vector<Part>& parts);
// For sources whose pictures are all finished files.
std::vector<uint8_t> write(const std::string& json, const std::string& origin);

// Lays the painted parts out side by side on one sheet, so that the figure is drawn in one call.
struct SheetSize {
    int width = 0, height = 0;
};
SheetSize arrangeSheet(std::vector<Part>& parts, const std::string& picture);

}  // namespace anim
