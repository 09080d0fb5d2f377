/*
 * Turns the XML of a property list into nested engine values. A file is read as text and then
 * takes the same path as text handed in directly: the XML library builds a tree, the first element
 * inside the plist element becomes the root, and conversion goes by element name, with
 * dictionaries and lists converting their children in turn. Empty, broken or rootless input ends
 * in an empty value.
 */
#include "engine/io/plist.h"

#include <tinyxml2.h>

#include <string_view>

#include "engine/base/log.h"
#include "engine/io/files.h"

namespace engine {
namespace {

using tinyxml2::XMLElement;

// A comment inside splits the text into several nodes.
std::string textOf(const XMLElement& element) {
    std::string text;
    for (auto* node = element.FirstChild(); node; node = node->NextSibling()) {
        if (node->ToText()) text += node->Value();
    }
    return text;
}

// The XML reader refuses deep nesting, so this recursion is bounded.
Value valueOf(const XMLElement& element);

Value dictionaryOf(const XMLElement& element) {
    Value::Dictionary entries;
    // Holds the last key read until the next one replaces it. When a key comes twice, the later
    // value overwrites the earlier one.
    std::string key;
    for (auto* child = element.FirstChildElement(); child; child = child->NextSiblingElement()) {
        if (std::string_view(child->Name()) == "key")
            key = textOf(*child);
        else
            entries[key] = valueOf(*child);
    }
    return entries;
}

Value listOf(const XMLElement& element) {
    Value::List list;
    for (auto* child = element.FirstChildElement(); child; child = child->NextSiblingElement()) {
        list.push_back(valueOf(*child));
    }
    return list;
}

Value valueOf(const XMLElement& element) {
    const std::string_view name = element.Name();
    if (name == "dict") return dictionaryOf(element);
    if (name == "array") return listOf(element);
    // The truth value lies in the element's name and not in a text inside it, so the name becomes
    // the value.
    if (name == "true" || name == "false") return std::string(name);
    return textOf(element);
}

}  // namespace

Value readPlist(const std::string& path) {
    const std::string xml = files().readText(path);
    return xml.empty() ? Value() : parsePlist(xml, path);
}

Value parsePlist(const std::string& xml, const std::string& name) {
    tinyxml2::XMLDocument document;
    if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) {
        log("plist " + name + ": " + document.ErrorStr());
        return {};
    }
    const XMLElement* root = document.FirstChildElement("plist");
    root = root ? root->FirstChildElement() : nullptr;
    if (!root) {
        log("plist " + name + ": no property list in it");
        return {};
    }
    return valueOf(*root);
}

}  // namespace engine
