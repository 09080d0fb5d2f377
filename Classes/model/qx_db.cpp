/*
 * Keeps the handbook of cards in an SQLite file that stays open as long as the object, the saved
 * login in a plain file, and the forbidden words in a second database opened for each question. A
 * database that cannot be opened is a null pointer: prepare then yields an empty statement,
 * nextRow says false, and the queries find nothing. The account address is read once, when the
 * object is made, so a later change of server does not switch the handbook.
 */
#include "Classes/model/qx_db.h"

#include <sqlite3.h>

#include <memory>

#include "Classes/model/model_mgr.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/base/log.h"
#include "engine/io/files.h"

namespace {

constexpr char handbookFile[] = "tq4vermol.plume", wordFile[] = "fw.th4";
constexpr const char* blobFiles[] = {"session"};

using Words = std::unique_ptr<sqlite3, decltype(&sqlite3_close)>;
using Statement = std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)>;

// Null, with a log line, when the file cannot be used.
sqlite3* openDatabase(const std::string& path, int flags) {
    sqlite3* database = nullptr;
    if (sqlite3_open_v2(path.c_str(), &database, flags, nullptr) == SQLITE_OK) return database;
    engine::log("database " + path + ": " + sqlite3_errmsg(database));
    // SQLite usually hands out a connection even when opening fails. It must be closed, but only
    // after its error text was read.
    sqlite3_close(database);
    return nullptr;
}

Statement prepare(sqlite3* database, const char* sql, std::initializer_list<int> values = {}) {
    sqlite3_stmt* statement = nullptr;
    // A null database leaves the statement null. Binding to that only returns an error, so callers
    // need no check of their own.
    if (database && sqlite3_prepare_v2(database, sql, -1, &statement, nullptr) != SQLITE_OK)
        engine::log(std::string("database: ") + sqlite3_errmsg(database));
    int place = 0;
    // SQLite numbers the placeholders from 1, hence the increment before use.
    for (const int value : values) sqlite3_bind_int(statement, ++place, value);
    return {statement, sqlite3_finalize};
}

// Also runs statements that give no rows, such as an insert: the single step does the work, and
// the result is ignored.
bool nextRow(const Statement& statement) { return statement && sqlite3_step(statement.get()) == SQLITE_ROW; }

// The check gives one row, "ok", for a sound file. A file that is no database fails at this first
// statement and gives no row.
bool isSound(sqlite3* database) {
    const Statement check = prepare(database, "pragma quick_check");
    return nextRow(check) &&
           reinterpret_cast<const char*>(sqlite3_column_text(check.get(), 0)) == std::string_view("ok");
}

std::string writablePath(const std::string& name) { return engine::files().writableDirectory() + name; }

// The address came from outside: one that would leave the directory is left out.
std::string handbookPath() {
    const std::string& server = ModelMgr::instance()->getServerConfigModel()->saccountaddress();
    const bool plain =
        server.find('/') == std::string::npos && engine::isSafeRelativePath(handbookFile + server);
    return writablePath(handbookFile + (plain ? server : std::string()));
}

// A loss of power may have damaged it. The next login fills a new one.
sqlite3* openHandbook() {
    constexpr int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE;
    const std::string path = handbookPath();
    sqlite3* known = openDatabase(path, flags);
    // Opening hardly reads the file, so damage shows only in the check. A file that could not be
    // opened at all is not deleted.
    if (!known || isSound(known)) return known;
    engine::log("database " + path + ": made anew");
    // The connection has to be gone before its file is removed, or it would hold on to the old
    // one.
    sqlite3_close(known);
    engine::files().remove(path);
    return openDatabase(path, flags);
}

constexpr char selectWords[] = "select szLimitWord from ClientLimitWord";

Words openWords(const std::string& path) {
    return {openDatabase(path, SQLITE_OPEN_READONLY), sqlite3_close};
}

// An empty file is a sound database, too.
bool hasWords(const Words& list) { return isSound(list.get()) && prepare(list.get(), selectWords); }

// The shipped list of words, copied once, and again when the copy is damaged.
std::string wordListPath() {
    const std::string copy = writablePath(wordFile);
    // The connection made for this test is a temporary and closes with the condition, before the
    // copy is overwritten below.
    if (engine::files().exists(copy) && hasWords(openWords(copy))) return copy;
    const engine::Bytes shipped = engine::files().read(wordFile);
    // When nothing could be read, the old copy stays. The path is returned all the same, and
    // openWords decides whether it is usable.
    if (!shipped.empty()) engine::files().write(copy, shipped.data(), shipped.size());
    return copy;
}

// Letters outside ASCII stay as they are.
std::string lowerCase(std::string text) {
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    return text;
}

}  // namespace

// The key over both columns keeps each pair of model and role single, on which the "insert or
// ignore" below relies.
QXDb::QXDb() : handbook_(openHandbook()) {
    nextRow(prepare(handbook_,
                    "create table if not exists t_tujian_v2"
                    " (modelId integer, roleId integer, primary key (modelId, roleId))"));
    // The next login would bring back what a power failure took.
    nextRow(prepare(handbook_, "pragma synchronous = off"));
}

// May be called twice, as the destructor calls it again: closing null does nothing. Afterwards the
// handbook neither remembers nor finds cards.
void QXDb::close() {
    sqlite3_close(handbook_);
    handbook_ = nullptr;
}

std::string QXDb::getItem(BlobKeys key) const {
    // The key is the index into blobFiles, so both lists must keep the same order.
    return engine::files().readText(writablePath(blobFiles[static_cast<int>(key)]), true);
}

void QXDb::saveItem(BlobKeys key, const std::string& bytes) const {
    engine::files().write(writablePath(blobFiles[static_cast<int>(key)]), bytes);
}

// A pair goes to the database at most once in the life of this object. One stored in an earlier
// run is ignored there by its key.
void QXDb::updateTujianModelId(int modelId, int roleId) {
    // Every login brings all cards again.
    if (!recorded_.emplace(modelId, roleId).second) return;
    nextRow(prepare(handbook_, "insert or ignore into t_tujian_v2 values (?, ?)", {modelId, roleId}));
}

bool QXDb::isTujianModelIdExists(int modelId, int roleId) {
    // Asks the database and not recorded_, which lacks the cards of earlier runs. The values
    // follow the order of the question marks.
    return nextRow(
        prepare(handbook_, "select 1 from t_tujian_v2 where modelId = ? and roleId = ?", {modelId, roleId}));
}

std::vector<int> QXDb::getOwnCards(int roleId) {
    std::vector<int> cards;
    const Statement rows = prepare(handbook_, "select modelId from t_tujian_v2 where roleId = ?", {roleId});
    while (nextRow(rows)) cards.push_back(sqlite3_column_int(rows.get(), 0));
    return cards;
}

// Finds a word anywhere in the text: "bad" is found in "Badge". Only the text is put into lower
// case, while the words are compared as stored. Null counts as empty text.
bool QXDb::isFilterWord(const char* text) {
    const std::string lower = lowerCase(text ? text : "");
    const Words words = openWords(wordListPath());
    const Statement rows = prepare(words.get(), selectWords);
    while (nextRow(rows)) {
        const auto* word = reinterpret_cast<const char*>(sqlite3_column_text(rows.get(), 0));
        if (word && lower.find(word) != std::string::npos) return true;
    }
    return false;
}
