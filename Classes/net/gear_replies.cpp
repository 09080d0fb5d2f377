// What the servers say of gems, skills and broadcasts alone.

#include <algorithm>

#include "Classes/model/broadcast_mgr.h"
#include "Classes/model/game_global.h"
#include "Classes/model/owned_goods.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/skill_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/net/send.h"
#include "Classes/net/skill_requests.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/log.h"

namespace {

// The gem is part of the equipment now.
template <class Answer>
void gemEmbedded(const Frame& frame) {
    // A missing lstonedbid would read as the field's default, so it is tested for below; otherwise
    // removeGoods would act on an id that the servers did not send.
    const auto answer = readBody<Answer>(frame.payload);
    if (raiseResultCode(answer.rescode()) && answer.has_lstonedbid())
        removeGoods(CONTAINER_GEM, answer.lstonedbid());
}

// By another one in the bag, or in a socket.
template <class Answer>
void gemsDevoured(const Frame& frame) {
    const auto answer = readBody<Answer>(frame.payload);
    if (!raiseResultCode(answer.rescode())) return;
    // goodsHaveChanged may have taken these gems out before the answer came, so removeGoods can be
    // called twice for one gem.
    for (const int gem : answer.stonedevour()) removeGoods(CONTAINER_GEM, gem);
}

void learnedSkillsArrived(const Frame& frame) {
    const auto answer = readBody<SkillStudyInitAck>(frame.payload);
    // Skills that ofPlayer does not find are passed over; the reply still counts toward the login.
    for (const SkillInfoMsg& learned : answer.arrskill())
        if (SkillModel* skill = SkillModel::ofPlayer(learned.lskillid()))
            skill->setLevel(learned.lskilllevel(), false);
    engine::log("recvKeyMsg:_SERVER_MSG_SKILL_STUDY_INIT_ACK");
    QXNetCallBack::recvKeyMsg();
}

void fillSkillBar(const SkillDataInitAck& bar) {
    // Cleared first, since the loop sets only as many slots as the list has, and at most
    // skillSlots; after a shorter bar, old skills would stay behind.
    GameGlobal::instance()->clearGameSkill();
    for (int slot = 0; slot < std::min(bar.skilllist_size(), QXPlayer::skillSlots); ++slot) {
        const int id = bar.skilllist(slot);
        SkillModel* skill = SkillModel::ofPlayer(id);
        // An id of 0 without a model passes silently, any other id without one is logged. In both
        // cases the slot is set to null.
        if (id != 0 && !skill)
            engine::logf("ERROR:QXNetCallBack::_SERVER_MSG_SKILL_DATA_INIT error id:%d", id);
        GameGlobal::instance()->setGameSkill(slot, skill);
    }
}

void skillBarArrived(const Frame& frame) {
    const auto bar = readBody<SkillDataInitAck>(frame.payload);
    slotsTold(bar);
    // Outside a full sync only slotsTold hears of the bar: it is not filled in here, and the reply
    // is not counted.
    if (!QXNet::instance()->isFullSync()) return;
    fillSkillBar(bar);
    engine::log("recvKeyMsg:_SERVER_MSG_SKILL_DATA_INIT");
    // The server sends the bar whenever a role is selected: this login is not complete yet.
    QXNet::instance()->setLoginCompleted(false);
    // Counted only after the bar is filled and the flag lowered: recvKeyMsg turns back while the
    // login is marked complete, and the sixth reply may lead straight into the game.
    QXNetCallBack::recvKeyMsg();
    askForLearnedSkills();
}

void messageArrived(const Frame& frame) {
    const auto message = readBody<CMessage>(frame.payload);
    ModelMgr::instance()->getBroadcastMgr()->addMsg(&message);
}

}  // namespace

// The gem answers share a template by their shape, not by their names: one lstonedbid goes to
// gemEmbedded, a list in stonedevour to gemsDevoured.
const ReplyHandlers gearReplies = {{MessageId::EquipEmbedStoneAck, gemEmbedded<EquipEmbedStoneAck>},
                                   {MessageId::StoneDevourEquipAck, gemEmbedded<StoneDevourEquipAck>},
                                   {MessageId::StoneDevourAck, gemsDevoured<StoneDevourAck>},
                                   {MessageId::EquipDevourStoneAck, gemsDevoured<EquipDevourStoneAck>},
                                   {MessageId::SkillStudyInitAck, learnedSkillsArrived},
                                   {MessageId::SkillDataInitAck, skillBarArrived},
                                   {MessageId::SkillStudyAck, skillLearned},
                                   {MessageId::SetSkillDataAck, slotGranted},
                                   {MessageId::CMessage, messageArrived}};
