#pragma once
// What every page about a player shows: who he is, the generals of his line-up, and the bonds between them. A
// bond explains itself while a finger lies on it.

#include <vector>

#include "Classes/model/card_group_skill.h"
#include "engine/scene/layer.h"

class ArenaTitleModel;
class QXCard;
class QXCardGroupSkillDes;
class QXCardGroupSkillNode;

namespace engine {
class Label;
class Sprite;
}  // namespace engine

class PlayerSheet : public engine::Layer {
  public:
    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch*) override;
    void touchCancelled(engine::Touch* touch) override { touchEnded(touch); }

  protected:
    void addFrame(int priority);
    void addHead(int headId, const std::string& name);
    // Below the last one; gives the value.
    engine::Label* addRow(const char* caption, const std::string& value);
    void skipRow();
    // Null: none.
    void addTitleRow(const ArenaTitleModel* title);
    void addBonds(const CardGroupSkills& bonds);
    void addGenerals(const std::vector<QXCard*>& cards);
    // What those who stay behind the line-up add to it, in thousandths.
    void addAssistance(int attack, int health);

  private:
    int priority_ = 0;
    float nextRow_ = 0;
    std::vector<QXCardGroupSkillNode*> bonds_;
    QXCardGroupSkillDes* description_ = nullptr;
};
