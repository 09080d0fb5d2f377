#pragma once
// The player himself, beside the lists of others: who he is, how strong, and how many friends he has.

#include "engine/scene/node.h"

class ObjectPropUpdate;
class RoleHead;

namespace engine {
class Label;
}

class PlayerSummary : public engine::Node {
  public:
    static constexpr engine::Size size{312, 410};
    static PlayerSummary* create() { return engine::make<PlayerSummary>(); }
    bool init() override;
    void refresh();

  private:
    void changed(const ObjectPropUpdate&) { refresh(); }
    RoleHead* head_ = nullptr;
    engine::Label *name_ = nullptr, *friends_ = nullptr;
    engine::Label* values_[3] = {};
};
