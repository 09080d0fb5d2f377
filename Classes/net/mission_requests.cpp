/*
 * Wraps a mission or bonus id in its request: finished missions go out through sendMessage, the
 * active-point bonus through sendOnce.
 */
#include "Classes/model/mission_mgr.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/TaskPart.pb.h"

void MissionMgr::requestSubmitMission(int id) {
    ActorFinishTaskReq request;
    request.set_ntaskid(id);
    sendMessage(MessageId::ActorFinishTaskReq, &request);
}

void MissionMgr::requestActivePointBonus(int id) {
    ActivePointBonusReq request;
    request.set_lid(id);
    sendOnce(MessageId::ActivePointBonusReq, &request);
}
