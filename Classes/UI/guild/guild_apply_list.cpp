// Those who ask to join.

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/guild/op_guild.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

const TableColumns applicantColumns = {{110, 200}, {250, 60}, {330, 80}};

}  // namespace

// The table and the hidden "nobody" text exist before the reply handlers are registered, because
// both handlers end in showApplicants(), which uses them. The list itself is asked for in
// onEnter().
bool GuildApplyList::init(GuildControlerPtr controler) {
    controler_ = std::move(controler);
    engine::Node* page = addGuildPage(this);
    list_ = addTextTable(page, guildPageSize, "GUILD_APPLY_COLUMNS", applicantColumns,
                         [this](engine::Node* row, size_t i) { fill(row, i); });
    nobody_ = addText(page, gameText("GUILD_APPLY_NONE"), {guildPageSize.width / 2, guildPageSize.height / 2},
                      look::quiet);
    nobody_->setVisible(false);
    onReply<MessageId::ApplyListRes>(this, &GuildApplyList::arrived);
    onReply<MessageId::ApplyRes>(this, &GuildApplyList::decided);
    return true;
}

void GuildApplyList::onEnter() {
    Layer::onEnter();
    sendMessage(MessageId::AskGangApplicants);
}

void GuildApplyList::fill(engine::Node* row, size_t index) {
    constexpr float refuseAt = 444, acceptAt = 560;
    // The index is valid only while the table's row count matches applicants_, so a change to that
    // vector has to be followed by showApplicants().
    const Applicant& applicant = applicants_[index];
    fillTextRow(row, index, applicantColumns,
                {applicant.name(), std::to_string(applicant.level()), ladderPlace(applicant.laddrank())});
    const float y = row->contentSize().height / 2;
    // Captures the actor's id by value, not the row index or the applicant: applicants_ may have
    // been replaced or shortened by the time a button is tapped.
    const auto decide = [this, actor = applicant.actorid()](bool accept) {
        return [this, actor, accept] { this->decide(actor, accept); };
    };
    addButton(row, {"ui/allian/op/jujue.png", {refuseAt, y}}, decide(false));
    addButton(row, {"ui/allian/op/pizhun.png", {acceptAt, y}}, decide(true));
}

void GuildApplyList::decide(int actor, bool accept) {
    ApplyReq request;
    request.set_actorid(actor);
    request.set_apply(accept);
    // decided() finds the applicant through pending_, so it changes only if the request really
    // went out. A tap that sends nothing must not redirect the answer still awaited.
    if (sendOnce(MessageId::ApplyReq, &request)) pending_ = actor;
}

void GuildApplyList::showApplicants() {
    list_->setRows(applicants_.size());
    nobody_->setVisible(applicants_.empty());
}

void GuildApplyList::arrived(const ApplyListRes& list) {
    if (!raiseResultCode(list.rescode())) return;
    applicants_.assign(list.applicants().begin(), list.applicants().end());
    showApplicants();
}

// Whoever could not be let in is gone, too: he has found another guild meanwhile.
void GuildApplyList::decided(const ApplyRes& answer) {
    raiseResultCode(answer.rescode());
    const auto decided = std::find_if(applicants_.begin(), applicants_.end(),
                                      [&](const Applicant& one) { return one.actorid() == pending_; });
    // The applicant may be missing if a new list arrived between request and answer, and erasing
    // end() would be undefined.
    if (decided != applicants_.end()) applicants_.erase(decided);
    showApplicants();
    controler_->showInfo(true);
}
