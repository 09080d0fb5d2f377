#pragma once
// The titles of the arena, lowest first.

#include <string>
#include <vector>

#include "engine/base/object.h"

namespace Json {
class Value;
}

class ArenaTitleModel : public engine::Object {
  public:
    explicit ArenaTitleModel(const Json::Value& row);

    int getID() const { return id_; }
    const std::string& getName() const { return name_; }
    const std::string& getIcon() const { return icon_; }
    // Where that is found.
    std::string picture() const { return "ui/arena/titleicon/" + icon_; }
    int getPowerAdd() const { return powerAdd_; }
    int getNeedPoint() const { return needPoint_; }
    int getNeedRank() const { return needRank_; }

  private:
    int id_, powerAdd_, needPoint_, needRank_;
    std::string name_, icon_;
};

class AreanTitleModelManager {
  public:
    AreanTitleModelManager();
    // By the player's title rank - 1. Beyond the end, and for no rank at all, it is the last title.
    ArenaTitleModel* getArenaTitle(unsigned index) const;
    int getArenaTitleModelNum() const { return static_cast<int>(titles_.size()); }

  private:
    std::vector<engine::Ref<ArenaTitleModel>> titles_;
};

// Titles are numbered from 1. Null for 0, which is none.
const ArenaTitleModel* titleOf(int number);
