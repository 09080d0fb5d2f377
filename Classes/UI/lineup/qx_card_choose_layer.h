#pragma once
// The line-up: generals are dragged from the list below into five columns, one for each type of soldiers. All
// cards here are copies. The player's own change when the servers have accepted the new line-up, on the way
// out.

#include <array>

#include "Classes/UI/card/carried_card.h"
#include "Classes/UI/card/qx_card_scroll_view.h"
#include "Classes/UI/lineup/qx_squad_card.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/front.h"

namespace engine {
class Label;
}
class DrillArm;
class DrillData;
class LineUpWorth;
class QXCardGroupSkillModel;
class SetDrillArmRes;
class SetDrillDataRes;

class QXCardChooseLayer : public engine::Layer, public QXUIEventDelegate, public engine::TapTargets {
  public:
    enum CLOSE_TYPE { toHub = 1, toGetCards, toGeneralsHouse };
    enum class Place { none, lineUp, assistants };

    static QXCardChooseLayer* create();
    bool init() override;

    QXSquadCard* column(int soldierType) const { return columns_[static_cast<size_t>(soldierType)]; }
    QXCardScrollView* list() const { return list_; }
    int getSquadCardPower() const;
    // Where a general of that kind stands already.
    Place checkSameCardModelIDInFight(int modelId) const;

    void onUISort(int option) override;
    // Fills all columns with the strongest, and puts stronger ones in place of those who stand there.
    void autoSetCard();
    // As the servers are told it.
    DrillData order() const;
    DrillArm soldiers() const;
    // The screen that the cross leads to, in place of the hub, and what it needs to know.
    void setWayBack(const std::string& screen, engine::ScreenArguments arguments) {
        wayBack_ = screen;
        wayBackArguments_ = std::move(arguments);
    }
    // Saves what has changed, and leaves once the servers have accepted it.
    void close(CLOSE_TYPE target);

    void onLeave() override;
    std::vector<engine::Node*> tapTargets() const override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

  private:
    void addColumns();
    void addFreeGenerals();
    void addMenu();
    void showHint();
    void menuCallBack(int tag);

    // Carrying a card.
    void dragged(QXCard* card, engine::TouchPhase phase, engine::Touch* touch);
    void lift(QXCard* card, QXSquadCard* from, const engine::Touch* touch);
    void carry(engine::Vec2 to);
    void putDown();
    // By another finger than the one that touches the columns.
    bool isCarriedFromList() const { return carried_.card() && !source_; }
    bool isWelcome(const QXCard* card, const QXSquadCard* column) const;
    void dropFromList(QXCard* card, engine::Vec2 at);
    void dropFromColumn(QXCard* card, QXSquadCard* from, engine::Vec2 at);
    void exchangeWithList(QXSquadCard* column, QXCard* standing, QXCard* free);
    void tapped(QXCard* card, engine::Vec2 at);
    void refuse(int modelId) const;

    // What it is worth.
    void columnChanged(QXSquadCard::Change change);
    void updateGroupSkill();
    void recounted(const DrillData&) { updateGroupSkill(); }  // it has put back the saved bonds
    void setCGSHighLight(const QXCardGroupSkillModel* skill);
    QXCard* firstFreeFor(const QXCard* standing) const;
    bool strengthen(QXSquadCard* column);
    bool fill(QXSquadCard* column);

    // Saving.
    // False when it was not sent.
    bool saveMainCard();
    bool saveSoldierType();
    void refused(int resultCode);
    void notSaved() { refused(0); }
    void mainCardSaved(const SetDrillDataRes& answer);
    void soldierTypeSaved(const SetDrillArmRes& answer);
    void leave();
    void cardGone(const int& dbId);

    std::array<QXSquadCard*, QXPlayer::soldierTypes> columns_{};
    QXCardScrollView* list_ = nullptr;
    LineUpWorth* worth_ = nullptr;
    engine::Label* hint_ = nullptr;
    std::string wayBack_ = screens::hub;
    engine::ScreenArguments wayBackArguments_;
    CLOSE_TYPE target_ = toHub;
    bool mainChange_ = false, soldierChange_ = false;
    std::vector<int> askedCards_, askedSoldiers_;  // as the servers were last told them

    int finger_ = noFinger;
    engine::Ref<QXCard> picked_;
    QXSquadCard* source_ = nullptr;  // null: the list
    CarriedCard carried_{this};
    static constexpr int noFinger = -1;
};
