/*
 * Builds the mail requests of MailMgr and hands them to sendMessage; none of these methods returns
 * an outcome, which comes later as a reply. Fetching the list is put off by a timer, while the
 * others send at once.
 */
#include "Classes/model/mail_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/mail.pb.h"
#include "engine/base/scheduler.h"

namespace {

// Shared by both ways of changing a state, which differ only in whether the answer is awaited.
UpdateMailState stateChange(int id, MailState state) {
    UpdateMailState request;
    request.set_id(id);
    request.set_state(state);
    return request;
}

}  // namespace

void MailMgr::requestMail() {
    // The step is checked when the timer fires, not when the request is made, because the player
    // may leave in between.
    engine::scheduler().scheduleOnce(this, "requestMail", 1, [](float) {
        // Whoever has left the game by then would wait for an answer that never comes.
        if (QXNet::instance()->getNetStep() == QXNet::WANTED) sendMessage(MessageId::GetMail);
    });
}

void MailMgr::requestUpdateMailState(int id, MailState state) {
    const UpdateMailState request = stateChange(id, state);
    sendMessage(MessageId::UpdateMailState, &request);
}

// Sends the same message as requestUpdateMailState, but with Await::never, so reading a mail does
// not hold the player up.
void MailMgr::markRead(int id) {
    const UpdateMailState request = stateChange(id, MAIL_READ);
    sendMessage(MessageId::UpdateMailState, &request, {Await::never});
}

void MailMgr::requestDeleteMail(int id) {
    DeleteMail request;
    request.set_mailid(id);
    sendMessage(MessageId::DeleteMail, &request);
}

void MailMgr::requestSendMail(const std::string& title, const std::string& receiver,
                              const std::string& content) {
    SendMail request;
    request.set_title(title);
    request.set_recver(receiver);
    request.set_content(content);
    sendMessage(MessageId::SendMail, &request);
}
