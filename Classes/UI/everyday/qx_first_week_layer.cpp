/*
 * Keeps one state for each of seven days, unpacked from the server's answer about activity 13, and
 * draws stamps and marks for them over panels that are built once in init. Claiming sends one
 * request per open day and queues the day numbers; each reply belongs to the front of that queue.
 * The marks live in a node of their own, which show clears and fills again. A granted claim for
 * today closes the window after its stamp has landed.
 */
#include "Classes/UI/everyday/qx_first_week_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/mainlayer/hub_rules.h"
#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/text/label.h"

bool QXFirstWeekLayer::isGet = false;

namespace {

constexpr int activity = 13;
constexpr engine::Size weekSize{900, 400}, frame{112, 172};
constexpr engine::Vec2 amountAt{0, -58};
constexpr float firstDay = 90, step = 120, daysAt = 218;

// Days count from 0 here, in the table key and in the claim request alike; only the caption adds
// 1.
int ingotsOf(int day) {
    return cellNumber(tableRow(JsonConfig::instance()->readJsonConfig("week_sign", true), day), "rmb");
}

// Day 0 stands at x 90 and day 6 at 90 + 6 * 120 = 810, which leaves the same 90 free at the right
// of the 900 wide window.
engine::Vec2 placeOf(int day) { return {firstDay + step * static_cast<float>(day), daysAt}; }

void addDay(engine::Node* board, int day) {
    constexpr engine::Vec2 captionAt{0, 62}, iconAt{0, 8};
    constexpr int precious = 600, ingots = 2;
    const engine::Vec2 at = placeOf(day);
    addPanel(board, at, frame);
    addText(board, gameText("SIGN_DAY") + std::to_string(day + 1), at + captionAt, look::heading.sized(20));
    engine::Node* icon = QXModelIcon::getXXIcon(ingots, 0, false);
    icon->setPosition(at + iconAt);
    board->addChild(icon);
    const int amount = ingotsOf(day);
    addText(board, std::to_string(amount), at + amountAt, amount >= precious ? look::title : look::body);
}

}  // namespace

bool QXFirstWeekLayer::init() {
    constexpr engine::Vec2 hintAt{450, 326}, claimAt{450, 66};
    HubWindow::init();
    board_ = addWindow(this, weekSize, gameText("WEEK_TITLE"));
    hint_ = addText(board_, gameText("WEEK_HINT"), hintAt, look::quiet);
    for (int day = 0; day < days; ++day) addDay(board_, day);
    marks_ = engine::Node::create();
    board_->addChild(marks_, 1);
    claim_ = addButton(board_, {"ui/mission/lingqu_hs.png", claimAt, claimButton}, [this] { claim(); });
    // states_ starts with all days closed, so the button is grey until the first answer arrives.
    showClaimable();
    onReply<MessageId::ActorActivityDataAck>(this, &QXFirstWeekLayer::told);
    onReply<MessageId::ActorActivityAck>(this, &QXFirstWeekLayer::answered);
    return true;
}

void QXFirstWeekLayer::onEnter() {
    HubWindow::onEnter();
    ask();
}

void QXFirstWeekLayer::ask() {
    ActorActivityDataReq request;
    request.set_nactivityid(activity);
    sendMessage(MessageId::ActorActivityDataReq, &request);
}

void QXFirstWeekLayer::told(const ActorActivityDataAck& answer) {
    constexpr int claimableFrom = 16;
    // The message carries an activity number, so answers about other activities are passed over.
    if (answer.nactivityid() != activity) return;
    const bool runs = succeeded(answer);
    if (runs) {
        told_ = true;
        const int flags = answer.nprizeflag();
        // Counted up to server time and not to the clock of the device, which the player can set.
        today_ = daysBetween(answer.nactivitydata(), global().getServerTime());
        // The low bits hold the claimed days, the bits from 16 up the open ones. With flags
        // 0x00040003 bits 0 and 1 make days 0 and 1 claimed, bit 18 makes day 2 open (18 - 16),
        // and days 3 to 6 are closed. Claimed is tested first and wins if both bits are set.
        for (int day = 0; day < days; ++day)
            states_[static_cast<size_t>(day)] = flags >> day & 1                     ? claimed
                                                : flags >> (day + claimableFrom) & 1 ? open
                                                                                     : closed;
        show();
    }
    // A failed answer leaves the days on screen as they were but clears this flag. After the week
    // an open gift still keeps it set.
    global().g_firstWeek = runs && (claimable() > 0 || today_ <= days);
}

void QXFirstWeekLayer::show() {
    showClaimable();
    hint_->setText(gameText(isOver() ? "WEEK_OVER" : "WEEK_HINT"));
    marks_->removeAllChildren();
    // With today_ at 2, days 0 to 2 get marks and later ones stay bare. Today's frame is added
    // before the stamp, so that the stamp lies over it.
    for (int day = 0; day < days && day <= today_; ++day) {
        const State state = states_[static_cast<size_t>(day)];
        if (day == today_) addPicture(marks_, {"ui/activity/xuanzhonggezi.png", placeOf(day)});
        if (state == claimed) addStamp(marks_, placeOf(day) + amountAt);
        if (state == closed) addPicture(marks_, {"ui/activity/guoqi.png", placeOf(day) + amountAt});
    }
}

// It still answers, and tells why not.
void QXFirstWeekLayer::showClaimable() { setGrey(claim_->getBackgroundSprite(), claimable() == 0); }

void QXFirstWeekLayer::claim() {
    // Without an answer the open days are unknown, so a press asks for them again instead of
    // claiming.
    if (!told_) return ask();
    claims_.clear();
    for (int day = 0; day < days && day <= today_; ++day) {
        if (states_[static_cast<size_t>(day)] != open) continue;
        ActorActivityReq request;
        request.set_nactivityid(activity);
        request.set_nreqtype(day);
        // A send that fails ends the loop; the days sent before it stay queued for their answers.
        if (!sendMessage(MessageId::ActorActivityReq, &request)) return;
        claims_.push_back(day);
        isGet = true;
    }
    if (claims_.empty()) popTip(gameText(isOver() ? "WEEK_OVER" : "WEEKPRIZE_GET"));
}

// The servers answer in order, without naming the day.
void QXFirstWeekLayer::answered(const ActorActivityAck& answer) {
    constexpr float between = 0.5f, rest = 0.5f;
    constexpr engine::Vec2 prizeAt{512, 484};
    // With an empty queue there is no day to credit, and front() would be undefined.
    if (answer.nactivityid() != activity || claims_.empty()) return;
    const int day = claims_.front();
    // The day leaves the queue before the result is looked at, so a refused claim does not shift
    // the days of the answers behind it.
    claims_.pop_front();
    if (!raiseResultCode(answer.rescode())) return ask();
    states_[static_cast<size_t>(day)] = claimed;
    showClaimable();
    effects().beginGetPrize(prizeAt.x, prizeAt.y);
    effects().addGetPrize(gameText("EXCHANGE_INFO_GETRMB", {ingotsOf(day)}));
    effects().endGetPrize();
    // Spaces out stamps whose answers arrive together: the first falls at once, the second after
    // 0.5 seconds, the third after 1.
    const float wait = between * static_cast<float>(landed_++);
    strike(addStamp(marks_, placeOf(day) + amountAt), wait);
    // Claims go out in ascending order, so within one round today's answer comes last and closing
    // on it cuts off no earlier stamp.
    if (day == today_)
        runAction(engine::sequence({engine::delay(wait + stampSeconds + rest), engine::removeSelf()}));
}
