// Missions and the daily sign-in, fed with the tables and messages of a server.

#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "engine/app/message_box.h"
#include "tests/support/device.h"

namespace {

class Missions : public Device {
  protected:
    // The reference to the manager is set before this body runs, although it is declared further
    // down. The rows include broken cells on purpose: groups with gaps, and a mission without an
    // id.
    Missions() {
        storeTable("item", readRows(R"([{"name":"Ore"}])"));
        storeTable("active_point_bonus", readRows(R"([
            {"id":2,"active_point":30,"item_get":"","money_get":0,"rmb_get":5},
            {"id":1,"active_point":10,"item_get":"{3001,2}{3002,1}","money_get":20}])"));
        storeTable("day_sign", readRows(R"([{"id":1,"day":3,"money":7,"rmb":8,"item_drop":"{3001,4}"}])"));
        missions.init(readRows(R"([
            {"id":900,"type":1,"name":"March","target":"Win","chapter_finish":"{101,3,2}","turn":"{1,1021,7}",
             "money_get":500,"active_point_get":10},
            {"id":5,"type":2,"chapter_finish":"{1,1,3}","turn":"{2,4}","item_get":"{3001,5}"},
            {"id":6,"type":2,"chapter_finish":"{2,1,1}","turn":"0","item_get":"{,5}"},
            {"id":7,"type":2,"chapter_finish":"{,3,2}","arena_times":0,"level_finish":20},
            {"id":8,"type":3,"chapter_finish":"{101,,}"},
            {"name":"without an id"}])"));
    }

    static void tellState(int id, int state) {
        ActorUpdateTaskAck update;
        update.set_ntaskid(id);
        update.set_ntaskstate(state);
        receive(MessageId::ActorUpdateTaskAck, update);
    }

    MissionMgr& missions = *ModelMgr::instance()->getMissionMgr();
};

TEST_F(Missions, SayWhatTheyTakeAndGiveAndWhereTheyLead) {
    const struct {
        int id, condition;
        const char* reward;
        MissionEntry::Kind kind;
        // The last number of the entry {1,1021,7} is not the difficulty. The 2 matches the end of
        // the chapter condition {101,3,2} instead. An entry to a screen has difficulty 0 even
        // though the condition of mission 5 ends in 3.
        int target, difficulty;
    } cases[] = {{900, 8, "Coins x500 Activity x10", MissionEntry::stage, 1021, 2},
                 {5, 8, "Ore x5 ", MissionEntry::screen, 4, 0},
                 {6, 8, "None", MissionEntry::none, 0, 0},
                 {7, 17, "None", MissionEntry::none, 0, 0},
                 {8, 37, "None", MissionEntry::none, 0, 0},
                 {1, 37, "None", MissionEntry::none, 0, 0}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.id);
        // Mission 7 lacks its chapter and its arena count is 0, so the level decides and gives 17.
        // Mission 8 has a chapter without the rest and gets 37, the same as mission 1, which does
        // not exist.
        EXPECT_EQ(missions.getCompleteFieldKey(each.id), each.condition);
        // Rewards without a model id or an amount give "None". The item text keeps its trailing
        // space.
        EXPECT_EQ(missions.getMissionRewardDesc(each.id), each.reward);
        const MissionEntry entry = missions.getMissionEntry(each.id);
        EXPECT_EQ(entry.kind, each.kind);
        EXPECT_EQ(entry.target, each.target);
        EXPECT_EQ(entry.difficulty, each.difficulty);
    }
    // The broken item cell {,5} must not lead to the lookup of a wrong model, which would raise a
    // box.
    EXPECT_TRUE(engine::recentMessageBoxes().empty());
}

TEST_F(Missions, FollowTheServer) {
    // Sent out of order to show the sorting. Mission 8 is a daily one and goes to a list of its
    // own, while 77 has no row but is kept at the end.
    for (const int id : {5, 8, 7, 900, 77, 6}) tellState(id, 4);
    tellState(8, 6);
    // A second message for a known mission changes its state in place and adds no second entry.
    tellState(900, 6);
    std::vector<int> order;
    for (const MissionInstance& mission : missions.getMissionInstArray()) order.push_back(mission.id);
    EXPECT_EQ(order, (std::vector<int>{900, 6, 5, 7, 77})) << "main, branch by chapter, unknown";
    EXPECT_EQ(missions.getMissionStatus(900), MISSION_COMPLETE);
    EXPECT_EQ(missions.getDailyMissionStatus(8), MISSION_COMPLETE);
    EXPECT_EQ(missions.getDailyMissionStatus(900), -1);

    // Deleting differs by list: the main mission disappears, but the daily one stays, so that list
    // still has one entry.
    for (const int id : {8, 900}) {
        ActorTaskDeleteAck gone;
        gone.set_ntaskid(id);
        receive(MessageId::ActorTaskDeleteAck, gone);
    }
    EXPECT_EQ(missions.getMissionStatus(900), MISSION_NONE);
    EXPECT_EQ(missions.getDailyMissionInstArray().size(), 1u);
    missions.clean();
    EXPECT_TRUE(missions.getMissionInstArray().empty());
    // Cleaning drops only what the server told about the player. The table loaded by init stays.
    EXPECT_EQ(missions.getMissionName(900), "March");
}

TEST_F(Missions, BonusesListWhatTheyGive) {
    // The rows are stored with 2 before 1, and the ids come back in rising order.
    EXPECT_EQ(missions.getActiveIds(), (std::vector<int>{1, 2}));
    EXPECT_EQ(std::get<int>(missions.getActivePointBonusFieldValue(2, BONUS_FIELD_ACTIVE_POINT)), 30);
    const MissionValues first = missions.getActiveBonuse(1), second = missions.getActiveBonuse(2);
    EXPECT_EQ(std::get<PairObjects>(first.at(BONUS_FIELD_ITEMS)), (PairObjects{{3001, 2}, {3002, 1}}));
    EXPECT_EQ(std::get<int>(first.at(BONUS_FIELD_MONEY)), 20);
    // The empty item list and the money of 0 are left out, so a caller has to check whether a
    // field is there before reading it.
    EXPECT_EQ(second.size(), 2u);
    EXPECT_TRUE(missions.getActiveBonuse(3).empty());
}

TEST_F(Missions, SignInCountsTheRewardsClaimedWithoutAGap) {
    const struct {
        // Bit 0 is not a reward, and counting runs from bit 1 up to the first gap: 0b1110 gives 3,
        // while 0b1011 stops after one. A negative value gives 0 although all its bits are set,
        // and 30 is the most a positive one can hold.
        int flags, index;
    } cases[] = {{0, 0}, {0b1, 0}, {0b1110, 3}, {0b1011, 1}, {-1, 0}, {0x7ffffffe, 30}};
    ActorActivityResultAck result;
    result.set_nactivityid(51);
    result.set_nactivitydata(3);
    for (const auto& [flags, index] : cases) {
        result.set_nprizeflag(flags);
        receive(MessageId::ActorActivityResultAck, result);
        EXPECT_EQ(missions.getQianDaoRewardIndex(), index) << flags;
    }
    EXPECT_TRUE(missions.getNewQianDaoPrize());
    EXPECT_EQ(missions.getQianDaoAccDay(), 3);
    EXPECT_EQ(missions.getQianDaoRewardItems(1), (PairObjects{{3001, 4}}));
    // Only day 1 has a row. A day without one gives 0 and no items.
    EXPECT_EQ(missions.getQianDaoRewardMoney(2), 0);
}

}  // namespace
