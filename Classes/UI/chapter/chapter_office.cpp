/*
 * Speaks with the server about one chapter: claiming its star bonuses and resetting its stages for
 * ingots. Requests go out without changing the model; the handlers registered in init do that once
 * the answer arrives, and then call changed_ so that the owner can redraw. How many resets were
 * used today is asked on entering and again after each reset.
 */
#include "Classes/UI/chapter/chapter_office.h"

#include <algorithm>

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/config/client_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

int resetsAllowed() { return ModelMgr::instance()->getVIP()->getHeroChapterResetTimesConfig(); }

}  // namespace

Gains gainsOf(const ChapterBonus& bonus) {
    Gains gains;
    addGain(gains, gain::coins, bonus.money);
    addGain(gains, gain::ingots, bonus.rmb);
    for (const auto& [model, count] : bonus.items) addGain(gains, model, count);
    return gains;
}

// The callback must not be empty, since the handlers call it unchecked.
bool ChapterOffice::init(int chapter, std::function<void()> changed) {
    id_ = chapter;
    changed_ = std::move(changed);
    onReply<MessageId::HInstanceResetQueryAck>(this, &ChapterOffice::resetsTold);
    onReply<MessageId::HInstanceResetAck>(this, &ChapterOffice::chapterReset);
    onNotice(this, describe(MessageId::HeroInstanceResetAck), &ChapterOffice::dayBegan);
    onReply<MessageId::ChapterStarShopAck>(this, &ChapterOffice::bonusClaimed);
    onReply<MessageId::ChapterStarShopFlagAck>(this, &ChapterOffice::rewardsTold);
    return true;
}

ChapterModel& ChapterOffice::chapter() const { return *models().getChapters()->getChapter(id_, true); }

void ChapterOffice::claim(int bonus) {
    ChapterStarShopReq request;
    request.set_lid(bonus);
    sendMessage(MessageId::ChapterStarShopReq, &request);
    QX2GuideManager::getInstance()->trigged("click_rect");
}

void ChapterOffice::bonusClaimed(const ChapterStarShopAck& answer) {
    ChapterBonus* bonus = chapter().getChapterBonus(answer.lid());
    // A bonus already marked as claimed is passed over, so a repeated answer does not announce the
    // gains twice. The mark is set before changed_, which may read it.
    if (!raiseResultCode(answer.rescode()) || !bonus || bonus->claimed) return;
    tellGains(gainsOf(*bonus));
    bonus->claimed = true;
    changed_();
}

void ChapterOffice::onEnter() {
    Node::onEnter();
    // The price held so far serves as the fallback.
    price_ = clientConfigNumber(priceRules, "GetRMBCostHeroChapter", price_);
    askForResets();
}

void ChapterOffice::askForResets() {
    if (resetsAllowed() <= 0) return;
    HInstanceResetQueryReq request;
    request.set_nchapterid(id_);
    sendMessage(MessageId::HInstanceResetQueryReq, &request);
}

void ChapterOffice::resetsTold(const HInstanceResetQueryAck& answer) {
    // The answer names its chapter, and a count meant for another one must not overwrite this one.
    if (raiseResultCode(answer.rescode()) && answer.nchapterid() == id_) resetsToday_ = answer.nresetcount();
}

void ChapterOffice::offerReset() {
    // Two different refusals: an allowance of 0 means no resets at all, while 2 used out of 2
    // means none left today.
    if (resetsAllowed() <= 0) return popTip(gameText("TIP_CHAPTER_RESETCANNOT"));
    if (resetsToday_ >= resetsAllowed()) return popTip(gameText("TIP_CHAPTER_RESETMAX"));
    std::string question = gameText("TIP_CHAPTER_RESET", {price_});
    const auto& stages = chapter().getPoints();
    // One stage with attempts left is enough to add the hint to the question.
    if (std::any_of(stages.begin(), stages.end(),
                    [](const auto& stage) { return stage.second->todayRemain > 0; }))
        question += "\n(" + gameText("TIP_CHAPTER_RESETTIP") + ')';
    // The dialog may outlive this node, hence the weak reference: a late yes then does nothing.
    QXDialogTips::popTips(question, TipKind::question)
        ->setCloseCallBack([view = engine::Weak<ChapterOffice>(this)](bool ok) {
            if (ok && view) view->reset();
        });
}

void ChapterOffice::reset() {
    // A price of 0 needs no check of the purse.
    if (price_ > 0 && !canPay(Currency::ingots, price_)) return;
    HInstanceResetReq request;
    request.set_nchapterid(id_);
    sendMessage(MessageId::HInstanceResetReq, &request);
}

void ChapterOffice::chapterReset(const HInstanceResetAck& answer) {
    if (!raiseResultCode(answer.rescode()) || answer.nchapterid() != id_) return;
    chapter().resetTodayRemain();
    // The new count comes from the server instead of being added up here, so it may still be the
    // old one when changed_ runs.
    askForResets();
    changed_();
}

// Starts the count afresh without asking the server.
void ChapterOffice::dayBegan() {
    resetsToday_ = 0;
    changed_();
}
