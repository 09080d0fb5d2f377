#pragma once
// Everything that happens later on the game thread: frame updates, timers, work posted by other threads.
// One global time scale stretches the time of timers, actions and animations alike.

#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/object.h"

namespace engine {

class Scheduler {
  public:
    using Callback = std::function<void(float seconds)>;

    // Calls owner->update(seconds) every frame, lower priorities first.
    void scheduleUpdate(Object* owner, int priority = 0);
    void unscheduleUpdate(Object* owner);

    // Calls back each time `interval` has passed (0: every frame), at most once a frame, with the time really
    // passed. A key that is already running keeps its elapsed time and takes the new interval and callback.
    void schedule(Object* owner, std::string_view key, float interval, Callback callback);
    // Calls back once; the same key again starts the wait anew.
    void scheduleOnce(Object* owner, std::string_view key, float delay, Callback callback);
    void unschedule(const Object* owner, std::string_view key);
    void unscheduleAll(const Object* owner);
    bool isScheduled(const Object* owner, std::string_view key) const;

    // A paused owner keeps its timers; they do not advance.
    void setPaused(const Object* owner, bool paused);

    void setTimeScale(float scale) { timeScale_ = scale; }
    float timeScale() const { return timeScale_; }

    // For any thread: runs the function on the game thread, in the coming frame.
    void post(std::function<void()> function);
    bool hasPosted();

    // One frame, in unscaled seconds.
    void step(float seconds);
    // Work posted by other threads; also done while the game is paused.
    void runPosted();

  private:
    struct Timer {
        std::string key;
        TalliedText tally;
        float interval = 0;
        float elapsed = 0;  // of the interval
        float passed = 0;   // since the last call
        bool once = false;
        bool active = true;
        std::shared_ptr<const Callback> callback;  // may be replaced while it runs
    };
    struct Update;
    struct Owner {
        Weak<Object> object;
        const Object* address = nullptr;
        bool paused = false;
        std::weak_ptr<Update> update;
        std::vector<std::shared_ptr<Timer>> timers;
    };
    struct Update {
        std::shared_ptr<Owner> owner;
        int priority = 0;
        bool active = true;
    };

    Owner* find(const Object* object) const;
    const std::shared_ptr<Owner>& enrol(Object* object);
    Timer& timer(Object* object, std::string_view key);
    void runUpdates(float seconds);
    void runTimers(Owner& owner, float seconds);
    void sweep();

    std::unordered_map<const Object*, std::shared_ptr<Owner>> owners_;
    std::vector<std::shared_ptr<Owner>> order_;
    std::vector<std::shared_ptr<Update>> updates_;  // by priority
    std::vector<std::shared_ptr<Update>> newUpdates_;
    float timeScale_ = 1;
    bool stepping_ = false;

    std::mutex postedGuard_;
    std::vector<std::function<void()>> posted_;
};

Scheduler& scheduler();

}  // namespace engine
