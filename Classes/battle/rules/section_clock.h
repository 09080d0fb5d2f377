#pragma once
// How far the picture of a unit or building has come. The fight waits for the end of a strike or a death,
// whether anyone looks or not; who draws follows this clock.

#include <map>
#include <string>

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

// Of an animation file, by section; empty when there is none.
using SectionLengths = std::map<std::string, float, std::less<>>;
const SectionLengths& sectionLengths(const std::string& animationFile);
// Below 0 for a section that is not there.
float lengthOf(const SectionLengths& sections, std::string_view name);
