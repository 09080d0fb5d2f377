#pragma once
// A figure or effect from an animation file, played by named sections. A section plays once: whoever wants
// it again replays it in the listener or sets the node repeating.

#include <string>
#include <vector>

#include "engine/anim/animation_file.h"
#include "engine/scene/node.h"
#include "engine/ui/listener.h"

namespace engine {

// Hears the end of sections. May do anything then, also end itself.
class AnimationListener {
  public:
    virtual ~AnimationListener() = default;
    virtual void onSectionEnd(int id, const std::string& section) = 0;
};

class Animation : public Node {
  public:
    // Null when the file cannot be made. The id is for the listener.
    static Animation* create(const std::string& path, int id = 0, AnimationListener* listener = nullptr);
    Animation();
    bool init(const std::string& path, int id, AnimationListener* listener);

    // From its start, also when paused or when it is playing already. False, changing nothing, without one.
    bool playSection(const std::string& name);
    // Shows nothing until the next section; the listener hears nothing.
    void stopSection();
    bool hasSection(const std::string& name) const { return file_->section(name) != nullptr; }
    // Empty before the first one; stays after the end.
    const std::string& section() const;
    // From the end of its first run on, also while it repeats, until the next section. True also when nothing
    // has been played.
    bool sectionEnded() const { return ended_; }
    // Begins again by itself at each end; the listener still hears every end.
    void setRepeating(bool repeating) { repeating_ = repeating; }

    // Halts the pictures alone; actions and timers of the node go on.
    void pauseSection() { sectionPaused_ = true; }
    void resumeSection() { sectionPaused_ = false; }
    bool sectionPaused() const { return sectionPaused_; }

    // When manual, frames do not move it: only advance() does.
    void setManual(bool manual) { manual_ = manual; }
    void advance(float seconds);

    void setListener(AnimationListener* listener) { listener_ = listener; }
    int id() const { return id_; }

    // Shows another picture wherever the file shows the image of that name. False when either is missing.
    bool replacePicture(const std::string& imageName, const std::string& picturePath);
    // Mirrors within the content rectangle; children stay.
    void setFlipX(bool flip) { flipX_ = flip; }
    bool flipX() const { return flipX_; }

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Affine& world) override;
    std::string shownPicture() const override { return file_->path; }

  private:
    void reportEnd();
    void drawImage(Renderer& renderer, size_t image, const Affine& place, float opacity) const;

    Ref<AnimationFile> file_;
    std::vector<Ref<Texture>> replaced_;  // by number of the image; null: as in the file
    const AnimationSection* section_ = nullptr;
    float elapsed_ = 0;
    int id_ = 0;
    Listener<AnimationListener> listener_;
    bool playing_ = false, ended_ = true, repeating_ = false, sectionPaused_ = false, manual_ = false,
         flipX_ = false;
};

}  // namespace engine
