#pragma once
// Keeps the animations that every battle shows.

#include "Classes/util/singleton.h"

class QXAnimCache : public Singleton<QXAnimCache> {
  public:
    void resetPVEAnim() { stage_ = 0; }
    // Loads the next part. True with the last one.
    bool loadPVEAnim() { return ++stage_ >= stages; }

  private:
    static constexpr int stages = 8;
    int stage_ = 0;
};
