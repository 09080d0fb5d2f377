/*
 * Shows the guild's guards, one row each, with buttons to strengthen them, give cards and arrange
 * their line-up. The guards live in the controler and outlast this page, so entering asks only for
 * those not yet known. Replies go through stateArrived(), which loads the guard and redraws the
 * changing part of its row. A line-up that was tapped before its cards were known is remembered in
 * opening_ and opened by the reply that completes them.
 */
#include "Classes/UI/guild/guild_guard.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/donate_cards.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/model/guild_script.h"
#include "Classes/net/guard_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"

using engine::Node;

namespace {

constexpr engine::Size guardSize = {624, 94};

Node* createHead(const NPCEntity& guard) {
    if (!guard.captain()) return engine::Sprite::create("ui/allian/guard/huisetx.png");
    const auto captain = engine::Ref<CardModel>::adopt(new CardModel(guard.captain()));
    CardHead* head = CardHead::createWithCardCm(captain);
    if (head) head->setCardNameVisible(false);
    return head;
}

}  // namespace

bool GuildGuard::init(GuildControlerPtr controler) {
    constexpr float introTop = 584, introRoom = 620, left = 18, firstRow = 476, between = 100;
    controler_ = std::move(controler);
    page_ = addGuildPage(this);
    runGuildRules();
    float y = introTop;
    // Each text moves the next one down by its own height plus 4.
    for (const std::string& text : guildRuleTexts("GuildGuard_Intro"))
        y -= addMarkup(page_, markedUp(text, 24), {left, y}, introRoom)->getAllTextHeight() + 4;
    // Has to run before the rows are made, which go through the controler's guards.
    addGuards();
    y = firstRow;
    for (const auto& guard : controler_->guards) {
        addRow(*guard, y);
        y -= between;
    }
    onReply<MessageId::ViewNPCContainerRes>(this, &GuildGuard::stateArrived);
    return true;
}

void GuildGuard::addGuards() {
    const bool canSet = controler_->getGuildTitle().canSetGuard(controler_->getMyGangRes().position());
    auto& guards = controler_->guards;
    // Starts at the number already there, so a second visit creates none again. Each guard's id
    // thus equals its index, which stateArrived() relies on.
    for (int id = static_cast<int>(guards.size()); id < NPCEntity::guards; ++id)
        guards.push_back(NPCEntity::create(id, canSet));
    // Guards from an earlier visit are updated as well, because the player's position may have
    // changed since.
    for (const auto& guard : guards) guard->canSet = canSet;
}

void GuildGuard::onEnter() {
    Layer::onEnter();
    for (const auto& guard : controler_->guards)
        if (!guard->isKnown) askForGuard(guard->id, false);
}

void GuildGuard::addRow(NPCEntity& guard, float y) {
    constexpr float buttonY = 30, textY = 72, nameAt = 100;
    Node* panel = addPanel(page_, {guildPageSize.width / 2, y}, guardSize);
    shrinkToFit(addLeftText(panel, guard.name, {nameAt, textY}, look::heading.sized(22)), 180);
    // Holds only what changes with a reply. showGuard() can empty this node without touching the
    // name and the buttons, which sit on the panel itself.
    Node*& changing = rows_[static_cast<size_t>(guard.id)];
    changing = Node::create();
    panel->addChild(changing);
    // The guard is captured by reference, which holds because the controler keeps it and this page
    // keeps the controler.
    addButton(panel, {"ui/allian/guard/qianghua.png", {178, buttonY}}, [this, &guard] { strengthen(guard); });
    addButton(panel, {"ui/allian/guard/juanka.png", {346, buttonY}}, [&guard] {
        openOrTell(guildCards, {cardsForGuard, guard.id});
    });
    addButton(panel, {"ui/allian/guard/peika.png", {514, buttonY}}, [this, &guard] { goToConfig(guard); });
    showGuard(guard);
}

void GuildGuard::showGuard(const NPCEntity& guard) {
    constexpr engine::Vec2 headAt = {50, guardSize.height / 2}, levelAt = {290, 72}, powerAt = {400, 72};
    constexpr float headSize = 74;
    Node* row = rows_[static_cast<size_t>(guard.id)];
    row->removeAllChildren();
    if (Node* head = createHead(guard)) {
        head->setAnchor({0.5f, 0.5f});
        head->setPosition(headAt);
        // Brings heads of different sizes to one height: 148 is scaled by 74 / 148 = 0.5. The
        // lower bound of 1 avoids dividing by zero.
        head->setScale(headSize / std::max(head->contentSize().height, 1.0f));
        row->addChild(head);
    }
    addLeftText(row, gameText("GUILD_GUARD_LEVELUP") + std::to_string(guard.level()), levelAt, look::body);
    const std::string power =
        guard.power < 1 ? "----" : std::to_string(guard.power) + " x " + std::to_string(guard.strength) + "%";
    shrinkToFit(addLeftText(row, gameText("UI_MAIN_ZHANGLI") + ": " + power, powerAt, look::body), 210);
}

// Nobody pays for a level without knowing which.
void GuildGuard::strengthen(NPCEntity& guard) {
    // The tap only asks for the state here; unlike the line-up, the layer does not open by itself
    // when the reply comes.
    if (!guard.isKnown) return askForGuard(guard.id, false);
    addChild(GuildGuardStrengthenLayer::create(guard), 2);
}

void GuildGuard::goToConfig(NPCEntity& guard) {
    // Forgets an earlier tap first, so that a late reply for another guard opens nothing.
    opening_ = none;
    if (guard.knowsCards) return openOrTell(guardLineUp, {&guard});
    opening_ = guard.id;
    askForGuard(guard.id, true);
}

void GuildGuard::stateArrived(const ViewNPCContainerRes& state) {
    if (!raiseResultCode(state.rescode())) {
        // After an error the line-up must not open on some later reply.
        opening_ = none;
        return;
    }
    // The id comes from the reply and is used as an index, so one outside the list is dropped.
    if (state.npcid() < 0 || static_cast<size_t>(state.npcid()) >= controler_->guards.size()) return;
    NPCEntity& guard = *controler_->guards[static_cast<size_t>(state.npcid())];
    guard.loadData(state);
    // Cards have come but are not complete yet, so the wait for the same message is set again.
    const bool goesOn = state.has_npccardcontainer() && !guard.knowsCards;
    if (goesOn) QXNet::instance()->waitForMsg(MessageId::ViewNPCContainerRes, true);
    showGuard(guard);
    // Ends at once in goToConfig(), since knowsCards is true: it clears opening_ and opens the
    // line-up without asking again.
    if (opening_ == guard.id && guard.knowsCards) goToConfig(guard);
}
