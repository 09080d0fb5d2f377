// What the servers say of everything that a player owns: whole bags, single things, and what is gone.

#include "Classes/model/owned_goods.h"
#include "Classes/net/gem_requests.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/log.h"

namespace {

void bagIsComplete(int kind, int size) {
    auto& sizes = ModelMgr::instance()->getGoodsContainerSize();
    if (kind >= 0 && kind < bagKinds) sizes[static_cast<size_t>(kind)] = size;
    // The line-up names generals, so they must be here first.
    if (kind == CONTAINER_CARD && QXNet::instance()->isFullSync()) sendMessage(MessageId::AskDrillData);
}

void pageArrived(const Frame& frame) {
    const auto page = readBody<GoodsContainer>(frame.payload);
    const int kind = page.ncontainertype();
    for (const GoodsInfo& goods : page.goodsarr())
        updateGoods(static_cast<ContainerType>(kind), goods.dbid(), goods.proparr());
    if (page.isend()) bagIsComplete(kind, page.size());
}

void pageEchoed(const Frame& frame) {
    engine::log(readBody<GoodsContainer>(frame.payload).ShortDebugString());
}

void thingChanged(const Frame& frame) {
    const auto change = readBody<GoodsPropUpdate>(frame.payload);
    updateGoods(static_cast<ContainerType>(change.ncontainertype()), change.dbid(), change.propinfoarray());
    goodsHaveChanged(change.dbid());
}

void thingRemoved(const Frame& frame) {
    const auto gone = readBody<DeleteItem>(frame.payload);
    if (!gone.has_type()) return engine::logf("removed, but of no kind: %d", gone.dbid());
    removeGoods(static_cast<ContainerType>(gone.type()), gone.dbid());
}

void thingsSold(const Frame& frame) {
    const auto answer = readBody<SaleGoodsAck>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    for (const SaleGoodsInfo& sold : answer.goodsarr())
        removeGoods(static_cast<ContainerType>(sold.lcontainertype()), sold.lgoodsdbid());
}

}  // namespace

const ReplyHandlers goodsReplies = {
    {MessageId::GoodsContainer, pageArrived}, {MessageId::GoodsContainerEcho, pageEchoed},
    {MessageId::GoodsCreated, thingChanged},  {MessageId::GoodsChanged, thingChanged},
    {MessageId::DeleteItem, thingRemoved},    {MessageId::SaleGoodsAck, thingsSold}};
