#include "host/desktop.h"

#include <SDL.h>

#include <algorithm>
#include <fstream>
#include <iostream>

#include "engine/app/application.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/panels.h"
#include "engine/app/script_player.h"
#include "engine/app/window.h"
#include "engine/base/clock.h"
#include "engine/io/files.h"
#include "host/control.h"
#include "host/player_directory.h"
#include "host/surround.h"

using engine::Window;

namespace {

constexpr char title[] = "Lumbrasky";
// Room for the pictures beside the game.
constexpr engine::Size windowSize{1362, 768};
constexpr engine::Size scriptSize{1024, 768};
constexpr int64_t scriptStart = 1735689600;  // 1 January 2025, a Wednesday
constexpr float scriptStep = 1.0f / 30;

void drawAround() {
    surround().draw();
    engine::panels().draw();
}

int playInWindow(Window& window, const GameEntries& game) {
    while (!engine::director().ended()) {
        const uint64_t begun = SDL_GetTicks64();
        window.poll(engine::handleEvent);
        game.frame();
        drawAround();
        window.present();
        const auto interval = static_cast<uint64_t>(engine::director().frameInterval() * 1000);
        const uint64_t spent = SDL_GetTicks64() - begun;
        if (spent < interval) SDL_Delay(static_cast<uint32_t>(interval - spent));
    }
    return 0;
}

int playScript(Window& window, const GameEntries& game, const Options& options) {
    std::ifstream script(options.script);
    if (!script) {
        std::cout << "cannot read " << options.script << std::endl;
        return 1;
    }
    engine::ScriptPlayer::Stage stage;
    engine::setFramesDrawn(false);
    stage.frame = game.frame;
    stage.picture = [&] {
        engine::director().drawFrame();
        drawAround();
        return window.readFrame();
    };
    stage.shots = options.shots;
    stage.server = tellServers;
    return engine::ScriptPlayer(stage, std::cout).play(script) ? 0 : 1;
}

}  // namespace

int runDesktop(const Options& options, const GameEntries& game) {
    const bool scripted = !options.script.empty();
    const PlayerDirectory directory(options);
    engine::files().setWritableDirectory(directory.path());
    engine::files().addSearchDirectory(SHIPPED_FILES "/");
    if (scripted) engine::clock().script(scriptStart, scriptStep);
    // In a window, Ctrl+C closes it; a script just ends.
    if (scripted) SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");

    const auto mode = scripted ? engine::WindowMode::headless : engine::WindowMode::visible;
    const std::unique_ptr<Window> window = Window::open(title, scripted ? scriptSize : windowSize, mode);
    if (!window) return 1;
    const engine::Size pixels = window->framePixels();
    game.start(static_cast<int>(pixels.width), static_cast<int>(pixels.height));
    const int status = scripted ? playScript(*window, game, options) : playInWindow(*window, game);
    engine::stopApplication();
    return status;
}
