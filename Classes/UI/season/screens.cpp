/*
 * Opens the points arena in two steps. The screen begins as a scene with nothing but a SeasonGate,
 * which asks for the season, stores the answer where other code reads it, and has the pictures
 * loaded. Then QXArenaPointsLayer takes its place in the same scene.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/season/qx_arena_points_layer.h"
#include "Classes/model/arena.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/script/qx_ui_lua.h"
#include "engine/app/director.h"

namespace {

// Most seasons come without pictures of their own.
std::vector<unsigned> seasonPictures() {
    // A season's own picture group is added if it lies outside this range: 10500 and 10528 are,
    // 10501 and 10527 are not.
    constexpr unsigned firstPlain = 10501, lastPlain = 10527;
    std::vector<unsigned> groups = cardPictures();
    groups.insert(groups.end(), QXUILua::groups.begin(), QXUILua::groups.end());
    const auto own = static_cast<unsigned>(QXLuaCallCpp::getArenaPointResID());
    if (own < firstPlain || own > lastPlain) groups.push_back(own);
    return groups;
}

// Asks which season it is, and opens the arena once everything for it is there. Without an answer it leads
// back.
class SeasonGate : public engine::Layer {
  public:
    static SeasonGate* create() { return engine::make<SeasonGate>(); }
    bool init() override {
        addPage(this, gameText("ARENA_SEASON"));
        onReply<MessageId::PointPVPStartTime>(this, &SeasonGate::timeArrived);
        // A gate that still stands when no answer is awaited has not got one, since timeArrived
        // removes it. This relies on onEnter sending the request before the first tick, a second
        // later.
        schedule("second", 1, [](float) {
            if (!QXNet::instance()->isWaitTheMsg(MessageId::PointPVPStartTime)) goBackTo(screens::arena);
        });
        return true;
    }
    void onEnter() override {
        Layer::onEnter();
        sendMessage(MessageId::AskSeasonTime);
    }

  private:
    void timeArrived(const PointPVPStartTime& time) {
        QXLuaCallCpp::setArenaPointOpenFlag(!time.shutdown());
        // One higher than the number that models() and arena() get: season 4 is 5 here and stays 4
        // below.
        QXLuaCallCpp::setArenaPointID(time.season() + 1);
        constexpr int hour = 3600;  // the season begins at midnight where the servers are
        // The tick comes in milliseconds and the offset in hours: an offset of 8 adds 28800
        // seconds.
        QXLuaCallCpp::setArenaPointOpenTime(
            static_cast<int>(time.starttick() / 1000) + attribute(ACTOR_PROP_UTC_OFFSET) * hour, time.days());
        models().setUserInfoByKey(ACTOR_PROP_POINT_SHOP, time.season());
        arena().setSeason(time.season());  // the servers may send the player's values anew
        // The scene has to be fetched before the gate leaves it. Removal may destroy the gate, so
        // nothing after it may use a member, and the callback holds the scene alone.
        engine::Node* scene = parent();
        removeFromParent();
        whenLoaded(scene, seasonPictures(), [scene] { scene->addChild(QXArenaPointsLayer::create()); });
    }
};

}  // namespace

void addSeasonScreens() {
    engine::addScreen(screens::pointsArena, [](const engine::ScreenArguments&) {
        QXScene* scene = QXScene::create();
        scene->addChild(SeasonGate::create());
        engine::director().replaceScene(scene);
    });
}
