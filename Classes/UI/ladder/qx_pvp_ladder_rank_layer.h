#pragma once
// The whole ladder, over the ladder's screen. Whoever pulls the list past its end sees the next twenty.

#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/proto/Pvp.pb.h"

class ListView;

class QXPVPLadderRankLayer : public QXBlockTouchLayer {
  public:
    static QXPVPLadderRankLayer* create() { return engine::make<QXPVPLadderRankLayer>(); }
    bool init() override;
    void onEnter() override;
    void update(float seconds) override;

    const std::vector<PVPRank>& players() const { return players_; }
    bool hasMore() const { return players_.size() < limit_; }

  private:
    void ask(int page);
    void askForMore();
    void arrived(const LadderList& list);
    void fillRow(engine::Node* row, const PVPRank& player);

    std::vector<PVPRank> players_;
    size_t limit_ = 100;  // no more are asked for
    ListView* list_ = nullptr;
    engine::Node* hint_ = nullptr;
};
