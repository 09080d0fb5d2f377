/*
 * Shows a member's own guild, with the summary and two buttons at the left and one exchangeable
 * page at the right. Tabs and buttons lead to setSubTab, which swaps the page, records the choice
 * in the controler and adjusts tabs and button pictures. The options button instead asks about
 * leaving when the member has no rights to manage. Since the controler outlives this layer, a
 * MyGuild built anew opens at the recorded page.
 */
#include "Classes/UI/guild/my_guild.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/page_control.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/guild/guild_donate.h"
#include "Classes/UI/guild/guild_guard.h"
#include "Classes/UI/guild/guild_log.h"
#include "Classes/UI/guild/guild_member.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/guild/op_guild.h"
#include "Classes/UI/guild_games/guild_active.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"

namespace {

std::vector<TabPictures> tabPictures() {
    std::vector<TabPictures> tabs;
    // The order must follow the values of MYGUILD_SUBTAB_TAG: setSubTab marks the tab at subTab -
    // 1, and a tap on tab 2 comes back through indxClick as the value 2.
    for (const char* name : {"huodong", "shoubeiguan", "chengyuan", "rizhi"}) {
        const std::string path = std::string("ui/allian/") + name;
        tabs.push_back({path + "_0.png", path + "_1.png"});
    }
    return tabs;
}

}  // namespace

bool MyGuild::init(GuildControlerPtr controler) {
    constexpr float buttonY = 60, left = 90, right = 246, tabGap = 8;
    constexpr engine::Vec2 tabsAt = {guildPageAt.x + guildPageSize.width / 2, 654};
    controler_ = std::move(controler);
    engine::Node* panel = addPanel(this, guildSummaryAt, guildSummarySize);
    // The summary has a node of its own because showGuildSummary removes all children of what it
    // fills; given the panel itself, each refresh would take the buttons away.
    summary_ = engine::Node::create();
    panel->addChild(summary_);
    donate_ =
        addButton(panel, {"ui/allian/banggong.png", {left, buttonY}}, [this] { toggle(guildDonation); });
    options_ =
        addButton(panel, {"ui/allian/bangpaixuanxiang.png", {right, buttonY}}, [this] { openOptions(); });
    tabs_ = PageControl::create(tabPictures(), tabGap);
    tabs_->setPosition(tabsAt);
    tabs_->setUIDelegate(this);
    addChild(tabs_);
    refreshView();
    // Whoever has lost his office is back among the members.
    const MYGUILD_SUBTAB_TAG subTab = controler_->getMyGuildSubTab();
    // Must follow the creation of tabs_, donate_ and options_, since setSubTab uses all three.
    setSubTab(subTab == guildOptions && !mayManage() ? guildMembers : subTab);
    onReply<MessageId::ObjectPropUpdate>(this, &MyGuild::playerChanged);
    onNotice(this, "SHOW_SETTING_RES", &MyGuild::refreshView);
    return true;
}

void MyGuild::refreshView() {
    showGuildSummary(summary_, controler_->getMyGangRes(), controler_->getGuildPermission());
}

void MyGuild::setSubTab(MYGUILD_SUBTAB_TAG subTab) {
    // Relies on the order of the enum: values below guildDonation are taken as pages with a tab,
    // and only these are remembered in lastTab_.
    const bool isTab = subTab < guildDonation;
    if (isTab) lastTab_ = subTab;
    if (page_) page_->removeFromParent();
    controler_->setMyGuildSubTab(subTab);
    page_ = createPage(subTab);
    addChild(page_);
    tabs_->setVisible(subTab != guildOptions && subTab != guildDonation);
    if (isTab) tabs_->setIndex(subTab - 1);
    constexpr char back[] = "ui/allian/fanhui.png";
    donate_->setBackGroudImage(subTab == guildDonation ? back : "ui/allian/banggong.png");
    options_->setBackGroudImage(subTab == guildOptions ? back : "ui/allian/bangpaixuanxiang.png");
}

engine::Node* MyGuild::createPage(MYGUILD_SUBTAB_TAG subTab) {
    switch (subTab) {
        case guildMembers:
            return GuildMember::create(controler_);
        case guildLog:
            return GuildLog::create();
        case guildOptions:
            return OpGuild::create(controler_);
        case guildActivities:
            return GuildActive::create(controler_);
        case guildGuard:
            return GuildGuard::create(controler_);
        case guildDonation:
            return GuildDonate::create(controler_);
    }
    // For a value outside the cases an empty node is made, so that setSubTab still has a page to
    // add now and to remove later.
    return engine::Node::create();
}

void MyGuild::toggle(MYGUILD_SUBTAB_TAG subTab) {
    // From the log, the donation button opens the donations while lastTab_ stays at the log, so a
    // second tap leads back there. Going from the donations straight to the options does not
    // change lastTab_ either.
    setSubTab(controler_->getMyGuildSubTab() == subTab ? lastTab_ : subTab);
}

bool MyGuild::mayManage() const {
    const GuildTitle& titles = controler_->getGuildTitle();
    const int position = controler_->getMyGangRes().position();
    // Either of the two rights is enough to open the options.
    return titles.canSetAnnouncMent(position) || titles.canMemberJoin(position);
}

void MyGuild::openOptions() { mayManage() ? toggle(guildOptions) : askToLeaveGuild(this, *controler_); }

void askToLeaveGuild(engine::Node* screen, const GuildControler& controler) {
    const bool isLast = controler.getMyGangRes().info().membercount() == 1;
    // The answer comes later, so the callback captures neither the screen nor the controler and
    // does not depend on their still being there.
    QXYesNoDialog::ask(screen, gameText(isLast ? "GUILD_EXIT_LAST" : "GUILD_EXIT_TIPS"), [](bool yes) {
        if (yes) sendOnce(MessageId::QuitGang);
    });
}
