#pragma once
// What the player sees once a battle is decided: he waits for the servers' word, then a victory or a defeat.

#include "Classes/battle/control/success_dialog.h"

class BattleResult : public BattleVerdict {
  public:
    // Listens from now on: the leave to fight may come late.
    void begin(Battle& battle);
    void show();
    void end() { report_ = nullptr; }

    void battleWon(const PVEResultData& result) override;
    void battleLost() override;
    void bossStruck(const WorldBossPassAck& ack) override;
    void bossFellTo(const std::string& player) override;
    void duelJudged(const SubmitPseudoInstantPVPAck& ack) override;
    void unanswered() override;
    void chapterRewarded(const std::vector<PrizeGoodsInfo>& prizes) override;

  private:
    engine::Ref<Battle> battle_;
    engine::Ref<BattleReport> report_;
    PlayerProgress before_;
};
