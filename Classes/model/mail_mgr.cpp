/*
 * Keeps the player's mails by id: the server's answers fill, change and erase them, and the
 * getters read them. Lookups of a mail go through mail(), which hands out one shared placeholder
 * for an unknown id, so its callers need no null check. After recount() the next good answer
 * replaces the whole set; others are merged into it.
 */
#include "Classes/model/mail_mgr.h"

#include <algorithm>
#include <ctime>

#include "Classes/proto/mail.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/scheduler.h"

namespace {

// Without a model id the pair stays a default one; a missing count means one, so model id 7 alone
// gives {7, 1}.
PairObject readItem(const MailItem& item) {
    if (!item.has_itemmodelid()) return {};
    return {item.itemmodelid(), item.has_itemcount() ? item.itemcount() : 1};
}

// MAIL_UNKNOWN keeps hasGoodsWaiting() false for an unknown id.
Mail noMail() {
    Mail mail;
    mail.set_type(1);
    mail.set_state(MAIL_UNKNOWN);
    mail.set_sender("Unknown");
    return mail;
}

}  // namespace

MailMgr::MailMgr() = default;
// Defined here because the map's unique_ptr needs the whole Mail class to delete one, and the
// header only declares it.
MailMgr::~MailMgr() = default;

void MailMgr::clear() {
    engine::scheduler().unscheduleAll(this);
    setNewMailCnt(0);
    mails_.clear();
}

const Mail& MailMgr::mail(int id) const {
    static const Mail none = noMail();
    const auto found = mails_.find(id);
    return found == mails_.end() ? none : *found->second;
}

int MailMgr::getNewMailCount() const {
    return static_cast<int>(std::count_if(mails_.begin(), mails_.end(),
                                          [](const auto& each) { return each.second->state() == MAIL_NEW; }));
}

std::vector<int> MailMgr::getMailIds() const {
    std::vector<int> ids;
    for (const auto& [id, mail] : mails_) ids.push_back(id);
    // Ids arrive in rising order and the sort is stable, so mails of one tick keep that order: 3,
    // 5, 9 with ticks 10, 20, 10 give 5, 3, 9.
    std::stable_sort(ids.begin(), ids.end(),
                     [this](int a, int b) { return mail(a).tick() > mail(b).tick(); });
    return ids;
}

std::vector<int> MailMgr::getMailIdsByType(int type) const {
    std::vector<int> ids = getMailIds();
    ids.erase(std::remove_if(ids.begin(), ids.end(), [=](int id) { return getType(id) != type; }), ids.end());
    return ids;
}

MailState MailMgr::getMailState(int id) const {
    const int state = mail(id).state();
    return state >= MAIL_NEW && state <= MAIL_TAKEN ? static_cast<MailState>(state) : MAIL_UNKNOWN;
}

int MailMgr::getType(int id) const { return mail(id).type(); }
std::string MailMgr::getMailTitle(int id) const { return mail(id).title(); }
std::string MailMgr::getMailContent(int id) const { return mail(id).content(); }
std::string MailMgr::getSenderName(int id) const { return mail(id).sender(); }

std::string MailMgr::getMailTimestamp(int id) const {
    if (!mails_.count(id)) return "01/01 00:00";
    // The offset is already added here, so gmtime_r() breaks the sum down; localtime_r() would
    // shift it a second time.
    const std::time_t sent = mail(id).tick(), local = sent + engine::clock().utcOffset(sent);
    std::tm date{};
    gmtime_r(&local, &date);
    char text[sizeof "01/01 00:00"];
    std::strftime(text, sizeof text, "%m/%d %H:%M", &date);
    return text;
}

int MailMgr::getCash(int id) const { return mail(id).cash(); }
int MailMgr::getRMB(int id) const { return mail(id).rmb(); }
int MailMgr::getWuJiangPnt(int id) const { return mail(id).cardpoint(); }
PairObject MailMgr::getMaitItemId(int id) const { return readItem(mail(id).items()); }

std::vector<PairObject> MailMgr::getMailOtherItems(int id) const {
    std::vector<PairObject> items;
    for (const MailItem& item : mail(id).otheritems()) items.push_back(readItem(item));
    // One unset item discards the whole list; an empty list passes and is returned without a log
    // line.
    if (std::all_of(items.begin(), items.end(), [](const PairObject& item) { return item.isSet(); }))
        return items;
    engine::log("invalid item id!!!!!!!!!!!!!!!!!!!!!!!");
    return {};
}

bool MailMgr::hasGoods(int id) const {
    const Mail& mail = this->mail(id);
    return readItem(mail.items()).isSet() || mail.otheritems_size() > 0 || mail.cash() > 0 ||
           mail.rmb() > 0 || mail.cardpoint() > 0;
}

void MailMgr::onGetMailRes(const GetMailRes& answer) {
    if (!succeeded(answer)) return;
    // Taking the flag down here lets only the first good answer after recount() empty the map; a
    // refused one has returned above and leaves the flag and the mails as they were.
    if (std::exchange(isOutdated_, false)) mails_.clear();
    for (const Mail& mail : answer.mail()) mails_[mail.id()] = std::make_unique<Mail>(mail);
}

void MailMgr::onUpdateMailStateRes(const UpdateMailStateRes& answer) {
    if (!succeeded(answer)) return setUpdateStateFlag(false);
    const auto found = mails_.find(answer.id());
    if (found != mails_.end()) found->second->set_state(answer.state());
}

void MailMgr::onDeleteMailRes(const DeleteMailRes& answer) {
    if (!succeeded(answer)) return setUpdateStateFlag(false);
    mails_.erase(answer.mailid());
}
