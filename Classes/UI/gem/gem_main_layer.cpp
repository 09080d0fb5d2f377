/*
 * Builds the gem house out of a bag, a tower of seams and the balances, and handles dragging,
 * merging and selling. An order goes out as a request, and its reply handler calls refresh(),
 * which fills the bag anew from the model. effect_ and saleTotal_ keep, from request to reply,
 * what is shown once the server agrees. Entering the screen asks for the lights, and leaving it
 * ends hunting on.
 */
#include "Classes/UI/gem/gem_main_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/effects/gains.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"

namespace {

constexpr engine::Vec2 gemsAt{512, 526}, towerPanelAt{512, 150}, priceHintAt{512, 250}, coinsAt{92, 335},
    ingotsAt{258, 335};
constexpr engine::Size gemsPanel{964, 284}, towerPanel{964, 250};
// Widest the coins may get: from 92 they reach 204 at most, short of the ingots' icon at 230.
constexpr float coinsRoom = 112;
constexpr BagPages::Layout gemsLayout{1, 10, 3, {944, 272}, {40, 390}, {54, 222}, {93, -86}, {}, {}};

}  // namespace

bool GemMainLayer::init(GemHunt kind) {
    kind_ = kind;
    addPage(this, gameText("GEMHOUSE_TITLE"));
    addLessons(this, {due::gemHouse});
    addPanel(this, gemsAt, gemsPanel);
    addPanel(this, towerPanelAt, towerPanel);
    bag_ = GemBag::create(gemsLayout, this);
    addChild(bag_);
    tower_ = GemTower::create(kind, [this](int level) { towerCallback(level); });
    tower_->setPosition({towerPanelAt.x - GemTower::size.width / 2, 26});
    addChild(tower_);
    if (kind == GemHunt::forCoins) addText(this, gameText("GEMHOUSE_HINT"), priceHintAt, look::quiet);
    addBalances();
    addButton(this, {"ui/gem/qianwang.png", {490, 335}}, [] { openOrTell(screens::inlayGems, {2, 0}); });
    addButton(this, {"ui/gem/yijianshouchu.png", {680, 335}}, [this] { oneKeySell(); });
    // The button takes taps even from a player who may not hunt on; toggleClimb() then tells him
    // so.
    climb_ = addButton(
        this,
        {models().getVIP()->getGemOneKeyConfig() ? "ui/gem/yijianpata.png" : "ui/gem/yijianxunbaohuise.png",
         {890, 335}},
        [this] { toggleClimb(); });
    climb_->setVisible(kind == GemHunt::forCoins);  // nobody spends ingots without a look
    refresh();

    // The handlers write to the bag, the tower and the labels, so these have to exist first.
    onReply<MessageId::StoneFindDataAck>(this, &GemMainLayer::lightsCame);
    onReply<MessageId::StoneFindAck>(this, &GemMainLayer::hunted);
    onReply<MessageId::StoneDevourAck>(this, &GemMainLayer::merged);
    onReply<MessageId::SaleGoodsAck>(this, &GemMainLayer::sold);
    onReply<MessageId::ObjectPropUpdate>(this, &GemMainLayer::playerChanged);
    // Without an answer hunted() doesn't run, so the climb has to be ended from here.
    onUnanswered(this, {MessageId::StoneFindAck}, &GemMainLayer::stopClimb);
    return true;
}

void GemMainLayer::addBalances() {
    constexpr engine::Vec2 iconBefore{-28, 0};
    addPicture(this, {"ui/public/tongbi.png", coinsAt + iconBefore});
    addPicture(this, {"ui/public/yuanbao.png", ingotsAt + iconBefore});
    coins_ = addLeftText(this, "", coinsAt, look::body);
    ingots_ = addLeftText(this, "", ingotsAt, look::body);
    showBalances();
}

void GemMainLayer::showBalances() {
    coins_->setText(amountText(attribute(ACTOR_PROP_COINS)));
    shrinkToFit(coins_, coinsRoom);
    ingots_->setText(amountText(attribute(ACTOR_PROP_RMB)));
}

// While an order is on its way, gems come and go one by one.
void GemMainLayer::playerChanged(const ObjectPropUpdate&) {
    showBalances();
    // Balances follow at once, but the bag waits: hunted(), merged() and sold() each refresh it
    // when their answer is in.
    if (!QXNet::instance()->isWaitAnyOf(
            {MessageId::StoneFindAck, MessageId::StoneDevourAck, MessageId::SaleGoodsAck}))
        refresh();
}

void GemMainLayer::onEnter() {
    Layer::onEnter();
    askForLights();
}

void GemMainLayer::onLeave() {
    stopClimb();
    Layer::onLeave();
}

void GemMainLayer::refresh() {
    // A carried icon goes back to its place first, because show() may remove icons.
    carried_.putBack();
    bag_->show(looseGems(true));
}

void GemMainLayer::nodeTouchMoved(engine::Node* icon, engine::Touch* touch) {
    // No dragging during a climb, where each answer refreshes the bag and would pull the gem from
    // the finger.
    if (!climbing_) carried_.follow(static_cast<GemItem*>(icon), touch);
}

void GemMainLayer::nodeTouchEnded(engine::Node* node, engine::Touch* touch) {
    // Keeps the icon alive to the end of the method, even if it leaves the bag meanwhile.
    const engine::Ref<GemItem> icon(static_cast<GemItem*>(node));
    const auto dropped = carried_.letGo(touch);
    if (!dropped) {
        if (!carried_.icon() && CarriedIcon::isTap(*touch))
            showGemTips(this, *icon->getStoneModel(), icon->worldBox().centre());
        return;
    }
    const engine::Size size = icon->contentSize();
    // The drop point is the icon's middle, and the rectangle starts half a size before it: an icon
    // of 80 by 80 dropped at 200, 300 covers from 160, 260.
    const int target = bag_->under({dropped->at - engine::Vec2{size.width, size.height} * 0.5f, size}, false);
    GemItem* other = bag_->at(target);
    if (!other || other == icon) return;
    // Slot -1 marks a gem as loose. Both are, so the equipment id of 0 passed below goes unused.
    const auto placeOf = [](const GemItem* gem) { return GemPlace{-1, gem->getStoneModel()->getDBId()}; };
    askToMerge(this, 0, {icon, placeOf(icon)}, {other, placeOf(other)},
               [this](const MergeRequest& request, const MergeEffect& effect) {
                   // Checked when the player agrees, not when he is asked, since effect_ has room
                   // for one merge only.
                   if (QXNet::instance()->isWaitTheMsg(MessageId::StoneDevourAck)) return;
                   effect_ = effect;
                   sendGemRequest(request.id, *request.body, request.spent);
               });
}

void GemMainLayer::merged(const StoneDevourAck& answer) {
    // Taken out before the result is known, so that a refused merge leaves nothing for a later
    // answer to play.
    const auto effect = std::exchange(effect_, {});
    refresh();
    if (!raiseResultCode(answer.rescode())) return stopClimb();
    QXVol::playEffect(VOL_EMBED_GEM_LOAD);
    if (effect) playMerge(this, *effect);
}

void GemMainLayer::oneKeySell() {
    if (QXNet::instance()->isWaitTheMsg(MessageId::SaleGoodsAck)) return;
    SaleGoodsReq request;
    int total = 0;
    for (const StoneModel* gem : looseGems(true)) {
        // Gems without a price are kept. Of prices 0, 50 and 30, two ids are sent and the total is
        // 80.
        if (gem->getPrice() <= 0) continue;
        total += gem->getPrice();
        request.add_lgoodsdbid(gem->getDBId());
    }
    if (total == 0) return popTip(gameText("UI_SELL_FAIL"));
    saleTotal_ = total;
    sendMessage(MessageId::SaleGoodsReq, &request);
}

void GemMainLayer::sold(const SaleGoodsAck& answer) {
    refresh();
    // Cleared on a refusal as well; the gain is told only when the server agrees.
    const int total = std::exchange(saleTotal_, 0);
    if (!raiseResultCode(answer.rescode())) return stopClimb();
    if (total > 0) tellGains({{gain::coins, total}});
}
