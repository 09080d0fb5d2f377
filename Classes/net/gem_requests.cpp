#include "Classes/net/gem_requests.h"

#include <algorithm>

#include "Classes/model/owned_goods.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"

namespace {

SpentGems underWay;

bool awaitsAnswer() {
    constexpr MessageId answers[] = {MessageId::EquipEmbedStoneAck, MessageId::StoneDevourAck,
                                     MessageId::EquipDevourStoneAck, MessageId::StoneDevourEquipAck};
    return std::any_of(std::begin(answers), std::end(answers),
                       [](MessageId id) { return QXNet::instance()->isWaitTheMsg(id); });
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
    underWay = {};
}
