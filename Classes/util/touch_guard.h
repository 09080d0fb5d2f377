#pragma once
// Whoever watches over what the player touches, as a tutorial does. Without a guard everything may be
// touched.
//   if (TouchGuard::instance().offerTap(touch)) open();

namespace engine {
class Node;
class Touch;
}  // namespace engine

class TouchGuard {
  public:
    static TouchGuard& instance();
    // Null: none again.
    static void set(TouchGuard* guard);

    virtual ~TouchGuard() = default;
    // A tap on something that can be tapped. False: it must do nothing.
    virtual bool offerTap(engine::Touch*) { return true; }
    // The player is to drag something out of a list, which must not slip from under his finger.
    virtual bool holdsLists() const { return false; }
    // What lies over the scene that has appeared; null: nothing does.
    virtual engine::Node* createOverlay() { return nullptr; }
    virtual void removeOverlay() {}
};
