/*
 * Keeps the tutorial marks in the device settings and holds tutorials back while dialogs cover the
 * hub. When a feature opens, notifyLimitOpen looks up its step, sets the mark and opens the guide
 * screen. Dialogs are counted in m_nMainLayerPopDlgNum, and the removal that leaves none announces
 * the idle hub through Front.
 */
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/lessons.h"
#include "engine/base/log.h"
#include "engine/io/settings.h"

namespace {

// Holds no role id, unlike the keys of stepKey, so all roles on the device share this mark.
constexpr char rebirthKey[] = "GUIDE_STEPREBIRTHFLAG";

// Features whose opening the first tutorial explains.
constexpr struct {
    Feature feature;
    int step;
} stepsOfFeatures[] = {
    {Feature::blacksmith, due::toBlacksmith}, {Feature::siegeEngines, due::toSiegeEngines},
    {Feature::sweeping, due::toSweeping},     {Feature::skills, due::toSkills},
    {Feature::friends, due::toFriends},       {Feature::specialTroops, due::toSpecialTroops},
    {Feature::ladder, due::toLadder},         {Feature::troopRanks, due::toTroopRanks},
    {Feature::gemHouse, due::toGemHouse},     {Feature::heroChapters, due::toHeroChapters},
    {Feature::secondRow, due::toSecondRow},   {Feature::thirdRow, due::toThirdRow},
    {Feature::arena, due::toSeason},          {Feature::assistants, due::toAssistants}};

int currentRole() { return savedLogin().nroleid(); }

std::string stepKey(int step, int roleId) {
    // Step 7 of role 42 is kept under "GUIDE_STEP7_42"; changing this form would lose the marks
    // already stored.
    return "GUIDE_STEP" + std::to_string(step) + "_" + std::to_string(roleId);
}

void mark(const std::string& key, bool due) {
    engine::settings().setTruth(key, due);
    engine::settings().flush();
}

}  // namespace

bool GameGlobal::checkGuideStep(int step, int roleId) const {
    // Any role id below 1, such as the default 0, means the role now logged in.
    return engine::settings().truth(stepKey(step, roleId < 1 ? currentRole() : roleId));
}

void GameGlobal::setGuideStep(int step, bool due) { mark(stepKey(step, currentRole()), due); }
bool GameGlobal::checkGuideCardRebirth() { return engine::settings().truth(rebirthKey); }
void GameGlobal::setGuideCardRebirth(bool due) { mark(rebirthKey, due); }

void GameGlobal::notifyLimitOpen(int limitId) {
    for (const auto& [feature, step] : stepsOfFeatures) {
        // Features without an entry in the table pass through without a mark or a screen.
        if (static_cast<int>(feature) != limitId) continue;
        // Set before the screen opens, so that the guide already finds the step due.
        setGuideStep(step, true);
        engine::openScreen("QXGuide", {"QXGuide_OpenNewSystem_Trigger"});
    }
}

void GameGlobal::removeMainLayerPopDlg() {
    --m_nMainLayerPopDlgNum;
    // With two dialogs open, closing the first leaves 1 and posts nothing; closing the second
    // posts.
    if (checkMainLayerState()) postMainLayerStateOK();
}

bool GameGlobal::checkMainLayerState() const {
    engine::logf("GameGlobal::checkMainLayerState %d", m_nMainLayerPopDlgNum);
    // Less than 1 rather than equal to 0: a dialog closed after resetMainLayerPopDlgNum brings the
    // count to -1, which still means idle.
    return m_nMainLayerPopDlgNum < 1;
}

void GameGlobal::postMainLayerStateOK() { Front::instance().hubIsIdle(); }
