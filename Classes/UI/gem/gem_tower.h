#pragma once
// The seams where gems are hunted, the richest last. A dark one can be lit by a hunt below it, and some for
// ingots. There is a second row of them, where every hunt takes ingots.

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/node.h"

class QXTouchAbleSprite;
namespace Json {
class Value;
}

// What a hunt takes. The servers know the rows by these numbers.
enum class GemHunt { forCoins, forIngots };

class GemTower : public engine::Node {
  public:
    static constexpr engine::Size size{964, 210};
    static GemTower* create(GemHunt kind, std::function<void(int level)> tapped) {
        return engine::make<GemTower>(kind, std::move(tapped));
    }
    using Node::init;
    bool init(GemHunt kind, std::function<void(int level)> tapped);

    // From level 1.
    int huntPrice(int level) const;
    // In ingots; 0: it can't be bought.
    int lightPrice(int level) const;
    std::string seamName(int level) const;

    // One number a level, 0 is dark. Before they are known only the first is lit.
    void setLights(const std::vector<int>& lights);
    engine::Node* level(int number) const;

  private:
    const Json::Value& rowOf(int level) const;

    GemHunt kind_ = GemHunt::forCoins;
    std::vector<QXTouchAbleSprite*> levels_;
    std::function<void(int)> tapped_;
};
