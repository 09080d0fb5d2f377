/*
 * Turns the tag of a touched hub item into the screen it leads to. takeWay first handles the
 * campaign, the tavern and the energy button, whose outcome depends on the player's state, and
 * looks up the other tags in a fixed table.
 */
#include "Classes/UI/mainlayer/ways.h"

#include <algorithm>

#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"

namespace {

enum Activity { allActivities = -1, levelGifts = 24, firstTavern = 1001, wholeTavern = 1002 };

// The argument is handed on to the screen; ways that need none pass 0.
struct Way {
    int tag;
    Screen screen;
    int argument = 0;
};
constexpr Way ways[] = {
    {gemHouse, screens::gemHouse},
    {arenaHall, screens::arena},
    {blacksmith, screens::blacksmith},
    {soulShop, screens::soulShop},
    {portraitItem, screens::me},
    {vipItem, screens::vip},
    {activitiesButton, screens::activities, allActivities},
    {dailyMissionsButton, screens::dailyMissions},
    {coinsPlus, screens::currencyExchange, EXCHANGE_MONEYTREE},
    {onlineRewardsButton, screens::onlineRewards},
    {adviceButton, screens::advice},
    {missionsButton, screens::missions},
    {dungeonsButton, screens::instances},
    {levelGiftButton, screens::activity, levelGifts},
    {mailButton, screens::mail},
    {lineUpButton, screens::lineUp},
    {generalsButton, screens::equipment},
    {skillsButton, screens::skills},
    {friendsButton, screens::friends},
    {goalkeeper, screens::help},
};

// Gives null for a tag that is not in the table, such as cornerMenu, and takeWay then does
// nothing.
const Way* findWay(int tag) {
    const Way* way =
        std::find_if(std::begin(ways), std::end(ways), [tag](const Way& way) { return way.tag == tag; });
    return way == std::end(ways) ? nullptr : way;
}

void buyEnergy() {
    constexpr int soldOut = 60;
    // Energy may lie above its maximum, so being over counts as full too.
    if (attribute(ACTOR_PROP_ENERGY) >= attribute(ACTOR_PROP_ENERGY_MAX))
        return popTip(gameText("TIP_ENERGY_FULL"));
    offerEnergy(ModelMgr::instance()->getErrorCodeInfo(soldOut));
}

void enterTavern() {
    constexpr int firstLevels = 6;
    // Level 6 still gets firstTavern; level 7 is the first with wholeTavern.
    openOrTell(screens::activity, {attribute(ACTOR_PROP_LEVEL) > firstLevels ? wholeTavern : firstTavern});
}

}  // namespace

void takeWay(int tag) {
    // The chapter mode is read at the moment of the touch, so it cannot stand in the constant
    // table.
    if (tag == campaign) return openOrTell(screens::campaign, {GameGlobal::instance()->g_chapterMode, 0});
    if (tag == tavern) return enterTavern();
    if (tag == energyPlus) return buyEnergy();
    if (const Way* way = findWay(tag)) openOrTell(way->screen, {way->argument});
}
