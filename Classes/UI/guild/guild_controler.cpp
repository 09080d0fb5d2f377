/*
 * Keeps the player's guild for the guild pages and sends the requests that renew it. showInfo()
 * asks, setMyGangRes() stores the answer, and small changes are written straight into the stored
 * copy.
 */
#include "Classes/UI/guild/guild_controler.h"

#include "Classes/UI/guild_games/banquet.h"
#include "Classes/model/game_global.h"
#include "Classes/net/send.h"

void GuildControler::showInfo(bool refresh) {
    // Whoever asks to refresh meanwhile changes nothing in that.
    buildsAnew_ = buildsAnew_ || !refresh;
    sendMessage(MessageId::AskMyGang);
}

void GuildControler::setMyGangRes(const MyGangRes& mine) {
    mine_ = mine;
    // From here on isRefreshGuild() is true again, so whoever needs to know whether to rebuild
    // must ask before storing the answer.
    buildsAnew_ = false;
}

void GuildControler::setSettings(const std::string& notice, bool canJoin) {
    mine_.mutable_info()->set_notice(notice);
    mine_.mutable_info()->set_canjoin(canJoin);
}

void GuildControler::showGuildList(int page) {
    constexpr int pageSize = 10;
    GangListReq request;
    request.set_page(page);
    request.set_pagesize(pageSize);
    sendMessage(MessageId::GangListReq, &request);
}

bool GuildControler::isBangQuetOpen() const {
    return banquetTimeLeft(mine_.info(), global().getServerTime()).has_value();
}
