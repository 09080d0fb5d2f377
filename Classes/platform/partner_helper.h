#pragma once
// The partner from whom the game's accounts come: its screens and names, and the way from its login to ours.

#include <string>

#include "Classes/util/property.h"
#include "engine/base/object.h"

class PartnerHelper : public engine::Object {
  public:
    static PartnerHelper* sharedInstance();
    // Listens for logins and logouts from now on.
    bool init();

    PROPERTY(bool, TokenAvailable, false)  // the partner's login is valid
    PROPERTY(std::string, Token)           // as the partner gave it last

    void showLoginView();
    void showUserCenter();
    void showBBS();
    void showToolBar(bool shown);
    void trackEvent(const std::string& category, const std::string& name);
    std::string getChanelName() const;
    std::string getAppId() const;
    std::string getUni() const;
    int getPlatformId() const;

  private:
    void onGetToken();
    void onLogOut();
    void requestCheckToken();
};

// Lines of 72 characters, each ended, and one more line end after the last: what the account server decodes.
std::string encodeToken(const std::string& token);
