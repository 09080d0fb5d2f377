/*
 * Decides for each finger on the strip whether it scrolls or carries a card away. A touch on a
 * card arms the drag, the first move settles it by its direction, and the end clears it. While a
 * card is carried, the callback hears of it as began, moved and ended, and the strip does not
 * scroll.
 */
#include "Classes/UI/card/qx_card_scroll_view.h"

#include <cmath>

namespace {

constexpr int priority = -128;
constexpr float detailScale = 0.8f;

}  // namespace

QXCardScrollView* QXCardScrollView::create(Dragged dragged) {
    return engine::make<QXCardScrollView>(std::move(dragged));
}

bool QXCardScrollView::init(Dragged dragged) {
    dragged_ = std::move(dragged);
    setTouchPriority(priority);
    list_DealTouchEvent(true);
    if (!QXScaleScrollView::init()) return false;
    setOpenDetailFlag(true, detailScale);
    return true;
}

void QXCardScrollView::showNation(int nation) {
    if (nation == 0) return setFilterFunc(nullptr);
    setFilterFunc([nation](Cell* cell) {
        return static_cast<QXCard*>(cell)->getCardModel()->getNation_id() == nation;
    });
}

QXCard* QXCardScrollView::cardUnder(const engine::Touch* touch) const {
    // Cards that are even slightly transparent cannot be picked up.
    for (const auto& cell : getCellList())
        if (cell->visible() && cell->opacity() == 255 && cell->worldBox().contains(touch->location()))
            return static_cast<QXCard*>(cell.get());
    return nullptr;
}

void QXCardScrollView::list_TouchBegin(engine::Touch* touch) {
    held_ = cardUnder(touch);
    drag_ = held_ ? Drag::armed : Drag::idle;
}

bool QXCardScrollView::list_TouchMove(engine::Touch* touch) {
    // The columns are above, also far to the side.
    constexpr float leastClimb = 0.5f;
    if (drag_ == Drag::armed) {
        const engine::Vec2 way = touch->location() - touch->startLocation();
        // Settled once per touch. A way of (100, 60) lifts the card, since 60 > 50; (100, 40) does
        // not, and the finger scrolls until it leaves. Steeply downwards, as (10, -30), counts as
        // lifting too.
        const bool lifts = way.y > leastClimb * std::abs(way.x) || std::abs(way.y) > std::abs(way.x);
        drag_ = lifts ? Drag::carrying : Drag::idle;
        if (lifts) dragged_(held_, engine::TouchPhase::began, touch);
    }
    if (drag_ != Drag::carrying) return false;
    dragged_(held_, engine::TouchPhase::moved, touch);
    return true;
}

void QXCardScrollView::list_TouchEnd(engine::Touch* touch) {
    // The local reference keeps the card alive through the callback, which already finds the strip
    // idle.
    const engine::Ref<QXCard> carried = drag_ == Drag::carrying ? held_ : nullptr;
    drag_ = Drag::idle;
    held_ = nullptr;
    if (carried) dragged_(carried, engine::TouchPhase::ended, touch);
}
