// Hunting in the seams: once by a tap, or on and on.

#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/gem/gem_main_layer.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/model/vip.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

constexpr char climbTimer[] = "climb";
constexpr int letters = 24;

bool mayHuntOn() { return models().getVIP()->getGemOneKeyConfig(); }
bool awaitsHunt() { return QXNet::instance()->isWaitTheMsg(MessageId::StoneFindAck); }

}  // namespace

// The answer comes to lightsCame(). Until the first one, lights_ is empty and the seams take no
// taps.
void GemMainLayer::askForLights() {
    StoneFindDataReq request;
    request.set_lreqtype(static_cast<int>(kind_));
    sendMessage(MessageId::StoneFindDataReq, &request);
}

void GemMainLayer::lightsCame(const StoneFindDataAck& answer) {
    // The answer repeats the kind that was asked for; lights of the other kind must not replace
    // those on this screen.
    if (answer.lreqtype() != static_cast<int>(kind_)) return;
    lights_.assign(answer.finddata().begin(), answer.finddata().end());
    tower_->setLights(lights_);
}

// Levels count from 1 and lights_ from 0, so level 3 is lights_[2]. An unlit seam leads to an
// offer to light it, and a tap on a lit one also ends hunting on.
void GemMainLayer::towerCallback(int level) {
    if (level > static_cast<int>(lights_.size())) return;
    if (!lights_[static_cast<size_t>(level - 1)]) return askToLight(level);
    stopClimb();
    // One hunt at a time: huntedLevel_ can hold the level of only one.
    if (awaitsHunt()) return;
    kind_ == GemHunt::forCoins ? void(hunt(level)) : askToHunt(level);
}

void GemMainLayer::askToHunt(int level) {
    const std::string question = fillText(
        gameText("GEMHOUSE_HUNT"), {tower_->seamName(level), std::to_string(tower_->huntPrice(level))});
    QXYesNoDialog::ask(this, markedUp(question, letters), [this, level](bool yes) {
        // Asked again here, as a hunt may have been sent while the question stood open.
        if (yes && !awaitsHunt()) hunt(level);
    });
}

void GemMainLayer::askToLight(int level) {
    const int price = tower_->lightPrice(level);
    if (price <= 0) return;
    if (!mayHuntOn()) return popTip(gameText("TIPS_DIANLIANG"));
    QXYesNoDialog::ask(
        this, markedUp(fillText(gameText("TIPS_DIANGLIANG_TISHI"), {std::to_string(price)}), letters),
        [this, level, price](bool yes) {
            if (!yes || awaitsHunt()) return;
            if (!canPay(Currency::ingots, price)) return;
            sendHunt(level, true);
        });
}

bool GemMainLayer::hunt(int level) {
    const Currency currency = kind_ == GemHunt::forIngots ? Currency::ingots : Currency::coins;
    if (!canPay(currency, tower_->huntPrice(level))) return false;
    if (isGemBagFull()) return popTip(gameText("UI_GEM_FULL")), false;
    if (!sendHunt(level, false)) return false;
    huntedLevel_ = level;
    // A hunt uses up the light of its seam, except at level 1, and only once the request has gone
    // out. With lights 1, 0, 1 a hunt at level 3 leaves 1, 0, 0.
    if (level > 1) lights_[static_cast<size_t>(level - 1)] = 0;
    tower_->setLights(lights_);
    return true;
}

// Lighting and hunting share one request and one answer, so awaitsHunt() holds for both.
bool GemMainLayer::sendHunt(int level, bool lights) {
    StoneFindReq request;
    request.set_lid(level);
    request.set_ldirect(lights);
    request.set_lrmbtype(static_cast<int>(kind_));
    return sendMessage(MessageId::StoneFindReq, &request);
}

void GemMainLayer::hunted(const StoneFindAck& answer) {
    refresh();
    if (!raiseResultCode(answer.rescode())) {
        stopClimb();
        // hunt() has already put the light out, so after a refusal the true state has to come from
        // the server.
        return askForLights();  // the seam may still be lit
    }
    tellLesson(GUIDE_NOTIFY_ID_NETRESULT);
    const auto& gems = models().getStoneModel();
    // The gem named is the last one in the model. Hunting on shows no such text.
    if (answer.lisdropstone() && !climbing_ && !gems.empty())
        QXFloatTipsMgr::addFloatText(
            fillText(gameText("TIP_HUODE_BAOSHI"), {gems.rbegin()->second->getGemName()}), letters,
            look::green, tower_->level(huntedLevel_)->worldBox().centre() + engine::Vec2{0, 80});
    const int next = answer.lnextid();
    // The answer names the next seam by its level: 2 sets lights_[1]. Zero, or a level beyond the
    // list, lights nothing.
    if (next > 0 && next <= static_cast<int>(lights_.size())) lights_[static_cast<size_t>(next - 1)] = 1;
    tower_->setLights(lights_);
}

void GemMainLayer::toggleClimb() {
    constexpr float rest = 0.5f;
    if (!mayHuntOn()) return popTip(gameText("TIPS_YIJIANXUNBAO"));
    if (climbing_) return stopClimb();
    climbing_ = true;
    climb_->setBackGroudImage("ui/gem/tingzhixunbao.png");
    // The timer only gives the pace; climb() lets a tick pass while an answer is awaited.
    schedule(climbTimer, rest, [this](float) { climb(); });
}

void GemMainLayer::climb() {
    if (!QXNet::instance()->isConnected()) return stopClimb();
    if (awaitsHunt()) return;
    // Searched from the end, for the highest lit seam. With lights 1, 0, 1, 0, 0, 0 the search
    // stops at the third, and rend() minus that iterator is 3, which is its level counted from 1.
    const auto highest = std::find_if(lights_.rbegin(), lights_.rend(), [](int light) { return light != 0; });
    if (highest == lights_.rend() || !hunt(static_cast<int>(lights_.rend() - highest))) stopClimb();
}

void GemMainLayer::stopClimb() {
    // Can be called at any time: when no climb is on, the timer and the picture are left alone.
    if (!std::exchange(climbing_, false)) return;
    unschedule(climbTimer);
    climb_->setBackGroudImage("ui/gem/yijianpata.png");
}
