#pragma once
// What the season is about, over the arena's screen: the best players and what they win, rewards for points,
// and the rules.

#include <functional>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/season/season.h"

class ActorActivityDataAck;
class GetRankRes;
class ListView;
class QXMarkupTextBox;
class RankInfo;
class SelfPVPInfo;
class Tabs;
namespace engine {
class Label;
}

class QXArenaPointsPageView : public QXBlockTouchLayer {
  public:
    enum ViewType { ranking, awards, rules };
    // A reward is claimed by its number. The season outlives the pages.
    using Claim = std::function<void(int award)>;
    static QXArenaPointsPageView* create(int page, const Season& season, Claim claim) {
        return engine::make<QXArenaPointsPageView>(static_cast<ViewType>(page), season, std::move(claim));
    }
    using QXBlockTouchLayer::init;
    bool init(ViewType page, const Season& season, Claim claim);

  private:
    void changeView(ViewType page);
    void initRank();
    void initAward();
    void initRule();
    void addPrizeGeneral();
    void addRank(engine::Node* row, const RankInfo& player);
    void addAward(engine::Node* row, int award, const PointsAward& prize);
    void showOwn();
    void showPoints();
    void standingArrived(const SelfPVPInfo&) { showOwn(); }
    void awardsArrived(const ActorActivityDataAck& answer);
    void ranksArrived(const GetRankRes& answer);

    const Season* season_ = nullptr;
    Claim claim_;
    ViewType page_ = ranking;
    engine::Node* content_ = nullptr;
    // Of the page that is open.
    ListView* list_ = nullptr;
    QXMarkupTextBox* clock_ = nullptr;
    engine::Label *own_ = nullptr, *next_ = nullptr, *points_ = nullptr, *toSpend_ = nullptr;
    Tabs* tabs_ = nullptr;
};

// What the season gives for one place. Whoever ends it there claims it here.
class RankAwardWindow : public QXBlockTouchLayer {
  public:
    using Claim = QXArenaPointsPageView::Claim;
    static RankAwardWindow* create(int place, const Season& season, Claim claim) {
        return engine::make<RankAwardWindow>(place, season, std::move(claim));
    }
    using QXBlockTouchLayer::init;
    bool init(int place, const Season& season, Claim claim);

  private:
    void showState();
    void awardsArrived(const ActorActivityDataAck&) { showState(); }

    const Season* season_ = nullptr;
    Claim claim_;
    int place_ = 0;
    engine::Node *window_ = nullptr, *state_ = nullptr;
};
