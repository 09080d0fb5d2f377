/*
 * Keeps the soldier bonuses of reborn generals by id, so that cards can look them up and add them
 * together.
 */
#pragma once
// What reborn generals do for their soldiers: a row of "card_addition".

#include <map>
#include <string>
#include <vector>

#include "engine/base/object.h"

namespace Json {
class Value;
}

enum SOLDIER_ADDITION_TYPE {
    ADDITION_HP = 1,
    ADDITION_DMG = 2,
    ADDITION_MOVE_SPEED = 3,
    ADDITION_ATK_SPEED = 4
};

class CardAdditionModel : public engine::Object {
  public:
    explicit CardAdditionModel(const Json::Value& row);

    // 0.15 for 15 percent.
    float getValue(int soldierId, int additionType) const;
    const std::string& getDescription() const { return description_; }

  private:
    struct Effect {
        // The value is in ten-thousandths; getValue divides it.
        int soldierId, type, value;
    };
    std::vector<Effect> effects_;
    std::string description_;
};

class CardAdditionModelMgr {
  public:
    void init();
    // Null for an unknown id. The manager holds the model, so the pointer should not be kept past
    // clear().
    CardAdditionModel* getModel(int id) const;
    void clear() { additions_.clear(); }

  private:
    std::map<int, engine::Ref<CardAdditionModel>> additions_;
};
