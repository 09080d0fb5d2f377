#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/equip/equip_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

void openEquipment(const engine::ScreenArguments& arguments) {
    QXScene* scene = QXScene::create();
    scene->setSides("EquipScene");
    engine::director().replaceScene(scene);
    whenLoaded(scene, cardPictures(), [scene, card = engine::argumentAt(arguments, 0).integer()] {
        scene->addChild(EquipLayer::create(card));
    });
}

}  // namespace

void addEquipmentScreens() { engine::addScreen(screens::equipment, openEquipment); }
