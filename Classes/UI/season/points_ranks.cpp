/*
 * Shows two tables of players by their points: the running season, with one tab for the best and
 * one for the player's surroundings, and the last season, which grows as it is pulled. The base
 * class builds the frame and reads its rows through the virtual shown(), so each subclass decides
 * only what it holds and when it asks. A reply goes to arrived(), which stores the players and
 * then has show() set the rows or the notice that there is nobody.
 */
#include "Classes/UI/season/points_ranks.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/UI/components/text_table.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/model/server_list.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

// The ten serves twice: it goes along with the tap handler and decides which rows get the profile
// picture, so both have to change together.
constexpr size_t ranksOnAPage = 20, withProfile = 10;
constexpr engine::Vec2 middle{512, 364};
const TableColumns columns = {{60, 90}, {280, 300}, {530, 120}, {720, 180}};

}  // namespace

bool PointsRanks::isOwn(const RankInfo& player) { return player.actorid() == savedLogin().nroleid(); }

void PointsRanks::addFrame(const char* title) {
    constexpr engine::Size size{960, 620};
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "QXArenaLayer");
    addTitle(this, gameText(title));
    addCloseButton(this, [this] { removeFromParent(); });
    list_ = addTextTable(addPanel(this, middle, size), size, "SEASON_RANK_COLUMNS", columns,
                         [this](engine::Node* row, size_t index) { fill(row, index); });
    list_->onTap(
        [this](size_t index) {
            // A row without a positive actor id opens nothing.
            if (shown()[index].actorid() > 0) openOrTell(screens::player, {shown()[index].actorid()});
        },
        withProfile);
    nobody_ = addText(this, gameText("PVP_TXT_NORANK"), middle, look::heading);
    nobody_->setVisible(false);
}

void PointsRanks::show() {
    list_->setRows(shown().size());
    nobody_->setVisible(shown().empty());
}

void PointsRanks::fill(engine::Node* row, size_t index) {
    constexpr float profileAt = 890;
    const RankInfo& player = shown()[index];
    fillTextRow(row, index, columns,
                {std::to_string(placeOf(player.rank())), player.name(), std::to_string(player.level()),
                 std::to_string(player.points())},
                isOwn(player) ? look::good.sized(22) : look::body);
    if (index < withProfile)
        addPicture(row, {"ui/arena/zhenrong.png", {profileAt, row->contentSize().height / 2}});
}

bool QXPVPPointsRankLayer::init() {
    addFrame("SEASON_RANKS");
    tabs_ = addTabs(this, {gameText("SEASON_TOP"), gameText("SEASON_MY_PLACE")},
                    [this](int tab) { setRankType(static_cast<RankType>(tab)); });
    onReply<MessageId::SeasonRanks>(this, &QXPVPPointsRankLayer::arrived);
    return true;
}

void QXPVPPointsRankLayer::onEnter() {
    PointsRanks::onEnter();
    // Opens the current tab again, which sends the request if its players are missing. The rank
    // has to be set before this, as the request may be built from it.
    setRankType(type_);
}

GetRank QXPVPPointsRankLayer::around(int rank) {
    constexpr int each = 20;
    GetRank request;
    // Rank 30 asks for 10 to 50, rank 5 for 0 to 25, and a negative rank for 0 to 20.
    request.set_head(std::max(0, rank - each));
    request.set_end(std::max(0, rank) + each);
    return request;
}

void QXPVPPointsRankLayer::setRankType(RankType type) {
    constexpr int best = 50;
    type_ = type;
    tabs_->setOpen(type);
    // Players who have arrived once are shown again without asking. An empty reply leaves the view
    // empty, so the next visit to its tab asks anew.
    if (!shown().empty()) return showFromOwn();
    // The rows of the other tab have to go at once: shown() is already the empty list of the new
    // one, and fill() would read past its end.
    list_->setRows(0);
    nobody_->setVisible(false);
    GetRank request = around(myRank_);
    if (type == top) {
        request.set_head(0);
        request.set_end(best);
    }
    sendMessage(MessageId::GetSeasonRank, &request);
}

// The servers don't say which part it is: it belongs to the view that is open now.
void QXPVPPointsRankLayer::arrived(const GetRankRes& page) {
    if (!raiseResultCode(page.rescode())) return;
    players_[type_].assign(page.rankinfos().begin(), page.rankinfos().end());
    showFromOwn();
}

void QXPVPPointsRankLayer::showFromOwn() {
    show();
    const auto own = std::find_if(shown().begin(), shown().end(), isOwn);
    // Only the tab of the player's own place scrolls to his row; the other one, or a page that he
    // is not on, starts at the top.
    list_->scrollTo(type_ == myPlace && own != shown().end() ? static_cast<size_t>(own - shown().begin())
                                                             : 0);
}

bool QXPVPPointsPreRankLayer::init() {
    constexpr engine::Vec2 hintAt{512, 30};
    addFrame("SEASON_LAST_RANKS");
    list_->onPastEnd([this] {
        if (ranks_.hasMore()) ask();
    });
    addMoreHint(this, list_, hintAt, [this] { return ranks_.hasMore(); });
    onReply<MessageId::LastSeasonRanks>(this, &QXPVPPointsPreRankLayer::arrived);
    return true;
}

void QXPVPPointsPreRankLayer::onEnter() {
    PointsRanks::onEnter();
    // Coming back keeps the pages that were already pulled; only an empty table asks for the first
    // one.
    if (shown().empty()) ask();
}

void QXPVPPointsPreRankLayer::ask() {
    GetRank request;
    // What is already here decides where the next page starts: with 40 players held, the request
    // runs from 40 to 60.
    request.set_head(static_cast<int>(shown().size()));
    request.set_end(static_cast<int>(shown().size() + ranksOnAPage));
    sendMessage(MessageId::GetLastSeasonRank, &request);
}

void QXPVPPointsPreRankLayer::arrived(const GetRankRes& page) {
    ranks_.take(page.rankinfos(), ranksOnAPage);
    show();
}
