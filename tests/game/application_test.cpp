/*
 * Starts, pauses, resumes and stops the whole application and checks what can be seen from
 * outside: the viewport, the analytics records, which services exist and which texts are found. An
 * Analyst hears records from the moment it is built, so its place before or after the start
 * decides whether the start is among them. The fixture stops the application after each test, even
 * where the test has done so or has never started it.
 */
#include "engine/app/application.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/player_identity.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/user_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/Account.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/director.h"
#include "tests/support/device.h"

namespace {

using Records = std::vector<std::string>;

// Writes down analytics records as "type text".
class Analyst : public SigsinalBase {
  public:
    Analyst() { addFireSlot3(); }
    void onSlot3Fire(SIGNAL_EVENT_MSG event, int value, const SignalTexts& texts) override {
        // The event is checked first, since at(0) throws for a signal that carries no texts.
        if (event == SIGNAL_EVENT_ANALYTICS) records.push_back(std::to_string(value) + " " + texts.at(0));
    }
    Records records;
};

class ApplicationLife : public Device {
  protected:
    ~ApplicationLife() override { engine::stopApplication(); }
};

TEST_F(ApplicationLife, StartsOnceWithTheWholeDesignInSight) {
    Analyst analyst;
    engine::startApplication(1280, 720);
    EXPECT_EQ(analyst.records, Records{"1 onStart"});
    runFrames(1);
    EXPECT_TRUE(engine::director().runningScene());
    // The design is 4 to 3: at a height of 720 it is 960 wide, and the remaining 320 are split
    // into 160 on either side.
    EXPECT_EQ(engine::director().view().viewport(), engine::Rect(160, 0, 960, 720));
    EXPECT_EQ(GameGlobal::instance()->getScreenFixTopHeight(true), 96);
    // A second start changes nothing, neither the frame size nor the records.
    engine::startApplication(800, 600);
    runFrames(1);
    EXPECT_EQ(analyst.records, Records{"1 onStart"});
    EXPECT_EQ(engine::director().view().frameSize(), (engine::Size{1280, 720}));
}

TEST_F(ApplicationLife, ComingBackTellsWhoPlays) {
    engine::startApplication(1024, 768);
    Analyst analyst;
    engine::sendToBackground();
    engine::bringToForeground();
    // Nobody is logged in yet, so there is nothing to tell.
    EXPECT_EQ(analyst.records, Records());

    ModelMgr& models = *ModelMgr::instance();
    models.getUserInfo()->set_uidactor(1234);
    SinglePropInfo* level = models.getUserInfo()->add_proparr();
    level->set_npropid(ACTOR_PROP_LEVEL);
    level->set_npropvalue(12);
    models.getServerConfigModel()->set_saccountaddress("account");
    ServerInfo* server = models.getServers()->add_servers();
    server->set_id(5);
    server->set_name("Plains");
    ClientUserModel* login = models.getUserModel()->getClientUserModel();
    login->set_naccountid(9);
    login->set_nserverid(5);
    login->set_nroleid(1234);
    login->set_nplatform(4);
    CreateRole made;
    made.set_servergroupid(5);
    made.set_rolename("Ada");
    made.set_headiconid(3);
    QXNet::instance()->setCreateRoleMsg(made);

    engine::sendToBackground();
    engine::bringToForeground();
    // The account is the address joined to the role's id, and the server's name is found by its
    // id, 5. The level comes last.
    EXPECT_EQ(analyst.records, (Records{"2 account_1234", "4 Plains", "5 Ada", "6 3", "7 4", "3 12"}));

    // Without user info the level is left out, while the role's id still comes from the login.
    models.getUserInfo()->Clear();
    analyst.records.clear();
    raiseRoleIdentity();
    EXPECT_EQ(analyst.records, (Records{"2 account_1234", "4 Plains", "5 Ada", "6 3", "7 4"}))
        << "a new role is told of before it enters";
}

TEST_F(ApplicationLife, AnEarlyExitMakesNoServices) {
    engine::startApplication(1024, 768);
    runFrames(2);
    engine::stopApplication();
    EXPECT_FALSE(QXNet::exists());
    EXPECT_FALSE(QXDb::exists());
    EXPECT_FALSE(ModelMgr::exists());
    EXPECT_FALSE(QXSigSlot::exists());
}

TEST_F(ApplicationLife, TextsAreFoundByTheirExactKey) {
    EXPECT_EQ(gameText("CANCEL"), "Cancel");
    EXPECT_EQ(gameText("cancel"), "cancel");
    // Shows that the line above got its own key back for want of an entry.
    EXPECT_EQ(TxtConfig::sharedTxtConfig()->objectForKey("cancel"), nullptr);
}

}  // namespace
