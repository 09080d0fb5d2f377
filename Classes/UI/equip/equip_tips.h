#pragma once
// What there is to know about one piece of equipment, and what can be done with it. A touch beside the
// buttons closes it.

#include <functional>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"

class EquipModel;

class EquipTips : public QXBlockTouchLayer {
  public:
    struct Choice {
        const char* picture;
        std::function<void()> chosen;
    };
    // Beside the point, within the window. Compares the piece with another one, if there is one.
    static EquipTips* create(const EquipModel& piece, const EquipModel* comparedWith, engine::Vec2 at,
                             const std::vector<Choice>& choices) {
        return engine::make<EquipTips>(piece, comparedWith, at, choices);
    }
    using QXBlockTouchLayer::init;
    bool init(const EquipModel& piece, const EquipModel* comparedWith, engine::Vec2 at,
              const std::vector<Choice>& choices);
};
