/*
 * Keeps one guild guard in step with the states the server sends. A state enters through loadData,
 * which sets the level, merges the cards and then hands the line to setFormation; that marks the
 * fighters, picks the captain and has shareBonds work out the group skills. Card lists may come in
 * parts, so named_ gathers ids across calls until the last part is in. Level limits and strengths
 * come from script functions, so the guild's rules must have run first.
 */
#include "Classes/model/npc_entity.h"

#include <algorithm>

#include "Classes/model/card_extend_data.h"
#include "Classes/model/game_global.h"
#include "Classes/model/guild_script.h"
#include "Classes/proto/Gang.pb.h"
#include "engine/base/notices.h"
#include "engine/script/script_engine.h"

NPCEntity::NPCEntity(int id, bool canSet) : id(id), canSet(canSet) {
    const auto names = guildRuleTexts("GuildGuard_Names");
    // An id outside the list of names leaves the name empty.
    if (id >= 0 && static_cast<size_t>(id) < names.size()) name = names[static_cast<size_t>(id)];
    refusal = guildRuleText("GuildGuard_Tips", 1);
    const engine::ScriptResult limits = engine::scripts().call("GuildGuard_BaseInfo", {}, 2);
    highestLevel = limits[0].integer(highestLevel);
    capacity = limits[1].integer(capacity);
}

void NPCEntity::setLevel(int level) {
    constexpr int whole = 100;
    // The cap comes before the script call, so the growth asked for belongs to the level kept:
    // with highestLevel 100, level 120 is looked up as 100.
    level_ = std::min(level, highestLevel);
    const engine::ScriptResult growth = engine::scripts().call("GuildGuard_StrengthInfo", {level_}, 3);
    levelUpCost = growth[0].integer();
    // The script gives only the gain: 25 makes a strength of 125 percent.
    strength = whole + growth[1].integer();
    nextStrength = whole + growth[2].integer();
}

void NPCEntity::loadData(const ViewNPCContainerRes& state) {
    isKnown = true;
    setLevel(state.npclevel());
    power = state.npcpower();
    if (state.has_npccardcontainer()) {
        knowsCards = state.npccardcontainer().isend();
        for (const GoodsInfo& goods : state.npccardcontainer().goodsarr()) addCard(goods);
        // Cards may be dropped only after the last part; before that, an id not named yet may
        // still follow.
        if (knowsCards) dropUnnamed();
    }
    Formation line{};
    for (int place = 0; place < std::min(places, state.szdrilldata_size()); ++place) {
        const NPCDrillData& slot = state.szdrilldata(place);
        // A card stands in one place only: of ids 7, 0, 7 the second 7 is skipped and its place
        // stays 0.
        const bool isTaken = slot.ncarddbid() > 0 && std::count(line.begin(), line.end(), slot.ncarddbid());
        if (slot.ncarddbid() <= 0 || isTaken) continue;
        line[static_cast<size_t>(place)] = slot.ncarddbid();
        // The line can name a card that no list has brought yet. It gets a bare card with model
        // and database id, so that setFormation finds it; addCard fills in the rest later.
        engine::Ref<CardModel>& card = cards[slot.ncarddbid()];
        if (card) continue;
        card = engine::Ref<CardModel>::adopt(new CardModel(slot.ncardid()));
        card->setDBId(slot.ncarddbid());
    }
    setFormation(line);
}

void NPCEntity::addCard(const GoodsInfo& goods) {
    engine::Ref<CardModel>& card = cards[goods.dbid()];
    if (!card) card = engine::Ref<CardModel>::adopt(new CardModel);
    card->parseData(goods.proparr());
    card->setDBId(goods.dbid());
    named_.insert(goods.dbid());
}

void NPCEntity::dropUnnamed() {
    // The ids are gathered first, because erasing from the map inside the loop over it would
    // invalidate the iterator in use.
    std::vector<int> gone;
    for (const auto& [id, card] : cards)
        if (named_.count(id) == 0) gone.push_back(id);
    named_.clear();
    for (const int id : gone) {
        cards.erase(id);
        engine::notices().post("NOTIFY_CARD_GONE", id);
    }
}

void NPCEntity::setFormation(const Formation& formation) {
    formation_ = formation;
    captain_ = 0;
    // All flags are reset first, so that a general who left the line does not stay marked.
    // shareBonds reads these flags and therefore comes last.
    for (const auto& [cardId, card] : cards) card->setFightFlag(CardModel::free);
    for (const int cardId : formation_) {
        const auto card = cards.find(cardId);
        if (card == cards.end()) continue;
        card->second->setFightFlag(CardModel::lineUp);
        if (captain_ == 0) captain_ = card->second->getModelId();
    }
    shareBonds();
}

// Nothing that the player's own generals wear or know helps a guard's.
void NPCEntity::shareBonds() {
    std::vector<int> fighting;
    for (const auto& [cardId, card] : cards)
        if (card->getFightFlag() == CardModel::lineUp) fighting.push_back(card->getModelId());
    // All cards hold the same object, those out of line too; a new one is made for each formation
    // rather than the old one changed.
    const auto shared = std::make_shared<QXCardExtendData>();
    shared->groupSkills = global().calcCardGroupSkill(fighting, {});
    for (const auto& [cardId, card] : cards) card->setExtendData(shared);
}
