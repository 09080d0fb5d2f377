#pragma once
// The rows in which the login screens show servers and roles.

#include "Classes/UI/components/qx_button.h"

class RoleInfo;
class ServerInfo;

// The server that the player is about to enter.
class ServerNameItem : public engine::Node {
  public:
    static ServerNameItem* create(const ServerInfo& server, const std::string& background);
    bool init(const ServerInfo& server, const std::string& background);
};

// A button that leaves drags to the list it is in.
class ListButton : public QXButton {
  protected:
    ListButton() { setTouchPriority(-1, false); }
};

class ServerItem : public ListButton {
  public:
    static ServerItem* create(const ServerInfo& server);
    bool init(const ServerInfo& server);
};

// A role of the player's: on which server, its name and level.
class UserInfoItem : public ListButton {
  public:
    static UserInfoItem* create(const RoleInfo& role);
    bool init(const RoleInfo& role);
};
