/*
 * Registers two notices that open differently. The system notice is added to the running scene,
 * with the largest 32-bit int as its z so that no sibling lies higher, while the game notice is
 * pushed as a scene and leaves the current one waiting below.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/notices/game_notice_layer.h"
#include "Classes/UI/notices/system_notice_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

// The kind of notice, and whether it is the game's first scene.
void addNotices() {
    engine::addScreen("SystemNoticeScene", [](const engine::ScreenArguments& arguments) {
        const auto kind = static_cast<SystemNoticeLayer::Kind>(engine::argumentAt(arguments, 0).integer());
        const bool first = engine::argumentAt(arguments, 1).truth();
        constexpr int aboveEverything = 2147483647;
        engine::director().runningScene()->addChild(SystemNoticeLayer::create(kind, first), aboveEverything);
    });
    engine::addScreen("GameNoticeLayer", [](const engine::ScreenArguments&) {
        engine::director().pushScene(GameNoticeLayer::scene());
    });
}
