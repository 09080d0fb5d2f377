#include "Classes/net/send.h"

#include "Classes/config/shared_settings.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/short_conn_mgr.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/util/front.h"
#include "engine/base/log.h"
#include "engine/input/touch.h"

namespace {

bool isPlain(Road road) { return road == Road::ChatLookup || road == Road::Chat; }
bool isShort(Road road) { return road == Road::Account || road == Road::ChatLookup; }

bool hand(std::string frame, const MessageKind& kind, Road road) {
    const ServerConfigModel& servers = *ModelMgr::instance()->getServerConfigModel();
    const Ports& ports = sharedSettings().ports;
    switch (road) {
        case Road::Ordinary:
            QXNet::instance()->schedule().pushNetPacks(std::move(frame));
            return true;
        case Road::Priority:
            QXNet::instance()->schedule().pushNetPacksTo0Chanel(std::move(frame));
            return true;
        case Road::Immediate:
            return QXNet::instance()->schedule().sendPackFrom0Chanel(std::move(frame));
        case Road::Account:
            ShortConnMgr::instance()->sendPacket(
                {servers.saccountaddress(), ports.account, std::move(frame), kind.id});
            return true;
        case Road::ChatLookup:
            ShortConnMgr::instance()->sendPacket(
                {servers.schatlistaddress(), ports.chatLookup, std::move(frame), kind.id});
            return true;
        case Road::Chat:
            break;  // the chat's own connection sends those
    }
    return false;
}

// A battle is not held up by logins in the background.
bool isAwaited(const MessageKind& kind, Await await) {
    return kind.awaited() && await == Await::asUsual &&
           !(isShort(kind.road) && GameGlobal::instance()->getInBattle());
}

}  // namespace

bool sendPayload(MessageId id, std::string_view payload, const SendOptions& options) {
    const MessageKind* kind = findMessage(id);
    if (!kind) {
        engine::log("not sent: " + describe(id));
        return false;
    }
    QXNet* net = QXNet::instance();
    if (kind->purpose == Purpose::Ask) net->questions().remember(id, payload);
    const bool isAwaited = ::isAwaited(*kind, options.await);
    if (kind->purpose == Purpose::Order && isAwaited && !net->mayOrder()) return false;
    const size_t before = net->schedule().count(id);
    const FrameHead head{id, options.account.value_or(net->getAccountId())};
    auto frame = packFrame(head, payload, isPlain(kind->road) ? nullptr : &net->cipher());
    if (!frame || !hand(std::move(*frame), *kind, options.road.value_or(kind->road))) {
        engine::log((frame ? "not sent: " : "too long: ") + describe(id));
        if (!frame && isAwaited) popTip(gameText("UI_CHECK_NET"));  // as when nobody answers
        return false;
    }
    // Not by a step, which is repeated until one answer comes, nor by what was waiting to be sent already.
    const bool isOwedAnother = kind->purpose != Purpose::Step && net->schedule().count(id) > before;
    if (isAwaited) net->waitForMsg(kind->replies[0], isOwedAnother);
    // What other fingers hold was chosen before: this may change its price, or make it one order too many.
    // But whoever scrolls, or stops a row of orders, does so while the game sends the next.
    if (kind->purpose == Purpose::Order && isAwaited && engine::touches().isTelling())
        engine::touches().cancelOthers();
    return true;
}

bool sendMessage(MessageId id, const google::protobuf::MessageLite* body, const SendOptions& options) {
    return sendPayload(id, body ? writeBody(*body) : std::string(), options);
}

bool sendOnce(MessageId id, const google::protobuf::MessageLite* body) {
    const MessageKind* kind = findMessage(id);
    return !(kind && QXNet::instance()->isWaitTheMsg(kind->replies[0])) && sendMessage(id, body);
}
