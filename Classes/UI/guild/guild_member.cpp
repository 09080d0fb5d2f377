/*
 * Shows the members of a guild in a table and, on a tap, a menu of what may be done with one of
 * them. The menu's entries follow from the positions of the player and the member; choosing one
 * opens another screen or sends a request, and closes the menu. Replies to appointing and
 * expelling come back to the member page, not the menu, and make it ask for the whole list again.
 */
#include "Classes/UI/guild/guild_member.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

ListView* addMemberTable(engine::Node* page, const GuildMembers& members, const GuildTitle& titles) {
    // Static, because the row function below uses the columns long after this call has returned.
    // It also refers to members and titles, so the titles must outlive the table as well.
    static const TableColumns columns = {{88, 160}, {194, 44}, {270, 96}, {352, 60},
                                         {424, 70}, {496, 70}, {578, 84}};
    return addTextTable(
        page, guildPageSize, "GUILD_MEMBER_COLUMNS", columns, [&](engine::Node* row, size_t i) {
            const GangMember& member = members.all()[i];
            fillTextRow(row, i, columns,
                        {member.name(), std::to_string(member.level()), titles.getTitle(member.position()),
                         ladderPlace(member.laddrank()), howManyWan(member.todaycontrib()),
                         howManyWan(member.contrib()), getGuildTimeStr(member.lastlogintime())},
                        look::body.sized(18));
        });
}

void askForMembers(int guild) {
    GangMemberListReq request;
    request.set_gangid(guild);
    sendMessage(MessageId::GangMemberListReq, &request);
}

bool GuildMember::init(GuildControlerPtr controler) {
    constexpr int overPage = 3;
    controler_ = std::move(controler);
    // The table refers to members_ and to the titles inside the controler, which is why controler_
    // is set first and held as long as the page.
    list_ = addMemberTable(addGuildPage(this), members_, controler_->getGuildTitle());
    list_->onTap(
        [this](size_t i) { addChild(GuildMemberOp::create(*controler_, members_.all()[i]), overPage); });
    onReply<MessageId::GangMemberListRes>(this, &GuildMember::membersArrived);
    onReply<MessageId::ElevateRes>(this, &GuildMember::appointed);
    onReply<MessageId::KickMemberRes>(this, &GuildMember::expelled);
    return true;
}

void GuildMember::onEnter() {
    Layer::onEnter();
    ask();
}

void GuildMember::ask() { askForMembers(controler_->getMyGangRes().info().gangid()); }

void GuildMember::membersArrived(const GangMemberListRes& part) {
    // The row count changes only when take reports true; until then the table keeps the count it
    // had.
    if (raiseResultCode(part.rescode()) && members_.take(part)) list_->setRows(members_.all().size());
}

// A refusal may mean that somebody else was quicker: the player sees how things stand.
void GuildMember::appointed(const ElevateRes& answer) {
    raiseResultCode(answer.rescode());
    controler_->showInfo(true);
    ask();
}

void GuildMember::expelled(const KickMemberRes& answer) {
    raiseResultCode(answer.rescode());
    controler_->showInfo(true);
    ask();
}

// Two rules meet here: the titles table decides whether an order is listed, and the two positions
// whether it can be pressed. Between officers, that is deputy (6) or leader (7) on both sides,
// appointing and expelling are greyed, which also covers a leader tapping himself. A leader may
// still relieve a deputy, while one deputy sees that order for another but cannot press it. For a
// deputy, relieve takes the place of expel, so he has to lose his office first.
std::vector<MemberChoice> memberChoices(const GuildTitle& titles, int mine, int theirs) {
    const bool areOfficers = mine >= guildDeputy && theirs >= guildDeputy;
    std::vector<MemberChoice> choices = {
        {MemberOrder::look, true}, {MemberOrder::befriend, true}, {MemberOrder::write, true}};
    if (titles.canApPoint(mine)) choices.push_back({MemberOrder::appoint, !areOfficers});
    if (!titles.canMemberKick(mine)) return choices;
    if (theirs == guildDeputy)
        choices.push_back({MemberOrder::relieve, !areOfficers || mine == guildLeader});
    else
        choices.push_back({MemberOrder::expel, !areOfficers});
    return choices;
}

bool GuildMemberOp::init(const GuildControler& controler, const GangMember& member) {
    constexpr engine::Vec2 middle = {684, 330};
    constexpr float width = 300, between = 64, edge = 46, heading = 56;
    QXBlockTouchLayer::init();
    actor_ = member.actorid();
    name_ = member.name();
    const auto choices =
        memberChoices(controler.getGuildTitle(), controler.getMyGangRes().position(), member.position());
    // Three choices give 56 + 3 * 64 + 23 = 271, with buttons at 183, 119 and 55. More choices add
    // height at the top, and the last button stays at 55.
    const float height = heading + between * static_cast<float>(choices.size()) + edge / 2;
    panel_ = addPanel(this, middle, {width, height});
    shrinkToFit(addText(panel_, name_, {width / 2, height - edge / 2 - 10}, look::heading), width - edge);
    float y = height - heading - between / 2;
    for (const MemberChoice& choice : choices) {
        QXButton* button = addButton(panel_, {"ui/allian/member/caozuoan.png", {width / 2, y}},
                                     [this, order = choice.order] { perform(order); });
        // The number of the order is part of the text's key: look reads GUILD_MEMBER_OP1, relieve
        // GUILD_MEMBER_OP6. Reordering the enum would mix up the labels.
        addText(button, gameText("GUILD_MEMBER_OP" + std::to_string(static_cast<int>(choice.order))),
                engine::Rect({}, button->contentSize()).centre(),
                choice.enabled ? look::body.sized(22) : look::quiet.sized(22));
        button->setEnabled(choice.enabled);
        if (!choice.enabled) setGrey(button->getBackgroundSprite());
        y -= between;
    }
    return true;
}

void GuildMemberOp::touchEnded(engine::Touch* touch) {
    if (!isTouchInNodeArea(touch, panel_)) removeFromParent();
}

void GuildMemberOp::perform(MemberOrder order) {
    // Keeps the menu alive to the end of the method, even if an order takes it off its parent
    // before removeFromParent is reached.
    const engine::Ref<GuildMemberOp> self(this);
    const auto change = [this](int position) {
        ElevateReq request;
        request.set_actorid(actor_);
        request.set_position(position);
        sendOnce(MessageId::ElevateReq, &request);
    };
    // Sent as the position, this takes the office away; appointing sends the deputy's position
    // through the same request.
    constexpr int none = -1;
    switch (order) {
        case MemberOrder::look:
            openOrTell(screens::player, {actor_});
            break;
        case MemberOrder::befriend:
            openOrTell(screens::befriend, {actor_});
            break;
        case MemberOrder::write:
            openOrTell(screens::writeMail, {name_});
            break;
        case MemberOrder::appoint:
            change(guildDeputy);
            break;
        case MemberOrder::relieve:
            change(none);
            break;
        case MemberOrder::expel:
            askToExpel();
            break;
    }
    removeFromParent();
}

void GuildMemberOp::askToExpel() {
    const std::string question = fillText(gameText("GUILD_KICK_MEMBER_TIP"),
                                          {literalText(name_, 24, look::golden) + markedUp("", 24)});
    // The menu is removed as soon as this returns, so the dialog hangs on the menu's parent and
    // the answer works with a copy of the actor's id instead of the menu.
    QXYesNoDialog::ask(parent(), question, [actor = actor_](bool yes) {
        if (!yes) return;
        KickMemberReq request;
        request.set_actorid(actor);
        sendMessage(MessageId::KickMemberReq, &request);
    });
}
