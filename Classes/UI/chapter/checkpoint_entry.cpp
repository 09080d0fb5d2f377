// The way from a stage into its battle, and whatever stands in it.

#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/chapter/stage_facts.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/battle/way_in.h"
#include "Classes/config/client_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/send.h"
#include "Classes/platform/metaps_wrapper.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"

void CheckpointView::fight(int difficulty) {
    // Set before the checks, so the chosen difficulty is remembered even if the fight is refused.
    GameGlobal::instance()->g_level_id = difficulty;
    if (!mayFight(*stage_, difficulty)) return;
    // Raised before leave is asked for, because leaveGiven ignores any answer while it is false.
    waits_ = true;
    askForLeave(*stage_, difficulty);
}

// The battle begins only here, once the servers have agreed. An answer that comes while this view
// has asked for nothing is dropped.
void CheckpointView::leaveGiven(const ActorPassIDAck& answer) {
    if (!raiseResultCode(answer.rescode()) || !waits_) return;
    if (isSkillDungeon()) MetapsWrapper::trackEventWithCategory("dungeon", "skill");
    enterBattle();
}

void CheckpointView::saodang(int difficulty) {
    if (!isSweepOpen()) return;
    isBagFull();
    // close() may drop the last reference to this view, yet stage_ is read after it. The held
    // reference keeps the view alive to the end of the method.
    const engine::Ref<Node> held = this;
    close();
    openSweep(*stage_, difficulty);
}

// And back again: it is for this stage.
void CheckpointView::buzhen() {
    // The line-up gets the screen to return to. For a campaign stage that includes chapter, stage
    // and the difficulty last stored by updateInfo or fight.
    if (isSkillDungeon()) return openOrTell(screens::lineUp, {screens::instances.name});
    openOrTell(screens::lineUp, {screens::campaign.name, global().g_chapterMode, stage_->chapterId,
                                 stage_->id, global().g_level_id});
}

void CheckpointView::reset() {
    constexpr int highVip = 4, noResets = 63;
    if (QXDialogTips::isExist()) return;
    const int allowed = models().getVIP()->getSkillChapterResetTimes();
    if (stage_->todayRemain > 0) return popTip(gameText("PVE_NOT_NEED_RESET"));
    // With 2 resets allowed, counts 0 and 1 lead to the question, and 2 falls through to the
    // refusals below.
    if (stage_->resetCount < allowed) {
        constexpr int usualPrice = 20;
        const int price = clientConfigNumber(priceRules, "GetRMBCostSkillChapterReset", usualPrice);
        // The price is captured, so confirmReset checks the very sum the player agreed to.
        QXDialogTips::popTips(gameText("UI_DIALOG_YUANBAO_GOUMAI_TITLE_1", {price}), TipKind::question)
            ->setCloseCallBack([view = engine::Weak<CheckpointView>(this), price](bool ok) {
                if (ok && view) view->confirmReset(price);
            });
        return;
    }
    // From level 5 up the refusal is final. Lower levels get a question if the treasury is open,
    // and otherwise a plain error text.
    if (models().getVIP()->getVipLevel() > highVip) return popTip(gameText("PVE_RESET_MAX_VIP5"));
    if (isOpen(Feature::treasury))
        popTip(gameText("PVE_RESET_MAX"), TipKind::question);
    else
        popTip(models().getErrorCodeInfo(noResets));
}

void CheckpointView::confirmReset(int price) {
    if (!canPay(Currency::ingots, price)) return;
    SkillInstanceResetReq request;
    request.set_nchapterid(stage_->id);
    sendMessage(MessageId::SkillInstanceResetReq, &request);
}

void CheckpointView::attemptGiven(const SkillInstanceResetAck& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    stage_->resetCount = answer.nresetcount();
    // The count comes from the answer, but the attempt is set here. From then on reset() replies
    // that none is needed.
    stage_->todayRemain = 1;
    popTip(gameText("PVE_RESET_OK"));
}
