// Replies that the player has to wait for.

#include <algorithm>

#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/util/front.h"
#include "engine/base/log.h"

void QXNet::waitForMsg(MessageId id) {
    if (!isWaitTheMsg(id)) {
        engine::log("waitForMsg " + describe(id));
        awaited_.push_back({id, {}});
    }
    Front::instance().awaitReply(true);
}

void QXNet::recvWaitMsg(MessageId id) {
    const auto found = std::find_if(awaited_.begin(), awaited_.end(),
                                    [id](const Awaited& awaited) { return awaited.id == id; });
    if (found != awaited_.end()) awaited_.erase(found);
    Front::instance().replyCame();
    if (awaited_.empty()) Front::instance().awaitReply(false);
}

void QXNet::clearWaitMsg() {
    engine::log("clearWaitMsg");
    awaited_.clear();
    Front::instance().awaitReply(false);
}

bool QXNet::isWaitTheMsg(MessageId id) const {
    return std::any_of(awaited_.begin(), awaited_.end(),
                       [id](const Awaited& awaited) { return awaited.id == id; });
}

std::optional<MessageId> QXNet::getWaitTheMsg() const {
    return awaited_.empty() ? std::nullopt : std::optional(awaited_.back().id);
}
