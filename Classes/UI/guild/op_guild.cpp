/*
 * Switches the officers' area between its pages. Settings and applications are reached by the
 * tabs, handing over the lead by the notice SHOW_DEMISE_VIEW; each way ends in show, which removes
 * the old page before adding the new one.
 */
#include "Classes/UI/guild/op_guild.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/page_control.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/net/on_reply.h"

bool OpGuild::init(GuildControlerPtr controler) {
    constexpr engine::Vec2 tabsAt = {guildPageAt.x + guildPageSize.width / 2, 654};
    constexpr float tabGap = 8;
    controler_ = std::move(controler);
    tabs_ = PageControl::create({{"ui/allian/gongneng_0.png", "ui/allian/gongneng_1.png"},
                                 {"ui/allian/bangpaishenqing_0.png", "ui/allian/bangpaishenqing_1.png"}},
                                tabGap);
    tabs_->setPosition(tabsAt);
    tabs_->setUIDelegate(this);
    addChild(tabs_);
    onNotice(this, "SHOW_DEMISE_VIEW", &OpGuild::showDemise);
    // Builds the first page, and needs tabs_ for it.
    indxClick(1);
    return true;
}

void OpGuild::indxClick(int tab) {
    constexpr int settings = 1;
    tabs_->setIndex(tab - 1);
    tab == settings ? show(GuildNotice::create(controler_)) : show(GuildApplyList::create(controler_));
}

void OpGuild::show(engine::Node* page) {
    if (page_) page_->removeFromParent();
    page_ = page;
    addChild(page_);
}

// No tab belongs to this page, so the mark stays where it was.
void OpGuild::showDemise() { show(GuildDemise::create(controler_)); }
