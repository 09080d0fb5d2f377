/*
 * Sends the request for one guard, with his generals if withCards is set.
 */
#include "Classes/net/guard_requests.h"

#include "Classes/net/send.h"
#include "Classes/proto/Gang.pb.h"

void askForGuard(int guard, bool withCards) {
    ViewNPCContainerReq request;
    request.set_npcid(guard);
    request.set_iscontainer(withCards);
    sendMessage(MessageId::ViewNPCContainerReq, &request);
}
