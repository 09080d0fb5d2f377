#include "Classes/UI/mainlayer/main_layer_scene.h"

#include "Classes/UI/components/plain_page.h"

bool MainLayerScene::initQXScene() {
    addPlainPage(this, {"ui/mainlayer/beijing.jpg", "The city", {}, {}});
    return true;
}
