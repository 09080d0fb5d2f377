/*
 * Builds the cards of stage generals and world bosses from their tables. The id picks the table
 * and the row in it; the row fills a plain CardModel, and stage generals also get their spoken
 * lines.
 */
#include "Classes/model/ai_hero.h"

#include "Classes/config/json_config.h"

namespace {

constexpr int lastHero = 10000;
// In the order of HERO_SPEAK, since readLines uses one index for both the column and the text.
constexpr const char* lineColumns[] = {"born_speak", "speak",          "move_speak", "kospeak",
                                       "deadspeak",  "inbattle_speak", "skillspeak"};

std::shared_ptr<const HeroLines> readLines(const Json::Value& row) {
    auto lines = std::make_shared<HeroLines>();
    for (size_t kind = 0; kind < lines->texts.size(); ++kind)
        lines->texts[kind] = cellText(row, lineColumns[kind]);
    return lines;
}

}  // namespace

engine::Ref<CardModel> createAICard(int heroId) {
    const bool isBoss = heroId > lastHero;
    const Json::Value& table =
        JsonConfig::instance()->readJsonConfig(isBoss ? "world_boss_config" : "chapter_ai_hero", true);
    // Both tables count from row 0: hero 1 reads row 0 of the one, boss 10001 reads row 10001 - 1
    // - 10000 = 0 of the other.
    const Json::Value& row = tableRow(table, heroId - 1 - (isBoss ? lastHero : 0));
    if (heroId <= 0 || row.isNull()) return {};
    auto card = engine::Ref<CardModel>::adopt(new CardModel());
    card->setModelId(cellNumber(row, "id"));
    card->setName(cellText(row, "name"));
    card->setDmg(cellNumber(row, isBoss ? "atk" : "dmg"));
    card->setMaxHP(cellNumber(row, "hp"));
    card->setCardResId(cellNumber(row, "card_res_id"));
    card->setAnimResId(cellNumber(row, "anim_res_id"));
    card->setVolEntry(cellNumber(row, "sound_entry_id"));
    card->setVolDie(cellNumber(row, "sound_die_id"));
    card->setVolWin(cellNumber(row, "sound_win_id"));
    if (!isBoss) card->setLines(readLines(row));
    return card;
}
