/*
 * Registers the screens of the ladder and the season under their names, so that other code can
 * open them without knowing their classes. The arena and the ladder are layers that their makers
 * return. The poster and the help pictures instead hang themselves over the running scene, and do
 * nothing when there is none.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/ladder/qx_arena_layer.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/app/director.h"

namespace {

// A picture that explains everything. A tap anywhere closes it.
void addHelp(const char* name, const char* picture) {
    // The maker keeps only the pointer to the picture's name and uses it at each opening, so the
    // name must live as long as the program, as the literals passed below do.
    engine::addScreen(name, [picture](const engine::ScreenArguments&) {
        constexpr int overPanels = 1000;
        engine::Scene* scene = engine::director().runningScene();
        if (!scene) return;
        auto* help = QXBlockTouchLayer::create();
        help->setTouchRemove(true);
        addVeil(help);
        addPicture(help, {picture, engine::windowCentre()});
        scene->addChild(help, overPanels);
    });
}

// What the ladder brings, over whatever screen is up.
void showPoster(const engine::ScreenArguments&) {
    constexpr unsigned pictures = 10019;
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    // The poster is built only once its picture group is loaded, because the path of its picture
    // is looked up in that group.
    whenLoaded(
        scene, {pictures},
        [scene] {
            constexpr engine::Size size{640, 500};
            constexpr int overPanels = 1000, prizes = 100002;
            const std::string picture =
                QXResMgr::instance()->getLuaOrCppGroupPath(pictures, "ladder_popimg.jpg");
            auto* poster = QXBlockTouchLayer::create();
            engine::Node* window = addWindow(poster, size, gameText("ARENA_LADDER"));
            addPicture(window, {picture.c_str(), {size.width / 2, 262}});
            addButton(window, {"ui/arena/btn_prize.png", {size.width / 2, 56}},
                      [] { openOrTell(screens::activity, {prizes}); });
            // The finished poster joins the scene last, at the same depth as the help pictures.
            scene->addChild(poster, overPanels);
        },
        LoadingUI::ShowType::spinner);
}

}  // namespace

void addLadderScreens() {
    addLoadedScreen(screens::arena, noPictures, [](const auto&) { return QXArenaLayer::create(); });
    addLoadedScreen(screens::ladder, noPictures, [](const auto&) { return QXArenaLadderLayer::create(); });
    engine::addScreen("QXArenaLadderPopImgLayer", showPoster);
    addHelp("QXArenaLadderHelpLayer", "ui/arena/ladder/ttbz.png");
    addHelp("QXArenaPointsHelpLayer", "ui/arena/jfbz.png");
}
