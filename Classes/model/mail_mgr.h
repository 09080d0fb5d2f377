#pragma once
// The mailbox: the mails that the server has sent so far, and what the player does with them. A mail that is
// not there (any more) reads as an empty one.

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Classes/model/prize_objects.h"
#include "Classes/util/property.h"
#include "engine/base/object.h"

class DeleteMailRes;
class GetMailRes;
class Mail;
class UpdateMailStateRes;

enum MailState : int { MAIL_UNKNOWN = -1, MAIL_NEW, MAIL_READ, MAIL_TAKEN };

class MailMgr : public engine::Object {
  public:
    MailMgr();
    ~MailMgr() override;
    void clear();
    // The next answer names all there are.
    void recount() { isOutdated_ = true; }

    PROPERTY(bool, UpdateStateFlag, false)  // claims or deletes one mail after the other; a refusal ends it
    PROPERTY(int, NewMailCnt, 0)            // as the server said last

    int getMailCount() const { return static_cast<int>(mails_.size()); }
    static constexpr int getMailCountLimit() { return 30; }
    int getNewMailCount() const;
    // The newest first.
    std::vector<int> getMailIds() const;
    std::vector<int> getMailIdsByType(int type) const;
    int getMailCountByType(int type) const { return static_cast<int>(getMailIdsByType(type).size()); }

    MailState getMailState(int id) const;
    int getType(int id) const;
    std::string getMailTitle(int id) const;
    std::string getMailContent(int id) const;
    std::string getSenderName(int id) const;
    std::string getMailTimestamp(int id) const;

    // What is attached: coins, premium currency, general points, and things by model id and count.
    int getCash(int id) const;
    int getRMB(int id) const;
    int getWuJiangPnt(int id) const;
    PairObject getMaitItemId(int id) const;
    std::vector<PairObject> getMailOtherItems(int id) const;
    bool hasGoods(int id) const;
    // Goods that the player has yet to claim: such a mail must not be lost.
    bool hasGoodsWaiting(int id) const {
        return hasGoods(id) && (getMailState(id) == MAIL_NEW || getMailState(id) == MAIL_READ);
    }

    // Questions to the servers, see net/mail_requests.cpp. The first is asked after a second, so that several
    // announcements in a row make one.
    void requestMail();
    void requestUpdateMailState(int id, MailState state);
    // The player need not wait for it.
    void markRead(int id);
    void requestDeleteMail(int id);
    void requestSendMail(const std::string& title, const std::string& receiver, const std::string& content);

    void onGetMailRes(const GetMailRes& answer);
    void onUpdateMailStateRes(const UpdateMailStateRes& answer);
    void onDeleteMailRes(const DeleteMailRes& answer);

  private:
    const Mail& mail(int id) const;

    std::map<int, std::unique_ptr<Mail>> mails_;
    bool isOutdated_ = false;
};
