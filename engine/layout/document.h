#pragma once
// A layout file as plain data, checked throughout: what can be decoded can be built.

#include <string>
#include <variant>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/layout/format.h"

namespace engine::layout {

using Value = std::variant<bool, int, float, std::string, Vec2, Colour>;

class Properties {
  public:
    void set(Property property, Value value) { values_.emplace_back(property, std::move(value)); }
    bool has(Property property) const { return find(property) != nullptr; }
    // The fallback when the layout does not name the property.
    template <class T>
    T get(Property property, T fallback = {}) const {
        const Value* value = find(property);
        const T* held = value ? std::get_if<T>(value) : nullptr;
        return held ? *held : fallback;
    }
    std::string text(Property property) const { return get<std::string>(property); }
    Size size(Property property) const {
        const Vec2 pair = get<Vec2>(property);
        return {pair.x, pair.y};
    }

  private:
    const Value* find(Property property) const {
        for (const auto& [name, value] : values_) {
            if (name == property) return &value;
        }
        return nullptr;
    }
    std::vector<std::pair<Property, Value>> values_;
};

struct Key {
    float seconds = 0;
    Curve curve = Curve::linear;
    Value value;
};

struct Track {
    size_t sequence = 0;
    Property property = Property::position;
    std::vector<Key> keys;  // at least one
};

struct Sequence {
    std::string name;
    float seconds = 0;
};

struct NodeData {
    std::string className;
    Target memberTarget = Target::none;
    std::string member;
    Properties properties;
    std::vector<Track> tracks;
    std::vector<NodeData> children;
};

struct Document {
    std::vector<Sequence> sequences;
    NodeData root;
};

// What one screen may still take, with all the layouts within it. A small file can name a long text or
// another layout any number of times.
struct Budget {
    size_t nodes = 10'000;
    size_t bytes = 16 << 20;  // read from files, and copied for each use of a text

    // Throws std::runtime_error when there is less left.
    static void spend(size_t& left, size_t amount);
};

// Throws std::runtime_error with the reason when the bytes are no whole layout, or too much.
Document decode(const std::vector<uint8_t>& bytes, Budget& budget);

}  // namespace engine::layout
