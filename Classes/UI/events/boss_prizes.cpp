/*
 * Fills two windows about the world boss. One lists what the player has received, from a server
 * answer, in up to three blocks; the other lists the prizes of each rank, row by row, from a
 * configuration table. Both word points and coins through pointsAndCoins, and the table's rows add
 * their items to that text.
 */
#include "Classes/UI/events/boss_prizes.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/json_config.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/text.h"

using namespace engine;

namespace {

std::string counted(const std::string& what, int count) { return what + " x" + amountText(count); }

// Amounts of 0 or less are left out, and the comma appears only between two parts. With neither
// the text is empty, which prizesOf relies on when it adds items.
std::string pointsAndCoins(int points, int coins) {
    std::string text;
    if (points > 0) text = counted(gameText("GENERALPOINT"), points);
    if (coins > 0) text += (text.empty() ? "" : ",  ") + counted(gameText("COIN"), coins);
    return text;
}

// Whoever has none of the things may stand in the table all the same.
std::string prizesOf(const Json::Value& row) {
    std::string text = pointsAndCoins(cellNumber(row, "card_point"), cellNumber(row, "money"));
    // Each group is a pair: the item, then how many of it.
    for (const std::vector<int>& item : readGroups(cellText(row, "item"), 2))
        text += (text.empty() ? "" : ",  ") + counted(QXModelIcon::getName(item[0]), item[1]);
    return text;
}

}  // namespace

bool QXWBMyBonusLayer::init(const WorldBossPrizeResultAck& prizes) {
    constexpr float left = 60, top = 110, apart = 90, below = 34, edges = 150;
    constexpr int nothing = 0;
    // The window grows with its blocks: the total alone needs 150 + 90 = 240, all three need 420.
    // The conditions must stay the same as those of the add calls below, or the blocks no longer
    // fit.
    const int blocks = 1 + prizes.has_nrankmoney() + prizes.has_nendermoney();
    const Size size = {620, edges + apart * static_cast<float>(blocks)};
    QXBlockTouchLayer::init();
    setTouchRemove(true);
    Node* panel = addWindow(this, size, gameText("WORLDBOSS_PRIZES"));
    if (prizes.rescode() == nothing) {
        addText(panel, gameText("WORLDBOSS_NOPRIZE"), Rect({}, size).centre(), look::body.wrapped(400));
        return true;
    }
    // In a window 240 high the first title stands at 130 and its amounts at 96; each further block
    // starts 90 lower.
    float y = size.height - top;
    const auto add = [&](const char* title, int points, int coins) {
        addLeftText(panel, gameText(title), {left, y}, look::heading);
        addLeftText(panel, pointsAndCoins(points, coins), {left, y - below}, look::body);
        y -= apart;
    };
    add("WORLDBOSS_MYPRIZE", prizes.ntotalcardpoint(), prizes.ntotalmoney());
    if (prizes.has_nrankmoney()) add("WORLDBOSS_RANKPRIZE", prizes.nrankcardpoint(), prizes.nrankmoney());
    // This prize has coins only, so the 0 keeps points out of its line.
    if (prizes.has_nendermoney()) add("WORLDBOSS_LASTSHOOT", 0, prizes.nendermoney());
    return true;
}

bool QXWBBonusLayer::init() {
    constexpr Size size = {860, 620}, window = {800, 504};
    constexpr Vec2 listAt = {30, 30};
    constexpr float rowHeight = 84;
    QXBlockTouchLayer::init();
    const Json::Value& table = JsonConfig::instance()->readJsonConfig("world_boss_bonus", true);
    // The list keeps this function and fills rows through it, so the table is held by reference
    // and must outlive the list.
    const auto fill = [&table](Node* row, size_t i) {
        const Json::Value& prizes = tableRow(table, static_cast<int>(i));
        // Row 0 has a title of its own; the others take their rank from the table, not from their
        // index.
        const std::string rank = i == 0 ? gameText("WORLDBOSS_BONUS_LS")
                                        : gameText("WORLDBOSS_BONUS", {cellNumber(prizes, "dmg_rank")});
        fillRow(row, {rank, prizesOf(prizes), nullptr, nullptr, {}});
    };
    ListView* list = ListView::create(window, table.size(), rowHeight, fill);
    list->setPosition(listAt);
    addWindow(this, size, gameText("WORLDBOSS_RANKPRIZES"))->addChild(list);
    return true;
}
