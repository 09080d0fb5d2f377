#pragma once
// How far the picture of a unit or building has come. The fight waits for the end of a strike or a death,
// whether anyone looks or not; who draws follows this clock.

#include <string>

#include "engine/anim/animation_file.h"

class SectionClock {
  public:
    // A length below 0: there is no such section, and what plays goes on.
    bool play(int section, float length) {
        if (length < 0) return false;
        section_ = section;
        length_ = length;
        elapsed_ = 0;
        ++starts_;
        return true;
    }
    void advance(float seconds) { elapsed_ += seconds; }

    int section() const { return section_; }
    float elapsed() const { return elapsed_; }
    float length() const { return length_; }
    // Stays true until the next section; pictures may go on repeating.
    bool ended() const { return elapsed_ >= length_; }
    // Differs after each start, also of the same section.
    unsigned starts() const { return starts_; }

  private:
    int section_ = 0;
    float length_ = 0, elapsed_ = 0;
    unsigned starts_ = 0;
};

// What an animation file says, without its pictures. Null without a file; lives to the end of the frame.
const engine::AnimationFile* readFigure(const std::string& path);
// Below 0 for a section that is not there.
float lengthOf(const engine::AnimationFile* figure, const std::string& section);
