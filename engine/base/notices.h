#pragma once
// Named notices between parts of the game that do not know each other. A post calls its observers at
// once, in order of registration: those that were registered when it began and still are.

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/base/object.h"

namespace engine {

// What a notice carries. It belongs to the poster and ends with the post.
class Payload {
  public:
    Payload() = default;
    template <class T>
    explicit Payload(const T& value) : type_(typeid(T)), value_(&value) {}
    // Null when the payload is of another type.
    template <class T>
    const T* as() const {
        return type_ == typeid(T) ? static_cast<const T*>(value_) : nullptr;
    }
    bool empty() const { return value_ == nullptr; }

  private:
    std::type_index type_ = typeid(void);
    const void* value_ = nullptr;
};

class Notices {
  public:
    using Handler = std::function<void(const Payload&)>;

    // Ends by itself with its owner. An owner has one handler a notice: a second one takes its place, which
    // is a mistake that debug builds report.
    void observe(Object* owner, std::string_view name, Handler handler);
    // For one type of payload; notices of that name with another are ignored.
    template <class T>
    void observe(Object* owner, std::string_view name, std::function<void(const T&)> handler) {
        observe(owner, name, [handler = std::move(handler)](const Payload& payload) {
            if (const T* value = payload.as<T>()) handler(*value);
        });
    }
    void ignore(const Object* owner, std::string_view name);
    void ignoreAll(const Object* owner);

    void post(std::string_view name) { deliver(name, Payload()); }
    template <class T>
    void post(std::string_view name, const T& value) {
        deliver(name, Payload(value));
    }

  private:
    struct Observer {
        Weak<Object> owner;
        const Object* address;
        std::string name;
        Handler handler;
        bool active = true;
    };
    bool isObserved(const Object* owner, std::string_view name) const;
    void deliver(std::string_view name, const Payload& payload);

    std::vector<std::shared_ptr<Observer>> observers_;
};

Notices& notices();

}  // namespace engine
