/*
 * Turns ranks, waiting times and fights into the words that the ladder shows. The functions keep
 * no state: whatever they need comes in as arguments or from gameText.
 */
#include "Classes/UI/ladder/record_text.h"

#include <algorithm>
#include <limits>

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/markup.h"
#include "Classes/config/txt_config.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/clock_text.h"

// The clamp makes a negative rank place 1 and keeps the largest int from overflowing when one is
// added.
int placeOf(int rank) { return std::clamp(rank, 0, std::numeric_limits<int>::max() - 1) + 1; }

std::string timeToReward(int seconds) {
    constexpr struct {
        int hours;
        const char* text;
    } days[] = {{72, "TXT_NTIAN"}, {48, "TXT_HOUTIAN"}, {24, "TXT_MINGTIAN"}};
    const int hours = seconds / 3600;
    // The longest wait comes first and the first match wins: 50 hours fail 72 and meet 48. Below
    // 24 the clock is shown.
    for (const auto& day : days)
        if (hours >= day.hours) return gameText("PVP_LADDER_PRIZECD") + gameText(day.text);
    return gameText("PVP_LADDER_PRIZECD") + twoDigits(hours) + ':' + clockText(seconds);
}

std::string recordText(const PVPRecord& record, int role) {
    enum { attackerLost = 1 };
    constexpr int size = 21;
    const auto word = [](const char* key, engine::Colour colour = {}) {
        return literalText(gameText(key), size, colour);
    };
    const bool defended = role != record.attactorid() && role == record.defactorid();
    const bool attacked = role == record.attactorid();
    const std::string other = attacked ? record.defname() : defended ? record.attname() : gameText("WHO");
    const std::string you = word("TXT_NI"), them = literalText(other, size, look::golden);
    // A defender wins when the attacker lost (true == true), an attacker when he did not (false ==
    // false).
    const bool won = defended == (record.pvpresult() == attackerLost);
    const engine::Colour outcome = won ? look::green : look::red;
    return (defended ? them : you) + word("PVP_TXT_DUI") + (defended ? you : them) + word("PVP_TXT_ATTACK") +
           literalText(", ", size) + word("TXT_NI", outcome) +
           word(won ? "PVP_TXT_WIN1" : "PVP_TXT_LOSE1", outcome);
}
