#pragma once
// Who has won the most points: in this season, with the player's own place, and in the last one. Both lie
// over the arena.

#include <array>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/ladder/rank_pages.h"
#include "Classes/proto/Pvp.pb.h"

class ListView;
class Tabs;

class PointsRanks : public QXBlockTouchLayer {
  protected:
    // A table of the players that shown() gives.
    void addFrame(const char* title);
    void show();
    virtual const std::vector<RankInfo>& shown() const = 0;
    static bool isOwn(const RankInfo& player);

    ListView* list_ = nullptr;
    engine::Node* nobody_ = nullptr;

  private:
    void fill(engine::Node* row, size_t index);
};

class QXPVPPointsRankLayer : public PointsRanks {
  public:
    enum RankType { top, myPlace };
    static QXPVPPointsRankLayer* create() { return engine::make<QXPVPPointsRankLayer>(); }
    bool init() override;
    void onEnter() override;

    // From 0. Before it is shown.
    void setMyRank(int rank) { myRank_ = rank; }
    int getMyRank() const { return myRank_; }
    // Asks for players who are not here yet.
    void setRankType(RankType type);
    // Which ones the player's own place is shown among.
    static GetRank around(int rank);

  private:
    const std::vector<RankInfo>& shown() const override { return players_[type_]; }
    void arrived(const GetRankRes& page);
    void showFromOwn();

    std::array<std::vector<RankInfo>, 2> players_;
    RankType type_ = top;
    int myRank_ = 0;
    Tabs* tabs_ = nullptr;
};

// Whoever pulls it past its end sees the next twenty.
class QXPVPPointsPreRankLayer : public PointsRanks {
  public:
    static QXPVPPointsPreRankLayer* create() { return engine::make<QXPVPPointsPreRankLayer>(); }
    bool init() override;
    void onEnter() override;

  private:
    const std::vector<RankInfo>& shown() const override { return ranks_.players(); }
    void ask();
    void arrived(const GetRankRes& page);

    RankPages<RankInfo> ranks_{200};
};
