/*
 * Sets up a player with full energy, his chapters and an empty scene, and plays the servers' part
 * towards him. The static methods work on the game's shared singletons, so a Townsman has to be
 * constructed before they are used. A test then usually shows a screen, lets it hear replies,
 * taps, and reads the outcome from the texts, the tip or the requests still waiting.
 */
#pragma once
// A player in the middle of his first chapters, and what the servers tell him.

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/frame.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "tests/support/owner.h"

// In seconds: 60, 3600 and 86400.
constexpr int minute = 60, hour = 60 * minute, day = 24 * hour;

class Townsman : public Owner {
  public:
    explicit Townsman(int level) : Owner(level) {
        // Every property gets an entry of 0 first. Energy and its maximum are then raised to 60,
        // while the others stay at 0 until a test sets them.
        for (const int id : {ACTOR_PROP_ENERGY, ACTOR_PROP_ENERGY_MAX, ACTOR_PROP_RMB,
                             ACTOR_PROP_BOUGHT_TODAY, ACTOR_PROP_COINS}) {
            SinglePropInfo& property = *ModelMgr::instance()->getUserInfo()->add_proparr();
            property.set_npropid(id);
            property.set_npropvalue(0);
        }
        has(ACTOR_PROP_ENERGY, 60);
        has(ACTOR_PROP_ENERGY_MAX, 60);
        ModelMgr::instance()->getChapters()->init();
        engine::director().replaceScene(engine::Scene::create());
        frames(1);
    }
    static void has(int attribute, int value) { ModelMgr::instance()->setUserInfoByKey(attribute, value); }
    // The point is used without a check, so the id has to be one that the chapters hold.
    static PointModel& stage(int id) { return *ModelMgr::instance()->getChapters()->getPoint(id); }
    static void wins(int id, int stars = 3, size_t difficulty = 0) {
        stage(id).difficulties[difficulty].stars = stars;
    }

    template <class Body>
    static void hears(MessageId id, const Body& body) {
        // The body may lack required fields, since the partial form of serializing does not insist
        // on them. The notice goes out first, then the wait for this message ends. No reply
        // handler is called here.
        Frame frame;
        frame.id = id;
        frame.payload = body.SerializePartialAsString();
        engine::notices().post(describe(id), frame);
        QXNet::instance()->recvWaitMsg(id);
    }
    // Shows it on the running scene.
    template <class Screen>
    static Screen* shows(Screen* screen) {
        engine::director().runningScene()->addChild(screen);
        frames(1);
        return screen;
    }
    void tap(engine::Vec2 point) {
        press(point);
        lift();
        frames(1);
    }
    // Whatever is of that kind there, from the ground up.
    template <class Part>
    static std::vector<Part*> partsOf(engine::Node* node) {
        // The node itself comes first, then each child with all that is below it. The cast also
        // accepts classes derived from Part.
        std::vector<Part*> parts;
        if (auto* part = dynamic_cast<Part*>(node)) parts.push_back(part);
        for (const auto& child : node->children())
            for (Part* part : partsOf<Part>(child.get())) parts.push_back(part);
        return parts;
    }
    // How many such requests have yet to go: without a gate, all of them.
    static size_t sent(MessageId id) { return QXNet::instance()->schedule().count(id); }

    // What the tip says that is up; it leaves.
    static std::string told() {
        QXDialogTips* tip = GameGlobal::instance()->getPopingTips();
        if (!tip) return {};
        // Copied before the tip is removed, as the tip may not outlive its removal.
        const std::string text = tip->shownText();
        tip->removeFromParent();
        return text;
    }
};
