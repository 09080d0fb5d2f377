/*
 * Turns the bytes of an animation into pictures, layers and sections of keyed tracks, and works
 * out the pose of its layers at a given time. Small readers go through the data once, front to
 * back, and throw Broken at the first thing that does not hold; parse() catches it, so nobody gets
 * a half-read file. Later code leans on those checks: pose() and valueAt() use indices and keys
 * without asking again. load() adds the textures and remembers the file weakly by its full path,
 * until unload() forgets it.
 */
#include "engine/anim/animation_file.h"

#include <cmath>
#include <unordered_map>

#include "engine/base/byte_stream.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"

namespace engine {

namespace {

struct Broken {
    std::string reason;
};

void require(bool holds, const char* otherwise) {
    if (!holds) throw Broken{otherwise};
}

float readFinite(ByteReader& in) {
    const float value = in.number<float>();
    require(std::isfinite(value), "a number that is none");
    return value;
}

Vec2 readPoint(ByteReader& in) {
    const float x = readFinite(in);
    return {x, readFinite(in)};
}

// Stops at the end of the data, whatever the count says.
template <class T, class Read>
std::vector<T> readList(ByteReader& in, Read read) {
    std::vector<T> list;
    for (int left = in.number<uint16_t>(); left > 0; --left) {
        list.push_back(read(in));
        require(in.ok(), "ends too early");
    }
    return list;
}

AnimationImage readImage(ByteReader& in) {
    AnimationImage image;
    image.name = in.text();
    image.path = in.text();
    float edges[4];
    for (float& edge : edges) edge = in.number<uint16_t>();
    image.part = {edges[0], edges[1], edges[2], edges[3]};
    image.anchor = readPoint(in);
    require(isSafeRelativePath(image.path), "a picture outside of its directory");
    return image;
}

AnimationLayer readLayer(ByteReader& in) {
    AnimationLayer layer;
    layer.name = in.text();
    layer.parent = in.number<int16_t>();
    for (float& value : layer.rest) value = readFinite(in);
    return layer;
}

AnimationKey readKey(ByteReader& in) {
    AnimationKey key;
    key.time = readFinite(in);
    key.value = readFinite(in);
    const auto curve = in.number<uint8_t>();
    require(curve < keyCurveCount, "an unknown curve");
    key.curve = static_cast<KeyCurve>(curve);
    return key;
}

AnimationTrack readTrack(ByteReader& in) {
    AnimationTrack track;
    track.layer = in.number<uint16_t>();
    const auto property = in.number<uint8_t>();
    // The property becomes an index into a Pose, where pose() writes: 6 is the last that fits.
    require(property < posePropertyCount, "an unknown property");
    track.property = static_cast<PoseProperty>(property);
    track.keys = readList<AnimationKey>(in, readKey);
    require(!track.keys.empty(), "a track without keys");
    // Equal times are allowed and make a jump: with 10 and then 50 at time 1, valueAt(1) gives 50.
    for (size_t i = 1; i < track.keys.size(); ++i)
        require(track.keys[i - 1].time <= track.keys[i].time, "keys out of order");
    return track;
}

AnimationSection readSection(ByteReader& in) {
    AnimationSection section;
    section.name = in.text();
    section.length = readFinite(in);
    section.tracks = readList<AnimationTrack>(in, readTrack);
    require(section.length > 0, "a section without length");
    return section;
}

// Breadth first: the roots, then what hangs on them. Parents 1, -1, 0 give the order 1, 0, 2.
// Layers in a ring are reached from no root, so the order comes out too short.
std::vector<size_t> orderParentsFirst(const std::vector<AnimationLayer>& layers) {
    const int count = static_cast<int>(layers.size());
    std::vector<std::vector<size_t>> children(layers.size());
    std::vector<size_t> order;
    for (int i = 0; i < count; ++i) {
        const int parent = layers[i].parent;
        require(parent >= -1 && parent < count, "a layer that hangs on none");
        if (parent < 0)
            order.push_back(i);
        else
            children[parent].push_back(i);
    }
    // The list grows while it is walked, hence the index: an insert may invalidate iterators.
    for (size_t next = 0; next < order.size(); ++next) {
        const std::vector<size_t>& below = children[order[next]];
        order.insert(order.end(), below.begin(), below.end());
    }
    require(order.size() == layers.size(), "layers that hang on each other");
    return order;
}

void readAll(ByteReader& in, AnimationFile& file) {
    for (const char* letter = AnimationFile::mark; *letter; ++letter)
        require(in.number<char>() == *letter, "not an animation");
    const Vec2 size = readPoint(in);
    file.size = {size.x, size.y};
    file.images = readList<AnimationImage>(in, readImage);
    file.layers = readList<AnimationLayer>(in, readLayer);
    file.sections = readList<AnimationSection>(in, readSection);
    require(in.ok(), "ends too early");
    require(in.left() == 0, "goes on after its end");
    file.parentsFirst = orderParentsFirst(file.layers);
    // readTrack() does not know the layers, so the range is checked here, before pose() can write
    // by it.
    for (const AnimationSection& section : file.sections)
        for (const AnimationTrack& track : section.tracks)
            require(track.layer < file.layers.size(), "a track without its layer");
}

void loadPictures(AnimationFile& file) {
    // "a/b/hero.anm" gives "a/b/"; without a slash, npos + 1 wraps to 0 and the directory is
    // empty.
    const std::string directory = file.path.substr(0, file.path.find_last_of('/') + 1);
    for (AnimationImage& image : file.images) {
        image.texture = textures().load(directory + image.path);
        if (image.texture && image.part.size.width == 0) image.part = {{}, image.texture->size()};
    }
}

std::unordered_map<std::string, Weak<AnimationFile>>& loadedFiles() {
    static std::unordered_map<std::string, Weak<AnimationFile>> files;
    return files;
}

// How far the value has come when this part of the time between two keys is over. At 0.25: hold 0,
// easeIn 0.0625, easeOut 0.4375, easeInOut 0.15625.
float bend(KeyCurve curve, float part) {
    switch (curve) {
        case KeyCurve::straight:
            return part;
        case KeyCurve::hold:
            return 0;
        case KeyCurve::easeIn:
            return part * part;
        case KeyCurve::easeOut:
            return part * (2 - part);
        case KeyCurve::easeInOut:
            return part * part * (3 - 2 * part);
    }
    return part;
}

}  // namespace

// Needs at least one key, in order of time. Before the first key its value holds, after the last
// one that one's. Between 10 at time 0 and 30 at time 2, time 0.5 is a part of 0.25: straight
// gives 15, easeIn 11.25.
float AnimationTrack::valueAt(float time) const {
    const auto next = std::find_if(keys.begin(), keys.end(), [&](const AnimationKey& key) {
        return key.time > time + AnimationFile::timeSlack;
    });
    if (next == keys.begin()) return next->value;
    const AnimationKey& last = *(next - 1);
    if (next == keys.end() || property == PoseProperty::image) return last.value;
    // Never divides by zero: the next key lies beyond time plus slack, the last one does not. The
    // slack lets time be a little before the last key, so the part may fall below 0 without the
    // clamp.
    const float part = std::clamp((time - last.time) / (next->time - last.time), 0.0f, 1.0f);
    return last.value + (next->value - last.value) * bend(last.curve, part);
}

const AnimationSection* AnimationFile::section(const std::string& name) const {
    const auto found = std::find_if(sections.begin(), sections.end(),
                                    [&](const AnimationSection& section) { return section.name == name; });
    return found == sections.end() ? nullptr : &*found;
}

// Starts from the rest poses, in the order of the layers, and overwrites what the section moves.
// Of two tracks for the same property of a layer, the later one wins.
void AnimationFile::pose(const AnimationSection& section, float time, std::vector<Pose>& result) const {
    result.clear();
    for (const AnimationLayer& layer : layers) result.push_back(layer.rest);
    for (const AnimationTrack& track : section.tracks)
        result[track.layer][static_cast<size_t>(track.property)] = track.valueAt(time);
}

AnimationFile* AnimationFile::parse(const std::vector<uint8_t>& bytes, const std::string& origin) {
    Ref<AnimationFile> file = Ref<AnimationFile>::adopt(new AnimationFile);
    file->path = origin;
    ByteReader in(bytes.data(), bytes.size());
    try {
        readAll(in, *file);
    } catch (const Broken& broken) {
        // Once the data has run out, a failed check may come from what was read past the end, so
        // its own reason would mislead.
        log("animation " + origin + ": " + (in.ok() ? broken.reason : "ends too early"));
        return nullptr;
    }
    // The local Ref gives up its reference on return; this second one outlasts it until the
    // autorelease. Callers that keep the file longer must hold it themselves.
    file->retain();
    file->autorelease();
    return file;
}

AnimationFile* AnimationFile::load(const std::string& path) {
    const std::string fullPath = files().fullPath(path);
    Weak<AnimationFile>& loaded = loadedFiles()[fullPath];
    if (loaded) return loaded.get();
    const Bytes bytes = files().read(fullPath);
    AnimationFile* file = bytes.empty() ? nullptr : parse(bytes, fullPath);
    if (!file) {
        notices().post(fileUnreadable, fullPath);
        return nullptr;
    }
    loadPictures(*file);
    // Reached only on success, so a file that failed is tried again by the next load.
    loaded = file;
    return file;
}

void AnimationFile::unload(const std::string& path) {
    const auto found = loadedFiles().find(files().fullPath(path));
    if (found == loadedFiles().end()) return;
    if (const AnimationFile* file = found->second.get())
        for (const AnimationImage& image : file->images)
            if (image.texture) textures().drop(image.texture->path());
    loadedFiles().erase(found);
}

}  // namespace engine
