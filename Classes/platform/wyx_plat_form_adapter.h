#pragma once
// What the device's shell does for the game.

#include <string>

namespace Wyx {

class WyxPlatFormAdapter {
  public:
    static WyxPlatFormAdapter* initSingleton();

    // Pictures left and right of the game; popping shows the pair before.
    void luaaddJuanZhou(const std::string& /*left*/, const std::string& /*right*/) {}
    void popAdapterViewStack() {}
    void appOpenUrl(const std::string& /*url*/) {}
    // The answer comes as a signal: the event with 1 for yes. Kind 0 asks without a "no".
    void popYesNoDialog(const std::string& /*text*/, int /*event*/, int /*kind*/) {}
    void cancelPlay() {}
    int getPartnerPlatformID() { return 0; }
    std::string getPartnerAppId() { return {}; }
};

}  // namespace Wyx
