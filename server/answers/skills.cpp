// Learning skills and choosing those for battle.
#include <algorithm>
#include <iterator>

#include "server/answers/answers.h"

namespace stand_in {

namespace {

constexpr int kDoubleCosts[] = {15, 16};  // these skills take two kinds of items a level

// The item and its count, from the lists of pairs in the table.
std::vector<int> itemsFor(const Json::Value& skill, size_t level) {
    // Level 0 is the first learning, which takes its whole list. After that each level has its own
    // stretch of one list: level 3 starts at entry 4 for most skills, but at entry 8 for those
    // with two kinds, which take four entries a level.
    const std::vector<int> pairs = numbers(skill, level == 0 ? "require_item" : "levelup_cost_item");
    if (level == 0) return pairs;
    const int id = number(skill, "id");
    const size_t kinds = std::count(std::begin(kDoubleCosts), std::end(kDoubleCosts), id) ? 2 : 1;
    const size_t first = (level - 1) * kinds * 2;
    // A list that ends before this level gives no items at all, never a part of its share.
    if (first + kinds * 2 > pairs.size()) return {};
    const auto begin = pairs.begin() + static_cast<std::ptrdiff_t>(first);
    return {begin, begin + static_cast<std::ptrdiff_t>(kinds * 2)};
}

void learn(Session& session, const SkillStudyReq& request) {
    SkillInfoMsg* skill = nullptr;
    for (SkillInfoMsg& known : *session.player->mutable_skills())
        if (known.lskillid() == request.lskillid()) skill = &known;
    const int level = skill ? skill->lskilllevel() : 0;
    const Json::Value& row = session.world.tables.row("skill", "id", request.lskillid());
    const auto costs = numbers(row, "levelup_cost_money");
    // The level reached is also the index of the next price, so the length of the list is a limit
    // too: without it costs[level] could read past the end.
    if (level >= number(row, "max_level") || level >= static_cast<int>(costs.size()))
        return session.reply(kRefused);
    const int cost = costs[static_cast<size_t>(level)];
    // Asked before the items are spent, so that too few coins don't cost the player his materials.
    if (trait(*session.player, COINS) < cost) return session.reply(kNoCoins);
    if (!session.spend(itemsFor(row, static_cast<size_t>(level)))) return session.reply(kNoMaterials);
    session.change(COINS, -cost);
    // A new skill is added only once all is paid; a refusal leaves no skill at level 0 behind.
    if (!skill) {
        skill = session.player->add_skills();
        skill->set_lskillid(request.lskillid());
    }
    skill->set_lskilllevel(level + 1);
    session.reply();
}

// Its chips are numbered a little below each book.
void makeBook(Session& session, const SkillChipExchangeReq& request) {
    constexpr int kBookAfterChip = 11, kChipsABook = 30;
    if (!session.spend({request.chipid(), kChipsABook})) return session.reply(kNoMaterials);
    session.give(request.chipid() + kBookAfterChip);
    session.reply();
}

void choose(Session& session, const SetSkillDataReq& request) {
    auto& bar = *session.player->mutable_skill_bar();
    // Set replaces an entry that is already there, so the index must lie within the bar, whose
    // length stays as it is.
    if (request.lindex() < 0 || request.lindex() >= bar.size()) return session.reply(kRefused);
    bar.Set(request.lindex(), request.lskillid());
    session.reply();
}

}  // namespace

Answers skillAnswers() {
    return {
        {MessageId::SkillStudyReq, answer(learn)},
        {MessageId::SetSkillDataReq, answer(choose)},
        {MessageId::SkillChipExchangeReq, answer(makeBook)},
    };
}

}  // namespace stand_in
