#pragma once
// Puts a list of forbidden words on the device: forbidWords("('one'), ('two')");

#include <sqlite3.h>

#include <string>

#include "engine/io/files.h"

inline void forbidWords(const std::string& rows) {
    const std::string commands =
        "create table ClientLimitWord (szLimitWord text); insert into ClientLimitWord values " + rows;
    sqlite3* list = nullptr;
    sqlite3_open((engine::files().writableDirectory() + "fw.th4").c_str(), &list);
    sqlite3_exec(list, commands.c_str(), nullptr, nullptr, nullptr);
    sqlite3_close(list);
}
