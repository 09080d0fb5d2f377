#pragma once
// Makes the nodes of one class in layout files. The game registers loaders for classes of its own.

#include <map>
#include <string>

#include "engine/layout/document.h"
#include "engine/scene/layer.h"

namespace engine {

class NodeLoader : public Object {
  public:
    using Property = layout::Property;
    using Properties = layout::Properties;

    // A missing picture gives null: a plain node takes the place.
    virtual Node* create(const Properties& properties);
    // Sets what the layout names and create() did not use.
    virtual void apply(Node* node, const Properties& properties);
};

class LayerLoader : public NodeLoader {
  public:
    Node* create(const Properties& properties) override;
    void apply(Node* node, const Properties& properties) override;
};

// Shared by the whole game; knows the engine's classes from the start.
class NodeLoaders {
  public:
    NodeLoaders();
    // Replaces an earlier loader of that name. The empty name is a name like any other.
    void add(const std::string& className, NodeLoader* loader) { loaders_[className] = loader; }
    NodeLoader* find(const std::string& className) const;

  private:
    std::map<std::string, Ref<NodeLoader>> loaders_;
};

NodeLoaders& nodeLoaders();

}  // namespace engine
