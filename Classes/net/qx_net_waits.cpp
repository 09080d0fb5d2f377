// Replies that the player has to wait for.

#include <algorithm>

#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_chat_net.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/io/http.h"

namespace {

constexpr int quietTag = 2147483647;  // of a child with which a scene keeps the notice away

bool mayTellOfLoss() {
    const GameGlobal* global = GameGlobal::instance();
    const QXNet* net = QXNet::instance();
    const engine::Scene* scene = engine::director().runningScene();
    return !(scene && scene->childByTag(quietTag)) && !global->getInBattle() && global->getVersionOK() &&
           !net->getWebViewLogin() && net->getNetStep() != QXNet::WAIT;
}

// Again whenever the player wants something of the servers that can't be had.
void tellOfLoss() {
    if (!mayTellOfLoss()) return;
    // Set only when the tip is really shown, because isComingBack reads it: a player who has not
    // been told is still made to wait for his replies.
    GameGlobal::instance()->g_popDisconnDlg = true;
    popTip(gameText("UI_CHECK_NET"));
}

}  // namespace

void QXNetCallBack::checkStopReason() {
    const std::string note = QXResMgr::addressOf("stop.txt");
    if (note.empty()) return;
    // The time in the address makes it a new one every second, so a cached copy of an old note is
    // not served.
    engine::HttpRequest* request =
        engine::HttpRequest::create(note + "?vornver=" + std::to_string(engine::clock().seconds()));
    request->onAnswer = [](const engine::HttpResponse& answer) {
        // A failed request shows nothing; the note is an extra and its absence no error.
        if (answer.succeeded) engine::showMessageBox({answer.body.begin(), answer.body.end()});
    };
    engine::http().send(request);
}

// A player who was told of the loss plays on until the gate is back.
bool QXNet::isComingBack() const {
    return netStep_ == WANTED && LoginToGateing_ && GameGlobal::instance()->g_popDisconnDlg;
}

std::vector<QXNet::Awaited>::iterator QXNet::findAwaited(MessageId id) {
    return std::find_if(awaited_.begin(), awaited_.end(),
                        [id](const Awaited& awaited) { return awaited.id == id; });
}

void QXNet::waitForMsg(MessageId id, bool isOwedAnother) {
    if (id == e_wait_conn) {
        // Makes isComingBack false for the check below, so a wait for e_wait_conn is entered even
        // if the player was told of the loss.
        GameGlobal::instance()->g_popDisconnDlg = false;
        gatePause_.reset();  // the player has asked, perhaps for another gate
        untilRetry_ = 0;
    }
    if (isComingBack()) {
        // The game's own way back in is nothing that the player has asked for.
        if (id != MessageId::RapidRes && id != MessageId::ActorCreateInfo) tellOfLoss();
        return;
    }
    // A wait that joins others does not start the patience afresh; otherwise a player who keeps
    // asking would never see it end.
    if (awaited_.empty() || id == e_wait_conn) patience_.reset();
    if (const auto known = findAwaited(id); known != awaited_.end()) {
        // Adds 1 or 0. Three requests that are each owed an answer need three replies, while three
        // without the flag are all served by the first.
        known->answers += isOwedAnother;
    } else {
        engine::log("waitForMsg " + describe(id));
        awaited_.push_back({id, {}});
    }
    Front::instance().awaitReply(true);
}

void QXNet::recvWaitMsg(MessageId id) {
    const auto found = findAwaited(id);
    // A reply nobody waits for leaves before quiet_ and patience_ are touched, so it buys the
    // others no time.
    if (found == awaited_.end()) return;
    if (--found->answers == 0) awaited_.erase(found);
    quiet_ = 0;
    // taken_ starts from 0 with each connection, so this tells how many awaited replies the
    // present one has brought.
    patience_.reached(++taken_);
    Front::instance().awaitReply(!awaited_.empty());
}

// Called from dirLoginGate for a new connection. Replies to requests that had already gone out
// will not come any more; those whose requests are still queued will.
void QXNet::forgetLostReplies() {
    QXChatNet::instance()->forgetUnanswered(schedule_->count(MessageId::SendChatLine));
    const auto mayCome = [this](const Awaited& awaited) {
        return awaited.id == e_wait_conn || awaited.id == MessageId::RapidRes ||
               schedule_->requestsFor(awaited.id) > 0;
    };
    // With 3 answers owed and 1 request queued, 1 is left; with 5 queued it stays 3. The lower
    // bound of 1 serves e_wait_conn and RapidRes, which are kept even without a queued request.
    for (Awaited& awaited : awaited_)
        awaited.answers = std::clamp<size_t>(schedule_->requestsFor(awaited.id), 1, awaited.answers);
    // Stable, because getWaitTheMsg takes the last entry for the newest.
    const auto lost = std::stable_partition(awaited_.begin(), awaited_.end(), mayCome);
    // Copied and erased before anybody is told, so a listener that starts a new wait changes
    // neither the list being walked nor what is dropped.
    const std::vector<Awaited> unanswered(lost, awaited_.end());
    awaited_.erase(lost, awaited_.end());
    Front::instance().awaitReply(!awaited_.empty());
    tellUnanswered(unanswered);
}

void QXNet::tellUnanswered(const std::vector<Awaited>& replies) {
    for (const Awaited& reply : replies) engine::notices().post(unansweredNotice, reply.id);
}

void QXNet::watchWaits(float seconds) {
    // Patience is only used up while something is awaited.
    if (!awaited_.empty() && patience_.isOver(seconds)) giveUpWaiting();
}

void QXNet::giveUpWaiting() {
    const bool wantsIn = isWaitTheMsg(e_wait_conn);
    // These three are waits for the servers themselves, where a note about a deliberate stop may
    // explain the silence.
    if (wantsIn || isWaitTheMsg(MessageId::Servers) || isWaitTheMsg(MessageId::RapidRes))
        QXNetCallBack::checkStopReason();
    // Without the game there is no screen to go back to. All other waits end below, where the
    // player stays where he is.
    if (wantsIn) return QXNetCallBack::gotoServerDownLayer("UI_CHECK_NET");
    // clearWaitMsg empties the list, and the notices go out last, so the copy has to be taken
    // first.
    const std::vector<Awaited> replies = awaited_;
    clearWaitMsg();
    tellOfLoss();
    // The servers may have done all the same what nobody told of.
    if (keepsScreens()) recountPlayerData();
    tellUnanswered(replies);
}

bool QXNet::mayOrder() {
    if (!isComingBack() && !recounts_) return true;
    tellOfLoss();
    // While the gate is coming back this is not needed, since letIn starts the recount. Otherwise
    // each refused order asks again, until recounted clears recounts_.
    if (!isComingBack()) recountPlayerData();  // that answer may have been lost as well
    return false;
}

// Posts no notice to those who waited; a caller who wants them told has to copy the list first, as
// giveUpWaiting does.
void QXNet::clearWaitMsg() {
    engine::log("clearWaitMsg");
    awaited_.clear();
    Front::instance().awaitReply(false);
}

bool QXNet::isWaitTheMsg(MessageId id) const {
    return std::any_of(awaited_.begin(), awaited_.end(),
                       [id](const Awaited& awaited) { return awaited.id == id; });
}

bool QXNet::isWaitAnyOf(std::initializer_list<MessageId> ids) const {
    return std::any_of(ids.begin(), ids.end(), [this](MessageId id) { return isWaitTheMsg(id); });
}

std::optional<MessageId> QXNet::getWaitTheMsg() const {
    // An id that is waited for again keeps its old place, so the newest is the one most recently
    // added, not the one last asked for.
    return awaited_.empty() ? std::nullopt : std::optional(awaited_.back().id);
}
