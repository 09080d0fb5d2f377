/*
 * Shows two of the day's gifts in a window and lets the player fetch the one that is due. ask
 * requests the day's state, told takes the next gift and the seconds played from the answer, and
 * showGifts draws the pair from these. From then on tick counts the seconds and redraws when the
 * wait is over. A claim changes nothing by itself: claimed tells the gains and asks again, so the
 * pictures follow the servers' answer.
 */
#include "Classes/UI/mainlayer/online_rewards.h"

#include <algorithm>

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/effects/gains.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/mainlayer/hub_rules.h"
#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/text/label.h"

namespace {

// The same number as MainLayer's onlineRewards; the two must change together. As two gifts are
// shown, the last pair begins at gifts - 1.
constexpr int activity = 110, gifts = 6;
constexpr engine::Size size{620, 400};

// A day and number without a row give the shared null value, so the reference can be used either
// way.
const Json::Value& rowOf(int day, int number) {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("online_bonus", true))
        if (cellNumber(row, "day") == day && cellNumber(row, "line") == number) return row;
    return Json::Value::nullSingleton();
}

// Of the columns the first that gives something counts.
PairObject gainIn(const Json::Value& row) {
    // A row without a bonus, with money 0 and yuanbao 50, gives 50 ingots. Of several groups in
    // bonus only the first is read.
    const auto goods = readGroups(cellText(row, "bonus"), 2);
    if (!goods.empty()) return {goods[0][0], goods[0][1]};
    for (const auto& [column, kind] :
         {std::pair{"money", gain::coins}, {"yuanbao", gain::ingots}, {"hero_point", gain::generalPoints}})
        if (const int amount = cellNumber(row, column)) return {kind, amount};
    return {};
}

int today() { return rewardDay(attribute(ACTOR_PROP_REGISTERED), GameGlobal::instance()->getServerTime()); }

}  // namespace

// While gift 3 is still running, 2 and 3 are shown, the fetched one beside the awaited one; once
// it is due, 3 and 4. The limits keep gift 1 from giving 0 and gift 6 from giving a pair past the
// end. A next of 0 means all are claimed and shows 5 and 6.
int OnlineRewards::firstShown(int next, bool isDue) {
    if (next == 0) return gifts - 1;
    return std::clamp(isDue ? next : next - 1, 1, gifts - 1);
}

bool OnlineRewards::init() {
    QXBlockTouchLayer::init();
    frame_ = addWindow(this, size, gameText("ONLINE_TITLE"));
    if (today() == 0)
        addText(frame_, gameText("ONLINE_OVER"), {size.width / 2, size.height / 2}, look::body);
    else
        addText(frame_, gameText("ONLINE_HINT"), {size.width / 2, size.height - 78}, look::quiet);
    // A node of their own lets showGifts clear the gifts without taking the title and the hint
    // away.
    gifts_ = engine::Node::create();
    frame_->addChild(gifts_);
    onReply<MessageId::ActorActivityDataAck>(this, &OnlineRewards::told);
    onReply<MessageId::ActorActivityAck>(this, &OnlineRewards::claimed);
    return true;
}

void OnlineRewards::onEnter() {
    QXBlockTouchLayer::onEnter();
    ask();
}

void OnlineRewards::ask() {
    // Kept with the request, so that gifts, claims and gains are read for one day until tick sees
    // that another has begun.
    day_ = today();
    ActorActivityDataReq request;
    request.set_nactivityid(activity);
    sendMessage(MessageId::ActorActivityDataReq, &request);
}

void OnlineRewards::told(const ActorActivityDataAck& answer) {
    // The hub's requests for other activities are answered by the same message, so the number has
    // to be checked.
    if (answer.nactivityid() != activity || !succeeded(answer) || day_ == 0) return;
    next_ = nextOnlineReward(day_, answer.nprizeflag());
    played_ = answer.nactivitydata();
    showGifts();
    schedule("played", 1, [this](float) { tick(); });
}

// Goes below zero once the gift is due: a time of 600 with 650 seconds played gives -50.
int OnlineRewards::secondsLeft() const { return cellNumber(rowOf(day_, next_), "time") - played_; }

// Each day has gifts of its own, and begins at midnight.
void OnlineRewards::tick() {
    // Nothing may follow removeFromParent, as the window can be gone after it. ask sets day_ to
    // the new day, so one change of day sends one request.
    if (day_ != today()) return today() == 0 ? removeFromParent() : ask();
    ++played_;
    // There is no countdown when the gift is due or all are claimed, and then nothing needs
    // drawing each second.
    if (!countdown_) return;
    secondsLeft() > 0 ? countdown_->setText(durationText(secondsLeft())) : showGifts();
}

void OnlineRewards::showGifts() {
    constexpr float besideMiddle = 140;
    gifts_->removeAllChildren();
    // The label went with the other children, and tick would write to it through the old pointer.
    countdown_ = nullptr;
    const int first = firstShown(next_, secondsLeft() <= 0);
    addGift(size.width / 2 - besideMiddle, first);
    addGift(size.width / 2 + besideMiddle, first + 1);
}

void OnlineRewards::addGift(float x, int number) {
    constexpr float iconY = 210, stateY = 78;
    const PairObject gift = gainIn(rowOf(day_, number));
    // A number without a row or without a gain leaves its place empty.
    if (gift.value <= 0) return;
    addPanel(gifts_, {x, 170}, {240, 260});
    engine::Node* icon = QXModelIcon::getModelIcon(gift.id, gift.value);
    icon->setPosition({x, iconY});
    gifts_->addChild(icon);
    const engine::Vec2 stateAt{x, stateY};
    // Gifts after the next one match none of these cases and show just their icon.
    if (next_ == 0 || number < next_) {
        addPicture(gifts_, {"ui/public/yiling.png", stateAt});
    } else if (number == next_ && secondsLeft() <= 0) {
        addButton(gifts_, {"ui/public/lingqu_on.png", stateAt}, [this] { claim(); });
    } else if (number == next_) {
        countdown_ = addText(gifts_, durationText(secondsLeft()), stateAt, look::heading);
    }
}

void OnlineRewards::claim() {
    ActorActivityReq request;
    request.set_nactivityid(activity);
    // The request type carries the number of the gift here.
    request.set_nreqtype(next_);
    sendMessage(MessageId::ActorActivityReq, &request);
}

void OnlineRewards::claimed(const ActorActivityAck& answer) {
    if (answer.nactivityid() != activity) return;
    // next_ still names the gift that was claimed; the answer to ask below moves it on.
    if (raiseResultCode(answer.rescode())) tellGains({gainIn(rowOf(day_, next_))});
    ask();  // a refusal may mean that it has been claimed before
}
