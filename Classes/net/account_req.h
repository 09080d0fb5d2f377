#pragma once
// What the account server is asked, and the automatic login that runs through these questions.

#include <cstdint>
#include <string>

class AccountReq {
  public:
    // True while each reply leads to the next question; otherwise replies only change what is known.
    static void setACCOUNT_REQ_STEP(bool automatic) { automatic_ = automatic; }
    static bool getACCOUNT_REQ_STEP() { return automatic_; }

    // From wherever the saved login allows.
    static void dirLoginAccount();
    static void getserverInfo();
    // Without a partner's token the partner's login is shown first.
    static void Login(int platformId, const std::string& token);
    static void getRoleInfo(uint64_t accountId, const std::string& session);
    static void createRole(uint64_t accountId, const std::string& session, const std::string& roleName,
                           int headIcon, int serverId, const std::string& inviteCode);

  private:
    static inline bool automatic_ = false;
};
