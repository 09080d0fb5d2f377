/*
 * Splits one line into bare words, quoted text and key=value pairs, which the lookups read by word
 * or key and shift() uses up from the front.
 */
#include "content/paint/words.h"

#include <algorithm>
#include <iomanip>
#include <sstream>

Words::Words(const std::string& line) {
    std::istringstream in(line);
    // Skipping blanks before peeking lets trailing spaces end the loop instead of adding an empty
    // word.
    while (in >> std::ws && in.peek() != EOF) {
        std::string word;
        if (in.peek() == '"') {
            in >> std::quoted(text_);
            continue;
        }
        in >> word;
        const auto equals = word.find('=');
        if (equals == std::string::npos) {
            plain_.push_back(word);
        } else {
            // Splits at the first =, so a=b=c stores b=c under a; a repeated key keeps its last
            // value.
            values_[word.substr(0, equals)] = word.substr(equals + 1);
        }
    }
}

bool Words::has(const std::string& word) const {
    return std::find(plain_.begin(), plain_.end(), word) != plain_.end();
}

std::string Words::value(const std::string& key, const std::string& otherwise) const {
    const auto found = values_.find(key);
    return found == values_.end() ? otherwise : found->second;
}

double Words::number(const std::string& key, double otherwise) const {
    const auto found = values_.find(key);
    // The fallback covers only a missing key; std::stod throws on a value that isn't numeric.
    return found == values_.end() ? otherwise : std::stod(found->second);
}

std::string Words::shift() {
    if (plain_.empty()) return "";
    std::string first = plain_.front();
    plain_.erase(plain_.begin());
    return first;
}
