#pragma once
// The boss whom all players wear down together while his raid is on: what is left of him, who has done most,
// and the way into a fight.
//   world_boss_orders.cpp: what the player does, and what the servers answer.

#include <string>
#include <vector>

#include "Classes/model/boss_raid.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "engine/render/progress_bar.h"
#include "engine/scene/layer.h"
#include "engine/text/label.h"

class ListView;
class QXButton;
struct PointModel;

class QXWorldBossLayer : public engine::Layer {
  public:
    // The kind is 0 or 1; each has a boss and a stage of its own.
    static QXWorldBossLayer* create(int kind) { return engine::make<QXWorldBossLayer>(kind); }
    using Layer::init;
    bool init(int kind);
    void onEnter() override;

    // The resource groups that the bosses are drawn with.
    static std::vector<unsigned> pictures();
    // Null before the stages are read. The boss is its first enemy.
    static PointModel* stageOf(int kind);

    void refresh();
    void fight();
    void buyFullForce();
    void openMyPrize();

    bool canAttack() const { return raid_.open && hp_ > 0; }

  private:
    void addBoss();
    void addState();
    void addRanking();
    void addRules();
    void addOrders();

    void secondUpdate();
    void showTime(int left);
    void showHp();
    void showRest();
    void showFullForce(bool active);

    void observe(bool watches);
    void leave();
    bool mayAttack();
    void offerFullForce();

    bool isAboutOther(int instance) const;
    void stateTold(const WorldBossInitAck& state);
    void ranksTold(const WorldBossRankAck& list);
    void attackGranted(const AttWorldBossAck& answer);
    void enterRaid(const AttWorldBossAck& leave);
    void bossFell(const WorldBossEndAck& end);
    void prizesTold(const WorldBossPrizeResultAck& prizes);

    int instance_ = 1;  // as the servers number him
    BossRaid raid_;
    int sinceRefresh_ = 0;
    int hp_ = 0, hpMax_ = 0;  // until the servers tell, the most is his card's
    bool told_ = false;
    int lastFight_ = 0, restSeconds_ = 0;
    bool fullForce_ = false, asksPrizes_ = false;
    int fullForcePrice_ = 100;
    enum class Awaited { nothing, fight, fullForce } awaited_ = Awaited::nothing;
    std::vector<WorldBossRankInfo> ranks_;

    engine::ProgressBar* bar_ = nullptr;
    engine::Label *time_ = nullptr, *hpText_ = nullptr, *level_ = nullptr, *damage_ = nullptr,
                  *slayer_ = nullptr, *rest_ = nullptr, *force_ = nullptr, *nobody_ = nullptr;
    QXButton *fightButton_ = nullptr, *forceButton_ = nullptr;
    ListView* ranking_ = nullptr;
};
