#pragma once
// The seams where gems are hunted, the richest last. A dark one can be lit by a hunt below it, and some for
// ingots.

#include <functional>
#include <vector>

#include "engine/scene/node.h"

class QXTouchAbleSprite;

class GemTower : public engine::Node {
  public:
    static constexpr engine::Size size{964, 210};
    static GemTower* create(std::function<void(int level)> tapped) {
        return engine::make<GemTower>(std::move(tapped));
    }
    using Node::init;
    bool init(std::function<void(int level)> tapped);

    // One number a level, 0 is dark. Before they are known only the first is lit.
    void setLights(const std::vector<int>& lights);
    engine::Node* level(int number) const;

  private:
    std::vector<QXTouchAbleSprite*> levels_;
    std::function<void(int)> tapped_;
};

// From level 1, in coins.
int huntPrice(int level);
// In ingots; 0: it can't be bought.
int lightPrice(int level);
