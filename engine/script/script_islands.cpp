/*
 * Lets Lua's collector decide which functions and fields of nodes that are not running are still
 * wanted. Each such tree becomes a userdata whose environment table names what it needs; functions
 * move there from the registry, and links between nodes become needs too. A root with more
 * references than these passes can account for is tied to a table on the stack. After the
 * collection the weak table shows which islands are left, and endUnreachable() puts their
 * functions back and lets go of the others.
 */
#include "engine/script/script_islands.h"

#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/scene/node.h"
#include "engine/script/script_objects.h"
#include "engine/script/script_sandbox.h"

namespace engine {
namespace {

std::unordered_set<ScriptReference*>& references() {
    static auto& all = *new std::unordered_set<ScriptReference*>;
    return all;
}

// In Lua an island is a value with a table of what it needs: its functions, and other islands. The values of
// its nodes name it in their own tables, under a key that no script has.
class Islands {
  public:
    // Leaves four tables on the stack: at known_ - 1 the needs of the game, at known_ the weak
    // list of islands, above it the known objects and the nodes with fields. Slot 0 of islands_ is
    // the game.
    explicit Islands(lua_State* state) : state_(state), islands_(1) {
        lua_newtable(state);  // what the game holds needs these
        pushWeakTable(state);
        known_ = lua_gettop(state);
        pushKnownObjects(state);
        pushNodesWithFields(state);
    }
    ~Islands() { lua_settop(state_, known_ - 2); }

    void addFunctions();
    void addValues();
    void addKeepers();
    void addHolds();
    void endUnreachable();

  private:
    static constexpr size_t game = 0;
    struct Island {
        Node* root = nullptr;
        int holds = 0;  // on the root, by what is known here
        bool isReachable = false;
    };
    struct Keeper {
        Weak<Node> node;
        size_t island;
    };

    size_t of(Node* node);
    void push(size_t island) { lua_rawgeti(state_, known_, static_cast<int>(island)); }
    void pushNeeds(size_t island);
    void need(size_t island, size_t needed);

    lua_State* const state_;
    int known_ = 0;
    std::vector<Island> islands_;
    std::unordered_map<const Node*, size_t> byRoot_;
    std::vector<Keeper> keepers_;
};

size_t Islands::of(Node* node) {
    if (node->running()) return game;
    while (node->parent()) node = node->parent();
    const auto [place, isNew] = byRoot_.emplace(node, islands_.size());
    if (isNew) {
        // Empty, as only its identity counts. Nothing but the weak table names it yet, so it
        // outlasts the collection only if something comes to need it.
        lua_newuserdata(state_, 0);
        lua_newtable(state_);
        lua_setfenv(state_, -2);
        lua_rawseti(state_, known_, static_cast<int>(islands_.size()));
        islands_.push_back({node});
    }
    return place->second;
}

void Islands::pushNeeds(size_t island) {
    if (island == game) return lua_pushvalue(state_, known_ - 1);
    push(island);
    lua_getfenv(state_, -1);
    lua_remove(state_, -2);
}

void Islands::need(size_t island, size_t needed) {
    if (needed == game) return;
    pushNeeds(island);
    push(needed);
    lua_pushboolean(state_, true);
    lua_rawset(state_, -3);
    lua_pop(state_, 1);
}

void Islands::addFunctions() {
    for (ScriptReference* reference : references()) {
        if (reference->state.expired() || !reference->hasCaller) continue;
        Node* caller = reference->caller.get();
        if (!caller) {
            reference->letGo();
        } else if ((reference->island = of(caller)) != game) {
            pushNeeds(reference->island);
            lua_rawgeti(state_, LUA_REGISTRYINDEX, reference->number);
            lua_rawseti(state_, -2, reference->number);
            lua_pop(state_, 1);
            // False rather than nil, which could make luaL_ref hand out the number again while the
            // function is away.
            lua_pushboolean(state_, false);
            lua_rawseti(state_, LUA_REGISTRYINDEX, reference->number);
        }
    }
}

void Islands::addValues() {
    static char key;
    const int values = known_ + 1, withFields = known_ + 2, address = known_ + 3, value = known_ + 4;
    for (lua_pushnil(state_); lua_next(state_, values); lua_settop(state_, address)) {
        auto* node = dynamic_cast<Node*>(static_cast<Object*>(lua_touserdata(state_, address)));
        const size_t island = node ? of(node) : game;
        if (island == game) continue;
        // A value accounts for one reference to its node; that of a node with a parent says
        // nothing about the root.
        if (!node->parent()) ++islands_[island].holds;
        // Whoever reaches one value of the tree thus reaches the island, and with it the functions
        // moved there.
        pushOwnTable(state_, value);
        lua_pushlightuserdata(state_, &key);
        push(island);
        lua_rawset(state_, -3);

        lua_pushvalue(state_, address);
        lua_rawget(state_, withFields);
        if (lua_isnil(state_, -1)) continue;
        pushNeeds(island);
        lua_pushvalue(state_, address);
        lua_pushvalue(state_, value);
        lua_rawset(state_, -3);
        // The value now hangs on the island instead of this table; false tells endUnreachable() to
        // look it up again.
        lua_pushvalue(state_, address);
        lua_pushboolean(state_, false);
        lua_rawset(state_, withFields);
    }
}

void Islands::addKeepers() {
    for (Node* keeper : Node::keepers()) {
        const size_t island = of(keeper);
        keeper->eachKept([&](Node* kept, bool needsKeeper) {
            const size_t other = of(kept);
            if (other != game && !kept->parent()) ++islands_[other].holds;
            // Need runs from keeper to kept, and both ways where the kept node needs its keeper,
            // so that the two islands stay or go together.
            need(island, other);
            if (needsKeeper) need(other, island);
            return false;
        });
        // Taking the full count as accounted for keeps addHolds() from seeing the game behind
        // these parts.
        for (const Ref<Node>& part : keeper->partsTakenOff())  // its widget may hold it several times
            if (!part->parent()) islands_[of(part)].holds = part->references();
        if (island != game) keepers_.push_back({keeper, island});
    }
}

// Whoever else holds a root is the game.
void Islands::addHolds() {
    // From 1, as the game has no root. Three references with two accounted for leave one that must
    // be the game's. Before the other passes are done the counts would be too low.
    for (size_t island = 1; island < islands_.size(); ++island)
        if (islands_[island].root->references() > islands_[island].holds) need(game, island);
}

void Islands::endUnreachable() {
    const int values = known_ + 1, withFields = known_ + 2, address = known_ + 3;
    for (lua_pushnil(state_); lua_next(state_, withFields); lua_settop(state_, address)) {
        if (lua_toboolean(state_, -1)) continue;
        lua_pushvalue(state_, address);
        lua_pushvalue(state_, address);
        lua_rawget(state_, values);  // nil, if nobody reached it
        lua_rawset(state_, withFields);
    }
    for (size_t island = 1; island < islands_.size(); ++island) {
        push(island);
        islands_[island].isReachable = !lua_isnil(state_, -1);
        lua_pop(state_, 1);
    }
    for (ScriptReference* reference : references()) {
        const size_t island = std::exchange(reference->island, game);
        if (island == game) continue;
        if (!islands_[island].isReachable) {
            reference->letGo();
            continue;
        }
        pushNeeds(island);
        lua_rawgeti(state_, -1, reference->number);
        lua_rawseti(state_, LUA_REGISTRYINDEX, reference->number);
        lua_pop(state_, 1);
    }
    // The values of its nodes go on naming an island, which from now on needs nothing.
    for (size_t island = 1; island < islands_.size(); ++island) {
        if (!islands_[island].isReachable) continue;
        push(island);
        // A userdata must have some table as its environment. The registry lives anyway, and the
        // old table loses its hold on the functions, which are back in the registry by now.
        lua_pushvalue(state_, LUA_REGISTRYINDEX);
        lua_setfenv(state_, -2);
        lua_pop(state_, 1);
    }
    // Nodes that keep each other.
    for (const Keeper& keeper : keepers_)
        if (const Ref<Node> node = islands_[keeper.island].isReachable ? nullptr : keeper.node.get())
            node->eachKept([](Node*, bool) { return true; });
}

}  // namespace

ScriptReference::ScriptReference(const std::shared_ptr<lua_State>& state, int number)
    : state(state), number(number) {
    references().insert(this);
}

ScriptReference::~ScriptReference() {
    references().erase(this);
    letGo();
}

// Resetting state makes a second call do nothing; the destructor would otherwise free a number
// that may by then belong to another function.
void ScriptReference::letGo() {
    if (const auto alive = state.lock()) luaL_unref(alive.get(), LUA_REGISTRYINDEX, number);
    state.reset();
}

void collectIslands(lua_State* state) {
    const WholeMemory whole(state);  // an error on the way would lose functions
    // Until addHolds() is done, moved functions hang on islands that may have nothing but the weak
    // table to name them, and a collector step in between would take them.
    lua_gc(state, LUA_GCSTOP, 0);
    Islands islands(state);
    islands.addFunctions();
    islands.addValues();
    islands.addKeepers();
    islands.addHolds();
    collectScriptGarbage(state);
    islands.endUnreachable();
}

}  // namespace engine
