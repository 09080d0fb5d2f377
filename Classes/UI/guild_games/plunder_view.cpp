/*
 * Puts the raiding game together: the number of raids left, two tabs with lists, and the page for
 * choosing partners. Nothing but the frame and the number is there until the guild arrives, since
 * the lists are built from it. A choice in either list calls gotoSelectParter, which hands over
 * the target and swaps the page. An accepted raid report is played from here, whichever page is
 * showing.
 */
#include "Classes/UI/guild_games/plunder_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/UI/guild_games/plunder_combat.h"
#include "Classes/UI/guild_games/plunder_lists.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_sig_slot.h"

using engine::Node;

bool GuildGameViewPlunder::init() {
    constexpr engine::Vec2 raidsLeftAt = {858, 722};
    Frame frame{"GUILD_PLUNDER_TITLE"};
    frame.titleAt = 590;
    initGame(frame);
    raidsLeft_ = addText(this, "", raidsLeftAt, look::heading.sized(18));
    onReply<MessageId::ObjectPropUpdate>(this, &GuildGameViewPlunder::playerChanged);
    onReply<MessageId::GangGrabResAck>(this, &GuildGameViewPlunder::fought);
    refresh();
    return true;
}

void GuildGameViewPlunder::refresh() {
    raidsLeft_->setText(gameText("GUILD_CAN_PLUNDER_NUM") +
                        std::to_string(attribute(ACTOR_PROP_GUILD_PLUNDERS)));
}

// The report may come late, when the player has turned to another page.
void GuildGameViewPlunder::fought(const GangGrabResAck& report) {
    if (raiseResultCode(report.rescode())) watchPlunder(report);
}

// The lists need to know whose they are.
void GuildGameViewPlunder::guildArrived() {
    constexpr engine::Vec2 tabsAt = {170, 722};
    // The guild may arrive more than once; the pages are built the first time and kept.
    if (tabs_) return;
    const ChoosePlunder choose = [this](const PlunderTarget& target) { gotoSelectParter(target); };
    // The order must match the titles of the tabs: 0 is the raid list, 1 the revenge list.
    pages_ = {GuildSubTabPlunderLayer::create(guild(), choose),
              GuildSubTabRevengeLayer::create(guild(), choose)};
    partners_ = GuildPlunderParterSelectLayer::create(guild());
    tabs_ = Tabs::create({gameText("GUILD_PLUNDER_RAID"), gameText("GUILD_PLUNDER_REVENGE")}, Tabs::across,
                         [this](int tab) { indxClick(tab); });
    tabs_->setPosition(tabsAt);
    addChild(tabs_, 1);
    indxClick(0);
}

void GuildGameViewPlunder::indxClick(int tab) {
    tabs_->setOpen(tab);
    show(pages_[static_cast<size_t>(tab)]);
}

// From there the tabs lead back, also the one that was open.
void GuildGameViewPlunder::gotoSelectParter(const PlunderTarget& target) {
    constexpr int none = -1;
    // With no tab open, both can be tapped to leave the partners page.
    tabs_->setOpen(none);
    // The target is set before the page is shown, so that the page enters with the new name.
    partners_->setTarget(target);
    show(partners_);
}

void GuildGameViewPlunder::show(Node* page) {
    // The old page leaves the scene but lives on through the references in pages_ or partners_,
    // and so keeps its data. Showing the same page again takes it out and puts it back.
    if (shown_) shown_->removeFromParent();
    shown_ = page;
    addChild(page);
}

Node* addPlunderTips(Node* page, const std::string& heading, const std::vector<std::string>& texts) {
    constexpr engine::Vec2 middle = {180, 342};
    constexpr engine::Size size = {336, 644};
    constexpr float edge = 22, gap = 22;
    Node* panel = addPanel(page, middle, size);
    shrinkToFit(addText(panel, heading, {size.width / 2, size.height - 34}, look::heading),
                size.width - 2 * edge);
    // The y coordinate runs downwards from 574, that is 644 less 70 for the heading. A text 50
    // high moves the next one to 574 - 50 - 22 = 502. Empty texts take no room.
    float y = size.height - 70;
    for (const std::string& text : texts) {
        if (text.empty()) continue;
        y -= addMarkup(panel, markedUp(text, 24), {edge, y}, size.width - 2 * edge)->getAllTextHeight() + gap;
    }
    return panel;
}

// The panel is 28 wider and higher than plunderListSize, which leaves an edge of 14 on each side
// of a list of that size.
Node* addPlunderListPanel(Node* page) {
    constexpr engine::Vec2 middle = {684, 342};
    constexpr engine::Size size = {652, 644};
    return addPanel(page, middle, size);
}
