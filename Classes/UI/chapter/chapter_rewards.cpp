// What the servers do for a chapter: rewards for its stars, and the day's fights once more.

#include <algorithm>

#include "Classes/UI/chapter/chapter_view.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/client_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapter_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

// The VIP model is asked at each call and the figure is not kept, so the checks that use it go by
// its present value.
int resetsAllowed() { return ModelMgr::instance()->getVIP()->getHeroChapterResetTimesConfig(); }

// Parts of the bonus that are zero are left out, and so is an item whose model has no name.
void tellGain(const ChapterBonus& bonus) {
    constexpr engine::Vec2 prizesAt{512, 484};
    effects().beginGetPrize(prizesAt.x, prizesAt.y);
    if (bonus.money > 0) effects().addGetPrizeMoney(bonus.money);
    if (bonus.rmb > 0) effects().addGetPrizeItem(gameText("UI_0006"), bonus.rmb);
    for (const auto& [model, count] : bonus.items)
        if (const std::string name = QXModelIcon::getName(model); !name.empty())
            effects().addGetPrizeItem(name, count);
    effects().endGetPrize();
}

}  // namespace

// Only the request goes out here. The bonus stays unclaimed until bonusClaimed gets the servers'
// answer.
void ChapterView::claim(int bonus) {
    ChapterStarShopReq request;
    request.set_lid(bonus);
    sendMessage(MessageId::ChapterStarShopReq, &request);
    QX2GuideManager::getInstance()->trigged("click_rect");
}

// The test of claimed lets a second answer for the same bonus pass without telling the gain twice.
void ChapterView::bonusClaimed(const ChapterStarShopAck& answer) {
    ChapterBonus* bonus = chapter().getChapterBonus(answer.lid());
    if (!raiseResultCode(answer.rescode()) || !bonus || bonus->claimed) return;
    tellGain(*bonus);
    // Must come before showContent, since addBonus reads claimed to choose between a live icon and
    // a grey, ticked one.
    bonus->claimed = true;
    showContent();
}

void ChapterView::askResets() {
    constexpr int prices = 1;
    resetPrice_ = clientConfigNumber(prices, "GetRMBCostHeroChapter", resetPrice_);
    if (resetsAllowed() <= 0) return;
    HInstanceResetQueryReq request;
    request.set_nchapterid(id_);
    sendMessage(MessageId::HInstanceResetQueryReq, &request);
}

// An answer for another chapter leaves the count as it was.
void ChapterView::resetsTold(const HInstanceResetQueryAck& answer) {
    if (raiseResultCode(answer.rescode()) && answer.nchapterid() == id_) resetsToday_ = answer.nresetcount();
}

// Two refusals with different texts: no resets at all, or all used. With 2 allowed and 2 made
// today, 2 >= 2 refuses.
void ChapterView::offerReset() {
    if (resetsAllowed() <= 0) return popTip(gameText("TIP_CHAPTER_RESETCANNOT"));
    if (resetsToday_ >= resetsAllowed()) return popTip(gameText("TIP_CHAPTER_RESETMAX"));
    std::string question = gameText("TIP_CHAPTER_RESET", {resetPrice_});
    const auto& stages = chapter().getPoints();
    // One stage with fights left today is enough to add the second line to the question.
    if (std::any_of(stages.begin(), stages.end(),
                    [](const auto& stage) { return stage.second->todayRemain > 0; }))
        question += "\n(" + gameText("TIP_CHAPTER_RESETTIP") + ')';
    // The dialog may outlive this view, so it holds only a weak reference and tests it before the
    // reset.
    QXDialogTips::popTips(question, TipKind::question)
        ->setCloseCallBack([view = engine::Weak<ChapterView>(this)](bool ok) {
            if (ok && view) view->reset();
        });
}

void ChapterView::reset() {
    const int ingots = attribute(ACTOR_PROP_RMB);
    // A price of zero or less skips this check. With 250 ingots and a price of 300 the exchange
    // layer opens and no request is sent.
    if (resetPrice_ > 0 && ingots < resetPrice_) return QXRMBExchangeLayer::rmbExchangeLayer(this);
    HInstanceResetReq request;
    request.set_nchapterid(id_);
    sendMessage(MessageId::HInstanceResetReq, &request);
}

void ChapterView::chapterReset(const HInstanceResetAck& answer) {
    if (!raiseResultCode(answer.rescode()) || answer.nchapterid() != id_) return;
    // The answer is applied to the model and the count here, without asking the servers again.
    // Drawing comes last so that it shows the new state.
    chapter().resetTodayRemain();
    ++resetsToday_;
    showContent();
}
