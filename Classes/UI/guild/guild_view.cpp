/*
 * Shows the guild screen and rebuilds its tabs and page when the player's standing has changed.
 * Founding, handing over and leaving do not touch the page themselves: once they succeed they call
 * showInfo, and standingArrived decides what to rebuild when a standing comes in. The controler is
 * shared with the list and the member's page, so it must hold the new standing before a page is
 * made.
 */
#include "Classes/UI/guild/guild_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/page_control.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/guild/create_guild.h"
#include "Classes/UI/guild/guild_list.h"
#include "Classes/UI/guild/my_guild.h"
#include "Classes/net/on_reply.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

enum Tab { ownTab = 1, listTab = 2 };

// Replies with other codes are still stored in the controler, but they leave the tabs and the page
// as they are.
bool isKnown(const MyGangRes& mine) { return mine.rescode() == guildMember || mine.rescode() == noGuild; }

// Level, rank or contributions may differ and the standing still counts as the same. Then the
// summary is redrawn at most, and the player keeps the page he has open.
bool isSameStanding(const MyGangRes& one, const MyGangRes& other) {
    return one.rescode() == other.rescode() && one.info().gangid() == other.info().gangid() &&
           one.position() == other.position();
}

}  // namespace

bool GuildView::init(MYGUILD_SUBTAB_TAG subTab) {
    controler_ = std::make_shared<GuildControler>(subTab);
    addScenery(this, "ui/allian/bangpai_bg_3.jpg", "GuildLoadingScene");
    addTitle(this, gameText("GUILD_TITLE"), {520, 722});
    addCloseButton(this);
    onReply<MessageId::MyGangRes>(this, &GuildView::standingArrived);
    onReply<MessageId::CreateGangRes>(this, &GuildView::founded);
    onReply<MessageId::GangDemiseRes>(this, &GuildView::handedOver);
    onReply<MessageId::GangQuitRes>(this, &GuildView::left);
    return true;
}

void GuildView::onEnter() {
    Layer::onEnter();
    // No tab or page exists before standingArrived builds them. The handlers were registered in
    // init, so they are in place before this call.
    controler_->showInfo(false);
}

void GuildView::addTapBars() {
    constexpr engine::Vec2 at = {164, 722};
    const bool hasGuild = controler_->getMyGangRes().rescode() == guildMember;
    const std::string own = hasGuild ? "ui/allian/wodebangpai_" : "ui/allian/chuangjianbangpai_";
    if (tabs_) tabs_->removeFromParent();
    tabs_ = PageControl::create(
        {{own + "0.png", own + "1.png"}, {"ui/allian/qitabangpai_0.png", "ui/allian/qitabangpai_1.png"}}, 6);
    tabs_->setPosition(at);
    tabs_->setUIDelegate(this);
    addChild(tabs_, 1);
    // Must come after tabs_ is set, because indxClick marks the tab there. It also builds the
    // first page: a member starts at his own guild, others at the list.
    indxClick(hasGuild ? ownTab : listTab);
}

void GuildView::indxClick(int tab) {
    constexpr int overAll = 2;  // so that its questions darken the tabs and the cross
    tabs_->setIndex(tab - 1);
    if (page_) page_->removeFromParent();
    // It may point to the page just removed. If it were kept, standingArrived could call
    // refreshView on a layer that is gone.
    myGuild_ = nullptr;
    if (tab == listTab)
        page_ = GuildList::create(controler_);
    else if (controler_->getMyGangRes().rescode() == guildMember)
        page_ = myGuild_ = MyGuild::create(controler_);
    else
        page_ = CreateGuild::create();
    addChild(page_, overAll);
}

void GuildView::standingArrived(const MyGangRes& mine) {
    constexpr float x = 512, y = 384;
    // Copied before setMyGangRes replaces it, since both the comparison and tellChange need the
    // old standing.
    const MyGangRes before = controler_->getMyGangRes();
    const bool refresh = controler_->isRefreshGuild();
    controler_->setMyGangRes(mine);
    if (!isKnown(mine)) return;
    if (refresh && isSameStanding(before, mine)) {
        if (myGuild_) myGuild_->refreshView();
        return;
    }
    if (refresh) tellChange(before);
    addTapBars();
    if (refresh || mine.position() == guildLeader || !controler_->isBangQuetOpen()) return;
    effects().beginGetPrize(x, y);
    effects().addGetPrize(gameText("GUILD_OPEN_MIND"));
    effects().endGetPrize();
}

// Somebody else decided it.
void GuildView::tellChange(const MyGangRes& before) const {
    // The new standing is read from the controler and the old one is passed in, so this must run
    // after setMyGangRes. The loss of the guild is tested first, as a title makes sense only for
    // somebody who still has one.
    const MyGangRes& now = controler_->getMyGangRes();
    if (now.rescode() == noGuild) return popTip(gameText("GUILD_NO_MORE"));
    if (before.rescode() != guildMember) return popTip(gameText("GUILD_JOIN_SUCCESS"));
    popTip(fillText(gameText("GUILD_NEW_OFFICE"), {controler_->getGuildTitle().getTitle(now.position())}));
}

void GuildView::founded(const CreateGangRes& answer) {
    if (raiseResultCode(answer.rescode())) controler_->showInfo(false);
}

void GuildView::handedOver(const GangDemiseRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    popTip(gameText("GUILD_DEMISE_SUCCESS"));
    controler_->showInfo(false);
}

void GuildView::left(const GangQuitRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    popTip(gameText("GUILD_QUIT_SUCCESS"));
    controler_->showInfo(false);
}
