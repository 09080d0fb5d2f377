#pragma once
// Generals speak one at a time: of all who want to within a step the most important one, then nobody for a
// while.

#include <string>

class VoiceQueue {
  public:
    explicit VoiceQueue(float quietAfter) : quietAfter_(quietAfter) {}

    // By the resource group of the voice. A higher priority takes the place of a lower one.
    void offer(int group, int priority);
    // At the end of a step: the file to play now, or empty.
    std::string next(float seconds);
    bool speaking() const { return quiet_ > 0; }

  private:
    float quietAfter_, quiet_ = 0;
    int priority_ = 0;
    std::string file_;
};
