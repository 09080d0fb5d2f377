#pragma once
// The whole game without a shell, with servers of its own on free ports. Its clock moves 1/30 s a frame, as
// fast as the machine can.

#include <functional>
#include <string>

#include "engine/scene/layer.h"

class Game {
  public:
    // One account of the prepared players; the game logs in by itself and stops at the login scene.
    explicit Game(const std::string& account = "local-veteran");
    ~Game();

    void frames(int count);
    void seconds(float seconds) { frames(static_cast<int>(seconds * 30)); }
    // The same on a slow device, which costs less: for long waits in which nothing is tapped.
    void wait(int seconds);
    // False when it did not become true in that many seconds of the game.
    bool until(const std::function<bool()>& condition, float seconds = 60);
    template <class Scene>
    bool untilScene() {
        return until([] { return dynamic_cast<Scene*>(runningScene()) != nullptr; });
    }
    // Through the login scene and the gate.
    bool enterHub();

    static constexpr engine::Vec2 enterButton{512, 500};  // of the login scene
    static engine::Scene* runningScene();
    static void tap(engine::Vec2 point);
    // Words for the servers, and their answer.
    static std::string server(const std::string& words);
    // The servers' small content, all of it or without one table.
    static void offerContent(const std::string& missingTable = {});
    // Between two games: the servers know only these players, written as in server/players.txt.
    static void beginAnew(const std::string& players);

  private:
    void answerPartnerLogin() const;
    std::string account_;
};
