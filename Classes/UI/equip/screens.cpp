/*
 * Registers the equipment screen with cardPictures and a factory that passes its first argument,
 * an integer, to EquipLayer.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/equip/equip_layer.h"

void addEquipmentScreens() {
    addLoadedScreen(screens::equipment, cardPictures, [](const engine::ScreenArguments& arguments) {
        return EquipLayer::create(engine::argumentAt(arguments, 0).integer());
    });
}
