#include "Classes/UI/lua/script_widgets.h"

#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/util/paths.h"

SuperAnimNode* SuperAnimNode::create(const std::string& file, int id, LuaEventHandler* handler) {
    auto* node = engine::make<SuperAnimNode>(file, id, handler);
    if (node) node->handler_ = handler;
    return node;
}

LuaCallFuncInterval* LuaCallFuncInterval::create(float seconds, const engine::ScriptFunction& handler) {
    auto* action = new LuaCallFuncInterval(seconds, handler);
    action->autorelease();
    return action;
}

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

void beginGetPrize() { beginGetPrizeXY(512, 484); }
void beginGetPrizeXY(float x, float y) { effects().beginGetPrize(x, y); }
void addGetPrize(const std::string& text) { effects().addGetPrize(text); }
void addGetItem(int modelId, int count) {
    if (ModelMgr::getContainerType(modelId) < CONTAINER_CHIP)
        effects().addGetPrizeItem(QXModelIcon::getName(modelId), count);
}
void endGetPrize() { effects().endGetPrize(); }

std::string splitPath(const std::string& path, std::string& name) {
    std::string folder = getPathFromFile(path, name);
    if (!folder.empty()) folder.pop_back();
    return folder;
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
