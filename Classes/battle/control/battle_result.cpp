/*
 * Shows the outcome of a battle once the answer to its report arrives. begin creates the report
 * with this object as its listener and has to come before show, which sends it. The answer then
 * comes back through one of the verdict methods, each of which opens its own dialog or tip.
 */
#include "Classes/battle/control/battle_result.h"

#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/events/fight_results.h"
#include "Classes/battle/control/fail_dialog.h"
#include "Classes/battle/control/prizes.h"
#include "Classes/battle/control/success_dialog.h"
#include "Classes/battle/way_back.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"

namespace {

constexpr int resultZ = 4, tipZ = 14;

void show(engine::Node* dialog) {
    // With no scene running the dialog isn't shown at all.
    if (engine::Scene* scene = engine::director().runningScene()) scene->addChild(dialog, resultZ);
}

}  // namespace

void BattleResult::begin(Battle& battle) {
    battle_ = &battle;
    report_ = engine::Ref<BattleReport>::adopt(new BattleReport(battle, *this));
}

void BattleResult::show() {
    // Taken before the report is sent, because the reply may change the player's data and the
    // victory dialog needs the state from before.
    before_ = PlayerProgress::now();
    report_->send();
}

// The leading colons choose the helper above; a plain show would find the member function, which
// sends the report.
void BattleResult::battleWon(const PVEResultData& result) { ::show(SuccessDialog::create(result, before_)); }
void BattleResult::battleLost() {
    QX2GuideManager::getInstance()->battleEnded(false);
    ::show(FailDialog::create(static_cast<LoseReason>(battle_->getLoseReason())));
}

void BattleResult::bossStruck(const WorldBossPassAck& ack) {
    ::show(QXWorldBossResultLayer::create(ack, battle_->getBossDamage()));
}

void BattleResult::bossFellTo(const std::string& player) {
    QXDialogTips::popTips(fillText(gameText("WORLDBOSS_BEKILLED"), {literalText(player, 24)}))->setZ(tipZ);
}

void BattleResult::duelJudged(const SubmitPseudoInstantPVPAck& ack) {
    ::show(QXArenaRTPKResultLayer::create(ack));
}

// The servers may have counted the battle all the same. What they know of it is told once he has left it.
void BattleResult::unanswered() {
    // The recount is handed over as a function to run later, not started here.
    tellAndLeaveBattle(gameText("PVE_UNANSWERED"), [] { QXNet::instance()->recountPlayerData(); });
}

void BattleResult::chapterRewarded(const std::vector<PrizeGoodsInfo>& prizes) {
    constexpr float apart = 100, height = 420;
    QXDialogTips* tip = QXDialogTips::popTips(gameText("TXT_GETITEM"), TipKind::message);
    tip->setZ(tipZ);
    // What is left of the width after 100 pixels for each prize. With 3 prizes in a window 1024
    // wide it is 724, so the icons stand centred at 412, 512 and 612.
    const float room = engine::director().windowSize().width - apart * static_cast<float>(prizes.size());
    for (size_t i = 0; i < prizes.size(); ++i) {
        // One that shows nothing keeps its place.
        engine::Node* icon = prizeIcon(prizes[i], true);
        if (!icon) continue;
        icon->setPosition({room / 2 + apart * (static_cast<float>(i) + 0.5f), height});
        tip->addChild(icon);
    }
}
