/*
 * Fills the battle's scene with one plain page over the launch picture.
 */
#include "Classes/battle/game_scene.h"

#include "Classes/UI/components/plain_page.h"

bool GameScene::init() {
    addPlainPage(this, {"ui/launchImage/default.jpg", "The battle", {}, {}});
    return true;
}
