/*
 * Loads layouts with itself as the owner: the reader hands over named nodes through assignMember
 * and gets callbacks from menuHandler and controlHandler, which lead to the one selector handler.
 * Functions that a script connects to controls, animations or keys are wrapped in a
 * LuaEventHandler each, and handlers_ holds these. Menu items take their function directly.
 * releaseMembers drops nodes and handlers_, but leaves the selector handler in place.
 */
#include "Classes/UI/lua/qx_layout_file_proxy.h"

#include <algorithm>

#include "engine/input/keys.h"

using engine::ScriptFunction;

namespace {

// Lets a layout contain the screens of other scripts.
class ProxyLayerLoader : public engine::LayerLoader {
  public:
    // A proxy inside a layout is a screen of its own, with its own members and handlers.
    engine::Node* create(const Properties&) override { return QXLayoutFileProxy::create(); }
};

constexpr char proxyClass[] = "";

template <class Condition>
void removeIf(std::vector<engine::Ref<LuaEventHandler>>& handlers, Condition condition) {
    handlers.erase(std::remove_if(handlers.begin(), handlers.end(), condition), handlers.end());
}

}  // namespace

engine::Node* QXLayoutFileProxy::readLayoutFromFile(const std::string& file) {
    // The loaders are shared by all proxies, so only the first one that reads a layout has to add
    // this.
    if (!engine::nodeLoaders().find(proxyClass))
        engine::nodeLoaders().add(proxyClass, engine::Ref<ProxyLayerLoader>::adopt(new ProxyLayerLoader));
    return engine::readLayout(file, this);
}

engine::Node* QXLayoutFileProxy::getNode(const std::string& member) const {
    const auto found = members_.find(member);
    return found == members_.end() ? nullptr : found->second.get();
}

engine::Node* QXLayoutFileProxy::getNodeWithType(const std::string& member, const std::string& type) const {
    // The cast down holds because nodeToType returns either the pointer it was given, here a Node,
    // or null.
    return static_cast<engine::Node*>(nodeToType(getNode(member), type));
}

std::string QXLayoutFileProxy::getMemberName(const engine::Node* node) const {
    // Searches by value through all members. A node kept under two names gives the one that sorts
    // first.
    const auto found = std::find_if(members_.begin(), members_.end(),
                                    [node](const auto& member) { return member.second == node; });
    return found == members_.end() ? std::string() : found->first;
}

// The function ends with the node that calls it: that may be part of a row, and the page live on for long.
LuaEventHandler* QXLayoutFileProxy::addHandler(const ScriptFunction& function, engine::Node* caller) {
    // Sweeps out handlers whose function is gone before adding one, so that the list does not grow
    // with every row that comes and goes.
    removeIf(handlers_, [](const auto& handler) { return !handler->getHandler(); });
    LuaEventHandler* handler = handlers_.emplace_back(LuaEventHandler::create(function));
    // getHandler later recognises the handler by this tie as well as by the function.
    function.endWith(caller);
    return handler;
}

LuaEventHandler* QXLayoutFileProxy::getHandler(const ScriptFunction& function,
                                               const engine::Node* caller) const {
    const auto found = std::find_if(handlers_.begin(), handlers_.end(), [&](const auto& handler) {
        // The function alone would not do: several buttons may share one, and each has a handler
        // of its own.
        return handler->getHandler().endsWith(caller) && handler->getHandler() == function;
    });
    return found == handlers_.end() ? nullptr : found->get();
}

QXLayoutFileProxy* QXLayoutFileProxy::handleButtonEvent(engine::Control* button,
                                                        const ScriptFunction& function, int events) {
    // Finding the earlier handler matters for the off below, which can only disconnect the same
    // object that was connected before.
    LuaEventHandler* handler = getHandler(function, button);
    if (!handler) handler = addHandler(function, button);
    const auto wanted = events ? static_cast<engine::ControlEvent>(events) : engine::ControlEvent::upInside;
    button->off(handler, wanted);  // a page may connect its buttons anew at each refresh
    button->on(wanted, handler, &LuaEventHandler::controlAction);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::handleEditEvent(engine::Control* box, const ScriptFunction& function) {
    return handleButtonEvent(box, function, 0);
}

QXLayoutFileProxy* QXLayoutFileProxy::handleMenuEvent(engine::Object* item, const ScriptFunction& function) {
    auto* known = dynamic_cast<engine::MenuItem*>(item);
    if (!known) return this;
    function.endWith(known);
    // No entry in handlers_ is made, so removeFunction does not reach this callback.
    known->setCallback(function);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::handleAnimationComplate(engine::LayoutAnimations* animations,
                                                              const ScriptFunction& function) {
    // The animations hold the handler only weakly; the entry in handlers_ keeps it alive. The
    // function ends with the root of the animated layout.
    addHandler(function, animations->root())->handle(animations);
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::handleKeypad(const ScriptFunction& function) {
    // The proxy itself stands as the caller, and removeKeypadHandler has to look the handler up
    // with the same one.
    engine::keys().add(addHandler(function, this));
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::removeKeypadHandler(const ScriptFunction& function) {
    // Must come first: once removeFunction has run, the handler can no longer be found and may be
    // destroyed.
    engine::keys().remove(getHandler(function, this));
    return removeFunction(function);
}

QXLayoutFileProxy* QXLayoutFileProxy::handleSelector(const ScriptFunction& function) {
    // Held by selectorHandler_ and not by handlers_, so removeFunction and removeHandler leave it
    // alone.
    return setSelectorHandler(LuaEventHandler::create(function));
}

QXLayoutFileProxy* QXLayoutFileProxy::setSelectorHandler(LuaEventHandler* handler) {
    selectorHandler_ = handler;
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::removeHandler(LuaEventHandler* handler) {
    // This may drop the last reference, so the caller should not use the pointer afterwards.
    handlers_.erase(std::remove(handlers_.begin(), handlers_.end(), handler), handlers_.end());
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::removeFunction(const ScriptFunction& function) {
    // Goes by the function alone: one call drops its handlers for all callers.
    removeIf(handlers_, [&](const auto& handler) { return handler->getHandler() == function; });
    return this;
}

QXLayoutFileProxy* QXLayoutFileProxy::releaseMembers() {
    // Moved out first, so that whatever runs while the nodes leave the screen finds no members and
    // cannot disturb the loop. The local map keeps the nodes alive until the end.
    const auto members = std::move(members_);
    // A map that was moved from is valid but not promised to be empty.
    members_.clear();
    for (const auto& [name, node] : members) {
        node->stayWithParent();
        node->removeFromParent();
    }
    handlers_.clear();
    return this;
}

void QXLayoutFileProxy::eachKept(const Kept& tell) {
    Layer::eachKept(tell);
    // Where tell answers true, the reference is let go but the name stays, since erasing it would
    // break the running loop. getNode then gives null, as for an unknown name.
    for (auto& [name, node] : members_)
        if (node && tell(node, true)) node = nullptr;
    if (selectorHandler_) tell(selectorHandler_, false);
}

bool QXLayoutFileProxy::assignMember(const std::string& name, engine::Node* node) {
    // Assigning lets a later namesake win; inserting would keep the first.
    members_[name] = node;
    return true;
}

engine::MenuItem::Callback QXLayoutFileProxy::menuHandler(const std::string&) {
    // The selector handler is looked up at the press, not at loading, so a script may set or
    // change it after reading the layout. The local reference keeps it alive if its own function
    // replaces it during the call.
    return [this](engine::MenuItem* sender) {
        if (const engine::Ref<LuaEventHandler> handler = selectorHandler_) handler->action(sender);
    };
}

engine::Control::Handler QXLayoutFileProxy::controlHandler(const std::string&) {
    // Works as in menuHandler, but passes the event on as a second value.
    return [this](engine::Control* sender, engine::ControlEvent event) {
        if (const engine::Ref<LuaEventHandler> handler = selectorHandler_)
            handler->controlAction(sender, event);
    };
}
