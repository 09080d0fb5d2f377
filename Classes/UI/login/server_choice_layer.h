#pragma once
// Base of the two screens that list servers and roles: keeps the list fresh, and takes the player to the
// server or role that was tapped.

#include <vector>

#include "Classes/UI/login/account_screen.h"

namespace engine {
class ScrollView;
}
class RoleInfo;
class ServerInfo;

class ServerChoiceLayer : public AccountScreen {
  public:
    void onEnter() override;

    // Plays a role of the chosen server.
    static void loginGate(int roleId);

  protected:
    using AccountScreen::AccountScreen;

    void askForServers();
    // The servers or the roles are new.
    virtual void listsChanged() = 0;

    // Headings stand above their rows, and are left out with them.
    struct Page {
        const char *rolesHeader, *serversHeader;
        std::vector<const ServerInfo*> servers;
        engine::Size window;
        float bottom;
        engine::Node* bar;  // below the second heading; may be null
    };
    // Shows the same place as the list before it.
    engine::ScrollView* addList(engine::Node* parent, const Page& page, engine::ScrollView* before);

    void serverItemClick(int serverId);
    void roleHeadClick(int serverId, int roleId);
    // Into the game with the role, or to a new one for 0. The role that plays leaves first.
    void _changeServer(int roleId);
    // Back to the list of servers, which tells why.
    static void tellServerDown();

  private:
    void accountReplied(const Frame& reply) override;
    void serversArrived();
    void logoutGateOK();
    static void enterWith(int roleId);
    static bool isPlaying();

    bool logoutPending_ = false;
    int nextRole_ = 0;
};
