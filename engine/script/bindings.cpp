/*
 * Opens the engine to Lua scripts and supplies the functions that need more than a plain binding.
 * openBindings() registers the classes first, then adds enumeration values and the functions that
 * build composed actions to the global tables. Actions given by scripts are copied before they are
 * built into others, so one may be used many times. Script functions that answer a table view or
 * an animation are wrapped in small objects, which the node keeps as its user object.
 */
#include "engine/script/bindings.h"

#include "engine/script/bindings/engine.h"
#include "engine/script/script_objects.h"

int tolua_engine_open(lua_State* state);

namespace engine {
namespace {

struct Constant {
    const char* type;
    const char* name;
    int value;
};
// Scripts read these as fields, such as Align.left, and hand the plain number back. Rows with the
// same type share one table.
constexpr Constant constants[] = {
    {"Align", "left", int(Align::left)},
    {"Align", "centre", int(Align::centre)},
    {"Align", "right", int(Align::right)},
    {"VerticalAlign", "top", int(VerticalAlign::top)},
    {"VerticalAlign", "centre", int(VerticalAlign::centre)},
    {"VerticalAlign", "bottom", int(VerticalAlign::bottom)},
    {"ControlState", "normal", int(ControlState::normal)},
    {"ControlState", "highlighted", int(ControlState::highlighted)},
    {"ControlState", "disabled", int(ControlState::disabled)},
    {"ControlState", "selected", int(ControlState::selected)},
    {"ControlEvent", "touchDown", int(ControlEvent::touchDown)},
    {"ControlEvent", "dragInside", int(ControlEvent::dragInside)},
    {"ControlEvent", "dragOutside", int(ControlEvent::dragOutside)},
    {"ControlEvent", "dragEnter", int(ControlEvent::dragEnter)},
    {"ControlEvent", "dragExit", int(ControlEvent::dragExit)},
    {"ControlEvent", "upInside", int(ControlEvent::upInside)},
    {"ControlEvent", "upOutside", int(ControlEvent::upOutside)},
    {"ControlEvent", "cancel", int(ControlEvent::cancel)},
    {"ControlEvent", "valueChanged", int(ControlEvent::valueChanged)},
    {"ScrollDirection", "horizontal", int(ScrollDirection::horizontal)},
    {"ScrollDirection", "vertical", int(ScrollDirection::vertical)},
    {"ScrollDirection", "both", int(ScrollDirection::both)},
    {"FillOrder", "topDown", int(FillOrder::topDown)},
    {"FillOrder", "bottomUp", int(FillOrder::bottomUp)},
    {"ProgressKind", "bar", int(ProgressKind::bar)},
    {"ProgressKind", "radial", int(ProgressKind::radial)},
    {"ResolutionPolicy", "cropToFill", int(ResolutionPolicy::cropToFill)},
    {"ResolutionPolicy", "showAll", int(ResolutionPolicy::showAll)},
};

// A table that is already there gets the new fields beside its own; otherwise the first row of a
// type creates it. Each round leaves the Lua stack as it found it.
void addConstants(lua_State* state) {
    for (const Constant& constant : constants) {
        lua_getglobal(state, constant.type);
        if (!lua_istable(state, -1)) {
            lua_pop(state, 1);
            lua_newtable(state);
            // lua_setglobal() pops what it stores, so a second reference stays behind for the
            // field below.
            lua_pushvalue(state, -1);
            lua_setglobal(state, constant.type);
        }
        lua_pushinteger(state, constant.value);
        lua_setfield(state, -2, constant.name);
        lua_pop(state, 1);
    }
}

template <class T>
T* checkObject(lua_State* state, int index) {
    // A null from toObject() fails the cast like an object of the wrong class. luaL_argerror()
    // does not return, so callers get no null.
    T* object = dynamic_cast<T*>(toObject(state, index));
    if (!object) luaL_argerror(state, index, "an object of another kind");
    return object;
}

// An action that contains itself twice, and so on for forty levels, would never get through a frame.
int giveComposed(lua_State* state, TimedAction* action) {
    // Checked before the script gets the action, so one that is too large can't become part of a
    // still larger one.
    if (action->size() > 1000) return luaL_error(state, "too many actions in one");
    pushObject(state, action, "TimedAction");
    return 1;
}

template <TimedAction* (*join)(std::vector<TimedAction*>)>
int joinActions(lua_State* state) {
    // Every argument is copied, even one given twice: sequence(a, b, a) joins three separate
    // actions. The joining function is a template argument because Lua takes plain functions
    // without extra data.
    std::vector<TimedAction*> actions;
    for (int i = 1; i <= lua_gettop(state); ++i)
        actions.push_back(freeAction(checkObject<TimedAction>(state, i)));
    return giveComposed(state, join(std::move(actions)));
}

// easeIn(action, rate), easeOut(action, rate)
template <TimedAction* (*ease)(TimedAction*, float)>
int easeAction(lua_State* state) {
    auto* action = checkObject<TimedAction>(state, 1);
    return giveComposed(state, ease(freeAction(action), static_cast<float>(luaL_checknumber(state, 2))));
}

// animate(frames, seconds for each)
int animateFrames(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    const auto seconds = static_cast<float>(luaL_checknumber(state, 2));
    std::vector<Ref<SpriteFrame>> frames;
    // Lua lists count from 1. Each frame is pushed on top, checked there and popped again, so the
    // stack doesn't grow with the list. After two arguments the element lies at index 3, which is
    // the number that an error about a wrong element names.
    for (size_t i = 1; i <= lua_objlen(state, 1); ++i) {
        lua_rawgeti(state, 1, static_cast<int>(i));
        frames.push_back(checkObject<SpriteFrame>(state, lua_gettop(state)));
        lua_pop(state, 1);
    }
    pushObject(state, animate(std::move(frames), seconds), "TimedAction");
    return 1;
}

// times(action, count)
int repeatAction(lua_State* state) {
    auto* action = checkObject<TimedAction>(state, 1);
    const int times = luaL_checkint(state, 2);
    // All rounds of an instant one would run in a single frame.
    luaL_argcheck(state, action->duration() >= 0.001f, 1, "takes no time");
    return giveComposed(state, repeat(freeAction(action), times));
}

// The empty pair at the end tells luaL_register() where to stop.
constexpr luaL_Reg actionLists[] = {{"sequence", joinActions<sequence>},
                                    {"together", joinActions<together>},
                                    {"animate", animateFrames},
                                    {"times", repeatAction},
                                    {"easeIn", easeAction<easeIn>},
                                    {"easeOut", easeAction<easeOut>},
                                    {nullptr, nullptr}};

void addActionLists(lua_State* state) {
    lua_getglobal(state, "action");
    // Without a name, luaL_register() fills the table on top of the stack. The global `action`
    // must therefore exist already, which is why tolua_engine_open() runs first.
    luaL_register(state, nullptr, actionLists);
    lua_pop(state, 1);
}

// What a table view asks and tells goes to one function; see ui.pkg.
class TableHandler : public Object, public TableSource, public TableDelegate {
  public:
    explicit TableHandler(ScriptFunction handler) : handler_(std::move(handler)) {}

    // The table asks for the size of each at once.
    size_t cellCount(TableView*) override {
        // Clamped before the cast, as a negative count would become a huge size_t: -3 gives 0, and
        // 20000 gives 10000.
        return size_t(std::clamp(handler_({"count"})->integer(), 0, 10000));
    }
    Size cellSize(TableView*, size_t index) override {
        // Scripts count cells from 1, so index 0 is asked for as 1. Two results are wanted, width
        // and then height.
        const ScriptResult size = handler_({"size", index + 1}, 2);
        return {static_cast<float>(size[0].number()), static_cast<float>(size[1].number())};
    }
    TableCell* cellAt(TableView* table, size_t index) override {
        // The script is offered a used cell to fill, or nothing when there is none. If it returns
        // something other than a cell, the spare is used, and failing that a new empty one.
        TableCell* spare = table->reusableCell();
        auto* cell = dynamic_cast<TableCell*>(handler_({"cell", index + 1, spare})->object());
        return cell ? cell : spare ? spare : TableCell::create();
    }
    void cellTouched(TableView*, TableCell* cell) override {
        handler_({"touched", cell->index() + 1, cell}, 0);
    }

  private:
    ScriptFunction handler_;
};

// Once a loose node is met, everything below it counts as added too. With scene, layer, loose
// popup and its button, the action reaches the popup and the button but not the scene or the
// layer.
void forAdded(Node* node, bool isAdded, void (Node::*action)()) {
    if (isAdded) (node->*action)();
    for (const Ref<Node>& child : node->children()) forAdded(child, isAdded || child->loose(), action);
}

class SectionHandler : public Object, public AnimationListener {
  public:
    explicit SectionHandler(ScriptFunction handler) : handler_(std::move(handler)) {}
    // Only the section's name is passed on, and no result is expected.
    void onSectionEnd(int, const std::string& section) override { handler_({section}, 0); }

  private:
    ScriptFunction handler_;
};

}  // namespace

void callOnSectionEnd(Animation* animation, const ScriptFunction& handler) {
    const auto listener = Ref<SectionHandler>::adopt(new SectionHandler(handler));
    // The user object holds the listener once the local reference is gone. A second call puts a
    // new listener in place of the first.
    animation->setUserObject(listener);
    animation->setListener(listener);
}

// One object is both source and delegate, and the table holds it as its user object. reload()
// comes last, when all of these are set.
TableView* createTable(Size window, const ScriptFunction& handler) {
    const auto source = Ref<TableHandler>::adopt(new TableHandler(handler));
    TableView* table = TableView::create(source, window);
    handler.endWith(table);
    table->setDelegate(source);
    table->setUserObject(source);
    table->reload();
    return table;
}

void pauseAdded(Director* director) {
    if (Scene* scene = director->runningScene()) forAdded(scene, false, &Node::pause);
}
// Walks the tree anew, so it also reaches nodes added since pauseAdded(), and no longer those
// taken off.
void resumeAdded(Director* director) {
    if (Scene* scene = director->runningScene()) forAdded(scene, false, &Node::resume);
}

void popSceneAbove(Director* director, lua_State* state) {
    // luaL_error() does not return, so the pop happens only with two scenes or more and leaves at
    // least one.
    if (director->sceneCount() < 2) luaL_error(state, "no scene below this one");
    director->popScene();
}

// Giving a body also makes the request a post, even when the body is empty.
void setRequestBody(HttpRequest* request, const std::string& body) {
    request->method = HttpRequest::Method::post;
    request->body = body;
}

void sendRequest(HttpRequest* request, const ScriptFunction& onAnswer) {
    // Captures a copy of the function, because the argument lasts only for the script's call while
    // the answer may come later. The body is copied by its length, so zero bytes reach the script.
    request->onAnswer = [onAnswer](const HttpResponse& response) {
        onAnswer(
            {response.succeeded, response.status, std::string(response.body.begin(), response.body.end())},
            0);
    };
    scriptHttp().send(request);
}

// Has the form of a Lua C function, with 0 for no results. The order matters, since the later
// steps add to tables that the first one makes.
int openBindings(lua_State* state) {
    tolua_engine_open(state);
    addConstants(state);
    addActionLists(state);
    return 0;
}

}  // namespace engine
