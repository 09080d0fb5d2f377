/*
 * Delivers each phase of a touch to the targeted handlers first, touch by touch, then gives what
 * nobody swallowed to the standard handlers as a group. Who accepts the beginning owns the touch,
 * and only owners hear the later phases. Callbacks may add, remove or release delegates, so the
 * loops that call them run over copies of the lists and look up the present handler by its
 * delegate. Numbered dispatches tell handlers that were there before from those born meanwhile.
 * The last tap is kept, so that a quick second one does not hit what the first brought up.
 */
#include "engine/input/touch.h"

#include "engine/app/director.h"

namespace engine {
namespace {

Vec2 fromRaw(Vec2 raw) { return fromTopLeft(raw.x, raw.y); }

using Targeted = void (TouchDelegate::*)(Touch*);
// Indexed by phase, so the order must follow TouchPhase. The beginning has no entry because
// touchBegan returns whether the touch is claimed and is called directly.
constexpr Targeted targetedCalls[] = {nullptr, &TouchDelegate::touchMoved, &TouchDelegate::touchEnded,
                                      &TouchDelegate::touchCancelled};

using Standard = void (TouchDelegate::*)(const std::vector<Ref<Touch>>&);
constexpr Standard standardCalls[] = {&TouchDelegate::touchesBegan, &TouchDelegate::touchesMoved,
                                      &TouchDelegate::touchesEnded, &TouchDelegate::touchesCancelled};

// Some take a cancelled touch for one that ends; nobody takes it for a tap from there.
constexpr Vec2 farAway = {-100000, -100000};

bool isLast(TouchPhase phase) { return phase == TouchPhase::ended || phase == TouchPhase::cancelled; }

bool contains(const std::vector<Ref<Touch>>& touches, const Touch* touch) {
    return std::find(touches.begin(), touches.end(), touch) != touches.end();
}

// Callbacks may let go of the delegate; the caller holds it until they return.
Ref<Object> keepAlive(TouchDelegate* delegate) { return dynamic_cast<Object*>(delegate); }

}  // namespace

bool TouchHandler::owns(const Touch* touch) const { return contains(owned, touch); }

void TouchHandler::disown(const Touch* touch) {
    owned.erase(std::remove(owned.begin(), owned.end(), touch), owned.end());
}

Touch* Touch::create(int id, Vec2 rawLocation) {
    auto* touch = new Touch;
    touch->id_ = id;
    touch->raw_ = touch->rawPrevious_ = touch->rawStart_ = rawLocation;
    // The caller must take a Ref to keep the touch beyond the autorelease.
    touch->autorelease();
    return touch;
}

Vec2 Touch::location() const { return fromRaw(raw_); }
Vec2 Touch::previousLocation() const { return fromRaw(rawPrevious_); }
Vec2 Touch::startLocation() const { return fromRaw(rawStart_); }

void Touch::moveTo(Vec2 raw) { setRawLocation(raw, raw_); }

void Touch::setRawLocation(Vec2 raw, Vec2 rawPrevious) {
    raw_ = raw;
    rawPrevious_ = rawPrevious;
}

// Handlers are matched by the delegate's address, so none may stay listed once the delegate is
// gone.
TouchDelegate::~TouchDelegate() { touches().forget(this); }

void TouchDispatcher::insert(std::vector<Ref<TouchHandler>>& list, TouchDelegate* delegate, int priority,
                             bool swallow) {
    auto handler = Ref<TouchHandler>::adopt(new TouchHandler);
    handler->delegate = delegate;
    handler->priority = priority;
    handler->swallow = swallow;
    // A handler registered during dispatch 7 gets 7 and is too new for touches that begin in it;
    // from dispatch 8 on it is asked.
    handler->bornInDispatch_ = dispatches_;
    // A finger that is down stays with a delegate that only changes its place in the order.
    if (const TouchHandler* old = find(delegate)) handler->owned = old->owned;
    // Comes after the copy of the owned touches, which needs the old handler, and before the
    // search, whose iterator the removal could spoil. It clears both lists, so a delegate has one
    // handler at most.
    remove(delegate);
    // Lower priorities come first. Among equals the newest goes in front: a new 0 in a list of 0,
    // 0, 5 lands at index 0.
    const auto before =
        std::lower_bound(list.begin(), list.end(), priority,
                         [](const Ref<TouchHandler>& other, int wanted) { return other->priority < wanted; });
    list.insert(before, handler);
}

void TouchDispatcher::addTargeted(TouchDelegate* delegate, int priority, bool swallow) {
    insert(targeted_, delegate, priority, swallow);
}

void TouchDispatcher::addStandard(TouchDelegate* delegate, int priority) {
    insert(standard_, delegate, priority, false);
}

void TouchDispatcher::remove(const TouchDelegate* delegate) {
    for (auto* list : {&targeted_, &standard_}) {
        const auto place = std::find_if(list->begin(), list->end(), [&](const Ref<TouchHandler>& handler) {
            return handler->delegate == delegate;
        });
        if (place == list->end()) continue;
        (*place)->active_ = false;
        list->erase(place);
    }
}

void TouchDispatcher::forget(const TouchDelegate* delegate) {
    remove(delegate);
    // A later delegate could get the same address and would then pass for the one that took the
    // tap.
    if (lastTap_.taker == delegate) lastTap_.taker = nullptr;
}

void TouchDispatcher::removeAll() {
    lastTap_ = {};
    for (auto* list : {&targeted_, &standard_}) {
        // A dispatch under way still holds these handlers in its copy; the flag tells it to pass
        // over them.
        for (const Ref<TouchHandler>& handler : *list) handler->active_ = false;
        list->clear();
    }
}

TouchHandler* TouchDispatcher::find(const TouchDelegate* delegate) const {
    for (const auto* list : {&targeted_, &standard_}) {
        for (const Ref<TouchHandler>& handler : *list) {
            if (handler->delegate == delegate) return handler;
        }
    }
    return nullptr;
}

void TouchDispatcher::takeOver(const TouchDelegate* keeper, Touch* touch) {
    // A copy, since touchCancelled may change the list. A null keeper matches no handler, so every
    // owner loses the touch.
    const std::vector<Ref<TouchHandler>> present = targeted_;
    for (const Ref<TouchHandler>& handler : present) {
        if (!handler->active_ || handler->delegate == keeper || !handler->owns(touch)) continue;
        const Ref<Object> held = keepAlive(handler->delegate);
        // Given up before the callback, so that a touch dispatched from within it no longer
        // reaches this handler.
        handler->disown(touch);
        handler->delegate->touchCancelled(touch);
    }
}

void TouchDispatcher::cancelOthers() {
    std::vector<Ref<Touch>> others;
    // Collected first, because takeOver() changes the owned lists. The touches being delivered
    // right now, in told_, are spared. The Refs keep the others alive when their owners let go of
    // them.
    for (const Ref<TouchHandler>& handler : targeted_)
        for (const Ref<Touch>& touch : handler->owned)
            if (!contains(told_, touch) && !contains(others, touch)) others.push_back(touch);
    for (const Ref<Touch>& touch : others) {
        // Both places are put back afterwards, as the finger is still down: a touch at 50 that
        // came from 48 reads far away during the callbacks, then 50 and 48 again.
        const Vec2 at = touch->raw_, before = touch->rawPrevious_;
        touch->moveTo(farAway);
        takeOver(nullptr, touch);
        touch->setRawLocation(at, before);
    }
}

// Null when the handler is gone, or too new for a touch that begins.
Ref<TouchHandler> TouchDispatcher::whomToAsk(TouchPhase phase, TouchHandler& registered,
                                             unsigned dispatch) const {
    if (phase == TouchPhase::began) {
        const bool known = registered.active_ && registered.bornInDispatch_ < dispatch;
        return known ? &registered : nullptr;
    }
    // Who holds the finger hears the rest of it, also when another callback registered it anew.
    return registered.active_ ? &registered : find(registered.delegate);
}

// True when the handler claims the touch, or had claimed it.
bool TouchDispatcher::offer(TouchPhase phase, Touch* touch, TouchHandler& handler) {
    TouchDelegate* delegate = handler.delegate;
    if (phase != TouchPhase::began) {
        // Later phases reach only a handler that claimed the beginning.
        if (!handler.owns(touch)) return false;
        const Targeted call = targetedCalls[static_cast<size_t>(phase)];
        (delegate->*call)(touch);
        if (!isLast(phase)) return true;
        handler.disown(touch);
        // If the callback registered the delegate anew, insert() copied the owned touches, this
        // one included; without this the new handler would keep a finger that is gone.
        if (TouchHandler* present = find(delegate)) present->disown(touch);
        return true;
    }
    if (!delegate->touchBegan(touch)) return false;
    TouchHandler* present = find(delegate);  // it may have registered anew, or left
    // Stored with the handler that is listed now, not the one that was asked. The check avoids a
    // second entry. A delegate that left has still claimed the touch, but nobody owns it.
    if (present && !present->owns(touch)) present->owned.emplace_back(touch);
    return true;
}

void TouchDispatcher::remember(const Touch* touch, const TouchDelegate* taker, unsigned dispatch) {
    const bool closedBefore = lastTap_.dispatch == dispatch && lastTap_.closedIt;
    // A tap whose taker is no longer registered has closed it. With several fingers ending in one
    // dispatch, one such tap is enough, whatever the later ones do.
    lastTap_ = {touch->location(), dispatch, taker, closedBefore || !find(taker)};
}

bool TouchDispatcher::isRepeatedBy(const Touch* touch) const {
    constexpr float soon = 0.3f, near = 20;
    // After a tap at (100, 100), one at (112, 109) is 15 away and repeats it if it comes within
    // 0.3 s; one at (112, 116) is 20 away and does not.
    return lastTap_.dispatch > 0 && lastTap_.age < soon &&
           (touch->location() - lastTap_.place).length() < near;
}

// True when a handler claims the touch for itself alone.
bool TouchDispatcher::swallowed(TouchPhase phase, Touch* touch, unsigned dispatch) {
    const bool repeats = phase == TouchPhase::began && isRepeatedBy(touch);
    const Tap first = repeats ? lastTap_ : Tap();
    // A touch that begins elsewhere or later ends the wait for a repetition.
    if (phase == TouchPhase::began && !repeats) lastTap_ = {};
    // The first tap removed its taker, so the second is kept from whatever lay beneath. Nobody
    // owns it, and its later phases reach nobody.
    if (first.closedIt) return true;
    const std::vector<Ref<TouchHandler>> asked = targeted_;
    for (const Ref<TouchHandler>& registered : asked) {
        const Ref<TouchHandler> handler = whomToAsk(phase, *registered, dispatch);
        if (!handler) continue;
        const Ref<Object> held = keepAlive(handler->delegate);
        // When the first tap ended in dispatch 12, a handler its callback registered has 12 and is
        // belated, while one with 11 was there before. The taker itself is exempt, even if
        // registered anew, so it can be tapped twice quickly.
        const bool belated =
            repeats && handler->bornInDispatch_ >= first.dispatch && handler->delegate != first.taker;
        // Set before the offer, so that it already holds while touchBegan runs; taken back below
        // if the handler declines.
        if (phase == TouchPhase::began) touch->belated_ = belated;
        if (!offer(phase, touch, *handler)) {
            if (belated) touch->belated_ = false;
            continue;
        }
        if (phase == TouchPhase::ended && !touch->belated_) remember(touch, handler->delegate, dispatch);
        if (belated) {
            // The belated handler has claimed the touch, so it is cancelled at once, far from
            // anything it could take for tapped, and no other handler gets it.
            touch->moveTo(farAway);
            offer(TouchPhase::cancelled, touch, *handler);
            return true;
        }
        // Read after the callback, which may have changed it.
        const TouchHandler* present = handler->active_ ? handler.get() : find(handler->delegate);
        // A delegate that left during its callback is judged by its last handler. Without
        // swallowing, the touch goes on to the next handlers and in the end to the standard ones.
        if ((present ? present : handler.get())->swallow) return true;
    }
    return false;
}

// A standard handler owns every touch whose beginning it was told.
void TouchDispatcher::tell(TouchPhase phase, const std::vector<Ref<Touch>>& touches, TouchHandler& handler) {
    std::vector<Ref<Touch>> known;
    for (const Ref<Touch>& touch : touches) {
        if (phase == TouchPhase::began) handler.owned.push_back(touch);
        if (handler.owns(touch)) known.push_back(touch);
        // Given up before the callback, unlike in offer(): a handler registered anew from within
        // it then copies a list without the finished touches.
        if (isLast(phase)) handler.disown(touch);
    }
    // No call with an empty list, such as when all touches were swallowed or began before this
    // handler was there.
    if (known.empty()) return;
    const Ref<Object> held = keepAlive(handler.delegate);
    const Standard call = standardCalls[static_cast<size_t>(phase)];
    (handler.delegate->*call)(known);
}

void TouchDispatcher::dispatch(TouchPhase phase, const std::vector<Ref<Touch>>& touches) {
    if (!enabled_) return;
    const unsigned dispatch = ++dispatches_;
    // A callback may dispatch touches itself. The list of the outer dispatch is put back at the
    // end, so cancelOthers() goes on sparing the right ones.
    const std::vector<Ref<Touch>> outer = told_;
    std::vector<Ref<Touch>> left;
    for (const Ref<Touch>& touch : touches) {
        told_ = {touch};
        if (!swallowed(phase, touch, dispatch)) left.push_back(touch);
    }
    told_ = left;
    // Copied only now, after the targeted callbacks, so it reflects what they added or removed.
    const std::vector<Ref<TouchHandler>> asked = standard_;
    for (const Ref<TouchHandler>& registered : asked) {
        if (const Ref<TouchHandler> handler = whomToAsk(phase, *registered, dispatch))
            tell(phase, left, *handler);
    }
    told_ = outer;
}

TouchDispatcher& touches() {
    // Never destroyed: delegates that end after main() still leave it.
    static TouchDispatcher& shared = *new TouchDispatcher;
    return shared;
}

}  // namespace engine
