#pragma once
// What one battle of a sweep has brought: a title, and below it an icon for each thing.

#include "engine/scene/node.h"

class AutoPassInstanceAck;

class FightResultEntity : public engine::Node {
  public:
    // Its position is its upper left corner. As high as its content size.
    static FightResultEntity* create(const std::string& title, const AutoPassInstanceAck& answer) {
        return engine::make<FightResultEntity>(title, answer);
    }
    using Node::init;
    bool init(const std::string& title, const AutoPassInstanceAck& answer);

  private:
    void addIcon(engine::Node* icon);

    int icons_ = 0;
};
