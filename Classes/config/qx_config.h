#pragma once
// Switches that turn parts of the game on and off. Only the live tutorial's changes while the game runs.

#include "Classes/util/singleton.h"

class QXConfig : public Singleton<QXConfig> {
  public:
    // The live tutorial on again.
    void init() { guide2Open_ = true; }
    bool getGuide2Open() const { return guide2Open_; }
    void setGuide2Open(bool open) { guide2Open_ = open; }

    bool getGuideOpen() const { return false; }          // the first tutorial, out of use
    bool getLimitOpen() const { return true; }           // false: every feature is open from the start
    bool getChapterOpen() const { return false; }        // true: every stage counts as passed
    bool getChapterPassButton() const { return false; }  // one more button on the battle's screen
    bool getPVPSkipButton() const { return false; }
    bool getPVPPointTimeLimit() const { return true; }
    bool getWorldBossTimeLimit() const { return true; }
    // Multiplies the attack on the world boss when its time limit is off.
    int getWorldBossPowerBuff() const { return 1; }

  private:
    bool guide2Open_ = true;
};
