// What the servers say of the player's mails.

#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/mail.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

MailMgr& mailbox() { return *ModelMgr::instance()->getMailMgr(); }

// The count replaces the old one; it is not added to it.
void mailAnnounced(const Frame& frame) {
    mailbox().setNewMailCnt(readBody<NewMailCount>(frame.payload).count());
}

// Shared path for mail answers: parse, raise the code, hand over. The MailMgr method is called
// whatever the code says, so it has to cope with failed answers too.
template <class Answer, void (MailMgr::*take)(const Answer&)>
void mailAnswered(const Frame& frame) {
    const auto answer = readBody<Answer>(frame.payload);
    raiseResultCode(answer.rescode());
    (mailbox().*take)(answer);
}

void mailsListed(const Frame& frame) {
    const auto part = readBody<GetMailRes>(frame.payload);
    // A list may come in several parts. Only an isend that is present and false announces another;
    // a part without the field counts as the last.
    const bool goesOn = part.has_isend() && !part.isend();
    // The wait for the same id is renewed before this part is handed to the mailbox.
    if (goesOn) QXNet::instance()->waitForMsg(frame.id, true);
    mailAnswered<GetMailRes, &MailMgr::onGetMailRes>(frame);
}

// Nothing in the mailbox changes when a mail was sent; only the code is passed on.
void mailSent(const Frame& frame) { raiseResultCode(readBody<SendMailRes>(frame.payload).rescode()); }

}  // namespace

const ReplyHandlers mailReplies = {
    {MessageId::NewMailCount, mailAnnounced},
    {MessageId::GetMailRes, mailsListed},
    {MessageId::UpdateMailStateRes, mailAnswered<UpdateMailStateRes, &MailMgr::onUpdateMailStateRes>},
    {MessageId::DeleteMailRes, mailAnswered<DeleteMailRes, &MailMgr::onDeleteMailRes>},
    {MessageId::SendMailRes, mailSent}};
