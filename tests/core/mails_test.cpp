// The mailbox, fed with the messages of a server.

#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/proto/mail.pb.h"
#include "tests/support/device.h"

namespace {

// Feeds the mailbox through the same entry as real replies, so the tests cover the handlers as
// well as the mailbox.
class Mails : public Device {
  protected:
    // The tick decides the place in the list, and the state is the raw number of the server, which
    // may be one the game does not know.
    static Mail write(int id, int type, int tick, int state) {
        Mail mail;
        mail.set_id(id);
        mail.set_type(type);
        mail.set_tick(tick);
        mail.set_state(state);
        return mail;
    }
    static void deliver(std::initializer_list<Mail> mails) {
        GetMailRes page;
        page.set_rescode(1);
        for (const Mail& mail : mails) *page.add_mail() = mail;
        receive(MessageId::GetMailRes, page);
    }

    // The base class is constructed first, so this refers to the mailbox of the device set up for
    // this test.
    MailMgr& mailbox = *ModelMgr::instance()->getMailMgr();
};

TEST_F(Mails, AreListedTheNewestFirstAndReplacedByTheirNextVersion) {
    deliver({write(1, 0, 100, 0), write(2, 1, 200, 0)});
    // A page is merged into the mailbox and does not replace it: mail 2 stays, and mail 1 is
    // exchanged for its new version.
    deliver({write(1, 0, 100, 1), write(3, 0, 300, 5)});
    EXPECT_EQ(mailbox.getMailIds(), (std::vector<int>{3, 2, 1}));
    EXPECT_EQ(mailbox.getMailIdsByType(0), (std::vector<int>{3, 1}));
    // Only mail 2 still has state 0. State 5 of mail 3 reads as unknown and does not count as new.
    EXPECT_EQ(mailbox.getNewMailCount(), 1);
    EXPECT_EQ(mailbox.getMailState(3), MAIL_UNKNOWN);
    mailbox.clear();
    EXPECT_TRUE(mailbox.getMailIds().empty());
}

TEST_F(Mails, AreAwaitedUntilTheLastPartHasCome) {
    const auto goesOnAfter = [](const GetMailRes& part) {
        QXNetCallBack::deliver({MessageId::GetMailRes, 0, writeBody(part)});
        return QXNet::instance()->isWaitTheMsg(MessageId::GetMailRes);
    };
    GetMailRes part;
    part.set_rescode(1);
    QXNet::instance()->waitForMsg(MessageId::GetMailRes);
    // A part without the end mark counts as the last one. Since it ended the wait, the wait has to
    // be started again below.
    EXPECT_FALSE(goesOnAfter(part)) << "the only one need not say so";
    QXNet::instance()->waitForMsg(MessageId::GetMailRes);
    for (const bool isLast : {false, false, true}) {
        part.set_isend(isLast);
        EXPECT_EQ(goesOnAfter(part), !isLast);
    }
}

TEST_F(Mails, TellWhatIsAttached) {
    Mail mail = write(1, 0, 100, 0);
    // No count is set for this item, and it reads as 1.
    mail.mutable_items()->set_itemmodelid(3001);
    // Both attachments have the same model but stay two entries; they are not added up to 5.
    for (const int count : {2, 3}) {
        MailItem* item = mail.add_otheritems();
        item->set_itemmodelid(3002);
        item->set_itemcount(count);
    }
    Mail broken = mail;
    broken.set_id(2);
    broken.clear_items();
    // One attachment without a model id makes the whole list of this mail read as empty, including
    // the intact one.
    broken.mutable_otheritems(1)->clear_itemmodelid();
    deliver({mail, broken});
    EXPECT_EQ(mailbox.getMaitItemId(1).id, 3001);
    EXPECT_EQ(mailbox.getMaitItemId(1).value, 1);
    EXPECT_EQ(mailbox.getMailOtherItems(1).size(), 2u);
    EXPECT_FALSE(mailbox.getMaitItemId(2).isSet());
    EXPECT_TRUE(mailbox.getMailOtherItems(2).empty());
}

TEST_F(Mails, ThatAreNotThereReadAsNothing) {
    // The fallback for the type is 1, while a type of 0 belongs to real mails in these tests.
    EXPECT_EQ(mailbox.getType(9), 1);
    EXPECT_EQ(mailbox.getMailState(9), MAIL_UNKNOWN);
    EXPECT_EQ(mailbox.getSenderName(9), "Unknown");
    EXPECT_EQ(mailbox.getMailTimestamp(9), "01/01 00:00");
    EXPECT_FALSE(mailbox.getMaitItemId(9).isSet());
}

TEST_F(Mails, StayAsTheyAreWhenTheServerRefusesAndEndTheBatch) {
    deliver({write(1, 0, 100, 0)});
    // The flag marks a batch in progress. A successful answer leaves it set, but a refusal clears
    // it and leaves the mail where it is.
    mailbox.setUpdateStateFlag(true);
    UpdateMailStateRes claimed;
    claimed.set_rescode(1);
    claimed.set_id(1);
    claimed.set_state(2);
    receive(MessageId::UpdateMailStateRes, claimed);
    EXPECT_EQ(mailbox.getMailState(1), MAIL_TAKEN);
    EXPECT_TRUE(mailbox.getUpdateStateFlag());
    DeleteMailRes deleted;
    deleted.set_rescode(19);
    deleted.set_mailid(1);
    receive(MessageId::DeleteMailRes, deleted);
    EXPECT_EQ(mailbox.getMailCount(), 1);
    EXPECT_FALSE(mailbox.getUpdateStateFlag());
}

}  // namespace
