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
constexpr Constant constants[] = {
    {"Align", "left", int(Align::left)},
    {"Align", "centre", int(Align::centre)},
    {"Align", "right", int(Align::right)},
    {"VerticalAlign", "top", int(VerticalAlign::top)},
    {"VerticalAlign", "centre", int(VerticalAlign::centre)},
    {"VerticalAlign", "bottom", int(VerticalAlign::bottom)},
    {"ResolutionPolicy", "cropToFill", int(ResolutionPolicy::cropToFill)},
    {"ResolutionPolicy", "showAll", int(ResolutionPolicy::showAll)},
};

void addConstants(lua_State* state) {
    for (const Constant& constant : constants) {
        lua_getglobal(state, constant.type);
        if (!lua_istable(state, -1)) {
            lua_pop(state, 1);
            lua_newtable(state);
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
    T* object = dynamic_cast<T*>(toObject(state, index));
    if (!object) luaL_argerror(state, index, "an object of another kind");
    return object;
}

template <TimedAction* (*join)(std::vector<TimedAction*>)>
int joinActions(lua_State* state) {
    std::vector<TimedAction*> actions;
    for (int i = 1; i <= lua_gettop(state); ++i) actions.push_back(checkObject<TimedAction>(state, i));
    pushObject(state, join(std::move(actions)), "TimedAction");
    return 1;
}

// animate(frames, seconds for each)
int animateFrames(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    const auto seconds = static_cast<float>(luaL_checknumber(state, 2));
    std::vector<Ref<SpriteFrame>> frames;
    for (size_t i = 1; i <= lua_objlen(state, 1); ++i) {
        lua_rawgeti(state, 1, static_cast<int>(i));
        frames.push_back(checkObject<SpriteFrame>(state, lua_gettop(state)));
        lua_pop(state, 1);
    }
    pushObject(state, animate(std::move(frames), seconds), "TimedAction");
    return 1;
}

constexpr luaL_Reg actionLists[] = {{"sequence", joinActions<sequence>},
                                    {"together", joinActions<together>},
                                    {"animate", animateFrames},
                                    {nullptr, nullptr}};

void addActionLists(lua_State* state) {
    lua_getglobal(state, "action");
    luaL_register(state, nullptr, actionLists);
    lua_pop(state, 1);
}

class SectionHandler : public Object, public AnimationListener {
  public:
    explicit SectionHandler(ScriptFunction handler) : handler_(std::move(handler)) {}
    void onSectionEnd(int, const std::string& section) override { handler_({section}, 0); }

  private:
    ScriptFunction handler_;
};

}  // namespace

void callOnSectionEnd(Animation* animation, const ScriptFunction& handler) {
    const auto listener = Ref<SectionHandler>::adopt(new SectionHandler(handler));
    animation->setUserObject(listener);
    animation->setListener(listener);
}

void openBindings(lua_State* state) {
    tolua_engine_open(state);
    addConstants(state);
    addActionLists(state);
    guardTypes(state);
}

}  // namespace engine
