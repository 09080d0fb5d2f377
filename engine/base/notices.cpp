/*
 * Keeps handlers by owner and name, and calls the matching ones when a notice is posted. deliver()
 * works on its own list of shared observers, so a handler may observe, ignore or post while a
 * delivery runs.
 */
#include "engine/base/notices.h"

#include <algorithm>
#include <cassert>

namespace engine {

void Notices::observe(Object* owner, std::string_view name, Handler handler) {
    assert(!isObserved(owner, name) && "the second handler of an owner would silence the first");
    // Where assert is compiled out, the new handler replaces the old one and moves to the end of
    // the order.
    ignore(owner, name);
    observers_.push_back(
        std::make_shared<Observer>(Observer{owner, owner, std::string(name), std::move(handler)}));
}

bool Notices::isObserved(const Object* owner, std::string_view name) const {
    return std::any_of(observers_.begin(), observers_.end(), [&](const auto& observer) {
        // The address alone could be that of an ended owner, given to a new object.
        return observer->address == owner && observer->owner && observer->name == name;
    });
}

void Notices::ignore(const Object* owner, std::string_view name) {
    for (auto it = observers_.begin(); it != observers_.end();) {
        Observer& observer = **it;
        if (observer.address == owner && observer.name == name) {
            // A delivery under way may still hold this observer; the flag keeps it from being
            // called.
            observer.active = false;
            it = observers_.erase(it);
        } else {
            ++it;
        }
    }
}

void Notices::ignoreAll(const Object* owner) {
    for (auto it = observers_.begin(); it != observers_.end();) {
        if ((*it)->address == owner) {
            (*it)->active = false;
            it = observers_.erase(it);
        } else {
            ++it;
        }
    }
}

void Notices::deliver(std::string_view name, const Payload& payload) {
    std::vector<std::shared_ptr<Observer>> present;
    bool anyEnded = false;
    for (const auto& observer : observers_) {
        if (!observer->owner)
            anyEnded = true;
        else if (observer->name == name)
            present.push_back(observer);
    }
    // Observers of ended owners stay in the list until a post, of whatever name, drops them here.
    if (anyEnded) {
        observers_.erase(std::remove_if(observers_.begin(), observers_.end(),
                                        [](const auto& observer) { return !observer->owner; }),
                         observers_.end());
    }
    for (const auto& observer : present) {
        // Null if an earlier handler ended the owner; otherwise the Ref keeps it alive until its
        // handler returns.
        const Ref<Object> owner = observer->owner.get();
        if (owner && observer->active) observer->handler(payload);
    }
}

Notices& notices() {
    // Never destroyed: objects that end after main() may still ask it.
    static Notices& shared = *new Notices;
    return shared;
}

}  // namespace engine
