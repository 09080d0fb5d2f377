/*
 * Plays named sections of an animation file on a node and draws the file's layers at the present
 * time. playSection chooses the section, update moves the time on unless it is manual or paused,
 * and the listener is told of the end. draw asks the file for the poses at that time, places each
 * layer under its parent and gives the renderer a quad for each picture that shows. init must have
 * loaded the file before the rest is used.
 */
#include "engine/anim/animation.h"

#include <cmath>

#include "engine/base/log.h"

namespace engine {

namespace {

constexpr float radians = 3.14159265f / 180;

Affine placement(const Pose& pose) {
    const float angle = get(pose, PoseProperty::rotation) * radians;
    const float c = std::cos(angle), s = std::sin(angle);
    const float scaleX = get(pose, PoseProperty::scaleX), scaleY = get(pose, PoseProperty::scaleY);
    return {c * scaleX,
            -s * scaleX,
            s * scaleY,
            c * scaleY,
            get(pose, PoseProperty::x),
            get(pose, PoseProperty::y)};
}

struct PlacedLayer {
    Affine place;
    float opacity = 1;
};

std::vector<PlacedLayer> placeLayers(const AnimationFile& file, const std::vector<Pose>& poses,
                                     const Affine& world) {
    std::vector<PlacedLayer> placed(poses.size());
    // Parents come first, so their place and opacity are ready when a child needs them. Opacities
    // multiply: 0.5 under 0.5 gives 0.25.
    for (size_t i : file.parentsFirst) {
        const int parent = file.layers[i].parent;
        const PlacedLayer under = parent < 0 ? PlacedLayer{world} : placed[parent];
        placed[i] = {under.place * placement(poses[i]),
                     under.opacity * std::clamp(get(poses[i], PoseProperty::opacity), 0.0f, 1.0f)};
    }
    return placed;
}

}  // namespace

Animation* Animation::create(const std::string& path, int id, AnimationListener* listener) {
    return make<Animation>(path, id, listener);
}

Animation::Animation() { setAnchor({0.5f, 0.5f}); }

bool Animation::init(const std::string& path, int id, AnimationListener* listener) {
    file_ = AnimationFile::load(path);
    if (!file_) return false;
    replaced_.resize(file_->images.size());
    setContentSize(file_->size);
    id_ = id;
    setListener(listener);
    return true;
}

const std::string& Animation::section() const {
    static const std::string none;
    return section_ ? section_->name : none;
}

bool Animation::playSection(const std::string& name) {
    const AnimationSection* section = file_->section(name);
    if (!section) {
        log("animation " + file_->path + ": no section \"" + name + "\"");
        return false;
    }
    section_ = section;
    elapsed_ = 0;
    playing_ = true;
    ended_ = sectionPaused_ = false;
    return true;
}

void Animation::stopSection() {
    section_ = nullptr;
    // advance() reads section_ while playing_ is set, so the two go together.
    playing_ = false;
    ended_ = true;
}

void Animation::onEnter() {
    Node::onEnter();
    scheduleUpdate();
}

void Animation::update(float seconds) {
    if (!manual_ && !sectionPaused_) advance(seconds);
}

void Animation::advance(float seconds) {
    if (!playing_) return;
    elapsed_ += seconds;
    // A little short of the end counts as the end, as added frame times may just miss it.
    if (elapsed_ < section_->length - AnimationFile::timeSlack) return;
    ended_ = true;
    playing_ = repeating_;
    const float beyond = std::max(0.0f, elapsed_ - section_->length);
    // Repeating keeps the time past the end: 2.5 in a section of 2 goes on at 0.5. Otherwise the
    // time stays at the end, and the last picture with it.
    elapsed_ = repeating_ ? std::fmod(beyond, section_->length) : section_->length;
    // Last, because the listener may start another section or end this node.
    reportEnd();
}

void Animation::reportEnd() {
    // The listener may let go of this node or change section_, so the node is held and the name
    // copied first.
    const Ref<Animation> self(this);
    const std::string name = section_->name;
    if (const auto listener = listener_.hold()) listener->onSectionEnd(id_, name);
}

bool Animation::replacePicture(const std::string& imageName, const std::string& picturePath) {
    const Ref<Texture> texture = textures().load(picturePath);
    if (!texture) return false;
    bool found = false;
    for (size_t i = 0; i < replaced_.size(); ++i) {
        // Several images may share the name, so the search goes on after a hit.
        if (file_->images[i].name != imageName) continue;
        replaced_[i] = texture;
        found = true;
    }
    return found;
}

void Animation::draw(Renderer& renderer, const Affine& world) {
    if (!section_) return;
    // Puts x at width - x before the world is applied: with width 100, 30 goes to 70.
    const Affine mirrored = flipX_ ? world * Affine{-1, 0, 0, 1, contentSize().width, 0} : world;
    std::vector<Pose> poses;
    file_->pose(*section_, elapsed_, poses);
    const std::vector<PlacedLayer> layers = placeLayers(*file_, poses, mirrored);
    for (size_t i = 0; i < layers.size(); ++i) {
        const float image = get(poses[i], PoseProperty::image);
        // A number outside the file's images shows nothing; it is checked before it is cut to a
        // whole index.
        if (image >= 0 && image < replaced_.size() && layers[i].opacity > 0)
            drawImage(renderer, static_cast<size_t>(image), layers[i].place, layers[i].opacity);
    }
}

void Animation::drawImage(Renderer& renderer, size_t index, const Affine& place, float opacity) const {
    const AnimationImage& image = file_->images[index];
    const Texture* texture = replaced_[index] ? replaced_[index] : image.texture;
    if (!texture) return;
    const Size whole = texture->size();
    const Rect part = replaced_[index] ? Rect({}, whole) : image.part;
    // The anchor is a share of the size, so a replacement of another size still sits on the same
    // point: 0.5 of a width of 80 puts the left edge at -40.
    const float left = -image.anchor.x * part.size.width, bottom = -image.anchor.y * part.size.height;
    ColourA colour = tint();
    colour.a = static_cast<uint8_t>(std::lround(colour.a * opacity));

    // Corners from the lower left; texture rows count from the top.
    Quad quad;
    for (int corner = 0; corner < 4; ++corner) {
        const float x = corner % 2 ? part.size.width : 0, y = corner / 2 ? part.size.height : 0;
        const Vec2 at = place.apply(Vec2{left + x, bottom + y});
        quad.corners[corner] = {at.x, at.y, colour, (part.left() + x) / whole.width,
                                (part.origin.y + part.size.height - y) / whole.height};
    }
    renderer.draw(material(texture), &quad, 1);
}

}  // namespace engine
