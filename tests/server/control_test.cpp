/*
 * Steers the running servers through their control port and checks the effect from the side of a
 * player, a browser or a download. control() opens a socket for its one line and waits for the
 * reply, so a test can build on the command in its next step. Where a player has to be in the
 * game, enter() logs him in first, and the test then looks through heard() or awaits further
 * frames. The downloads are plain HTTP requests made by fetch().
 */
#include <filesystem>
#include <fstream>

#include "Classes/proto/Chat.pb.h"
#include "Classes/proto/GameVersion.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "engine/io/temporary_directory.h"
#include "tests/server/client.h"

namespace {

class ControlTest : public ServerTest {
  protected:
    // Does not clear heard(), unlike the enter() of AnswersTest, so a test can still look at the
    // frames of the entry. Waiting for ActorTaskInitAck makes sure that the choice of role was
    // handled before the test goes on.
    void enter(Client& gate) {
        gate.ask(MessageId::Rapid, rapidOf(logIn("local-captain")));
        SelectRole select;
        select.set_roleid(102);
        gate.ask(MessageId::SelectRole, select);
        gate.await(MessageId::ActorTaskInitAck);
    }
};

}  // namespace

TEST_F(ControlTest, AStoppedServerIsGoneUntilItStartsOnTheSamePort) {
    // Stays connected throughout, so the gate stops and starts again while an old client still
    // holds its end.
    Client before = connect(&Ports::gate);
    EXPECT_EQ(control("stop gate"), "ok\n");
    EXPECT_FALSE(connect(&Ports::gate).open());
    EXPECT_TRUE(connect(&Ports::account).open());
    EXPECT_EQ(control("start gate"), "ok\n");
    EXPECT_TRUE(connect(&Ports::gate).open());
    EXPECT_EQ(control("stop harbour"), "error: no server harbour\n");
}

TEST_F(ControlTest, TheLogHoldsIdsSinceItWasLastRead) {
    Client gate = connect(&Ports::gate);
    enter(gate);
    // enter() makes three requests: LoginServer to the account server, then Rapid and SelectRole
    // to the gate. One log covers both servers, and reading it empties it.
    EXPECT_EQ(control("log"), "0x10000001 0x10000054 0x1000000a\n");
    EXPECT_EQ(control("log"), "\n");
}

TEST_F(ControlTest, SilencedMessagesDoNotCome) {
    Client gate = connect(&Ports::gate);
    enter(gate);
    EXPECT_EQ(control("silent 0x1001001e"), "ok\n");
    gate.ask(MessageId::SkillStudyInitReq);
    // An answer that stays away cannot be awaited, so a second request marks the spot: when
    // DrillData is here, an answer to the first would already be in heard().
    gate.ask(MessageId::AskDrillData);
    gate.await(MessageId::DrillData);
    for (const Frame& frame : gate.heard()) EXPECT_NE(frame.id, MessageId::SkillStudyInitAck);
    EXPECT_EQ(control("silent"), "ok\n");
    gate.ask(MessageId::SkillStudyInitReq);
    gate.await(MessageId::SkillStudyInitAck);
}

TEST_F(ControlTest, PushesAndFollowsTheGamesClock) {
    // Has to come before the entry, because the time is checked in the attributes that the entry
    // brings.
    EXPECT_EQ(control("time 1600000000"), "ok\n");
    Client gate = connect(&Ports::gate);
    enter(gate);
    // The second frame since connecting; this index holds only because enter() keeps heard() and
    // nothing else was asked.
    const auto entry = readBody<ActorCreateInfo>(gate.heard()[1].payload);
    std::map<int, int> player;
    for (const auto& property : entry.proparr()) player[property.npropid()] = property.npropvalue();
    EXPECT_EQ(player[12], 1600000000);
    gate.ask(MessageId::AskSeasonTime);
    EXPECT_EQ(player[19], gate.await<PointPVPStartTime>(MessageId::PointPVPStartTime).season());
    EXPECT_EQ(control("push 0x10010018 MainVersion: 3"), "ok\n");
    EXPECT_EQ(gate.await<GameVersion>(MessageId::GameVersion).mainversion(), 3);
    EXPECT_EQ(control("push 0x10010018 Colour: 3"), "error: not a GameVersion\n");
    // The servers run in this process, so their error output can be captured. The command is still
    // answered with ok; only stderr tells that the frame was dropped.
    testing::internal::CaptureStderr();
    EXPECT_EQ(control("push 0x10010053 content: '" + std::string(65536, 'x') + '\''), "ok\n");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "not sent, too long: CMessage 0x10010053\n");
    EXPECT_EQ(control("time soon"), "error: no time soon\n");
    EXPECT_EQ(control("dance"), "error: no command dance\n");
}

TEST_F(ControlTest, NeitherAWebPageNorAnEmptyFileWipesTheWorld) {
    Socket browser(servers_.ports().control);
    // The first line is refused, and the empty answer below shows that the connection takes no
    // more commands, neither those in the body nor a later one.
    browser.send("POST / HTTP/1.1\r\nHost: local\r\n\r\nstop gate\nworld /dev/null\n");
    EXPECT_EQ(browser.receive(), "error: no command POST\n");
    browser.send("stop gate\n");
    EXPECT_EQ(browser.receive(), "");
    EXPECT_EQ(control("world /dev/null"), "error: no players in /dev/null\n");
    Client gate = connect(&Ports::gate);
    ASSERT_TRUE(gate.open());
    enter(gate);
}

TEST_F(ControlTest, TheLookupNamesAChatServerThatTalksPlainly) {
    // Without a key the client has no cipher and its frames go out unencrypted. The session for
    // the chat still comes from logIn(), which uses the key.
    Client lookup(servers_.ports().chatLookup, nullptr);
    lookup.ask(MessageId::AskChatServer);
    const auto found = lookup.await<ChatSrvInfoRes>(MessageId::ChatSrvInfoRes);
    EXPECT_EQ(found.chatserver().address(), "127.0.0.1@" + std::to_string(servers_.ports().chat));
    Client chat(servers_.ports().chat, nullptr);
    chat.ask(MessageId::Rapid, rapidOf(logIn("local-captain")));
    EXPECT_EQ(chat.await<RapidRes>(MessageId::ChatRapidRes).rescode(), 1);
}

// Returns status line, headers and body in one string, read until receive() yields nothing more.
std::string fetch(const std::string& path, std::uint16_t port) {
    Socket socket(port);
    socket.send("GET " + path + " HTTP/1.1\r\nHost: local\r\n\r\n");
    std::string all;
    for (std::string part; !(part = socket.receive()).empty();) all += part;
    return all;
}

TEST_F(ControlTest, FilesComeFromTheFolderAndNowhereElse) {
    const auto get = [this](const std::string& path) { return fetch(path, servers_.ports().file); };
    EXPECT_NE(get("/players.txt?vornver=7").find("local-veteran"), std::string::npos);
    EXPECT_NE(get("/plix/mirv/server_config.zip?vornver=1").find("PK"), std::string::npos);
    // Tries a parent folder, the same in percent signs, an absolute path, a missing file and the
    // folder itself. rfind from position 0 matches only at the start, so it tests the status line.
    for (const char* path :
         {"/../README.md", "/%2e%2e/content/settings.json", "//etc/passwd", "/nothing", "/"})
        EXPECT_EQ(get(path).rfind("HTTP/1.1 404", 0), 0u) << path;
}

TEST_F(ControlTest, TablesAreDownloadedAsTheServersFoundThemAtTheirStart) {
    const engine::TemporaryDirectory folder;
    const auto build = [&](const char* text) { std::ofstream(folder.path() + "json/version.zip") << text; };
    std::filesystem::create_directory(folder.path() + "json");
    build("known prices");
    Deployment deployment = deployment_;
    deployment.ports = {0, 0, 0, 0, 0, 0, 0};
    // Built between the two writes but run after the second, so the old text can only come from
    // what was read during construction.
    stand_in::StandInServers servers(deployment, {"server/players.txt", TABLES, folder.path()});
    build("other prices");
    std::thread thread([&] { servers.run(); });
    EXPECT_NE(fetch("/json/version.zip?vornver=1", servers.ports().file).find("known prices"),
              std::string::npos);
    // run() has to be told to end before the join, which would otherwise wait forever.
    servers.quit();
    thread.join();
}
