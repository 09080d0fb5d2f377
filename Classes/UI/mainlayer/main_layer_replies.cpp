// What the hub asks the servers, and what it does with their answers.

#include <cstdlib>

#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/UI/mainlayer/status_panel.h"
#include "Classes/UI/mainlayer/ways.h"
#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/proto/mail.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

void MainLayer::hearServers() {
    onReply<MessageId::ObjectPropUpdate>(this, &MainLayer::statusChanged);
    onReply<MessageId::ActorActivityDataAck>(this, &MainLayer::activityTold);
    onReply<MessageId::ActorActivityResultAck>(this, &MainLayer::activityChanged);
    onReply<MessageId::NewMailCount>(this, &MainLayer::mailAnnounced);
    onReply<MessageId::EnergyRevertTickAck>(this, &MainLayer::energyClockTold);
    onReply<MessageId::WorldBossInitAck>(this, &MainLayer::bossTold);
    // SecretStoreList is the answer to the ListSecretStore request that askSoulShop sends.
    onReply<MessageId::SecretStoreList>(this, &MainLayer::soulShopTold);
}

void MainLayer::askServers() {
    constexpr int activityRow = 3, fetchedByItsOwnScreen = 13;
    askEnergyClock();
    askSoulShop(Await::asUsual);
    // This request is answered by ActorActivityResultAck, which activityChanged reads. The wait
    // for it is therefore set by hand, and only if the message went out, since otherwise no answer
    // would come to end it.
    ActorActivityReq gift;
    gift.set_nactivityid(dailyGift);
    gift.set_nreqtype(1);
    // Its answer is not the usual one.
    if (sendMessage(MessageId::ActorActivityReq, &gift, {Await::never}))
        QXNet::instance()->waitForMsg(MessageId::ActorActivityResultAck);
    const Json::Value& config = JsonConfig::instance()->readJsonConfig("client_config", true);
    std::vector<std::string> activities;
    // The list is one cell of numbers between commas. atoi makes 0 of a piece that is no number,
    // so "5,13,x" asks for activity 5 alone.
    strsplit(cellText(tableRow(config, activityRow), "u"), ",", activities);
    for (const std::string& text : activities) {
        const int activity = std::atoi(text.c_str());
        if (activity > 0 && activity != fetchedByItsOwnScreen) askActivity(activity);
    }
    ModelMgr::instance()->getMailMgr()->requestMail();
}

void MainLayer::askActivity(int activity) {
    ActorActivityDataReq request;
    request.set_nactivityid(activity);
    sendMessage(MessageId::ActorActivityDataReq, &request);
}

// The first request waits as usual; the one from runSoulShopClock must not hold up a player who
// did nothing to cause it.
void MainLayer::askSoulShop(Await await) {
    SecretStoreReq shop;
    shop.set_reqtype(1);
    sendMessage(MessageId::ListSecretStore, &shop, {await});
}

void MainLayer::askEnergyClock() {
    EnergyRevertTickReq request;
    request.set_ltype(1);
    sendMessage(MessageId::EnergyRevertTickReq, &request, {Await::never});
    // Noted whether or not the message went out, so a failed request is also tried again only
    // after runEnergyClock's patience.
    energyAskedAt_ = GameGlobal::instance()->getServerTime();
}

void MainLayer::askBoss() {
    // Starts the refresh interval anew, whether the raid has just opened or its strength was only
    // due for renewal.
    bossSeconds_ = 0;
    WorldBossInitReq request;
    request.set_ninstanceid(1);
    sendMessage(MessageId::WorldBossInitReq, &request, {Await::never});
}

void MainLayer::statusChanged(const ObjectPropUpdate&) { status_->refresh(); }

void MainLayer::activityTold(const ActorActivityDataAck& answer) {
    const int activity = answer.nactivityid();
    // A refusal leaves the earlier entry, or none, so showNews does not take it for an empty set
    // of claims.
    if (!succeeded(answer)) return;
    claimed_[activity] = answer.nprizeflag();
    // claimed_ must be stored by now, as showOnlineReward reads the next reward from it. The
    // servers' seconds replace the ones counted here, and runGiftClock counts on from them.
    if (activity == onlineRewards && rewardDay_ > 0) {
        onlineSeconds_ = answer.nactivitydata();
        onlineTold_ = true;
        showOnlineReward();
    }
    if (activity == levelGifts) showNextLevelGift(answer.nprizeflag());
}

// The button is there until the last gift is claimed, and shines when the next one can be.
void MainLayer::showNextLevelGift(int claimed) {
    const Json::Value& gifts = JsonConfig::instance()->readJsonConfig("levelup_bonus", true);
    // Row 0 of the table belongs to bit 1, and bit 0 is not looked at. Claims of 6 (binary 110)
    // cover rows 0 and 1, so next becomes 2.
    int next = 0;
    while (next < static_cast<int>(gifts.size()) && claimed >> (next + 1) & 1) ++next;
    const bool left = next < static_cast<int>(gifts.size());
    const int level = attribute(ACTOR_PROP_LEVEL);
    showButton(levelGiftButton, left);
    // left is tested first, because next is past the last row once every gift is claimed.
    gifts_.show(left && level >= cellNumber(tableRow(gifts, next), "level"), "");
}

// The gift is due while its data is at least 1 and its prize flag still 0. Results of other
// activities leave the dot alone.
void MainLayer::activityChanged(const ActorActivityResultAck& answer) {
    if (answer.nactivityid() == dailyGift)
        dailyGiftDue_ = answer.nactivitydata() >= 1 && answer.nprizeflag() == 0;
}

// The message is only a signal: showNews takes the count from the mail manager, which has to fetch
// it first.
void MainLayer::mailAnnounced(const NewMailCount&) { ModelMgr::instance()->getMailMgr()->requestMail(); }

void MainLayer::energyClockTold(const EnergyRevertTickAck& answer) {
    energy_ = Countdown(answer.nlefttick());
}

void MainLayer::bossTold(const WorldBossInitAck& answer) {
    GameGlobal::instance()->setWorldBossCurHP(answer.ncurhp());
}

void MainLayer::soulShopTold(const SecretStoreAck& answer) {
    // After a refusal the running countdown stays as it was.
    if (!succeeded(answer)) return popTip(ModelMgr::instance()->getErrorCodeInfo(answer.rescode()));
    soulShop_.reset();
    // A countdown of 0 would count as finished on the next second, and runSoulShopClock would
    // announce new goods and ask again.
    if (answer.nrefreshcd() > 0) soulShop_ = Countdown(answer.nrefreshcd());
}
