#pragma once
// Small functions that scripts call as if they were members of the engine's classes.

#include "engine/action/actions.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/base/scheduler.h"
#include "engine/io/http.h"
#include "engine/layout/layout.h"
#include "engine/render/nine_slice.h"
#include "engine/render/particles.h"
#include "engine/render/progress_bar.h"
#include "engine/render/sprite.h"
#include "engine/script/binding.h"
#include "engine/script/script_layer.h"
#include "engine/text/label.h"
#include "engine/text/picture_label.h"
#include "engine/ui/control_button.h"
#include "engine/ui/edit_box.h"
#include "engine/ui/menu.h"
#include "engine/ui/stepper.h"
#include "engine/ui/table_view.h"

namespace engine {

inline Vec2 makeVec2(float x, float y) { return {x, y}; }
inline Size makeSize(float width, float height) { return {width, height}; }
inline Rect makeRect(float x, float y, float width, float height) { return {x, y, width, height}; }
inline Colour makeColour(int r, int g, int b) { return {uint8_t(r), uint8_t(g), uint8_t(b)}; }
inline ColourA makeColourA(int r, int g, int b, int a) { return {makeColour(r, g, b), uint8_t(a)}; }

inline Vec2 rectOrigin(const Rect* rect) { return rect->origin; }
inline Size rectSize(const Rect* rect) { return rect->size; }

inline void setNodePosition(Node* node, float x, float y) { node->setPosition({x, y}); }
// Never to a standstill, and within what the longest repeated action can catch up with in a frame.
inline void setScriptTimeScale(Scheduler* scheduler, float scale) {
    scheduler->setTimeScale(scale > 0.1f ? std::min(scale, 100.0f) : 0.1f);
}

inline void addLoose(Node* node, Node* child, int z, int tag) {
    if (child->parent()) return node->addChild(child, z, tag);  // which tells of it
    node->addChild(child, z, tag);
    child->setLoose();
}
inline void addLoose(Node* node, Node* child, int z) { addLoose(node, child, z, child->tag()); }
inline void addLoose(Node* node, Node* child) { addLoose(node, child, child->z()); }
// A list holds its cells itself, as long as it needs them.
inline void stayWithWidget(Node* child) {
    if (!dynamic_cast<TableCell*>(child)) child->stayWithParent();
}
inline void takeOff(Node* child, bool cleanUp = true) {
    stayWithWidget(child);
    child->removeFromParent(cleanUp);
}
inline void takeChildOff(Node* node, Node* child, bool cleanUp) {
    stayWithWidget(child);
    node->removeChild(child, cleanUp);
}
inline void takeChildOff(Node* node, int tag, bool cleanUp) {
    if (Node* child = node->childByTag(tag)) takeChildOff(node, child, cleanUp);
}
inline void takeAllOff(Node* node, bool cleanUp) {
    Node* holder = node;  // a view empties its container, which may be a view as well
    while (auto* view = dynamic_cast<ScrollView*>(holder)) holder = view->container();
    for (const auto& child : holder->children()) stayWithWidget(child);
    node->removeAllChildren(cleanUp);
}
inline TimedAction* takeSelfOff() {
    return callWithNode([](Node* node) { takeOff(node); });
}

// Scripts may use an action in several places. Each runs one of its own.
template <class T>
T* freeAction(T* action) {
    return static_cast<T*>(action->copy());
}
inline Action* runFree(Node* node, Action* action) {
    return node->runAction(action->target() ? freeAction(action) : action);
}
inline Action* repeatFree(TimedAction* action) { return repeatForever(freeAction(action)); }

inline int childCount(Node* node) { return static_cast<int>(node->children().size()); }
inline Node* childAt(Node* node, int index) {
    const auto& children = node->children();
    return index >= 1 && index <= childCount(node) ? children[size_t(index) - 1].get() : nullptr;
}

// The player's passwords are none of the scripts' business.
inline bool isSecret(const Node* node) {
    const auto* field = dynamic_cast<const TextField*>(node);
    return field && field->secure();
}
inline std::string readableText(Label* label) { return isSecret(label) ? std::string() : label->text(); }
inline std::string readableTitle(ControlButton* button) {
    return isSecret(button->titleLabel()) ? std::string() : button->title();
}
inline void setLabelFont(Label* label, const std::string& font) {
    Label::Style style = label->style();
    style.font = font;
    label->setStyle(style);
}

inline EditBox* createEditBox(Size size, Node* background, const std::string& placeholder, float fontSize) {
    Label::Style style;
    style.size = fontSize;
    return EditBox::create(size, background, placeholder, style);
}
inline std::string editBoxText(EditBox* box) { return readableText(box->field()); }
inline void setEditBoxText(EditBox* box, const std::string& text) { box->field()->setText(text); }

// The screen around it goes on, or the player could not leave.
void pauseAdded(Director* director);
void resumeAdded(Director* director);
// The last one is the game.
void popSceneAbove(Director* director, lua_State* state);

TableView* createTable(Size window, const ScriptFunction& handler);

void setRequestBody(HttpRequest* request, const std::string& body);
void sendRequest(HttpRequest* request, const ScriptFunction& onAnswer);

inline void callOnCompleted(LayoutAnimations* animations, const ScriptFunction& completed) {
    completed.endWith(animations->root());
    animations->onCompleted(completed);
}

// The function is called with the section's name. It ends with the animation.
void callOnSectionEnd(Animation* animation, const ScriptFunction& handler);

}  // namespace engine
