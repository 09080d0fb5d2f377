#pragma once
// The sheet on a general's page: what his strength is made of, what his rebirths teach his soldiers, with
// whom he fights better, and his story.

#include <functional>

#include "Classes/model/card_group_skill.h"
#include "engine/scene/layer.h"

class CardModel;
class QXCardGroupSkillNode;

class QXCardDetailInfoLayer : public engine::Layer {
  public:
    // Called with the bond that a finger rests on, and with null when it lets go.
    using Touched = std::function<void(const QXCardGroupSkillNode*)>;

    static QXCardDetailInfoLayer* create(CardModel* card, Touched touched) {
        return engine::make<QXCardDetailInfoLayer>(card, std::move(touched));
    }
    using Layer::init;
    bool init(CardModel* card, Touched touched);

    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch*) override { touched_(nullptr); }
    void touchCancelled(engine::Touch*) override { touched_(nullptr); }

  private:
    void addHeader(const char* name);
    void addLine();
    void addStrength(const CardModel& card);
    void addValue(const char* name, int value, int ofEquipment, int ofGems);
    void addRebirths(const CardModel& card);
    void addBonds(const CardModel& card);
    void addStory(const CardModel& card);
    // Returns how high the text is.
    float write(const std::string& text, float x, float width, engine::Colour colour = {0, 0, 0});

    Touched touched_;
    engine::Node* rows_ = nullptr;
    float bottom_ = 0;  // of what has been placed, downwards from 0
    std::vector<QXCardGroupSkillNode*> bonds_;
};
