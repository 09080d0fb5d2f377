#pragma once
// A column of the line-up: up to three generals who lead one type of soldiers, the first of them in front,
// and how strong a full squad is under them. The cards are copies: nothing counts before the line-up is
// saved.

#include <functional>
#include <vector>

#include "Classes/UI/card/qx_card.h"

class QXButton;
class QXFightCard;
class QXJumpNumsLabelTTF;

class QXSquadCard : public engine::Node {
  public:
    enum class Change { cards, soldiers };
    using Changed = std::function<void(Change)>;

    static QXSquadCard* create(const QXFightCard& line, int soldierType, Changed changed);
    using Node::init;
    bool init(const QXFightCard& line, int soldierType, Changed changed);

    bool isOpen() const { return open_; }
    const std::vector<engine::Ref<QXCard>>& cards() const { return cards_; }
    QXCard* front() const { return cards_.empty() ? nullptr : cards_.front().get(); }
    bool isFull() const;

    // In front of the others.
    void setCard(QXCard* card);
    // Nobody may come in his place.
    void replaceCard(QXCard* leaving, QXCard* incoming);
    void switchQXCardWithOtherSquadCard(QXCard* own, QXSquadCard* other, QXCard* others);
    void switchCardOrder();
    void switchSoldier();
    void setSoldierID(int id);
    int getSoldierID() const { return soldierId_; }

    void refreshInfo(bool animated);
    void select(const QXCard* card);
    // While a general is carried who may stand here; nearer still when he is above it.
    enum class Welcome { none, open, here };
    void setWelcome(Welcome welcome);

    // Points of the world.
    bool pointOnSquad(engine::Vec2 point) const { return worldBox().contains(point); }
    QXCard* onTouchCard(engine::Vec2 point) const;
    bool pointOnBaseInfo(engine::Vec2 point) const;

  private:
    void addLine(const QXFightCard& line);
    void addParts();
    void join(QXCard* card, size_t place);
    bool showsCompany() const;
    size_t placeOf(size_t card) const;
    void layOut();
    void put(engine::Node* card, size_t place, size_t count) const;
    void showDetailMark();
    bool isOnStrip(engine::Vec2 point) const;

    Changed changed_;
    std::vector<engine::Ref<QXCard>> cards_;
    int type_ = 0, soldierId_ = 0;
    bool open_ = true;
    engine::Sprite *soldier_ = nullptr, *detail_ = nullptr, *welcome_ = nullptr;
    engine::Sprite* company_ = nullptr;
    bool companyInFront_ = false;
    QXJumpNumsLabelTTF *hp_ = nullptr, *dmg_ = nullptr;
    QXButton* order_ = nullptr;
};
