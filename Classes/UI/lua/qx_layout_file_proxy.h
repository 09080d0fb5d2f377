#pragma once
// A screen of a script: loads layout files, keeps their named nodes, and leads what the player presses to the
// script's functions.
//   qx_layout_file_proxy.cpp (loading, events), node_properties.cpp (what scripts do to single nodes)

#include <map>
#include <string>
#include <vector>

#include "Classes/UI/lua/lua_event_handler.h"
#include "engine/layout/layout.h"

class QXLayoutFileProxy : public engine::Layer, public engine::LayoutOwner {
  public:
    static QXLayoutFileProxy* create() { return engine::make<QXLayoutFileProxy>(); }
    QXLayoutFileProxy() { beKeeper(); }

    // Null when it cannot be read.
    engine::Node* readLayoutFromFile(const std::string& file);
    // Null for an unknown name. Of namesakes the last one counts.
    engine::Node* getNode(const std::string& member) const;
    engine::Node* getNodeWithType(const std::string& member, const std::string& type) const;
    // Empty for a node without one.
    std::string getMemberName(const engine::Node* node) const;

    // Events of 0 mean a tap. The function is called with the sender and the event.
    QXLayoutFileProxy* handleButtonEvent(engine::Control* button, const engine::ScriptFunction& function,
                                         int events);
    QXLayoutFileProxy* handleEditEvent(engine::Control* box, const engine::ScriptFunction& function);
    // Does nothing with anything but a menu item.
    QXLayoutFileProxy* handleMenuEvent(engine::Object* item, const engine::ScriptFunction& function);
    QXLayoutFileProxy* handleAnimationComplate(engine::LayoutAnimations* animations,
                                               const engine::ScriptFunction& function);
    QXLayoutFileProxy* handleKeypad(const engine::ScriptFunction& function);
    QXLayoutFileProxy* removeKeypadHandler(const engine::ScriptFunction& function);
    // Hears of everything for which a layout names a handler, whatever the name.
    QXLayoutFileProxy* handleSelector(const engine::ScriptFunction& function);
    QXLayoutFileProxy* setSelectorHandler(LuaEventHandler* handler);
    LuaEventHandler* getSelectorHandler() const { return selectorHandler_; }
    QXLayoutFileProxy* removeHandler(LuaEventHandler* handler);
    QXLayoutFileProxy* removeFunction(const engine::ScriptFunction& function);
    // Takes the named nodes off the screen and forgets them and all functions.
    QXLayoutFileProxy* releaseMembers();

    // Null when the object is not of that type; types that layouts do not know leave it as it is.
    static engine::Object* nodeToType(engine::Object* object, const std::string& type);
    // In their order.
    QXLayoutFileProxy* deliverChildren(engine::Node* from, engine::Node* to);
    // Draws a label's text larger and shows it at its old size, so that it stays sharp where it is magnified.
    QXLayoutFileProxy* fixLabel(engine::Node* node, float scale, bool recursive, const std::string& font);
    // Makes the target look like the other node; nothing when one is missing. The type says what they have in
    // common.
    QXLayoutFileProxy* duplicate(engine::Node* target, engine::Node* pattern, const std::string& type);

    bool assignMember(const std::string& name, engine::Node* node) override;
    engine::MenuItem::Callback menuHandler(const std::string& name) override;
    engine::Control::Handler controlHandler(const std::string& name) override;
    void eachKept(const Kept& tell) override;

  private:
    LuaEventHandler* addHandler(const engine::ScriptFunction& function, engine::Node* caller);
    LuaEventHandler* getHandler(const engine::ScriptFunction& function, const engine::Node* caller) const;

    std::map<std::string, engine::Ref<engine::Node>> members_;
    std::vector<engine::Ref<LuaEventHandler>> handlers_;
    engine::Ref<LuaEventHandler> selectorHandler_;
};

// The first child under the point of the screen.
engine::Object* touchedNodesChild(engine::Node* node, float x, float y, const std::string& type);
