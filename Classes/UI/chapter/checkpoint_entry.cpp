// The way from a stage into its battle, and whatever stands in it.

#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/chapter/qx_chapter_auto_fight_layer.h"
#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/battle/way_in.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/platform/metaps_wrapper.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"

namespace {

constexpr int sweepFeature = 3, treasury = 29, aboveScreens = 10;

// True, and told, when no more generals or things can be taken along.
bool isBagFull() {
    constexpr int firstCode = 500;
    const int state = models().checkGoodsContainerIdleState();
    if (state == 1 || state == 2) PacketFullDialog::AddPacketFullDialog(firstCode + state - 1);
    return state == 1 || state == 2;
}

}  // namespace

bool CheckpointView::checkCurrentFightMode(int difficulty) const {
    const ChapterModel* chapter = models().getChapters()->getChapter(stage_->chapterId, false);
    if (!chapter || !chapter->isReached(*stage_)) return false;
    if (attribute(ACTOR_PROP_LEVEL) < stage_->levelNeed) return false;
    for (int easier = 0; easier < difficulty; ++easier)
        if (stage_->difficulties[static_cast<size_t>(easier)].stars == 0) return false;
    return true;
}

// In the order in which the player can do something about it.
bool CheckpointView::mayFight(int difficulty) const {
    if (attribute(ACTOR_PROP_ENERGY) < stage_->action) {
        offerEnergy(gameText("TIP_UPGRADE_VIP_FOR_BUY_ENERGY"));
        return false;
    }
    std::string refusal;
    if (stage_->todayRemain <= 0)
        refusal = gameText("TIP_AUTOFIGHT_FINISH2");
    else if (attribute(ACTOR_PROP_LEVEL) < stage_->levelNeed)
        refusal = gameText("TIP_CHAPTER_NO_PLAYER_LEVEL", {stage_->levelNeed});
    else if (!isSkillDungeon() && !checkCurrentFightMode(difficulty))
        refusal = difficulty <= 0 ? gameText("TIP_CHAPTER_UNOPEN")
                                  : fillText(gameText("TIP_CHAPTER_LEVEL_UNOPEN"),
                                             {gameText(difficulty == 1 ? "TIP_CHAPTER_LEVEL_EASY"
                                                                       : "TIP_CHAPTER_LEVEL_NORMAL")});
    if (!refusal.empty()) popTip(refusal);
    return refusal.empty() && !isBagFull();
}

void CheckpointView::fight(int difficulty) {
    GameGlobal::instance()->g_level_id = difficulty;
    if (mayFight(difficulty)) enter(difficulty);
}

void CheckpointView::enter(int difficulty) {
    waits_ = true;
    BattleChoice choice{PVE_MODE_CHAPTER, stage_->chapterId, stage_->pointId, difficulty};
    choice.stage = stage_;
    chooseBattle(choice);
    QXNet::instance()->getStagePassID(difficulty, stage_->id, 1);
    QX2GuideManager::getInstance()->trigged("click_rect");
}

void CheckpointView::leaveGiven(const ActorPassIDAck& answer) {
    if (!raiseResultCode(answer.rescode()) || !waits_) return;
    if (isSkillDungeon()) MetapsWrapper::trackEventWithCategory("dungeon", "skill");
    enterBattle();
}

void CheckpointView::saodang(int difficulty) {
    if (!models().getLimitModelMgr()->checkLimit(sweepFeature, true)) return;
    isBagFull();
    GameGlobal::instance()->g_level_id = difficulty;
    ChapterModel* chapter = isHero() ? models().getChapters()->getChapter(stage_->chapterId, false) : nullptr;
    const engine::Ref<Node> held = this;
    close();
    engine::director().runningScene()->addChild(QXChapterAutoFightLayer::create(stage_, chapter),
                                                aboveScreens);
}

void CheckpointView::buzhen() { engine::openScreen(screens::lineUp); }

void CheckpointView::reset() {
    constexpr int highVip = 4, noResets = 63;
    if (QXDialogTips::isExist()) return;
    const int allowed = models().getVIP()->getSkillChapterResetTimes();
    if (stage_->todayRemain > 0) return popTip(gameText("PVE_NOT_NEED_RESET"));
    if (stage_->resetCount < allowed) {
        QXDialogTips::popTips(gameText("UI_DIALOG_YUANBAO_GOUMAI_TITLE_1"), TipKind::question)
            ->setCloseCallBack([view = engine::Weak<CheckpointView>(this)](bool ok) {
                if (ok && view) view->confirmReset();
            });
        return;
    }
    if (models().getVIP()->getVipLevel() > highVip) return popTip(gameText("PVE_RESET_MAX_VIP5"));
    if (models().getLimitModelMgr()->checkLimit(treasury))
        popTip(gameText("PVE_RESET_MAX"), TipKind::question);
    else
        popTip(models().getErrorCodeInfo(noResets));
}

void CheckpointView::confirmReset() {
    constexpr int price = 20;
    if (attribute(ACTOR_PROP_RMB) < price) return QXRMBExchangeLayer::rmbExchangeLayer(this);
    SkillInstanceResetReq request;
    request.set_nchapterid(stage_->id);
    sendMessage(MessageId::SkillInstanceResetReq, &request);
}

void CheckpointView::attemptGiven(const SkillInstanceResetAck& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    stage_->resetCount = answer.nresetcount();
    ++stage_->todayRemain;
    popTip(gameText("PVE_RESET_OK"));
}
