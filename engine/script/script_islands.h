#pragma once
// How long the functions and fields live that scripts give to nodes. Mostly a function knows the node that
// calls it, and the two would keep each other. So it lives as long as the node's island, which is a tree with
// what it keeps beside it: one that the game holds keeps what its nodes were given, and of all others Lua's
// collector decides. While it runs, that hangs on nothing but the values by which scripts know the island's
// nodes.

#include <lua.hpp>
#include <memory>

#include "engine/base/object.h"

namespace engine {

class Node;

// What the copies of a script's function share.
struct ScriptReference {
    ScriptReference(const std::shared_ptr<lua_State>& state, int number);
    ~ScriptReference();
    void letGo();

    std::weak_ptr<lua_State> state;
    const int number;  // in Lua's registry
    bool overran = false, hasCaller = false;
    Weak<Node> caller;
    size_t island = 0;  // while the collector runs
};

// Collects what scripts can't reach any more, and ends the functions of islands that are gone. Not while a
// script runs.
void collectIslands(lua_State* state);

}  // namespace engine
