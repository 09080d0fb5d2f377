/*
 * Runs the season screen: the calendar on top, the player's standing and the shop on the left,
 * opponents and attacks on the right. init() builds the panels, then registers for the replies,
 * and starts a timer at the end. onEnter() sends the requests, and the timer keeps the countdown
 * and the season's clock going. season_ is the shared state: the labels are written from it, the
 * shop holds a reference to it, and a change of its phase opens the screen anew.
 */
#include "Classes/UI/season/qx_arena_points_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/UI/season/point_shop.h"
#include "Classes/UI/season/qx_arena_add_morale_layer.h"
#include "Classes/UI/season/qx_arena_challenger_info_layer.h"
#include "Classes/config/client_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/clock_text.h"
#include "Classes/util/lessons.h"
#include "engine/script/script_engine.h"

using namespace engine;

namespace {

// The left column has what the player owns, the right one whom he can fight.
constexpr float leftMiddle = 216, leftWidth = 392, rightMiddle = 713, rightWidth = 582;
// 216 less half of 392 puts the edge at 20 and the text at 38.
constexpr float leftEdge = leftMiddle - leftWidth / 2, textEdge = leftEdge + 18;

}  // namespace

bool QXArenaPointsLayer::init() {
    constexpr int aboveContent = 1;
    addScenery(this, "ui/arena/season_bg.jpg", "QXArenaPointsLayer");
    addTitle(this, gameText("ARENA_SEASON"));
    addCloseButton(this);
    addBackButton(this, [] { goBackTo(screens::arena); });
    readRules();
    addCalendar();
    addStanding();
    addShop();
    addOpponents();
    addAttacks();
    addChild(BroadcastLayer::create(BroadcastLayer::Location::platformArena), aboveContent);

    // The handlers are registered only after the panels exist, so a reply finds its labels and
    // pages in place.
    onReply<MessageId::CombatStatistics>(this, &QXArenaPointsLayer::opponentArrived);
    onReply<MessageId::SelfPVPInfo>(this, &QXArenaPointsLayer::standingArrived);
    onReply<MessageId::Morale>(this, &QXArenaPointsLayer::spiritsArrived);
    onReply<MessageId::SeasonRemainder>(this, &QXArenaPointsLayer::remainderArrived);
    onReply<MessageId::PVPRes>(this, &QXArenaPointsLayer::fought);
    onReply<MessageId::RecoverRes>(this, &QXArenaPointsLayer::spiritsLifted);
    onReply<MessageId::ObjectPropUpdate>(this, &QXArenaPointsLayer::playerChanged);
    onReply<MessageId::PointShop>(this, &QXArenaPointsLayer::shopArrived);
    onReply<MessageId::PointShopBought>(this, &QXArenaPointsLayer::bought);
    onReply<MessageId::ActivitySendItemListAck>(this, &QXArenaPointsLayer::itemsArrived);
    onReply<MessageId::ActorActivityAck>(this, &QXArenaPointsLayer::claimed);
    onReply<MessageId::ActorActivityDataAck>(this, &QXArenaPointsLayer::awardsArrived);
    addLessons(this, {due::season}, "QXGuide_ArenaPoints_Trigger");
    // The name matters: showClock() uses it to stop this timer.
    schedule("second", 1, [this](float) { secondUpdate(); });
    return true;
}

// Whoever comes from the town sees first what the season is about.
void QXArenaPointsLayer::onEnter() {
    Layer::onEnter();
    // The count of replies starts over at each entry and has to be reset before ask(), so that
    // only answers from now on count. Until it reaches keyReplies, the ranking button asks again.
    told_ = 0;
    ask();
    if (models().getFriendList().empty()) FriendControler::showInfo();
    if (!arena().getArenaPopImgFlag()) openPages(ranking);
}

void QXArenaPointsLayer::ask() {
    sendMessage(MessageId::AskSeasonOpponents, nullptr, {Await::never});  // there may be none
    sendMessage(MessageId::AskSelfPVPInfo);
    sendMessage(MessageId::AskPointShop);
}

void QXArenaPointsLayer::readRules() {
    // The present values go in as fallbacks, so a rule that can't be read leaves them as they are.
    mostRises_ = clientConfigNumber(priceRules, "GetArenaPointsMoraleRecoverMAX", mostRises_);
    liftPrice_ = clientConfigNumber(priceRules, "GetRMBCostBuyGoldClarion", liftPrice_);
}

void QXArenaPointsLayer::addCalendar() {
    constexpr float y = 630, clockX = 40, clockHeight = 14;
    constexpr struct {
        const char* picture;
        float x;
        Page page;
    } buttons[] = {{"ui/arena/paiming.png", 670, ranking},
                   {"ui/arena/btn_prize.png", 802, awards},
                   {"ui/arena/btn_rule.png", 934, rules}};
    addPanel(this, {512, y}, {984, 64});
    clock_ = addMarkup(this, {}, {clockX, y + clockHeight}, 560);
    for (const auto& button : buttons)
        addButton(this, {button.picture, {button.x, y}}, [this, page = button.page] {
            // Awards and rules open at once. The ranking waits for the key replies; a tap before
            // that repeats the requests instead.
            page != ranking || told_ >= keyReplies ? openPages(page) : ask();
        });
}

void QXArenaPointsLayer::addStanding() {
    constexpr float middle = 536, rowStep = 34, second = leftMiddle + 18;
    addPanel(this, {leftMiddle, middle}, {leftWidth, 112});
    place_ = addLeftText(this, {}, {textEdge, middle + rowStep}, look::heading.sized(22));
    points_ = addLeftText(this, {}, {textEdge, middle}, look::body.sized(18));
    allPoints_ = addLeftText(this, {}, {second, middle}, look::body.sized(18));
    next_ = addLeftText(this, {}, {textEdge, middle - rowStep}, look::good);
    // An empty holder with a fixed place: showStanding() can clear and refill it without moving
    // it.
    title_ = Node::create();
    title_->setPosition({second, middle + rowStep});
    addChild(title_);
    // Comes last because it writes to each of the nodes above. It shows what is known before the
    // first reply.
    showStanding();
}

void QXArenaPointsLayer::addShop() {
    constexpr float middle = 242, captionY = 446;
    constexpr Size list = {372, 400};
    addPanel(this, {leftMiddle, middle}, {leftWidth, 456});
    addLeftText(this, gameText("SEASON_SHOP"), {textEdge, captionY}, look::heading);
    storePoints_ = addText(this, {}, {leftEdge + leftWidth - 18, captionY}, look::heading.sized(20));
    // Anchored at its right end, the number grows to the left and stays inside the panel, whose
    // edge is 18 further on.
    storePoints_->setAnchor({1, 0.5f});
    // The shop gets season_ itself, not a copy, so its price checks follow the points that this
    // layer keeps there.
    shop_ = PointShop::create(list, season_, [this](int offer, int count) { exchange(offer, count); });
    shop_->setPosition({leftMiddle - list.width / 2, 24});
    addChild(shop_);
}

void QXArenaPointsLayer::addOpponents() {
    constexpr float middle = 412, pageY = 264, arrowY = 400, arrowFromMiddle = 260, captionY = 568;
    constexpr Size page = QXArenaChallengerInfoLayer::size;
    addPanel(this, {rightMiddle, middle}, {rightWidth, 360});
    caption_ = addText(this, gameText("SEASON_OPPONENTS"), {rightMiddle, captionY}, look::heading);
    nobody_ = addText(this, gameText("PVP_TXT_NORANK"), {rightMiddle, arrowY}, look::quiet);
    opponents_ = QXPageLayer::create(page.width, page.height);
    opponents_->setPosition({rightMiddle - page.width / 2, pageY});
    opponents_->showDots({page.width / 2, -14}, 30);
    opponents_->setDelegate(this);
    opponents_->setSwipesFirst();
    addChild(opponents_);
    // Page numbers grow towards the left: this arrow goes one page up, and the right one goes one
    // page down.
    left_ = addButton(this, {"ui/public/arrow_left.png", {rightMiddle - arrowFromMiddle, arrowY}},
                      [this] { opponents_->moveToPage(opponents_->getCurPage() + 1), updateArrowState(); });
    right_ = addButton(this, {"ui/public/arrow_right.png", {rightMiddle + arrowFromMiddle, arrowY}},
                       [this] { opponents_->moveToPage(opponents_->getCurPage() - 1), updateArrowState(); });
    updateArrowState();
}

// The pages follow the arrow, as they follow a finger.
void QXArenaPointsLayer::updateArrowState() {
    const int page = opponents_->getCurPage();
    const auto show = [](QXButton* arrow, bool shown) {
        arrow->setVisible(shown);
        arrow->setEnabled(shown);
    };
    // With three pages, page 0 shows only the left arrow, page 1 both and page 2 only the right
    // one. A single page shows neither.
    show(left_, page + 1 < opponents_->getTotalPageNum());
    show(right_, page > 0);
}

void QXArenaPointsLayer::addAttacks() {
    constexpr float middle = 120, spiritsX = 530, spiritsY = 158, riseX = 922, buttonY = 112, costY = 64,
                    tipY = 40;
    constexpr float fromMiddle = 130;
    addPanel(this, {rightMiddle, middle}, {rightWidth, 212});
    morale_ = QXArenaMorale::create();
    morale_->setPosition({spiritsX, spiritsY});
    addChild(morale_);
    addLeftText(this, gameText("SEASON_MORALE"), {spiritsX - 84, spiritsY + 35}, look::heading.sized(20));
    rise_ = addText(this, gameText("PVP_TXT_RECOVER_TIME"), {riseX, spiritsY + 46}, look::quiet.sized(16));
    riseIn_ = addText(this, {}, {riseX, spiritsY + 22}, look::heading);
    noMoreRises_ = addText(this, clientConfigText(priceRules, "GetArenaPointsMoraleRecoverFinishTip", {}),
                           {riseX, spiritsY + 35}, look::quiet.sized(15).wrapped(150));
    // The notice about no more rises lies in the same corner as the countdown and its caption, so
    // showing all of them from the start would put one text over another.
    for (Node* hidden :
         {static_cast<Node*>(rise_), static_cast<Node*>(riseIn_), static_cast<Node*>(noMoreRises_)})
        hidden->setVisible(false);

    attack_ = addButton(this, {"ui/arena/putonggongji.png", {rightMiddle - fromMiddle, buttonY}},
                        [this] { attack(false); });
    fullAttack_ = addButton(this, {"ui/arena/quanligongji.png", {rightMiddle + fromMiddle, buttonY}},
                            [this] { attack(true); });
    // The badge is a child of the button, so it moves and hides with it.
    Node* badge = addPicture(fullAttack_, {"ui/arena/critical_buff.png", {182, 64}});
    // The factor is fixed text and is not read from any rule; a change of the real one has to be
    // made here too.
    addText(badge, "x 1.80", Rect({}, badge->contentSize()).centre(), look::heading.sized(20));
    addText(this, gameText("SEASON_COST"), {rightMiddle - fromMiddle, costY}, look::quiet);
    addText(this, gameText("SEASON_COST_FULL"), {rightMiddle + fromMiddle, costY}, look::quiet);
    addText(this, gameText("PVP_TXT_TIPS"), {rightMiddle, tipY}, look::quiet.sized(16));
}

void QXArenaPointsLayer::showStanding() {
    // A place of 0 or below means that the player has no rank, and a text stands for the number.
    const std::string place =
        season_.place > 0 ? std::to_string(season_.place) : gameText("PVP_TXT_MYRANK_NULL");
    place_->setText(gameText("PVP_TXT_MYRANK") + place);
    points_->setText(gameText("SEASON_POINTS") + std::to_string(season_.points));
    allPoints_->setText(gameText("PVP_TXT_ALLSCORE") + std::to_string(attribute(ACTOR_PROP_ARENA_POINTS)));
    // Three cases: a negative value means that no further award is to come, a positive one is
    // shown as a number, and 0 leaves the line blank.
    next_->setText(season_.nextAward < 0 ? gameText("PVP_TXT_NEXTPOINTREWARDEMPTY")
                   : season_.nextAward > 0
                       ? gameText("PVP_TXT_NEXTPOINTREWARD") + std::to_string(season_.nextAward)
                       : std::string());
    constexpr float column = 168;
    // Fitted after each change of text, because the width depends on the numbers. The line about
    // the next award has no neighbour and gets two columns, 336.
    for (Label* text : {place_, points_, allPoints_}) shrinkToFit(text, column);
    shrinkToFit(next_, 2 * column);

    constexpr float iconScale = 0.6f, room = 118;
    // This runs again whenever the standing is shown, so the old title has to go first, or the new
    // one would lie on top of it.
    title_->removeAllChildren();
    const ArenaTitleModel* title = titleOf(attribute(ACTOR_PROP_ARENA_TITLE));
    if (!title) {
        addLeftText(title_, gameText("PVP_TXT_MYTITLE") + gameText("PVP_TXT_NOTITLE"), {}, look::body);
        return;
    }
    addPicture(title_, {title->picture().c_str(), {16, 0}})->setScale(iconScale);
    // A strength of 5 gives " +5%", and 0 adds nothing.
    const std::string bonus = title->getPowerAdd() ? " +" + std::to_string(title->getPowerAdd()) + "%" : "";
    shrinkToFit(addLeftText(title_, title->getName() + bonus, {40, 0}, look::body), room);
}

void QXArenaPointsLayer::secondUpdate() {
    showCountdown();
    tellSpoils();
    // Last, because it may leave the screen or stop the very timer that called it.
    showClock();
}

void QXArenaPointsLayer::showCountdown() {
    // With all spirits there the text is empty, even if the time is still running.
    const bool rises = nextSpirit_.runs() && spirits_ < mostSpirits;
    riseIn_->setText(rises ? clockText(nextSpirit_.left()) : "");
}

// When a part of the season ends, the screen opens anew: everything on it may have changed. While the device
// sleeps, all of them may.
void QXArenaPointsLayer::showClock() {
    // Until the end of the season is known, a default clock takes its place.
    const SeasonClock clock = seasonEnd_ ? SeasonClock::at(seasonEnd_->left()) : SeasonClock();
    clock_->setText(clock.text());
    // Stores the new clock and gives back the old phase in one step; the comparisons below need
    // both.
    const SeasonPhase before = std::exchange(season_.clock, clock).phase;
    const bool isKnown = clock.phase != SeasonPhase::unknown;
    // The first phase to become known is no change. If it were, the screen would open anew each
    // time it learned the phase, without end. From unknown to fights it stays; from fights to
    // closing it reopens.
    const bool hasChanged = before != SeasonPhase::unknown && before != clock.phase;
    // A known phase with no time left also reopens the screen, even when its name is still the
    // same.
    if (hasChanged || (isKnown && clock.left == 0)) return goBackTo(screens::pointsArena);
    if (!isKnown) return;
    // Changes between known phases have returned above, so this is reached only when the phase has
    // just become known.
    if (before != clock.phase) showWhetherFightsGoOn();
    if (clock.phase != SeasonPhase::closing) return;
    constexpr float toRead = 2;
    // Stops the timer first; otherwise the tip would appear again each second until the screen is
    // left.
    unschedule("second");
    popTip(gameText("PVP_TXT_OPENSEASON"));
    scheduleOnce("home", toRead, [](float) { goHome(); });
}

// The buttons still answer, and tell why not.
void QXArenaPointsLayer::showWhetherFightsGoOn() {
    const bool fight = season_.clock.phase == SeasonPhase::fights;
    caption_->setText(gameText(fight ? "SEASON_OPPONENTS" : "SEASON_NO_FIGHTS"));
    // The two captions differ in length, so the new one is fitted to 582 - 40 = 542.
    shrinkToFit(caption_, rightWidth - 40);
    for (QXButton* button : {attack_, fullAttack_}) setGrey(button->getBackgroundSprite(), !fight);
}

// Goes from the broadest condition to the narrowest: without the time limit in the config it is
// open, then the flag has to be set, and then the script judges the time of day. showTip only
// decides whether the player is told why; the result is the same without it.
bool QXArenaPointsLayer::checkOpen(bool showTip) {
    constexpr char isOpen[] = "CheckArenaPointsOpen", openingHours[] = "GetArenaPointsOpenInfo";
    if (!QXConfig::instance()->getPVPPointTimeLimit()) return true;
    if (!QXLuaCallCpp::getArenaPointOpenFlag()) {
        if (showTip) popTip(gameText("PVP_TXT_OPENSEASON"));
        return false;
    }
    // Missing rules or a missing function count as open, so a script that fails to load doesn't
    // lock the player out.
    if (!runClientConfig(priceRules) || !scripts().isFunction(isOpen) ||
        scripts().call(isOpen, {QXLuaCallCpp::getTodaySeconds()})->truth(true))
        return true;
    if (showTip && scripts().isFunction(openingHours)) {
        // The 2 asks the script for two results, which stand side by side in the second line of
        // the tip.
        const auto hours = scripts().call(openingHours, {}, 2);
        popTip(gameText("PVP_TXT_OPENTIME") + "\n" + hours[0].text() + "   " + hours[1].text());
    }
    return false;
}
