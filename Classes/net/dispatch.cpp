// The way of a reply through the game.

#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/base/notices.h"
#include "engine/script/script_engine.h"

namespace {

constexpr size_t longestForScripts = 16384;

// Scripts hear of a frame only while isInLuaUIIng() holds and its payload is below 16384 bytes; a
// longer one is left out for them without a word, though the notices still carry it.
void tellScripts(const Frame& frame) {
    if (!QXLuaCallCpp::isInLuaUIIng() || frame.payload.size() >= longestForScripts) return;
    engine::scripts().call("recvNetMsg", {static_cast<int>(frame.id), frame.payload});
}

// Screens count on this order: what they show is up to date by then.
void dispatch(const Frame& frame) {
    if (const ReplyHandler* models = findReplyHandler(frame.id)) models->apply(frame);
    tellScripts(frame);
    engine::notices().post("NOTIFY_SOCKET_MSG", frame);
    engine::notices().post(describe(frame.id), frame);
    // Last, so that a wait for this id ends after the handler, the scripts and the listeners have
    // had the frame.
    QXNet::instance()->recvWaitMsg(frame.id);
}

}  // namespace

bool QXNetCallBack::delivering_ = false;
int QXNetCallBack::told_ = nothing;

void QXNetCallBack::deliver(const Frame& frame) {
    // Cleared for each frame, so that nothing told during the previous reply counts for this one.
    told_ = nothing;
    delivering_ = true;
    dispatch(frame);
    delivering_ = false;
}

void QXNetCallBack::update() {
    while (const auto frame = QXNet::instance()->nextFrame()) deliver(*frame);
}
