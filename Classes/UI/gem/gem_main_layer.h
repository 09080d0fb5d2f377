#pragma once
// The gem house: the whole bag of gems, which can be merged, and the seams below it, where coins find new
// ones. Whoever may hunts on by himself until the bag is full or the coins are gone.

#include <optional>

#include "Classes/UI/components/carried_icon.h"
#include "Classes/UI/gem/gem_bag.h"
#include "Classes/UI/gem/gem_rules.h"
#include "engine/scene/layer.h"

class GemTower;
class ObjectPropUpdate;
class QXButton;
class SaleGoodsAck;
class StoneDevourAck;
class StoneFindAck;
class StoneFindDataAck;

class GemMainLayer : public engine::Layer, public QXUIEventDelegate {
  public:
    static GemMainLayer* create() { return engine::make<GemMainLayer>(); }
    bool init() override;

    GemBag* bag() const { return bag_; }
    const std::vector<int>& lights() const { return lights_; }
    bool isClimbing() const { return climbing_; }
    void towerCallback(int level);
    // Begins or ends hunting on.
    void toggleClimb();
    void oneKeySell();

    void onEnter() override;
    void onLeave() override;
    void nodeTouchMoved(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchEnded(engine::Node* icon, engine::Touch* touch) override;
    void nodeTouchCancel(engine::Touch* touch) override { carried_.letGo(touch); }

  private:
    void addBalances();
    void showBalances();
    void refresh();
    void askForLights();
    void askToLight(int level);
    // False, with a word to the player, when coins or room are missing.
    bool hunt(int level);
    bool sendHunt(int level, bool lights);
    void climb();
    void stopClimb();

    void lightsCame(const StoneFindDataAck& answer);
    void hunted(const StoneFindAck& answer);
    void merged(const StoneDevourAck& answer);
    void sold(const SaleGoodsAck& answer);
    void playerChanged(const ObjectPropUpdate&);

    GemBag* bag_ = nullptr;
    GemTower* tower_ = nullptr;
    QXButton* climb_ = nullptr;
    engine::Label *coins_ = nullptr, *ingots_ = nullptr;
    CarriedIcon carried_{this};
    std::optional<MergeEffect> effect_;  // until the answer
    std::vector<int> lights_;
    int huntedLevel_ = 1, saleTotal_ = 0;
    bool climbing_ = false;
};
