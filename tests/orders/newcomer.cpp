/*
 * Plays the tutorial through touches, by looking at the screen and picking the next one. The loop
 * lets frames pass until the goal is met; when the lesson has stood still for a moment, the
 * fingers first go astray, if they are of that sort, and at the next glance do what is asked. What
 * to press follows from the lesson on show, else from the battle or the map. The servers' data
 * must be prepared before the game is started, since the login reads it. No lesson is kept from
 * one frame to the next: it is looked up anew each time.
 */
#include "tests/orders/newcomer.h"

#include <algorithm>

#include "Classes/UI/login/had_login.h"
#include "Classes/battle/rules/battle.h"
#include "Classes/guide/guide_nodes.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "engine/app/director.h"
#include "engine/app/input.h"
#include "engine/app/seen.h"

using engine::Vec2;

namespace {

// The stages 1 to 3. Once they are passed, he no longer looks for a battle by himself.
constexpr int stagesWithLesson = 3;

// Null without an overlay, or when none of its children is a lesson. The node belongs to the
// overlay, so it is not to be kept beyond the next frame.
const QX2GuideNode* lessonOnShow() {
    if (const GuideOverlay* overlay = guideManager().getGuideLayer())
        for (const auto& child : overlay->children())
            if (const auto* node = dynamic_cast<const QX2GuideNode*>(child.get())) return node;
    return nullptr;
}

// Areas of lessons and points of the map pass through here before a tap. Places of seen pictures
// go to Game::tap as they are.
Vec2 pixelAt(Vec2 point) { return engine::fromTopLeft(point.x, point.y); }

// The whole drag happens within one frame. It takes 30 equal moves: for a way of -120 across, each
// goes 4 to the left. A second finger keeps 20 to the right of the first.
void dragBetween(Vec2 from, Vec2 to, int fingers = 1) {
    constexpr float moves = 30;
    constexpr Vec2 apart{20, 0};
    const auto touch = [&](engine::TouchPhase phase, Vec2 at) {
        for (int finger = 0; finger < fingers; ++finger)
            engine::moveFingers(phase, {{finger, pixelAt(at + apart * static_cast<float>(finger))}});
    };
    touch(engine::TouchPhase::began, from);
    for (float move = 1; move <= moves; ++move)
        touch(engine::TouchPhase::moved, from + (to - from) * (move / moves));
    touch(engine::TouchPhase::ended, to);
}

bool isShown(const std::string& className) {
    return !engine::seenNodes([&](const auto& node) { return engine::className(node) == className; }).empty();
}

// The first of them that is to be seen.
bool tapPicture(std::initializer_list<const char*> pictures) {
    // All pictures are sought in one look at the screen, in the order given. The first one found
    // ends the search, so there is one tap at most.
    const std::vector<engine::Seen> seen = engine::seenNodes();
    return std::any_of(pictures.begin(), pictures.end(), [&](const char* picture) {
        const engine::Seen* found = engine::findPicture(seen, picture);
        if (found) Game::tap(found->part.centre());
        return found;
    });
}

void followFinger(const QX2GuideNode& lesson) {
    constexpr float around = 40;
    const GuideKind kind = lesson.step().kind;
    // Talk is settled first, before any area is asked for.
    if (kind == GuideKind::talk) return Game::tap(engine::windowCentre());
    const engine::Rect area = lesson.area(0);
    if (kind == GuideKind::tap) return Game::tap(pixelAt(area.centre()));
    if (kind == GuideKind::drag) return dragBetween(area.centre(), lesson.area(1).centre());
    // What is left is a frame drawn round the area, from 40 outside its top left corner to 40
    // outside the bottom right one. From left 100, top 300, right 200, bottom 200 it goes from
    // (60, 340) to (240, 160).
    dragBetween({area.left() - around, area.top() + around}, {area.right() + around, area.bottom() - around});
}

// Whatever a battle has put up at its end is pressed away first, so that it is left and not ended
// once more. Only when the tutorial waits for one of the two feats is the battle declared over.
void actInBattle(Battle& battle) {
    if (tapPicture({"hud/jixu.png", "gameover/queding.png", "btn_fail4.png"})) return;
    if (isShown("SuccessDialog")) return Game::tap(engine::windowCentre());
    for (const char* feat : {"build_occupy", "game_win"})
        if (guideManager().waitsFor(feat)) return battle.gameOver(true, false);
}

// To the battle that the tutorial waits for. Else home, and from there to have a look at the campaign.
void findOwnWay() {
    constexpr Vec2 firstChapter{658, 185};
    const Chapters& chapters = *models().getChapters();
    // The first stage not yet passed: with 1 and 2 passed it is 3.
    int next = 1;
    while (chapters.isPointPass(next)) ++next;
    if (next > stagesWithLesson) return void(tapPicture({"public/guan.png", "btn_back.png", "dao_pk.sam"}));
    if (tapPicture({"fight_0.png", "dao_pk.sam"})) return;
    if (isShown("QXWorldScene"))
        Game::tap(isShown("ChapterView") ? pixelAt(chapters.getPoint(next)->position) : firstChapter);
}

void tapWithEveryButton(Vec2 place) {
    // Gathered before the first tap, so these are the buttons as he saw them, even if that tap
    // changes the screen.
    const auto buttons =
        engine::seenNodes([](const auto& node) { return engine::className(node) == "QXButton"; });
    Game::tap(pixelAt(place));
    for (const engine::Seen& button : buttons) Game::tap(button.part.centre());
}

void buildAndAttack() {
    constexpr Vec2 plot{160, 240}, camp{329, 252}, corner{20, 180}, otherCorner{700, 470}, town{860, 388};
    Game::tap(pixelAt(plot));
    Game::tap(pixelAt(camp));
    dragBetween(corner, otherCorner);
    Game::tap(pixelAt(town));
}

// The order is that of what lies on top: a question to confirm, then talk, then the lesson. A
// lesson that only waits shows nothing to press, so he goes on as if there were none.
void act() {
    if (tapPicture({"dialog/queren.png"})) return;
    if (isShown("TalkBubble")) return Game::tap(engine::windowCentre());
    const QX2GuideNode* lesson = lessonOnShow();
    if (lesson && lesson->step().kind != GuideKind::wait) return followFinger(*lesson);
    Battle::running() ? actInBattle(*Battle::running()) : findOwnWay();
}

}  // namespace

void Newcomer::prepare(int lesson, bool hasLinedUp) {
    // The lessons from which on stage 1, 2 and 3 count as passed. Lesson 5 is past 3 and 4 but not
    // 10, so he has two stages, and still two soldiers lined up unless hasLinedUp says otherwise;
    // from 7 on there are three.
    constexpr int afterVictory[stagesWithLesson] = {3, 4, 10}, afterLineUp = 7;
    std::string player = R"(players { account: "local-newcomer" role: 1 name: "Xin"
        traits { trait: LEVEL value: 1 } traits { trait: EXP_NEEDED value: 90 } traits { trait: ENERGY value: 62 }
        goods { id: 1 model: 1 } goods { id: 2 model: 2 } goods { id: 3 model: 4 } goods { id: 4 model: 2001 }
        soldiers: [1, 5, 9, 13, 17] skill_bar: [0, 0, 0] sub_step: 1 main_step: )" +
                         std::to_string(lesson);
    player += hasLinedUp || lesson >= afterLineUp ? " line_up: [1, 2, 3, 0, 0]" : " line_up: [1, 2, 0, 0, 0]";
    for (int stage = 1; stage <= stagesWithLesson; ++stage)
        if (lesson >= afterVictory[stage - 1])
            player += " stages { pass: 3 id: " + std::to_string(stage) + " }";
    // Closes the brace that "players {" opened; until here fields could be added to him.
    Game::beginAnew(player + R"( } newcomer { name: "" })");
}

int Newcomer::step() {
    const QX2GuideNode* lesson = lessonOnShow();
    return lesson ? 100 * lesson->step().mainStep + lesson->step().subStep : 0;
}

Newcomer::Newcomer(Fingers fingers) : game_("local-newcomer"), fingers_(fingers) {
    // The manager outlives a game, so a lesson left in it would be taken for one of this game.
    guideManager().clear();  // of the last game in this process
    if (game_.untilScene<HadLogin>()) Game::tap(Game::enterButton);
}

// Once at each step.
bool Newcomer::fumbles() {
    constexpr Vec2 aside{-120, -100};
    constexpr int untilTheyAreFar = 20;
    const QX2GuideNode* lesson = lessonOnShow();
    // The step is noted as it is compared. At the first glance at 603 the old value differs and he
    // fumbles; at the next it is 603 as well, so he does what is asked. Steady fingers and a
    // missing lesson leave the note alone.
    if (!lesson || fingers_ == Fingers::steady || std::exchange(fumbledAt_, step()) == step()) return false;
    const Vec2 place = lesson->step().areas.empty() ? engine::windowCentre() : lesson->area(0).centre();
    if (fingers_ == Fingers::slip) dragBetween(place, place + aside);
    if (fingers_ == Fingers::comeInTwos) dragBetween(place, place + aside, 2);
    if (fingers_ == Fingers::hurry) tapWithEveryButton(place);
    // Only where the lesson lets time pass is there room to run ahead. The 20 seconds then let the
    // soldiers get away from where the next lesson expects them.
    if (fingers_ == Fingers::rush && lesson->step().secondsToWait > 0) {
        buildAndAttack();
        wait(untilTheyAreFar);
    }
    return true;
}

bool Newcomer::goOnUntil(const std::function<bool()>& goal, const std::function<void()>& beforeActing) {
    constexpr float glance = 0.4f;
    constexpr int patience = 500;  // glances
    for (int glances = 0; glances < patience;) {
        const int before = step();
        if (game_.until(goal, glance)) return true;
        // The lesson changed while he looked, so he looks again, and this glance is not counted.
        // He therefore acts only on a step that was the same before and after the glance; 500
        // counted ones of 0.4 seconds make 200 seconds before he is held to be stuck.
        if (step() != before) continue;
        beforeActing();
        if (!fumbles()) act();
        ++glances;
    }
    return false;
}
