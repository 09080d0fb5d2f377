#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/equip/equip_layer.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

class EquipScene : public QXScene {
  public:
    static EquipScene* create() { return engine::make<EquipScene>(); }
    void onEnter() override {
        QXScene::onEnter();
        Wyx::WyxPlatFormAdapter::initSingleton()->onSceneInit("EquipScene");
    }
    void onLeave() override {
        Wyx::WyxPlatFormAdapter::initSingleton()->popAdapterViewStack();
        QXScene::onLeave();
    }
};

void openEquipment(const engine::ScreenArguments& arguments) {
    EquipScene* scene = EquipScene::create();
    engine::director().replaceScene(scene);
    whenLoaded(scene, cardPictures(), [scene, card = engine::argumentAt(arguments, 0).integer()] {
        scene->addChild(EquipLayer::create(card));
    });
}

}  // namespace

void addEquipmentScreens() { engine::addScreen(screens::equipment, openEquipment); }
