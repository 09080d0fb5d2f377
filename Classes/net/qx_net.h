#pragma once
// The client of the gate: the one long connection over which the game is played.

#include "Classes/proto/Account.pb.h"
#include "Classes/util/property.h"
#include "Classes/util/singleton.h"

class QXNet : public Singleton<QXNet> {
  public:
    enum NetStep { WAIT, WANTED };
    enum ReconnType { KEEP_MODELS, LOGIN_AGAIN };

    // Both values drop the connection; WANTED also leads back to the login scene.
    void setNetStep(NetStep) {}
    void clearWaitMsg() {}
    void logoutGate() {}
    // Asks for all of the player's data again.
    void syncPlayerData() {}

    PROPERTY(CreateRole, CreateRoleMsg)  // the last one sent
    PROPERTY(bool, LoginToGateing, false)
    PROPERTY(ReconnType, ReconnType, LOGIN_AGAIN)
    PROPERTY(int, KeyReplies, 0)  // of those that complete the login
};
