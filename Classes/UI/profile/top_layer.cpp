/*
 * Shows ranking lists in a table, one tab for each kind, with the player's own rank at the foot.
 * Choosing a tab shows what is stored for that kind and asks the server if nothing is. The reply
 * is stored by its kind and redraws the table if that kind is still open. What is drawn comes from
 * chosen(), so kind_ and lists_ decide the rows, the rank and the profile that a tap opens.
 */
#include "Classes/UI/profile/top_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/UI/components/text_table.h"
#include "Classes/model/server_list.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"

namespace {

constexpr int withProfile = 10;
constexpr float profileAt = 890;
const TableColumns columns = {{60, 90}, {280, 300}, {530, 120}, {720, 180}};
constexpr const char* medals[] = {"ui/maincity/diyiming.png", "ui/maincity/dierming.png",
                                  "ui/maincity/disanming.png"};

}  // namespace

bool TopLayer::init() {
    constexpr engine::Vec2 tableAt{512, 388}, footAt{512, 52};
    constexpr engine::Size tableSize{960, 576}, footSize{960, 64};
    constexpr float captionAt = 40, valueAt = 150, noteAt = 660;
    addPage(this, gameText("TOP_TITLE"));
    tabs_ = addTabs(this, {gameText("UI_MAIN_CITY_04"), gameText("UI_MAIN_CITY_00")},
                    [this](int tab) { choose(firstKind + tab); });
    list_ = addTextTable(addPanel(this, tableAt, tableSize), tableSize, "TOP_COLUMNS", columns,
                         [this](engine::Node* row, size_t i) { fill(row, i); });
    list_->onTap([this](size_t i) { openProfile(i); }, withProfile);

    engine::Node* foot = addPanel(this, footAt, footSize);
    const float middle = footSize.height / 2;
    addLeftText(foot, gameText("UI_PAIHANG_00"), {captionAt, middle}, look::body);
    myRank_ = addLeftText(foot, {}, {valueAt, middle}, look::title);
    addText(foot, gameText("UI_PAIHANG_01"), {noteAt, middle}, look::quiet);
    onReply<MessageId::RankListDataAck>(this, &TopLayer::arrived);
    return true;
}

// The first list is asked for here and not in init(), so entering the page again goes back to the
// first tab.
void TopLayer::onEnter() {
    Layer::onEnter();
    choose(firstKind);
}

// The kind is set before show(), which reads through chosen(). A list not yet here shows as an
// empty table until its reply comes. A stored list still carries its kind, so has_ltype() tells
// that it has arrived and need not be asked for again.
void TopLayer::choose(int kind) {
    constexpr int last = 100;
    kind_ = kind;
    tabs_->setOpen(kind - firstKind);
    show();
    list_->scrollToFirst();
    if (chosen().has_ltype()) return;
    RankListDataReq request;
    request.set_ltype(kind);
    request.set_nbgnrank(1);
    request.set_nendrank(last);
    sendMessage(MessageId::RankListDataReq, &request);
}

// It may be the one that the player has turned away from.
void TopLayer::arrived(const RankListDataAck& list) {
    constexpr size_t longest = 100;
    // Without a kind the reply cannot be stored; the start of its text is shown instead and the
    // lists stay as they are.
    if (!list.has_ltype())
        return popTip(literalText(list.ShortDebugString().substr(0, longest), look::body.size));
    // Kinds count from 1 and places from 0: kind 3 goes to lists_[2], and with four lists kinds 0
    // and 5 are dropped.
    if (list.ltype() < 1 || list.ltype() > static_cast<int>(lists_.size())) return;
    lists_[static_cast<size_t>(list.ltype() - 1)] = list;
    if (list.ltype() == kind_) show();
}

void TopLayer::show() {
    const int rank = myRank();
    myRank_->setText(rank > 0 ? std::to_string(rank) : gameText("TXT_NO_TOP"));
    list_->setRows(static_cast<size_t>(chosen().levelrank_size()));
}

// Also 0 while the list has not arrived, as there are no rows to search.
int TopLayer::myRank() const {
    for (const LevelRankData& player : chosen().levelrank())
        if (player.lactorid() == savedLogin().nroleid()) return player.nrank();
    return 0;
}

// Ranks 1 to 3 leave the first cell empty and get a medal there, rank 1 taking medals[0]. The
// player's own row is told by his id and stands out in its own look.
void TopLayer::fill(engine::Node* row, size_t index) {
    const LevelRankData& player = chosen().levelrank(static_cast<int>(index));
    const int rank = player.nrank();
    const bool onPodium = rank >= 1 && rank <= static_cast<int>(std::size(medals));
    const float middle = row->contentSize().height / 2;
    fillTextRow(row, index, columns,
                {onPodium ? "" : std::to_string(rank), player.szactorname(), std::to_string(player.llevel()),
                 std::to_string(player.larmypower())},
                player.lactorid() == savedLogin().nroleid() ? look::good.sized(22) : look::body);
    if (onPodium) addPicture(row, {medals[rank - 1], {columns[0].middle, middle}});
    if (rank <= withProfile) addPicture(row, {"ui/arena/zhenrong.png", {profileAt, middle}});
}

void TopLayer::openProfile(size_t index) const {
    openOrTell(screens::player, {chosen().levelrank(static_cast<int>(index)).lactorid()});
}
