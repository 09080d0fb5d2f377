/*
 * Shows the duel screen: season and standing, the best players, past duels and the buttons. init
 * builds empty labels and holders first, then ties the server replies to the methods that fill
 * them. onEnter asks for the standing and the ranking. The rest between duels is kept in rest_,
 * and secondUpdate turns it into either the join button or a countdown with a paid way out. A duel
 * runs from findEnemy through enemyFound into the battle, with seeks_ tying the answer to the
 * request.
 */
#include "Classes/UI/events/qx_arena_rtpk_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/events/duel_rules.h"
#include "Classes/UI/events/qx_arena_rtpk_exchange_layer.h"
#include "Classes/UI/icons/qx_remote_sprite.h"
#include "Classes/battle/way_in.h"
#include "Classes/config/client_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/clock_text.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/script/script_engine.h"

using namespace engine;

namespace {

constexpr float rightMiddle = 654, rightWidth = 700;  // of all that is beside the best
constexpr int overPanels = 2;

// Among a script's words it has their colour, unless it looks like markup.
std::string playerName(const std::string& name) {
    // The name goes into a line that is later read as markup. One like a<b is made literal and so
    // needs size and colour given here; a plain one takes the look of the text around it.
    return name.find_first_of("<\\") == name.npos ? name
                                                  : literalText(name, look::body.size, look::body.colour);
}

}  // namespace

// The labels and holders must exist before the replies and the timer are tied, since the handlers
// and secondUpdate use them without a null check.
bool QXArenaRTPKLayer::init() {
    addScenery(this, "ui/arena/rtpk/bg.jpg", "QXArenaRTPKLayer");
    addTitle(this, gameText("DUELS_TITLE"));
    addCloseButton(this);
    addBackButton(this, [] { goBackTo(screens::arena); });
    addStanding();
    addTopTen();
    addLog();
    addOrders();
    onReply<MessageId::PlayerPseudoInstantPVPData>(this, &QXArenaRTPKLayer::standingTold);
    onReply<MessageId::PseudoInstantPVPRankList>(this, &QXArenaRTPKLayer::bestTold);
    onReply<MessageId::PseudoInstantPVPLogList>(this, &QXArenaRTPKLayer::duelsTold);
    onReply<MessageId::PseudoInstantPVPEnemy>(this, &QXArenaRTPKLayer::enemyFound);
    onReply<MessageId::PseudoInstantPVPClearCD>(this, &QXArenaRTPKLayer::restEnded);
    schedule("second", 1, [this](float) { secondUpdate(); });
    return true;
}

void QXArenaRTPKLayer::onEnter() {
    constexpr int best = 10;
    Layer::onEnter();
    // Drops a search begun before the layer was left, so that a late answer to it starts no
    // battle.
    seeks_ = false;
    // Sets the join button or the countdown at once instead of at the next tick.
    secondUpdate();
    sendMessage(MessageId::AskDuel);
    PseudoInstantPVPRankReq ranks;
    ranks.set_fromindex(1);
    ranks.set_toindex(best);
    sendMessage(MessageId::PseudoInstantPVPRankReq, &ranks);
}

// The season, and how the player stands in it.
void QXArenaRTPKLayer::addStanding() {
    constexpr Vec2 middle = {rightMiddle, 586};
    constexpr Size size = {rightWidth, 180};
    constexpr float captions = 280, values = 420, secondCaptions = 480, secondValues = 650, upper = 114,
                    lower = 76;
    Node* panel = addPanel(this, middle, size);
    season_ = Node::create();
    season_->setPosition({136, size.height / 2});
    panel->addChild(season_);
    dates_ = addLeftText(panel, {}, {captions, 152}, look::heading);
    // Puts a caption beside an empty label at the same height and returns the label, which
    // standingTold fills.
    const auto addValue = [panel](const char* caption, Vec2 at, float valueAt) {
        addLeftText(panel, gameText(caption), at, look::body);
        return addText(panel, {}, {valueAt, at.y}, look::heading);
    };
    score_ = addValue("DUELS_SCORE", {captions, upper}, values);
    rank_ = addValue("DUELS_RANK", {secondCaptions, upper}, secondValues);
    honour_ = addValue("PVP_TXT_HONOR", {captions, lower}, values);
    later_ = addValue("DUELS_LATER", {secondCaptions, lower}, secondValues);
    fought_ = addMarkup(panel, {}, {captions, 50}, 380);
}

void QXArenaRTPKLayer::addTopTen() {
    constexpr Size size = {270, 534};
    Node* panel = addPanel(this, {154, 409}, size);
    addText(panel, gameText("LADDER_TOP"), {size.width / 2, size.height - 32}, look::heading);
    // Stays empty until bestTold, which takes children in here as the sign that the ranking is
    // drawn.
    best_ = Node::create();
    panel->addChild(best_);
}

void QXArenaRTPKLayer::addLog() {
    constexpr Size size = {rightWidth, 336};
    Node* panel = addPanel(this, {rightMiddle, 310}, size);
    addText(panel, gameText("DUELS_LOG"), {size.width / 2, size.height - 32}, look::heading);
    log_ = Node::create();
    panel->addChild(log_);
    // Stands in until there are duels to list, as duelsTold clears log_ only for a list with
    // entries. log_ lies at the panel's origin, so the centre of the panel can be used unchanged.
    addText(log_, gameText("DUELS_ABOUT"), Rect({}, size).centre(), look::body.wrapped(560));
}

void QXArenaRTPKLayer::addOrders() {
    constexpr float y = 78;
    constexpr int rewards = 100005, rules = 100004;
    constexpr Size restSize = {310, 74};
    addPage("ui/arena/rtpk/jiangli.png", 130, rewards);
    addPage("ui/arena/rtpk/guize.png", 314, rules);
    afterTold_.push_back(addButton(this, {"ui/arena/rtpk/shangdian.png", {894, y}},
                                   [this] { addChild(QXArenaRTPKExchangeLayer::create(), overPanels); }));
    // Shares its place with restPanel_ below; secondUpdate shows exactly one of the two.
    join_ = addButton(this, {"ui/arena/rtpk/canzhan.png", {604, y}}, [this] { findEnemy(); });
    restPanel_ = addPanel(this, {604, y}, restSize);
    restTime_ = addText(restPanel_, {}, {92, restSize.height / 2}, look::heading.sized(22));
    addButton(restPanel_, {"ui/arena/ladder/qingchu.png", {228, restSize.height / 2}},
              [this] { offerToEndRest(); });
    // The shop and the two pages wait for standingTold, which enables them.
    for (QXButton* button : afterTold_) button->setEnabled(false);
}

// One that comes with the content.
void QXArenaRTPKLayer::addPage(const char* picture, float x, int activity) {
    afterTold_.push_back(
        addButton(this, {picture, {x, 78}}, [activity] { openOrTell(screens::activity, {activity}); }));
}

// Works everything out from rest_ anew, so besides the timer it is called on entry and after the
// replies that change rest_.
void QXArenaRTPKLayer::secondUpdate() {
    const bool rests = rest_.left() > 0;
    restPanel_->setVisible(rests);
    restTime_->setText(rests ? gameText("PVP_LADDER_CD") + "  " + clockText(rest_.left()) : std::string());
    join_->setVisible(!rests);
}

void QXArenaRTPKLayer::standingTold(const PlayerPseudoInstantPVPData& data) {
    // Season 0 has picture 10601, season 2 has 10603. A rest of more than a day is cut to 86400
    // seconds.
    constexpr int firstSeason = 10601, longestRest = 24 * 60 * 60;
    for (QXButton* button : afterTold_) button->setEnabled(true);
    // The standing is asked for on every entry, so the former picture has to go or they would pile
    // up.
    season_->removeAllChildren();
    season_->addChild(QXRemoteSprite::createWithResId(firstSeason + data.season()));
    dates_->setText(seasonText(data.seasonstarttime(), data.seasonendtime()));
    score_->setText(std::to_string(data.score()));
    rank_->setText(std::to_string(data.rank()));
    honour_->setText(std::to_string(data.honour()));
    later_->setText(std::to_string(data.predicthonour()));
    fought_->setText(clientConfigText(duelRules, "Arena_RTPK_GetTipFightNum", {}, {data.pvpcount()}));
    rest_ = Countdown(std::min(data.pvpcd(), longestRest));
    secondUpdate();
}

void QXArenaRTPKLayer::bestTold(const PseudoInstantPVPRankList& list) {
    constexpr int shown = 11, podium = 3;
    constexpr float first = 464, height = 42, rankAt = 26, nameAt = 48, scoreAt = 226, room = 140;
    // The first list with entries is drawn and later ones are dropped, so rows do not land on top
    // of each other. A list without entries adds no children and leaves the place open for the
    // next.
    if (!best_->children().empty()) return;
    for (int i = 0; i < std::min(list.members_size(), shown); ++i) {
        const PseudoInstantPVPRankMember& player = list.members(i);
        const TextLook look = player.rank() <= podium ? look::heading.sized(21) : look::body;
        // Row 0 stands at 464 and row 10, the last that is shown, at 464 - 420 = 44.
        const float y = first - height * static_cast<float>(i);
        addText(best_, std::to_string(player.rank()), {rankAt, y}, look);
        shrinkToFit(addLeftText(best_, player.actorname(), {nameAt, y}, look), room);
        addText(best_, std::to_string(player.score()), {scoreAt, y}, look);
    }
}

// The newest first. Each list takes the place of the one before.
void QXArenaRTPKLayer::duelsTold(const PseudoInstantPVPLogList& list) {
    constexpr Size window = {640, 266};
    constexpr Vec2 corner = {30, 20};
    constexpr float gap = 6;
    // An empty list leaves log_ as it is, with the explanation or the earlier duels.
    if (list.logs_size() == 0) return;
    // The boxes are made before the list because the row heights come from their finished text.
    // Both callbacks copy this vector, so its references keep the boxes alive for as long as the
    // callbacks exist.
    std::vector<Ref<QXMarkupTextBox>> lines;
    for (const PseudoInstantPVPLogItem& duel : list.logs()) {
        const std::string text =
            clientConfigText(duelRules, "Arena_RTPK_GetLogFight", {},
                             {playerName(duel.actorname()), playerName(duel.targetactorname()),
                              duel.offsetscore(), duel.result()});
        lines.emplace_back(
            QXMarkupTextBox::create(window.width, markedUp(text, look::body.size, look::body.colour)));
    }
    log_->removeAllChildren();
    ListView* rows = ListView::create(
        window, lines.size(), [lines](size_t i) { return lines[i]->getAllTextHeight() + gap; },
        [lines](Node* row, size_t i) {
            // The box may still hang in a row made earlier and must leave it before it joins
            // another. The reference in lines keeps it alive in between.
            lines[i]->removeFromParent();
            // A text 40 high gets a row of 46 and is set at 43, half the gap below the top of the
            // row.
            lines[i]->setPosition({0, lines[i]->getAllTextHeight() + gap / 2});
            row->addChild(lines[i]);
        });
    rows->setPosition(corner);
    log_->addChild(rows);
}

void QXArenaRTPKLayer::offerToEndRest() {
    constexpr char about[] = "Arena_RTPK_GetClearCDInfo";
    // Nothing is offered unless a rest is running, the script has run and it has the function
    // called next.
    if (rest_.left() < 1 || !runClientConfig(duelRules) || !scripts().isFunction(about)) return;
    // For the seconds left the script gives two results, the price and the question. A price below
    // 1 brings up no dialog. The price is captured, so endRest checks the amount worked out for
    // this question although the rest has run on.
    const auto offer = scripts().call(about, {rest_.left()}, 2);
    const int price = offer[0].integer();
    if (price < 1) return;
    QXYesNoDialog::ask(this, markedUp(offer[1].text(), 22), [this, price](bool yes) {
        if (yes) endRest(price);
    });
}

// It may have ended while the player thought about it.
void QXArenaRTPKLayer::endRest(int price) {
    if (rest_.left() < 1) return;
    if (!canPay(Currency::ingots, price)) return;
    // Sends no price along and leaves rest_ alone; the countdown goes on until restEnded accepts
    // the answer.
    sendMessage(MessageId::ClearDuelCD);
}

void QXArenaRTPKLayer::restEnded(const PseudoInstantPVPClearCD& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    // An empty countdown stands for no rest, and the update after it brings the join button back
    // without waiting for the timer.
    rest_ = {};
    secondUpdate();
}

// Keeps the result of the sending, so a request that did not go out awaits no answer.
void QXArenaRTPKLayer::findEnemy() { seeks_ = sendMessage(MessageId::AskDuelEnemy); }

// On any of the fields that there are.
void QXArenaRTPKLayer::enemyFound(const PseudoInstantPVPEnemy& enemy) {
    // Cleared before any check, so that one request leads to one battle at most, even if the
    // answer is an error or comes twice.
    const bool awaited = std::exchange(seeks_, false);
    // The result code is looked at first, so that it is raised for an answer that is no longer
    // awaited too.
    if (!raiseResultCode(enemy.rescode()) || !awaited) return;
    const ChapterModel* fields = models().getChapters()->getRTPK();
    if (!fields || fields->getPoints().empty()) return;
    // Field numbers are taken to run from 1: with 4 fields the remainder 0 to 3 becomes 1 to 4.
    // The check above keeps the divisor from being zero.
    const int field = global().rand() % static_cast<int>(fields->getPoints().size()) + 1;
    arena().setRTPKEnemy(enemy);
    BattleChoice duel{PVE_MODE_RTPK, duelChapter, field};
    duel.passId = enemy.statistics().passid();
    duel.stage = fields->getPointModelByPointID(field);
    // If no stage bears the number drawn, no battle begins.
    if (duel.stage) enterBattle(duel);
}
