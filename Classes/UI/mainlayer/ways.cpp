#include "Classes/UI/mainlayer/ways.h"

#include <algorithm>

#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"

namespace {

enum Activity { allActivities = -1, levelGifts = 24, firstTavern = 1001, wholeTavern = 1002 };

constexpr int always = 0;
struct Way {
    int tag;
    int feature;  // that must be open
    const char* screen;
    int argument = 0;
};
constexpr Way ways[] = {
    {gemHouse, 12, "GemScene"},
    {arena, 19, "QXArenaScene"},
    {blacksmith, 1, screens::blacksmith},
    {soulShop, 28, "QXSoulPanel"},
    {portraitItem, always, "MainCity"},
    {vipItem, always, "VIPLayer"},
    {activitiesButton, 27, screens::activity, allActivities},
    {dailyMissionsButton, always, "QXDailyMissionPanel"},
    {coinsPlus, always, screens::currencyExchange, EXCHANGE_MONEYTREE},
    {onlineRewardsButton, always, "OnlineRewards"},
    {adviceButton, always, "QXEveryDayLayer"},
    {missionsButton, always, "QXMissionPanel"},
    {dungeonsButton, 24, screens::instances},
    {levelGiftButton, always, screens::activity, levelGifts},
    {mailButton, always, "QXMailPanle"},
    {lineUpButton, always, screens::lineUp},
    {generalsButton, always, screens::equipment},
    {skillsButton, 4, "QXSkillLayer"},
    {friendsButton, 5, "FriendScene"},
    {goalkeeper, always, "QXHelpLayer"},
};

const Way* findWay(int tag) {
    const Way* way =
        std::find_if(std::begin(ways), std::end(ways), [tag](const Way& way) { return way.tag == tag; });
    return way == std::end(ways) ? nullptr : way;
}

void buyEnergy() {
    constexpr int soldOut = 60;
    if (attribute(ACTOR_PROP_ENERGY) >= attribute(ACTOR_PROP_ENERGY_MAX))
        return popTip(gameText("TIP_ENERGY_FULL"));
    offerEnergy(ModelMgr::instance()->getErrorCodeInfo(soldOut));
}

void enterTavern() {
    constexpr int firstLevels = 6;
    openOrTell(screens::activity, {attribute(ACTOR_PROP_LEVEL) > firstLevels ? wholeTavern : firstTavern});
}

}  // namespace

void takeWay(int tag) {
    if (tag == campaign) return openOrTell(screens::campaign, {GameGlobal::instance()->g_chapterMode, 0});
    if (tag == tavern) return enterTavern();
    if (tag == energyPlus) return buyEnergy();
    const Way* way = findWay(tag);
    if (!way) return;
    const LimitModelMgr* limits = ModelMgr::instance()->getLimitModelMgr();
    if (way->feature == always || limits->checkLimit(way->feature, true))
        openOrTell(way->screen, {way->argument});
}

bool hasWay(int tag) {
    const Way* way = findWay(tag);
    return way && engine::hasScreen(way->screen);
}
