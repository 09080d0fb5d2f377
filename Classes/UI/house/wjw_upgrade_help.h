#pragma once
// How far a general can still come: every rebirth ahead of him, and what he would be with one more star. A
// tap closes it, but a great general shows his strike when he is tapped himself.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/card_model.h"
#include "engine/anim/animation.h"

class WjwUpgradeHelp : public QXBlockTouchLayer, public engine::AnimationListener {
  public:
    static void open(engine::Node* screen, const CardModel* card);
    static WjwUpgradeHelp* create(const CardModel& card) { return engine::make<WjwUpgradeHelp>(card); }
    using QXBlockTouchLayer::init;
    bool init(const CardModel& card);
    void touchEnded(engine::Touch* touch) override;
    void onSectionEnd(int figure, const std::string& section) override;

  private:
    void draw();
    void addCard(CardModel* card, float x);
    void addFigure(size_t figure, const CardModel& card, float x);

    engine::Ref<CardModel> card_, later_;
    engine::Animation* figures_[2] = {};  // as he is, and with his star
};
