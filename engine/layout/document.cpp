/*
 * Decodes the bytes of a layout file into plain data and throws at the first thing that does not
 * fit. One forward pass reads the signature, the strings, the sequences and then the tree of nodes
 * with their properties, tracks and children. The order matters, since nodes name strings and
 * sequences by index and the index is checked against what has been read. The caller's budget is
 * charged along the way and can span several files.
 */
#include "engine/layout/document.h"

#include <cmath>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace engine::layout {
namespace {

class Decoder {
  public:
    Decoder(const std::vector<uint8_t>& bytes, Budget& budget)
        : at_(bytes.data()), end_(at_ + bytes.size()), budget_(budget) {
        Budget::spend(budget_.bytes, bytes.size());
    }

    Document document() {
        if (std::string_view(reinterpret_cast<const char*>(take(signature.size())), signature.size()) !=
            signature) {
            throw std::runtime_error("not a layout file");
        }
        Document result;
        for (int left = read<uint16_t>(); left > 0; --left) strings_.push_back(string());
        for (int left = read<uint16_t>(); left > 0; --left) {
            std::string name = text();
            result.sequences.push_back({std::move(name), seconds()});
        }
        sequences_ = result.sequences.size();
        result.root = node(0);
        if (at_ != end_) throw std::runtime_error("bytes after the end");
        return result;
    }

  private:
    const uint8_t* take(size_t count) {
        if (static_cast<size_t>(end_ - at_) < count) throw std::runtime_error("cut short");
        return std::exchange(at_, at_ + count);
    }

    // The game runs on little-endian devices only.
    template <class T>
    T read() {
        T value;
        // Copied bytewise, since a value may lie at an address that does not suit its type.
        std::memcpy(&value, take(sizeof value), sizeof value);
        return value;
    }

    template <class T>
    T choice(T last) {
        const auto value = read<uint8_t>();
        if (value > static_cast<uint8_t>(last)) throw std::runtime_error("unknown choice");
        return static_cast<T>(value);
    }

    std::string string() {
        const size_t length = read<uint16_t>();
        return {reinterpret_cast<const char*>(take(length)), length};
    }

    const std::string& text() {
        const size_t index = read<uint16_t>();
        if (index >= strings_.size()) throw std::runtime_error("no such string");
        // Each use costs the full length because the caller copies the text. At 60,000 bytes, 280
        // uses would exceed the 16 MiB of a fresh budget.
        Budget::spend(budget_.bytes, strings_[index].size());
        return strings_[index];
    }

    float real(float limit) {
        const auto value = read<float>();
        // Checked first, since clamping would let a value that is not a number through.
        if (!std::isfinite(value)) throw std::runtime_error("not a number");
        return std::clamp(value, -limit, limit);
    }

    float seconds() { return std::max(real(3600), 0.0f); }

    int whole(float limit) {
        const auto value = read<int32_t>();
        // This limit is one more than the largest int, so converting it below would overflow.
        if (limit >= anyWhole) return value;
        return std::clamp(value, -static_cast<int>(limit), static_cast<int>(limit));
    }

    Value value(const PropertyInfo& info) {
        switch (info.type) {
            case Type::flag:
                return read<uint8_t>() != 0;
            case Type::whole:
                return whole(info.limit);
            case Type::real:
                return real(info.limit);
            case Type::text:
                return text();
            case Type::pair: {
                const float x = real(info.limit);
                return Vec2{x, real(info.limit)};
            }
            case Type::colour: {
                const uint8_t* rgb = take(3);
                return Colour{rgb[0], rgb[1], rgb[2]};
            }
        }
        throw std::runtime_error("unknown type");
    }

    const PropertyInfo& property() {
        // The number read serves as the row's index, and the last row sets the highest number
        // accepted.
        return properties[static_cast<size_t>(choice(properties.back().property))];
    }

    Track track() {
        Track result;
        result.sequence = read<uint16_t>();
        if (result.sequence >= sequences_) throw std::runtime_error("no such sequence");
        const PropertyInfo& info = property();
        result.property = info.property;
        for (int left = read<uint16_t>(); left > 0; --left) {
            Key key;
            key.seconds = seconds();
            key.curve = choice(Curve::hold);
            key.value = value(info);
            // Playback searches the keys by time and needs them in order. Equal times are allowed
            // and make the value jump.
            if (!result.keys.empty() && key.seconds < result.keys.back().seconds) {
                throw std::runtime_error("keys out of order");
            }
            result.keys.push_back(std::move(key));
        }
        // Playback takes the first key without asking whether there is one.
        if (result.keys.empty()) throw std::runtime_error("a track without keys");
        return result;
    }

    NodeData node(int depth) {
        // The root has depth 0, so 65 levels fit; this bounds the recursion.
        if (depth > deepestNode) throw std::runtime_error("nodes too deep");
        Budget::spend(budget_.nodes, 1);
        NodeData result;
        result.className = text();
        result.memberTarget = choice(Target::root);
        result.member = text();
        for (int left = read<uint8_t>(); left > 0; --left) {
            const PropertyInfo& info = property();
            // Values are appended and a lookup takes the first match, so the first of a repeated
            // property counts.
            result.properties.set(info.property, value(info));
        }
        for (int left = read<uint16_t>(); left > 0; --left) result.tracks.push_back(track());
        for (int left = read<uint16_t>(); left > 0; --left) result.children.push_back(node(depth + 1));
        return result;
    }

    // The end is computed from the start, so the start must be declared first.
    const uint8_t *at_, *end_;
    Budget& budget_;
    std::vector<std::string> strings_;
    size_t sequences_ = 0;
};

}  // namespace

void Budget::spend(size_t& left, size_t amount) {
    // Checked before subtracting, as an unsigned count would wrap around to a huge one.
    if (amount > left) throw std::runtime_error("more than a screen may hold");
    left -= amount;
}

Document decode(const std::vector<uint8_t>& bytes, Budget& budget) {
    return Decoder(bytes, budget).document();
}

}  // namespace engine::layout
