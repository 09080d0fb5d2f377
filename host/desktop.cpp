#include "host/desktop.h"

#include <SDL.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <optional>
#include <sstream>
#include <stdexcept>

#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/panels.h"
#include "engine/app/script_player.h"
#include "engine/app/window.h"
#include "engine/base/clock.h"
#include "engine/base/pending.h"
#include "engine/io/files.h"
#include "host/local_servers.h"
#include "host/other_player.h"
#include "host/surround.h"

using engine::Window;

namespace {

constexpr char title[] = "Lumbrasky";
constexpr engine::Size gameSize{1024, 768};
constexpr float widest = 1360;               // with room for the pictures beside the game
constexpr int64_t scriptStart = 1735689600;  // 1 January 2025, a Wednesday
constexpr float scriptStep = 1.0f / 30;

void drawAround() {
    surround().draw();
    engine::panels().draw();
}

// On a narrow screen the pictures beside the game make room first.
engine::Size windowSize() {
    const engine::Size room = Window::room();
    const float wide = room.height > 0 ? gameSize.height * room.width / room.height : widest;
    return {std::floor(std::clamp(wide, gameSize.width, widest)), gameSize.height};
}

// Frames have fixed times. One that took long, like the first with its shaders, is followed at once by
// those it held up, but for what a hidden or halted window missed.
class Pace {
  public:
    void waitForNextFrame(float interval) {
        constexpr double mostHeldUp = 5;
        const double now = seconds();
        if (expectsAnswer(now)) interval /= 4;
        due_ = std::max(due_ + interval, now - mostHeldUp * interval);
        if (due_ > now) SDL_Delay(static_cast<uint32_t>((due_ - now) * 1000));
    }

  private:
    static double seconds() { return static_cast<double>(SDL_GetTicks64()) / 1000; }

    // Most answers come soon; looking often then spares each a frame, and each request that follows it.
    bool expectsAnswer(double now) {
        constexpr double soon = 0.5;
        if (!engine::Pending::any()) asked_ = now;
        return engine::Pending::any() && now - asked_ < soon;
    }

    double due_ = seconds(), asked_ = due_;
};

void playInWindow(Window& window, const GameEntries& game) {
    Pace pace;
    while (!engine::director().ended()) {
        window.poll(engine::handleEvent);
        game.frame();
        drawAround();
        window.present();
        pace.waitForNextFrame(engine::director().frameInterval());
    }
}

// Gives what went wrong.
std::string playScript(Window& window, const GameEntries& game, const Options& options,
                       LocalServers& servers) {
    std::stringstream file;
    file << std::ifstream(options.script).rdbuf();
    Orders orders(STDIN_FILENO);
    std::istream& script = options.servers.empty() ? static_cast<std::istream&>(file) : orders;
    std::map<std::string, OtherPlayer> others;
    engine::setFramesDrawn(false);
    // Decoding the pictures takes most of the time.
    engine::setPixelsWanted(!options.servers.empty() || file.str().find("shot ") != std::string::npos);
    engine::ScriptPlayer::Stage stage;
    // What was sent is answered by the next frame, however busy the machine is.
    stage.frame = [&] {
        servers.tell("time " + std::to_string(engine::clock().seconds()));
        game.frame();
    };
    stage.picture = [&] {
        engine::director().drawFrame();
        drawAround();
        return window.readFrame();
    };
    stage.shots = options.shots;
    stage.server = [&](const std::string& words) { return servers.tell(words); };
    stage.other = [&](const std::string& account, const std::string& line) {
        others.try_emplace(account, options, account, servers.settingsDirectory()).first->second.play(line);
    };
    return engine::ScriptPlayer(stage, std::cout).play(script);
}

// Scripts live by a calendar of their own, which the player's world must never see.
std::string lastingDirectory(const std::string& account, bool scripted) {
    const char* chosen = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    const std::string data =
        chosen && *chosen == '/' ? chosen : std::string(home ? home : "") + "/.local/share";
    return data + (scripted ? "/lumbrasky-scripts/" : "/lumbrasky/") + account + "/";
}

// Of two games with servers of their own, each would save its world over the other's. The system lets go
// of the lock however the game ends.
class FolderLock {
  public:
    explicit FolderLock(const std::string& directory)
        : folder_(::open(directory.c_str(), O_RDONLY | O_CLOEXEC)) {
        if (::flock(folder_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
        ::close(folder_);
        throw std::runtime_error("the game saved in " + directory +
                                 " is being played already: end that one first");
    }
    ~FolderLock() { ::close(folder_); }
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

  private:
    int folder_;
};

void play(const Options& options, const GameEntries& game) {
    const bool scripted = !options.script.empty() || !options.servers.empty();
    if (!options.script.empty() &&
        (!std::ifstream(options.script) || std::filesystem::is_directory(options.script)))
        throw std::runtime_error("cannot read " + options.script);
    std::optional<engine::TemporaryDirectory> newDevice;
    if (options.fresh) newDevice.emplace();
    const std::string directory = newDevice ? newDevice->path() : lastingDirectory(options.account, scripted);
    engine::files().makeDirectories(directory);
    std::optional<FolderLock> lock;
    if (options.servers.empty()) lock.emplace(directory);
    engine::files().setWritableDirectory(directory);
    const auto servers = options.servers.empty() ? std::make_unique<LocalServers>(directory + "servers.txt")
                                                 : LocalServers::join(options.servers);

    if (scripted) engine::clock().script(scriptStart, scriptStep);
    // In a window, Ctrl+C closes it; a script just ends.
    if (scripted) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    const auto mode = scripted ? engine::WindowMode::headless : engine::WindowMode::visible;
    const std::unique_ptr<Window> window = Window::open(title, scripted ? gameSize : windowSize(), mode);
    if (!window) throw std::runtime_error("no window");

    engine::files().setSearchDirectories({servers->settingsDirectory(), BUILD "/content/assets/"});
    const engine::Size pixels = window->framePixels();
    game.start(static_cast<int>(pixels.width), static_cast<int>(pixels.height));
    std::string failure;
    if (scripted)
        failure = playScript(*window, game, options, *servers);
    else
        playInWindow(*window, game);
    engine::stopApplication();
    if (!failure.empty()) throw std::runtime_error(failure);
}

}  // namespace

int runDesktop(const Options& options, const GameEntries& game) {
    try {
        play(options, game);
        return 0;
    } catch (const std::exception& error) {
        std::cout << error.what() << std::endl;
        return 1;
    }
}
