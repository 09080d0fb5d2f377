#pragma once
// The device's own keys. The delegate registered last is told alone.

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

  private:
    std::vector<Weak<Layer>> layers_;
};

KeyDispatcher& keys();

}  // namespace engine
