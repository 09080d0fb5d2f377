#pragma once
// Duels: the player fights line-ups of others whom the servers choose, for a score, and for honour that buys
// goods.

#include "Classes/model/countdown.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class QXButton;
class QXMarkupTextBox;

class QXArenaRTPKLayer : public engine::Layer {
  public:
    static QXArenaRTPKLayer* create() { return engine::make<QXArenaRTPKLayer>(); }
    bool init() override;
    void onEnter() override;

    void findEnemy();
    void offerToEndRest();

  private:
    void addStanding();
    void addTopTen();
    void addLog();
    void addOrders();
    void addPage(const char* picture, float x, int activity);
    void secondUpdate();
    void endRest(int price);

    void standingTold(const PlayerPseudoInstantPVPData& data);
    void bestTold(const PseudoInstantPVPRankList& list);
    void duelsTold(const PseudoInstantPVPLogList& list);
    void enemyFound(const PseudoInstantPVPEnemy& enemy);
    void restEnded(const PseudoInstantPVPClearCD& answer);

    Countdown rest_;
    bool seeks_ = false;  // an enemy

    engine::Node *season_ = nullptr, *best_ = nullptr, *log_ = nullptr, *restPanel_ = nullptr;
    engine::Label *dates_ = nullptr, *score_ = nullptr, *rank_ = nullptr, *honour_ = nullptr,
                  *later_ = nullptr, *restTime_ = nullptr;
    QXMarkupTextBox* fought_ = nullptr;
    QXButton* join_ = nullptr;
    std::vector<QXButton*> afterTold_;  // can be used once the servers have told of the player
};
