#pragma once
// Who is told or asked about something, without being owned: once it has ended it is asked no more, and it
// is kept alive while it is called, whatever the call removes.

#include <vector>

#include "engine/scene/node.h"

namespace engine {

template <class T>
class Listener {
  public:
    // What a call needs: the listener, and a hold on it.
    struct Held {
        T* listener = nullptr;
        Ref<Object> hold;
        T* operator->() const { return listener; }
        explicit operator bool() const { return listener != nullptr; }
    };

    Listener() = default;
    Listener(T* listener)
        : listener_(listener),
          isObject_(dynamic_cast<Object*>(listener) != nullptr),
          object_(dynamic_cast<Object*>(listener)) {}

    Held hold() const {
        if (!isObject_) return {listener_, nullptr};
        Object* object = object_.get();
        if (!object) return {};
        return {listener_, object};
    }

  private:
    T* listener_ = nullptr;
    bool isObject_ = false;
    Weak<Object> object_;
};

// A handler usually belongs to a screen above the node that calls it, and may remove that screen.
inline std::vector<Ref<Node>> holdWithAncestors(Node* node) {
    std::vector<Ref<Node>> held;
    for (; node; node = node->parent()) held.emplace_back(node);
    return held;
}

}  // namespace engine
