/*
 * Rolls announcements through a clipped strip and keeps a bell button for notices that want an
 * answer. Both read the arrays of the BroadcastMgr: createBanner turns public messages into moving
 * lines, and createMsgBox adds or removes the bell. Replies from the net, and lines that have
 * rolled out, only cause these two to run again, so either may be called at any time after init. A
 * message leaves the manager when its line is out of sight or its dialog is answered.
 */
#include "Classes/UI/notices/broadcast_layer.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/model/broadcast_mgr.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/proto/mail.pb.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/render/clip.h"
#include "engine/render/nine_slice.h"

namespace {

// Further messages wait in the manager until a line has rolled out, when update calls createBanner
// again.
constexpr size_t mostLines = 5;
constexpr float pointsAFrame = 2.5f, between = 30, fontSize = 24;

// By Location.
constexpr engine::Rect strips[] = {
    {170, 590, 620, 36}, {200, 664, 830, 36}, {274, 563, 726, 36}, {200, 664, 830, 36}};
// Which messages an arena shows; the town shows all.
constexpr int levels[] = {0, 3, 2, 1};

BroadcastMgr& broadcasts() { return *models().getBroadcastMgr(); }

// An unset protobuf field reads as its default, which is 0 unless declared otherwise, so has_level
// keeps a message without a level from passing as the system's.
bool isFromSystem(const CMessage& message) { return message.has_level() && message.level() == 0; }

// Only one row fits into the strip.
std::string inOneRow(std::string text) {
    // Replaces a backslash followed by the letter n, as typed in the text, not a real line break.
    // inOneLine gets the result.
    StringReplace(text, "\\n", " ");
    return inOneLine(std::move(text));
}

std::string lineOf(const CMessage& message) {
    const std::string words =
        literalText(message.content().empty() ? "unknown" : inOneRow(message.content()), fontSize);
    return isFromSystem(message) ? markedUp(gameText("SYSTEM_MESSAGE"), fontSize, look::golden) + words
                                 : words;
}

}  // namespace

float BroadcastLayer::Line::left() const { return text->position().x; }
float BroadcastLayer::Line::right() const { return left() + text->contentSize().width; }

// The location is the index into strips and levels, so its enumerators and both tables must keep
// the same order. The ground is added before any line, which lets the lines draw over it, and it
// stays hidden while there are none.
bool BroadcastLayer::init(Location location) {
    location_ = location;
    const engine::Rect& place = strips[static_cast<int>(location)];
    strip_ = engine::ClipNode::create(place.size);
    strip_->setPosition(place.origin);
    addChild(strip_);
    ground_ = engine::NineSlice::create("ui/mainlayer/guangbo_heise.png");
    if (!ground_) return false;
    ground_->setContentSize(place.size);
    ground_->setAnchor({});
    ground_->setVisible(false);
    strip_->addChild(ground_);
    onReply<MessageId::CMessage>(this, &BroadcastLayer::announced);
    onReply<MessageId::GetMailRes>(this, &BroadcastLayer::mailsListed);
    onReply<MessageId::UpdateMailStateRes>(this, &BroadcastLayer::mailChanged);
    onNotice<MessageId>(this, "NOTIFY_SOCKET_MSG_SEND_OK", &BroadcastLayer::sent);
    scheduleUpdate();
    return true;
}

// Picks up what the manager already holds, since messages may have come before this layer entered.
void BroadcastLayer::onEnter() {
    Layer::onEnter();
    createBanner();
    createMsgBox();
}

std::vector<const QXMarkupTextBox*> BroadcastLayer::lines() const {
    std::vector<const QXMarkupTextBox*> texts;
    for (const Line& line : lines_) texts.push_back(line.text);
    return texts;
}

// The arenas compare with 3, 2 and 1, so a system message, whose level is 0, rolls only in the
// town. The first entry of levels is not read, as the town returns before the comparison.
bool BroadcastLayer::isForHere(const CMessage& message) const {
    return location_ == Location::mainCity || message.level() == levels[static_cast<int>(location_)];
}

bool BroadcastLayer::isShown(const MessageObject* message) const {
    return std::any_of(lines_.begin(), lines_.end(),
                       [=](const Line& line) { return line.message == message; });
}

// Walks the whole array on each call. isShown, which compares the message objects themselves,
// keeps those already rolling from being added twice.
void BroadcastLayer::createBanner() {
    for (const auto& message : broadcasts().getPublicMsgArray())
        if (lines_.size() < mostLines && isForHere(*message->getMessageBox()) && !isShown(message))
            add(message);
    ground_->setVisible(!lines_.empty());
}

void BroadcastLayer::add(MessageObject* message) {
    const CMessage& content = *message->getMessageBox();
    // So wide that the text box has no cause to wrap a line.
    constexpr float endless = 1e6f;
    const engine::Size size = strip_->contentSize();
    QXMarkupTextBox* text = QXMarkupTextBox::create(endless, lineOf(content));
    const Line line{message, text, isFromSystem(content)};
    // placeFor looks at lines_, so the new line must not be in it yet. A text 24 high in a strip
    // 36 high gets y = 30, which leaves 6 above and below when the box hangs from its top edge.
    text->setPosition({placeFor(line.fromSystem), (size.height + text->contentSize().height) / 2});
    strip_->addChild(text);
    if (line.fromSystem) makeRoom(line);
    lines_.push_back(line);
}

// Behind those that it has to follow, but never in sight at once.
float BroadcastLayer::placeFor(bool fromSystem) const {
    // Starts at the strip's right edge. In the town, 620 wide, with one ordinary line ending at
    // 700, a new ordinary line starts at 730, but a system line ignores it and starts at 620.
    float x = strip_->contentSize().width;
    for (const Line& line : lines_)
        if (line.fromSystem || !fromSystem) x = std::max(x, line.right() + between);
    return x;
}

// The system's lines go ahead of all others.
void BroadcastLayer::makeRoom(const Line& added) {
    // All ordinary lines move by the same push, which keeps their distances. If the added line
    // ends at 920 and ordinary ones start at 500 and 800, the push is 920 + 30 - 500 = 450 and
    // they go to 950 and 1250. It stays 0 when they are already far enough behind.
    float push = 0;
    for (const Line& line : lines_)
        if (!line.fromSystem) push = std::max(push, added.right() + between - line.left());
    for (const Line& line : lines_)
        if (!line.fromSystem) line.text->setPosition(line.text->position() + engine::Vec2{push, 0});
}

void BroadcastLayer::update(float) {
    for (const Line& line : lines_)
        line.text->setPosition(line.text->position() - engine::Vec2{pointsAFrame, 0});
    // A partition keeps the departed lines intact at the end, where they are still needed for the
    // cleanup, and the stable form keeps the others in their order.
    const auto gone = std::stable_partition(lines_.begin(), lines_.end(),
                                            [](const Line& line) { return line.right() >= 0; });
    if (gone == lines_.end()) return;
    std::for_each(gone, lines_.end(), [](const Line& line) {
        // Must come before createBanner below, which would otherwise find the message still in the
        // array, no longer shown, and roll it again.
        broadcasts().removeMsg(line.message);
        line.text->removeFromParent();
    });
    lines_.erase(gone, lines_.end());
    createBanner();
}

// The message passed in is not read. Both calls look into the manager, so it must have stored the
// message by now.
void BroadcastLayer::announced(const CMessage&) {
    createBanner();
    createMsgBox();
}

void BroadcastLayer::mailsListed(const GetMailRes&) { createMsgBox(); }

void BroadcastLayer::mailChanged(const UpdateMailStateRes& answer) {
    // States are compared by their order, so a letter at MAIL_READ or any later state clears all
    // letters from the bell's notices.
    if (models().getMailMgr()->getMailState(answer.id()) >= MAIL_READ) broadcasts().removeAllMailMsgBoxItem();
    createMsgBox();
}

// They were for the player who has just left.
void BroadcastLayer::sent(const MessageId& id) {
    if (id != MessageId::RoleLogout) return;
    for (const Line& line : lines_) line.text->removeFromParent();
    lines_.clear();
    ground_->setVisible(false);
    if (bell_) std::exchange(bell_, nullptr)->removeFromParent();
}

// Brings the bell in line with the manager: it goes when nothing is left, and an existing one is
// kept, so repeated calls don't stack buttons.
void BroadcastLayer::createMsgBox() {
    constexpr engine::Vec2 fromCorner{-55, -155};
    const bool wanted = location_ == Location::mainCity && !broadcasts().getMsgBoxMsgArray().empty();
    if (!wanted && bell_) std::exchange(bell_, nullptr)->removeFromParent();
    if (!wanted || bell_) return;
    const engine::Size window = engine::director().windowSize();
    bell_ = addButton(
        this, {"ui/mainlayer/xiaoxitongzhi.png", engine::Vec2{window.width, window.height} + fromCorner},
        [this] { openNotice(); });
}

void BroadcastLayer::openNotice() {
    enum Module { nowhere = -1, friends, mail = 2 };
    if (broadcasts().getMsgBoxMsgArray().empty()) return createMsgBox();
    // Takes the last notice. The reference is copied into the callback too, so the notice outlives
    // its removal from the manager.
    const engine::Ref<MessageObject> notice = broadcasts().getMsgBoxMsgArray().back();
    const CMessage& message = *notice->getMessageBox();
    const int module = message.has_module() ? message.module() : nowhere;
    // Module 0 leads to friends and any other number to mail. Without a module the answer only
    // closes the dialog.
    const Screen screen = module == friends ? screens::friends : screens::mail;
    // Either answer uses up the notice. The banner may be gone by then, hence the weak pointer,
    // and it is told after removeMsg so that the bell can vanish with the last notice.
    const auto answered = [notice, module, screen, self = engine::Weak<BroadcastLayer>(this)](bool yes) {
        broadcasts().removeMsg(notice);
        if (BroadcastLayer* banner = self.get()) banner->createMsgBox();
        if (yes && module != nowhere) openOrTell(screen);
    };
    const std::string text = literalText(message.content(), 22);
    if (module == mail)
        QXYesNoDialog::ask(engine::director().runningScene(), text, answered);
    else
        QXDialogTips::popTips(text, TipKind::message)->setCloseCallBack(answered);
}
