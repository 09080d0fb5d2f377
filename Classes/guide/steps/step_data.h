#pragma once
// What a step of the first tutorial asks of the player. Scripts make their own.

#include <string>
#include <vector>

#include "Classes/util/lessons.h"
#include "engine/base/geometry.h"
#include "engine/base/object.h"

class QXGuide;

// Where what is pointed at lies, seen from the words about it.
enum GUIDE_ARROW_DIR { GEL_ARROW_DIR_UP, GEL_ARROW_DIR_DOWN, GEL_ARROW_DIR_LEFT, GEL_ARROW_DIR_RIGHT };

class QXGuideRect : public engine::Object {
  public:
    static QXGuideRect* Create(const engine::Rect& area, int direction = 0, const std::string& text = {});

    engine::Rect area;
    GUIDE_ARROW_DIR direction = GEL_ARROW_DIR_UP;
    std::string text;
};

enum class StepKind { anyKey, click, drag, box, wait, delay, pause, resume };

class QXGuideData : public engine::Object {
  public:
    QXGuideData(StepKind kind, int number, int next) : kind(kind), number(number), next(next) {
        m_event_shield = kind != StepKind::wait;
    }
    void addGuideRect(QXGuideRect* rect) { guideRects.emplace_back(rect); }
    // Its time has come. False: what it is about is not there yet.
    virtual bool begin(QXGuide&) { return true; }

    const StepKind kind;
    const int number, next;
    int m_exception_id = -1;  // the step after this one when it ends by time; -1: the next one
    bool m_event_shield;      // other touches do nothing
    float m_time_init = 0;    // seconds before it begins
    float m_time_delta = 0;   // since then
    float m_time_end = 0;     // it then ends by itself; 0: never
    engine::Rect m_rect_touch;
    engine::Rect m_rect_tbegin, m_rect_tend;  // a box is drawn round the second one
    int m_notify_id = GUIDE_NOTIFY_ID_INVALID;
    std::vector<engine::Ref<QXGuideRect>> guideRects;
};

template <StepKind is>  // not "kind": the member would hide it
class StepOf : public QXGuideData {
  public:
    StepOf(int number, int next) : QXGuideData(is, number, next) {}
    static StepOf* Create(int number, int next) {
        auto* step = new StepOf(number, next);
        step->autorelease();
        return step;
    }
};
using QXGuideDataAnyKey = StepOf<StepKind::anyKey>;
using QXGuideDataTouchClick = StepOf<StepKind::click>;
using QXGuideDataTouchDrag = StepOf<StepKind::drag>;
using QXGuideDataTouchDragRect = StepOf<StepKind::box>;
using QXGuideDataWaitNotify = StepOf<StepKind::wait>;
using QXGuideDataDelayTime = StepOf<StepKind::delay>;
using QXGuideDataGamePause = StepOf<StepKind::pause>;
using QXGuideDataGameResume = StepOf<StepKind::resume>;
