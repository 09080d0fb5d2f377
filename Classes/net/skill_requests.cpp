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
    int tries = 0;
};

engine::Ref<SkillModel> learning;
int nextLevel;
std::deque<Choice> choices;  // the first is on its way, the next follows once it is granted

bool send(Choice& choice, const SendOptions& options = {}) {
    ++choice.tries;
    SetSkillDataReq request;
    request.set_lindex(choice.slot);
    request.set_lskillid(choice.skill ? choice.skill->getID() : 0);
    return sendMessage(MessageId::SetSkillDataReq, &request, options);
}

// The player has been allowed to order it, whatever has happened to the connection meanwhile.
void sendNext() {
    if (!choices.empty() && send(choices.front(), {Await::never}))
        QXNet::instance()->waitForMsg(MessageId::SetSkillDataAck, true);
}

void grantFirst() {
    GameGlobal::instance()->setGameSkill(choices.front().slot, choices.front().skill);
    choices.pop_front();
}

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
    Choice choice{slot, engine::Ref<SkillModel>(skill)};
    if (QXNet::instance()->isWaitTheMsg(MessageId::SetSkillDataAck)) return choices.push_back(choice);
    // What is no longer awaited was never answered.
    if (send(choice)) choices = {choice};
}

bool awaitsSlots() { return !choices.empty(); }

void skillLearned(const Frame& answer) {
    const engine::Ref<SkillModel> skill = std::exchange(learning, nullptr);
    if (raiseResultCode(readBody<SkillStudyAck>(answer.payload).rescode()) && skill)
        skill->setLevel(nextLevel, false);  // a recount may have told of it before
}

void slotGranted(const Frame& answer) {
    if (choices.empty()) return;
    if (!raiseResultCode(readBody<SetSkillDataAck>(answer.payload).rescode())) return choices.clear();
    grantFirst();
    sendNext();
}

void slotsTold(const SkillDataInitAck& bar) {
    if (QXNet::instance()->isFullSync()) return choices.clear();
    if (QXNet::instance()->isWaitTheMsg(MessageId::SetSkillDataAck)) return;
    const auto isGranted = [&bar](const Choice& choice) {
        return choice.slot < bar.skilllist_size() &&
               bar.skilllist(choice.slot) == (choice.skill ? choice.skill->getID() : 0);
    };
    while (!choices.empty() && isGranted(choices.front())) grantFirst();
    // The player can touch nothing while the game waits: he had better choose anew than wait for ever.
    constexpr int mostTries = 2;
    if (!choices.empty() && choices.front().tries >= mostTries) return choices.clear();
    sendNext();
}
