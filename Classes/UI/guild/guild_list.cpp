/*
 * Collects the guilds page by page and shows them in a table sorted by rank. Entering the layer,
 * scrolling past the end or filling a row near the end asks for the next page, unless a request is
 * under way or the last page is known. Each page that arrives is merged into the shared list by
 * guild id, sorted in and handed to the table as a new row count.
 */
#include "Classes/UI/guild/guild_list.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_table.h"
#include "Classes/UI/guild/join_guild.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

constexpr size_t pageSize = 10;
const TableColumns columns = {{50, 70}, {210, 220}, {440, 200}, {600, 90}, {730, 120}};
constexpr float lookAt = 890;

}  // namespace

bool compareGangs(const GangInfo& one, const GangInfo& other) { return one.rank() < other.rank(); }

bool GuildList::init(GuildControlerPtr controler) {
    constexpr engine::Vec2 middle = {512, 352};
    constexpr engine::Size size = {992, 656};
    controler_ = std::move(controler);
    list_ = addTextTable(addPanel(this, middle, size), size, "GUILD_LIST_COLUMNS", columns,
                         [this](engine::Node* row, size_t i) { fill(row, i); });
    list_->onPastEnd([this] { askForMore(); });
    onReply<MessageId::GangListRes>(this, &GuildList::arrived);
    // Without this a request that gets no answer would leave waits_ set, and askForMore would do
    // nothing more.
    onUnanswered(this, {MessageId::GangListRes}, &GuildList::stopWaiting);
    return true;
}

void GuildList::onEnter() {
    Layer::onEnter();
    waits_ = false;
    askForMore();
}

void GuildList::fill(engine::Node* row, size_t index) {
    constexpr size_t nearEnd = 4;
    constexpr int podium = 3;
    const GangInfo& guild = guilds_[index];
    fillTextRow(row, index, columns,
                {std::to_string(guild.rank() + 1), guild.gangname(), guild.leadername(),
                 std::to_string(guild.ganglevel()),
                 std::to_string(guild.membercount()) + "/" +
                     std::to_string(controler_->getGuildPermission().getMember(guild.ganglevel()))},
                guild.rank() < podium ? look::heading.sized(20) : look::body);
    // The button keeps its own copy of the guild, because a later page can move or replace the
    // entries of guilds_.
    addButton(row, {"ui/allian/create/dianjichakan.png", {lookAt, row->contentSize().height / 2}},
              [this, guild] {
                  constexpr int overTabs = 2;
                  if (open_) return;  // by another finger: both would hear of the same members
                  JoinGuild* page = JoinGuild::create(controler_, guild);
                  parent()->addChild(page, overTabs);
                  open_ = page;
              });
    // With 10 guilds known, filling the row of index 6 asks for more, as 10 - 6 = 4.
    if (guilds_.size() - index <= nearEnd) askForMore();
}

void GuildList::askForMore() {
    if (waits_ || complete_) return;
    waits_ = true;
    controler_->showGuildList(nextPage_);
}

void GuildList::arrived(const GangListRes& page) {
    constexpr int pastEnd = 803;
    const bool isNew = std::exchange(waits_, false);  // after a lost connection known pages come again
    if (page.rescode() == pastEnd) complete_ = true;
    if (!succeeded(page)) return;
    if (isNew) ++nextPage_;
    // A short page is the last: 23 guilds come as 10, 10 and 3. With exactly 20 the second page is
    // full, so a third request finds the end.
    complete_ |= static_cast<size_t>(page.gangs_size()) < pageSize;
    for (const GangInfo& guild : page.gangs()) {
        const auto known = std::find_if(guilds_.begin(), guilds_.end(), [&](const GangInfo& other) {
            return other.gangid() == guild.gangid();
        });
        known == guilds_.end() ? guilds_.push_back(guild) : void(*known = guild);
    }
    // Sorted anew each time, since a repeated guild may have come with another rank.
    std::stable_sort(guilds_.begin(), guilds_.end(), compareGangs);
    list_->setRows(guilds_.size());
}
