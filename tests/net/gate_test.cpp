// The connection to the gate through everything that happens to it.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Classes/UI/login/had_login.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"
#include "engine/app/seen.h"
#include "tests/net/fake_gate.h"
#include "tests/net/game.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

QXNet& net() { return *QXNet::instance(); }
int coins() { return ModelMgr::instance()->getUserInfoByKey(ACTOR_PROP_COINS); }

ObjectPropUpdate coinsNow(int amount) {
    ObjectPropUpdate update;
    SinglePropInfo* property = update.add_propinfoarray();
    property->set_npropid(ACTOR_PROP_COINS);
    property->set_npropvalue(amount);
    return update;
}

// Hears the login and tells that the role is still in the world.
bool letIn(Game& game, FakeGate& gate) {
    // Each call takes one frame from the gate and drops it if it is not the login. Without a frame
    // it is false, and the game runs on.
    const auto isLogin = [&] {
        const auto frame = gate.hear();
        return frame && frame->id == MessageId::Rapid;
    };
    if (!game.until([&] { return gate.accept(); }) || !game.until(isLogin)) return false;
    RapidRes answer;
    answer.set_rescode(1);
    answer.set_accountstate(3);
    gate.tell(MessageId::RapidRes, answer);
    // The answer counts only when the game has read it, so the caller gets a game whose login at
    // the gate is over.
    return game.until([] { return !net().getLoginToGateing(); });
}

TEST(Gate, LetsInFirstAndThenTakesWhatWaited) {
    Game game("local-captain");
    // Reading the log also empties it, so this drops what earlier games have left. Many tests here
    // read it once for that reason alone.
    Game::server("log");
    ASSERT_TRUE(game.untilScene<HadLogin>());
    EXPECT_EQ(Game::server("log"), "0x10000043 0x10000001 0x10000002");
    // Sent while the game still stands at the login scene, so it has to wait. The log after
    // entering must begin with the ids of the login and hold this question somewhere behind them.
    sendMessage(MessageId::AskLoseCD, nullptr, {Await::never});
    ASSERT_TRUE(game.enterHub());
    const std::string log = Game::server("log");
    EXPECT_THAT(log, StartsWith("0x10000054 0x1000000a "));
    EXPECT_THAT(log, HasSubstr("0x1000002c"));
}

TEST(Gate, AfterTwentySecondsWithoutItTheGameGoesOnWhereItWas) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(1);
    const engine::Scene* hub = Game::runningScene();
    Game::server("log");
    Game::server("stop gate");
    ASSERT_TRUE(game.until([] { return !net().isConnected(); }));
    // Three questions with seven seconds after each make 21 seconds without the gate, just beyond
    // the twenty of the test's name.
    for (const MessageId id : {MessageId::GetMail, MessageId::AskLadder, MessageId::AskMyGang}) {
        sendMessage(id);
        game.seconds(7);
    }
    EXPECT_FALSE(net().isConnected());
    Game::server("start gate");
    // A link alone is not enough: until the login on it is over, the game is connected but not yet
    // let in.
    ASSERT_TRUE(game.until([] { return net().isConnected() && !net().getLoginToGateing(); }, 6));
    game.seconds(1);
    // All that the screen has asked, each once, and then his state: the last word on what came before it.
    const std::string log = Game::server("log");
    EXPECT_THAT(log, StartsWith("0x10000054 0x10000047 0x1000002d 0x10000068 0x1000001f"));
    // The first and the last place are the same, so the id stands there once. That it stands there
    // at all was shown by the start of the log.
    EXPECT_EQ(log.find("0x1000002d"), log.rfind("0x1000002d"));
    EXPECT_THAT(log, HasSubstr("0x100000c0 0x10000064 0x10000034"));
    EXPECT_EQ(Game::runningScene(), hub);

    // The questions belonged to the hub. Once another scene has taken its place, askAgain() must
    // find nothing to ask, and the log emptied just before has to stay empty.
    engine::director().replaceScene(engine::Scene::create());
    game.seconds(1);
    Game::server("log");
    net().questions().askAgain();
    game.seconds(1);
    EXPECT_EQ(Game::server("log"), "") << "nothing for a screen that was left";
}

// Like a device between two networks.
TEST(Gate, MayGoWithAllOtherServersForAWhile) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(2);
    const engine::Scene* hub = Game::runningScene();
    for (const char* words : {"stop gate", "stop chat", "stop account"}) Game::server(words);
    game.seconds(20);
    for (const char* words : {"start gate", "start chat", "start account"}) Game::server(words);
    EXPECT_TRUE(game.until([] { return net().isConnected() && !net().getLoginToGateing(); }, 12));
    // The same address means that the hub was never left and built again, so the player keeps what
    // he had open.
    EXPECT_EQ(Game::runningScene(), hub);
}

TEST(Gate, ThatKnowsTheSessionNoMoreSaysSo) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(2);
    engine::clearRecentMessageBoxes();
    // Set before the gate goes, because the refusal is meant for the login on the next connection.
    // The boxes were cleared first, so that the one counted below comes from this refusal.
    Game::server("refuse 0x10000054 18");
    Game::server("stop gate");
    game.seconds(1);
    Game::server("start gate");
    ASSERT_TRUE(game.untilScene<HadLogin>());
    ASSERT_EQ(engine::recentMessageBoxes().size(), 1u);
    EXPECT_THAT(engine::recentMessageBoxes()[0].text, HasSubstr("session has ended"));
}

// Counts the seconds of the game in which the player is held after a question. 0 means that he was
// not held at all, and 40 that he was still held when the count gave up; a hold that ends during
// the 21st second gives 21.
float secondsBlockedBy(Game& game, MessageId question) {
    sendMessage(question);
    float seconds = 0;
    for (; net().getWaitTheMsg() && seconds < 40; seconds += 1) game.seconds(1);
    return seconds;
}

// However the gate is lost, the first question afterwards may hold the player for more than 20
// seconds, but the next ones, the same or another, must not hold him at all. Each way gets a new
// game, and the gate is started again at the end of the round because the servers are shared.
TEST(Gate, BlocksThePlayerOnceWhicheverWayItIsLost) {
    const struct {
        const char* way;
        std::function<void()> lose;
    } losses[] = {{"it goes", [] { Game::server("stop gate"); }},
                  {"it ends the link itself",
                   [] {
                       Game::server("push 0x1001006b");
                       Game::server("stop gate");
                   }},
                  {"the game is sending", [] {
                       Game::server("stop gate");
                       // Writing to a link whose other end is gone may succeed at first, so it
                       // goes on until the game notices, at most 30 times. No frame runs in this
                       // loop; sendAllPackets() does the writing itself.
                       for (int i = 0; i < 30 && net().isConnected(); ++i) {
                           sendMessage(MessageId::RecordProgress);
                           net().schedule().sendAllPackets();
                       }
                   }}};
    for (const auto& loss : losses) {
        SCOPED_TRACE(loss.way);
        Game game;
        ASSERT_TRUE(game.enterHub());
        game.seconds(1);
        loss.lose();
        ASSERT_TRUE(game.until([] { return !net().isConnected(); }));
        EXPECT_GT(secondsBlockedBy(game, MessageId::AskMyGang), 20);
        for (const MessageId next : {MessageId::AskMyGang, MessageId::AskLadder})
            EXPECT_EQ(secondsBlockedBy(game, next), 0);
        Game::server("start gate");
    }
}

TEST(Gate, HearsAnOrderOnceHoweverOftenItIsGivenWithoutIt) {
    // The gate is gone before the order is given, or it gets the order but goes without having
    // answered, or it stays and keeps silent. In each case the first order is accepted, and
    // further ones are refused until the game knows again what became of it.
    enum Trouble { goneBefore, goneWithTheAnswer, stuck };
    for (const Trouble trouble : {goneBefore, goneWithTheAnswer, stuck}) {
        SCOPED_TRACE(trouble);
        Game game;
        ASSERT_TRUE(game.enterHub());
        game.seconds(1);
        Game::server("log");
        const auto order = [](int kind) {
            RmbBuyEnergyReq request;
            request.set_ltype(kind);
            return sendMessage(MessageId::RmbBuyEnergyReq, &request);
        };
        if (trouble != goneBefore) Game::server("silent 0x1001005e");
        // The gate stays here, so this second reply has to be held back too, or the game could
        // learn from it how things stand.
        if (trouble == stuck) Game::server("silent 0x10000034");
        if (trouble == goneBefore) {
            Game::server("stop gate");
            ASSERT_TRUE(game.until([] { return !net().isConnected(); }));
        }
        EXPECT_TRUE(order(1));
        game.seconds(1);
        if (trouble == goneWithTheAnswer) Game::server("stop gate");
        game.seconds(40);
        for (const int kind : {1, 2}) EXPECT_FALSE(order(kind)) << "the player has been told";
        // Without an id, this ends the silence for all of them.
        Game::server("silent");
        if (trouble != stuck) Game::server("start gate");
        // The order is tried only when there is a connection, and until() stops at the first one
        // accepted, so exactly one more goes out.
        ASSERT_TRUE(game.until([&] { return net().isConnected() && order(2); }, 20)) << "all is known again";
        game.seconds(1);
        const std::string log = Game::server("log");
        size_t orders = 0;
        for (size_t at = 0; (at = log.find("0x10000051", at)) != std::string::npos; ++at) ++orders;
        // One order of kind 1 and one of kind 2. A third would mean that the first was sent again
        // after the gate had already heard it.
        EXPECT_EQ(orders, 2u) << log;
    }
}

TEST(Gate, HearsFromTheGameEveryHalfMinute) {
    Game game;
    ASSERT_TRUE(game.untilScene<HadLogin>());
    Game::server("log");
    game.seconds(70);
    EXPECT_EQ(Game::server("log"), "") << "nothing to keep alive yet";
    ASSERT_TRUE(game.enterHub());
    game.seconds(2);
    Game::server("log");
    game.seconds(60);
    // Sixty seconds at one message each half minute make two, and nothing else may have been sent
    // in that time.
    EXPECT_EQ(Game::server("log all"), "0x1000003c 0x1000003c");
}

TEST(Gate, HalfAFrameDoesNotGarbleTheNextConnection) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    FakeGate gate;
    gate.takeOver();
    ASSERT_TRUE(game.until([&] { return gate.accept(); }));
    // One whole frame and the first nine bytes of another leave in one piece. When the coins are
    // 111, the game has read the whole frame and can only wait for the rest of the second, which
    // never comes. If those bytes outlived the connection, the frame with 333 would be read as
    // their continuation.
    gate.send(FakeGate::pack(MessageId::ObjectPropUpdate, coinsNow(111)) +
              FakeGate::pack(MessageId::ObjectPropUpdate, coinsNow(222)).substr(0, 9));
    ASSERT_TRUE(game.until([] { return coins() == 111; }));
    gate.hangUp();
    ASSERT_TRUE(game.until([&] { return gate.accept(); }));
    gate.tell(MessageId::ObjectPropUpdate, coinsNow(333));
    EXPECT_TRUE(game.until([] { return coins() == 333; }));
}

// More than the system takes over at once: the game must not wait, and no frame may be lost in between.
TEST(Gate, ThatDoesNotReadNeverHoldsTheGame) {
    constexpr int frames = 4000;
    Game game;
    ASSERT_TRUE(game.enterHub());
    FakeGate gate;
    gate.takeOver();
    ASSERT_TRUE(letIn(game, gate));
    // 4000 frames with 4000 bytes each are 16 million bytes. Each carries its number in the
    // account field, so that gaps and repeats can be seen on the other side.
    for (int i = 0; i < frames; ++i)
        net().schedule().pushNetPacks(
            *packFrame({MessageId::RecordProgress, uint64_t(i)}, std::string(4000, 'x'), nullptr));
    game.seconds(10);
    gate.hangUp();

    ASSERT_TRUE(letIn(game, gate));
    std::vector<Frame> heard;
    const bool allCame = game.until([&] {
        // Takes all that has arrived before the next frame of the game. The last number, 3999,
        // ends the wait.
        while (auto frame = gate.hear())
            if (frame->id == MessageId::RecordProgress) heard.push_back(std::move(*frame));
        return !heard.empty() && heard.back().account == frames - 1;
    });
    ASSERT_TRUE(allCame);
    // Frames that went out on the first connection are not sent again, so the second begins at
    // some later number. If that is 700, exactly 3300 frames must follow, numbered 700 to 3999
    // without a gap.
    const uint64_t first = heard[0].account;
    EXPECT_GT(first, 0u);
    EXPECT_EQ(heard.size(), frames - first);
    for (size_t i = 0; i < heard.size(); ++i) ASSERT_EQ(heard[i].account, first + i);
}

TEST(Gate, ThatHangsUpAtOnceIsNotPressed) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    FakeGate gate;
    gate.takeOver();
    int calls = 0;
    // The condition is never true, so this runs for the full 20 seconds and ends each connection
    // as soon as it is made. At most five calls in that time show that the game pauses between its
    // tries.
    game.until(
        [&] {
            calls += gate.accept();
            gate.hangUp();
            return false;
        },
        20);
    EXPECT_LE(calls, 5);

    ASSERT_TRUE(letIn(game, gate));
    game.seconds(1);
    const auto next = gate.hear();
    EXPECT_TRUE(!next || next->id != MessageId::Rapid) << "one login for each connection";
}

TEST(Gate, ThatSaysNothingIsLeftWhileThePlayerGoesOn) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(1);
    const engine::Scene* hub = Game::runningScene();
    ClientUserModel& login = *ModelMgr::instance()->getUserModel()->getClientUserModel();
    // Noted before the fake gate takes over and put back below, so that the game finds its usual
    // gate again after the silent one.
    const int soundGate = login.nport();
    FakeGate gate;
    gate.takeOver();
    int calls = 0, framesHeld = 0;
    // Ninety seconds, or 2700 frames, in which calls are accepted but never answered. The game has
    // to give up each silent connection and try anew, between 4 and 30 times, and may hold the
    // player for 930 of these frames at most.
    for (int i = 0; i < 90 * 30; ++i) {
        calls += gate.accept();
        framesHeld += net().getWaitTheMsg().has_value();
        game.frames(1);
    }
    EXPECT_GE(calls, 4);
    EXPECT_LE(calls, 30);
    EXPECT_LE(framesHeld, 31 * 30) << "he may touch nothing meanwhile";
    login.set_nport(soundGate);
    gate.hangUp();
    EXPECT_TRUE(game.until([] { return net().isConnected() && !net().getLoginToGateing(); }, 40));
    EXPECT_EQ(Game::runningScene(), hub);
}

// It has taken him for gone, or still knows the session whose loss the game has noticed.
TEST(Gate, TellsAllAnewHoweverItTakesThePlayerBack) {
    RapidRes gone;
    gone.set_rescode(1);
    gone.set_accountstate(0);
    ErrorCodeNotify twice;
    twice.set_errorcode(ErrorCodeNotify::eErrorCode_RepeatLogin);
    for (const bool isGone : {true, false}) {
        SCOPED_TRACE(isGone);
        Game game;
        ASSERT_TRUE(game.enterHub());
        game.seconds(2);
        FakeGate gate;
        gate.takeOver();
        GameGlobal::instance()->g_popDisconnDlg = true;
        // Drops whatever comes before the id it waits for, so the ids asked for below must arrive
        // in that order. Each has ten seconds.
        const auto hears = [&](MessageId id) {
            return game.until(
                [&] {
                    const auto frame = gate.hear();
                    return frame && frame->id == id;
                },
                10);
        };
        ASSERT_TRUE(game.until([&] { return gate.accept(); }));
        ASSERT_TRUE(hears(MessageId::Rapid));
        isGone ? gate.tell(MessageId::RapidRes, gone) : gate.tell(MessageId::ErrorCodeNotify, twice);
        // Only a player taken for gone has to choose his role again; after the other answer the
        // game goes straight on to its questions.
        if (isGone) {
            ASSERT_TRUE(hears(MessageId::SelectRole));
            gate.tell(MessageId::InstanceInfoInit, InstanceInfoInit());
        }
        EXPECT_FALSE(engine::findText(engine::seenNodes(), gameText("UI_CHECK_NET")))
            << "he was told of the loss, and has wanted nothing since";
        EXPECT_TRUE(hears(MessageId::ListSecretStore)) << "the open screen waits for that";
        EXPECT_TRUE(hears(MessageId::ResyncPlayer));
        // Either reply is enough.
        isGone ? gate.tell(MessageId::ActorCreateInfo, *ModelMgr::instance()->getUserInfo())
               : gate.tell(MessageId::DrillData, DrillData());
        // Orders stay closed until the game has heard the player's state again, and one of the two
        // replies must open them.
        EXPECT_TRUE(game.until([] { return net().mayOrder(); }, 5));
    }
}

TEST(Gate, IsNotCalledDuringABattle) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    FakeGate gate;
    GameGlobal::instance()->setInBattle(true);
    // The link is lost when the battle has already begun. For 20 seconds there may be no call, and
    // after the battle one has to come within a second.
    gate.takeOver();
    game.seconds(20);
    EXPECT_FALSE(gate.accept());
    GameGlobal::instance()->setInBattle(false);
    EXPECT_TRUE(game.until([&] { return gate.accept(); }, 1));
}

TEST(Gate, IsCalledAtOnceWhenThePlayerWantsIn) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    Game::server("stop gate");
    game.seconds(25);  // the last tries lie far apart
    Game::server("start gate");
    net().setGateStatusImp();
    // Half a second is 15 frames. Since the planned tries lie far apart by now, only a call made
    // at once comes in time.
    EXPECT_TRUE(game.until([] { return net().isConnected(); }, 0.5f));
}

// Notes what it is told of the player's coins, and whether the reply is still awaited then.
class Purse : public engine::Node {
  public:
    void onEnter() override {
        Node::onEnter();
        onReply<MessageId::ObjectPropUpdate>(this, &Purse::changed);
    }
    void changed(const ObjectPropUpdate& update) {
        // The difference is 0 when the model already has the new amount. Had the screen been told
        // first, the old amount would show here as another number.
        heard += std::to_string(coins() - update.propinfoarray(0).npropvalue());
        heard += net().isWaitTheMsg(MessageId::ObjectPropUpdate) ? " awaited" : "";
    }
    std::string heard;
};

TEST(Gate, RepliesReachModelsBeforeScreensOnStage) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(1);
    // This reference keeps the purse alive when it leaves the stage, so that its notes can still
    // be read at the end.
    const auto purse = engine::Ref<Purse>::adopt(new Purse);
    const auto change = [&](int amount) {
        // The wait has to begin before the push, because the purse notes whether it is still on
        // and the condition below watches for its end.
        net().waitForMsg(MessageId::ObjectPropUpdate);
        Game::server("push 0x10010009 uidObject: 1 propInfoArray { nPropId: 7 nPropValue: " +
                     std::to_string(amount) + " }");
        return game.until([] { return !net().isWaitTheMsg(MessageId::ObjectPropUpdate); });
    };
    Game::runningScene()->addChild(purse);
    EXPECT_TRUE(change(4321));
    purse->removeFromParent();
    EXPECT_TRUE(change(1234));
    // One note for two changes: the second came when the purse was no longer on stage. Had it
    // heard that too, "0 awaited" would stand here twice.
    EXPECT_EQ(purse->heard, "0 awaited");
}

TEST(Gate, ThatCountsAVictoryLateTellsTheStars) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    game.seconds(2);
    int& stars = ModelMgr::instance()->getChapters()->getPoint(1)->difficulties[0].stars;
    // The stars are taken away in the model only, as if the victory had not been counted yet. The
    // account must have won some here, or their return could not be seen.
    const int won = std::exchange(stars, 0);
    ASSERT_GT(won, 0);
    Game::server("push 0x1001000a ResCode: 1");
    EXPECT_TRUE(game.until([&] { return stars == won; }, 5));
}

}  // namespace
