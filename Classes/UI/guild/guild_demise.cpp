// Whom the leader may hand his guild to.

#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/guild/guild_member.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/guild/op_guild.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

const TableColumns heirColumns = {{110, 200}, {250, 60}, {330, 80}, {430, 100}};

}  // namespace

bool GuildDemise::init(GuildControlerPtr controler) {
    controler_ = std::move(controler);
    list_ = addTextTable(addGuildPage(this), guildPageSize, "GUILD_HEIR_COLUMNS", heirColumns,
                         [this](engine::Node* row, size_t i) { fill(row, i); });
    onReply<MessageId::GangMemberListRes>(this, &GuildDemise::arrived);
    return true;
}

void GuildDemise::onEnter() {
    Layer::onEnter();
    // Asks on each entry, with the guild id from the controler, which therefore has to hold the
    // player's guild already.
    askForMembers(controler_->getMyGangRes().info().gangid());
}

void GuildDemise::fill(engine::Node* row, size_t index) {
    constexpr float buttonAt = 552;
    const GangMember& member = members_.all()[index];
    fillTextRow(row, index, heirColumns,
                {member.name(), std::to_string(member.level()), ladderPlace(member.laddrank()),
                 controler_->getGuildTitle().getTitle(member.position())});
    // The leader is listed like the others but gets no button, since he cannot hand the guild to
    // himself.
    if (member.position() == guildLeader) return;
    // The member is copied into the callback, because the reference points into members_, which
    // later replies may change.
    addButton(row, {"ui/allian/op/chanrang.png", {buttonAt, row->contentSize().height / 2}},
              [this, member] { ask(member); });
}

void GuildDemise::ask(const GangMember& heir) {
    const std::string name = literalText(heir.name(), 24, look::golden) + markedUp("", 24);
    // Needs only the actor's id, so the answer to the dialog depends neither on the row nor on the
    // member list. Anything but yes sends nothing.
    const auto handOver = [actor = heir.actorid()](bool yes) {
        if (!yes) return;
        GangDemise request;
        request.set_actorid(actor);
        sendMessage(MessageId::GangDemise, &request);
    };
    QXYesNoDialog::ask(this, fillText(gameText("GUILD_DEMISE_PEOPLE"), {name}), handOver);
}

void GuildDemise::arrived(const GangMemberListRes& part) {
    // The order matters: a reply with an error is never taken into members_. The rows are renewed
    // only when take() returns true, and their number comes from the same collection that fill()
    // reads.
    if (raiseResultCode(part.rescode()) && members_.take(part)) list_->setRows(members_.all().size());
}
