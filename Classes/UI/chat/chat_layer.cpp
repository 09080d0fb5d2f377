/*
 * The chat page: two channels, a list of their lines and a field to write in. The chat net owns
 * the lines; this layer remembers how many it showed and how many had been taken by then, and from
 * that finds the line behind each row even after older ones were dropped. News marks the list
 * stale, and update() redraws it. In the private channel a recipient is needed before writing,
 * picked from the friends or from the author of a tapped line.
 */
#include "Classes/UI/chat/chat_layer.h"

#include "Classes/UI/chat/chat_friend_layer.h"
#include "Classes/UI/chat/chat_player_info.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/base/log.h"

namespace {

constexpr int overPage = 2;
constexpr float rowHeight = 75;
constexpr engine::Vec2 listAt{36, 128};
constexpr engine::Size listSize{952, 486};
constexpr chattype channels[] = {CHAT_TYPE_GLOBAL_SERVER, CHAT_TYPE_PRIVATE};  // of the tabs

}  // namespace

bool QXChatLayer::init() {
    global().setScreenDesign();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "MainCity");
    addCloseButton(this);
    tabs_ = addTabs(this, {gameText("CHAT_WORLD"), gameText("CHAT_PRIVATE")},
                    [this](int tab) { switchChatType(channels[tab]); });
    addLines();
    addInput();
    // Needs the tabs, the list, the hint and the field, so it follows their creation.
    switchChatType(CHAT_TYPE_GLOBAL_SERVER);
    onNotice(this, QXChatNet::changed, &QXChatLayer::changed);
    onReply<MessageId::FindActorRes>(this, &QXChatLayer::authorFound);
    onReply<MessageId::AddFriendRes>(this, &QXChatLayer::friendAdded);
    scheduleUpdate();
    return true;
}

void QXChatLayer::addLines() {
    constexpr engine::Vec2 panelAt{512, 398}, signAt{64, 644}, welcomeAt{92, 644};
    constexpr engine::Size panelSize{976, 556};
    addPanel(this, panelAt, panelSize);
    addPicture(this, {"ui/chat/gonggao.png", signAt});
    addLeftText(this, gameText("CHAT_WELCOME"), welcomeAt, look::quiet);
    list_ = ListView::create(listSize, 0, rowHeight, [this](engine::Node* row, size_t i) {
        if (const ChatMsgInfo* said = lineAt(i)) fillLine(row, *said);
    });
    list_->onTap([this](size_t row) { touchedCellCallback(row); });
    list_->setPosition(listAt);
    addChild(list_);
    hint_ = addText(this, gameText("CHAT_QUIET"), panelAt, look::quiet);
}

void QXChatLayer::addInput() {
    constexpr engine::Vec2 friendsAt{72, 62}, frameAt{444, 62}, sendAt{892, 62};
    constexpr engine::Size room{600, 48};
    friends_ = addButton(this, {"ui/chat/xuanzehaoyou.png", friendsAt}, [this] { showFriendList(); });
    addPicture(this, {"ui/chat/shurukuang.png", frameAt});
    field_ = QXCursorTextFieldTTF::create({}, room, look::heading.size);
    field_->setMaxLength(QXChatNet::longestLine);
    field_->setDelegate(this);
    field_->setContainer(this);
    field_->setAnchor({0.5f, 0.5f});
    field_->setPosition(frameAt);
    addChild(field_);
    addButton(this, {"ui/chat/fayan.png", sendAt}, [this] { send(); });
}

void QXChatLayer::switchChatType(chattype channel) {
    const bool isPrivate = channel == CHAT_TYPE_PRIVATE;
    channel_ = channel;
    tabs_->setOpen(isPrivate ? 1 : 0);
    // Recipient and draft are dropped, so text meant for one channel can't be sent to the other.
    recipient_.clear();
    field_->closeKeyboard();
    field_->setText({});
    field_->setPlaceholder(gameText(isPrivate ? "CHAT_SELECT_FRIEND" : "CHAT_INPUT_TIP"));
    friends_->setVisible(isPrivate);
    // Both counts are set to the new channel's before showLines(), which would otherwise take the
    // difference between the channels for forgotten lines.
    taken_ = chatNet().linesTaken(channel_);
    shown_ = chatNet().getLatestChatMessages(channel_).size();
    showLines();
    // showLines() goes to the end only if the list was already near it, so a newly opened channel
    // is moved there explicitly.
    list_->setOffset(newest());
    if (isPrivate) FriendControler::showInfo();
}

void QXChatLayer::selectPrivateChatPlayer(const std::string& name) {
    recipient_ = name;
    field_->setText({});
    field_->setPlaceholder(fillText(gameText("CHAT_TALK_TO"), {name}));
}

engine::Vec2 QXChatLayer::newest() const { return list_->inRange(list_->maxOffset()); }

// However many lines have come, they are shown once a frame, and none slips away from under a finger.
void QXChatLayer::update(float) {
    // While a finger rests on a row without dragging, the redraw waits, so the tap meets the line
    // that was touched. The list stays stale and is tried again in the next frame.
    const bool isTapped = list_->touched() && !list_->dragging();
    if (stale_ && !isTapped) showLines();
}

// Null: it has been forgotten since the rows were made.
const ChatMsgInfo* QXChatLayer::lineAt(size_t row) const {
    const QXChatNet::Lines& lines = chatNet().getLatestChatMessages(channel_);
    // Counts from the newest line, since old ones drop off the front. With 50 rows shown and 3
    // lines taken since, row 49 is the 4th from the end; if 50 are kept, that is index 46. Row 0
    // would be the 53rd and gives null. The row must be below shown_.
    const size_t fromEnd = chatNet().linesTaken(channel_) - taken_ + shown_ - row;
    return fromEnd <= lines.size() ? &lines[lines.size() - fromEnd] : nullptr;
}

// Whoever reads older lines goes on reading them; others see the newest.
void QXChatLayer::showLines() {
    const size_t count = chatNet().getLatestChatMessages(channel_).size(),
                 taken = chatNet().linesTaken(channel_);
    // Measured before the row count changes the range. Within half a row of the end still counts
    // as reading the newest.
    const bool follows = !list_->dragging() && list_->offset().y >= newest().y - rowHeight / 2;
    // With 50 shown, 3 taken since and 50 kept, 3 lines were forgotten. The offset then shifts by
    // 3 rows, 225 in all, and the same lines stay in view.
    const auto forgotten = static_cast<float>(shown_ + taken - taken_ - count);
    stale_ = false;
    // Both must be current before setRows(), as filling the rows goes through lineAt().
    shown_ = count;
    taken_ = taken;
    list_->setRows(count);
    hint_->setVisible(count == 0);
    if (follows)
        list_->setOffset(newest());
    else if (forgotten > 0)
        list_->setOffset(list_->inRange(list_->offset() - engine::Vec2{0, forgotten * rowHeight}));
}

// Either sign is enough: the mark on the stored line or the player's own name.
bool QXChatLayer::isOwn(const ChatMsgInfo& said) const {
    return said.type == ChatMsgInfo::own || said.line.name() == models().getUserInfo()->actorname();
}

void QXChatLayer::fillLine(engine::Node* row, const ChatMsgInfo& said) const {
    constexpr float left = 14, nameRoom = 170, textLeft = 196, nameY = 54, rankY = 26, top = 68;
    constexpr int letters = 22;
    const ChatMessage& line = said.line;
    // A long name shrinks to 170 and so ends at 184, short of the text at 196.
    shrinkToFit(addLeftText(row, line.name() + ": ", {left, nameY}, look::heading.sized(22)), nameRoom);
    addMarkup(row, literalText(line.context(), letters, isOwn(said) ? look::golden : look::cream),
              {textLeft, top}, listSize.width - textLeft - left);
    // Level 0 gets no picture; level 3 uses vip3.png.
    if (line.viplevel() > 0)
        addPicture(row,
                   {("ui/chat/vip" + std::to_string(line.viplevel()) + ".png").c_str(), {left + 24, rankY}});
}

bool QXChatLayer::mayOpenKeyboard(engine::TextField*) {
    // A private line needs a recipient, so without one the friends are offered in place of the
    // keyboard.
    if (channel_ != CHAT_TYPE_PRIVATE || !recipient_.empty()) return true;
    showFriendList();
    return false;
}

bool QXChatLayer::insertText(engine::TextField* field, const std::string& text) {
    // True when the field is empty and the new text begins with a space; the same text after other
    // letters gives false.
    return field->text().empty() && !text.empty() && text[0] == ' ';
}

void QXChatLayer::send() {
    const std::string text = field_->text();
    if (text.empty()) {
        field_->openKeyboard();
        return;
    }
    if (QXDb::isFilterWord(text.c_str())) return popTip(gameText("TXT_NO_ILLEGAL"));
    // The field is emptied only after the line was accepted, so a refused one can be sent again.
    if (!chatNet().sendMsg(channel_, 0, text, recipient_)) return;
    field_->setText({});
    engine::log("QXChatLayer::touchUpInsideAction::send");
}

void QXChatLayer::showFriendList() {
    // A second tap doesn't lay another picker over the first.
    if (picker_) return;
    picker_ = QXChatFriendLayer::create([this](const std::string& name) { selectPrivateChatPlayer(name); });
    addChild(picker_.get(), overPage);
}

void QXChatLayer::touchedCellCallback(size_t row) {
    enum { byName = 1 };
    const ChatMsgInfo* said = lineAt(row);
    // In the world channel the player's own lines don't respond, nor does a row whose line is
    // forgotten.
    if (!said || (channel_ == CHAT_TYPE_GLOBAL_SERVER && isOwn(*said))) return;
    FindActorReq request;
    request.set_type(byName);
    request.set_name(said->line.name());
    request.set_page(1);
    // One match is enough, as authorFound() reads only the first.
    request.set_count(1);
    sendMessage(MessageId::FindActorReq, &request);
}

void QXChatLayer::authorFound(const FindActorRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    if (answer.actorinfo_size() == 0) return popTip(gameText("UI_FRIEND_SEARCH_NONE"));
    // The dialog of an earlier tap gives way, so two don't lie on top of each other.
    if (author_) author_->removeFromParent();
    const Friend& author = answer.actorinfo(0);
    // The name is copied into the function, which runs long after this answer has been handled.
    auto* dialog = ChatPlayerInfo::create(author, [this, name = author.actorname()] {
        // The switch clears the recipient, so the name has to be set after it.
        switchChatType(CHAT_TYPE_PRIVATE);
        selectPrivateChatPlayer(name);
    });
    author_ = dialog;
    addChild(dialog, overPage);
}

void QXChatLayer::friendAdded(const AddFriendRes& answer) {
    if (succeeded(answer)) FriendControler::showInfo();
}
