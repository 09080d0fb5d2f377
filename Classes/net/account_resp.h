#pragma once
// Takes in what the account server answers, and goes on with the automatic login.

#include "Classes/util/patience.h"
#include "engine/base/object.h"

class CreateRoleRes;
class LoginServerAws;
class QueryRolesRes;
class Servers;
struct ShortResp;

class AccountResp : public engine::Object {
  public:
    AccountResp();

  private:
    void takeReply(const ShortResp& reply);
    void takeServers(const Servers& servers);
    void takeLogin(const LoginServerAws& result);
    void takeRoles(const QueryRolesRes& roles);
    void takeNewRole(const CreateRoleRes& result);
    void sessionExpired();

    bool createdRole_ = false;  // the next role list only brings the new role
    int expired_ = 0;           // sessions, one after the other
    GrowingPause pause_;
};
