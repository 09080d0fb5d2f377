#pragma once
// Builds the nodes of a layout file and hands its named parts to the screen that owns them.

#include "engine/layout/animations.h"
#include "engine/layout/node_loader.h"
#include "engine/ui/control.h"
#include "engine/ui/menu.h"

namespace engine {

// Is given the members and asked for the handlers that the layout names. Handlers end with the owner.
class LayoutOwner {
  public:
    virtual ~LayoutOwner() = default;
    // True: taken. The node already has its children.
    virtual bool assignMember(const std::string& /*name*/, Node*) { return false; }
    virtual MenuItem::Callback menuHandler(const std::string& /*name*/) { return {}; }
    virtual Control::Handler controlHandler(const std::string& /*name*/) { return {}; }
    virtual void nodeLoaded(Node*) {}
    // Who owns a layout within this one. Whoever makes a new owner also keeps it.
    virtual LayoutOwner* ownerOfSubLayout() { return this; }
};

// Null, with a log line that tells file and reason, when the layout cannot be read. The root's user object
// is its LayoutAnimations.
Node* readLayout(const std::string& file, LayoutOwner* owner = nullptr);

// The animations of a root that readLayout() gave; null for other nodes.
LayoutAnimations* layoutAnimations(const Node* root);

}  // namespace engine
