/*
 * Lists the gifts to the guild, each as a coloured sentence with its age beside it. Entering the
 * page asks for the list, which arrives in parts; the table gets its rows once the collector
 * reports that it has taken them in.
 */
#include "Classes/UI/guild/guild_log.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_rules.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/guild/guild_table.h"
#include "Classes/config/json_config.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

const TableColumns logColumns = {{260, 500}, {566, 100}};

// The name goes in as literal text on one line, so that a player's name cannot act as markup. The
// empty markedUp pieces set size and colour for the plain text after them.
std::string sentence(const Contrblog& entry) {
    constexpr int size = 17;
    const Json::Value& gifts = JsonConfig::instance()->readJsonConfig("guild_exp_get", true);
    return literalText(inOneLine(entry.actorname()), size, look::golden) + markedUp("", size, look::cream) +
           gameText("GUILD_DONATE") + howManyWan(entry.count()) + " " +
           cellText(tableRow(gifts, entry.type()), "name") + gameText("GUILD_GET") +
           markedUp("", size, look::green) + howManyWan(entry.value()) + markedUp("", size, look::cream) +
           gameText("GUILD_BANGGONG");
}

}  // namespace

bool GuildLog::init() {
    list_ = addTextTable(addGuildPage(this), guildPageSize, "GUILD_LOG_COLUMNS", logColumns,
                         [this](engine::Node* row, size_t i) { fill(row, i); });
    onReply<MessageId::GangContrbListRes>(this, &GuildLog::arrived);
    return true;
}

void GuildLog::onEnter() {
    Layer::onEnter();
    entries_.forgetParts();
    sendMessage(MessageId::AskGangContributions);
}

void GuildLog::fill(engine::Node* row, size_t index) {
    constexpr float left = 14, room = 504;
    // Counted from the back: of 5 entries, row 0 shows entry 4 and row 4 shows entry 0.
    const Contrblog& entry = entries_.all()[entries_.all().size() - 1 - index];
    fillTextRow(row, index, logColumns, {"", getGuildTimeStr(entry.timetick())}, look::quiet);
    QXMarkupTextBox* text = addMarkup(row, sentence(entry), {}, room);
    // Centres the text, which runs down from its position: 20 high in a row of 60 it starts at 40,
    // leaving 20 above and below.
    text->setPosition({left, (row->contentSize().height + text->getAllTextHeight()) / 2});
}

void GuildLog::arrived(const GangContrbListRes& part) {
    if (raiseResultCode(part.rescode()) && entries_.take(part.list(), part.isend()))
        list_->setRows(entries_.all().size());
}
