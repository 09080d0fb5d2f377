// Prices, amounts and hours that the game takes from small scripts in its tables; both sides ask the same
// ones.
#pragma once

#include <initializer_list>
#include <memory>

#include "server/tables.h"

struct lua_State;

namespace stand_in {

class Formulas {
  public:
    explicit Formulas(Tables& tables) : tables_(tables) {}

    // The first result, or a later one, cut to an integer; 1 for true. 0 when no script knows the function.
    int operator()(const char* function, std::initializer_list<int> arguments = {}, int result = 0);

  private:
    void load();

    Tables& tables_;
    std::unique_ptr<lua_State, void (*)(lua_State*)> state_{nullptr, nullptr};
};

}  // namespace stand_in
