// The account server and the chat lookup.
#include <openssl/evp.h>

#include <algorithm>

#include "Classes/proto/Account.pb.h"
#include "Classes/proto/Chat.pb.h"
#include "server/answers/answers.h"

namespace stand_in {

namespace {

enum AccountResult { kTokenRefused = 12, kNameTaken = 12 };
// Found by server id less one, so the ids in the town's serverStates have to run from 1 to 6; a
// seventh server needs a name here first.
constexpr const char* kServerNames[] = {"Green Valley", "River Gate", "Old Harbour",
                                        "Lotus Lake",   "Iron Pass",  "Willow Ford"};

void listServers(Session& session) {
    Servers list;
    for (const auto& [id, state] : session.town.serverStates) {
        ServerInfo& entry = *list.add_servers();
        entry.set_id(id);
        entry.set_name(kServerNames[id - 1]);
        entry.set_ip(session.town.gates[id]);
        entry.set_state(state);
    }
    session.reply(list);
}

// Tokens arrive as Base64 in lines.
std::string decodeToken(std::string text) {
    // The decoder does not skip line breaks in the middle of the text, so they go first.
    text.erase(std::remove(text.begin(), text.end(), '\n'), text.end());
    // EVP_DecodeBlock counts padding as decoded zero bytes. "YQ==" gives 3 bytes, and less the 2
    // for padding the token is "a".
    const auto padding = std::count(text.begin(), text.end(), '=');
    std::string token(text.size(), '\0');
    const int size =
        EVP_DecodeBlock(reinterpret_cast<unsigned char*>(token.data()),
                        reinterpret_cast<const unsigned char*>(text.data()), static_cast<int>(text.size()));
    // A failed decoding gives -1 and ends as an empty token, the same as an empty text. login
    // refuses on that.
    token.resize(size > padding ? static_cast<std::size_t>(size - padding) : 0);
    return token;
}

// A token that decodes to nothing gets the refusal without account id or session data. Otherwise
// the client receives both and has to send them with its later requests for roles.
void login(Session& session, const LoginServer& request) {
    LoginServerAws result;
    const std::string token = decodeToken(request.token());
    result.set_rescode(token.empty() ? kTokenRefused : int{kOk});
    if (!token.empty()) {
        const auto id = session.world.login(token);
        result.set_accountid(id);
        result.set_sessiondata(session.world.account(id)->session);
    }
    session.reply(result);
}

// Account id and session data must belong together, or the client is told that its session is
// over. The list covers the account's players on all servers, each with its server id.
void listRoles(Session& session, const QueryRoles& request) {
    if (!session.world.knows(request.accountid(), request.sessiondata())) return session.reply(kSessionOver);
    QueryRolesRes roles;
    roles.set_rescode(kOk);
    for (const auto* player : session.world.playersOf(request.accountid())) {
        RoleInfo& role = *roles.add_roles();
        role.set_servergroupid(player->server());
        role.set_roleid(player->role());
        role.set_rolename(player->name());
        role.set_rolelevel(trait(*player, LEVEL));
        role.set_headiconid(trait(*player, LOOK));
    }
    session.reply(roles);
}

// Checks run from the session to the name, and nothing is created before all have passed. An empty
// name is refused.
void createRole(Session& session, const CreateRole& request) {
    if (!session.world.knows(request.accountid(), request.sessiondata())) return session.reply(kSessionOver);
    const auto* namesake = session.world.playerNamed(request.rolename());
    const auto* account = session.world.account(request.accountid());
    if (request.rolename().empty()) return session.reply(kRefused);
    // A name is taken when a player of another account bears it. The account's own players do not
    // block it, and they are told by the account's token, not by its id.
    if (namesake && namesake->account() != account->token)
        return session.reply(static_cast<ResultCode>(kNameTaken));
    auto result = session.replyOf<CreateRoleRes>();
    result.set_roleid(session.world
                          .createRole(request.accountid(), request.servergroupid(), request.rolename(),
                                      request.headiconid())
                          .role());
    session.reply(result);
}

// Gives the address the town holds for its chat server; it needs no session data.
void findChatServer(Session& session) {
    auto result = session.replyOf<ChatSrvInfoRes>();
    result.mutable_chatserver()->set_address(session.town.chatAddress);
    session.reply(result);
}

}  // namespace

Answers accountAnswers() {
    return {
        {MessageId::AskServers, answer(listServers)},       {MessageId::LoginServer, answer(login)},
        {MessageId::QueryRoles, answer(listRoles)},         {MessageId::CreateRole, answer(createRole)},
        {MessageId::AskChatServer, answer(findChatServer)},
    };
}

}  // namespace stand_in
