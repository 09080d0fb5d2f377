/*
 * Sends gem requests and remembers the gems that the latest one uses up, so that they can leave
 * the bag on a change that is told before the answer. sendGemRequest stores them once the request
 * is sent, and goodsHaveChanged takes them out.
 */
#include "Classes/net/gem_requests.h"

#include "Classes/model/owned_goods.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"

namespace {

SpentGems underWay;

bool awaitsAnswer() {
    return QXNet::instance()->isWaitAnyOf({MessageId::EquipEmbedStoneAck, MessageId::StoneDevourAck,
                                           MessageId::EquipDevourStoneAck, MessageId::StoneDevourEquipAck});
}

}  // namespace

bool sendGemRequest(MessageId id, const google::protobuf::MessageLite& body, const SpentGems& spent) {
    if (!sendMessage(id, &body)) return false;
    underWay = spent;
    return true;
}

void goodsHaveChanged(int dbId) {
    // After a refusal, or without a word, another change says nothing of them.
    if (dbId != underWay.on || !awaitsAnswer()) return;
    for (const int gem : underWay.gone) removeGoods(CONTAINER_GEM, gem);
    // Emptied, so that a further change of the same piece does not remove them again.
    underWay = {};
}
