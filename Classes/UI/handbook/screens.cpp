#include "Classes/app/screens.h"

#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/handbook/illustrated_handbook.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"
#include "engine/render/sprite.h"

namespace {

void openHandbook(const engine::ScreenArguments& arguments) {
    constexpr int framesToWait = 1;
    engine::director().replaceScene(QXTranslationScene::create(
        newScene<IllustratedHandbookScene>(engine::argumentAt(arguments, 0).truth()),
        engine::Sprite::create(backdropPicture("ui/public/bg2")), framesToWait, "shipei/iph/iph_allbg_1.jpg",
        "shipei/iph/iph_allbg_2.jpg"));
}

}  // namespace

void addHandbookScreens() { engine::addScreen(screens::handbook, openHandbook); }
