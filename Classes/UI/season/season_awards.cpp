/*
 * Builds the prizes of the season from the configuration tables, anew at each call. Those for
 * points are the same in each season, while those for places, and the general derived from them,
 * depend on the season set in arena(), which therefore has to be known first.
 */
#include <algorithm>

#include "Classes/UI/season/season.h"
#include "Classes/config/json_config.h"
#include "Classes/model/arena.h"
#include "Classes/util/text.h"

namespace {

// The prizes of ten seasons stand side by side, then they begin again.
std::string prizesOf(int place) {
    constexpr unsigned seasons = 10;
    const unsigned season = static_cast<unsigned>(arena().getSeason());
    // Seasons 0 and 10 both read bonus1, season 13 reads bonus4.
    const std::string column = "bonus" + std::to_string(season % seasons + 1);
    // Places count from 1, rows from 0.
    return cellText(tableRow(JsonConfig::instance()->readJsonConfig("pvp_rank_bonus", true), place - 1),
                    column.c_str());
}

}  // namespace

std::vector<PointsAward> pointsAwards() {
    std::vector<PointsAward> awards;
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("pvp_server_bonus", true)) {
        // An award's number is its index here plus 1. Those from 21 on belong to the best players,
        // so the list must not grow past 20.
        if (awards.size() == mostPointsAwards) break;
        PointsAward award{cellNumber(row, "point"), cellNumber(row, "required_bonus"), {}};
        addGain(award.gains, gain::coins, cellNumber(row, "money"));
        addGain(award.gains, gain::generalPoints, cellNumber(row, "heropoint"));
        addGain(award.gains, cellNumber(row, "bonus_id"), cellNumber(row, "bonus_number"));
        awards.push_back(std::move(award));
    }
    return awards;
}

Gains rankPrizes(int place) {
    Gains gains;
    for (const auto& prize : readGroups(prizesOf(place), 2)) addGain(gains, prize[0], prize[1]);
    return gains;
}

int prizeGeneral() {
    constexpr int parts = 5000;  // of a general, by his card
    const auto prizes = readGroups(prizesOf(1));
    // Looks at the first prize of the first place: 5012 gives general 12. Ids up to 5000 give 0,
    // like an empty cell.
    return prizes.empty() ? 0 : std::max(prizes[0][0] - parts, 0);
}
