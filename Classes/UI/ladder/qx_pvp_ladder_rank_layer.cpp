/*
 * Shows the ranking in a list that grows a page at a time. onEnter or a pull past the end leads to
 * ask, and the reply reaches arrived, which merges it into ranks_ and tells the list its new
 * length. The list then has fillRow draw rows by their index in players(). So the row count must
 * follow each change of ranks_, or an index could miss its player.
 */
#include "Classes/UI/ladder/qx_pvp_ladder_rank_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/text.h"

using namespace engine;

namespace {

// pageSize is both what ask requests and what arrived takes for a full page. If the two differed,
// a full page could pass for the last one.
constexpr size_t pageSize = 20, withProfile = 10;
constexpr float rowHeight = 46, columns[] = {90, 300, 530, 690, 850};

}  // namespace

bool QXPVPLadderRankLayer::init() {
    constexpr float captionsAt = 660;
    constexpr Size window = {1000, 600};
    constexpr Vec2 listAt = {12, 32}, hintAt = {512, 18};
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/arena/ladder/ladder_rank_bg");
    addSides(this, "QXPVPLadderRankLayer");
    addTitle(this, gameText("ARENA_LADDER"));
    addCloseButton(this);
    addBackButton(this, [this] { removeFromParent(); });
    std::vector<std::string> captions;
    strsplit(gameText("LADDER_COLUMNS"), ",", captions);
    // The shorter of the two lengths decides, so a text with too few or too many captions reads
    // past neither array.
    for (size_t i = 0; i < std::min(captions.size(), std::size(columns)); ++i)
        addText(this, captions[i], {columns[i], captionsAt}, look::heading.sized(20));
    list_ =
        ListView::create(window, 0, rowHeight, [this](Node* row, size_t i) { fillRow(row, players()[i]); });
    list_->setPosition(listAt);
    list_->onTap(
        [this](size_t i) {
            if (players()[i].actorid() > 0) openOrTell(screens::player, {players()[i].actorid()});
        },
        withProfile);
    list_->onPastEnd([this] { askForMore(); });
    addChild(list_);
    addMoreHint(this, list_, hintAt, [this] { return hasMore(); });
    onReply<MessageId::LadderRanks>(this, &QXPVPLadderRankLayer::arrived);
    return true;
}

void QXPVPLadderRankLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    // Pages already fetched are kept when the screen is entered again.
    if (players().empty()) ask(0);
}

void QXPVPLadderRankLayer::ask(int page) {
    RankRequest request;
    request.set_page(page);
    request.set_pagesize(pageSize);
    sendMessage(MessageId::RankRequest, &request);
}

void QXPVPLadderRankLayer::askForMore() {
    // Pages count from 0, so 40 known players ask for page 2. A second pull before the reply asks
    // for the same page, and take then puts the later copy in place of the earlier. At 100 players
    // hasMore ends it.
    if (hasMore()) ask(static_cast<int>(players().size() / pageSize));
}

void QXPVPLadderRankLayer::arrived(const LadderList& list) {
    ranks_.take(list.ranker(), pageSize);
    list_->setRows(players().size());
}

void QXPVPLadderRankLayer::fillRow(Node* row, const PVPRank& player) {
    constexpr int podium = 3;
    constexpr float left = 12, middle = rowHeight / 2, room = 220, lineUpAt = 940;
    const bool isTop = player.rank() < podium;
    const TextLook look = isTop ? look::paper.sized(22) : look::body;
    addPicture(row,
               {isTop ? "ui/arena/ladder/ui_celltop.png" : "ui/arena/ladder/ui_cell.png", {500, middle}});
    const std::string texts[] = {std::to_string(placeOf(player.rank())), player.name(),
                                 std::to_string(player.level()),
                                 std::to_string(static_cast<int64_t>(player.capacity()))};
    // Columns are measured from the window, but a row lies in the list, which starts 12 further
    // right. So the first text stands at 90 - 12 = 78.
    for (size_t i = 0; i < std::size(texts); ++i)
        shrinkToFit(addText(row, texts[i], {columns[i] - left, middle}, look), room);
    addPicture(row, {player.trend() == 0 ? "ui/arena/ladder/xiangshang.png" : "ui/arena/ladder/xiangxia.png",
                     {columns[4] - left, middle}});
    // Ranks count from 0, so these are places 1 to 10, the same rows that onTap lets the player
    // tap.
    if (player.rank() < static_cast<int>(withProfile))
        addPicture(row, {"ui/arena/zhenrong.png", {lineUpAt, middle}});
}
