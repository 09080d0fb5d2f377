/*
 * Shows the model's friends and offers writing, removing and sparring on each row. The view keeps
 * no list of its own: rows read the model by index, and refresh takes the row count, the summary
 * and the hint from it again. Buttons send the requests, and the answers return to handlers
 * registered in init. A list or a removal leads to refresh, a spar's answer to the playback of the
 * fight.
 */
#include "Classes/UI/friends/friend_view.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/friends/friend_row.h"
#include "Classes/UI/friends/player_summary.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/watch_fight.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

constexpr int notFought = -1, nobody = 0;  // in place of a winner

// The two special values are tested first, because whatever remains is taken for a winner's role
// id: the player's own gives the victory picture, any other the fail picture.
const char* sparPicture(int winner) {
    if (winner == notFought) return "ui/friend/qiechuo.png";
    if (winner == nobody) return "ui/friend/pingju.png";
    return winner == savedLogin().nroleid() ? "ui/friend/victory.png" : "ui/friend/fail.png";
}

void spar(int actorId) {
    // The player's own id ends in a tip, before anything is sent.
    if (actorId == savedLogin().nroleid()) return popTip(gameText("TIP_CAN_NOT_ATK_SELF"));
    PVP fight;
    fight.set_actorid(actorId);
    fight.set_isinfull(false);
    sendMessage(MessageId::FightPlayer, &fight);
}

}  // namespace

bool FriendView::init() {
    constexpr engine::Vec2 summaryAt{24, 250}, findAt{180, 200}, listAt{356, 56};
    constexpr engine::Size listSize{644, 606};
    constexpr size_t rowsInSight = 6;
    addPage(this, gameText("FRIENDS_TITLE"));
    summary_ = PlayerSummary::create();
    summary_->setPosition(summaryAt);
    addChild(summary_);
    addButton(this, {"ui/friend/tianjiahaoyou.png", findAt}, [] { openOrTell(screens::addFriend); });
    // The row callback captures this by reference and runs long after init, so the container has
    // to live on in the model for as long as the view does.
    const auto& friends = models().getFriendList();
    list_ = ListView::create(listSize, friends.size(), listSize.height / rowsInSight,
                             [&friends, this](engine::Node* row, size_t i) {
                                 // An index past the last friend leaves its row empty. With two
                                 // friends and six rows in sight, those are 2 to 5.
                                 if (i < friends.size()) fill(row, *friends[i]);
                             });
    list_->showAtLeast(rowsInSight);
    list_->setPosition(listAt);
    addChild(list_);
    hint_ =
        addText(this, gameText("FRIENDS_NONE"), listAt + engine::Vec2{listSize.width / 2, 555}, look::quiet);
    // Touches list_, summary_ and hint_, so it has to follow the making of all three.
    refresh();
    onReply<MessageId::FriendListRes>(this, &FriendView::listArrived);
    onReply<MessageId::DelFriendRes>(this, &FriendView::removed);
    onReply<MessageId::FightPlayerRes>(this, &FriendView::fought);
    return true;
}

void FriendView::onEnter() {
    Layer::onEnter();
    FriendControler::showInfo();
}

void FriendView::fill(engine::Node* row, const Friend& player) {
    // Keeping 290 free in a row 644 wide makes the text end by x 354, left of the first button,
    // whose centre is at 396.
    constexpr float writeAt = 396, removeAt = 472, sparAt = 570, buttons = 290;
    const float middle = row->contentSize().height / 2 + 3;
    fillFriendRow(row, player, buttons);
    addButton(row, {"ui/friend/chat.png", {writeAt, middle}},
              [name = player.actorname()] { openOrTell(screens::writeMail, {name}); });
    // Keeps a copy of the friend, because the model's list may change while the row still stands.
    addButton(row, {"ui/friend/delete.png", {removeAt, middle}}, [this, player] { askToRemove(player); });
    const PartAt outcome{sparPicture(player.winnerid()), {sparAt, middle}};
    // Only a friend not yet fought gets a button; a result is a plain picture, which cannot be
    // pressed for a second spar.
    if (player.winnerid() == notFought)
        addButton(row, outcome, [id = player.actorid()] { spar(id); });
    else
        addPicture(row, outcome);
}

void FriendView::refresh() {
    list_->setRows(models().getFriendList().size());
    summary_->refresh();
    hint_->setVisible(models().getFriendList().empty());
}

void FriendView::listArrived(const FriendListRes& answer) {
    if (raiseResultCode(answer.rescode())) refresh();
}

void FriendView::askToRemove(const Friend& player) {
    constexpr int size = 24;
    const std::string name = literalText(player.actorname(), size, look::golden) + markedUp({}, size);
    // The dialog is answered later, when player may be gone, so the callback takes just the id
    // along.
    QXYesNoDialog::ask(this, markedUp(fillText(gameText("TXT_DEL_STH"), {name}), size),
                       [id = player.actorid()](bool yes) {
                           if (!yes) return;
                           DelFriendReq request;
                           request.set_actorid(id);
                           sendMessage(MessageId::DelFriendReq, &request);
                       });
}

// Takes nobody out itself: refresh reads the model, which must already be without the friend by
// then.
void FriendView::removed(const DelFriendRes& answer) {
    if (succeeded(answer)) refresh();
}

void FriendView::fought(const ReplayRes& answer) {
    // The answer brings the whole replay; a refused spar has none to show and ends with its result
    // code.
    if (raiseResultCode(answer.rescode())) watchFight(answer.replay(), FIGHT_BACK_FRIENDS);
}
