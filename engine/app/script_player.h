#pragma once
// Plays the game by a script instead of a person: one command a line, the README lists them. Tells what it
// does line by line, and stops at the first one that cannot be done.

#include <functional>
#include <iosfwd>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/render/texture.h"

namespace engine {

struct Button;
struct Seen;

class ScriptPlayer {
  public:
    struct Stage {
        // Lets the game run for one frame.
        std::function<void()> frame;
        // Whatever the game asks for is there by its next frame: it never has to wait in real time.
        bool answersAtOnce = false;
        // Draws what is to be seen now.
        std::function<Image()> picture;
        // Where `shot` writes.
        std::string shots;
        // Sends words to the servers of local play and gives their answer.
        std::function<std::string(const std::string&)> server;
        // Lets another player do what the line says, in a game of his own; throws when he cannot.
        std::function<void(const std::string& account, const std::string& line)> other{};
    };

    ScriptPlayer(Stage stage, std::ostream& report) : stage_(std::move(stage)), report_(report) {}
    // Empty when every line worked, else the line that did not and the reason.
    std::string play(std::istream& script);

  private:
    struct Word {
        std::string text;
        bool quoted;
    };
    using Words = std::vector<Word>;
    struct Command;
    static const Command commands[];
    static Words split(const std::string& line);

    void perform(const std::string& line);
    void player(const Words&);
    void wait(const Words&);
    void until(const Words&);
    void tap(const Words&);
    void doubleTap(const Words&);
    void taps(const Words&);
    void drag(const Words&);
    void pan(const Words&);
    void type(const Words&);
    void key(const Words&);
    void shot(const Words&);
    void tree(const Words&);
    void open(const Words&);
    void buttons(const Words&);
    void server(const Words&);
    void background(const Words&);
    void foreground(const Words&);
    void quit(const Words&);
    void kill(const Words&);

    // One frame; in real time while the game waits for something outside.
    void frame();
    void run(double seconds);
    void beginNewSecond();
    void touchAndLetGo(Vec2 pixel);
    bool leadsSomewhere(const Button& button);
    bool followsFinger(const Button& view);
    void slide(const Words& words, const std::vector<Vec2>& fingers);
    Vec2 target(const Words& words) const;

    Stage stage_;
    std::ostream& report_;
    std::vector<std::string> further_;  // the indented lines after the present one
    int64_t lastFrame_ = 0;
    std::string other_;  // whose turn it is; empty: this game's own player
};

}  // namespace engine
