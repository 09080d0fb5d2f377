// What each command of a script does.

#include <algorithm>
#include <cmath>
#include <csignal>
#include <ostream>
#include <stdexcept>

#include "engine/app/application.h"
#include "engine/app/button_search.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/panels.h"
#include "engine/app/screens.h"
#include "engine/app/script_player.h"
#include "engine/app/seen.h"
#include "engine/base/clock.h"
#include "engine/input/ime.h"
#include "engine/input/keys.h"
#include "engine/io/files.h"
#include "engine/ui/scroll_view.h"

namespace engine {
namespace {

constexpr double defaultPatience = 60, defaultDrag = 0.3;
constexpr float secondFinger = 100;  // pixels to the right of the first

// The whole word must be a finite number. "12px" fails since only two of its four characters are
// used, and "inf" and "nan" fail although stod() reads them.
double number(const std::string& word) {
    size_t used = 0;
    double value = 0;
    try {
        value = std::stod(word, &used);
    } catch (const std::exception&) {
    }
    if (used == 0 || used != word.size() || !std::isfinite(value))
        throw std::runtime_error("not a number: " + word);
    return value;
}

Vec2 point(const std::string& x, const std::string& y) {
    return {static_cast<float>(number(x)), static_cast<float>(number(y))};
}

bool isUp(const std::string& name) {
    return !seenNodes([&](const Node& node) { return className(node) == name; }).empty();
}

Vec2 centre(const Seen* seen, const std::string& what) {
    if (!seen) throw std::runtime_error("not to be seen: " + what);
    return seen->part.centre();
}

// A finger's id is its place in the list, so the same offsets must be passed from touch to release
// for the game to recognise the fingers.
std::vector<Finger> numbered(const std::vector<Vec2>& offsets, Vec2 at) {
    std::vector<Finger> fingers;
    for (const Vec2 offset : offsets) fingers.push_back({static_cast<int>(fingers.size()), at + offset});
    return fingers;
}

}  // namespace

void ScriptPlayer::wait(const Words& words) { run(number(words[0].text)); }

void ScriptPlayer::until(const Words& words) {
    const std::string& kind = words[0].text;
    const std::string& wanted = words[1].text;
    if (kind != "scene" && kind != "text") throw std::runtime_error("wait for a scene or a text");
    const double patience = words.size() > 2 ? number(words[2].text) : defaultPatience;
    // Measured on the game's clock, in milliseconds: a patience of 1.5 gives 1500.
    const int64_t end = clock().milliseconds() + std::llround(patience * 1000);
    const auto there = [&] {
        return kind == "scene" ? isUp(wanted) : findText(seenNodes(), wanted) != nullptr;
    };
    // Looks before it checks the time, so what is already there costs no frame, and a patience of
    // 0 still allows one look.
    while (!there()) {
        if (director().ended()) throw std::runtime_error("the game has ended");
        if (clock().milliseconds() >= end) throw std::runtime_error("it did not come");
        frame();
    }
}

// One word is a text on the screen. With more, the last names a picture if it is quoted or the
// first is "image"; otherwise first and last are the x and y of a pixel.
Vec2 ScriptPlayer::target(const Words& words) const {
    const Word& last = words.back();
    if (words.size() == 1) return centre(findText(seenNodes(), last.text), "\"" + last.text + "\"");
    if (last.quoted || words[0].text == "image")
        return centre(findPicture(seenNodes(), last.text), "the picture " + last.text);
    return point(words[0].text, last.text);
}

void ScriptPlayer::touchAndLetGo(Vec2 pixel) {
    moveFingers(TouchPhase::began, {{0, pixel}});
    // The press gets a frame of its own, so the game can act on it before the release.
    frame();
    moveFingers(TouchPhase::ended, {{0, pixel}});
    frame();
}

// The game takes two taps within one second of the clock for a double one.
void ScriptPlayer::tap(const Words& words) {
    beginNewSecond();
    touchAndLetGo(target(words));
}

void ScriptPlayer::doubleTap(const Words& words) {
    beginNewSecond();
    // Looked up once, so the second tap lands on the same pixel even if the first one changed the
    // screen.
    const Vec2 pixel = target(words);
    touchAndLetGo(pixel);
    touchAndLetGo(pixel);
}

// The time is checked before each tap: 0 seconds give none, and the last one may run past the end.
void ScriptPlayer::taps(const Words& words) {
    const Vec2 pixel = point(words[0].text, words[1].text);
    const int64_t end = clock().milliseconds() + std::llround(number(words[2].text) * 1000);
    while (clock().milliseconds() < end) touchAndLetGo(pixel);
}

void ScriptPlayer::slide(const Words& words, const std::vector<Vec2>& fingers) {
    const Vec2 from = point(words[0].text, words[1].text), to = point(words[2].text, words[3].text);
    const double seconds = words.size() > 4 ? number(words[4].text) : defaultDrag;
    // At 60 frames a second the default 0.3 seconds make 18 moves. At least one is made, which
    // also keeps the division below from being by zero.
    const int steps = std::max(1, static_cast<int>(std::lround(seconds / director().frameInterval())));
    moveFingers(TouchPhase::began, numbered(fingers, from));
    for (int step = 1; step <= steps; ++step) {
        frame();
        const float done = static_cast<float>(step) / static_cast<float>(steps);
        moveFingers(TouchPhase::moved, numbered(fingers, from + (to - from) * done));
    }
    // The last move was sent after the loop's last frame; this one lets the game see the fingers
    // at their goal before they are lifted.
    frame();
    moveFingers(TouchPhase::ended, numbered(fingers, to));
    frame();
}

void ScriptPlayer::drag(const Words& words) { slide(words, {{0, 0}}); }

void ScriptPlayer::pan(const Words& words) { slide(words, {{0, 0}, {secondFinger, 0}}); }

void ScriptPlayer::type(const Words& words) {
    if (!inputMethod().type(words[0].text)) throw std::runtime_error("no field is open");
    frame();
}

void ScriptPlayer::key(const Words& words) {
    const std::string& name = words[0].text;
    if (name == "back")
        keys().press(DeviceKey::back);
    else if (name != "return")
        throw std::runtime_error("no such key");
    else if (!inputMethod().pressReturn())
        throw std::runtime_error("no field is open");
    frame();
}

void ScriptPlayer::shot(const Words& words) {
    const std::string& name = words[0].text;
    // The name becomes part of a path, so it is checked before a folder is made or a file written.
    if (!isSafeRelativePath(name)) throw std::runtime_error("a plain name, please");
    const std::string path = stage_.shots + "/" + name + ".png";
    if (!files().makeDirectories(stage_.shots) || !writePng(path, stage_.picture()))
        throw std::runtime_error("cannot write " + path);
    report_ << path << std::endl;
}

// Two spaces of indent for each level, then class, tag, lower left corner and size, text and
// picture. A node at depth 1 could read `  Label #3 (10,20 100x30) "Play"`.
void ScriptPlayer::tree(const Words&) {
    for (const Seen& seen : seenNodes()) {
        const Node& node = *seen.node;
        report_ << std::string(static_cast<size_t>(seen.depth) * 2, ' ') << className(node);
        if (node.tag() != Node::noTag) report_ << " #" << node.tag();
        report_ << " (" << std::lround(seen.box.left()) << "," << std::lround(seen.box.bottom()) << " "
                << std::lround(seen.box.size.width) << "x" << std::lround(seen.box.size.height) << ")";
        if (!node.shownText().empty()) report_ << " \"" << node.shownText() << "\"";
        if (!node.shownPicture().empty()) report_ << " " << node.shownPicture();
        report_ << "\n";
    }
    report_.flush();
}

// Quoted words are passed on as texts, the others must be numbers: after the screen's name, 3
// "gold" gives the number 3 and the text gold. A bad number throws before the screen opens.
void ScriptPlayer::open(const Words& words) {
    ScreenArguments arguments;
    for (size_t i = 1; i < words.size(); ++i)
        arguments.push_back(words[i].quoted ? ScriptValue(words[i].text)
                                            : ScriptValue(number(words[i].text)));
    if (!openScreen(words[0].text, arguments)) throw std::runtime_error("no such screen");
    frame();
}

// Taps the button and tells whether that had an effect: the game ended, another input field or
// none is open, the look changed, or the server's log holds "0x". A covered button passes as well,
// since the tap could not reach it.
bool ScriptPlayer::leadsSomewhere(const Button& button) {
    constexpr double glance = 0.4;
    // Two looks are taken before the tap, 0.4 seconds apart, so that hasChanged() can tell what
    // was moving anyway from what the tap did.
    const Look earlier = presentLook();
    run(glance);
    const Look before = presentLook();
    const TextReceiver* field = inputMethod().receiver();
    stage_.server("log");
    moveFingers(TouchPhase::began, {{0, button.pixel}});
    // Must be asked while the finger is down and before the next frame, which may already change
    // the screen.
    const bool pressed = button.isPressed(), covered = !pressed && button.isCovered();
    frame();
    moveFingers(TouchPhase::ended, {{0, button.pixel}});
    run(glance);
    return covered || (pressed && (director().ended() || inputMethod().receiver() != field ||
                                   hasChanged(earlier, before, presentLook()) ||
                                   stage_.server("log").find("0x") != std::string::npos));
}

// Drawn towards the side where there is more.
bool ScriptPlayer::followsFinger(const Button& view) {
    constexpr int steps = 4;
    constexpr float pixels = 20;
    // Holds only for what seenViews() finds; do not pass a button from seenButtons().
    const auto& scroll = static_cast<const ScrollView&>(*view.node);
    const Vec2 before = scroll.offset(), low = scroll.minOffset();
    // Both directions are tried at once, so a view that scrolls along one of them answers too.
    // With an offset of (-50, 0) and a lowest x of -200 the finger goes 20 pixels left and 20 down
    // in each step, 80 each way in all.
    const Vec2 way = {before.x > low.x ? -pixels : pixels, before.y < 0 ? -pixels : pixels};
    moveFingers(TouchPhase::began, {{0, view.pixel}});
    const bool covered = view.isCovered();
    for (int step = 1; step <= steps; ++step) {
        frame();
        moveFingers(TouchPhase::moved, {{0, view.pixel + way * static_cast<float>(step)}});
    }
    // Compared before the release, so what the view does once it is let go does not count.
    const bool follows = scroll.offset() != before;
    moveFingers(TouchPhase::ended, {{0, view.pixel + way * static_cast<float>(steps)}});
    frame();
    return covered || follows;
}

// Each is tapped on its screen as it opens. That may lie on the first one, whose buttons do not count then.
// The indented lines lead further.
void ScriptPlayer::buttons(const Words& words) {
    constexpr double arrival = 0.8;
    // A copy, so that the lines run by perform() cannot change the list while it is walked.
    const std::vector<std::string> way = further_;
    const bool leadsOn = words.size() > 1 || !way.empty();
    // Buttons are told apart by name, because each round opens the screen anew. Several with one
    // name are tapped once.
    std::set<std::string> tapped, beneath;
    std::string dead;
    for (;;) {
        panels().closeAll();  // a message from the last button would take the next tap
        open({words[0]});
        run(arrival);
        // Remembers what the first screen shows before the way leads on from it. If nothing was
        // seen, the next round tries again.
        if (leadsOn && beneath.empty())
            for (const auto& seen : {seenButtons(), seenViews()})
                for (const Button& part : seen) beneath.insert(part.name);
        if (words.size() > 1) open({words.begin() + 1, words.end()});
        for (const std::string& line : way) perform(line);
        run(arrival);
        const std::vector<Button> all = seenButtons();
        // The search marks as it goes: insert() succeeds only for a new name, and the search stops
        // there, so later buttons stay unmarked for the next rounds. With each round adding one
        // name, the loop ends when no new one turns up.
        const auto next = std::find_if(all.begin(), all.end(), [&](const Button& button) {
            return !beneath.count(button.name) && tapped.insert(button.name).second;
        });
        if (next == all.end()) {
            // The scroll views come last, on a freshly opened screen, and are dragged one after
            // another without opening it again.
            for (const Button& view : seenViews())
                if (!beneath.count(view.name) && !followsFinger(view)) dead += "\na drag on " + view.name;
            break;
        }
        report_ << "  " << next->name << std::endl;
        if (!leadsSomewhere(*next)) dead += "\na tap on " + next->name;
    }
    report_ << tapped.size() << " buttons" << std::endl;
    // Failures are gathered and thrown at the end, so one dead button does not keep the others
    // from being tried.
    if (!dead.empty()) throw std::runtime_error("nothing happens after" + dead);
}

void ScriptPlayer::server(const Words& words) {
    std::string line;
    // Joined by single spaces; the server does not learn which words were quoted.
    for (const Word& word : words) line += (line.empty() ? "" : " ") + word.text;
    report_ << stage_.server(line) << std::flush;
}

void ScriptPlayer::background(const Words&) { sendToBackground(); }

void ScriptPlayer::foreground(const Words&) {
    bringToForeground();
    frame();
}

void ScriptPlayer::quit(const Words&) { director().end(); }
// This signal cannot be caught, so the process stops without cleaning up, and what report_ has not
// flushed is lost.
void ScriptPlayer::kill(const Words&) { std::raise(SIGKILL); }

}  // namespace engine
