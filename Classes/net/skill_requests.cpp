#include "Classes/net/skill_requests.h"

#include <deque>
#include <utility>

#include "Classes/model/game_global.h"
#include "Classes/model/skill_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

struct Choice {
    int slot;
    engine::Ref<SkillModel> skill;
};

engine::Ref<SkillModel> learning;
int nextLevel;
std::deque<Choice> choices;  // answered in this order

}  // namespace

void askForLearnedSkills(const SendOptions& options) {
    SkillStudyInitReq learned;
    learned.set_lreqtype(0);
    sendMessage(MessageId::SkillStudyInitReq, &learned, options);
}

bool askToLearn(SkillModel& skill) {
    SkillStudyReq request;
    request.set_lskillid(skill.getID());
    if (!sendMessage(MessageId::SkillStudyReq, &request)) return false;
    learning = engine::Ref<SkillModel>(&skill);
    nextLevel = skill.getLevel() + 1;
    return true;
}

void askForSlot(int slot, SkillModel* skill) {
    // What is no longer awaited was never answered.
    if (!QXNet::instance()->isWaitTheMsg(MessageId::SetSkillDataAck)) choices.clear();
    SetSkillDataReq request;
    request.set_lindex(slot);
    request.set_lskillid(skill ? skill->getID() : 0);
    if (!sendMessage(MessageId::SetSkillDataReq, &request)) return;
    choices.push_back({slot, engine::Ref<SkillModel>(skill)});
}

bool awaitsSlots() { return !choices.empty(); }

void skillLearned(const Frame& answer) {
    const engine::Ref<SkillModel> skill = std::exchange(learning, nullptr);
    if (raiseResultCode(readBody<SkillStudyAck>(answer.payload).rescode()) && skill)
        skill->setLevel(nextLevel, false);  // a recount may have told of it before
}

void slotGranted(const Frame& answer) {
    if (choices.empty()) return;
    const Choice choice = choices.front();
    choices.pop_front();
    if (raiseResultCode(readBody<SetSkillDataAck>(answer.payload).rescode()))
        GameGlobal::instance()->setGameSkill(choice.slot, choice.skill);
}
