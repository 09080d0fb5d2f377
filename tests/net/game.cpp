#include "tests/net/game.h"

#include <json/json.h>

#include <chrono>
#include <filesystem>
#include <fstream>
#include <optional>
#include <stdexcept>
#include <thread>

#include "Classes/UI/login/had_login.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/model/game_global.h"
#include "Classes/net/qx_net.h"
#include "Classes/platform/partner_helper.h"
#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/panels.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"
#include "engine/base/worker.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/temporary_directory.h"
#include "engine/render/texture.h"
#include "server/servers.h"
#include "tests/server/socket.h"
#include "tests/support/content_server.h"

namespace {

constexpr int64_t start = 1735689600;

// A test program may have the whole content that players download.
#ifdef PACKED_CONTENT
constexpr bool hasPackedContent = true;
#else
constexpr bool hasPackedContent = false;
// The name has to exist here too, because both branches of the conditional in the constructor of
// Servers are compiled.
#define PACKED_CONTENT ""
#endif

// For all games of the program: settings are read once.
class Servers {
  public:
    Servers()
        : servers_(deployment(),
                   {"server/players.txt", TABLES, hasPackedContent ? PACKED_CONTENT : directory_.path()}) {
        thread_ = std::thread([this] { servers_.run(); });
        control_.emplace(servers_.ports().control);
        // The servers were asked for port 0 and have real ports only once they are built, so the
        // settings can't be written earlier.
        writeSettings();
        if (hasPackedContent) return;
        offerContent("");
        writeFile("/plix/mirv/encoderesuniversal_en/stop.txt", "Back at noon.");
    }
    // The thread uses servers_, so it has to end before the members are destroyed; destroying a
    // thread that was not joined would end the program.
    ~Servers() {
        servers_.quit();
        thread_.join();
    }
    const std::string& directory() const { return directory_.path(); }
    // An answer may come in pieces and is complete when its last character is a line break: "o"
    // and "k\n" give "ok", and a lone line break gives an empty answer. An empty piece means that
    // nothing more will come, and throws.
    std::string tell(const std::string& words) {
        control_->send(words + '\n');
        std::string answer;
        do {
            const std::string part = control_->receive();
            if (part.empty()) throw std::runtime_error("no answer to " + words);
            answer += part;
        } while (answer.back() != '\n');
        answer.pop_back();
        return answer;
    }
    void beginAnew(const std::string& players) {
        writeFile("players.txt", players);
        const std::string answer = tell("world " + directory_.path() + "players.txt");
        if (answer != "ok") throw std::runtime_error(answer);
    }
    void offerContent(const std::string& missingTable) const {
        ContentServer small;
        // The servers speak of the player's stages.
        small.setTable("chapter", engine::files().readText(TABLES "/chapter.json"));
        // Dropped after chapter was set, so that chapter itself can be the missing table.
        small.dropTable(missingTable);
        for (const auto& [path, content] : small.files()) writeFile(path, content);
    }

  private:
    static Deployment deployment() {
        Deployment result = readDeployment("content/settings.json");
        // With port 0 the system picks a free port for each server.
        result.ports = {0, 0, 0, 0, 0, 0, 0};
        result.channel = "404";  // what a game without a shell calls its channel
        return result;
    }
    void writeSettings() const {
        Json::Value settings;
        std::ifstream("content/settings.json") >> settings;
        settings["host"] = "127.0.0.1:" + std::to_string(servers_.ports().file);
        settings["ports"]["account"] = servers_.ports().account;
        settings["ports"]["chat_lookup"] = servers_.ports().chatLookup;
        std::ofstream(directory_.path() + "settings.json") << settings;
    }
    void writeFile(const std::string& path, const std::string& content) const {
        const std::filesystem::path file = directory_.path() + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << content;
    }

    // The order matters: servers_ is given the path of directory_ while it is built, and the
    // directory is destroyed after the servers.
    engine::TemporaryDirectory directory_;
    stand_in::StandInServers servers_;
    std::thread thread_;
    std::optional<Socket> control_;
};

Servers& servers() {
    static Servers shared;
    return shared;
}

// Without time for downloads and unpacking, a busy machine would look like a server that is silent.
void letWorkersWork() {
    // The longest real time a frame waits. The loop ends earlier when nothing is pending or when a
    // result has been posted, since only the next frame can take that.
    constexpr int milliseconds = hasPackedContent ? 10000 : 10;
    const auto isBusy = [] {
        return (engine::http().pending() || engine::worker().pending()) && !engine::scheduler().hasPosted();
    };
    for (int i = 0; i < milliseconds && isBusy(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace

Game::Game(const std::string& account) : account_(account) {
    // A token left by an earlier game would keep answerPartnerLogin() from giving this game's
    // account.
    PartnerHelper::sharedInstance()->setTokenAvailable(false);
    engine::files().setWritableDirectory(servers().directory());
    engine::files().setSearchDirectories({servers().directory(), ASSETS});
    engine::clock().script(start, 1.0f / 30);
    engine::setFramesDrawn(false);
    engine::setPixelsWanted(false);
    engine::startApplication(1024, 768);
}

Game::~Game() {
    engine::panels().closeAll();
    engine::stopApplication();
    GameGlobal::release();
}

void Game::answerPartnerLogin() const {
    if (!QXNet::exists() || !QXNet::instance()->getWebViewLogin()) return;
    PartnerHelper* partner = PartnerHelper::sharedInstance();
    if (partner->getTokenAvailable()) return;
    partner->setToken(account_);
    engine::notices().post("NOTIFICATION_LOGIN_OK");
}

void Game::frames(int count) {
    for (; count > 0; --count) {
        answerPartnerLogin();
        engine::runFrame();
        // Whatever was asked is answered by the next frame, however busy the machine is.
        server("time " + std::to_string(engine::clock().seconds()));
        letWorkersWork();
    }
}

void Game::wait(int seconds) {
    // Six times fewer frames than usual: wait(10) runs 50 instead of 300. The clock goes on from
    // its present second both times, so only the step changes.
    constexpr int framesPerSecond = 5;
    engine::clock().script(engine::clock().seconds(), 1.0f / framesPerSecond);
    frames(seconds * framesPerSecond);
    engine::clock().script(engine::clock().seconds(), 1.0f / 30);
}

bool Game::until(const std::function<bool()>& condition, float seconds) {
    // The condition is asked before each frame and once after the last: 0.5 seconds are 15 frames
    // and up to 16 questions. If it holds at once, no frame runs.
    for (int left = static_cast<int>(seconds * 30); left > 0; --left) {
        if (condition()) return true;
        frames(1);
    }
    return condition();
}

bool Game::enterHub() {
    if (!untilScene<HadLogin>()) return false;
    tap(enterButton);
    return untilScene<MainLayerScene>();
}

engine::Scene* Game::runningScene() { return engine::director().runningScene(); }

void Game::tap(engine::Vec2 point) {
    engine::moveFingers(engine::TouchPhase::began, {{0, point}});
    engine::moveFingers(engine::TouchPhase::ended, {{0, point}});
}

void Game::offerContent(const std::string& missingTable) { servers().offerContent(missingTable); }

void Game::beginAnew(const std::string& players) { servers().beginAnew(players); }

std::string Game::server(const std::string& words) { return servers().tell(words); }
