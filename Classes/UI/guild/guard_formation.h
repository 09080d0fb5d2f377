#pragma once
// The line-up of a guard: ten places on two pages, and below them his other generals. What is changed here
// counts once the servers have accepted it, on the way out.
//   guard_formation_drag.cpp: who may stand where, and how he gets there.

#include <array>
#include <optional>

#include "Classes/UI/card/carried_card.h"
#include "Classes/UI/card/qx_card_scroll_view.h"
#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/UI/guild/qx_guard_card.h"
#include "Classes/model/npc_entity.h"

namespace engine {
class Label;
}
class GangNPCDrillDataAck;
class LineUpWorth;
class MyGangRes;
class QXButton;
class QXCardGroupSkillModel;

class QXGuardCardConfigLayer : public engine::Layer, public QXUIEventDelegate, public engine::TapTargets {
  public:
    enum CLOSE_TYPE { toGuild = 1, toGeneralsHouse = 3 };

    static QXGuardCardConfigLayer* create(NPCEntity& guard) {
        return engine::make<QXGuardCardConfigLayer>(guard);
    }
    using Layer::init;
    bool init(NPCEntity& guard);

    // By place.
    NPCEntity::Formation order() const;
    QXCardScrollView* list() const { return list_; }
    int getPower() const;

    void onUISort(int option) override;
    // Fills the places with the strongest, and puts stronger ones in place of those who stand there.
    void autoSetCard();
    void switchGuardPage(int page);
    void gotoEnhance(int cardId);
    // Saves what has changed, and leaves once the servers have accepted it.
    void close(CLOSE_TYPE target);

    std::vector<engine::Node*> tapTargets() const override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

  private:
    void addPlaces();
    void addFreeGenerals();
    void addMenu();
    QXCard* cardOf(int cardId) const;

    bool standsInLine(int modelId) const;
    bool isWelcome(const QXCard* card, const QXGuardCard* place) const;
    bool mayChange() const;
    void dragged(QXCard* card, engine::TouchPhase phase, engine::Touch* touch);
    void lift(QXCard* card, const engine::Touch* touch);
    void carry(engine::Vec2 to);
    void putDown();
    void dropFromList(QXCard* card, engine::Vec2 at);
    void dropFromPlace(QXGuardCard* place, engine::Vec2 at);
    void tapped(QXGuardCard* place);
    // Whoever stood there takes his place in the list.
    void stand(QXCard* free, QXGuardCard* place);
    QXCard* firstFreeFor(const QXGuardCard* place) const;
    void highlight(const QXCardGroupSkillModel* bond);

    void changed();
    void updateGroupSkill();
    void showHint();
    void refused(int resultCode);
    void notSaved() { refused(0); }
    void saved(const GangNPCDrillDataAck& answer);
    void standingArrived(const MyGangRes& mine);
    void leave();

    engine::Ref<NPCEntity> guard_;
    std::array<QXGuardCard*, NPCEntity::places> places_{};
    QXCardScrollView* list_ = nullptr;
    LineUpWorth* worth_ = nullptr;
    engine::Label* hint_ = nullptr;
    QXButton* arrows_[2] = {};

    bool changed_ = false;
    std::optional<NPCEntity::Formation> saving_;  // sent, and not answered yet
    CLOSE_TYPE target_ = toGuild;
    int training_ = 0;  // who is to be trained next

    int finger_ = noFinger;
    QXGuardCard* touched_ = nullptr;
    CarriedCard carried_{this};
    static constexpr int noFinger = -1;
};
