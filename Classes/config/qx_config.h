#pragma once
// Switches that turn parts of the game on and off. While the game runs, only the live tutorial's changes.

#include "Classes/util/singleton.h"

class QXConfig : public Singleton<QXConfig> {
  public:
    // The live tutorial on again.
    void init() {
        guide2Open_ = true;
        guideOpen_ = false;
    }
    bool getGuide2Open() const { return guide2Open_ && !guideOpen_; }
    void setGuide2Open(bool open) { guide2Open_ = open; }

    // The first tutorial, out of use: only tests turn it on. It then takes the live one's place.
    bool getGuideOpen() const { return guideOpen_; }
    void setGuideOpen(bool open) { guideOpen_ = open; }

    bool getLimitOpen() const { return true; }           // false: every feature is open from the start
    bool getChapterOpen() const { return false; }        // true: every stage counts as passed
    bool getChapterPassButton() const { return false; }  // one more button on the battle's screen
    bool getPVPSkipButton() const { return false; }
    bool getPVPPointTimeLimit() const { return true; }
    bool getWorldBossTimeLimit() const { return true; }
    // Multiplies the attack on the world boss when its time limit is off.
    int getWorldBossPowerBuff() const { return 1; }

  private:
    bool guide2Open_ = true, guideOpen_ = false;
};
