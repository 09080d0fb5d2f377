#pragma once
// What an animation file says: pictures, the layers that show them, and sections that move the layers.
// FORMAT.md beside this file describes the bytes. One parsed file serves all its nodes.

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/base/object.h"
#include "engine/render/texture.h"

namespace engine {

enum class PoseProperty : uint8_t { x, y, scaleX, scaleY, rotation, opacity, image };
inline constexpr size_t posePropertyCount = 7;
using Pose = std::array<float, posePropertyCount>;
inline float get(const Pose& pose, PoseProperty property) { return pose[static_cast<size_t>(property)]; }

enum class KeyCurve : uint8_t { straight, hold, easeIn, easeOut, easeInOut };
inline constexpr size_t keyCurveCount = 5;

struct AnimationImage {
    std::string name, path;
    Rect part;  // of the picture, pixels from the top left; no width: all of it
    Vec2 anchor;
    Ref<Texture> texture;
};

struct AnimationLayer {
    std::string name;
    int parent = -1;
    Pose rest;
};

struct AnimationKey {
    float time = 0, value = 0;
    KeyCurve curve = KeyCurve::straight;
};

struct AnimationTrack {
    size_t layer = 0;
    PoseProperty property = PoseProperty::x;
    std::vector<AnimationKey> keys;
    float valueAt(float time) const;
};

struct AnimationSection {
    std::string name;
    float length = 0;
    std::vector<AnimationTrack> tracks;
};

class AnimationFile : public Object {
  public:
    static constexpr char mark[5] = "ANM1";
    // Frame steps do not add up exactly; a key or an end this near has been reached.
    static constexpr float timeSlack = 1e-4f;

    // The loaded file of that path, shared as long as anyone holds it. Null, with a log line, when broken.
    static AnimationFile* load(const std::string& path);
    // The next load reads the file and its pictures anew; nodes that have it go on with the old one.
    static void unload(const std::string& path);
    // Without the pictures' textures.
    static AnimationFile* parse(const std::vector<uint8_t>& bytes, const std::string& origin);

    const AnimationSection* section(const std::string& name) const;
    // Poses of all layers at that moment of the section.
    void pose(const AnimationSection& section, float time, std::vector<Pose>& result) const;

    std::string path;
    Size size;
    std::vector<AnimationImage> images;
    std::vector<AnimationLayer> layers;
    std::vector<size_t> parentsFirst;  // all layers, each after the one it hangs on
    std::vector<AnimationSection> sections;
};

}  // namespace engine
