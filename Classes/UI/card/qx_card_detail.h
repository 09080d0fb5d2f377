#pragma once
// The page of one general: his card, what he wears, what his strength is made of, and he himself, who strikes
// when he is tapped.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "engine/anim/animation.h"

class CardModel;
class QXCardGroupSkillDes;
class QXCardGroupSkillNode;

class QXCardDetail : public QXBlockTouchLayer, public engine::AnimationListener {
  public:
    // Null without a model. The player may never have had such a general.
    static QXCardDetail* create(CardModel* card, bool obtained = true);
    using QXBlockTouchLayer::init;
    bool init(CardModel* card, bool obtained);

    void touchEnded(engine::Touch*) override {}
    bool touchBegan(engine::Touch* touch) override;
    void onSectionEnd(int id, const std::string& section) override;

  private:
    void addCard(CardModel* card, bool obtained);
    void addEquipment();
    void addSheet();
    void addButtons(bool obtained);
    void addFigure();
    void strike();
    void close();
    // Null: he reads no more.
    void describe(const QXCardGroupSkillNode* bond);

    engine::Ref<CardModel> card_;  // as it was when the page opened
    engine::Animation* figure_ = nullptr;
    QXCardGroupSkillDes* description_ = nullptr;
};
