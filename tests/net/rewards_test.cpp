// What waits for the player at the servers, and how he gets it.

#include <gtest/gtest.h>

#include "Classes/model/item_model.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "tests/net/game.h"

namespace {

int coinsOwned() { return ModelMgr::instance()->getUserInfoByKey(ACTOR_PROP_COINS); }

TEST(Rewards, ACompleteMissionIsClaimedAndLeadsToTheNext) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    MissionMgr& missions = *ModelMgr::instance()->getMissionMgr();
    // The status below is read only once the manager has its missions, so the test stops here if
    // they never come.
    ASSERT_TRUE(game.until([&] { return missions.getInitFlag(); }));
    ASSERT_EQ(missions.getMissionStatus(1), MISSION_COMPLETE);
    // Read before the claim, so that only the gain counts and not the sum he starts with. No wait
    // follows the loop below: the coins must be there by the time the mission is gone.
    const int before = coinsOwned();
    missions.requestSubmitMission(1);
    EXPECT_TRUE(game.until([&] { return missions.getMissionStatus(1) == MISSION_NONE; }));
    EXPECT_EQ(coinsOwned(), before + 1000);
}

TEST(Rewards, AMailsAttachmentsArriveInTheBag) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    const ModelMgr& models = *ModelMgr::instance();
    MailMgr& mailbox = *models.getMailMgr();
    mailbox.requestMail();
    ASSERT_TRUE(game.until([&] { return mailbox.getMailState(1) == MAIL_NEW; }));
    // Both are read before taking, since the bag may already hold some of the same model.
    const int coinsBefore = coinsOwned(), itemsBefore = models.getItemModelCountsByModelID(3001);
    mailbox.requestUpdateMailState(1, MAIL_TAKEN);
    // The amounts are compared with what the mail itself says, once its state has turned.
    EXPECT_TRUE(game.until([&] { return mailbox.getMailState(1) == MAIL_TAKEN; }));
    EXPECT_EQ(coinsOwned(), coinsBefore + mailbox.getCash(1));
    EXPECT_EQ(models.getItemModelCountsByModelID(3001), itemsBefore + mailbox.getMaitItemId(1).value);
}

}  // namespace
