/*
 * Loads the group skills and finds out which of them a line-up completes. getCardGroupSkills fills
 * groupSkills_ on demand from the table, without the skills that a script names as deleted for the
 * current server. calcCardGroupSkill tests that list against any two lists of model ids, while
 * updateCardGroupSkills does so for the player's own cards and keeps the result in
 * activeGroupSkills_, which the OK functions read.
 */
#include <algorithm>

#include "Classes/config/client_config.h"
#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/text.h"
#include "engine/script/script_engine.h"

namespace {

constexpr int deletedSkillsRow = 1;  // of "client_config"

bool contains(const std::vector<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

// Skills that the servers have switched off.
std::vector<int> deletedSkills() {
    // If the client config row cannot be run, the script is not asked and no skill is dropped.
    if (!runClientConfig(deletedSkillsRow)) return {};
    const int server = savedLogin().nserverid();
    const engine::ScriptResult deleted = engine::scripts().call("GetDeleteSkill", {server});
    std::vector<int> ids;
    for (const engine::ScriptValue& id : deleted->list()) ids.push_back(id.integer());
    return ids;
}

engine::Ref<QXCardGroupSkillModel> readSkill(const Json::Value& row) {
    auto skill = engine::Ref<QXCardGroupSkillModel>::adopt(new QXCardGroupSkillModel);
    skill->id = cellNumber(row, "id");
    skill->name = cellText(row, "name");
    skill->descript = cellText(row, "descript");
    skill->state = cellText(row, "state");
    skill->dmg_percent = cellNumber(row, "dmg_percent");
    skill->hp_percent = cellNumber(row, "hp_percent");
    // Numbers of 0 or less are not members: 5, 0 and 8 leave 5 and 8. With the 0 kept, isComplete
    // would look for a general of model 0.
    for (const int member : readNumbers(cellText(row, "card_id")))
        if (member > 0) skill->card_id.push_back(member);
    return skill;
}

// All members are there, and one of them fights.
bool isComplete(const std::vector<int>& members, const std::vector<int>& fighting,
                const std::vector<int>& assisting) {
    // Members 3 and 5 are complete with 3 fighting and 5 assisting, but not with both assisting.
    // any_of also turns away a skill without members, which all_of alone would accept.
    return std::any_of(members.begin(), members.end(), [&](int id) { return contains(fighting, id); }) &&
           std::all_of(members.begin(), members.end(),
                       [&](int id) { return contains(fighting, id) || contains(assisting, id); });
}

}  // namespace

const CardGroupSkills* GameGlobal::getCardGroupSkills() {
    // Empty means not read yet, so a table without usable rows is tried again at each call.
    // Callers get a pointer to the member itself, whose content goes when resetGameData clears it.
    if (!groupSkills_.empty()) return &groupSkills_;
    const std::vector<int> deleted = deletedSkills();
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("card_group_skill", true))
        if (!contains(deleted, cellNumber(row, "id"))) groupSkills_.push_back(readSkill(row));
    return &groupSkills_;
}

CardGroupSkills GameGlobal::getCardGroupSkillsByCardModelID(int modelId) {
    return getCardGroupSkillsByCardModelID(modelId, *getCardGroupSkills());
}

CardGroupSkills GameGlobal::getCardGroupSkillsByCardModelID(int modelId, const CardGroupSkills& among) const {
    CardGroupSkills found;
    std::copy_if(among.begin(), among.end(), std::back_inserter(found),
                 [&](const auto& skill) { return contains(skill->card_id, modelId); });
    return found;
}

// As fresh as the last updateCardGroupSkills, addCGSOK or clearCGSOK; a change of the line-up
// alone does not show here.
CardGroupSkills GameGlobal::getCardGroupSkillsOKByCardModelID(int modelId) const {
    return getCardGroupSkillsByCardModelID(modelId, activeGroupSkills_);
}

CardGroupSkills GameGlobal::calcCardGroupSkill(const std::vector<int>& first,
                                               const std::vector<int>& second) {
    CardGroupSkills complete;
    for (const auto& skill : *getCardGroupSkills())
        if (isComplete(skill->card_id, first, second)) complete.push_back(skill);
    return complete;
}

// Duplicates are not checked: a skill added twice counts twice in getCGSOKNum.
void GameGlobal::addCGSOK(QXCardGroupSkillModel* skill) { activeGroupSkills_.push_back(skill); }
void GameGlobal::clearCGSOK() { activeGroupSkills_.clear(); }

void GameGlobal::updateCardGroupSkills() {
    QXPlayer& player = players[OWNER_PLAYER];
    std::vector<int> fighting, assisting;
    for (const QXFightCard& list : player.fightCards())
        for (const auto& card : list.cards()) fighting.push_back(card->getModelId());
    // An assistant counts only while its place reports exclusiveActive, so the other places are
    // never asked for a card.
    for (const QXAssistCard& place : player.assistCards())
        if (place.exclusiveActive()) assisting.push_back(place.getCardModel()->getModelId());
    // Replaces the whole list, including skills put in through addCGSOK.
    activeGroupSkills_ = calcCardGroupSkill(fighting, assisting);
}
