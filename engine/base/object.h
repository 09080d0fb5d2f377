#pragma once
// Objects that scenes, models and scripts share: counted by hand-over, never deleted by hand.
// `create(...)` gives an object that lives to the end of the frame unless something holds it in a Ref.

#include <cstddef>
#include <type_traits>
#include <utility>

#include "engine/base/tally.h"

namespace engine {

class Object;

// Outlives the object it speaks of; Weak asks it whether the object is still there.
struct LifeMark {
    Object* object;
    int watchers = 0;
};

class Object {
  public:
    Object() { Tally::objects += tallied_; }
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    void retain() { ++references_; }
    void release() {
        if (--references_ == 0) end();
    }
    // Hands the caller's reference to the frame: it is released when the frame ends.
    void autorelease();
    int references() const { return references_; }

    // Called every frame once registered with Scheduler::scheduleUpdate.
    virtual void update(float /*seconds*/) {}

  private:
    template <class T>
    friend class Weak;
    LifeMark* lifeMark();
    void end();

    int references_ = 1;
    const bool tallied_ = Tally::open;
    LifeMark* mark_ = nullptr;
};

// Releases what create() handed to the frame. The director calls it after each frame.
void releaseFrameObjects();

template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other.get()) {}
    ~Ref() {
        if (object_) object_->release();
    }
    // Takes over the reference that `new` gave.
    static Ref adopt(T* object) {
        Ref result;
        result.object_ = object;
        return result;
    }

    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }

  private:
    T* object_ = nullptr;
};

// A back pointer that turns null as soon as its object begins to end.
template <class T>
class Weak {
  public:
    Weak() = default;
    Weak(T* object) : mark_(object ? static_cast<Object*>(object)->lifeMark() : nullptr), object_(object) {
        if (mark_) ++mark_->watchers;
    }
    Weak(const Weak& other) : mark_(other.mark_), object_(other.object_) {
        if (mark_) ++mark_->watchers;
    }
    Weak(Weak&& other) noexcept
        : mark_(std::exchange(other.mark_, nullptr)), object_(std::exchange(other.object_, nullptr)) {}
    ~Weak() {
        if (mark_ && --mark_->watchers == 0 && !mark_->object) delete mark_;
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(mark_, other.mark_);
        std::swap(object_, other.object_);
        return *this;
    }

    // Without references it is being deleted, and a new hold would delete it twice.
    T* get() const { return mark_ && mark_->object && mark_->object->references() > 0 ? object_ : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

  private:
    LifeMark* mark_ = nullptr;
    T* object_ = nullptr;
};

// The shared body of every create(): a new T, its init(...), null when init refuses.
template <class T, class... Args>
T* make(Args&&... args) {
    T* object = new T();
    if (!object->init(std::forward<Args>(args)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

// A plain value where an Object is asked for: user objects of nodes, entries of mixed containers.
template <class T>
class Boxed : public Object {
  public:
    explicit Boxed(T held) : value(std::move(held)) {}
    static Boxed* create(T held) {
        auto* box = new Boxed(std::move(held));
        box->autorelease();
        return box;
    }
    T value;
};

}  // namespace engine
