#pragma once
// What a line-up is worth, shown beside its cards: the power of all, and a badge for each bond between them.

#include "Classes/model/card_group_skill.h"
#include "engine/scene/node.h"

class QXCard;
class QXCardGroupSkillDes;
class QXCardGroupSkillNode;
class UINumber;

class LineUpWorth : public engine::Node {
  public:
    static LineUpWorth* create() { return engine::make<LineUpWorth>(); }
    bool init() override;

    void setPower(int power);
    // The same, and the player sees what he has gained or lost.
    void rollToPower(int power);

    // Those in force. Each card in line fights with its own, the others with none.
    void setBonds(const CardGroupSkills& bonds);
    void applyTo(QXCard* card, bool isInLine) const;
    // Null where there is no badge.
    const QXCardGroupSkillModel* bondAt(engine::Vec2 point) const;
    // Null: the player reads no more.
    void describe(const QXCardGroupSkillModel* bond);
    // Opens the list of them all, or closes it.
    void toggleList();

  private:
    UINumber* power_ = nullptr;
    CardGroupSkills bonds_;
    std::vector<QXCardGroupSkillNode*> badges_;
    QXCardGroupSkillDes* description_ = nullptr;
};

// Lights up a card while its bond is described.
void showMembership(QXCard* card, const QXCardGroupSkillModel* bond);
