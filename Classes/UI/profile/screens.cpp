/*
 * Registers four screens of the profile. Three of them name the class that makes their page, while
 * the player screen first sends a request and lays a Question on the running scene. That node
 * waits for the reply, then takes itself away and puts the player's sheet in its place.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/profile/actor_info_layer.h"
#include "Classes/UI/profile/archivment_list.h"
#include "Classes/UI/profile/main_city.h"
#include "Classes/UI/profile/top_layer.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/director.h"

namespace {

// Lies on the screen that asked until the server has told of the player.
class Question : public engine::Node {
  public:
    static Question* create() { return engine::make<Question>(); }
    bool init() override {
        onReply<MessageId::ActorPVPInfoRes>(this, &Question::answered);
        return true;
    }

  private:
    void answered(const ActorPVPInfoRes& reply) {
        // Leaving the parent may drop the last reference to this node, so self keeps it alive
        // until the method ends. The parent is read first, because it is gone afterwards.
        const engine::Ref<Question> self(this);
        engine::Node* screen = parent();
        removeFromParent();
        ActorInfoLayer* player = raiseResultCode(reply.rescode()) ? ActorInfoLayer::create(reply) : nullptr;
        if (player) screen->addChild(player, overPanels);
    }
    static constexpr int overPanels = 1000;
};

void askAboutPlayer(const engine::ScreenArguments& arguments) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    ActorPVPInfo request;
    request.set_actorid(engine::argumentAt(arguments, 0).integer());
    if (!sendMessage(MessageId::ActorPVPInfo, &request)) return;
    // A new request takes away the question still waiting, so two quick taps do not open two
    // sheets. The reference is weak since the node goes with its answer or its scene.
    static engine::Weak<engine::Node> unanswered;
    if (unanswered) unanswered->removeFromParent();
    Question* question = Question::create();
    scene->addChild(question);
    unanswered = question;
}

}  // namespace

void addProfiles() {
    engine::addScreen(screens::player, askAboutPlayer);
    addLoadedScreen(screens::me, cardPictures, [](const auto&) { return MainCity::create(); });
    addLoadedScreen(screens::achievements, noPictures, [](const auto&) { return ArchivmentList::create(); });
    addLoadedScreen(screens::rankings, noPictures, [](const auto&) { return TopLayer::create(); });
}
