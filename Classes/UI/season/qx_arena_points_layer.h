#pragma once
// The points arena. For most of a week the player fights opponents who are about as strong as he is, for
// points that bring rewards and can be spent; then the best are rewarded, and the next season begins.
//   qx_arena_points_replies.cpp: what the servers tell; season_orders.cpp: what the player does.

#include <optional>

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/season/season.h"
#include "Classes/model/countdown.h"
#include "Classes/net/message_id.h"
#include "Classes/proto/Pvp.pb.h"

class ActivitySendItemListAck;
class ActorActivityAck;
class ActorActivityDataAck;
class ObjectPropUpdate;
class PointShop;
class QXArenaAddMoraleLayer;
class QXArenaChallengerInfoLayer;
class QXArenaMorale;
class QXButton;
class QXMarkupTextBox;
namespace engine {
class Label;
}
namespace google::protobuf {
class MessageLite;
}

class QXArenaPointsLayer : public engine::Layer, private QXPageLayerDelegate {
  public:
    static QXArenaPointsLayer* create() { return engine::make<QXArenaPointsLayer>(); }
    bool init() override;
    void onEnter() override;

    // Tells why not, where asked to.
    static bool checkOpen(bool showTip);
    const Season& season() const { return season_; }

  private:
    // The season's pages wait until the servers have told the most important things.
    static constexpr int keyReplies = 3, seasonActivity = 120;
    enum Page { ranking, awards, rules };

    void addCalendar();
    void addStanding();
    void addShop();
    void addOpponents();
    void addAttacks();
    void readRules();
    void ask();
    void secondUpdate();
    void showCountdown();
    void showClock();
    void showWhetherFightsGoOn();
    void showStanding();
    void updateArrowState();
    void onMoveEnded(QXPageLayer*) override { updateArrowState(); }
    QXArenaChallengerInfoLayer* opponent() const;
    QXArenaChallengerInfoLayer* opponentOn(int page) const;

    // Orders.
    void openPages(Page page);
    void attack(bool fullForce);
    bool mayFight();
    void fight();
    void offerSpirits();
    bool hasSpirits() const;
    int clarionsNeeded() const;
    void buy(int way);
    void claim(int award);
    void exchange(int offer, int count);
    void askForAwards();

    // Replies.
    void opponentArrived(const CombatStatistics& opponent);
    void standingArrived(const SelfPVPInfo& standing);
    void spiritsArrived(const Morale& spirits);
    void remainderArrived(const SeasonRemainder& left);
    void fought(const PVPRes& answer);
    void playerChanged(const ObjectPropUpdate&) { showStanding(); }
    void spiritsLifted(const RecoverRes& answer);
    void shopArrived(const PointShopDataAck& shop);
    void bought(const PointShopDataAck& answer);
    void itemsArrived(const ActivitySendItemListAck& items);
    void claimed(const ActorActivityAck& answer);
    void awardsArrived(const ActorActivityDataAck& answer);
    void refreshPoints(const PointShopDataAck& shop);
    void tellSpoils();

    Season season_;
    int told_ = 0;  // key replies
    Gains spoils_;  // to be told together

    int spirits_ = 0, risen_ = 0, mostRises_ = 18, liftPrice_ = 60;
    bool fullForce_ = false;
    Countdown nextSpirit_;
    std::optional<Countdown> seasonEnd_;

    QXPageLayer* opponents_ = nullptr;
    PointShop* shop_ = nullptr;
    QXArenaMorale* morale_ = nullptr;
    engine::Weak<QXArenaAddMoraleLayer> lift_;
    QXMarkupTextBox* clock_ = nullptr;
    QXButton *left_ = nullptr, *right_ = nullptr, *attack_ = nullptr, *fullAttack_ = nullptr;
    engine::Node* title_ = nullptr;
    engine::Label *place_ = nullptr, *points_ = nullptr, *allPoints_ = nullptr, *next_ = nullptr,
                  *storePoints_ = nullptr, *nobody_ = nullptr, *caption_ = nullptr, *rise_ = nullptr,
                  *riseIn_ = nullptr, *noMoreRises_ = nullptr;
};
