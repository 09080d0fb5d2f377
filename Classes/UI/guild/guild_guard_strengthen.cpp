/*
 * Shows a guard's level and strength beside what the next level brings, and sends the request to
 * raise him. The figures are rebuilt from the shared guard object at opening and again when a
 * reply about guards or the player's properties comes in. Pressing the button leads through the
 * checks to the request; a good reply counts one level up on the spot, then asks for the guard's
 * state anew.
 */
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/guild/guild_guard.h"
#include "Classes/net/guard_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

constexpr engine::Size window = {560, 360};
constexpr float windowMiddle = window.width / 2;

std::string percent(int value) { return std::to_string(value) + "%"; }

}  // namespace

bool GuildGuardStrengthenLayer::init(NPCEntity& guard) {
    constexpr float buttonY = 62, apart = 116;
    guard_ = &guard;
    QXBlockTouchLayer::init();
    engine::Node* panel = addWindow(this, window, guard.name);
    // The figures sit on a node of their own, so that refresh can clear them without touching the
    // window and its buttons. It must exist before refresh first runs at the end of init.
    content_ = engine::Node::create();
    panel->addChild(content_);
    addButton(panel, {"ui/public/button_cancel.png", {windowMiddle - apart, buttonY}},
              [this] { removeFromParent(); });
    addButton(panel, {"ui/allian/guard/qianghua_btn.png", {windowMiddle + apart, buttonY}},
              [this] { confirm(); });
    onReply<MessageId::LevelUpNPCRes>(this, &GuildGuardStrengthenLayer::answered);
    onReply<MessageId::ViewNPCContainerRes>(this, &GuildGuardStrengthenLayer::stateArrived);
    onReply<MessageId::ObjectPropUpdate>(this, &GuildGuardStrengthenLayer::playerChanged);
    refresh();
    return true;
}

void GuildGuardStrengthenLayer::refresh() {
    constexpr float levelY = 250, strengthY = 206, costY = 146;
    content_->removeAllChildren();
    // At the highest level nothing is left to gain: level 10 of 10 shows 10 on both sides of the
    // arrow, the same strength twice and a cost of 0.
    const bool grows = guard_->level() < guard_->highestLevel;
    const int cost = grows ? guard_->levelUpCost : 0, owned = attribute(ACTOR_PROP_RMB);
    addGrowth("GUILD_GUARD_LEVELUP", std::to_string(guard_->level()),
              std::to_string(guard_->level() + (grows ? 1 : 0)), levelY);
    addGrowth("GUILD_GUARD_POWERUP", percent(guard_->strength),
              percent(grows ? guard_->nextStrength : guard_->strength), strengthY);
    addText(content_, gameText("GUILD_GUARD_COST", {cost, owned}), {windowMiddle, costY},
            cost > owned ? look::bad : look::body);
}

void GuildGuardStrengthenLayer::addGrowth(const char* name, const std::string& now, const std::string& then,
                                          float y) {
    constexpr float nameAt = 110, nowAt = 290, arrowAt = 350, thenAt = 410;
    addLeftText(content_, gameText(name), {nameAt, y}, look::body);
    addText(content_, now, {nowAt, y}, look::heading.coloured(look::cream));
    addPicture(content_, {"ui/public/ui_arrowto.png", {arrowAt, y}});
    addText(content_, then, {thenAt, y}, look::heading.coloured(look::green));
}

void GuildGuardStrengthenLayer::confirm() {
    constexpr int fullyGrown = 53;
    if (QXNet::instance()->isWaitTheMsg(MessageId::LevelUpNPCRes)) return;
    if (guard_->level() >= guard_->highestLevel) return popTip(models().getErrorCodeInfo(fullyGrown));
    if (!canPay(Currency::ingots, guard_->levelUpCost)) return removeFromParent();
    LevelUpNPCReq request;
    request.set_npcid(guard_->id);
    // Stays false when nothing was sent, so that answered then ignores a reply this window did not
    // ask for.
    asked_ = sendMessage(MessageId::LevelUpNPCReq, &request);
}

void GuildGuardStrengthenLayer::answered(const LevelUpNPCRes& answer) {
    // The flag is cleared first, on a refusal too, so that one request accounts for one reply at
    // most.
    if (!std::exchange(asked_, false) || !raiseResultCode(answer.rescode())) return;
    popTip(gameText("UI_0049"));
    guard_->setLevel(guard_->level() + 1);
    refresh();
    // Others may have helped him as well.
    askForGuard(guard_->id, false);
}
