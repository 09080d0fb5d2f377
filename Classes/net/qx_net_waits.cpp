// Replies that the player has to wait for.

#include <algorithm>

#include "Classes/UI/components/qx_net_loading_view.h"
#include "Classes/model/game_global.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "engine/base/log.h"

namespace {

void setSpinnerActive(bool active) {
    if (QXNetLoadingView* spinner = GameGlobal::instance()->getNetloadingView()) spinner->setQXActive(active);
}

}  // namespace

void QXNet::waitForMsg(MessageId id) {
    if (!isWaitTheMsg(id)) {
        engine::log("waitForMsg " + describe(id));
        awaited_.push_back({id, {}});
    }
    setSpinnerActive(true);
}

void QXNet::recvWaitMsg(MessageId id) {
    const auto found = std::find_if(awaited_.begin(), awaited_.end(),
                                    [id](const Awaited& awaited) { return awaited.id == id; });
    if (found != awaited_.end()) awaited_.erase(found);
    if (QXNetLoadingView* spinner = GameGlobal::instance()->getNetloadingView()) spinner->resetTimeup();
    if (awaited_.empty()) setSpinnerActive(false);
}

void QXNet::clearWaitMsg() {
    engine::log("clearWaitMsg");
    awaited_.clear();
    setSpinnerActive(false);
}

bool QXNet::isWaitTheMsg(MessageId id) const {
    return std::any_of(awaited_.begin(), awaited_.end(),
                       [id](const Awaited& awaited) { return awaited.id == id; });
}

std::optional<MessageId> QXNet::getWaitTheMsg() const {
    return awaited_.empty() ? std::nullopt : std::optional(awaited_.back().id);
}
