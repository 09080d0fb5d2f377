#pragma once
// What the device's shell does for the game: pictures and a mask around it, questions, the browser, and what
// the device and the partner call themselves. Without a shell every answer is a plain default.

#include <string>
#include <vector>

namespace Wyx {

class WyxPlatFormAdapter {
  public:
    static WyxPlatFormAdapter* initSingleton();

    // Pictures left and right of the game, shipped or by full path. Popping shows the pair before. Either
    // posts "NOTIFY_SIDES_CHANGED".
    void luaaddJuanZhou(const std::string& left, const std::string& right) { push({left, right, false}); }
    void luaaddAbsJuanZhou(const std::string& left, const std::string& right) { push({left, right, true}); }
    void popAdapterViewStack();
    size_t pairsOfPictures() const { return shown_.size(); }
    // The pair that belongs to a screen; some have several, told apart by the number.
    void onSceneInit(const std::string& scene, const std::string& number = {});
    // Channels from 0 to 255. Battles keep theirs.
    void setMengColor(float red, float green, float blue, float alpha);

    void appOpenUrl(const std::string& url);
    // The answer comes as a signal: the event with 1 for yes. Kind 0 asks without a "no".
    void popYesNoDialog(const std::string& text, int event, int kind);
    // This device offers no place to share with.
    void shareSns(const std::string& /*text*/, int /*place*/) {}
    void cancelPlay() {}  // the shell ends its film by itself

    std::string getUDID() const { return "please code udid"; }
    // The flag tells a hardware address from other ids.
    std::string getADid(bool& /*isHardwareAddress*/) const { return {}; }
    std::string keyChainStringForKey(const std::string& /*key*/) const { return {}; }

    bool initPartner();
    void showPartnerLoginView();
    bool isPartnerTokenAvailable() const;
    void setPartnerTokenAvailable(bool available);
    void showPartnerCenter();
    void showPartnerBBS();
    void showToolBar(bool shown);
    int getPartnerPlatformID() const;
    std::string getAppId() const;
    std::string getPartnerAppId() const { return getAppId(); }
    std::string getUni() const;
    std::string getChanelName() const;

  private:
    struct ImagePair {
        std::string left, right;
        bool fromFullPath;
    };
    void push(const ImagePair& pair);
    static void show(const ImagePair& pair);

    std::vector<ImagePair> shown_;  // the last one is seen
};

}  // namespace Wyx

inline Wyx::WyxPlatFormAdapter& platform() { return *Wyx::WyxPlatFormAdapter::initSingleton(); }
