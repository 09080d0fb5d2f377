#pragma once
// A value read from a file: text, list or dictionary. Readers never fail: what is absent, or of another
// kind, reads as empty text, 0 or an empty value, so a chain like sheet["frames"]["a.png"] needs no checks.

#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Value {
  public:
    using List = std::vector<Value>;
    using Dictionary = std::map<std::string, Value>;
    enum class Kind { none, text, list, dictionary };

    Value() = default;
    Value(std::string text) : kind_(Kind::text), text_(std::move(text)) {}
    Value(List list) : kind_(Kind::list), list_(std::move(list)) {}
    Value(Dictionary entries) : kind_(Kind::dictionary), entries_(std::move(entries)) {}

    Kind kind() const { return kind_; }
    explicit operator bool() const { return kind_ != Kind::none; }

    // Numbers and truth values are kept as text, as the file wrote them.
    const std::string& text() const { return text_; }
    int integer() const;
    float number() const;
    bool truth() const;
    // From "{x, y}" and "{{x, y}, {width, height}}"; numbers that are missing are 0.
    Vec2 point() const;
    Size size() const;
    Rect rect() const;

    const List& list() const { return list_; }
    const Value& at(size_t index) const;
    const Dictionary& entries() const { return entries_; }
    bool has(const std::string& key) const { return entries_.count(key) != 0; }
    const Value& operator[](const std::string& key) const;
    const Value& operator[](const char* key) const { return (*this)[std::string(key)]; }

  private:
    Kind kind_ = Kind::none;
    std::string text_;
    List list_;
    Dictionary entries_;
};

}  // namespace engine
