#pragma once
// The device's own keys. The delegate registered last is told alone.

#include <functional>
#include <vector>

#include "engine/base/object.h"

namespace engine {

class Layer;

enum class DeviceKey { back, menu };

class KeyDispatcher {
  public:
    void add(Layer* layer);
    void remove(const Layer* layer);
    void press(DeviceKey key);
    // What happens when there is no delegate.
    void setDefault(std::function<void(DeviceKey)> otherwise) { otherwise_ = std::move(otherwise); }

  private:
    std::function<void(DeviceKey)> otherwise_;
    std::vector<Weak<Layer>> layers_;
};

KeyDispatcher& keys();

}  // namespace engine
