/*
 * Updates registered objects at each step and runs their named timers. step() scales the time,
 * runs the updates by priority, then the timers owner by owner in order of enrolment, and at last
 * lets sweep() remove what has ended. During a step, cancelling only clears an active flag and new
 * updates wait in newUpdates_, so the lists being walked lose nothing under a callback. owners_
 * finds an entry by address, while order_ fixes the sequence. Apart from this, post() queues
 * functions under a lock for runPosted().
 */
#include "engine/base/scheduler.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Thirty steps of a thirtieth make a second, whatever their float sum says.
constexpr float rounding = 1e-4f;

}  // namespace

Scheduler::Owner* Scheduler::find(const Object* object) const {
    const auto found = owners_.find(object);
    // An ended owner's address may have been given to a new object.
    return found != owners_.end() && found->second->object ? found->second.get() : nullptr;
}

// An ended object's entry is replaced, not reused, so that a new object at the same address
// inherits neither its timers nor its pause.
const std::shared_ptr<Scheduler::Owner>& Scheduler::enrol(Object* object) {
    std::shared_ptr<Owner>& entry = owners_[object];
    if (!entry || !entry->object) {
        entry = std::make_shared<Owner>();
        entry->object = object;
        entry->address = object;
        order_.push_back(entry);
    }
    return entry;
}

void Scheduler::scheduleUpdate(Object* owner, int priority) {
    unscheduleUpdate(owner);
    auto update = std::make_shared<Update>(Update{enrol(owner), priority});
    // Held weakly, since the update itself holds the entry: two strong holds would keep each other
    // alive.
    update->owner->update = update;
    // An insertion now could move the list under runUpdates(). sweep() puts the update in after
    // the step, so it is first called in the next one.
    if (stepping_) {
        newUpdates_.push_back(update);
        return;
    }
    // Lower priorities run first, and equal ones in order of registration: a new 5 among 0, 5, 10
    // goes right before the 10.
    const auto after =
        std::upper_bound(updates_.begin(), updates_.end(), priority,
                         [](int wanted, const auto& other) { return wanted < other->priority; });
    updates_.insert(after, std::move(update));
}

void Scheduler::unscheduleUpdate(Object* owner) {
    const Owner* entry = find(owner);
    if (const auto update = entry ? entry->update.lock() : nullptr) update->active = false;
}

// Gives the active timer of that key or makes a new one. A cancelled timer is not revived, as its
// elapsed time would carry over.
Scheduler::Timer& Scheduler::timer(Object* object, std::string_view key) {
    Owner& owner = *enrol(object);
    for (const auto& timer : owner.timers) {
        if (timer->active && timer->key == key) return *timer;
    }
    owner.timers.push_back(std::make_shared<Timer>());
    owner.timers.back()->key = key;
    owner.timers.back()->tally.set(key.size());
    return *owner.timers.back();
}

// Scheduling a running key again changes its interval and callback but keeps the time already
// elapsed.
void Scheduler::schedule(Object* owner, std::string_view key, float interval, Callback callback) {
    Timer& timer = this->timer(owner, key);
    timer.interval = interval;
    timer.once = false;
    timer.callback = std::make_shared<const Callback>(std::move(callback));
}

void Scheduler::scheduleOnce(Object* owner, std::string_view key, float delay, Callback callback) {
    // Drops the running timer first, so that the delay counts from now.
    unschedule(owner, key);
    schedule(owner, key, delay, std::move(callback));
    // Set last, because schedule() clears the flag.
    timer(owner, key).once = true;
}

void Scheduler::unschedule(const Object* owner, std::string_view key) {
    if (const Owner* entry = find(owner)) {
        for (const auto& timer : entry->timers) {
            if (timer->key == key) timer->active = false;
        }
    }
}

void Scheduler::unscheduleAll(const Object* owner) {
    Owner* entry = find(owner);
    if (!entry) return;
    for (const auto& timer : entry->timers) timer->active = false;
    if (const auto update = entry->update.lock()) update->active = false;
}

bool Scheduler::isScheduled(const Object* owner, std::string_view key) const {
    const Owner* entry = find(owner);
    return entry && std::any_of(entry->timers.begin(), entry->timers.end(),
                                [&](const auto& timer) { return timer->active && timer->key == key; });
}

// Has no effect on an object that has scheduled nothing yet: the pause is not remembered for
// later.
void Scheduler::setPaused(const Object* owner, bool paused) {
    if (Owner* entry = find(owner)) entry->paused = paused;
}

void Scheduler::post(std::function<void()> function) {
    std::lock_guard<std::mutex> lock(postedGuard_);
    posted_.push_back(std::move(function));
}

bool Scheduler::hasPosted() {
    std::lock_guard<std::mutex> lock(postedGuard_);
    return !posted_.empty();
}

void Scheduler::runPosted() {
    std::vector<std::function<void()>> work;
    {
        // The lock covers only the swap, so a function may itself post; what it posts waits for
        // the next runPosted().
        std::lock_guard<std::mutex> lock(postedGuard_);
        work.swap(posted_);
    }
    for (const auto& function : work) function();
}

void Scheduler::runUpdates(float seconds) {
    for (const auto& update : updates_) {
        if (!update->active || update->owner->paused) continue;
        // The Ref keeps the object alive until update() returns, even if that gives up the last
        // other hold.
        if (const Ref<Object> owner = update->owner->object.get()) owner->update(seconds);
    }
}

void Scheduler::runTimers(Owner& owner, float seconds) {
    const Ref<Object> alive = owner.object.get();
    // Timers added by a callback begin with the next frame.
    const size_t count = owner.timers.size();
    for (size_t i = 0; i < count && alive && !owner.paused; ++i) {
        // Each timer is allocated by itself, so this reference stays good when a callback adds
        // timers and the vector moves.
        Timer& timer = *owner.timers[i];
        if (!timer.active) continue;
        timer.elapsed += seconds;
        timer.passed += seconds;
        // With an interval of 0 the timer is due at every step.
        if (timer.elapsed + rounding < timer.interval) continue;
        // The rest counts for the next call, or frames a little shorter than the interval would lose every
        // second one. Calls that a long frame missed are not made up for.
        timer.elapsed = timer.interval > 0 ? std::fmod(timer.elapsed - timer.interval, timer.interval) : 0;
        // The callback gets the real time since its last call, not the interval: a fresh timer of
        // 0.5 after a step of 1.2 is called once with 1.2, and 0.2 stays in elapsed.
        const float passed = std::exchange(timer.passed, 0.0f);
        // Cleared before the call, so that a callback scheduling its own key gets a new timer.
        if (timer.once) timer.active = false;
        // A callback may reschedule its own key and so replace timer.callback; this hold keeps the
        // running one alive.
        const std::shared_ptr<const Callback> callback = timer.callback;
        (*callback)(passed);
    }
}

void Scheduler::step(float seconds) {
    seconds *= timeScale_;
    stepping_ = true;
    runUpdates(seconds);
    // Taken after the updates: owners they enrolled have their timers run in this step, those
    // enrolled by timer callbacks in the next.
    const size_t count = order_.size();
    for (size_t i = 0; i < count; ++i) {
        const std::shared_ptr<Owner>& owner = order_[i];
        if (owner->timers.empty() || owner->paused) continue;
        // A callback that enrols an owner may move order_ and leave the reference above dangling,
        // so the entry gets a hold of its own.
        const std::shared_ptr<Owner> held = owner;
        runTimers(*held, seconds);
    }
    stepping_ = false;
    sweep();
}

void Scheduler::sweep() {
    const auto ended = [](const auto& entry) { return !entry->active; };
    updates_.erase(
        std::remove_if(updates_.begin(), updates_.end(),
                       [](const auto& update) { return !update->active || !update->owner->object; }),
        updates_.end());
    // stepping_ is off by now, so scheduleUpdate() sorts these straight into updates_.
    std::vector<std::shared_ptr<Update>> added;
    added.swap(newUpdates_);
    for (const auto& update : added) {
        if (update->active && update->owner->object)
            scheduleUpdate(update->owner->object.get(), update->priority);
    }
    for (const auto& owner : order_) {
        owner->timers.erase(std::remove_if(owner->timers.begin(), owner->timers.end(), ended),
                            owner->timers.end());
    }
    order_.erase(std::remove_if(order_.begin(), order_.end(),
                                [this](const auto& owner) {
                                    if (owner->object) return false;
                                    const auto entry = owners_.find(owner->address);
                                    // The address may already belong to a new object's entry,
                                    // which must stay.
                                    if (entry != owners_.end() && entry->second == owner)
                                        owners_.erase(entry);
                                    return true;
                                }),
                 order_.end());
}

Scheduler& scheduler() {
    // Never destroyed: objects that end after main() still take their timers back.
    static Scheduler& shared = *new Scheduler;
    return shared;
}

}  // namespace engine
