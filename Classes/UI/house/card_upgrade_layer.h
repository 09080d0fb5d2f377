#pragma once
// The feast after a general has grown: his card, someone who taught him, and what has become of him.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/card_model.h"
#include "engine/anim/animation.h"

enum class CardUpgradeLayerUsage { enhancement, rebirth, starUp, advancement };

struct CardStanding {
    std::string name;
    int level = 0, hp = 0, dmg = 0;
};
CardStanding standingOf(const CardModel& card);

// One step of a general, from the request on: by its end the cards may be others, or gone.
struct CardStep {
    CardUpgradeLayerUsage usage = CardUpgradeLayerUsage::enhancement;
    engine::Ref<CardModel> card, teacher;
    CardStanding before, after;
};

class CardUpgradeLayer : public QXBlockTouchLayer, public engine::AnimationListener {
  public:
    static CardUpgradeLayer* create(const CardStep& step) { return engine::make<CardUpgradeLayer>(step); }
    using QXBlockTouchLayer::init;
    bool init(const CardStep& step);
    void onSectionEnd(int id, const std::string& section) override;

  private:
    void addBoard(const CardStep& step);
    void confirm();

    engine::Animation* animation_ = nullptr;
    engine::Node* board_ = nullptr;
};
