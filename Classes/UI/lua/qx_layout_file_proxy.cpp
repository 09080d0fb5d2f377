#include "Classes/UI/lua/qx_layout_file_proxy.h"

#include <algorithm>

#include "engine/input/keys.h"
#include "engine/script/script_engine.h"

using engine::ScriptFunction;

namespace {

// Lets a layout contain the screens of other scripts.
class ProxyLayerLoader : public engine::LayerLoader {
  public:
    engine::Node* create(const Properties&) override { return QXLayoutFileProxy::create(); }
};

constexpr char proxyClass[] = "";

}  // namespace

engine::Node* QXLayoutFileProxy::readLayoutFromFile(const std::string& file) {
    if (!engine::nodeLoaders().find(proxyClass))
        engine::nodeLoaders().add(proxyClass, engine::Ref<ProxyLayerLoader>::adopt(new ProxyLayerLoader));
    return engine::readLayout(file, this);
}

engine::Node* QXLayoutFileProxy::getNode(const std::string& member) const {
    const auto found = members_.find(member);
    return found == members_.end() ? nullptr : found->second.get();
}

engine::Node* QXLayoutFileProxy::getNodeWithType(const std::string& member, const std::string& type) const {
    return static_cast<engine::Node*>(nodeToType(getNode(member), type));
}

std::string QXLayoutFileProxy::getMemberName(const engine::Node* node) const {
    const auto found = std::find_if(members_.begin(), members_.end(),
                                    [node](const auto& member) { return member.second == node; });
    return found == members_.end() ? std::string() : found->first;
}

LuaEventHandler* QXLayoutFileProxy::addHandler(const ScriptFunction& function) {
    return handlers_.emplace_back(LuaEventHandler::create(function));
}

LuaEventHandler* QXLayoutFileProxy::getHandler(const ScriptFunction& function) const {
    const auto found = std::find_if(handlers_.begin(), handlers_.end(),
                                    [&](const auto& handler) { return handler->getHandler() == function; });
    return found == handlers_.end() ? nullptr : found->get();
}

QXLayoutFileProxy* QXLayoutFileProxy::handleButtonEvent(engine::Control* button,
                                                        const ScriptFunction& function, int events) {
    LuaEventHandler* handler = getHandler(function);
    if (!handler) handler = addHandler(function);
    const auto wanted = events ? static_cast<engine::ControlEvent>(events) : engine::ControlEvent::upInside;
    button->off(handler, wanted);  // a page may connect its buttons anew at each refresh
    button->on(wanted, handler, &LuaEventHandler::controlAction);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::handleEditEvent(engine::Control* box, const ScriptFunction& function) {
    return handleButtonEvent(box, function, 0);
}

QXLayoutFileProxy* QXLayoutFileProxy::handleMenuEvent(engine::Object* item, const ScriptFunction& function) {
    if (auto* known = dynamic_cast<engine::MenuItem*>(item)) known->setCallback(function);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::handleAnimationComplate(engine::LayoutAnimations* animations,
                                                              const ScriptFunction& function) {
    addHandler(function)->handle(animations);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::handleKeypad(const ScriptFunction& function) {
    engine::keys().add(addHandler(function));
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::removeKeypadHandler(const ScriptFunction& function) {
    engine::keys().remove(getHandler(function));
    return removeFunction(function);
}

QXLayoutFileProxy* QXLayoutFileProxy::handleSelector(const ScriptFunction& function) {
    return setSelectorHandler(LuaEventHandler::create(function));
}

QXLayoutFileProxy* QXLayoutFileProxy::setSelectorHandler(LuaEventHandler* handler) {
    selectorHandler_ = handler;
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::removeHandler(LuaEventHandler* handler) {
    handlers_.erase(std::remove(handlers_.begin(), handlers_.end(), handler), handlers_.end());
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::removeFunction(const ScriptFunction& function) {
    return removeHandler(getHandler(function));
}

QXLayoutFileProxy* QXLayoutFileProxy::releaseMembers() {
    const auto members = std::move(members_);
    members_.clear();
    for (const auto& [name, node] : members) {
        node->stayWithParent();
        node->removeFromParent();
    }
    handlers_.clear();
    return this;
}

void QXLayoutFileProxy::cleanUp() {
    Layer::cleanUp();
    engine::scripts().unlessPutBack(this, [this] {
        members_.clear();
        handlers_.clear();
        selectorHandler_ = nullptr;
    });
}

bool QXLayoutFileProxy::assignMember(const std::string& name, engine::Node* node) {
    members_[name] = node;
    return true;
}

engine::MenuItem::Callback QXLayoutFileProxy::menuHandler(const std::string&) {
    return [this](engine::MenuItem* sender) {
        if (const engine::Ref<LuaEventHandler> handler = selectorHandler_) handler->action(sender);
    };
}

engine::Control::Handler QXLayoutFileProxy::controlHandler(const std::string&) {
    return [this](engine::Control* sender, engine::ControlEvent event) {
        if (const engine::Ref<LuaEventHandler> handler = selectorHandler_)
            handler->controlAction(sender, event);
    };
}
