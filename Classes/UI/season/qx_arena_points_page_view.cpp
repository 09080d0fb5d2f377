/*
 * Shows the season in a tabbed window with a page for ranking, rewards and rules. Switching tabs
 * empties one content node and builds the chosen page into it, so the pointers to labels and lists
 * hold only while their page is open. The pages read a season that belongs to the caller and never
 * change it; a claim goes back through the caller's callback. Server replies and a one-second
 * timer refresh whatever is open, and a chest in the ranking opens a second window with the prizes
 * of that place.
 */
#include "Classes/UI/season/qx_arena_points_page_view.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/UI/icons/name_plate.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/new_card.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/script/qx_ui_lua.h"
#include "Classes/util/qx_sig_slot.h"

using namespace engine;

namespace {

constexpr Size size = {790, 630}, listSize = {474, 396};
constexpr float fromMiddle = 64;  // there are tabs on the left
constexpr float rankHeight = 68, awardHeight = 106;
// The ranking list covers 298 to 772 of the window's 790, which leaves the left part to the prize
// column centred on 152.
constexpr int prizeColumn = 152, listX = 298, listY = 92;

}  // namespace

// Builds the frame that stays the same for all pages, then opens the first one. The content node
// and the tabs must exist before changeView runs, because it uses both.
bool QXArenaPointsPageView::init(ViewType page, const Season& season, Claim claim) {
    constexpr Vec2 tabsAt = {96, 590};
    QXBlockTouchLayer::init();
    season_ = &season;
    claim_ = std::move(claim);
    Node* window = addWindow(this, size, gameText("ARENA_SEASON"));
    window->setPosition(window->position() + Vec2{fromMiddle, 0});
    content_ = Node::create();
    window->addChild(content_);
    // The tab's index is cast straight to ViewType, so the captions must stand in the order of
    // that enum.
    tabs_ = Tabs::create({gameText("SEASON_RANKING"), gameText("SEASON_AWARDS"), gameText("SEASON_RULES")},
                         Tabs::down, [this](int tab) { changeView(static_cast<ViewType>(tab)); });
    tabs_->setPosition(tabsAt);
    addChild(tabs_);
    onReply<MessageId::ActorActivityDataAck>(this, &QXArenaPointsPageView::awardsArrived);
    onReply<MessageId::SeasonRanks>(this, &QXArenaPointsPageView::ranksArrived);
    onReply<MessageId::SelfPVPInfo>(this, &QXArenaPointsPageView::standingArrived);
    // The timer runs on whichever page is open. The clock is null away from the ranking, and
    // showOwn makes the same kind of check for itself.
    schedule("second", 1, [this](float) {
        if (clock_) clock_->setText(season_->clock.text());
        showOwn();
    });
    changeView(page);
    return true;
}

void QXArenaPointsPageView::changeView(ViewType page) {
    // Indexed by ViewType, so a new page needs its builder at the matching position.
    constexpr void (QXArenaPointsPageView::*build[])() = {&QXArenaPointsPageView::initRank,
                                                          &QXArenaPointsPageView::initAward,
                                                          &QXArenaPointsPageView::initRule};
    page_ = page;
    tabs_->setOpen(page);
    // This takes the old page's widgets away, so the pointers to them are cleared before the next
    // builder runs. The timer and showOwn rely on null to tell that a label is not there.
    content_->removeAllChildren();
    list_ = nullptr;
    clock_ = nullptr;
    own_ = next_ = points_ = toSpend_ = nullptr;
    (this->*build[page_])();
}

// Builds everything but the list itself, which ranksArrived adds once the servers answer the
// request sent at the end.
void QXArenaPointsPageView::initRank() {
    constexpr float calendarY = 526, left = 30, right = 760, clockHeight = 14, ownY = 66, nextY = 38;
    constexpr int best = 9;
    addPrizeGeneral();
    clock_ = addMarkup(content_, season_->clock.text(), {left, calendarY + clockHeight}, size.width - left);
    addText(content_, gameText("PVP_TXT_OPENTIME") + QXLuaCallCpp::getArenaPointOpenTime(),
            {right, calendarY}, look::quiet)
        ->setAnchor({1, 0.5f});
    own_ = addLeftText(content_, {}, {listX, ownY}, look::heading.sized(20));
    next_ = addLeftText(content_, {}, {listX, nextY}, look::good.sized(18));
    showOwn();
    GetRank request;
    request.set_head(0);
    request.set_end(best);
    sendMessage(MessageId::GetSeasonRank, &request);
}

// What the player has, and what his next fight can win.
void QXArenaPointsPageView::showOwn() {
    // The timer and the standing's reply call this on any page, but the label exists only on the
    // ranking. The label for the next fight is made and cleared together with it.
    if (!own_) return;
    own_->setText(season_->place > 0 ? gameText("SEASON_OWN", {season_->place, season_->points})
                                     : gameText("SEASON_OWN_NONE"));
    std::string next;
    const SeasonPhase phase = season_->clock.phase;
    const bool isOver = phase == SeasonPhase::exchange || phase == SeasonPhase::closing;
    // Prizes for places are numbered after the rewards for points, so the third place is claimed
    // as mostPointsAwards + 3. While the season runs, the line instead gives the points a win can
    // bring, as a range if the two bounds differ.
    if (isOver)
        next = gameText(rankPrizes(season_->place).empty()                      ? "SEASON_NEXT_SOON"
                        : season_->isClaimed(mostPointsAwards + season_->place) ? "SEASON_FETCHED"
                                                                                : "SEASON_FETCH");
    else if (season_->mostWin > season_->leastWin)
        next = gameText("SEASON_NEXT_WINS", {season_->leastWin, season_->mostWin});
    else if (season_->mostWin > 0)
        next = gameText("SEASON_NEXT_WIN", {season_->mostWin});
    if (!isOver && season_->nextAward > 0) next += ' ' + gameText("SEASON_NEXT_AWARD", {season_->nextAward});
    next_->setText(next);
    // The text has just changed, so its width has to be fitted to the list again.
    shrinkToFit(next_, listSize.width);
}

void QXArenaPointsPageView::addPrizeGeneral() {
    constexpr float cardScale = 0.64f, cardY = 360, captionY = 208, aboutY = 122, room = 250;
    // An id of zero means no card and no caption; the text about the season is shown all the same.
    if (const int id = prizeGeneral()) {
        QXCard* card = QXCard::create(newCard(id), {true, true, false});
        card->setScale(cardScale);
        card->setPosition({prizeColumn, cardY});
        content_->addChild(card);
        addText(content_, gameText("SEASON_PRIZE"), {prizeColumn, captionY}, look::heading.sized(20));
    }
    addText(content_, gameText("SEASON_ABOUT"), {prizeColumn, aboutY}, look::body.sized(17).wrapped(room));
}

void QXArenaPointsPageView::ranksArrived(const GetRankRes& answer) {
    constexpr Vec2 emptyAt = {listX + listSize.width / 2, 300};
    // The answer may come after the player has moved to another tab, and the list would then land
    // on the wrong page.
    if (!raiseResultCode(answer.rescode()) || page_ != ranking) return;
    // Another answer replaces the list instead of laying a second one over it.
    if (list_) list_->removeFromParent();
    if (answer.rankinfos().empty()) addText(content_, gameText("PVP_TXT_NORANK"), emptyAt, look::quiet);
    // The rows keep their own copy of the answer, since the reference is good only during this
    // call.
    list_ = ListView::create(
        listSize, static_cast<size_t>(answer.rankinfos_size()), rankHeight,
        [this, answer](Node* row, size_t i) { addRank(row, answer.rankinfos(static_cast<int>(i))); });
    list_->setPosition({listX, listY});
    content_->addChild(list_);
}

void QXArenaPointsPageView::addRank(Node* row, const RankInfo& player) {
    constexpr float middle = rankHeight / 2, placeX = 36, nameX = 70, pointsX = 400, gap = 10, chestX = 436;
    constexpr int podium = 3;
    const int place = placeAt(player.rank());
    addPicture(row, {place == season_->place ? "ui/arena/rank_bg_own.png" : "ui/arena/rank_bg.png",
                     {listSize.width / 2, middle}});
    const TextLook look = place <= podium ? look::heading : look::body;
    shrinkToFit(addText(row, std::to_string(place), {placeX, middle}, look), 50);
    Label* points =
        addText(row, std::to_string(player.points()) + gameText("TXT_POINT"), {pointsX, middle}, look::body);
    points->setAnchor({1, 0.5f});
    // The name gets what the points leave free. With points 100 wide that is 400 - 100 - 10 - 70 =
    // 220.
    shrinkToFit(addLeftText(row, player.name(), {nameX, middle}, look),
                pointsX - points->contentSize().width - gap - nameX);
    // The first three places get pictures 4, 3 and 2, and all later ones picture 1.
    const std::string chest =
        "ui/mission/Daily/baoxiang" + std::to_string(place <= podium ? 5 - place : 1) + ".png";
    QXButton* button = addButton(row, {chest.c_str(), {chestX, middle}}, [this, place] {
        // The window is added to the layer, not to the row or the content, so it stays open when
        // the list or the page is replaced.
        addChild(RankAwardWindow::create(place, *season_, claim_), 1);
    });
    button->setZoomOnTouchDown(false);
    button->setScale(0.6f);
}

void QXArenaPointsPageView::initAward() {
    constexpr Size window = {742, 440};
    constexpr Vec2 listAt = {24, 30}, pointsAt = {30, 518}, spendAt = {760, 518};
    points_ = addLeftText(content_, {}, pointsAt, look::heading);
    toSpend_ = addText(content_, {}, spendAt, look::quiet);
    toSpend_->setAnchor({1, 0.5f});
    showPoints();
    const auto all = pointsAwards();
    // Rewards are numbered from 1 while rows count from 0, hence the added one. This number is
    // what isClaimed and the claim callback expect.
    list_ = ListView::create(window, all.size(), awardHeight, [this, all](Node* row, size_t i) {
        addAward(row, static_cast<int>(i) + 1, all[i]);
    });
    list_->setPosition(listAt);
    content_->addChild(list_);
}

// Needs both labels, so it may be called only while the rewards page is open.
void QXArenaPointsPageView::showPoints() {
    points_->setText(gameText("SEASON_POINTS") + std::to_string(season_->points));
    toSpend_->setText(gameText("SEASON_TO_SPEND", {season_->storePoints}));
}

// A row ends in one of three states: fetched, a button to fetch it, or a grey picture. A reward
// that is reached stays grey until toldClaimed is set, so nothing is offered before it is known
// what was already fetched.
void QXArenaPointsPageView::addAward(Node* row, int award, const PointsAward& prize) {
    constexpr float gap = 6, textX = 20, upper = 78, lower = 38, gainsX = 20, buttonX = 656;
    const float width = row->contentSize().width;
    addPanel(row, {width / 2, awardHeight / 2}, {width, awardHeight - gap});
    const std::string target = prize.storePoints > 0
                                   ? gameText("SEASON_AWARD_BOTH", {prize.points, prize.storePoints})
                                   : gameText("SEASON_AWARD", {prize.points});
    addLeftText(row, target, {textX, upper}, look::heading.sized(20));
    addGains(row, prize.gains, {gainsX, lower}, buttonX - 90 - gainsX);
    const Vec2 stateAt = {buttonX, awardHeight / 2};
    if (season_->isClaimed(award))
        addPicture(row, {"ui/arena/get_1.png", stateAt});
    else if (prize.isReached(*season_) && season_->toldClaimed)
        addButton(row, {"ui/arena/get_0.png", stateAt}, [this, award] { claim_(award); });
    else
        setGrey(addPicture(row, {"ui/arena/get_0.png", stateAt}));
}

// The rules come with the content: a script puts them on the running scene.
void QXArenaPointsPageView::initRule() {
    constexpr int panel = 100001;
    // The same number is set for the script and then used as the tag to find its node, so the two
    // must agree.
    QXLuaCallCpp::setRunActiveId(panel);
    QXUILua::instance()->runEntry();
    QXLuaCallCpp::setLuaUIIng(false);  // it wants no answers of the servers
    Scene* scene = director().runningScene();
    // The reference keeps the node alive between leaving the scene and joining the content. If
    // there is no scene or no such node, the page stays empty.
    const Ref<Node> rules(scene ? scene->childByTag(panel) : nullptr);
    if (!rules) return;
    rules->removeFromParent();
    content_->addChild(rules.get());
}

void QXArenaPointsPageView::awardsArrived(const ActorActivityDataAck&) {
    // On the other pages the labels for points are null and the list is missing or a different
    // one.
    if (page_ != awards) return;
    showPoints();
    list_->setRows(pointsAwards().size());
}

bool RankAwardWindow::init(int place, const Season& season, Claim claim) {
    constexpr Size window = {520, 320};
    constexpr float apart = 180, iconsY = 190, nameY = 132, countY = 104;
    QXBlockTouchLayer::init();
    season_ = &season;
    claim_ = std::move(claim);
    place_ = place;
    window_ = addWindow(this, window, gameText("PVP_TXT_POINT_GET", {place}));
    const Gains prizes = rankPrizes(place);
    // Centres the row of icons. Three prizes start at (520 - 360) / 2 = 80 and stand at 80, 260
    // and 440; a single one stands at 260.
    float x = (window.width - apart * static_cast<float>(prizes.size() - 1)) / 2;
    for (const PairObject& prize : prizes) {
        addIcon(window_, prize.id, {x, iconsY});
        shrinkToFit(addText(window_, gainName(prize.id), {x, nameY}, look::body), apart - 20);
        addText(window_, withCount({}, prize.value), {x, countY}, look::good);
        x += apart;
    }
    if (prizes.empty())
        addText(window_, gameText("SEASON_NO_PRIZE"), {window.width / 2, iconsY}, look::quiet);
    // The state has a node of its own, so that showState can redraw it without touching the
    // prizes.
    state_ = Node::create();
    state_->setPosition({window.width / 2, 56});
    window_->addChild(state_);
    showState();
    onReply<MessageId::ActorActivityDataAck>(this, &RankAwardWindow::awardsArrived);
    return true;
}

// Runs once at the start and again with each reply about rewards, which is how the button turns
// into the fetched mark. Only the player's own place during the exchange phase gets either; any
// other case shows when prizes are given.
void RankAwardWindow::showState() {
    state_->removeAllChildren();
    const int award = mostPointsAwards + place_;
    const bool isDue = season_->clock.phase == SeasonPhase::exchange && season_->place == place_;
    if (isDue && season_->isClaimed(award)) {
        addPicture(state_, {"ui/arena/get_1.png", {}});
    } else if (isDue) {
        addButton(state_, {"ui/arena/get_0.png", {}}, [this, award] {
            // The phase is checked again at the press, because it may have passed while the window
            // stood open with its button.
            season_->clock.phase == SeasonPhase::exchange ? claim_(award)
                                                          : popTip(gameText("PVP_TXT_TIMEOUT"));
        });
    } else {
        addText(state_, gameText("SEASON_PRIZE_WHEN"), {}, look::quiet);
    }
}
