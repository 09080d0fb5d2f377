#pragma once
// A general as he stands, walks and strikes. He shows what a clock says, and never runs ahead of the fight.

#include "Classes/battle/rules/section_clock.h"
#include "engine/anim/animation.h"

class GeneralFigure : public engine::Animation {
  public:
    // Null while his pictures are missing.
    static GeneralFigure* create(const std::string& file);

    // The sections are SoldierSwfStates.
    void follow(const SectionClock& clock, bool mirrored);

  private:
    unsigned starts_ = 0;
    float shownTime_ = 0;
};
