// The mailbox.
#include "server/answers/answers.h"
#include "server/post.h"
#include "server/rewards.h"

namespace stand_in {

namespace {

// Serves the mailbox: listing it in parts, moving a letter's state forward, deleting letters and
// writing to other players. Letters are looked up by id among the session player's own mails.
// Attachments are paid out when a letter moves to kClaimed, and since states cannot go back, that
// happens once per letter.
enum MailType { kFromPlayer = 1 };

// The pointer leads into the player's own list, so changes through it are kept; null means that no
// letter has this id.
Mail* mailOf(Session& session, int id) {
    for (Mail& mail : *session.player->mutable_mails())
        if (mail.id() == id) return &mail;
    return nullptr;
}

// A full mailbox is too long for one answer, and scripts hear only short ones.
void list(Session& session) {
    constexpr std::size_t kLongestPart = 16000;
    auto part = session.replyOf<GetMailRes>();
    for (const Mail& mail : session.player->mails()) {
        // With 15000 bytes gathered, a letter of 1500 would make 16500, so the part goes out first
        // and the letter opens the next one.
        if (part.ByteSizeLong() + mail.ByteSizeLong() > kLongestPart) {
            part.set_isend(false);
            session.reply(part);
            part.clear_mail();
        }
        *part.add_mail() = mail;
    }
    part.set_isend(true);
    session.reply(part);
}

void addPile(Reward& reward, const MailItem& item) {
    // An item without a count stands for one piece.
    reward.goods.push_back({item.itemmodelid(), item.has_itemcount() ? item.itemcount() : 1});
}

Reward attachmentsOf(const Mail& mail) {
    Reward reward{mail.cash(), 0, mail.rmb(), mail.cardpoint(), {}};
    if (mail.items().has_itemmodelid()) addPile(reward, mail.items());
    for (const MailItem& item : mail.otheritems()) addPile(reward, item);
    return reward;
}

// Counts pieces, not piles: a pile of 3 cards needs room for 3.
int generalsIn(const Reward& reward) {
    int generals = 0;
    for (const Pile& pile : reward.goods)
        if (containerOf(pile.model) == Container::Cards) generals += pile.count;
    return generals;
}

void changeState(Session& session, const UpdateMailState& request) {
    Mail* mail = mailOf(session, request.id());
    // Equal or lower states are refused, which is what stops a second claim.
    if (!mail || request.state() <= mail->state() || request.state() > kClaimed)
        return session.reply(kRefused);
    if (request.state() == kClaimed) {
        const Reward goods = attachmentsOf(*mail);
        const int generals = generalsIn(goods);
        // Leaves the state untouched, so the letter can still be claimed once there is room.
        if (generals > 0 && !session.hasRoomFor(generals)) return;
        grant(session, goods);
    }
    mail->set_state(request.state());
    session.reply();
}

void remove(Session& session, const DeleteMail& request) {
    auto& mails = *session.player->mutable_mails();
    for (int i = 0; i < mails.size(); ++i)
        if (mails[i].id() == request.mailid()) {
            mails.DeleteSubrange(i, 1);
            break;
        }
    session.reply();  // also when it had gone before: the game may not have heard
}

void deliver(Session& session, const SendMail& request) {
    Player* receiver = session.world.playerNamed(request.recver());
    if (!receiver) return session.reply(kRefused);
    Mail letter;
    letter.set_type(kFromPlayer);
    letter.set_title(request.title());
    letter.set_content(request.content());
    // The name comes from the session, not from the request.
    letter.set_sender(session.player->name());
    post(session.town, *receiver, letter);
    session.reply();
}

}  // namespace

Answers mailAnswers() {
    return {
        {MessageId::GetMail, answer(list)},
        {MessageId::UpdateMailState, answer(changeState)},
        {MessageId::DeleteMail, answer(remove)},
        {MessageId::SendMail, answer(deliver)},
    };
}

}  // namespace stand_in
