// What the player does about the boss, and what the servers answer.

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/events/boss_prizes.h"
#include "Classes/UI/events/qx_world_boss_layer.h"
#include "Classes/battle/way_in.h"
#include "Classes/config/client_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/model/vip.h"
#include "Classes/net/send.h"
#include "Classes/platform/metaps_wrapper.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/script/script_engine.h"

using namespace engine;

namespace {

// Child order for the prize panel that prizesTold lays over the raid.
constexpr int overBossPanels = 2;

bool keepsHours() { return QXConfig::instance()->getWorldBossTimeLimit(); }

}  // namespace

// Watching is sent as 0 and no longer watching as 1, the order of the enum below, so the flag must
// not be passed on as a number.
void QXWorldBossLayer::observe(bool watches) {
    enum { begins, ends };
    WorldBossObserverReq request;
    request.set_ntype(watches ? begins : ends);
    request.set_ninstanceid(instance_);
    sendMessage(MessageId::WorldBossObserverReq, &request);
}

// The watch is ended first, while the layer still holds the instance that the message names.
void QXWorldBossLayer::leave() {
    observe(false);
    goBackTo(screens::instances);
}

void QXWorldBossLayer::refresh() {
    // The places asked for run from 0 to best - 1 = 9, which makes ten with both ends in.
    constexpr int best = 10;
    // Starts over with each call, whether it comes from mayAttack, attackGranted or bossFell.
    sinceRefresh_ = 0;
    // Whoever sees him already is not held up by news.
    const SendOptions options{told_ ? Await::never : Await::asUsual};
    WorldBossInitReq state;
    state.set_ninstanceid(instance_);
    sendMessage(MessageId::WorldBossInitReq, &state, options);
    WorldBossRankReq ranks;
    ranks.set_ninstanceid(instance_);
    ranks.set_nbgnrank(0);
    ranks.set_nendrank(best - 1);
    sendMessage(MessageId::WorldBossRankReq, &ranks, options);
}

// Tells why, where he can't be fought now.
bool QXWorldBossLayer::mayAttack() {
    // The hours come first: outside them the rules' own text is shown, and no question goes to the
    // servers.
    if (keepsHours() && !bossRaid().open) {
        popTip(clientConfigText(BossRaid::rules, "GetWorldBossOpenInfo", gameText("WORLDBOSS_CLOSED")));
        return false;
    }
    // Without a told state there is nothing to judge by, so this tap only asks again. Once
    // stateTold has run, a later tap gets through.
    if (!told_) {  // the answer was lost
        refresh();
        return false;
    }
    // Where no hours are kept, canAttack is not asked here; buyFullForce asks it in either case.
    if (!keepsHours() || canAttack()) return true;
    popTip(gameText("WORLDBOSS_BOSSHASDEAD"));
    return false;
}

void QXWorldBossLayer::fight() {
    if (!mayAttack()) return;
    AttWorldBossReq request;
    request.set_ninstanceid(instance_);
    // Both kinds of attack are answered by the same message, so awaited_ notes which one was asked
    // for. It stays as it was when sending fails.
    if (sendMessage(MessageId::AttWorldBossReq, &request)) awaited_ = Awaited::fight;
}

void QXWorldBossLayer::offerFullForce() {
    constexpr char about[] = "GetWorldBossFightExTip";
    if (!mayAttack()) return;
    std::string text;
    // The rules are run before the function is looked up in them. If either step fails, the text
    // stays empty and the question is asked all the same.
    if (runClientConfig(BossRaid::rules) && scripts().isFunction(about)) {
        const auto lines = scripts().call(about, {}, 2);
        text = lines[0].text() + '\n' + lines[1].text();
    }
    QXYesNoDialog::ask(this, markedUp(text, 22), [this](bool yes) {
        if (yes) buyFullForce();
    });
}

void QXWorldBossLayer::buyFullForce() {
    constexpr int vipTooLow = 63, aboveScreens = 2000;
    // Too low a VIP level ends here: with the treasury open the player gets the upgrade layer,
    // otherwise just the error text.
    if (!models().getVIP()->getWorldBossFightExConfig()) {
        if (!isOpen(Feature::treasury)) return popTip(models().getErrorCodeInfo(vipTooLow));
        return addChild(QXVipUpgradeLayer::create(), aboveScreens);
    }
    if (!canPay(Currency::ingots, fullForcePrice_)) return;
    // Time has passed since mayAttack let the dialog open. Full force may have been granted or the
    // boss may have fallen meanwhile, so both are looked at again before anything is sent.
    if (fullForce_ || !canAttack()) return;
    AttWorldBossReq request;
    request.set_ninstanceid(instance_);
    // Beside the instance, this is all that sets the purchase apart from the request in fight().
    request.set_natttype(1);
    if (sendMessage(MessageId::AttWorldBossReq, &request)) awaited_ = Awaited::fullForce;
}

void QXWorldBossLayer::openMyPrize() {
    WorldBossPrizeResultReq request;
    request.set_ninstanceid(instance_);
    // Remembers that the player asked, so that prizesTold opens a panel just for an answer that
    // was wanted.
    asksPrizes_ = sendMessage(MessageId::WorldBossPrizeResultReq, &request);
}

// The servers need not name the boss whom they were asked about.
bool QXWorldBossLayer::isAboutOther(int instance) const { return instance == (instance_ == 1 ? 2 : 1); }

void QXWorldBossLayer::stateTold(const WorldBossInitAck& state) {
    if (isAboutOther(state.ninstanceid())) return;
    told_ = true;
    // Keeps 0 <= hp_ <= hpMax_. A negative value becomes 0, and the maximum is raised where it is
    // missing or too small: 500 left against a maximum of 0 gives 500 of 500.
    hp_ = std::max(state.ncurhp(), 0);
    if (state.has_nmaxhp()) hpMax_ = state.nmaxhp();
    hpMax_ = std::max(hpMax_, hp_);
    if (const PointModel* stage = stageOf(instance_ - 1); stage && state.has_nbosslvl())
        level_->setText(stage->name + "  " + levelText(state.nbosslvl()));
    if (state.has_nlastatttime()) lastFight_ = state.nlastatttime();
    damage_->setText(gameText("WORLDBOSS_MYDAMAGE") + ' ' + amountText(state.ncurtotaldmg()));
    showFullForce(state.natttype() != 0);
    showHp();
    secondUpdate();
}

// The flag, the button and the sign change together. enterRaid reads the flag for the strength of
// the player's side, and a state with attack type 0 takes it back.
void QXWorldBossLayer::showFullForce(bool active) {
    fullForce_ = active;
    forceButton_->setEnabled(!active);
    setGrey(forceButton_->getBackgroundSprite(), active);
    force_->setVisible(active);
}

// A list that begins among the players shown takes the place of everything from there on.
void QXWorldBossLayer::ranksTold(const WorldBossRankAck& list) {
    if (isAboutOther(list.ninstanceid())) return;
    if (list.arrrankinfo_size() == 0 && list.rescode() != resultSuccess) return;  // a refusal is no new raid
    // An empty list that was not refused gives 0, so every row from rank 0 on goes and the table
    // is cleared.
    const int first = list.arrrankinfo_size() > 0 ? list.arrrankinfo(0).nrank() : 0;
    // Needs ranks_ in rising order. With ranks 0 to 9 held, a list that begins at 5 keeps 0 to 4
    // and replaces the rest, even if it brings fewer than five.
    const auto same = std::find_if(ranks_.begin(), ranks_.end(), [first](const WorldBossRankInfo& player) {
        return player.nrank() >= first;
    });
    ranks_.erase(same, ranks_.end());
    ranks_.insert(ranks_.end(), list.arrrankinfo().begin(), list.arrrankinfo().end());
    ranking_->setRows(ranks_.size());
    nobody_->setVisible(ranks_.empty());

    const std::string& slayer = list.szender();
    slayer_->setText(
        slayer.empty() ? slayer : clientConfigText(BossRaid::rules, "GetWorldBossKillString", {}, {slayer}));
    shrinkToFit(slayer_, 270);
}

// With leave to fight it leads into the battle; without, full force has been bought, if that was asked for.
void QXWorldBossLayer::attackGranted(const AttWorldBossAck& answer) {
    // Taken out before any return, so that one request is matched with one answer and a later
    // answer finds nothing awaited.
    const Awaited awaited = std::exchange(awaited_, Awaited::nothing);
    if (!raiseResultCode(answer.rescode())) return refresh();
    // No pass means no battle. If a fight was asked for, the state is fetched anew; in the other
    // cases the answer counts as full force granted.
    if (!answer.has_npassid()) return awaited == Awaited::fight ? refresh() : showFullForce(true);
    if (awaited != Awaited::fight) return;  // asked for before the screen was left and opened again
    enterRaid(answer);
}

void QXWorldBossLayer::enterRaid(const AttWorldBossAck& leave) {
    PointModel* stage = stageOf(instance_ - 1);
    // Without a stage or a hero to stand for the boss, nothing has been written to the global
    // state yet, and the player stays here.
    if (!stage || stage->aiHeroes.empty()) return;
    GameGlobal& next = global();
    next.setWorldBossType(instance_ - 1);
    next.setWorldBossID(stage->aiHeroes.front());
    // The servers' figure from this very answer goes before the one last shown.
    next.setWorldBossCurHP(leave.has_ncurhp() ? leave.ncurhp() : hp_);
    next.setWorldBossMaxHP(hpMax_);
    BattleChoice raid{PVE_MODE_WORLD_BOSS, worldBossChapter, stage->id};
    raid.passId = leave.npassid();
    // Raids with hours start from 1, others from the configured buff, with anything below 1 taken
    // as 1. A buff of 3 gives factor 3, or 6 with full force, for attack and health alike.
    const int usual = keepsHours() ? 1 : std::max(QXConfig::instance()->getWorldBossPowerBuff(), 1);
    raid.attack = raid.hp = static_cast<float>(fullForce_ ? 2 * usual : usual);
    raid.stage = stage;
    MetapsWrapper::trackEventWithCategory("worldboss", "worldboss");
    enterBattle(raid);
}

void QXWorldBossLayer::bossFell(const WorldBossEndAck& end) {
    constexpr int size = 24;
    // Set at once, without waiting for the answer to refresh(), which then brings the servers' own
    // figures through stateTold.
    hp_ = 0;
    refresh();
    popTip(fillText(gameText("WORLDBOSS_BEKILLED"), {literalText(end.szender(), size)}));
}

void QXWorldBossLayer::prizesTold(const WorldBossPrizeResultAck& prizes) {
    if (std::exchange(asksPrizes_, false)) addChild(QXWBMyBonusLayer::create(prizes), overBossPanels);
}
