/*
 * Sends a name to the server and lists the players that come back, each with a button to befriend
 * him. The button, the return key and a tap beside the field all lead to findFriend. The answer is
 * stored in found_, from which the list fills its rows later, and replies about friends only
 * refresh the summary at the side.
 */
#include "Classes/UI/friends/add_friend_view.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/friends/friend_row.h"
#include "Classes/UI/friends/player_summary.h"
#include "Classes/model/qx_db.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/input/ime.h"

namespace {

// Asks for page 1 with room for 200 and for no page after it.
void findFriend(const std::string& name) {
    enum { byName = 1 };
    constexpr int most = 200;
    FindActorReq request;
    request.set_type(byName);
    request.set_name(name);
    request.set_page(1);
    request.set_count(most);
    sendMessage(MessageId::FindActorReq, &request);
}

}  // namespace

bool AddFriendView::init() {
    constexpr engine::Vec2 summaryAt{24, 250}, listAt{356, 56}, fieldAt{590, 625}, searchAt{920, 625};
    constexpr engine::Size listSize{644, 520}, fieldSize{430, 44};
    constexpr size_t rowsInSight = 5, longestName = 18;
    constexpr float addAt = 560, buttons = 170;
    addPage(this, gameText("FIND_FRIENDS_TITLE"));
    addBackButton(this, [] { goBackTo(screens::friends); });
    summary_ = PlayerSummary::create();
    summary_->setPosition(summaryAt);
    addChild(summary_);

    addPicture(this, {"ui/friend/shurukuang.png", fieldAt});
    name_ = QXCursorTextFieldTTF::create(gameText("UI_FRIEND_INPUT"), fieldSize, look::heading.size);
    name_->setMaxLength(longestName);
    name_->setDelegate(this);
    name_->setAnchor({0.5f, 0.5f});
    name_->setPosition(fieldAt);
    addChild(name_);
    addButton(this, {"ui/friend/sousuo.png", searchAt}, [this] { search(); });

    // Five rows fill the height, 520 / 5 = 104 each. The callback reads found_ when a row is
    // filled, not when the list is made.
    list_ = ListView::create(listSize, 0, listSize.height / rowsInSight, [=](engine::Node* row, size_t i) {
        const Friend& player = found_.actorinfo(static_cast<int>(i));
        fillFriendRow(row, player, buttons);
        // The button keeps the id and not the player, because player refers into found_, which the
        // next result overwrites.
        addButton(row, {"ui/friend/tianjia.png", {addAt, row->contentSize().height / 2 + 3}},
                  [id = player.actorid()] { FriendControler::addFriend(id, true); });
    });
    list_->showAtLeast(rowsInSight);
    list_->setPosition(listAt);
    addChild(list_);
    onNotice(this, engine::touchBesideKeyboard, &AddFriendView::tappedBeside);
    onReply<MessageId::FindActorRes>(this, &AddFriendView::found);
    onReply<MessageId::AddFriendRes>(this, &AddFriendView::added);
    onReply<MessageId::FriendListRes>(this, &AddFriendView::friendsTold);
    return true;
}

void AddFriendView::onEnter() {
    Layer::onEnter();
    FriendControler::showInfo();
}

// The name stays in the field after this search, whereas the return key and a tap beside it clear
// the field.
void AddFriendView::search() {
    const std::string& name = name_->text();
    if (name.empty()) return popTip(gameText("TIP_INPUT_ROLE_NAME"));
    if (QXDb::isFilterWord(name.c_str())) return popTip(gameText("TXT_NO_ILLEGAL"));
    findFriend(name);
}

// Letters and empty text give false and are left to the field. Only text that begins with a line
// break starts a search and gives true.
bool AddFriendView::insertText(engine::TextField* field, const std::string& text) {
    if (text.empty() || (text[0] != '\n' && text[0] != '\r')) return false;
    // The name has to be read before the next line empties the field.
    findFriend(field->text());
    field->setText({});
    field->closeKeyboard();
    return true;
}

// With an empty field the tap just closes the keyboard.
void AddFriendView::tappedBeside() {
    if (!name_->text().empty()) findFriend(name_->text());
    name_->setText({});
    name_->closeKeyboard();
}

// An error or an empty result leaves the former players in the list, since found_ and the rows
// change only when somebody was found.
void AddFriendView::found(const FindActorRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    if (answer.actorinfo_size() == 0) return popTip(gameText("UI_FRIEND_SEARCH_NONE"));
    // Stored before setRows, as the rows are filled from found_.
    found_ = answer;
    list_->setRows(static_cast<size_t>(answer.actorinfo_size()));
    list_->scrollToFirst();
}

void AddFriendView::friendsTold(const FriendListRes&) { summary_->refresh(); }

void AddFriendView::added(const AddFriendRes& answer) {
    if (succeeded(answer)) summary_->refresh();
}
