/*
 * Turns what scripts pass into calls on the game's own classes and registers the values that
 * scripts read from the game. Functions that take a lua_State get a stack index for a function,
 * list or table and read it from the stack themselves; the others work on arguments that are
 * already converted. openGameClasses() runs the generated bindings first and then adds getters to
 * two of their modules. A getter asks the game anew at each read, so nothing is cached here.
 */
#include "Classes/UI/lua/script_widgets.h"

#include "Classes/UI/components/look.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/ladder/qx_arena_layer.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/config/download_tag.h"
#include "Classes/model/arena.h"
#include "Classes/net/frame.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/paths.h"

// The handler is optional. Only a node that has one becomes a keeper, and the handler is stored
// first, so that eachKept() can name it from then on.
SuperAnimNode* SuperAnimNode::create(const std::string& file, int id, LuaEventHandler* handler) {
    auto* node = engine::make<SuperAnimNode>(file, id, handler);
    if (!node || !handler) return node;
    node->handler_ = handler;
    node->beKeeper();
    return node;
}

void SuperAnimNode::eachKept(const Kept& tell) {
    Animation::eachKept(tell);
    if (handler_) tell(handler_, false);
}

LuaCallFuncInterval* LuaCallFuncInterval::create(float seconds, const engine::ScriptFunction& handler) {
    auto* action = new LuaCallFuncInterval(seconds, handler);
    action->autorelease();
    return action;
}

// The base goes first, since progress() asks target() for the node. The script gets the word
// "start" where later calls give a number, so one function can tell the two apart by type.
void LuaCallFuncInterval::start(engine::Node* target) {
    TimedAction::start(target);
    handler_({"start", target}, 0);
}

QXCard* createModelCard(int modelId, bool now) {
    switch (ModelMgr::getContainerType(modelId)) {
        case CONTAINER_CARD:
            return QXCard::createModelCard(modelId, now);
        case CONTAINER_CHIP:
            return QXCard::createChip(modelId, now);
        default:
            return nullptr;
    }
}

engine::Colour lookColour(const std::string& name) {
    for (const look::NamedColour& known : look::palette)
        if (name == known.name) return known.colour;
    return {};
}

namespace {

// What is no function is as good as none. A call that does not mention it leaves the one that there is.
template <class Touchable>
Touchable* withTouchHandler(Touchable* sprite, int touched, lua_State* state) {
    // Only an argument that is left out counts as none here. An explicit nil goes on and replaces
    // the handler that the sprite has.
    if (lua_isnone(state, touched)) return sprite;
    const engine::ScriptFunction handler(state, touched);
    handler.endWith(sprite);
    sprite->setMenuHandler(handler);
    return sprite;
}

}  // namespace

QXTouchAbleSprite* createTouchable(const std::string& picture, int, int touched, lua_State* state) {
    return withTouchHandler(QXTouchAbleSprite::createWithImgName(picture), touched, state);
}
QXTouchAbleSprite* createTouchableFrame(const std::string& frame, int, int touched, lua_State* state) {
    return withTouchHandler(QXTouchAbleSprite::createWithFrameName(frame), touched, state);
}
QXRemoteSprite* createRemote(int resId, int, int touched, lua_State* state) {
    return withTouchHandler(QXRemoteSprite::createWithResId(resId), touched, state);
}

bool showPicture(QXTouchAbleSprite* sprite, const std::string& path, int, int touched, lua_State* state) {
    withTouchHandler(sprite, touched, state)->setTexture(engine::textures().load(path));
    return true;
}
bool showFrame(QXTouchAbleSprite* sprite, const std::string& name, int, int touched, lua_State* state) {
    withTouchHandler(sprite, touched, state)->setFrame(engine::frames().find(name));
    return true;
}

void beginGetPrize() { beginGetPrizeXY(512, 484); }
void beginGetPrizeXY(float x, float y) { effects().beginGetPrize(x, y); }
void addGetPrize(const std::string& text) { effects().addGetPrize(text); }
void addGetItem(int modelId, int count) {
    if (modelId < 0 || ModelMgr::getContainerType(modelId) < CONTAINER_CHIP)
        effects().addGetPrizeItem(QXModelIcon::getName(modelId), count);
}
void endGetPrize() { effects().endGetPrize(); }

void parseItem(GoodsModel* item, int properties, lua_State* state) {
    luaL_checktype(state, properties, LUA_TTABLE);
    GoodsProperties values;
    // lua_next() takes the key from the top of the stack, so each round pops the value alone. The
    // pop stands in the loop header so that continue reaches it too.
    for (lua_pushnil(state); lua_next(state, properties); lua_pop(state, 1)) {
        // Tests the types themselves, because lua_isnumber() would also accept the text "5", and
        // lua_tonumber() on such a key changes it in place and confuses lua_next(). {[3] = 50,
        // name = 7} gives a single property, id 3 with value 50.
        if (lua_type(state, -2) != LUA_TNUMBER || lua_type(state, -1) != LUA_TNUMBER) continue;
        SinglePropInfo* property = values.Add();
        property->set_npropid(engine::ScriptValue(lua_tonumber(state, -2)).integer());
        property->set_npropvalue(engine::ScriptValue(lua_tonumber(state, -1)).integer());
    }
    item->parseData(values);
}

void fireSlot3(int event, int value, int texts, lua_State* state) {
    std::vector<std::string> list;
    for (const engine::ScriptValue& text : engine::ScriptValue::read(state, texts).list())
        list.push_back(text.text());
    QXLuaCallCpp::FireSlot3(event, value, list);
}

void resetScrollLayerDelegate(engine::ScrollView* view, int priority, bool swallow) {
    if (view) view->setTouchPriority(priority, swallow);
}

void setListShape(QXScaleScrollView* list, int cellWidth, int gap, int left, int bottom, int width,
                  int height, int focusedWidth) {
    constexpr int most = 10000;
    // Runs on pointers so that the parameters themselves change. A gap of -5 becomes 0 and one of
    // 20000 becomes 10000; below, a width of 0 becomes 1.
    for (int* distance : {&gap, &bottom}) *distance = std::clamp(*distance, 0, most);
    // The list divides by these.
    for (int* length : {&cellWidth, &left, &width, &height, &focusedWidth})
        *length = std::clamp(*length, 1, most);
    list->setShowInfo({cellWidth, gap, left, bottom, width, height, focusedWidth});
}

void addPages(QXPageLayer* pages, int list, lua_State* state) {
    // The cast gives null for an entry that is no object or no node, and such an entry is skipped
    // without an error.
    for (const engine::ScriptValue& page : engine::ScriptValue::read(state, list).list())
        if (auto* node = dynamic_cast<engine::Node*>(page.object())) pages->addPage(node);
}

PriorityMenu* createMenu(int items, int priority, lua_State* state) {
    PriorityMenu* menu = PriorityMenu::createWithPriority(priority);
    for (const engine::ScriptValue& entry : engine::ScriptValue::read(state, items).list())
        if (auto* item = dynamic_cast<engine::MenuItem*>(entry.object())) engine::addLoose(menu, item);
    return menu;
}

void setChip(QXCard* card, int chipModelId, bool) { card->setChipModel(createChipModel(chipModelId)); }

void pressExchange(QXRMBExchangeLayer* panel, const engine::Node* button, int) {
    if (button->tag() == BTN_EXCHANGE) exchangeNow(panel);
    if (button->tag() == BTN_CANCEL) panel->removeFromParent();
}

void addPointReward(GameGlobal* game, const std::string& reward) {
    game->arena().addPvpRewardPoint(readBody<Reward>(reward));
}
void addStreakReward(GameGlobal* game, const std::string& reward) {
    game->arena().addPvpRewardStreak(readBody<Reward>(reward));
}

// A speed that equals one of the four named steps exactly sets that step; any other number goes to
// setAnimSpeed() as it is.
void setNumberSpeed(UINumber* number, float speed) {
    for (const NumberSpeed step : {ANIMSPEED_1, ANIMSPEED_10, ANIMSPEED_100, ANIMSPEED_1000})
        if (speed == static_cast<float>(step)) return number->setAnimStep(step);
    number->setAnimSpeed(speed);
}

QXScene* createArena() {
    QXScene* scene = QXScene::create();
    scene->addChild(QXArenaLayer::create());
    return scene;
}

namespace {

// By owner, counted from 0.
int pushPlayers(lua_State* state) {
    lua_newtable(state);
    for (const OWNER owner : {OWNER_ENEMY, OWNER_PLAYER, OWNER_ALLY}) {
        engine::pushObject(state, &GameGlobal::instance()->players[owner], "QXPlayer");
        lua_rawseti(state, -2, owner);
    }
    return 1;
}

// What scripts only pass on, or look through.
engine::ScriptValue effectManager() { return engine::ScriptValue(&effects()); }
engine::ScriptValue levelConfig() {
    void* const level = global().g_levelConfig.get();
    return level ? engine::ScriptValue(level) : engine::ScriptValue();
}
// One template serves both request lists; the pointer to member picks which. The list is built
// anew on each read, so a script that changes it leaves the game's requests alone.
template <auto requests>
engine::ScriptValue addresses() {
    engine::ScriptValue::List list;
    for (const auto& download : global().*requests) list.emplace_back(download->url);
    return list;
}
// The bytes of the running battle's ActorPassInstanceReq.
engine::ScriptValue battleRecord() {
    const GameLayer* layer = global().gLayer;
    return layer ? engine::ScriptValue(writeBody(layer->battle().record())) : engine::ScriptValue();
}

// Makes a getter that Lua can call out of a function that returns a value; 1 is the count of
// results left on the stack.
template <engine::ScriptValue (*value)()>
int push(lua_State* state) {
    value().push(state);
    return 1;
}

// Gives the folder without its slash and the file's name without its ending; a second text makes no
// difference.
int splitPath(lua_State* state) {
    // Index 1 is the table that a method call with a colon passes first; the path is at 2, and a
    // missing one counts as empty text.
    luaL_checktype(state, 1, LUA_TTABLE);
    std::string name, folder = getPathFromFile(luaL_optstring(state, 2, ""), name);
    // pop_back() on an empty string is undefined, so a path without a folder skips it; "ui/mail/"
    // becomes "ui/mail".
    if (!folder.empty()) folder.pop_back();
    lua_pushlstring(state, folder.data(), folder.size());
    lua_pushlstring(state, name.data(), name.size());
    return 2;
}

}  // namespace

int tolua_Luaqxuit_open(lua_State* state);

int openGameClasses(lua_State* state) {
    // The generated bindings come first, because the modules opened below are looked up by name
    // and have to exist. Each tolua_beginmodule() pushes a table that its tolua_endmodule() pops,
    // so they must stay in pairs.
    tolua_Luaqxuit_open(state);
    tolua_beginmodule(state, nullptr);
    tolua_beginmodule(state, "GameGlobal");
    tolua_variable(state, "players", pushPlayers, nullptr);
    tolua_variable(state, "gEffectMgr", push<effectManager>, nullptr);
    tolua_variable(state, "g_levelConfig", push<levelConfig>, nullptr);
    tolua_variable(state, "g_loadRequests", push<addresses<&GameGlobal::g_loadRequests>>, nullptr);
    tolua_variable(state, "g_reloadRequests", push<addresses<&GameGlobal::g_reloadRequests>>, nullptr);
    tolua_variable(state, "m_pPassInstance", push<battleRecord>, nullptr);
    tolua_endmodule(state);
    tolua_beginmodule(state, "QXLuaCallCpp");
    tolua_function(state, "l2cGetPathFromFileRef", splitPath);
    tolua_endmodule(state);
    tolua_endmodule(state);
    return 0;
}
