#pragma once
// A row of orders.txt: what the player asks of the servers, and how he comes to do so.
//
//   ORDER NAME       as messages.def calls it; several questions of one page are joined by "+"
//       as NAME      who plays, the veteran otherwise; whoever is named before plays before
//       has TEXT     what he has besides, in the words of server/players.txt; "guard" for his guild's guard
//       > LINE       the order, in the words of scripted play; lines before it are the way there
//       answered LINE, lost LINE   what he does afterwards
//       missed TEXT  nothing but the answer tells it
//       second LINE  there are several answers; what he does afterwards when only the second was lost
//
// Messages that no screen sends stand after "unsent".

#include <ostream>
#include <string>
#include <vector>

#include "Classes/net/message_table.h"

struct Row {
    struct Player {
        std::string account, way;
    };
    std::string title;
    std::vector<const MessageKind*> requests;
    std::vector<Player> players;
    std::string has, guard, taps, answered, lost, missed, second;  // whole lines

    bool isOrder() const { return requests.front()->purpose == Purpose::Order; }
    bool isMissed(const std::string& text) const;
};

// For the reports of tests.
inline void PrintTo(const Row& row, std::ostream* out) { *out << row.title; }

struct Rows {
    std::vector<Row> rows;
    std::vector<std::string> unsent;
};
Rows readRows(const std::string& file);
