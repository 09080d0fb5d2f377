/*
 * Walks the XML tree of a layout and builds its binary file. writeLayout() parses the text and
 * hands the layout element to a fresh Writer, which takes in the sequences first and then goes
 * down the node tree, each node ahead of its children. Nodes, properties and tracks go straight
 * into body_, while texts are gathered in a shared table and stand in the body as 16-bit indices.
 * Since that table is complete only after the walk but comes first in the file, assemble() joins
 * the pieces at the end.
 */
#include "content/layout/layout_writer.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <map>
#include <stdexcept>

#include "engine/layout/format.h"

namespace {

using namespace engine::layout;
using tinyxml2::XMLElement;

constexpr char emptyClass[] = "node";

[[noreturn]] void fail(const XMLElement& at, const std::string& reason) {
    throw std::runtime_error("line " + std::to_string(at.GetLineNum()) + ": " + reason);
}

class Bytes {
  public:
    // Copies a value as it lies in memory, so the file has the byte order of the machine that runs
    // this; T must be a plain number or enum, without pointers inside.
    template <class T>
    void put(T value) {
        const auto* raw = reinterpret_cast<const uint8_t*>(&value);
        bytes.insert(bytes.end(), raw, raw + sizeof value);
    }
    void put(std::string_view text) { bytes.insert(bytes.end(), text.begin(), text.end()); }
    std::vector<uint8_t> bytes;
};

// Good for one layout: the tables and body_ are only added to and never cleared.
class Writer {
  public:
    std::vector<uint8_t> write(const XMLElement& layout) {
        const XMLElement* root = nullptr;
        for (const XMLElement* e = layout.FirstChildElement(); e; e = e->NextSiblingElement()) {
            if (std::strcmp(e->Name(), "sequence") == 0) {
                addSequence(*e);
            } else if (root) {
                fail(*e, "a second root");
            } else {
                root = e;
            }
        }
        if (!root) fail(layout, "no root node");
        // The root waits until the loop is through, so that its tracks can name sequences that
        // stand after it in the source.
        node(*root, 0);
        return assemble();
    }

  private:
    std::vector<uint8_t> assemble() const {
        Bytes file;
        file.put(signature);
        file.put(static_cast<uint16_t>(strings_.size()));
        for (const std::string& string : strings_) {
            file.put(static_cast<uint16_t>(string.size()));
            // Without the conversion the template overload would be chosen and copy the string
            // object itself instead of its letters.
            file.put(std::string_view(string));
        }
        file.put(static_cast<uint16_t>(sequences_.size()));
        for (const auto& [name, seconds] : sequences_) {
            file.put(name);
            file.put(seconds);
        }
        file.bytes.insert(file.bytes.end(), body_.bytes.begin(), body_.bytes.end());
        return file.bytes;
    }

    // Gives the index of a string and adds it to the table on first use. emplace() leaves a known
    // string alone and returns its old place: "a", "b", "a" give 0, 1, 0.
    uint16_t text(const XMLElement& at, const std::string& string) {
        const auto [place, isNew] = indices_.emplace(string, static_cast<uint16_t>(strings_.size()));
        if (isNew) strings_.push_back(string);
        if (strings_.size() > UINT16_MAX || string.size() > UINT16_MAX) fail(at, "too much text");
        return place->second;
    }

    template <class T>
    void putCount(const XMLElement& at, size_t count) {
        // For an unsigned T, -1 turns into its greatest value: 255 for uint8_t, 65535 for
        // uint16_t. A bigger count would be cut off silently by the cast below.
        if (count > static_cast<T>(-1)) fail(at, "too many parts");
        body_.put(static_cast<T>(count));
    }

    static const char* need(const XMLElement& element, const char* attribute) {
        const char* value = element.Attribute(attribute);
        if (!value) fail(element, std::string("no ") + attribute);
        return value;
    }

    // Takes the text only if stof() used all of it: "1.5x" stops after 3 of 4 characters and
    // fails. Leading blanks count as used and pass, trailing ones do not. stof() also reads "inf"
    // and "nan", so finiteness is tested apart.
    static float number(const XMLElement& at, const std::string& text) {
        size_t used = 0;
        float value = 0;
        try {
            value = std::stof(text, &used);
        } catch (const std::logic_error&) {
            used = 0;
        }
        if (used == 0 || used != text.size() || !std::isfinite(value)) fail(at, "no number: " + text);
        return value;
    }

    static int whole(const XMLElement& at, const std::string& text) {
        try {
            size_t used = 0;
            const int value = std::stoi(text, &used);
            if (used == text.size()) return value;
        } catch (const std::logic_error&) {
        }
        fail(at, "no whole number: " + text);
    }

    // Both lists grow together, so a position in sequenceNames_, which track() writes to the file,
    // is also the position in sequences_.
    void addSequence(const XMLElement& element) {
        sequenceNames_.emplace_back(need(element, "name"));
        sequences_.emplace_back(text(element, sequenceNames_.back()),
                                number(element, need(element, "seconds")));
    }

    void value(const XMLElement& at, const PropertyInfo& info, const std::string& given) {
        switch (info.type) {
            case Type::flag:
                if (given != "true" && given != "false") fail(at, "neither true nor false: " + given);
                return body_.put(static_cast<uint8_t>(given == "true"));
            case Type::whole:
                return body_.put(static_cast<int32_t>(whole(at, given)));
            case Type::real:
                return body_.put(number(at, given));
            case Type::text:
                return body_.put(text(at, given));
            case Type::pair: {
                // Cut at the first comma: "3, 4" gives 3 and 4, while "1,2,3" fails because "2,3"
                // is no number.
                const size_t comma = given.find(',');
                if (comma == std::string::npos) fail(at, "not two numbers: " + given);
                body_.put(number(at, given.substr(0, comma)));
                return body_.put(number(at, given.substr(comma + 1)));
            }
            case Type::colour: {
                unsigned r = 0, g = 0, b = 0;
                // The length is tested as well, since %2x is content with a single digit. #ff8000
                // gives 255, 128, 0.
                if (given.size() != 7 || std::sscanf(given.c_str(), "#%2x%2x%2x", &r, &g, &b) != 3) {
                    fail(at, "no colour: " + given);
                }
                for (const unsigned part : {r, g, b}) body_.put(static_cast<uint8_t>(part));
                return;
            }
        }
    }

    static const PropertyInfo* find(std::string_view name) {
        const auto found = std::find_if(properties.begin(), properties.end(),
                                        [&](const PropertyInfo& info) { return info.name == name; });
        return found == properties.end() ? nullptr : &*found;
    }

    static Target target(const XMLElement& element, const char* attribute) {
        const char* given = element.Attribute(attribute);
        if (!given || std::strcmp(given, "owner") == 0) return Target::owner;
        if (std::strcmp(given, "root") == 0) return Target::root;
        fail(element, std::string(attribute) + " is neither owner nor root");
    }

    void propertiesOf(const XMLElement& element) {
        // Collected before writing, because their number stands ahead of them in the file.
        std::vector<std::pair<const PropertyInfo*, std::string>> given;
        for (const auto* a = element.FirstAttribute(); a; a = a->Next()) {
            const std::string_view name = a->Name();
            // node() writes these two itself.
            if (name == "member" || name == "memberTarget") continue;
            const PropertyInfo* info = find(name);
            if (!info) fail(element, "unknown property " + std::string(name));
            given.emplace_back(info, a->Value());
            if (info->property == Property::handlerTarget) {
                // The source says owner or root; value() is given the enum's number in digits
                // instead.
                given.back().second = std::to_string(static_cast<int>(target(element, "handlerTarget")));
            }
        }
        putCount<uint8_t>(element, given.size());
        for (const auto& [info, text] : given) {
            body_.put(static_cast<uint8_t>(info->property));
            value(element, *info, text);
        }
    }

    void track(const XMLElement& element) {
        const auto sequence =
            std::find(sequenceNames_.begin(), sequenceNames_.end(), need(element, "sequence"));
        if (sequence == sequenceNames_.end()) fail(element, "unknown sequence");
        const PropertyInfo* info = find(need(element, "property"));
        if (!info) fail(element, "unknown property");
        std::vector<const XMLElement*> keys;
        for (const auto* key = element.FirstChildElement("key"); key; key = key->NextSiblingElement("key")) {
            keys.push_back(key);
        }
        if (keys.empty()) fail(element, "no keys");
        body_.put(static_cast<uint16_t>(sequence - sequenceNames_.begin()));
        body_.put(static_cast<uint8_t>(info->property));
        putCount<uint16_t>(element, keys.size());
        // Starting at 0 refuses negative times. Equal times pass, so two keys at 0.5 can make a
        // jump.
        float last = 0;
        for (const XMLElement* key : keys) {
            const float at = number(*key, need(*key, "at"));
            if (at < last) fail(*key, "keys out of order");
            last = at;
            body_.put(at);
            // Attribute() with a second argument gives null unless the value equals it, so
            // anything but "hold" means linear.
            body_.put(static_cast<uint8_t>(key->Attribute("curve", "hold") ? Curve::hold : Curve::linear));
            value(*key, *info, need(*key, "value"));
        }
    }

    // Writes class name, member target, member, properties, tracks and children in this order, the
    // children by recursion. The root has depth 0, so a depth of deepestNode itself is still
    // allowed.
    void node(const XMLElement& element, int depth) {
        if (depth > deepestNode) fail(element, "nodes too deep");
        const std::string className = element.Name();
        body_.put(text(element, className == emptyClass ? "" : className));
        const char* member = element.Attribute("member");
        body_.put(static_cast<uint8_t>(member ? target(element, "memberTarget") : Target::none));
        body_.put(text(element, member ? member : ""));
        propertiesOf(element);
        std::vector<const XMLElement*> tracks, children;
        // Tracks and children may be mixed in the source; the file holds each group whole behind
        // its own count.
        for (const XMLElement* e = element.FirstChildElement(); e; e = e->NextSiblingElement()) {
            (std::strcmp(e->Name(), "track") == 0 ? tracks : children).push_back(e);
        }
        putCount<uint16_t>(element, tracks.size());
        for (const XMLElement* e : tracks) track(*e);
        putCount<uint16_t>(element, children.size());
        for (const XMLElement* e : children) node(*e, depth + 1);
    }

    Bytes body_;
    std::vector<std::string> strings_, sequenceNames_;
    std::map<std::string, uint16_t> indices_;
    std::vector<std::pair<uint16_t, float>> sequences_;
};

}  // namespace

std::vector<uint8_t> writeLayout(const std::string& xml) {
    tinyxml2::XMLDocument document;
    if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) {
        throw std::runtime_error(document.ErrorStr());
    }
    const XMLElement* layout = document.FirstChildElement("layout");
    if (!layout) throw std::runtime_error("no <layout>");
    return Writer().write(*layout);
}
