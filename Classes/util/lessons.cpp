#include "Classes/util/lessons.h"

#include "Classes/model/game_global.h"
#include "engine/app/screens.h"
#include "engine/base/notices.h"

namespace {

// These are taught until the player has done them.
bool staysDue(int step) { return step == 43 || step == 47; }

class LessonStart : public engine::Node {
  public:
    explicit LessonStart(std::vector<int> steps) : steps_(std::move(steps)) {}
    void onEntered() override {
        constexpr float untilLaidOut = 0.3f;
        Node::onEntered();
        if (beginLesson(steps_))
            scheduleOnce("ready", untilLaidOut, [](float) { tellLesson(GUIDE_NOTIFY_ID_QXCARD_FIND); });
    }

  private:
    const std::vector<int> steps_;
};

}  // namespace

void tellLesson(const LessonEvent& event) { engine::notices().post("NOTIFY_GUIDE_TRIGGER_FINISH", event); }

int beginLesson(const std::vector<int>& steps) {
    for (const int step : steps) {
        if (!global().checkGuideStep(step)) continue;
        if (!staysDue(step)) global().closeGuideStep(step);
        engine::openScreen("QXGuide", {step});
        return step;
    }
    return 0;
}

void addLessons(engine::Node* screen, std::vector<int> steps) {
    auto* start = new LessonStart(std::move(steps));
    start->autorelease();
    screen->addChild(start);
}
