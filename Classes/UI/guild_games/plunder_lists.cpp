/*
 * Two tabs for choosing a guild to raid: one lists targets sent by the servers, the other the
 * guilds that raided this one. On entering, each asks the servers only while its list is empty;
 * the reply fills targets_ or raids_, and setRows tells the ListView how many rows there are for
 * fill to build. A row's button hands the guild's id and name to choose_, and the revenge tab adds
 * the id of the log entry. The prize and loss texts come from the guild rules.
 */
#include "Classes/UI/guild_games/plunder_lists.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_rules.h"
#include "Classes/model/guild_script.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"

using engine::Node;

namespace {

constexpr float rowHeight = 104, gap = 6, edge = 20;

// The lines are the rules' own, and may be marked up.
void addLines(Node* row, const std::string& name, const std::vector<std::string>& lines) {
    // top is 104 - 24 = 80, so the first line stands at 80 - 24 + 8 = 64 and the second at 40.
    constexpr float room = 420, between = 24, top = rowHeight - 24, halfLine = 8;
    shrinkToFit(addLeftText(row, name, {edge, top}, look::heading.sized(22)), room);
    float y = top - between + halfLine;
    for (const std::string& line : lines) {
        addMarkup(row, markedUp(line, 17, look::cream), {edge, y}, room);
        y -= between;
    }
}

Node* addRowPanel(Node* row) {
    // The panel is 104 - 6 = 98 high and centred in its row, so neighbouring panels stay 6 apart.
    const engine::Size size = {row->contentSize().width, rowHeight - gap};
    Node* panel = addPanel(row, {size.width / 2, rowHeight / 2}, size);
    panel->setZ(-1);
    return panel;
}

}  // namespace

bool GuildSubTabPlunderLayer::init(const GangInfo& own, ChoosePlunder choose) {
    own_ = own;
    choose_ = std::move(choose);
    addPlunderTips(this, gameText("GUILD_PLUNDER_TIPS"), guildRuleTexts("GuildGames_Pluder_Tips1"));
    Node* panel = addPlunderListPanel(this);
    list_ = ListView::create(plunderListSize, 0, rowHeight,
                             [this](Node* row, size_t i) { fill(row, targets_[i]); });
    list_->setPosition({14, 14});
    panel->addChild(list_);
    nobody_ = addText(panel, gameText("GUILD_PLUNDER_NOBODY"),
                      engine::Rect({}, panel->contentSize()).centre(), look::quiet);
    nobody_->setVisible(false);
    onReply<MessageId::GangGrabTargets>(this, &GuildSubTabPlunderLayer::targetsArrived);
    return true;
}

void GuildSubTabPlunderLayer::onEnter() {
    Layer::onEnter();
    if (!targets_.empty()) return;
    GangGrabRandomListReq request;
    request.set_ntype(0);
    sendMessage(MessageId::GangGrabRandomListReq, &request);
}

void GuildSubTabPlunderLayer::fill(Node* row, const GangInfo& target) {
    const auto prizes = guildRule("GuildGames_Plunder_Prize", {own_.ganglevel(), target.ganglevel()}, 3);
    // A value that came with the own guild's data takes precedence over the one the rules work
    // out; the second prize is taken from the rules in either case.
    const int exp = own_.has_grabgetexp() ? own_.grabgetexp() : prizes[0].integer();
    addRowPanel(row);
    const auto texts =
        guildRule("GuildGames_Plunder_PrizeInfo", {target.ganglevel(), exp, prizes[1].integer()}, 2);
    addLines(row, target.gangname(), {texts[0].text(), texts[1].text()});
    addText(row, gameText("GUILD_LEVEL") + std::to_string(target.ganglevel()), {400, rowHeight - 24},
            look::quiet);
    // target is captured by value, since a later reply clears targets_ and a reference into it
    // would dangle.
    addButton(row, {"ui/allian/active/guildGame/plunder/qiangduo.png", {534, rowHeight / 2}}, [this, target] {
        choose_({target.gangid(), target.gangname(), std::nullopt});
    });
}

void GuildSubTabPlunderLayer::targetsArrived(const GangListRes& targets) {
    // A refused reply leaves the present list as it was.
    if (!raiseResultCode(targets.rescode())) return;
    targets_.clear();
    for (const GangInfo& target : targets.gangs())
        if (target.gangid() != own_.gangid()) targets_.push_back(target);
    // Higher levels come first, and equal ones keep the order in which they arrived: levels 3, 5,
    // 3 become 5 and then the two 3s as sent.
    std::stable_sort(targets_.begin(), targets_.end(), [](const GangInfo& one, const GangInfo& other) {
        return one.ganglevel() > other.ganglevel();
    });
    nobody_->setVisible(targets_.empty());
    // Has to follow the filling and sorting, because fill reads targets_ by row index.
    list_->setRows(targets_.size());
}

bool GuildSubTabRevengeLayer::init(const GangInfo& own, ChoosePlunder choose) {
    constexpr engine::Vec2 middle = {512, 342};
    constexpr engine::Size size = {988, 644};
    own_ = own;
    choose_ = std::move(choose);
    Node* panel = addPanel(this, middle, size);
    list_ = ListView::create({size.width - 28, size.height - 28}, 0, rowHeight,
                             [this](Node* row, size_t i) { fill(row, raids_.all()[i]); });
    list_->setPosition({14, 14});
    panel->addChild(list_);
    nobody_ = addText(panel, gameText("GUILD_PLUNDER_PEACE"), engine::Rect({}, size).centre(), look::quiet);
    nobody_->setVisible(false);
    onReply<MessageId::GangRevengeLogAck>(this, &GuildSubTabRevengeLayer::raidsArrived);
    return true;
}

void GuildSubTabRevengeLayer::onEnter() {
    Layer::onEnter();
    if (!raids_.all().empty()) return;
    // Drops parts left over from an answer that never became complete, so that they do not mix
    // with those of the new request.
    raids_.forgetParts();
    GangRevengeLogReq request;
    request.set_gangid(own_.gangid());
    sendMessage(MessageId::GangRevengeLogReq, &request);
}

void GuildSubTabRevengeLayer::fill(Node* row, const GangRevengeLog& raid) {
    constexpr engine::Vec2 timeAt = {640, rowHeight / 2}, buttonAt = {860, rowHeight / 2};
    addRowPanel(row);
    // The second argument tells the rules whether any experience was lost: a loss of 30 passes 1
    // and 30, a loss of 0 passes 0 and 0.
    const auto texts =
        guildRule("GuildGames_Plunder_RevengeLogInfo",
                  {raid.grabganglevel(), raid.lostexp() > 0 ? 1 : 0, raid.lostexp(), raid.getexp()}, 3);
    addLines(row, raid.grabgangname(), {texts[0].text(), texts[1].text() + ' ' + texts[2].text()});
    addText(row, getGuildTimeStr(raid.logtime()), timeAt, look::quiet);
    addButton(row, {"ui/allian/active/guildGame/plunder/fuchouanniu.png", buttonAt}, [this, raid] {
        choose_({raid.grabgangid(), raid.grabgangname(), raid.lrevengelogid()});
    });
}

void GuildSubTabRevengeLayer::raidsArrived(const GangRevengeLogAck& part) {
    // The log may come in several parts; the rows and the notice are left alone until take returns
    // true.
    if (!raiseResultCode(part.rescode()) || !raids_.take(part.arrlog(), part.isend())) return;
    nobody_->setVisible(raids_.all().empty());
    list_->setRows(raids_.all().size());
}
