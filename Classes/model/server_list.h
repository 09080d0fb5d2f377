#pragma once
// What the account server has told about the game's servers and the player's roles on them, and which of them
// the saved login names.

#include <string>

class ClientUserModel;
class RoleInfo;
class ServerInfo;

ClientUserModel& savedLogin();

// Null when there is none.
const ServerInfo* findServer(int id);
const RoleInfo* findRoleOn(int serverId);
// False until the account server has told them.
bool areRolesKnown();
// Of the open ones the first on which the player has a role, else the first that is recommended, else the
// last.
const ServerInfo* findBestServer();

// A server that is not listed counts as closed.
bool isOpen(const ServerInfo* server);
std::string serverIcon(const ServerInfo* server);

// Makes it the saved login's, with the address of its gate.
void chooseServer(const ServerInfo& server);
// The same for the role; null: the player has none there.
void chooseRole(const RoleInfo* role);
