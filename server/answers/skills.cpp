// Learning skills and choosing those for battle.
#include "server/answers/answers.h"

namespace stand_in {

namespace {

int costOf(Session& session, int skill, int level) {
    const auto costs = numbers(session.world.tables.row("skill", "id", skill), "levelup_cost_money");
    return level < static_cast<int>(costs.size()) ? costs[level] : 0;
}

void learn(Session& session, const SkillStudyReq& request) {
    SkillInfoMsg* skill = nullptr;
    for (SkillInfoMsg& known : *session.player->mutable_skills())
        if (known.lskillid() == request.lskillid()) skill = &known;
    if (!session.pay(COINS, costOf(session, request.lskillid(), skill ? skill->lskilllevel() : 0))) return;
    if (!skill) {
        skill = session.player->add_skills();
        skill->set_lskillid(request.lskillid());
    }
    skill->set_lskilllevel(skill->lskilllevel() + 1);
    session.reply();
}

void choose(Session& session, const SetSkillDataReq& request) {
    auto& bar = *session.player->mutable_skill_bar();
    if (request.lindex() < 0 || request.lindex() >= bar.size()) return session.reply(kRefused);
    for (int& skill : bar)
        if (skill == request.lskillid()) skill = 0;
    bar.Set(request.lindex(), request.lskillid());
    session.reply();
}

}  // namespace

Answers skillAnswers() {
    return {
        {MessageId::SkillStudyReq, answer(learn)},
        {MessageId::SetSkillDataReq, answer(choose)},
    };
}

}  // namespace stand_in
