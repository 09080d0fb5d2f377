#pragma once
// Brings the end of a battle before the server, which has the last word on it. A report that gets no answer
// is sent again, and given up after a minute; a second answer changes nothing.

#include <string>
#include <vector>

#include "Classes/battle/rules/battle.h"
#include "Classes/net/message_id.h"
#include "Classes/proto/ActorCommonPart.pb.h"

class ActorPassIDAck;
class PassGangDungeonRes;
class SubmitPseudoInstantPVPAck;
class WorldBossEndAck;
class WorldBossPassAck;

// What a victory has brought.
struct PVEResultData {
    int exp = 0, money = 0, energy = 0;
    int stars = 0;
    bool full = true;  // with the stage's goals: false for one that was not fought, or has none
    std::vector<PrizeGoodsInfo> prizes{};
};

// Whoever shows the player how it ended. Hears one of the first five, once.
class BattleVerdict {
  public:
    virtual ~BattleVerdict() = default;
    virtual void battleWon(const PVEResultData&) = 0;
    virtual void battleLost() = 0;  // for the battle's LoseReason
    virtual void bossStruck(const WorldBossPassAck&) = 0;
    virtual void duelJudged(const SubmitPseudoInstantPVPAck&) = 0;
    virtual void unanswered() = 0;
    virtual void bossFellTo(const std::string& /*player*/) = 0;
    virtual void chapterRewarded(const std::vector<PrizeGoodsInfo>&) = 0;
};

class BattleReport : public engine::Object {
  public:
    // Both must outlive it.
    BattleReport(Battle& battle, BattleVerdict& verdict);

    // Once, when the battle is decided.
    void send();

  private:
    void sendSkip();
    void sendRecord();
    void await(bool isRepeated);
    void checkPass();
    void giveUp();
    bool answered();
    void lose(LoseReason reason);

    void passGranted(const ActorPassIDAck& ack);
    void stageJudged(const ActorPassInstanceAck& ack);
    void dungeonJudged(const PassGangDungeonRes& ack);
    void bossJudged(const WorldBossPassAck& ack);
    void bossFell(const WorldBossEndAck& ack);
    void duelEnded(const SubmitPseudoInstantPVPAck& ack);
    template <class Ack>
    void hear(MessageId id, void (BattleReport::*method)(const Ack&));

    Battle& battle_;
    BattleVerdict& verdict_;
    bool answered_ = false;
};
