#pragma once
// The first tutorial's lessons. A lesson is a list of steps, and a step is data:
//   {"QXGuide_HeroMode_Trigger", {tap(picture("btn_hard.png")).says(163),
//   finish().marks(due::toCampaignAgain)}}
// Steps are numbered from 0. After the last one, or one that has no such number, the lesson is over. Texts
// are rows of the table "lang_txt".

#include <functional>
#include <string>
#include <vector>

#include "Classes/guide/steps/qx_guide.h"

// A place in the window, looked for when the step begins. Empty: it is not there yet.
using Spot = std::function<engine::Rect(const QXGuide&)>;
Spot picture(const std::string& pathEnd);  // the topmost that is seen
Spot area(float x, float y, float width, float height);
Spot general();       // the first one of four stars or more, else the first
Spot spareGeneral();  // who is not in line yet; else as above

struct LessonStep {
    using Condition = bool (*)(const QXGuide&);

    StepKind kind = StepKind::wait;
    Spot from, to;
    int notice = GUIDE_NOTIFY_ID_INVALID;
    bool isLast = false;

    int number = -1, nextNumber = -1, otherwise = -1;  // -1: the following one
    int words = -1, wordsBeside = -1;
    int general = 0;  // who speaks; 0: the adviser, or the player himself
    bool playerSpeaks = false;
    GUIDE_ARROW_DIR side = GEL_ARROW_DIR_DOWN;
    float delay = 0, longest = 0;
    bool holdsTouches = false;
    int mainRecord = 0, subRecord = 0;
    std::vector<int> due, done;
    std::vector<std::pair<Condition, int>> detours;
    std::vector<std::function<void()>> acts;

    // Its place in the lesson, and where that goes on.
    LessonStep& as(int own) { return number = own, *this; }
    LessonStep& then(int next) { return nextNumber = next, *this; }
    // Where it goes on when it ends by time, or what it is about does not come.
    LessonStep& orElse(int next) { return otherwise = next, *this; }
    // Another one instead, if that is so.
    LessonStep& unless(Condition so, int other) { return detours.emplace_back(so, other), *this; }

    // The adviser, the player himself or a general, by the number of his card, at the lower edge; a few words
    // beside the place.
    LessonStep& says(int row) { return words = row, *this; }
    LessonStep& thinks(int row) { return playerSpeaks = true, says(row); }
    LessonStep& tells(int speaker, int row) { return general = speaker, says(row); }
    LessonStep& label(int row, GUIDE_ARROW_DIR placeLies = GEL_ARROW_DIR_DOWN) {
        return wordsBeside = row, side = placeLies, *this;
    }

    LessonStep& after(float seconds) { return delay = seconds, *this; }
    LessonStep& atMost(float seconds) { return longest = seconds, *this; }
    // The player may only watch.
    LessonStep& holds() { return holdsTouches = true, *this; }

    // What comes about with it: whoever runs the game learns how far players come, and lessons become due.
    LessonStep& record(int main, int sub) { return mainRecord = main, subRecord = sub, *this; }
    LessonStep& marks(int flag) { return due.push_back(flag), *this; }
    LessonStep& clears(int flag) { return done.push_back(flag), *this; }
    LessonStep& does(std::function<void()> act) { return acts.push_back(std::move(act)), *this; }
};

LessonStep any(Spot about = {});
LessonStep tap(Spot at);
LessonStep drag(Spot from, Spot to);
LessonStep box(Spot around);
LessonStep wait(int notice, Spot about = {});
LessonStep rest(float seconds);
// Two fingers move the battle's map up or down, until it ends there.
enum class Pan { up, down };
LessonStep pan(Pan way);
// The battle is seen from near, and then as before.
LessonStep lookAt(Spot place);
LessonStep lookBack();
LessonStep halt();
LessonStep goOn();
LessonStep finish();

struct Lesson {
    std::string trigger;
    std::vector<LessonStep> steps;
};

// No step has this number.
constexpr int lessonOver = 1000;

std::vector<Lesson> screenLessons();
std::vector<Lesson> battleLessons();

// The trigger of what is due by that flag; see util/lessons.h. Empty when nothing is.
std::string lessonOfFlag(int flag);
// Null when there is none of that name.
const Lesson* findLesson(const std::string& trigger);
// Gives the guide the step whose turn it is.
void teach(const Lesson& lesson, QXGuide& guide);
