#include "Classes/config/qx_config.h"
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/front.h"
#include "engine/base/log.h"
#include "engine/io/settings.h"

namespace {

constexpr char mainStepKey[] = "GUIDE_MAINSTEP", subStepKey[] = "GUIDE_SUBSTEP";
constexpr char rebirthKey[] = "GUIDE_STEPREBIRTHFLAG";
constexpr int finished = -1;

// Features whose opening the first tutorial explains.
constexpr struct {
    Feature feature;
    int step;
} stepsOfFeatures[] = {{Feature::blacksmith, 14},   {Feature::siegeEngines, 16}, {Feature::sweeping, 40},
                       {Feature::skills, 20},       {Feature::friends, 42},      {Feature::specialTroops, 18},
                       {Feature::ladder, 33},       {Feature::troopRanks, 22},   {Feature::gemHouse, 37},
                       {Feature::heroChapters, 30}, {Feature::secondRow, 24},    {Feature::thirdRow, 26},
                       {Feature::arena, 35},        {Feature::assistants, 28}};

int currentRole() { return savedLogin().nroleid(); }

std::string stepKey(int step, int roleId) {
    return "GUIDE_STEP" + std::to_string(step) + "_" + std::to_string(roleId);
}

void mark(const std::string& key, bool due) {
    engine::settings().setTruth(key, due);
    engine::settings().flush();
}

// Never stored reads as the first step.
short storedStep(const char* key) {
    const int step = engine::settings().integer(key);
    return static_cast<short>(step ? step : 1);
}

}  // namespace

bool GameGlobal::checkGuideStep(int step, int roleId) const {
    return engine::settings().truth(stepKey(step, roleId < 1 ? currentRole() : roleId));
}

void GameGlobal::setGuideStep(int step, bool due) { mark(stepKey(step, currentRole()), due); }
bool GameGlobal::checkGuideCardRebirth() { return engine::settings().truth(rebirthKey); }
void GameGlobal::setGuideCardRebirth(bool due) { mark(rebirthKey, due); }

void GameGlobal::getGuide2Step(short& main, short& sub) {
    main = storedStep(mainStepKey);
    sub = storedStep(subStepKey);
    if (main == finished) QXConfig::instance()->setGuide2Open(false);
}

void GameGlobal::setGuide2Step(short main, short sub) {
    ClientLogRecordReq record;
    record.set_mainstep(main);
    record.set_substep(sub);
    sendMessage(MessageId::SaveTutorialStep, &record);
    engine::settings().setInteger(mainStepKey, main);
    engine::settings().setInteger(subStepKey, sub);
    engine::settings().flush();
}

void GameGlobal::notifyLimitOpen(int limitId) {
    for (const auto& [feature, step] : stepsOfFeatures) {
        if (static_cast<int>(feature) != limitId) continue;
        setGuideStep(step, true);
        engine::openScreen("QXGuide", {"QXGuide_OpenNewSystem_Trigger"});
    }
}

void GameGlobal::removeMainLayerPopDlg() {
    --m_nMainLayerPopDlgNum;
    if (checkMainLayerState()) postMainLayerStateOK();
}

bool GameGlobal::checkMainLayerState() const {
    engine::logf("GameGlobal::checkMainLayerState %d", m_nMainLayerPopDlgNum);
    return m_nMainLayerPopDlgNum < 1;
}

void GameGlobal::postMainLayerStateOK() { Front::instance().hubIsIdle(); }
