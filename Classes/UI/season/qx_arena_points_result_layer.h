#pragma once
// How a fight for points ended, for whoever wants more than the replay tells: the opponent, what the victory
// brought, and where the player stands now. It opens by name after a fight.

#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/effects/gains.h"
#include "Classes/proto/Pvp.pb.h"

class AddFriendRes;
class QXButton;

// Keeps the fight for this page. `points`: what beating the opponent brings.
void rememberFight(PVPReplay record, int points);

// A reward of the season, with the reason for it.
struct ArenaPrize {
    std::string reason;
    Gains gains;
};

class QXArenaPointsResultLayer : public QXBlockTouchLayer, private QXPageLayerDelegate {
  public:
    static QXArenaPointsResultLayer* create() { return engine::make<QXArenaPointsResultLayer>(); }
    bool init() override;
    void onEnter() override;

    // First those for victories in a row, then those for points.
    const std::vector<ArenaPrize>& prizes() const { return prizes_; }
    // The next reward that the player has not seen.
    void popRewardDialog();

  private:
    void addOpponent();
    void addPrizes();
    void updateArrowState();
    void onMoveEnded(QXPageLayer*) override { updateArrowState(); }
    void befriend();
    void friendAdded(const AddFriendRes& answer);
    void standingArrived(const SelfPVPInfo& standing);

    PVPReplay record_;
    bool won_ = false;
    std::vector<ArenaPrize> prizes_;
    size_t popped_ = 0;
    int rank_ = -1;  // as told last
    QXButton *befriend_ = nullptr, *left_ = nullptr, *right_ = nullptr;
    QXPageLayer* pages_ = nullptr;
    engine::Node* standing_ = nullptr;
};
