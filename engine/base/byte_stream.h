#pragma once
// Reading and writing our own binary files: little-endian numbers, texts as 16-bit length and bytes.

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>
#include <type_traits>
#include <vector>

namespace engine {

// Past the end everything reads as zero and ok() turns false, so that a reader checks once, at the end.
class ByteReader {
  public:
    ByteReader(const void* data, size_t size) : next_(static_cast<const uint8_t*>(data)), left_(size) {}

    template <class T>
    T number() {
        static_assert(std::is_arithmetic_v<T>);
        T value{};
        if (take(sizeof(T))) std::memcpy(&value, next_ - sizeof(T), sizeof(T));
        return value;
    }
    std::string text() {
        const size_t length = number<uint16_t>();
        return take(length) ? std::string(reinterpret_cast<const char*>(next_ - length), length) : "";
    }
    bool ok() const { return ok_; }
    size_t left() const { return left_; }

  private:
    bool take(size_t count) {
        ok_ = ok_ && count <= left_;
        if (!ok_) return false;
        next_ += count;
        left_ -= count;
        return true;
    }
    const uint8_t* next_;
    size_t left_;
    bool ok_ = true;
};

class ByteWriter {
  public:
    template <class T>
    void number(T value) {
        static_assert(std::is_arithmetic_v<T>);
        const auto* from = reinterpret_cast<const uint8_t*>(&value);
        bytes_.insert(bytes_.end(), from, from + sizeof(T));
    }
    // Cut at 65535 bytes.
    void text(const std::string& text) {
        const auto length = static_cast<uint16_t>(std::min<size_t>(text.size(), UINT16_MAX));
        number(length);
        bytes_.insert(bytes_.end(), text.begin(), text.begin() + length);
    }
    const std::vector<uint8_t>& bytes() const { return bytes_; }

  private:
    std::vector<uint8_t> bytes_;
};

}  // namespace engine
