/*
 * Covers the screen with one guild, its summary and its members, and lets a player without a guild
 * ask to join. The members are asked for on entering, and their table is filled once the last part
 * has come. The page closes by its button, when the player's standing names this guild, or when a
 * reply says that the guild is gone.
 */
#include "Classes/UI/guild/join_guild.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_member.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"

bool JoinGuild::init(GuildControlerPtr controler, const GangInfo& guild) {
    constexpr float buttonY = 60, left = 92, right = 244, middle = 168;
    QXBlockTouchLayer::init();
    controler_ = std::move(controler);
    guild_ = guild.gangid();
    addPicture(this, {"ui/allian/bangpai_bg_3.jpg", {512, 384}});
    addTitle(this, gameText("GUILD_TITLE"), {520, 722});
    engine::Node* panel = addPanel(this, guildSummaryAt, guildSummarySize);
    // showGuildSummary wants a whole standing, so the guild is wrapped in one whose code stays
    // unset.
    MyGangRes shown;
    *shown.mutable_info() = guild;
    showGuildSummary(panel, shown, controler_->getGuildPermission());
    const bool isMine = controler_->getMyGangRes().info().gangid() == guild_;
    addButton(panel, {"ui/allian/join/fhlb.png", {isMine ? middle : left, buttonY}},
              [this] { removeFromParent(); });
    // In the player's own guild the ids match from the start, so with this handler the next
    // standing to arrive would close the page at once.
    if (!isMine) {
        addButton(panel, {"ui/allian/join/sqjr.png", {right, buttonY}}, [this] { join(); });
        onReply<MessageId::MyGangRes>(this, &JoinGuild::standingArrived);
    }
    list_ = addMemberTable(addGuildPage(this), members_, controler_->getGuildTitle());
    onReply<MessageId::GangMemberListRes>(this, &JoinGuild::membersArrived);
    onReply<MessageId::JoinGangRes>(this, &JoinGuild::answered);
    return true;
}

void JoinGuild::onEnter() {
    QXBlockTouchLayer::onEnter();
    askForMembers(guild_);
}

void JoinGuild::join() {
    // Members of other guilds see the button as well; they get a tip, and no request is sent.
    if (controler_->getMyGangRes().rescode() != noGuild) return popTip(gameText("GUILD_HAD_IN"));
    JoinGangByID request;
    request.set_gangid(guild_);
    sendMessage(MessageId::JoinGangByID, &request);
}

void JoinGuild::membersArrived(const GangMemberListRes& part) {
    if (!raiseResultCode(part.rescode())) return refused(part.rescode());
    if (members_.take(part)) list_->setRows(members_.all().size());
}

// Where the guild is no more, the list is asked for anew.
void JoinGuild::refused(int code) {
    constexpr int gone = 804;
    if (code != gone) return;
    controler_->showInfo(false);
    removeFromParent();
}

void JoinGuild::answered(const JoinGangRes& answer) {
    constexpr int waits = 810;
    // Tested first, because waiting for consent is neither a refusal nor a membership yet, and
    // neither path below fits it.
    if (answer.rescode() == waits) return popTip(gameText("GUILD_JOIN_WAIT_AG"));
    if (!raiseResultCode(answer.rescode())) return refused(answer.rescode());
    popTip(gameText("GUILD_JOIN_SUCCESS"));
    // The page stays open here. It is standingArrived that closes it, once a standing with this
    // guild's id comes in.
    controler_->showInfo(false);
}

// He belongs to it now, at once or because somebody has just let him in.
void JoinGuild::standingArrived(const MyGangRes& mine) {
    if (mine.info().gangid() == guild_) removeFromParent();
}
