/*
 * Runs the page on which a raiding party is put together and sent off. The member list is fetched
 * from the servers in parts, handed to team_ once complete, and drawn row by row; a tap goes
 * through toggle, which changes team_ and then redraws count, button and rows in showTeam. The
 * target has to be set before attack sends the request. The page outlives a single raid, so
 * onEnter clears the former choice each time it is shown.
 */
#include "Classes/UI/guild_games/plunder_partners.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/text_table.h"
#include "Classes/UI/guild/guild_rules.h"
#include "Classes/model/game_global.h"
#include "Classes/model/guild_script.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using engine::Node;

namespace {

const TableColumns columns = {{100, 170}, {216, 40}, {304, 120}, {400, 60}, {478, 80}, {572, 80}};

}  // namespace

GangGrabResReq plunderRequest(const PlunderTarget& target, const std::vector<int>& partners) {
    GangGrabResReq request;
    request.set_grabgangid(target.guild);
    for (const int actor : partners) request.add_arrgangmember(actor);
    if (target.revengeLog) request.set_lrevengelogid(*target.revengeLog);
    return request;
}

bool GuildPlunderParterSelectLayer::init(const GangInfo& own) {
    constexpr engine::Vec2 nameAt = {168, 234}, countAt = {168, 136}, startAt = {168, 70};
    constexpr int limits = 3, fewest = 2, most = 4;
    own_ = own;
    // The limits are looked up by guild level and VIP level, once for the life of the page. Here
    // the entries 1 and 2 are the smallest and the largest party.
    const auto rules =
        guildRule("GuildGames_Plunder_Info", {own.ganglevel(), models().getVIP()->getVipLevel()}, limits);
    team_ = {rules[1].integer(fewest), rules[2].integer(most)};
    Node* panel =
        addPlunderTips(this, gameText("GUILD_PLUNDER_TEAM"), guildRuleTexts("GuildGames_Pluder_Tips2"));
    addText(panel, gameText("GUILD_PLUNDER_AGAINST"), nameAt + engine::Vec2{0, 32}, look::quiet);
    targetName_ = addText(panel, "", nameAt, look::heading);
    count_ = addText(panel, "", countAt, look::body);
    start_ = addButton(panel, {"ui/allian/active/guildGame/plunder/kaishiqiangduo_0.png", startAt},
                       [this] { attack(); });
    Node* table = addPlunderListPanel(this);
    list_ = addTextTable(table, table->contentSize(), "GUILD_PARTNER_COLUMNS", columns,
                         [this](Node* row, size_t i) { fill(row, i); });
    list_->onTap([this](size_t i) { toggle(i); });
    onReply<MessageId::GangResGrabQueryStateAck>(this, &GuildPlunderParterSelectLayer::membersArrived);
    onReply<MessageId::GangGrabResAck>(this, &GuildPlunderParterSelectLayer::fought);
    return true;
}

void GuildPlunderParterSelectLayer::onEnter() {
    Layer::onEnter();
    // The page is kept between raids, so ticks from the last one must go, and who has fought is
    // worked out again in case a new day has begun.
    team_.beginAnew(global().getServerTime0Tick());
    showTeam();
    // A list that is already there is used again; a refused raid is what makes fought ask for a
    // new one.
    if (members_.all().empty()) askForMembers();
}

void GuildPlunderParterSelectLayer::askForMembers() {
    // Parts of an unfinished earlier answer must not mix with those of the new one.
    members_.forgetParts();
    GangResGrabQueryStateReq request;
    request.set_gangid(own_.gangid());
    sendMessage(MessageId::GangResGrabQueryStateReq, &request);
}

// The name is shrunk after it is set, because the scale depends on the width of the new text.
void GuildPlunderParterSelectLayer::setTarget(const PlunderTarget& target) {
    constexpr float room = 300;
    target_ = target;
    targetName_->setText(target.name);
    shrinkToFit(targetName_, room);
}

void GuildPlunderParterSelectLayer::fill(Node* row, size_t index) {
    // The names are bound by position, so they must follow the order of the fields in
    // GuildPlunderMember.
    const auto& [member, hasFought, isChosen] = team_.members()[index];
    // Five texts for six columns: the last column stays free for the tick, or for the note that
    // the member has fought. A rank below 1 means none and is shown as two dashes.
    fillTextRow(
        row, index, columns,
        {member.name(), std::to_string(member.level()), GuildTitle().getTitle(member.position()),
         member.laddrank() < 1 ? "--" : std::to_string(member.laddrank()), howManyWan(member.contrib())},
        hasFought                         ? look::quiet
        : member.position() < guildDeputy ? look::body
                                          : look::heading.sized(20));
    const engine::Vec2 tickAt = {columns.back().middle, row->contentSize().height / 2};
    if (hasFought)
        shrinkToFit(addText(row, gameText("GUILD_PLUNDER_FOUGHT"), tickAt, look::quiet),
                    columns.back().width);
    else
        addPicture(row, {isChosen ? "ui/vip/gou.png" : "ui/vip/goubg.png", tickAt});
}

// A refusal has two causes. That a member has fought can be read in his row, so a tip is given
// just for a full party, for example at the fifth tick when four may go.
void GuildPlunderParterSelectLayer::toggle(size_t member) {
    if (team_.toggle(member))
        showTeam();
    else if (!team_.members()[member].hasFought)
        popTip(gameText("GUILD_PLUNDER_ENOUGH", {team_.most()}));
}

void GuildPlunderParterSelectLayer::showTeam() {
    const int raidsLeft = attribute(ACTOR_PROP_GUILD_PLUNDERS);
    const bool isReady = team_.isReady(raidsLeft);
    // With three ticked of at most four, the text ends in "(3/4)". Without raids left the count
    // gives way to a notice, and isReady is false whatever is ticked.
    count_->setText(raidsLeft < 1 ? gameText("GUILD_PLUNDER_NONE")
                                  : gameText("GUILD_PLUNDER_PARTER") + " (" + std::to_string(team_.chosen()) +
                                        '/' + std::to_string(team_.most()) + ')');
    start_->setEnabled(isReady);
    setGrey(start_->getBackgroundSprite(), !isReady);
    // Setting the rows again also makes the ticks follow the team, since fill reads them from
    // there.
    list_->setRows(team_.members().size());
}

void GuildPlunderParterSelectLayer::membersArrived(const GangResGrabQueryStateAck& part) {
    // An answer about another guild is ignored, as its members can't go along with this one.
    if (!raiseResultCode(part.rescode()) || part.gangid() != own_.gangid()) return;
    // Until take reports the list as complete, the team stays as it was. Setting the members then
    // drops the ticks made before.
    if (!members_.take(part.arrgrabstate(), part.isend())) return;
    team_.setMembers(members_.all(), global().getServerTime0Tick());
    showTeam();
}

void GuildPlunderParterSelectLayer::attack() {
    // The raids left are read again at this moment, so the check doesn't lean on how the button
    // was last drawn.
    if (target_.guild < 0 || !team_.isReady(attribute(ACTOR_PROP_GUILD_PLUNDERS))) return;
    const GangGrabResReq request = plunderRequest(target_, team_.actors());
    sendOnce(MessageId::GangGrabResReq, &request);
}

// A refusal may mean that a partner has gone with somebody else.
void GuildPlunderParterSelectLayer::fought(const GangGrabResAck& report) {
    if (!raiseResultCode(report.rescode())) askForMembers();
}
