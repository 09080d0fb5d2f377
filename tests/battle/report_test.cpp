// The end of a battle before the servers.

#include "Classes/battle/rules/battle_report.h"

#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"
#include "tests/support/field.h"

namespace {

// Counts what the report announces. Victory, a struck boss and a judged duel share one counter, so
// a test can tell that an outcome came but not by which of the three calls.
struct Verdict : BattleVerdict {
    void battleWon(const PVEResultData& data) override {
        ++won;
        result = data;
    }
    void battleLost() override { ++lost; }
    void bossStruck(const WorldBossPassAck&) override { ++won; }
    void bossFellTo(const std::string& player) override { name = player; }
    void duelJudged(const SubmitPseudoInstantPVPAck&) override { ++won; }
    void unanswered() override { ++givenUp; }
    void chapterRewarded(const std::vector<PrizeGoodsInfo>&) override {}
    int won = 0, lost = 0, givenUp = 0;
    PVEResultData result;
    std::string name;
};

class Reports : public Field {
  protected:
    // Nine strongholds are out of reach on this map, so the tests decide when the battle ends. The
    // script's star function returns 1, 1, 0, which makes two stars in the record.
    Reports() {
        global.setStagePassID(5);
        fight("Chapter7.wintable = {PlayerStrongholdNum = 9}; function Chapter7.Star() return 1, 1, 0 end");
    }

    // The report is created before the battle ends. Whatever is queued by the end of the ten
    // seconds is dropped, so that isSent afterwards sees what send itself has put there.
    void end(bool won, bool skipped = false) {
        report = engine::Ref<BattleReport>::adopt(new BattleReport(*battle, verdict));
        battle->gameOver(won, skipped);
        run(10);
        QXNet::instance()->schedule().clearSend();
        report->send();
    }
    static bool isSent(MessageId id) { return QXNet::instance()->schedule().holds(id); }
    // Empties the queue before time passes, so a message found afterwards was sent during the
    // wait.
    static void wait(float seconds) {
        QXNet::instance()->schedule().clearSend();
        engine::scheduler().step(seconds);
    }
    // Posts the answer as a notice under the name of its message, as if it had come from the
    // server; no connection is needed.
    template <class Ack>
    void answer(MessageId id, const Ack& ack) {
        engine::notices().post(describe(id), Frame{id, 0, writeBody(ack)});
    }
    // Without stars the field stays unset, and the two stars counted by the battle itself are
    // kept.
    void answerStage(int code, int stars = -1) {
        ActorPassInstanceAck ack;
        ack.set_rescode(code);
        ack.set_nprizeexp(30);
        if (stars >= 0) ack.set_nstarcount(stars);
        answer(MessageId::ActorPassInstanceAck, ack);
    }

    Verdict verdict;
    engine::Ref<BattleReport> report;
};

TEST_F(Reports, ComeAgainUntilTheyAreAnswered) {
    end(true);
    EXPECT_TRUE(isSent(MessageId::ReportStage));
    EXPECT_EQ(battle->record().npassid(), 5);
    EXPECT_EQ(battle->record().nstarcount(), 2);
    const std::string record = battle->record().SerializePartialAsString();
    // Nothing is repeated after 19 seconds, but by 21 the report has gone out again, with exactly
    // the same record.
    wait(19);
    EXPECT_FALSE(isSent(MessageId::ReportStage));
    wait(2);
    EXPECT_TRUE(isSent(MessageId::ReportStage));
    EXPECT_EQ(battle->record().SerializePartialAsString(), record);
    answerStage(1);
    // A repeated report may be answered twice; the second answer must not count as another
    // victory.
    answerStage(1);
    EXPECT_EQ(verdict.won, 1);
    EXPECT_EQ(verdict.result.stars, 2);
    EXPECT_EQ(verdict.result.exp, 30);
    wait(30);
    EXPECT_FALSE(isSent(MessageId::ReportStage));
}

TEST_F(Reports, AreNotAnsweredBeforeTheyAreSent) {
    report = engine::Ref<BattleReport>::adopt(new BattleReport(*battle, verdict));
    // An answer that comes before the report was sent belongs to something else: it brings no
    // victory and leaves the stage number alone.
    answerStage(1);
    EXPECT_EQ(verdict.won, 0);
    EXPECT_EQ(global.getStagePassID(), 5);
    end(true);
    answerStage(1);
    EXPECT_EQ(verdict.won, 1);
}

TEST_F(Reports, MayBeRefused) {
    // A victory can still turn into a defeat: by a refusing code, or by an accepted answer with no
    // stars for a skipped battle. The battle lost on the field gets no answer below, and its
    // defeat has to be announced all the same. Rows that name no mode are played as a chapter.
    const struct {
        const char* name;
        bool won, skipped;
        int code, stars, reason;
        PVEMode mode = PVE_MODE_CHAPTER;
    } cases[] = {
        {"refused", true, false, 9, -1, LOSE_INVALID},
        {"skipped in vain", true, true, 1, 0, LOSE_TOOWEAK},
        {"lost anyway", false, false, 0, -1, LOSE_NONE},
        {"refused in the guild's dungeon", true, false, 9, -1, LOSE_INVALID, PVE_MODE_GUILD_DUNGEON}};
    for (const auto& [name, won, skipped, code, stars, reason, mode] : cases) {
        // The report refers to this very object, so it is cleared in place for the next case.
        verdict = {};
        global.setPVEMode(mode);
        stage->mode = mode;
        fight("Chapter7.wintable = {PlayerStrongholdNum = 9}");
        end(won, skipped);
        PassGangDungeonRes dungeon;
        dungeon.set_rescode(code);
        if (mode == PVE_MODE_GUILD_DUNGEON)
            answer(MessageId::PassGangDungeonRes, dungeon);
        else if (won)
            answerStage(code, stars);
        EXPECT_EQ(verdict.lost, 1) << name;
        EXPECT_EQ(verdict.won, 0) << name;
        EXPECT_EQ(battle->getLoseReason(), reason) << name;
    }
}

TEST_F(Reports, AreGivenUpAfterAMinute) {
    for (const auto& [mode, skipped] : {std::pair{PVE_MODE_CHAPTER, true}, {PVE_MODE_RTPK, false}}) {
        verdict = {};
        global.setPVEMode(mode);
        stage->mode = mode;
        fight("");
        end(true, skipped);
        // 20 + 20 + 19 is 59 seconds, just short of the minute; the two that follow pass it.
        for (const float seconds : {20.0f, 20.0f, 19.0f}) wait(seconds);
        EXPECT_EQ(verdict.givenUp, 0) << mode;
        wait(2);
        EXPECT_EQ(verdict.givenUp, 1) << mode;
        EXPECT_FALSE(QXNet::instance()->getWaitTheMsg()) << "nothing can be touched";
        // Answers that arrive after the report was given up must change nothing, nor may it be
        // given up a second time.
        answerStage(1, 3);
        answer(MessageId::SubmitPseudoInstantPVPAck, SubmitPseudoInstantPVPAck());
        wait(60);
        EXPECT_EQ(verdict.won + verdict.lost, 0) << mode;
        EXPECT_EQ(verdict.givenUp, 1) << mode;
    }
}

TEST_F(Reports, ThatAreTooLongAreNotSentForEver) {
    // Swells the record beyond what can be sent. The battle was won, yet it ends as an invalid
    // defeat at once, without waiting for an answer.
    for (int i = 0; i < 5000; ++i) battle->record().add_foodconsumearray(i);
    end(true);
    EXPECT_FALSE(isSent(MessageId::ReportStage));
    EXPECT_EQ(verdict.lost, 1);
    EXPECT_EQ(battle->getLoseReason(), LOSE_INVALID);
}

TEST_F(Reports, TakeTheRoadOfTheirMode) {
    // The mode picks the message. Boss fights and duels are reported even when they are lost.
    const struct {
        PVEMode mode;
        bool won;
        MessageId sent;
    } cases[] = {{PVE_MODE_WORLD_WAR, true, MessageId::ReportStage},
                 {PVE_MODE_WORLD_BOSS, false, MessageId::ReportWorldBoss},
                 {PVE_MODE_GUILD_DUNGEON, true, MessageId::ReportGangDungeon},
                 {PVE_MODE_RTPK, false, MessageId::ReportDuel}};
    for (const auto& [mode, won, sent] : cases) {
        global.setPVEMode(mode);
        stage->mode = mode;
        fight("");
        end(won);
        EXPECT_TRUE(isSent(sent)) << mode;
    }
}

// Also those who are only being called to battle need not fight him any more.
TEST_F(Reports, TellWhoFelledTheBoss) {
    global.setPVEMode(PVE_MODE_WORLD_BOSS);
    for (const bool fights : {true, false}) {
        // One round hears the news after the fight has opened, the other while the battle is still
        // in its intro. Updates of zero seconds bring it there without letting time pass.
        open();
        while (battle->getGameState() < BATTLE_INTRO) battle->update(0);
        battle->switchStage(BATTLE_INTRO);
        if (fights) battle->switchStage(BATTLE_OPENING);
        report = engine::Ref<BattleReport>::adopt(new BattleReport(*battle, verdict));
        WorldBossEndAck ack;
        ack.set_rescode(1);
        // A name full of format signs has to come out unchanged, so it may not be used as a format
        // itself.
        ack.set_szender("%s%n");
        answer(MessageId::WorldBossEndAck, ack);
        // Takes the name out as well, so the second round cannot pass on what the first one left.
        EXPECT_EQ(std::exchange(verdict.name, {}), "%s%n");
        // In the second round this is the first step into the opening, and the news heard earlier
        // must still end the battle as won within a second.
        battle->switchStage(BATTLE_OPENING);
        run(1, [this] { return battle->getGameState() == BATTLE_OVER; });
        EXPECT_EQ(battle->getGameState(), BATTLE_OVER) << fights;
        EXPECT_TRUE(battle->hasWon());
    }
}

}  // namespace
