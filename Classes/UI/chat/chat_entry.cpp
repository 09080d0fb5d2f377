/*
 * Shows the chat icon and, for a few seconds, the latest lines that were heard. Entering checks
 * the login and starts one if needed; the icon stays hidden until the login is answered or turns
 * out not to be possible. Each line heard fills the boxes, sets the shared flag for unread talk
 * and starts the blinking, which a tap on the icon ends.
 */
#include "Classes/UI/chat/chat_entry.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"
#include "engine/base/utf8.h"

namespace {

// The boxes stack upwards: the first at y 68, the second at 102.
constexpr engine::Vec2 firstBoxAt{144, 68}, boxStep{0, 34}, textAt{14, 16};
constexpr TextLook words{19, look::cream};
constexpr float room = 336;

std::string wordingOf(const ChatMessage& line) {
    if (line.type() == CHAT_TYPE_PRIVATE)
        return fillText(gameText("NAME_TOYOU"), {line.name()}) + ':' + line.context();
    return '<' + line.name() + ">:" + line.context();
}

}  // namespace

std::string shortened(const std::string& text, float size, float width) {
    const auto fits = [&](const std::string& part) {
        return engine::measureText(part, "serif", size).width <= width;
    };
    if (fits(text)) return text;
    // A binary search over characters, not bytes. The cut at tooLong counts as too wide, the one
    // at shortest as fitting. Ten characters try 5 first, then 7 if 5 fit, or 2 if not. It ends
    // when the bounds are neighbours; with no room at all, just the dots remain.
    size_t shortest = 0, tooLong = engine::utf8::count(text);
    const auto cut = [&](size_t characters) {
        return std::string(engine::utf8::first(text, characters)) + "...";
    };
    while (shortest + 1 < tooLong) {
        const size_t middle = (shortest + tooLong) / 2;
        (fits(cut(middle)) ? shortest : tooLong) = middle;
    }
    return cut(shortest);
}

bool QXChatEntry::init() {
    for (int i = 0; i < boxes; ++i) {
        boxes_[i] = addPicture(
            this, {"ui/chat/liaotianxinxikuang.png", firstBoxAt + boxStep * static_cast<float>(i)});
        texts_[i] = addLeftText(boxes_[i], {}, textAt, words);
    }
    icon_ = addButton(this, {"ui/chat/liaotianicon.png", {}}, [this] { touchUpInsideAction(); });
    switchStep(0);
    onReply<MessageId::ChatRapidRes>(this, &QXChatEntry::loginAnswered);
    onReply<MessageId::ChatLine>(this, &QXChatEntry::heard);
    onNotice(this, "NOTIFY_SHORT_CONN_SOCKET_MSG", &QXChatEntry::serverFound);
    return true;
}

void QXChatEntry::onEnter() {
    Node::onEnter();
    icon_->setVisible(chatNet().getLoginFlag() == CHAT_LOGIN_READY);
    if (!icon_->visible()) chatNet().logIn();
    // Resumes the blinking if something was said before this entry was made.
    chatActoin();
}

void QXChatEntry::switchStep(int step) {
    step_ = step;
    for (int i = 0; i < boxes; ++i) boxes_[i]->setVisible(i < step);
}

void QXChatEntry::chatActoin() {
    constexpr int full = 255, dim = 70;
    // Blinking may stop halfway through a fade, so the opacity is restored before anything else.
    icon_->stopAllActions();
    icon_->setOpacity(full);
    if (!status) return;
    icon_->runAction(
        engine::repeatForever(engine::sequence({engine::fadeTo(1, dim), engine::fadeTo(1, full)})));
}

void QXChatEntry::touchUpInsideAction() {
    // Must be cleared first, because chatActoin() reads it to decide whether to blink.
    status = false;
    chatActoin();
    if (chatNet().getLoginFlag() == CHAT_LOGIN_READY) return openOrTell(screens::chat);
    // Hidden during the new login, so it can't be tapped again until an answer brings it back.
    icon_->setVisible(false);
    chatNet().logIn();
}

void QXChatEntry::showIcon() { icon_->setVisible(true); }

// Nobody need wait for a server that there isn't.
void QXChatEntry::serverFound(const ShortResp& reply) {
    if (reply.tag == MessageId::AskChatServer && chatNet().getLoginFlag() != CHAT_LOGIN_CONNECT) showIcon();
}

void QXChatEntry::heard(const ChatMessage& arrived) {
    constexpr float secondsInSight = 5;
    const QXChatNet::Lines& lines = chatNet().getLatestChatMessages(arrived.type());
    if (lines.empty()) return;  // it made no sense
    // The older line moves up before its box is overwritten, but only while it is in sight. After
    // a quiet spell a new line appears alone.
    if (step_ > 0) texts_[1]->setText(texts_[0]->text());
    texts_[0]->setText(shortened(wordingOf(lines.back().line), words.size, room));
    switchStep(std::min(step_ + 1, boxes));
    status = true;
    chatActoin();
    scheduleOnce("quiet", secondsInSight, [this](float) { switchStep(0); });
}
