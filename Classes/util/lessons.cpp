/*
 * Starts lessons of the tutorial when a screen appears. A small node added to the screen calls
 * beginLesson() on entering, which looks for the first due step, usually closes it and opens the
 * guide. Events for the guide go out as notices.
 */
#include "Classes/util/lessons.h"

#include "Classes/model/game_global.h"
#include "engine/app/screens.h"
#include "engine/base/notices.h"

namespace {

// These are taught until the player has done them.
bool staysDue(int step) { return step == due::toTavern || step == due::toTenCards; }

class LessonStart : public engine::Node {
  public:
    LessonStart(std::vector<int> steps, std::string lesson)
        : steps_(std::move(steps)), lesson_(std::move(lesson)) {}
    void onEntered() override {
        constexpr float untilLaidOut = 0.3f;
        Node::onEntered();
        // beginLesson() returns 0 when nothing is due, and then no notice is scheduled.
        if (beginLesson(steps_, lesson_))
            scheduleOnce("ready", untilLaidOut, [](float) { tellLesson(GUIDE_NOTIFY_ID_QXCARD_FIND); });
    }

  private:
    const std::vector<int> steps_;
    const std::string lesson_;
};

}  // namespace

void tellLesson(const LessonEvent& event) { engine::notices().post("NOTIFY_GUIDE_TRIGGER_FINISH", event); }

int beginLesson(const std::vector<int>& steps, const std::string& lesson) {
    for (const int step : steps) {
        if (!global().checkGuideStep(step)) continue;
        // Closed before the guide opens, so the next visit finds it no longer due; the two steps
        // of staysDue() remain.
        if (!staysDue(step)) global().closeGuideStep(step);
        if (lesson.empty())
            engine::openScreen("QXGuide", {step});
        else
            engine::openScreen("QXGuide", {lesson});
        // One lesson at a time: later steps in the list stay due for another visit.
        return step;
    }
    return 0;
}

void addLessons(engine::Node* screen, std::vector<int> steps, std::string lesson) {
    auto* start = new LessonStart(std::move(steps), std::move(lesson));
    start->autorelease();
    screen->addChild(start);
}
