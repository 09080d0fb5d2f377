/*
 * Draws a guild's banner, name, leader, figures and notice into a node that the caller supplies.
 * The figures are gathered in a vector first and then placed one below the other, so the optional
 * last line needs no position of its own. The notice goes into a scrolling list with a single row
 * as high as the whole text. No state is kept between calls: what the node held before is removed,
 * and the content is built again.
 */
#include "Classes/UI/guild/guild_summary.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/util/text.h"

using engine::Node;

namespace {

// At the highest level there is nothing left to reach.
std::string experience(const GangInfo& guild, const GuildPermission& levels) {
    const std::string have = howManyWan(guild.contribution());
    // With getSize() at 10, a guild of level 10 shows its own experience on both sides of the
    // slash, and getLevelupexp is not called.
    const bool isHighest = guild.ganglevel() >= levels.getSize();
    return gameText("GUILD_EXP") + have + "/" +
           (isHighest ? have : howManyWan(levels.getLevelupexp(guild.ganglevel())));
}

// Long ones are scrolled.
void addNotice(Node* panel, const std::string& notice) {
    constexpr engine::Vec2 at = {32, 132};
    constexpr engine::Size window = {272, 148};
    const std::string text = literalText(notice, 20, look::ink);
    // The row gets its height from the same text and width that fill it below. If the two
    // differed, the notice would be cut off or end in a gap.
    const float height = QXMarkupTextBox::create(window.width, text)->getAllTextHeight();
    ListView* list = ListView::create(window, 1, height, [=](Node* row, size_t) {
        addMarkup(row, text, {0, height}, window.width);
    });
    list->setPosition(at);
    panel->addChild(list);
}

}  // namespace

void showGuildSummary(Node* panel, const MyGangRes& mine, const GuildPermission& levels) {
    constexpr engine::Vec2 bannerAt = {58, 596}, nameAt = {108, 612}, leaderAt = {108, 580},
                           noticeAt = {168, 214};
    constexpr float left = 24, top = 526, between = 33, room = 296, nameRoom = 212;
    const GangInfo& guild = mine.info();
    // Buttons that the caller put into this node would go too, so they must be added after this
    // call or live in another node.
    panel->removeAllChildren();
    addPicture(panel, {"ui/allian/banner.png", bannerAt})->setScale(0.8f);
    shrinkToFit(addLeftText(panel, guild.gangname(), nameAt, look::title.sized(26)), nameRoom);
    shrinkToFit(addLeftText(panel, gameText("GUILD_MASTER") + guild.leadername(), leaderAt, look::quiet),
                nameRoom);

    // rank() counts from zero, so a rank of 0 is shown as 1.
    std::vector<std::string> lines = {
        gameText("GUILD_LEVEL") + std::to_string(guild.ganglevel()),
        gameText("GUILD_TOP") + std::to_string(guild.rank() + 1),
        gameText("GUILD_NUMS") + std::to_string(guild.membercount()) + "/" +
            std::to_string(levels.getMember(guild.ganglevel())),
        experience(guild, levels),
        fillText(gameText("GUILD_BZGX"), {howManyWan(guild.weekcontrib())}),
    };
    if (mine.rescode() == guildMember)
        lines.push_back(gameText("GUILD_WDGX") + std::to_string(mine.mycontrib()) +
                        gameText("GUILD_BANGGONG"));
    for (size_t i = 0; i < lines.size(); ++i)
        shrinkToFit(addLeftText(panel, lines[i], {left, top - between * static_cast<float>(i)}, look::body),
                    room);

    addPanel(panel, noticeAt, {304, 168}, PanelKind::parchment);
    addNotice(panel, guild.notice().empty() ? gameText("GUILD_NO_NOTICE") : guild.notice());
}

// guildPageAt is a corner while the panel is placed by its centre, hence half the size is added:
// {360, 24} becomes {684, 324}.
Node* addGuildPage(Node* parent) {
    Node* page = addPanel(
        parent, guildPageAt + engine::Vec2{guildPageSize.width, guildPageSize.height} * 0.5f, guildPageSize);
    return page;
}
