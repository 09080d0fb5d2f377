// What the servers say of everything that a player owns: whole bags, single things, and what is gone.

#include <array>
#include <set>

#include "Classes/model/owned_goods.h"
#include "Classes/net/gem_requests.h"
#include "Classes/net/message_table.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

// What the lists of a recount have named so far, kind by kind; nothing while none is due.
std::array<std::optional<std::set<int>>, bagKinds> listed;

void heardOf(int kind, int dbId) {
    if (kind >= 0 && kind < bagKinds && listed[static_cast<size_t>(kind)])
        listed[static_cast<size_t>(kind)]->insert(dbId);
}

template <class Model>
std::vector<int> missingFrom(const std::set<int>& list, const ModelMap<Model>& bag) {
    // The ids are collected first, because removeGoods takes things out of the bag and would
    // disturb a loop running over it.
    std::vector<int> missing;
    for (const auto& [id, owned] : bag)
        if (list.count(id) == 0) missing.push_back(id);
    return missing;
}

std::vector<int> missingFrom(const std::set<int>& list, ContainerType kind) {
    ModelMgr& all = models();
    if (kind == CONTAINER_CARD) return missingFrom(list, all.getMapCardModel());
    if (kind == CONTAINER_EQUIP) return missingFrom(list, all.getEquipModel());
    if (kind == CONTAINER_ITEM) return missingFrom(list, all.getItemModel());
    if (kind == CONTAINER_GEM) return missingFrom(list, all.getStoneModel());
    // Whatever kind is left counts as chips, so a further kind needs its own line above.
    return missingFrom(list, all.getChipModel());
}

void endRecount(int kind) {
    // The kind must lie within bagKinds, which bagIsComplete checks. Taking the list out ends the
    // recount of this kind, so a later last page removes nothing. With 4, 7 and 9 in the bag and 4
    // and 9 listed, 7 goes.
    const auto list = std::exchange(listed[static_cast<size_t>(kind)], std::nullopt);
    if (!list) return;
    for (const int id : missingFrom(*list, static_cast<ContainerType>(kind))) {
        removeGoods(static_cast<ContainerType>(kind), id);
        DeleteItem gone;
        gone.set_dbid(id);
        gone.set_type(kind);
        // This goes straight to the listeners and not through dispatch, so thingRemoved does not
        // run for it; the removal has to be done above.
        engine::notices().post(describe(MessageId::DeleteItem),
                               Frame{MessageId::DeleteItem, 0, writeBody(gone)});
    }
    showRecounted();
}

void bagIsComplete(int kind, int size) {
    auto& sizes = ModelMgr::instance()->getGoodsContainerSize();
    if (kind >= 0 && kind < bagKinds) {
        // recvKeyMsg does not complete a login while the size stored for CONTAINER_EQUIP is 0.
        sizes[static_cast<size_t>(kind)] = size;
        endRecount(kind);
    }
    // The line-up names generals, so they must be here first.
    if (kind != CONTAINER_CARD) return;
    sendMessage(MessageId::AskDrillData, nullptr,
                {QXNet::instance()->isFullSync() ? Await::asUsual : Await::never});
}

void pageArrived(const Frame& frame) {
    const auto page = readBody<GoodsContainer>(frame.payload);
    const int kind = page.ncontainertype();
    for (const GoodsInfo& goods : page.goodsarr()) {
        heardOf(kind, goods.dbid());
        updateGoods(static_cast<ContainerType>(kind), goods.dbid(), goods.proparr());
    }
    // Only after the goods of this last page are noted, or endRecount would remove them as
    // missing.
    if (page.isend()) bagIsComplete(kind, page.size());
}

void pageEchoed(const Frame& frame) {
    engine::log(readBody<GoodsContainer>(frame.payload).ShortDebugString());
}

void thingChanged(const Frame& frame) {
    const auto change = readBody<GoodsPropUpdate>(frame.payload);
    // A thing created or changed between two pages counts as listed too, or the end of the recount
    // would remove it.
    heardOf(change.ncontainertype(), change.dbid());
    updateGoods(static_cast<ContainerType>(change.ncontainertype()), change.dbid(), change.propinfoarray());
    goodsHaveChanged(change.dbid());
}

void thingRemoved(const Frame& frame) {
    const auto gone = readBody<DeleteItem>(frame.payload);
    // Without a type the field's default would name some kind, and the wrong bag might lose a
    // thing with the same id.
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

// To be called before the bags are sent anew. Each kind gets an empty set, not nothing, so a bag
// whose pages name no goods is emptied at its end. A recount still under way starts over.
void recountGoods() { listed.fill(std::set<int>()); }

// The payload is empty, so listeners learn that something changed, but not what.
void showRecounted() {
    engine::notices().post(describe(MessageId::ObjectPropUpdate), Frame{MessageId::ObjectPropUpdate, 0, {}});
}

const ReplyHandlers goodsReplies = {
    {MessageId::GoodsContainer, pageArrived}, {MessageId::GoodsContainerEcho, pageEchoed},
    {MessageId::GoodsCreated, thingChanged},  {MessageId::GoodsChanged, thingChanged},
    {MessageId::DeleteItem, thingRemoved},    {MessageId::SaleGoodsAck, thingsSold}};
