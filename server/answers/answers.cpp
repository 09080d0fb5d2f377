/*
 * Joins the tables of all themes into one map at the first lookup and answers later ones from it.
 * The map does not change afterwards, so the pointers handed out stay good.
 */
#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr Answers (*kThemes[])() = {
    accountAnswers,   loginAnswers,     playerAnswers,    campaignAnswers, cardAnswers,    soulAnswers,
    assistantAnswers, equipmentAnswers, gemAnswers,       skillAnswers,    missionAnswers, activityAnswers,
    mailAnswers,      friendAnswers,    chatAnswers,      ladderAnswers,   seasonAnswers,  duelAnswers,
    bossAnswers,      guildAnswers,     guildGameAnswers, guardAnswers};

}  // namespace

const Answer* findAnswer(MessageId id) {
    static const Answers all = [] {
        Answers merged;
        // merge keeps the entry that is already there: if two themes answer the same id, the one
        // further up in kThemes wins.
        for (auto theme : kThemes) merged.merge(theme());
        return merged;
    }();
    const auto found = all.find(id);
    return found == all.end() ? nullptr : &found->second;
}

}  // namespace stand_in
