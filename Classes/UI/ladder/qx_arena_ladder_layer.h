#pragma once
// The ladder of all players: whoever beats one above himself takes his place. It offers five opponents, the
// last one for ingots, and tells of the fights left, of the rest after a defeat, of the next reward and of
// the last fights, which can be watched.
//   qx_arena_ladder_replies.cpp: what the servers tell; ladder_orders.cpp: what the player does.

#include <array>
#include <string>
#include <vector>

#include "Classes/model/countdown.h"
#include "Classes/proto/Pvp.pb.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class UINumber;

class QXArenaLadderLayer : public engine::Layer {
  public:
    static QXArenaLadderLayer* create() { return engine::make<QXArenaLadderLayer>(); }
    bool init() override;
    void onEnter() override;

    // Before the servers have told everything, the player can order nothing.
    bool allDataOK() const { return told_ >= keyReplies; }

  private:
    static constexpr int keyReplies = 5, slots = 5;

    void ask();
    void addStanding();
    void addAttempts();
    void addTopTen();
    void addRival(int slot, const PVPRank* rival);
    void addRecord(const PVPRecord& record, size_t row);
    void secondUpdate();
    void showAttempts();

    // Orders.
    void choose(int slot);
    void challenge(const PVPRank& rival, bool special);
    void watch(int replayId);
    void offerAttempt();
    void buyAttempt(int price);
    void askToEndRest();
    void endRest();

    // Replies.
    void rivalsArrived(const LadderList& list);
    void restArrived(const PVPLoseCD& rest);
    void attemptsArrived(const CountInfo& left);
    void recordsArrived(const PVPRecordList& list);
    void rewardArrived(const LadderRankRewards& reward);
    void boughtArrived(const AddCount& bought);
    void topTenArrived(const LadderList& list);
    void fought(const ReplayRes& answer);
    void recordArrived(const ReplayRes& answer);
    void checkFailed();
    void attemptBought(const AddCountRes& answer);
    void restEnded(const ClearLoseCDRes& answer);

    int told_ = 0;
    int myRank_ = 0;  // from 1; 0: unknown
    int attempts_ = 0, boughtToday_ = 0;
    int specialPrice_ = 188;
    Countdown rest_, reward_;
    std::vector<PVPRank> rivals_;
    std::vector<PVPRecord> records_;

    UINumber* rank_ = nullptr;
    engine::Label *rewardText_ = nullptr, *rewardTime_ = nullptr, *attemptsText_ = nullptr,
                  *restTime_ = nullptr;
    engine::Node *restPanel_ = nullptr, *rivalIcons_ = nullptr, *recordRows_ = nullptr, *topTen_ = nullptr;
};
