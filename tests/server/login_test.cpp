/*
 * Plays through logins as the game does, from the account server to the gate and into a role.
 * logIn() yields the session data and account id that firstRole() shows to the account server and
 * enter() to a gate; after a role is chosen or a resync is asked for, synchronise() checks the
 * pushes and answers that follow. Since await() uses up the frames it passes, the order of the
 * awaits is also the order in which the servers must send.
 */
#include <algorithm>

#include "Classes/proto/Container.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "tests/server/client.h"

namespace {

// Account states that a gate reports in RapidRes: the first when no role of the account is in the
// game there, the second when one still is.
constexpr int kOffline = 0, kInGame = 3;

class LoginTest : public ServerTest {
  protected:
    // Asks on a connection of its own each time. Without roles it returns an empty RoleInfo, whose
    // has_roleid() is false and whose roleid() is 0; the tests use this to recognise a new player
    // or a refused session.
    RoleInfo firstRole(const LoginServerAws& login) {
        Client client = connect(&Ports::account);
        QueryRoles request;
        request.set_sessiondata(login.sessiondata());
        request.set_accountid(login.accountid());
        client.ask(MessageId::QueryRoles, request);
        const auto roles = client.await<QueryRolesRes>(MessageId::QueryRolesRes);
        return roles.roles_size() ? roles.roles(0) : RoleInfo();
    }

    // Presents the session without choosing a role yet, and returns the account state from before
    // that choice.
    int enter(Client& gate, const LoginServerAws& login) {
        gate.ask(MessageId::Rapid, rapidOf(login));
        const auto result = gate.await<RapidRes>(MessageId::RapidRes);
        EXPECT_EQ(result.rescode(), 1);
        return result.accountstate();
    }

    // Asks what the game asks when the pushes arrive, and expects all six answers that complete a login.
    void synchronise(Client& gate) {
        const auto entry = gate.await<ActorCreateInfo>(MessageId::ActorCreateInfo);
        EXPECT_EQ(entry.actorname(), "Lin Yue");
        EXPECT_EQ(entry.proparr_size(), 23) << "attributes missing here never arrive later";
        std::vector<int> containers;
        GoodsContainer page;
        // A container may take several pages, and its type is noted only at the page marked as its
        // end. The loop stops at the end of container 0, so if that came earlier than last, the
        // list would be too short and the comparison would fail.
        do {
            page = gate.await<GoodsContainer>(MessageId::GoodsContainer);
            if (page.isend()) containers.push_back(page.ncontainertype());
        } while (!page.isend() || page.ncontainertype() != 0);
        EXPECT_EQ(containers, (std::vector{1, 2, 3, 4, 0})) << "cards last: the line-up names them";

        // Asked while pushes are still due. The answer must come after ActorTaskInitAck, for an
        // earlier one would be passed over by the awaits in between and the wait for DrillData
        // would fail.
        gate.ask(MessageId::AskDrillData);
        gate.await(MessageId::ReadAssistantData);
        gate.await(MessageId::SkillDataInitAck);
        gate.ask(MessageId::SkillStudyInitReq);
        gate.await(MessageId::InstanceInfoInit);
        gate.ask(MessageId::ChapterStarShopFlagReq);
        gate.ask(MessageId::AskTutorialStep);
        gate.await(MessageId::ActorTaskInitAck);
        EXPECT_GT(gate.await<DrillData>(MessageId::DrillData).drillcard_size(), 0);
        gate.await(MessageId::SkillStudyInitAck);
        gate.await(MessageId::ChapterStarShopFlagAck);
        gate.await(MessageId::TutorialStep);
        // Holds everything since the connection was made, so the count is right only for a fresh
        // client.
        const auto& heard = gate.heard();
        EXPECT_EQ(std::count_if(heard.begin(), heard.end(),
                                [](const Frame& frame) { return frame.id == MessageId::DrillData; }),
                  1)
            << "a second line-up would count as another answer of the login";
    }
};

}  // namespace

TEST_F(LoginTest, PlaysTwiceAndAgainWithALiveSession) {
    const auto login = logIn("local-veteran");
    ASSERT_EQ(login.rescode(), 1);
    SelectRole select;
    select.set_roleid(firstRole(login).roleid());

    // Round 0 logs out, so round 1 finds the account offline again. Round 1 just drops its
    // connection, which leaves the role in the game: the third gate below reports kInGame and gets
    // the same pushes through ResyncPlayer, without SelectRole.
    for (int round = 0; round < 2; ++round) {
        Client gate = connect(&Ports::gate);
        EXPECT_EQ(enter(gate, login), kOffline);
        gate.ask(MessageId::SelectRole, select);
        synchronise(gate);
        RoleLogout logout;
        logout.set_roleid(select.roleid());
        if (round == 0) gate.ask(MessageId::RoleLogout, logout);
    }

    Client gate = connect(&Ports::gate);
    EXPECT_EQ(enter(gate, login), kInGame);
    gate.ask(MessageId::ResyncPlayer);
    synchronise(gate);
}

TEST_F(LoginTest, ANewPlayerCreatesOneRoleHoweverOftenTheRequestComes) {
    const auto login = logIn("somebody new");
    EXPECT_FALSE(firstRole(login).has_roleid());
    CreateRole request;
    request.set_sessiondata(login.sessiondata());
    request.set_accountid(login.accountid());
    request.set_servergroupid(1);
    request.set_rolename("白露");
    request.set_headiconid(3);
    Client client = connect(&Ports::account);
    client.ask(MessageId::CreateRole, request);
    const auto created = client.await<CreateRoleRes>(MessageId::CreateRoleRes);
    // The same request again on the same connection. The first reply is already used up, so the
    // next await takes the second one, which must name the same role.
    client.ask(MessageId::CreateRole, request);
    EXPECT_EQ(client.await<CreateRoleRes>(MessageId::CreateRoleRes).roleid(), created.roleid());
    EXPECT_EQ(firstRole(login).roleid(), created.roleid());
    EXPECT_EQ(firstRole(login).headiconid(), 3);

    // Only the name differs from the requests before. Any code but 1 counts as a refusal.
    request.set_rolename("Su Qing");
    client.ask(MessageId::CreateRole, request);
    EXPECT_NE(client.await<CreateRoleRes>(MessageId::CreateRoleRes).rescode(), 1) << "the name is taken";
}

TEST_F(LoginTest, AWrongSessionOpensNothing) {
    auto login = logIn("local-veteran");
    // The account id stays right, so the refusals by the gate and by the account server are due to
    // the session data alone.
    login.set_sessiondata("guess");
    Client gate = connect(&Ports::gate);
    gate.ask(MessageId::Rapid, rapidOf(login));
    EXPECT_EQ(gate.await<RapidRes>(MessageId::RapidRes).rescode(), 18);
    EXPECT_EQ(firstRole(login).roleid(), 0);
    EXPECT_EQ(logIn("").rescode(), 12);
}

TEST_F(LoginTest, AClosedServerLetsNobodyBackIn) {
    constexpr int closed = 15;
    const auto login = logIn("local-veteran");
    // The cases build on each other, as all three commands go to the same servers. The session
    // dates from before the first one, so holding a valid login does not get a player past a
    // closed server.
    for (const auto& [servers, code] : {std::pair{"1=8", closed}, {"2=1", closed}, {"1=9", 1}}) {
        control(std::string("servers ") + servers);
        Client gate = connect(&Ports::gate);
        gate.ask(MessageId::Rapid, rapidOf(login));
        EXPECT_EQ(gate.await<RapidRes>(MessageId::RapidRes).rescode(), code) << servers;
    }
}

TEST_F(LoginTest, TheFirstConnectionHearsThatTheAccountMovedOn) {
    const auto login = logIn("local-veteran");
    Client first = connect(&Ports::gate), second = connect(&Ports::gate);
    SelectRole select;
    select.set_roleid(101);
    enter(first, login);
    first.ask(MessageId::SelectRole, select);
    // The first player has to be fully in the game before the second connection appears. That one
    // sends only Rapid, which is enough for the first to be told.
    first.await(MessageId::ActorTaskInitAck);
    enter(second, login);
    first.await(MessageId::LoggedInElsewhere);
}

TEST_F(LoginTest, EachGameServerKnowsItsOwnPlayers) {
    constexpr int yun = 103, ying = 104;
    const auto login = logIn("local-traveller");
    Client account = connect(&Ports::account);
    account.ask(MessageId::AskServers);
    const auto servers = account.await<Servers>(MessageId::Servers);
    const auto gateOf = [&](int index) {
        const std::string& address = servers.servers(index).ip();
        return Client(static_cast<std::uint16_t>(std::stoi(address.substr(address.find('@') + 1))),
                      &deployment_.wire);
    };
    Client first = gateOf(0), second = gateOf(1);
    SelectRole select;
    // Both connections stay open. After the first round the account is in the game on the first
    // server, yet the second must still report it offline. Only the extra connection to the second
    // server then finds it in the game.
    for (const auto& [gate, role] : {std::pair{&first, yun}, {&second, ying}}) {
        EXPECT_EQ(enter(*gate, login), kOffline) << role;
        select.set_roleid(role);
        gate->ask(MessageId::SelectRole, select);
        EXPECT_EQ(gate->await<ActorCreateInfo>(MessageId::ActorCreateInfo).uidactor(), role);
    }
    Client again = gateOf(1);
    EXPECT_EQ(enter(again, login), kInGame);
}

TEST_F(LoginTest, FramesCutShortDoNotConfuseTheServer) {
    const auto login = logIn("local-veteran");
    AES cipher(deployment_.wire);
    const Rapid request = rapidOf(login);
    const std::string frame = *packFrame({MessageId::Rapid}, &request, &cipher);
    // A bare socket, because Client sends whole frames only and this test has to cut them.
    Socket gate(servers_.ports().gate);
    // The length 7 is given because the text contains zero bytes and would otherwise end after its
    // first byte. Behind this prefix come the first 9 bytes of a real frame.
    gate.send(std::string("\x03\0abc\0\0", 7) + frame.substr(0, 9));
    // Gives the server time to read the first piece by itself, so that it has to keep the
    // unfinished frame until the rest arrives.
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // Completes the first frame and adds a whole second one in the same send, so two answers are
    // due.
    gate.send(frame.substr(9) + frame);
    FrameReader reader;
    // One receive may bring both answers or just part of one, so they are counted as the reader
    // completes them. The assertion ends the test if nothing comes, where the loop would otherwise
    // go on.
    for (int answers = 0; answers < 2;) {
        const std::string bytes = gate.receive();
        ASSERT_NE(bytes, "");
        reader.add(bytes);
        while (const auto answer = reader.next(&cipher)) {
            EXPECT_EQ(readBody<RapidRes>(answer->payload).rescode(), 1);
            ++answers;
        }
    }
}
