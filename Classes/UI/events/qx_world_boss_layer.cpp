/*
 * Shows one of two raid bosses with his health, the ranking by damage, the rules and the buttons.
 * init builds the parts and ties the server replies, and onEnter reads the state of the raid. From
 * then on secondUpdate drives the screen: it notices when a raid opens, refreshes at intervals
 * while that is of use, and redraws the time and the rest. raid_, hp_ and told_ have to be read
 * together, since hp_ is 0 both before the servers tell and after the boss has fallen.
 */
#include "Classes/UI/events/qx_world_boss_layer.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/events/boss_prizes.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/config/client_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/ai_hero.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/clock_text.h"
#include "Classes/util/text.h"
#include "engine/script/script_engine.h"

using namespace engine;

namespace {

constexpr float besideMiddle = 690, besideWidth = 640;  // of all that is beside the boss

}  // namespace

// Kind 1 has point 2, any other kind point 1. Without the chapter the result is null, so callers
// have to check it.
PointModel* QXWorldBossLayer::stageOf(int kind) {
    const ChapterModel* chapter = models().getChapters()->getWorldBoss();
    return chapter ? chapter->getPointModelByPointID(kind == 1 ? 2 : 1) : nullptr;
}

// Needs no layer, so it can be asked before one is made. It goes through both kinds and passes
// over a boss whose stage, first enemy or card is not to be had, so the result holds two groups,
// one or none.
std::vector<unsigned> QXWorldBossLayer::pictures() {
    std::vector<unsigned> groups;
    for (const int kind : {0, 1}) {
        const PointModel* stage = stageOf(kind);
        if (!stage || stage->aiHeroes.empty()) continue;
        if (const engine::Ref<CardModel> boss = createAICard(stage->aiHeroes.front()))
            groups.push_back(static_cast<unsigned>(boss->getResIdToDownload()));
    }
    return groups;
}

bool QXWorldBossLayer::init(int kind) {
    // Kind 0 becomes instance 1 and kind 1 instance 2. This has to come before addBoss, which
    // works back from it to the kind.
    instance_ = kind == 1 ? 2 : 1;
    if (kind == 0) MainLayer::m_bnanman = false;  // the town has called him here
    addScenery(this, "ui/worldboss/sjboss_bg.jpg", "QXWorldBossLayer");
    addCloseButton(this, [this] { leave(); });
    addBoss();
    addState();
    addRanking();
    addRules();
    addOrders();
    // If the script does not run, restSeconds_ stays 0 and showRest then finds no rest.
    if (runClientConfig(BossRaid::rules))
        restSeconds_ = scripts().find("WorldBoss_FightTimeInterval").integer();
    fullForcePrice_ = clientConfigNumber(BossRaid::rules, "GetRMBCostWorldBossFight", fullForcePrice_);

    onReply<MessageId::WorldBossInitAck>(this, &QXWorldBossLayer::stateTold);
    onReply<MessageId::WorldBossRankAck>(this, &QXWorldBossLayer::ranksTold);
    onReply<MessageId::AttWorldBossAck>(this, &QXWorldBossLayer::attackGranted);
    onReply<MessageId::WorldBossEndAck>(this, &QXWorldBossLayer::bossFell);
    onReply<MessageId::WorldBossPrizeResultAck>(this, &QXWorldBossLayer::prizesTold);
    schedule("second", 1, [this](float) { secondUpdate(); });
    return true;
}

void QXWorldBossLayer::onEnter() {
    Layer::onEnter();
    // Read before the first secondUpdate, which judges by raid_ whether to refresh and what time
    // to show.
    raid_ = bossRaid();
    observe(true);
    refresh();
    secondUpdate();
}

void QXWorldBossLayer::addBoss() {
    constexpr Vec2 middle = {180, 486}, nameAt = {180, 306};
    constexpr Size frame = {320, 436};
    constexpr float height = 406;
    addPanel(this, middle, frame);
    const PointModel* stage = stageOf(instance_ - 1);
    addTitle(this, gameText("DUNGEONS_RAID"));
    // Frame and title are up by now. Without a stage or a card the picture and name are left out
    // and hpMax_ stays 0, which showHp has to cope with.
    if (!stage || stage->aiHeroes.empty()) return;
    const Ref<CardModel> boss = createAICard(stage->aiHeroes.front());
    if (!boss) return;
    hpMax_ = boss->getMaxHP();
    const auto picture = static_cast<unsigned>(boss->getResIdToDownload());
    if (Sprite* art = artSprite(QXResMgr::instance()->getZipGroupPath(picture))) {
        // Brings art of any size to one height: a picture 812 high is scaled by 0.5.
        art->setScale(height / art->contentSize().height);
        art->setPosition(middle);
        addChild(art);
    }
    Node* name = createBand(boss->getName(), look::title.sized(26));
    name->setPosition(nameAt);
    addChild(name);
}

// What is left of him, and of the time.
void QXWorldBossLayer::addState() {
    constexpr float y = 640, textY = y + 20, barY = y - 22;
    addPanel(this, {besideMiddle, y}, {besideWidth, 104});
    level_ = addLeftText(this, {}, {besideMiddle - 290, textY}, look::heading);
    time_ = addText(this, {}, {besideMiddle + 170, textY}, look::body);
    addPicture(this, {"ui/worldboss/xuetiao_bg.png", {besideMiddle, barY}})->setScale(0.94f);
    // May come back null, hence the check in showHp. The scale equals that of the frame picture,
    // so that the two fit.
    if ((bar_ = ProgressBar::create(Sprite::create("ui/worldboss/xuetiao.png")))) {
        bar_->fillFromLeft();
        bar_->setPosition({besideMiddle, barY});
        bar_->setScale(0.94f);
        addChild(bar_);
    }
    hpText_ = addText(this, {}, {besideMiddle, barY}, look::body);
}

void QXWorldBossLayer::addRanking() {
    constexpr Vec2 middle = {besideMiddle, 430};
    constexpr Size size = {besideWidth, 300}, window = {580, 184};
    constexpr float rowHeight = 46, nameAt = 64, damageAt = 470, room = 320;
    Node* panel = addPanel(this, middle, size);
    addLeftText(panel, gameText("WORLDBOSS_RANKS"), {30, size.height - 34}, look::heading);
    addButton(panel, {"ui/worldboss/jiangli.png", {size.width - 84, size.height - 36}},
              [this] { addChild(QXWBBonusLayer::create(), 2); });
    // Starts without rows. A row reads ranks_ by its index when it is built, so the list must not
    // be given more rows than ranks_ has entries.
    ranking_ = ListView::create(window, 0, rowHeight, [this](Node* row, size_t i) {
        const WorldBossRankInfo& player = ranks_[i];
        // The player's own row is known by the role id of the saved login, not by the name.
        const bool isMe = player.lactorid() == savedLogin().nroleid();
        const TextLook look = isMe ? look::heading.sized(22) : look::body.sized(22);
        addPicture(row, {player.nrank() % 2 ? "ui/worldboss/paim1.png" : "ui/worldboss/paim2.png",
                         {window.width / 2, rowHeight / 2}});
        // Ranks count from 0, so rank 0 reads 1. Widening before the addition keeps the largest
        // rank from overflowing.
        addText(row, std::to_string(int64_t{player.nrank()} + 1), {nameAt / 2, rowHeight / 2}, look);
        shrinkToFit(addLeftText(row, player.szactorname(), {nameAt, rowHeight / 2}, look), room);
        addText(row, amountText(player.ntotaldmg()), {damageAt, rowHeight / 2}, look);
    });
    ranking_->setPosition({30, 52});
    panel->addChild(ranking_);
    nobody_ = addText(panel, gameText("WORLDBOSS_NOBODY"), {size.width / 2, size.height / 2}, look::quiet);
    nobody_->setVisible(false);  // until the servers say so
    damage_ = addLeftText(panel, {}, {30, 28}, look::body.coloured(look::golden));
    slayer_ = addText(panel, {}, {size.width - 30, 28}, look::quiet);
    // Anchored at its right edge, the text grows to the left from the panel's margin, whatever its
    // length.
    slayer_->setAnchor({1, 0.5f});
}

void QXWorldBossLayer::addRules() {
    constexpr Vec2 middle = {512, 196};
    constexpr Size size = {984, 116};
    constexpr float apart = 30;
    constexpr char rules[] = "GetWorldBossRule";
    Node* panel = addPanel(this, middle, size);
    // The panel is already added, so it stays empty if the script or its function is not there.
    if (!runClientConfig(BossRaid::rules) || !scripts().isFunction(rules)) return;
    const auto lines = scripts().call(rules, {}, 3);
    // The lines stand around the middle of the panel, at 88, 58 and 28.
    for (size_t i = 0; i < 3; ++i)
        shrinkToFit(addLeftText(panel, lines[i].text(),
                                {30, size.height / 2 + apart * (1 - static_cast<float>(i))}, look::body),
                    size.width - 60);
}

void QXWorldBossLayer::addOrders() {
    constexpr float y = 84, left = 255, middle = 512, right = 769;
    fightButton_ = addButton(this, {"ui/worldboss/btn_nmrqfight.png", {left, y}}, [this] { fight(); });
    forceButton_ = addButton(this, {"ui/worldboss/qlgj.png", {middle, y}}, [this] { offerFullForce(); });
    addButton(this, {"ui/worldboss/pmjl.png", {right, y}}, [this] { openMyPrize(); });
    rest_ = addText(this, {}, {left, y - 54}, look::body);
    force_ =
        addText(this, gameText("WORLDBOSS_ACTIVATED"), {middle, y - 54}, look::body.coloured(look::golden));
    force_->setVisible(false);
}

void QXWorldBossLayer::secondUpdate() {
    constexpr int refreshSeconds = 60;
    // Below zero the moment of change has passed and the state is read anew. The old open flag is
    // kept to tell a raid that has just opened: it must not start with the health and the told_ of
    // the last one.
    if (raid_.change.left() < 0) {
        const bool wasOpen = raid_.open;
        raid_ = bossRaid();
        if (raid_.open && !wasOpen) {
            told_ = false;
            hp_ = 0;
            observe(true);
            refresh();
        }
    }
    // The count goes up only while the boss can be attacked or an open raid has not been told of,
    // as && stops before it otherwise. Once he is known to have fallen, this refreshing ends.
    if ((canAttack() || (raid_.open && !told_)) && ++sinceRefresh_ >= refreshSeconds) refresh();
    showTime(std::max(raid_.change.left(), 0));
    showRest();
}

void QXWorldBossLayer::showTime(int left) {
    // Without told_ a raid that has just opened would be shown as won, because hp_ starts at 0.
    const bool fallen = raid_.open && told_ && hp_ < 1;
    if (fallen) return time_->setText(gameText("WORLDBOSS_BOSSHASDEAD"));
    time_->setText(gameText(raid_.open ? "WORLDBOSS_TIMEEND" : "WORLDBOSS_TIMEBEGIN") + "  " +
                   longClockText(left));
}

void QXWorldBossLayer::showHp() {
    // Worked out in float, since hp_ * 100 in int would overflow above 21474836. An hpMax_ of 0
    // counts as 1 to avoid dividing by zero. 1500 of 6000 gives 25.
    if (bar_) bar_->setPercentage(static_cast<float>(hp_) * 100 / static_cast<float>(std::max(hpMax_, 1)));
    hpText_->setText(amountText(hp_) + " / " + amountText(hpMax_));
}

// Between two fights the troops rest.
void QXWorldBossLayer::showRest() {
    // With a rest of 60 and a fight at 1000, 15 seconds are left at 1045. If the server time here
    // lags, say at 990, the 70 is cut to 60. The sum is made in 64 bits so that it cannot
    // overflow.
    const int64_t left =
        std::min<int64_t>(int64_t{lastFight_} + restSeconds_ - global().getServerTime(), restSeconds_);
    // A lastFight_ of 0 stands for no fight yet. When the boss cannot be attacked there is no rest
    // either, so the button is enabled and gets its usual colour back.
    const bool rests = canAttack() && lastFight_ > 0 && left >= 1;
    fightButton_->setEnabled(!rests);
    fightButton_->getBackgroundSprite()->setColour(rests ? Colour{50, 50, 50} : Colour{});
    rest_->setText(rests ? gameText("WORLDBOSS_REST") + ' ' + clockText(static_cast<int>(left))
                         : std::string());
}
