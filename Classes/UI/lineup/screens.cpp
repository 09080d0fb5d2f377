#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

void openLineUp(const engine::ScreenArguments&) {
    QXScene* scene = QXScene::create();
    engine::director().replaceScene(scene);
    whenLoaded(scene, cardPictures(), [scene] { scene->addChild(QXCardChooseLayer::create()); });
}

}  // namespace

void addLineUpScreens() { engine::addScreen(screens::lineUp, openLineUp); }
