// The talk between players, whatever becomes of its server.

#include <gtest/gtest.h>

#include "Classes/config/shared_settings.h"
#include "Classes/model/server_list.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/front.h"
#include "tests/net/fake_gate.h"
#include "tests/net/game.h"

namespace {

QXChatNet& chat() { return *QXChatNet::instance(); }
bool isReady() { return chat().getLoginFlag() == CHAT_LOGIN_READY; }
// Takes in every state but ready, so it is also true while the chat is already on its way back.
bool isAway() { return !isReady(); }
const QXChatNet::Lines& world() { return chat().getLatestChatMessages(CHAT_TYPE_GLOBAL_SERVER); }
const QXChatNet::Lines& whispers() { return chat().getLatestChatMessages(CHAT_TYPE_PRIVATE); }

class Talk : public testing::Test {
  protected:
    // The chat logs in apart from the gate, so being in the hub does not mean that it is ready.
    // These are EXPECTs because a constructor cannot return from a failed ASSERT.
    Talk() {
        EXPECT_TRUE(game.enterHub());
        EXPECT_TRUE(game.until(isReady, 5));
    }
    // Through the servers and back.
    void says(const std::string& text) {
        // Compares the count of lines taken, not the size of world(), which stays at 200 once the
        // channel is full.
        const size_t before = chat().linesTaken(CHAT_TYPE_GLOBAL_SERVER);
        EXPECT_TRUE(chat().sendMsg(CHAT_TYPE_GLOBAL_SERVER, 0, text));
        EXPECT_TRUE(game.until([=] { return chat().linesTaken(CHAT_TYPE_GLOBAL_SERVER) > before; }, 2));
        EXPECT_EQ(world().back().line.context(), text);
        EXPECT_EQ(world().back().line.name(), "Lin Yue");
    }
    Game game;
};

TEST_F(Talk, ComesBackByItself) {
    // The last two rows only spoil the way back, so the chat has to be stopped as well before the
    // player is away. The end lifts the trouble after twelve seconds of trying; the refusal has
    // none, and the chat must return without it.
    const struct {
        const char *trouble, *then, *end;
    } cases[] = {{"stop chat", "", "start chat"},
                 {"silent 0x100100a3", "stop chat", "silent"},
                 {"refuse 0x10000054 19", "stop chat", ""}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.trouble);
        Game::server(one.trouble);
        if (*one.then) Game::server(one.then);
        ASSERT_TRUE(game.until(isAway, 2));
        Game::server("start chat");
        game.seconds(12);
        if (*one.end) Game::server(one.end);
        ASSERT_TRUE(game.until(isReady, 25));
        says("Back again.");
    }
}

TEST_F(Talk, HoldsNoLoginUpWhileNobodyFindsItsServer) {
    // Has to come before the stop, so that the lookup which follows the lost line already stays
    // without an answer. The login further down must then finish without waiting for it.
    Game::server("silent 0x100100a1");
    Game::server("stop chat");
    ASSERT_TRUE(game.until(isAway, 2));
    Game::server("start chat");
    game.seconds(5);  // the lookup has been asked
    QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
    EXPECT_TRUE(game.until([] { return !savedLogin().ssession().empty(); }, 20));
    Game::server("silent");
    EXPECT_TRUE(game.enterHub());
    EXPECT_TRUE(game.until(isReady, 25));
}

TEST_F(Talk, BeginsAnewAfterFramesThatMakeNoSense) {
    Game::server("stop chat");
    ASSERT_TRUE(game.until(isAway, 2));
    // Binds the port of the real lookup, which is free only after the stop above. It is held by a
    // pointer so that it can be given back before the real servers start again.
    auto lookup = std::make_unique<FakeGate>(sharedSettings().ports.chatLookup);
    FakeGate server;
    const auto pack = [](MessageId id, const google::protobuf::MessageLite& body) {
        return *packFrame({id}, &body, nullptr);
    };
    ChatSrvInfoRes address;
    address.set_rescode(1);
    address.mutable_chatserver()->set_address("127.0.0.1@" + std::to_string(server.port()));
    RapidRes welcome;
    welcome.set_rescode(1);
    ChatMessage line;
    line.set_type(CHAT_TYPE_GLOBAL_SERVER);
    line.set_context("Whole");
    const std::string whole = pack(MessageId::ChatLine, line);
    // Plays both servers in the order in which the game calls them: the lookup names the port of
    // the second, and that one says welcome. Every hangUp() loses the line, so each round goes
    // through it again.
    const auto letIn = [&] {
        if (!game.until([&] { return lookup->accept(); }, 15)) return false;
        lookup->send(pack(MessageId::ChatSrvInfoRes, address));
        if (!game.until([&] { return server.accept(); }, 15)) return false;
        server.send(pack(MessageId::ChatRapidRes, welcome));
        return game.until(isReady, 5);
    };
    const size_t before = world().size();
    // Two zero bytes, a frame without its first byte, nine bytes of a frame with a whole one
    // behind them, and plain noise. No line may come out of any, not even the whole frame in the
    // third, and the next connection must not start with what was left over.
    for (const std::string& broken :
         {std::string(2, '\0'), whole.substr(1), whole.substr(0, 9) + whole, std::string(64, '\x07')}) {
        ASSERT_TRUE(letIn());
        server.send(broken);
        game.seconds(1);
        server.hangUp();
        ASSERT_TRUE(game.until(isAway, 2));
        EXPECT_EQ(world().size(), before);
    }
    ASSERT_TRUE(letIn());
    server.send(whole + whole);
    game.seconds(1);
    EXPECT_EQ(world().size(), before + 2);
    server.hangUp();
    lookup.reset();  // the port is the servers' again
    Game::server("start chat");
}

TEST_F(Talk, KeepsOwnWhispersOnlyOnceTheyArrived) {
    chat().sendMsg(CHAT_TYPE_GLOBAL_SERVER, 0, "To all");
    chat().sendMsg(CHAT_TYPE_PRIVATE, 0, "To nobody", "Nobody");
    chat().sendMsg(CHAT_TYPE_PRIVATE, 0, "First", "Su Qing");
    chat().sendMsg(CHAT_TYPE_PRIVATE, 0, "Second", "Su Qing");
    // Nothing has been answered yet: a whisper is kept when its answer comes, so the one to Nobody
    // never shows up.
    EXPECT_TRUE(whispers().empty());
    game.seconds(1);
    ASSERT_EQ(whispers().size(), 2u);
    EXPECT_EQ(whispers()[0].line.context(), "First");
    EXPECT_EQ(whispers()[1].line.context(), "Second");
    EXPECT_EQ(whispers()[1].line.name(), "Lin Yue");

    // An answer that went with the gate's connection belongs to no later line.
    Game::server("silent 0x100100a5");
    chat().sendMsg(CHAT_TYPE_PRIVATE, 0, "Lost", "Su Qing");
    game.seconds(1);
    Game::server("silent");
    QXNet::instance()->setConn(false);
    game.seconds(20);
    ASSERT_TRUE(isReady());
    EXPECT_EQ(whispers().size(), 2u) << "the same player reads on";
    chat().sendMsg(CHAT_TYPE_PRIVATE, 0, "Third", "Su Qing");
    game.seconds(1);
    ASSERT_EQ(whispers().size(), 3u);
    // Had the lost whisper still been waiting, the answer to this one would have been taken for
    // its own and the line would read Lost.
    EXPECT_EQ(whispers()[2].line.context(), "Third");
}

TEST_F(Talk, RemembersTwoHundredLinesOfEachChannel) {
    ChatMessage line;
    for (const chattype channel : {CHAT_TYPE_GANG, CHAT_TYPE_GLOBAL_SERVER}) {
        line.set_type(channel);
        const size_t lines = channel == CHAT_TYPE_GANG ? 3 : 201;
        for (size_t i = 0; i < lines; ++i) {
            line.set_context(std::to_string(i));
            chat().onRcvChatMsg(line);
        }
    }
    EXPECT_EQ(world().size(), 200u);
    EXPECT_EQ(world().front().line.context(), "1");
    EXPECT_EQ(chat().getLatestChatMessages(CHAT_TYPE_GANG).size(), 3u);
}

}  // namespace
