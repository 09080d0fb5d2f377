/*
 * Builds an SQLite database in memory, with one row for each line that isn't empty, and returns
 * its image as the bytes of a database file.
 */
#include "content/tool/word_list.h"

#include <sqlite3.h>

#include <memory>
#include <sstream>
#include <stdexcept>

std::string makeWordList(const std::string& lines) {
    sqlite3* opened = nullptr;
    sqlite3_open(":memory:", &opened);
    const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> list(opened, sqlite3_close);
    sqlite3_exec(opened, "create table ClientLimitWord (szLimitWord text)", nullptr, nullptr, nullptr);
    sqlite3_stmt* prepared = nullptr;
    sqlite3_prepare_v2(opened, "insert into ClientLimitWord values (?)", -1, &prepared, nullptr);
    // Declared after the database, so it is released first: sqlite3_close refuses to close while a
    // statement is still open.
    const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> insert(prepared, sqlite3_finalize);

    std::istringstream words(lines);
    for (std::string word; std::getline(words, word);) {
        sqlite3_bind_text(prepared, 1, word.c_str(), -1, SQLITE_TRANSIENT);
        // An empty word would be found in every text.
        if (!word.empty() && sqlite3_step(prepared) != SQLITE_DONE)
            throw std::runtime_error(sqlite3_errmsg(opened));
        // A statement that has been stepped must be reset before it takes the next word.
        sqlite3_reset(prepared);
    }
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, decltype(&sqlite3_free)> bytes(
        sqlite3_serialize(opened, "main", &size, 0), sqlite3_free);
    if (!bytes) throw std::runtime_error("no word list");
    // The image contains zero bytes, so its length is passed along; the string copies it before
    // SQLite's memory is freed.
    return {reinterpret_cast<const char*>(bytes.get()), static_cast<size_t>(size)};
}
