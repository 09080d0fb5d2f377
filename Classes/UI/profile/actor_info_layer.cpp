/*
 * Fills a PlayerSheet with another player's data from a server reply, and changes the design
 * resolution for as long as it is on stage. init runs addFrame first, because the rows, bonds and
 * cards after it rely on what that sets up. onEnter and onLeave must stay a pair, or the scene
 * below keeps the wrong resolution.
 */
#include "Classes/UI/profile/actor_info_layer.h"

#include <algorithm>

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/fighting_side.h"
#include "Classes/proto/Pvp.pb.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Size design{1024, 768};
constexpr int priority = QXBlockTouchLayer::getBlockPriority();

}  // namespace

ActorInfoLayer* ActorInfoLayer::create(const ActorPVPInfoRes& reply) {
    return engine::make<ActorInfoLayer>(reply);
}

bool ActorInfoLayer::init(const ActorPVPInfoRes& reply) {
    if (!reply.has_pvpinfo()) return false;
    const CombatStatistics& side = reply.pvpinfo();
    addFrame(priority);
    addTitle(this, gameText("PLAYER_TITLE"));
    // The button gets the same priority as the sheet itself.
    addCloseButton(this, [this] { removeFromParent(); })->setHandlerPriority(priority);
    addHead(side.iconid(), side.name());
    addRow("UI_MAIN_CITY_00", std::to_string(reply.level()));
    addTitleRow(titleOf(side.titleid()));
    addBonds(bondsOf(side));

    std::vector<QXCard*> cards;
    for (const auto& card : cardsOf(side)) cards.push_back(QXCard::create(card, {false, true, false}));
    addGenerals(cards);
    // The bonus line appears only if at least one general in the reply is an assistant.
    if (std::any_of(side.generals().begin(), side.generals().end(), isAssistant))
        addAssistance(side.atkbuffer(), side.hpbuffer());
    return true;
}

void ActorInfoLayer::onEnter() {
    const engine::View& view = engine::director().view();
    // Read before setDesign replaces them. The new design is set before Layer::onEnter, and
    // onLeave undoes both in reverse order.
    designBefore_ = view.designSize();
    policyBefore_ = view.policy();
    engine::director().setDesign(design, engine::ResolutionPolicy::showAll);
    Layer::onEnter();
}

void ActorInfoLayer::onLeave() {
    Layer::onLeave();
    engine::director().setDesign(designBefore_, policyBefore_);
}
