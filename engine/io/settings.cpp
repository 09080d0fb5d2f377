/*
 * Keeps text values in a map in memory and mirrors them to one file. Construction parses the file
 * line by line into the map, the setters touch the map alone and mark it when a value differs, and
 * a flush writes the whole map back. Truth values and numbers are converted from the text at each
 * reading.
 */
#include "engine/io/settings.h"

#include "engine/base/value.h"
#include "engine/io/files.h"

namespace engine {
namespace {

// One "key=value" a line. Escaping keeps every text whole, whatever a player typed.
std::string escaped(const std::string& text) {
    std::string result;
    for (const char c : text) {
        if (c == '\n')
            result += "\\n";
        else if (c == '=')
            result += "\\e";
        else if (c == '\\')
            result += "\\\\";
        else
            result += c;
    }
    return result;
}

std::string unescaped(const std::string& text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size()) {
            result += text[i];
            continue;
        }
        const char code = text[++i];
        // An unknown code stands for itself, which also turns a doubled backslash into one.
        result += code == 'n' ? '\n' : code == 'e' ? '=' : code;
    }
    return result;
}

}  // namespace

Settings::Settings(std::string path) : path_(std::move(path)) {
    const std::string content = files().readText(path_, true);
    for (size_t begin = 0; begin < content.size();) {
        // Without a final newline the search gives the largest size_t, and the minimum cuts it to
        // the end of the text.
        const size_t end = std::min(content.find('\n', begin), content.size());
        const std::string line = content.substr(begin, end - begin);
        const size_t equals = line.find('=');
        if (equals != std::string::npos) {
            values_[unescaped(line.substr(0, equals))] = unescaped(line.substr(equals + 1));
        }
        begin = end + 1;
    }
}

bool Settings::truth(const std::string& key) const { return Value(text(key)).truth(); }

int Settings::integer(const std::string& key) const { return Value(text(key)).integer(); }

const std::string& Settings::text(const std::string& key) const {
    static const std::string absent;
    const auto found = values_.find(key);
    return found != values_.end() ? found->second : absent;
}

void Settings::setText(const std::string& key, const std::string& value) {
    std::string& stored = values_[key];
    changed_ = changed_ || stored != value;
    stored = value;
}

bool Settings::flush() {
    if (!changed_) return true;
    std::string content;
    for (const auto& [key, value] : values_) content += escaped(key) + "=" + escaped(value) + "\n";
    // A failed write leaves the mark set, so the next flush tries again.
    changed_ = !files().write(path_, content);
    return !changed_;
}

Settings& settings() {
    static Settings& shared = *new Settings(files().writableDirectory() + "settings.txt");
    return shared;
}

}  // namespace engine
