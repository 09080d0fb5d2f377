/*
 * Keeps the layers in order of registration and gives a key to the last one still alive, or to the
 * default function when none is left.
 */
#include "engine/input/keys.h"

#include <algorithm>

#include "engine/scene/layer.h"

namespace engine {

void KeyDispatcher::add(Layer* layer) {
    // A layer that registers again moves to the end and thus becomes the one that is told.
    remove(layer);
    layers_.emplace_back(layer);
}

void KeyDispatcher::remove(const Layer* layer) {
    layers_.erase(std::remove_if(layers_.begin(), layers_.end(),
                                 [&](const Weak<Layer>& other) { return !other || other.get() == layer; }),
                  layers_.end());
}

void KeyDispatcher::press(DeviceKey key) {
    // No living layer equals null, so this only clears out dead entries; back() below is then
    // alive.
    remove(nullptr);
    if (layers_.empty()) {
        if (otherwise_) otherwise_(key);
        return;
    }
    // Held during the call, in which the layer may remove itself.
    const Ref<Layer> layer = layers_.back().get();
    key == DeviceKey::back ? layer->keyBack() : layer->keyMenu();
}

KeyDispatcher& keys() {
    static KeyDispatcher& shared = *new KeyDispatcher;
    return shared;
}

}  // namespace engine
