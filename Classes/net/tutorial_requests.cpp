// Where the live tutorial goes on: the device and the servers both remember it.

#include "Classes/config/qx_config.h"
#include "Classes/model/game_global.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/io/settings.h"

namespace {

constexpr char mainStepKey[] = "GUIDE_MAINSTEP", subStepKey[] = "GUIDE_SUBSTEP";
constexpr int finished = -1;

// Never stored reads as the first step.
short storedStep(const char* key) {
    const int step = engine::settings().integer(key);
    return static_cast<short>(step ? step : 1);
}

}  // namespace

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
