#pragma once
// Every text the player reads, by key; texts that belong to rows of tables stand there.

#include <initializer_list>
#include <string>

#include "engine/base/value.h"

class TxtConfig {
  public:
    static TxtConfig* sharedTxtConfig();

    // Null for an unknown key.
    const std::string* objectForKey(const std::string& key) const;

  private:
    TxtConfig();
    engine::Value texts_;
};

// The text of a key; the key itself where the table lacks it, so that the gap is seen.
std::string gameText(const std::string& key);
// With the numbers in their places.
std::string gameText(const std::string& key, std::initializer_list<int> numbers);
// Of players, generals, enemies and gems alike.
std::string levelText(int level);
