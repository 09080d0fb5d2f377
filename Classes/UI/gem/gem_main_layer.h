#pragma once
// The gem house: the whole bag of gems, which can be merged, and the seams below it, where coins find new
// ones. Whoever may hunts on by himself until the bag is full or the coins are gone. Nothing leads to the
// seams that take ingots yet: `open GemScene 1`.

#include <optional>

#include "Classes/UI/components/carried_icon.h"
#include "Classes/UI/gem/gem_bag.h"
#include "Classes/UI/gem/gem_rules.h"
#include "Classes/UI/gem/gem_tower.h"
#include "engine/scene/layer.h"

class ObjectPropUpdate;
class QXButton;
class SaleGoodsAck;
class StoneDevourAck;
class StoneFindAck;
class StoneFindDataAck;

class GemMainLayer : public engine::Layer, public QXUIEventDelegate {
  public:
    static GemMainLayer* create(GemHunt kind = GemHunt::forCoins) { return engine::make<GemMainLayer>(kind); }
    using Layer::init;
    bool init(GemHunt kind);

    GemBag* bag() const { return bag_; }
    const std::vector<int>& lights() const { return lights_; }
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
    void askToHunt(int level);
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

    GemHunt kind_ = GemHunt::forCoins;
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
