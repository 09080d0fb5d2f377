/*
 * Reads the table of orders line by line into rows. Indentation decides what a line is: one that
 * begins at the margin opens a row or lists the unsent messages, an indented one adds to the row
 * opened last. A file that cannot be opened gives an empty table.
 */
#include "tests/orders/row.h"

#include <algorithm>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

namespace {

// Keywords lead to the member that collects their lines; readRows() takes an indented word that is
// neither here nor "as" for a part of the player's way.
const std::map<std::string, std::string Row::*> parts = {
    {"has", &Row::has},   {"guard", &Row::guard},   {">", &Row::taps},       {"answered", &Row::answered},
    {"lost", &Row::lost}, {"missed", &Row::missed}, {"second", &Row::second}};

std::vector<std::string> split(const std::string& text, char at) {
    std::vector<std::string> all;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, at);) all.push_back(part);
    return all;
}

const MessageKind* requestNamed(const std::string& name) {
    for (const MessageKind& kind : allMessages())
        if (kind.name == name) return &kind;
    throw std::runtime_error("no message " + name);
}

Row rowOf(const std::string& title) {
    Row row;
    row.title = title;
    for (const std::string& name : split(title.substr(0, title.find(' ')), '+'))
        row.requests.push_back(requestNamed(name));
    return row;
}

}  // namespace

bool Row::isMissed(const std::string& text) const {
    // The newline that ends the last line yields no empty part, which would be found in every
    // text.
    const auto all = split(missed, '\n');
    return std::any_of(all.begin(), all.end(),
                       [&](const std::string& part) { return text.find(part) != std::string::npos; });
}

Rows readRows(const std::string& file) {
    Rows read;
    std::ifstream table(file);
    for (std::string line; std::getline(table, line);) {
        const size_t begins = line.find_first_not_of(' ');
        if (begins == std::string::npos || line[begins] == '#') continue;
        const std::string first = line.substr(begins, line.find(' ', begins) - begins);
        // For "    guard" the rest would begin at 10, but the line has only 9 characters and
        // substr would throw; min makes the rest empty.
        const std::string rest = line.substr(std::min(line.size(), begins + first.size() + 1));
        if (begins == 0 && first == "unsent") {
            read.unsent = split(rest, ' ');
        } else if (begins == 0) {
            read.rows.push_back(rowOf(line));
        } else if (const auto part = parts.find(first); part != parts.end()) {
            read.rows.back().*part->second += rest + '\n';
        } else {
            auto& players = read.rows.back().players;
            // "as" always opens a new player. Any other line belongs to the player opened last, or
            // to the veteran if there is none yet.
            if (first == "as" || players.empty()) players.push_back({first == "as" ? rest : "veteran", ""});
            if (first != "as") players.back().way += line.substr(begins) + '\n';
        }
    }
    for (Row& row : read.rows)
        if (row.players.empty()) row.players.push_back({"veteran", ""});
    return read;
}
