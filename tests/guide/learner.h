/*
 * Plays the guide's present step with a simulated finger. While an object lives the guide is open
 * in QXConfig; follow() looks up the step and turns its rectangles into one swipe, or reports the
 * awaited event through tellLesson(). Without a running guide or a present step it does nothing,
 * so tests can call it repeatedly.
 */
#pragma once
// Somebody who does whatever the first tutorial's lesson on show asks of him.

#include "Classes/config/qx_config.h"
#include "Classes/guide/steps/qx_guide.h"
#include "engine/app/director.h"
#include "engine/input/touch.h"

class Learner {
  public:
    Learner() { QXConfig::instance()->setGuideOpen(true); }
    ~Learner() {
        if (QXConfig::exists()) QXConfig::instance()->setGuideOpen(false);
    }

    // The waiting steps need someone to tell them what happens.
    static void follow(bool tellsWhatHappens) {
        const QXGuide* guide = QXGuide::GetRunGuide();
        const engine::Ref<QXGuideData> step = guide ? guide->present() : nullptr;
        if (!step) return;
        const engine::Vec2 first = step->m_rect_tbegin.centre(), last = step->m_rect_tend.centre();
        constexpr engine::Vec2 corner{30, 30};
        switch (step->kind) {
            case StepKind::anyKey:
                return swipe(engine::windowCentre(), engine::windowCentre());
            case StepKind::click:
                return swipe(step->m_rect_touch.centre(), step->m_rect_touch.centre());
            case StepKind::drag:
                return swipe(first, last);
            case StepKind::box:
                // Starts and ends 30 outside the box, so that the stroke surrounds it: a box from
                // (100, 200) to (300, 260) is drawn from (70, 170) to (330, 290).
                return swipe(step->m_rect_tend.origin - corner,
                             engine::Vec2{step->m_rect_tend.right(), step->m_rect_tend.top()} + corner);
            case StepKind::wait:
                if (tellsWhatHappens) tellLesson(static_cast<GUIDE_NOTIFY_ID>(step->m_notify_id));
                return;
            default:
                return;
        }
    }

  private:
    static void swipe(engine::Vec2 from, engine::Vec2 to) {
        constexpr int moves = 8;
        const auto raw = [](engine::Vec2 at) { return engine::fromTopLeft(at.x, at.y); };
        const engine::Ref<engine::Touch> finger = engine::Touch::create(0, raw(from));
        engine::touches().dispatch(engine::TouchPhase::began, {finger});
        // Equal ends make a tap with no moves. Otherwise x from 0 to 80 passes 10, 20 and so on to
        // 80; without the cast, i / moves would stay 0 until the last move.
        for (int i = 1; from != to && i <= moves; ++i) {
            finger->moveTo(raw(from + (to - from) * (static_cast<float>(i) / moves)));
            engine::touches().dispatch(engine::TouchPhase::moved, {finger});
        }
        engine::touches().dispatch(engine::TouchPhase::ended, {finger});
    }
};
