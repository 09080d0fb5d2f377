/*
 * Registers how two gem screens are built: each gets the effect groups to load with it and a
 * function that turns its numbered arguments into a layer.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/gem/bs_inlay_layer.h"
#include "Classes/UI/gem/gem_main_layer.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/stone_model.h"

void addGemScreens() {
    const auto effects = [] { return std::vector<unsigned>{effectsGroup, campaignGroup}; };
    // Where its way back leads, and a piece of equipment.
    addLoadedScreen(screens::inlayGems, effects, [](const engine::ScreenArguments& arguments) {
        return BsInlayLayer::create(
            static_cast<BsInlayLayer::E_ReturnLayer>(engine::argumentAt(arguments, 0).integer()),
            engine::argumentAt(arguments, 1).integer());
    });
    // A GemHunt.
    addLoadedScreen(screens::gemHouse, effects, [](const engine::ScreenArguments& arguments) {
        // Just the number 1 opens the row for ingots, any other the row for coins, so forIngots
        // has to keep the value 1.
        return GemMainLayer::create(engine::argumentAt(arguments, 0).integer() == 1 ? GemHunt::forIngots
                                                                                    : GemHunt::forCoins);
    });
}
