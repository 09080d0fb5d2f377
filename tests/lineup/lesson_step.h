#pragma once
// One step of the live tutorial over the running scene, for as long as this lives.

#include "Classes/guide/guide_nodes.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"

class LessonStep {
  public:
    // Anywhere within this of the places counts.
    static constexpr engine::Vec2 reach{25, 25};

    explicit LessonStep(engine::Vec2 tapped) : LessonStep(GuideKind::tap, "click_rect", {{around(tapped)}}) {}
    // The second area is wide, and a drag is led to a little below its middle.
    LessonStep(engine::Vec2 from, engine::Vec2 to)
        : LessonStep(GuideKind::drag, "drag_rect",
                     {{around(from)}, {around(to + engine::Vec2{0, 40}, {150, 50})}}) {}
    ~LessonStep() {
        guideManager().removeGuideLayer();
        TouchGuard::set(nullptr);
    }
    bool isDone() const { return overlay_->isDone; }

  private:
    struct Overlay : GuideOverlay {
        using Layer::init;
        bool init(const QX2GuideData& step) {
            node_ = QX2GuideNode::create(step, *this);
            addChild(node_);
            setTouchEnabled(true);
            engine::notices().observe(this, step.trigger, [this](const auto&) { isDone = true; });
            return true;
        }
        void battleEnded(bool) override {}
        bool isDone = false;
    };

    static engine::Rect around(engine::Vec2 middle, engine::Vec2 half = reach + engine::Vec2{1, 1}) {
        return {middle - half, {2 * half.x, 2 * half.y}};
    }
    LessonStep(GuideKind kind, const char* trigger, std::vector<QX2GuideData::Area> areas) {
        QX2GuideData step;
        step.kind = kind;
        step.trigger = trigger;
        step.areas = std::move(areas);
        overlay_ = engine::make<Overlay>(step);
        engine::director().runningScene()->addChild(overlay_);
        guideManager().setGuideLayer(overlay_);
        TouchGuard::set(&guideManager());
    }

    engine::Ref<Overlay> overlay_;
};
