#pragma once
// What the device keeps beside the settings: the cards each role has ever held, the saved login, and the
// words that names and messages may not contain.

#include <set>
#include <string>
#include <utility>
#include <vector>

#include "Classes/util/singleton.h"

struct sqlite3;

enum class BlobKeys { session };

class QXDb : public Singleton<QXDb> {
  public:
    // One file for each account server; without a chosen one, a common file.
    QXDb();
    ~QXDb() override { close(); }
    void close();

    std::string getItem(BlobKeys key) const;
    void saveItem(BlobKeys key, const std::string& bytes) const;

    void updateTujianModelId(int modelId, int roleId);
    bool isTujianModelIdExists(int modelId, int roleId);
    std::vector<int> getOwnCards(int roleId);

    static bool isFilterWord(const char* text);

  private:
    sqlite3* handbook_ = nullptr;             // null when it cannot be opened: nothing is remembered then
    std::set<std::pair<int, int>> recorded_;  // model and role, since the game was started
};
