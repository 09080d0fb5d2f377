/*
 * Checks the game-wide state object: how it measures the screen, reckons the server's day, saves
 * the tutorial step and the battle view, and judges the player's generals and equipment. The tests
 * put cards, tables, attributes or notices into the shared managers first and then ask the object
 * for its verdict, so the data has to be in place before the question. What must survive a restart
 * is also read back from disk through a second settings object, apart from the one in memory.
 */
#include <filesystem>

#include "Classes/config/qx_config.h"
#include "Classes/model/arena.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/limit_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/user_model.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "engine/io/settings.h"
#include "tests/support/device.h"

namespace {

class Global : public Device {
  protected:
    static GameGlobal& global() { return *GameGlobal::instance(); }
    // Replaces whatever stood under this id. The damage stored is twice the given power, so a
    // power of 51 becomes 102.
    static CardModel* addCard(int id, int modelId, int power) {
        auto& card = ModelMgr::instance()->getMapCardModel()[id];
        card = engine::Ref<CardModel>::adopt(new CardModel);
        card->setDBId(id);
        card->setModelId(modelId);
        card->setDmg(power * 2);
        return card;
    }
    // Finds the settings file by elimination: the first file that is neither the saved login nor a
    // .plume database. Directory order is unspecified, so this needs a device that holds just one
    // such file. Without one, the settings come from an empty path.
    static engine::Settings onDisk() {
        for (const auto& file : std::filesystem::directory_iterator(engine::files().writableDirectory()))
            if (file.path().filename() != "session" && file.path().extension() != ".plume")
                return engine::Settings(file.path());
        return engine::Settings("");
    }
};

TEST_F(Global, TellsHowMuchOfAWidePictureIsCut) {
    // Frames of 4:3 or narrower lose nothing. Both wide frames are 16:9: at a width of 1024 that
    // ratio gives a height of 576, which is 192 short of 768, and 96 is half of it.
    const struct {
        engine::Size frame;
        int height;
    } cases[] = {
        {{1024, 768}, 0}, {{2048, 1536}, 0}, {{768, 1024}, 0}, {{1280, 720}, 96}, {{1920, 1080}, 96}};
    for (const auto& [frame, height] : cases) {
        // The last pass left policy 1 behind. Without a new object the second 16:9 frame would
        // answer 96 where 0 is expected before the policy is set.
        GameGlobal::release();
        engine::director().view().setFrameSize(frame);
        EXPECT_EQ(global().getScreenFixTopHeight(true), height) << frame.width;
        EXPECT_EQ(global().getScreenFixBottomHeight(false), 0);
        global().setResolutionPolicy(1);
        EXPECT_EQ(global().getScreenFixBottomHeight(false), height);
    }
}

TEST_F(Global, TheServersDayBeginsAtItsOwnMidnight) {
    // The moment is 23:30 in UTC. With an offset of 8 hours it is already 07:30 of the next day,
    // so the server's midnight lies 7.5 hours, or 27000 seconds, back.
    constexpr int halfPastElevenAtNight = 1735687800, seventeenThirty = 7 * 3600 + 30 * 60;
    ModelMgr::instance()->getUserInfo()->set_uidactor(1);
    SinglePropInfo* offset = ModelMgr::instance()->getUserInfo()->add_proparr();
    offset->set_npropid(ACTOR_PROP_UTC_OFFSET);
    offset->set_npropvalue(8);
    // The device clock runs 100 seconds behind and g_timeDiff makes up for it, so the result is
    // right only if the difference is added before the day is cut off.
    engine::clock().script(halfPastElevenAtNight - 100, 0);
    global().g_timeDiff = 100;
    EXPECT_EQ(global().getServerTime0Tick(), halfPastElevenAtNight - seventeenThirty);
    engine::clock().followSystem();
}

TEST_F(Global, TheTutorialGoesOnWhereItStoodAndStaysFinished) {
    short main = 0, sub = 0;
    global().getGuide2Step(main, sub);
    EXPECT_EQ(std::make_pair(main, sub), std::make_pair(short(1), short(1)));
    global().setGuide2Step(-1, 4);
    EXPECT_EQ(onDisk().integer("GUIDE_MAINSTEP"), -1);
    forgetEverything();
    // The configuration starts out open again after a restart. Only reading the saved main step of
    // -1 closes it, so the order of these three checks matters.
    EXPECT_TRUE(QXConfig::instance()->getGuide2Open());
    global().getGuide2Step(main, sub);
    EXPECT_EQ(std::make_pair(main, sub), std::make_pair(short(-1), short(4)));
    EXPECT_FALSE(QXConfig::instance()->getGuide2Open());
}

TEST_F(Global, EachRoleKeepsItsViewOfTheBattle) {
    ClientUserModel* login = ModelMgr::instance()->getUserModel()->getClientUserModel();
    login->set_nroleid(70);
    EXPECT_EQ(global().getPVEResolutionPolicy(), 1);
    global().setPVEResolutionPolicy(2);
    // The key ends with the role id 70. Role 71 therefore finds no entry of its own and gets the
    // default of 1.
    EXPECT_EQ(onDisk().integer("PVERESOLUTIONPOLICY070"), 2);
    login->set_nroleid(71);
    EXPECT_EQ(global().getPVEResolutionPolicy(), 1);
}

TEST_F(Global, OpenedFeaturesAreExplainedOnce) {
    ModelMgr::instance()->getUserModel()->getClientUserModel()->set_nroleid(70);
    // Creates the object before the notices are posted, so that it is there to hear them.
    global();
    LimitModel feature;
    for (const int id : {7, 8}) {
        feature.setLimitModelID(id);
        engine::notices().post("NOTIFY_LIMIT_OPEN", feature);
    }
    EXPECT_TRUE(global().checkGuideStep(18));
    EXPECT_FALSE(global().checkGuideStep(18, 71));
    global().closeGuideStep(18);
    // Naming role 70 reaches the same entry as leaving the role out while 70 is logged in, so the
    // step closed above is closed here too.
    EXPECT_FALSE(global().checkGuideStep(18, 70));
}

TEST_F(Global, GeneralsThatBelongTogether) {
    storeTable("card_group_skill", readRows(R"([{"id":1,"card_id":"{12,15}","name":"Twins"},
                                               {"id":2,"card_id":"{12}"},{"id":3,"card_id":"{0,30,31}"}])"));
    // The script stands in the second row and returns the id 2, which is also the id of a group.
    // Of the three groups two are left.
    storeTable("client_config", readRows(R"([{},{"u":"function GetDeleteSkill(server) return {2} end"}])"));
    ASSERT_EQ(global().getCardGroupSkills()->size(), 2u);
    EXPECT_EQ(global().getCardGroupSkillsByCardModelID(15).at(0)->name, "Twins");

    QXPlayer& player = global().players[OWNER_PLAYER];
    CardModel* fighter = addCard(1, 12, 1);
    addCard(2, 15, 1);
    // The count is asked for only after an update, because placing a card does not by itself
    // promise a new count.
    const auto active = [&] {
        global().updateCardGroupSkills();
        return global().getCGSOKNum();
    };
    // The twins 12 and 15 are split between the line-up and an assisting place. The place counts
    // only while its exclusive id equals the model of the card in it: 15 completes the pair, 99
    // breaks it.
    QXAssistCard& place = player.assistCards().emplace_back(0);
    place.changeCardModel(2);
    place.setExclusiveCardID(15);
    EXPECT_EQ(active(), 0);
    player.fightCards()[2].addCard(fighter);
    EXPECT_EQ(active(), 1);
    place.setExclusiveCardID(99);  // another general's place
    EXPECT_EQ(active(), 0);

    global().setStagePassID(5);
    global().resetGameData();
    EXPECT_EQ(player.getFightCardNum(), 0);
    EXPECT_EQ(global().getStagePassID(), -1);
}

TEST_F(Global, KnowsAStrongerLineUp) {
    CardModel* fighter = addCard(1, 12, 50);
    fighter->setFightFlag(CardModel::lineUp);
    // Far stronger than the fighter, 180 damage against 100, but of the same model 12, so it is no
    // replacement. The card of model 13 needs only 102 to change the answer.
    addCard(2, 12, 90);  // the same general
    EXPECT_TRUE(GameGlobal::checkBesetCard());
    addCard(3, 13, 51);
    EXPECT_FALSE(GameGlobal::checkBesetCard());
}

TEST_F(Global, KnowsBetterEquipment) {
    const auto addEquip = [](int id, int wearer, int damage) {
        auto& equip = ModelMgr::instance()->getEquipModel()[id];
        equip = engine::Ref<EquipModel>::adopt(new EquipModel);
        equip->setPosition(1);
        equip->setCardDBId(wearer);
        equip->setDmg(damage);
    };
    // With nobody in the line-up and no equipment there is nothing better to put on.
    EXPECT_TRUE(global().checkBesetEquip());
    global().players[OWNER_PLAYER].fightCards()[0].addCard(addCard(1, 12, 1));
    addEquip(1, 0, 10);
    EXPECT_FALSE(global().checkBesetEquip());  // one general goes without
    // The general now wears 10 and the spare piece also has 10. An equal piece is not better; it
    // takes 11 to turn the answer.
    addEquip(2, 1, 10);
    EXPECT_TRUE(global().checkBesetEquip());
    addEquip(3, 0, 11);
    EXPECT_FALSE(global().checkBesetEquip());
}

TEST_F(Global, FindsTheStrongestGeneralWithATwin) {
    const int modelIds[] = {12, 13, 12, 13, 14};
    for (int id = 0; id < 5; ++id) addCard(id, modelIds[id], id * 10 + 10)->setStarLevel(3);
    // The answer is a model id, not a database id. Card 4 is the strongest with 50 but has no
    // twin, so the pair of model 13 with 20 and 40 wins over model 12 with 10 and 30.
    EXPECT_EQ(global().getCardIDWhenHaveSameCardCanRebirth(true), 13);
    ModelMgr::instance()->getCardModelByDBID(4)->setReBirthCount(1);
    // With true, one rebirth is enough to turn the answer to 0, even that of card 4, which has no
    // twin. With false it is ignored.
    EXPECT_EQ(global().getCardIDWhenHaveSameCardCanRebirth(true), 0);
    EXPECT_EQ(global().getCardIDWhenHaveSameCardCanRebirth(false), 13);
}

TEST_F(Global, RewardsWithEqualPointsStayInOrder) {
    Reward reward;
    // Sorted by points, the 10 moves to the front, while the two rewards of 20 points must keep
    // the order in which they arrived: 1 before 3.
    for (const auto& [points, money] : {std::pair(20, 1), std::pair(10, 2), std::pair(20, 3)}) {
        reward.set_points(points);
        reward.set_money(money);
        arena().addPvpRewardPoint(reward);
    }
    std::vector<int> money;
    for (const Reward& each : *arena().getPvpRewardPoint()) money.push_back(each.money());
    EXPECT_EQ(money, (std::vector<int>{2, 1, 3}));
}

}  // namespace
