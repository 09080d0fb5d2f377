// Whatever the servers do: a player gets into the game once they are well, stands before something to tap
// until then, and they are left in peace.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <sstream>

#include "Classes/UI/login/had_login.h"
#include "Classes/UI/login/role_layer.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/shared_settings.h"
#include "engine/app/message_box.h"
#include "engine/io/files.h"
#include "tests/net/fake_gate.h"
#include "tests/net/game.h"

namespace {

constexpr int callsAllowed = 30;  // in a minute, of each server
// In seconds. It bounds both the time until the player first has a way on and the time he needs to
// get in once the servers are well.
constexpr float patience = 40;

// The first two take a call and end it at once, the second with a LinkOver before that. The last
// never takes one, so the caller is left to wait.
enum class Manner { hangsUp, saysItIsFull, isDead };

// A server of the test's own in place of a good one.
class Impostor {
  public:
    // The order matters: the good server has to stop before the fake one can have its port. The
    // gate's port comes from the login data, the account server's from the settings, which is why
    // the latter can be replaced at launch.
    Impostor(std::string server, Manner manner) : server_(std::move(server)), manner_(manner) {
        const int gate = ModelMgr::instance()->getUserModel()->getClientUserModel()->nport();
        Game::server("stop " + server_);
        fake_.emplace(server_ == "gate" ? gate : sharedSettings().ports.account);
        if (manner == Manner::isDead) fake_->playDead();
    }
    // The fake one goes first, or the good server would find its port taken.
    ~Impostor() {
        fake_.reset();
        Game::server("start " + server_);
    }
    // True when it was called.
    bool answer() {
        // Asked once a frame, and takes one caller at most. A dead one returns before accept, so
        // its callers are never counted.
        if (manner_ == Manner::isDead || !fake_->accept()) return false;
        if (manner_ == Manner::saysItIsFull)
            fake_->send(*packFrame({MessageId::LinkOver}, nullptr, &QXNet::instance()->cipher()));
        fake_->hangUp();
        return true;
    }

  private:
    std::string server_;
    Manner manner_;
    std::optional<FakeGate> fake_;
};

enum class When { atLaunch, atLogin };

// One row of the table at the end. Empty words and null pointers mean that this kind of trouble is
// not used, and a row may combine several.
struct Trouble {
    const char* name;
    When when;
    std::string begin, end;   // words for the servers
    std::string always = {};  // told before every frame
    const char* impostor = nullptr;
    Manner manner = {};
    const char* missingTable = nullptr;
};

// For the test's name in reports.
void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.name; }

// stopped("NoFiles", When::atLogin, "file") begins with "stop file" and ends with "start file".
Trouble stopped(const char* name, When when, const std::string& server) {
    return {name, when, "stop " + server, "start " + server};
}
Trouble silence(const char* name, const std::string& id) {
    return {name, When::atLogin, "silent " + id, "silent"};
}
// The refusal is told anew before each frame, so that later tries meet it too. It needs no word to
// end it: after end() the test no longer goes through frame().
Trouble refused(const char* name, When when, const std::string& idAndCode) {
    return {name, when, "", "", "refuse " + idAndCode};
}
Trouble replaced(const char* name, When when, const char* server, Manner manner) {
    return {name, when, "", "", "", server, manner};
}

template <class Layer>
bool isUp() {
    engine::Scene* scene = Game::runningScene();
    return scene && !scene->children().empty() && dynamic_cast<Layer*>(scene->children().front().get());
}
bool isInGame() { return dynamic_cast<MainLayerScene*>(Game::runningScene()); }

bool isToldOfTheNetwork() {
    // Every recent box counts, not just the last. Once the player has been told, this stays true
    // until the boxes are cleared.
    const auto& boxes = engine::recentMessageBoxes();
    return std::any_of(boxes.begin(), boxes.end(), [](const engine::MessageBox& box) {
        return box.text == "There is no connection. Please check your network.";
    });
}

// Does what a person would.
void playOn() {
    constexpr engine::Vec2 ownRole{200, 210};
    // The two are asked one after the other, so a single call can deal with both if the first tap
    // brings up the list at once.
    if (isUp<HadLoginLayer>()) Game::tap(Game::enterButton);
    if (isUp<ServerInfoLayer>()) Game::tap(ownRole);
}

class Troubles : public testing::TestWithParam<Trouble> {
  protected:
    // The test calls end() itself, halfway. It is called again here for the sake of a failed
    // ASSERT, so end() must bear being called twice: the impostor is then gone already and the
    // words are merely repeated.
    ~Troubles() override { end(); }
    void begin() {
        const Trouble& trouble = GetParam();
        if (!trouble.begin.empty()) Game::server(trouble.begin);
        if (trouble.impostor) impostor_.emplace(trouble.impostor, trouble.manner);
        if (!trouble.missingTable) return;
        Game::offerContent(trouble.missingTable);
        // Comes after the offer: from then on the game finds no file of its own at that path.
        engine::files().remove(QXResMgr::getJsonConfigPath(trouble.missingTable));
    }
    void end() {
        // Gives the port back and starts the good server before anything else is put right.
        impostor_.reset();
        Game::server("silent");
        if (!GetParam().end.empty()) Game::server(GetParam().end);
        if (GetParam().missingTable) Game::offerContent();
    }
    // Words first, then the impostor, then the game, so that the frame already meets both. An
    // answered call adds 1 to calls_, any other result 0.
    void frame(Game& game) {
        if (!GetParam().always.empty()) Game::server(GetParam().always);
        if (impostor_) calls_ += impostor_->answer();
        game.frames(1);
    }
    static bool hasWayOn() {
        return isInGame() || isUp<ServerInfoLayer>() || isUp<HadLoginLayer>() || isToldOfTheNetwork();
    }
    // Every login at the gate and every question to the account server.
    void countCalls() {
        // The log was emptied when the trouble began, so this covers that one minute. Thirty calls
        // are one in two seconds on average. Calls to an impostor are not in the log, hence
        // calls_.
        std::istringstream log(Game::server("log"));
        int gate = 0, account = 0;
        for (std::string id; log >> id;) {
            gate += id == "0x10000054";
            account += id == "0x10000001" || id == "0x10000002" || id == "0x10000043";
        }
        EXPECT_LE(gate, callsAllowed);
        EXPECT_LE(account, callsAllowed);
        EXPECT_LE(calls_, callsAllowed);
    }

    std::optional<Impostor> impostor_;
    int calls_ = 0;
};

TEST_P(Troubles, NeverEndInADeadEnd) {
    Game game;
    engine::clearRecentMessageBoxes();
    // At login the trouble starts right after the tap, with the login just under way. At launch it
    // starts before the test has run a single frame.
    if (GetParam().when == When::atLogin) {
        ASSERT_TRUE(game.untilScene<HadLogin>());
        game.seconds(1);
        Game::tap(Game::enterButton);
    }
    begin();
    Game::server("log");
    frame(game);
    int firstWayOn = 0;
    // At 30 frames a second this is one minute. firstWayOn holds a frame's number, to be less than
    // 40 * 30 = 1200, and 0 stands for not yet.
    for (int i = 0; i < 60 * 30; ++i) {
        frame(game);
        if (!firstWayOn && hasWayOn()) firstWayOn = i;
        ASSERT_FALSE(isUp<RoleLayer>()) << "he has a role";
    }
    // Needed beside the next check: without any way on, firstWayOn would stay 0 and pass there.
    EXPECT_TRUE(hasWayOn());
    EXPECT_LT(firstWayOn, patience * 30);
    countCalls();

    end();
    // One go a second for 40 seconds. The game is the same one that lived through the trouble, so
    // it must recover without a new start.
    for (int second = 0; second < patience && !isInGame(); ++second) {
        playOn();
        game.seconds(1);
    }
    EXPECT_TRUE(isInGame());
}

TEST(WayIn, GoesOnByItselfAfterOneLostReply) {
    // One reply at a time, each with a new game, so that the loss of one cannot hide behind
    // another.
    for (const char* reply : {"0x10010064", "0x10010071", "0x100100c3", "0x10010007"}) {
        Game game;
        ASSERT_TRUE(game.untilScene<HadLogin>());
        Game::server(std::string("silent ") + reply);
        Game::tap(Game::enterButton);
        game.seconds(5);
        Game::server("silent");
        // Nobody taps from here on: after 5 seconds of silence the game itself has 15 to get in.
        EXPECT_TRUE(game.until(isInGame, 15)) << reply;
        EXPECT_EQ(ModelMgr::instance()->getUserInfo()->uidactor(), 101) << reply;
    }
}

// The names become part of the tests' names, as in WayIn/Troubles.NeverEndInADeadEnd/SilentGate,
// so they must differ and have only letters, digits and underscores. NoEntry loses two messages:
// one silenced at the beginning, the other again before each frame.
INSTANTIATE_TEST_SUITE_P(
    WayIn, Troubles,
    testing::Values(stopped("GateRefuses", When::atLogin, "gate"),
                    replaced("GateUnreachable", When::atLogin, "gate", Manner::isDead),
                    replaced("GateHangsUp", When::atLogin, "gate", Manner::hangsUp),
                    replaced("GateIsFull", When::atLogin, "gate", Manner::saysItIsFull),
                    refused("GateKnowsNoSession", When::atLogin, "0x10000054 18"),
                    silence("SilentGate", "0x10000054"),
                    Trouble{"NoEntry", When::atLogin, "silent 0x1000000a", "silent", "silent 0x10000034"},
                    silence("NoLineUp", "0x10010012"), silence("NoSkills", "0x1001001e"),
                    silence("NoStars", "0x10010071"), silence("NoTutorialStep", "0x100100c3"),
                    stopped("AccountRefuses", When::atLaunch, "account"),
                    stopped("AccountRefusesLater", When::atLogin, "account"),
                    replaced("AccountUnreachable", When::atLaunch, "account", Manner::isDead),
                    replaced("AccountIsFull", When::atLaunch, "account", Manner::saysItIsFull),
                    refused("LoginRefused", When::atLaunch, "0x10000001 19"),
                    refused("RolesRefused", When::atLaunch, "0x10000002 19"),
                    refused("SessionsExpire", When::atLaunch, "0x10000002 18"),
                    stopped("NoFiles", When::atLogin, "file"),
                    Trouble{"TableMissing", When::atLogin, "", "", "", nullptr, {}, "guild_title"}),
    [](const auto& trouble) { return trouble.param.name; });

}  // namespace
