/*
 * Registers the smith's two screens, each with the resource groups it needs and a function that
 * builds its layer. Arguments are read by position: the first is an integer handed to the layer,
 * and the upgrade screen reads a second for the way back.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/smith/bs_streng_then_layer.h"
#include "Classes/UI/smith/bs_upgrade_layer.h"
#include "Classes/config/qx_res_mgr.h"

namespace {

std::vector<unsigned> effects() { return {effectsGroup}; }
// Stages are swept over the screen.
std::vector<unsigned> effectsAndCampaign() { return {effectsGroup, campaignGroup}; }

engine::Node* createSmith(const engine::ScreenArguments& arguments) {
    return BsStrengThenLayer::create(engine::argumentAt(arguments, 0).integer());
}

}  // namespace

void addSmithScreens() {
    addLoadedScreen(screens::blacksmith, effects, createSmith);
    // The piece, and where its way back leads.
    addLoadedScreen(
        screens::upgradeEquipment, effectsAndCampaign, [](const engine::ScreenArguments& arguments) {
            // Mapped rather than cast, so that the layer gets a valid value: 2 is RETURN_INLAY,
            // and any other number becomes RETURN_STRENG.
            const bool fromInlay = engine::argumentAt(arguments, 1).integer() == BsUpgradeLayer::RETURN_INLAY;
            return BsUpgradeLayer::create(
                engine::argumentAt(arguments, 0).integer(),
                fromInlay ? BsUpgradeLayer::RETURN_INLAY : BsUpgradeLayer::RETURN_STRENG);
        });
}
