/*
 * Lays out the ladder screen and fills it from the server's replies. init() builds the fixed
 * parts, leaves empty nodes and labels for the rest, and registers a handler for each reply;
 * onEnter() then sends the questions. Between replies secondUpdate() turns the running clocks
 * rest_ and reward_ into text. Taps lead to choose(), watch(), offerAttempt() and askToEndRest(),
 * whose requests are answered through the handlers registered here.
 */
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/ladder/qx_pvp_ladder_rank_layer.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/config/client_config.h"
#include "Classes/model/server_list.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/clock_text.h"

using namespace engine;

namespace {

constexpr float rightMiddle = 637, rightWidth = 734;  // of all that is beside the ten best
constexpr TextLook value = look::heading;

}  // namespace

bool QXArenaLadderLayer::init() {
    addScenery(this, "ui/arena/ladder/ladder_bg.jpg", "QXArenaLadderLayer");
    addTitle(this, gameText("ARENA_LADDER"));
    addCloseButton(this);
    addBackButton(this, [] { goBackTo(screens::arena); });
    addStanding();
    addAttempts();
    addTopTen();
    rivalIcons_ = Node::create();
    addChild(rivalIcons_);
    // Added before recordRows_, so that the rows lie on the panel and not under it.
    addPanel(this, {rightMiddle, 158}, {rightWidth, 284});
    recordRows_ = Node::create();
    addChild(recordRows_);
    constexpr int aboveContent = 1;
    addChild(BroadcastLayer::create(BroadcastLayer::Location::ladderArena), aboveContent);
    // The value specialPrice_ starts with goes in as the usual price. What comes out is shown on
    // the special rival, named in the question and checked before the fight.
    specialPrice_ = clientConfigNumber(priceRules, "GetRMBCostLadderChallengeSecial", specialPrice_);

    // The handlers are registered here, before onEnter() sends the first question, so that no
    // answer can arrive unheard.
    onReply<MessageId::LadderList>(this, &QXArenaLadderLayer::rivalsArrived);
    onReply<MessageId::PVPLoseCD>(this, &QXArenaLadderLayer::restArrived);
    onReply<MessageId::CountInfo>(this, &QXArenaLadderLayer::attemptsArrived);
    onReply<MessageId::PVPRecordList>(this, &QXArenaLadderLayer::recordsArrived);
    onReply<MessageId::LadderRankRewards>(this, &QXArenaLadderLayer::rewardArrived);
    onReply<MessageId::BoughtLadderCount>(this, &QXArenaLadderLayer::boughtArrived);
    onReply<MessageId::LadderRanks>(this, &QXArenaLadderLayer::topTenArrived);
    onReply<MessageId::FightLadderRes>(this, &QXArenaLadderLayer::fought);
    onReply<MessageId::ReplayRes>(this, &QXArenaLadderLayer::recordArrived);
    onReply<MessageId::AddCountRes>(this, &QXArenaLadderLayer::attemptBought);
    onReply<MessageId::ClearLoseCDRes>(this, &QXArenaLadderLayer::restEnded);
    onNotice(this, describe(MessageId::FightCheckFailed), &QXArenaLadderLayer::checkFailed);
    schedule("second", 1, [this](float) { secondUpdate(); });
    return true;
}

void QXArenaLadderLayer::onEnter() {
    constexpr int best = 10;
    Layer::onEnter();
    told_ = 0;
    ask();
    // The first page of ten, for the panel on the left. ask() does not include this question, so
    // asking again for missing data does not ask for it.
    RankRequest top;
    top.set_page(0);
    top.set_pagesize(best);
    sendMessage(MessageId::RankRequest, &top);
}

// Sends six questions without any content. Besides onEnter(), the taps that need complete data
// call it when some is missing, so an answer that got lost is asked for again.
void QXArenaLadderLayer::ask() {
    for (const MessageId question :
         {MessageId::AskLadder, MessageId::AskLoseCD, MessageId::AskLadderCount, MessageId::AskPVPRecords,
          MessageId::AskLadderRewards, MessageId::AskBoughtLadderCount})
        sendMessage(question);
}

// Where the player stands, and what it will bring him.
void QXArenaLadderLayer::addStanding() {
    // Two lines around the middle of the panel: 642 gives 661 for the upper and 623 for the lower.
    constexpr float y = 642, upper = y + 19, lower = y - 19;
    addPanel(this, {rightMiddle, y}, {rightWidth, 84});
    addLeftText(this, gameText("LADDER_MYRANK"), {292, y}, look::heading);
    // Stays null when the number cannot be created, so whoever sets the rank has to check for
    // that. It is hidden until there is something to show.
    if ((rank_ = UINumber::create("ui/arena/num.png"))) {
        rank_->setPadding(-3);
        rank_->setPosition({438, y - 20});
        rank_->setVisible(false);
        addChild(rank_);
    }
    addLeftText(this, gameText("PVP_LADDER_PRIZE"), {540, upper}, look::body);
    // Empty for now; secondUpdate() writes the time here while reward_ runs.
    rewardTime_ = addLeftText(this, {}, {680, upper}, value.sized(20));
    rewardText_ = addLeftText(this, {}, {540, lower}, look::body);
}

void QXArenaLadderLayer::addAttempts() {
    constexpr float y = 330;
    addPanel(this, {430, y}, {320, 52});
    addLeftText(this, gameText("PVP_TXT_REMAINAP"), {290, y}, look::body);
    attemptsText_ = addText(this, {}, {500, y}, value);
    addButton(this, {"ui/arena/ladder/goumai.png", {558, y}}, [this] { offerAttempt(); });

    // The label, the clock and the button are children of this panel, with positions measured
    // inside it. Hiding the panel therefore hides them all, and secondUpdate() shows it while
    // rest_ runs.
    restPanel_ = addPanel(this, {824, y}, {360, 52});
    restPanel_->setVisible(false);
    addLeftText(restPanel_, gameText("PVP_LADDER_CD"), {20, 26}, look::body);
    restTime_ = addText(restPanel_, {}, {170, 26}, value);
    addButton(restPanel_, {"ui/arena/ladder/qingchu.png", {292, 26}}, [this] { askToEndRest(); });
}

void QXArenaLadderLayer::addTopTen() {
    constexpr Vec2 middle = {134, 347};
    constexpr Size size = {240, 662};
    Node* panel = addPanel(this, middle, size);
    // Measured inside the panel: with a size of 240 by 662 the title stands at 120, 630.
    addText(panel, gameText("LADDER_TOP"), {size.width / 2, size.height - 32}, look::heading);
    topTen_ = Node::create();
    panel->addChild(topTen_);
    addButton(panel, {"ui/arena/ladder/paihang.png", {size.width / 2, 42}}, [this] {
        constexpr int overPanels = 2;
        addChild(QXPVPLadderRankLayer::create(), overPanels);
    });
}

void QXArenaLadderLayer::topTenArrived(const LadderList& list) {
    constexpr float first = 582, height = 50, left = 16, nameAt = 52, room = 170;
    constexpr int best = 10, podium = 3;
    // The whole list asks too; its pages are no news here.
    if (!topTen_->children().empty()) return;
    // At most ten rows: the first at 582, the tenth at 582 - 9 * 50 = 132, still above the button
    // at 42. An empty list adds no row, so a later reply can still fill the panel.
    for (int i = 0; i < std::min(list.ranker_size(), best); ++i) {
        const PVPRank& player = list.ranker(i);
        const float y = first - height * static_cast<float>(i);
        // Compares the rank as it was sent, not the place that placeOf() makes of it for the text:
        // ranks 0, 1 and 2 stand out.
        const TextLook look = player.rank() < podium ? look::heading.sized(21) : look::body;
        addLeftText(topTen_, std::to_string(placeOf(player.rank())), {left, y}, look);
        shrinkToFit(addLeftText(topTen_, player.name(), {nameAt, y}, look), room);
        // The row's button comes after its texts, so it is put at depth -1 to lie behind them. The
        // handler copies the id, because the list belongs to the reply and may be gone by the time
        // of a tap.
        QXButton* row = addButton(topTen_, {"ui/arena/ladder/hang.png", {120, y}, noTag, -1},
                                  [id = player.actorid()] { openOrTell(screens::player, {id}); });
        // The texts are not children of the button and would not grow with it.
        row->setZoomOnTouchDown(false);
    }
}

void QXArenaLadderLayer::addRival(int slot, const PVPRank* rival) {
    constexpr float first = 336, between = 136, apart = 28, y = 462;
    constexpr int special = slots - 1, lastOfOpen = 105;
    constexpr Vec2 headAt = {66, 120}, nameAt = {66, 64}, levelAt = {66, 41}, priceAt = {66, 18},
                   rankAt = {66, 164};
    // Slot 0 stands at 336 and slot 1 at 472; the last slot, which costs ingots, is set 28 further
    // apart.
    const Vec2 at = {first + between * static_cast<float>(slot) + (slot == special ? apart : 0), y};
    // Null stands for a slot without a rival. It gets a picture and no button, so choose() is
    // never called from it. The player's own rank decides which picture: up to 105 the first,
    // above that the second.
    if (!rival) {
        addPicture(rivalIcons_, {myRank_ <= lastOfOpen ? "ui/arena/ladder/icon_nodata.png"
                                                       : "ui/arena/ladder/icon_unopen.png",
                                 at});
        return;
    }
    const char* picture = slot == special ? "ui/arena/ladder/icon_special.png" : "ui/arena/ladder/icon.png";
    // Holds the slot and not the rival's pointer; choose() looks him up in rivals_ when the tap
    // comes.
    QXButton* icon = addButton(rivalIcons_, {picture, at}, [this, slot] { choose(slot); });
    RoleHead* head = RoleHead::createWithHeadId(rival->iconid());
    head->setPosition(headAt);
    head->setScale(0.72f);
    icon->addChild(head);
    shrinkToFit(addText(icon, rival->name(), nameAt, look::body), 116);
    addText(icon, levelText(rival->level()), levelAt, look::body.sized(18));
    const std::string price = std::to_string(specialPrice_) + ' ' + gameText("UI_0006");
    if (slot == special) addText(icon, price, priceAt, look::body.sized(17).coloured(look::golden));
    // Without the number the icon still works and only lacks the rank.
    if (UINumber* rank = UINumber::create("ui/arena/num.png")) {
        rank->setAlign(NumberAlignCenter);
        rank->setPadding(-3);
        rank->setNumber(placeOf(rival->rank()));
        rank->setScale(0.8f);
        rank->setPosition(rankAt);
        icon->addChild(rank);
    }
}

void QXArenaLadderLayer::addRecord(const PVPRecord& record, size_t row) {
    constexpr float first = 268, height = 54, left = 290, room = 590, watchAt = 930;
    // Row 0 lies at 268, row 1 at 214, and so on downwards. The text has room from 290 to 880 and
    // so ends before the button at 930.
    const float y = first - height * static_cast<float>(row);
    addMarkup(recordRows_, recordText(record, savedLogin().nroleid()), {left, y + 12}, room);
    addButton(recordRows_, {"ui/arena/ladder/chakan.png", {watchAt, y}},
              [this, id = record.replayid()] { watch(id); });
}

void QXArenaLadderLayer::secondUpdate() {
    // Read once, so that the panel and its text agree. When the rest runs out, the panel goes at
    // the next tick, and the button to end it goes too.
    const bool rests = rest_.runs();
    restPanel_->setVisible(rests);
    restTime_->setText(rests ? clockText(rest_.left()) : std::string());
    rewardTime_->setText(reward_.runs() ? timeToReward(reward_.left()) : std::string());
}

void QXArenaLadderLayer::showAttempts() {
    // secondUpdate() leaves this text alone, so this has to be called after each change of
    // attempts_.
    attemptsText_->setText(std::to_string(attempts_) + gameText("TXT_CI"));
}
