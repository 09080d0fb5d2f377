/*
 * Chooses how the design area is fitted to the screen and tells how much of it is cut off.
 * setDesignResolutionSize records the policy and passes it to the director, and the two height
 * functions depend on that record. The battle's policy is kept apart, in the device settings under
 * a key made of server and role, so savedLogin must hold the right login before it is read or
 * written.
 */
#include <algorithm>

#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/user_model.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/app/director.h"
#include "engine/io/settings.h"
#include "engine/render/texture.h"

namespace {

constexpr int crops = static_cast<int>(engine::ResolutionPolicy::cropToFill);

// Each role on each server has chosen its own view of the battle.
std::string policyKey() {
    const ClientUserModel& login = savedLogin();
    return "PVERESOLUTIONPOLICY" + std::to_string(login.nserverid()) + std::to_string(login.nroleid());
}

}  // namespace

int GameGlobal::getScreenFixTopHeight(bool force) const {
    // The condition is the whole of "force or policy"; force gives the crop height even while
    // another policy is in use.
    return force || m_resolutionPolicy == crops ? cropHeight_ : 0;
}

int GameGlobal::getScreenFixBottomHeight(bool force) const { return getScreenFixTopHeight(force); }

void GameGlobal::setDesignResolutionSize(float width, float height, int policy) {
    m_resolutionPolicy = policy;
    engine::director().setDesign({width, height}, static_cast<engine::ResolutionPolicy>(policy));
}

void GameGlobal::setScreenDesign() {
    setDesignResolutionSize(1024, 768, static_cast<int>(engine::ResolutionPolicy::showAll));
}

void GameGlobal::setShiPeiView() {
    engine::Size size = engine::director().view().frameSize();
    // The hub is as large as the device allows, but never larger than its background.
    const engine::Size city = engine::textures().pictureSize("ui/mainlayer/beijing.jpg");
    // A frame of 2400 by 1080 with a picture of 2048 by 1536 gives 2048 by 1080. If the picture
    // has no size, the frame's own size is used.
    if (city != engine::Size()) size = {std::min(size.width, city.width), std::min(size.height, city.height)};
    engine::director().setDesign(size, engine::ResolutionPolicy::showAll);
}

int GameGlobal::getPVEResolutionPolicy() const {
    const int stored = engine::settings().integer(policyKey());
    // 0 is read as no choice made, and gives cropToFill.
    return stored ? stored : crops;
}

void GameGlobal::setPVEResolutionPolicy(int policy) {
    engine::settings().setInteger(policyKey(), policy);
    engine::settings().flush();
}
