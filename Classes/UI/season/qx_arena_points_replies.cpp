// What the servers tell of the season.

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/season/point_shop.h"
#include "Classes/UI/season/qx_arena_add_morale_layer.h"
#include "Classes/UI/season/qx_arena_challenger_info_layer.h"
#include "Classes/UI/season/qx_arena_points_layer.h"
#include "Classes/UI/season/qx_arena_points_result_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/watch_fight.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/text/label.h"

void QXArenaPointsLayer::opponentArrived(const CombatStatistics& opponent) {
    constexpr int most = 30;
    ++told_;
    for (int page = 0; page < opponents_->getTotalPageNum(); ++page)
        if (opponentOn(page)->getChallengesData().actorid() == opponent.actorid()) return;  // told again
    if (opponents_->getTotalPageNum() >= most) return;
    opponents_->addPage(QXArenaChallengerInfoLayer::create(opponent));
    nobody_->setVisible(false);
    const bool isFirst = opponents_->getTotalPageNum() == 1;
    season_.leastWin = isFirst ? opponent.points() : std::min(season_.leastWin, opponent.points());
    season_.mostWin = isFirst ? opponent.points() : std::max(season_.mostWin, opponent.points());
    updateArrowState();
}

void QXArenaPointsLayer::standingArrived(const SelfPVPInfo& standing) {
    ++told_;
    season_.place = placeAt(standing.rankid());
    season_.points = standing.points();
    season_.nextAward = standing.nextpoints();
    showStanding();
    if (opponent() && standing.winstreak() > 0) opponent()->setSteak(standing.winstreak());
}

void QXArenaPointsLayer::spiritsArrived(const Morale& spirits) {
    ++told_;
    if (!raiseResultCode(spirits.rescode())) return;
    if (spirits.has_count()) risen_ = spirits.count();
    spirits_ = std::max(spirits.morale(), 0);
    morale_->setMorale(spirits_);
    // They have risen otherwise: nobody should pay for them. An answer to come leads into the fight.
    const bool isNeedless = hasSpirits() && !QXNet::instance()->isWaitTheMsg(MessageId::RecoverRes);
    if (lift_) isNeedless ? lift_->removeFromParent() : lift_->setMorale(spirits_, clarionsNeeded());
    const bool rises = risen_ < mostRises_;
    nextSpirit_ = rises ? Countdown(spirits.tick() / 1000) : Countdown();
    noMoreRises_->setVisible(!rises);
    rise_->setVisible(rises && spirits_ < mostSpirits);
    riseIn_->setVisible(rise_->visible());
    showCountdown();
}

// Another season has other goods and prizes, and its fights may have begun while the device slept.
void QXArenaPointsLayer::remainderArrived(const SeasonRemainder& left) {
    constexpr int64_t day = 24 * 60 * 60;
    const Countdown end(left.tick() / 1000);
    if (seasonEnd_ && int64_t{end.left()} - seasonEnd_->left() > day) return goBackTo(screens::pointsArena);
    seasonEnd_ = end;
}

void QXArenaPointsLayer::fought(const PVPRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    rememberFight(answer.replay(), opponent() ? opponent()->getChallengesData().points() : 0);
    watchFight(answer.replay(), FIGHT_BACK_POINTS_ARENA);
}

// The player wanted to fight. If he has closed the dialog meanwhile, he has changed his mind.
void QXArenaPointsLayer::spiritsLifted(const RecoverRes& answer) {
    if (!raiseResultCode(answer.rescode()) || !lift_) return;
    lift_->removeFromParent();
    fight();
}

void QXArenaPointsLayer::refreshPoints(const PointShopDataAck& shop) {
    constexpr float room = 230;
    if (!shop.has_storepoints()) return;  // a refusal may say nothing of them
    season_.storePoints = shop.storepoints();
    storePoints_->setText(gameText("SEASON_TO_SPEND", {season_.storePoints}));
    shrinkToFit(storePoints_, room);
    showStanding();
}

void QXArenaPointsLayer::shopArrived(const PointShopDataAck& shop) {
    if (!raiseResultCode(shop.rescode())) return;
    refreshPoints(shop);
    shop_->setOffers(shop);
}

// Others may have bought, or another device: after a refusal the offers are asked for again.
void QXArenaPointsLayer::bought(const PointShopDataAck& answer) {
    refreshPoints(answer);
    if (!raiseResultCode(answer.rescode())) {
        sendMessage(MessageId::AskPointShop);
        return;
    }
    shop_->updateOffers(answer);
    Gains gains;
    for (const RewardItem& item : answer.items()) addGain(gains, item.id(), item.count());
    tellGains(gains);
}

void QXArenaPointsLayer::itemsArrived(const ActivitySendItemListAck& items) {
    for (const ActivityItemInfo& item : items.itemarray()) addGain(spoils_, item.litemid(), item.litemnum());
}

void QXArenaPointsLayer::claimed(const ActorActivityAck& answer) {
    if (answer.nactivityid() != seasonActivity) return;
    raiseResultCode(answer.rescode());
    askForAwards();  // a refusal may mean that it has been claimed before
}

// The answer to a claim does not say which it was for. What has been claimed since the last time tells it.
void QXArenaPointsLayer::awardsArrived(const ActorActivityDataAck& answer) {
    if (answer.nactivityid() != seasonActivity || !succeeded(answer)) return;
    const Season before = season_;
    season_.points = answer.nactivitydata();
    season_.claimed = answer.nprizeflag();
    season_.toldClaimed = true;
    showStanding();
    const std::vector<PointsAward> all = pointsAwards();
    for (int award = 1; award <= static_cast<int>(all.size()) && before.toldClaimed; ++award) {
        if (before.isClaimed(award) || !season_.isClaimed(award)) continue;
        // Items have been told of by the servers.
        for (const PairObject& each : all[static_cast<size_t>(award - 1)].gains)
            if (each.id < 0) addGain(spoils_, each.id, each.value);
    }
    tellSpoils();
}

void QXArenaPointsLayer::tellSpoils() {
    if (spoils_.empty() || QXNet::instance()->isWaitTheMsg(MessageId::ActorActivityAck)) return;
    tellGains(std::exchange(spoils_, {}));
}
