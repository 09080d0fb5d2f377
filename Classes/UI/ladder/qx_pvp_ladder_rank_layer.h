#pragma once
// The whole ladder, over the ladder's screen. Whoever pulls the list past its end sees the next twenty.

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/ladder/rank_pages.h"
#include "Classes/proto/Pvp.pb.h"

class ListView;

class QXPVPLadderRankLayer : public QXBlockTouchLayer {
  public:
    static QXPVPLadderRankLayer* create() { return engine::make<QXPVPLadderRankLayer>(); }
    bool init() override;
    void onEnter() override;

    const std::vector<PVPRank>& players() const { return ranks_.players(); }
    bool hasMore() const { return ranks_.hasMore(); }

  private:
    void ask(int page);
    void askForMore();
    void arrived(const LadderList& list);
    void fillRow(engine::Node* row, const PVPRank& player);

    RankPages<PVPRank> ranks_{100};
    ListView* list_ = nullptr;
};
