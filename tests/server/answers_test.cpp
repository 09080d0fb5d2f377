/*
 * Drives a game server through its client protocol and checks the replies, the values pushed
 * beside them and what stays unchanged after a refusal. A test usually sends a request with ask,
 * compares the reply's rescode, then looks at pushed or gate.heard for what arrived along the way;
 * a pushed value of -1 means that nothing of the kind came. Fixtures choose the account that is
 * logged in, and control moves the server's clock, so a test's steps build on each other and their
 * order matters. SmallWorldTest replaces the players and guilds by its own, and a few plain tests
 * use tables, purse and strength directly without a client.
 */
#include <algorithm>
#include <fstream>
#include <limits>

#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Chat.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/proto/OperatorRole.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/proto/TaskPart.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/proto/mail.pb.h"
#include "engine/io/temporary_directory.h"
#include "server/session.h"
#include "server/strength.h"
#include "tests/server/client.h"

namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;

// Logs in with an account and role of its own; the goods ids in its test belong to that player's
// bag.
struct MentorTest : AnswersTest {
    MentorTest() : AnswersTest("local-mentor", 107) {}
};

// Gives the plain fields of a request some value through reflection, so that it works for message
// types that aren't known here. Nested messages and number types other than int32 stay unset.
void fill(Message& request) {
    const auto* access = request.GetReflection();
    for (int i = 0; i < request.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* field = request.GetDescriptor()->field(i);
        // The singular setters below must not be called on a repeated field; protobuf treats that
        // as a fatal error.
        if (field->is_repeated()) continue;
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_INT32) access->SetInt32(&request, field, 1);
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_STRING) access->SetString(&request, field, "x");
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_BOOL) access->SetBool(&request, field, true);
        // SetEnumValue takes a bare number, so one chat constant serves for enum fields of
        // whatever type. In a chat line it chooses the private channel.
        if (field->cpp_type() == FieldDescriptor::CPPTYPE_ENUM)
            access->SetEnumValue(&request, field, CHAT_TYPE_PRIVATE);
    }
}

// Banquet, raid and dungeon reset are tried in turn by one player. What the request claims about
// gains must not matter, and what has been used up must be refused.
TEST_F(AnswersTest, AGuildsGamesGiveNoMoreThanTheirRulesAllow) {
    constexpr int refused = 19, coins = 7, points = 26;
    // For requests without a body. Earlier frames are dropped first, so that what is heard
    // afterwards belongs to this request.
    const auto request = [&](MessageId id) {
        gate.heard().clear();
        gate.ask(id);
    };
    // The amounts are deliberately absurd: a million points, negative power and no cash. The
    // totals expected below show that the server reckons by itself.
    BangquetInfo greedy;
    greedy.set_cardpoint(1000000);
    greedy.set_power(-5);
    greedy.set_cash(0);
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, greedy).rescode(), refused) << "none is on";
    // The first opening succeeds; the second comes while that banquet is still on and is refused.
    for (const int code : {1, refused}) {
        request(MessageId::OpenBangquet);
        EXPECT_EQ(gate.await<OpenBangquetRes>(MessageId::OpenBangquetRes).rescode(), code);
    }
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, greedy).rescode(), 1);
    EXPECT_EQ(pushed(points), 12200);
    // Eating again is answered with 1 too, but the total stays at 12200 instead of growing a
    // second time.
    EXPECT_EQ(ask<BangquetEatRes>(MessageId::BangquetInfo, greedy).rescode(), 1);
    EXPECT_EQ(pushed(points), 12200);

    GangGrabResReq raid;
    raid.set_grabgangid(2);
    EXPECT_EQ(ask<GangGrabResAck>(MessageId::GangGrabResReq, raid).rescode(), refused) << "alone";
    // The server says who could come along; the first two of them join the raid, without whom it
    // was refused above.
    const auto partners =
        ask<GangResGrabQueryStateAck>(MessageId::GangResGrabQueryStateReq, GangResGrabQueryStateReq());
    for (int i : {0, 1}) raid.add_arrgangmember(partners.arrgrabstate(i).actorid());
    const auto report = ask<GangGrabResAck>(MessageId::GangGrabResReq, raid);
    EXPECT_EQ(report.arrreplay_size(), 3);
    // The coins pushed are the starting 2500000 plus exactly what the report says was taken.
    EXPECT_EQ(pushed(coins), 2500000 + report.getmoney());
    EXPECT_EQ(ask<GangGrabResAck>(MessageId::GangGrabResReq, raid).rescode(), refused) << "they have fought";

    ResetGangDungeonReq reset;
    reset.set_dungeonid(1);
    EXPECT_EQ(ask<ResetGangDungeonRes>(MessageId::ResetGangDungeonReq, reset).rescode(), refused);
}

}  // namespace

// Walks through the table of message kinds and sends the suitable ones over a single connection.
// Effects of earlier requests therefore pile up, which is why only the arrival and completeness of
// a reply are checked, not its result code.
TEST_F(AnswersTest, EveryRequestGetsItsWholeReplyWhateverItHolds) {
    for (const MessageKind& kind : allMessages()) {
        // The comparison relies on the order of the Road enumerators: whatever stands up to and
        // including Immediate is taken.
        const bool toGate = kind.direction == Direction::ToServer && kind.road <= Road::Immediate;
        if (!toGate || kind.replies[0] == MessageId::None || kind.id == MessageId::Rapid ||
            kind.id == MessageId::SelectRole || kind.id == MessageId::ResyncPlayer)
            continue;
        SCOPED_TRACE(describe(kind.id));
        // The first round sends an empty body, the second a filled one. A kind without a body has
        // a null request in both rounds and is simply asked twice.
        for (bool filled : {false, true}) {
            std::unique_ptr<Message> request(kind.body ? kind.body->New() : nullptr);
            if (request && filled) fill(*request);
            // Without a channel a line goes to everyone, and nothing comes back.
            if (kind.id == MessageId::SendChatLine && !filled) continue;
            // Only the first of the listed replies is awaited; others may arrive before it.
            gate.ask(kind.id, request.get());
            const MessageKind* expected = findMessage(kind.replies[0]);
            const Frame frame = gate.await(expected->id);
            // For a reply without a body, its arrival is already the whole proof.
            if (!expected->body) continue;
            std::unique_ptr<Message> reply(expected->body->New());
            readBody(frame.payload, *reply);
            // IsInitialized is false when a required field is missing, also in a nested message,
            // and the error string names the field.
            EXPECT_TRUE(reply->IsInitialized()) << reply->InitializationErrorString();
        }
    }
}

// The pass id handed out on leaving for a stage identifies the fight. Reporting the same id again
// must bring the same answer, but no second prize.
TEST_F(AnswersTest, AStageReportCountsOnceHoweverOftenItComes) {
    ActorPassIDReq leave;
    leave.set_ntype(1);
    leave.set_linstanceid(14);
    leave.set_lmode(0);
    const int pass = ask<ActorPassIDAck>(MessageId::ActorPassIDReq, leave).npassid();
    ActorPassInstanceReq report;
    report.set_ninstanceid(14);
    report.set_nmode(0);
    report.set_nstarcount(2);
    report.set_npassid(pass);
    const auto first = ask<ActorPassInstanceAck>(MessageId::ReportStage, report);
    EXPECT_EQ(first.rescode(), 1);
    EXPECT_EQ(pushed(7), 2500000 + first.nprizemoney());
    // It was the day's third victory, whose reward nobody needs to claim.
    EXPECT_EQ(gate.await<ActorUpdateTaskAck>(MessageId::ActorUpdateTaskAck).ntaskid(), 201);
    // The reward of 2000 is paid on its own after the stage's prize, so the latest coins pushed
    // contain both sums.
    EXPECT_EQ(pushed(7), 2500000 + first.nprizemoney() + 2000);
    const auto again = ask<ActorPassInstanceAck>(MessageId::ReportStage, report);
    // Comparing the printed text covers the fields of both replies at once, including the prize
    // that isn't paid again.
    EXPECT_EQ(again.DebugString(), first.DebugString());
    EXPECT_EQ(pushed(7), -1) << "no second prize";

    // A resync sends the stages afresh, which shows that the result was kept by the server and not
    // merely answered: two stars at stage 14 appear as 2.
    gate.ask(MessageId::ResyncPlayer);
    const auto stages = gate.await<InstanceInfoInit>(MessageId::InstanceInfoInit).infoarray();
    EXPECT_TRUE(std::any_of(stages.begin(), stages.end(), [](const InstanceInfo& stage) {
        return stage.ninstanceid() == 14 && stage.npassinfo() == 2;
    }));
}

// Logs in as the second player, role 102, whom other tests also bring in as an opponent or guild
// member.
struct CaptainTest : AnswersTest {
    CaptainTest() : AnswersTest("local-captain", 102) {}
};

// Two passes are fetched, one for a report and one for a skip. Each is then used three times, and
// only the first use may count for the daily mission.
TEST_F(CaptainTest, ARepeatedReportOrSkipIsNoSecondVictoryOfTheDay) {
    ActorPassIDReq leave;
    leave.set_ntype(1);
    leave.set_linstanceid(1);
    ActorPassInstanceReq report;
    report.set_ninstanceid(1);
    report.set_nstarcount(3);
    report.set_npassid(ask<ActorPassIDAck>(MessageId::ActorPassIDReq, leave).npassid());
    VIPPassInstanceReq skip;
    skip.set_ninstanceid(1);
    skip.set_nmode(0);
    skip.set_npassid(ask<ActorPassIDAck>(MessageId::ActorPassIDReq, leave).npassid());
    // From here on the frames are kept, since the count below runs over everything heard during
    // the six requests.
    gate.heard().clear();
    for (int time = 0; time < 3; ++time) gate.ask(MessageId::ReportStage, report);
    for (int time = 0; time < 3; ++time) gate.ask(MessageId::VIPPassInstanceReq, skip);
    gate.ask(MessageId::AskMyGang);  // whatever the last one brought comes before this answer
    gate.await(MessageId::MyGangRes);
    int counted = 0;
    // The id is compared first, because a payload can only be read as the message type it was
    // written with; && stops before readBody for other frames.
    for (const Frame& frame : gate.heard())
        counted += frame.id == MessageId::ActorUpdateTaskNumAck &&
                   readBody<ActorUpdateTaskNumAck>(frame.payload).ntaskid() == 201;
    // Six requests, but only two different passes, so two victories.
    EXPECT_EQ(counted, 2);
}

// One point of energy returns every 480 seconds: 470 seconds bring nothing, 10 more bring the
// first. Twelve hours would bring 43200 / 480 = 90 points, but 81 + 90 stops at 92.
TEST_F(CaptainTest, EnergyGrowsBackUpToItsLimitAlsoWhileNobodyIsThere) {
    constexpr int energy = 8, before = 80, most = 92;
    // Moves the clock on and returns the energy pushed because of it, or -1 if it didn't change.
    // The times add up from call to call.
    const auto after = [&](int seconds) {
        control("later " + std::to_string(seconds));
        gate.heard().clear();
        gate.ask(MessageId::KeepAlive);
        // The answer to this marks the end of waiting: whatever the KeepAlive caused has been
        // heard by then, so a missing push can be told from a late one.
        gate.ask(MessageId::AskDrillData);
        gate.await(MessageId::DrillData);
        return pushed(energy);
    };
    EXPECT_EQ(after(470), -1);
    EXPECT_EQ(after(10), before + 1);
    EXPECT_EQ(after(12 * 60 * 60), most);
    // Energy is already full, so half a day more changes nothing and nothing is pushed.
    EXPECT_EQ(after(12 * 60 * 60), -1);
    AutoPassInstanceReq sweep;
    sweep.set_ninstanceid(1);
    sweep.set_nmode(0);
    // The sweep uses energy and so makes room again. The hours spent at the limit must not be
    // credited, hence nothing yet after 470 seconds.
    ask<AutoPassInstanceAck>(MessageId::AutoPassInstanceReq, sweep);
    EXPECT_EQ(after(470), -1) << "the wait begins when there is room";
}

// Runs the same course for a hero stage and a trial: fight, buy another fight, sweep, wait for the
// next day, and finally report a fight that began the day before.
TEST_F(AnswersTest, AHeroStageOrATrialIsFoughtOnceADayUnlessItIsBoughtAgain) {
    HInstanceResetReq chapter;
    chapter.set_nchapterid(51);
    SkillInstanceResetReq trial;
    trial.set_nchapterid(401);
    // The requests are held by reference, so chapter and trial have to stay alive as long as the
    // cases. toldWhenFought is the npassinfo expected in a resync after the fight.
    const struct {
        int stage, toldWhenFought;
        MessageId buy;
        const Message& again;
    } cases[] = {{201, 0b111, MessageId::HInstanceResetReq, chapter},
                 {401, 0b1000010, MessageId::SkillInstanceResetReq, trial}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.stage);
        ActorPassIDReq leave;
        leave.set_ntype(1);
        leave.set_linstanceid(one.stage);
        // Asking for a pass doesn't use up the day's fight; only a report or a sweep does. That
        // makes this question harmless between the steps.
        const auto isAllowed = [&] {
            return ask<ActorPassIDAck>(MessageId::ActorPassIDReq, leave).rescode() == 1;
        };
        ActorPassInstanceReq report;
        report.set_ninstanceid(one.stage);
        report.set_nstarcount(1);
        report.set_npassid(ask<ActorPassIDAck>(MessageId::ActorPassIDReq, leave).npassid());
        ASSERT_EQ(ask<ActorPassInstanceAck>(MessageId::ReportStage, report).rescode(), 1);
        EXPECT_FALSE(isAllowed());
        gate.ask(MessageId::ResyncPlayer);
        const auto told = gate.await<InstanceInfoInit>(MessageId::InstanceInfoInit).infoarray();
        EXPECT_TRUE(std::any_of(told.begin(), told.end(), [&](const InstanceInfo& stage) {
            return stage.ninstanceid() == one.stage && stage.npassinfo() == one.toldWhenFought;
        }));

        gate.ask(one.buy, one.again);
        EXPECT_TRUE(isAllowed());
        // The sweep spends the fight just bought, without a pass or a report.
        AutoPassInstanceReq sweep;
        sweep.set_ninstanceid(one.stage);
        sweep.set_nmode(0);
        ask<AutoPassInstanceAck>(MessageId::AutoPassInstanceReq, sweep);
        EXPECT_FALSE(isAllowed());

        // More than the 86400 seconds of a day, so the date changes at whatever hour the test
        // started.
        control("later 100000");
        gate.ask(MessageId::KeepAlive);
        gate.await(MessageId::HeroInstanceResetAck);
        EXPECT_TRUE(isAllowed());

        // The pass is fetched before the day changes and reported after it. The report is still
        // accepted, but the new day's fight remains free.
        report.set_npassid(ask<ActorPassIDAck>(MessageId::ActorPassIDReq, leave).npassid());
        control("later 86400");
        EXPECT_EQ(ask<ActorPassInstanceAck>(MessageId::ReportStage, report).rescode(), 1);
        EXPECT_TRUE(isAllowed()) << "it was yesterday's fight";
    }
}

// Both ways of winning without a battle must raise the same daily mission's count.
TEST_F(AnswersTest, SweepsAndSkippedBattlesCountAsVictoriesToo) {
    constexpr int winStages = 201;
    // A new day sets the count back to zero, so that the numbers expected below are simply 1 and
    // 2.
    control("later 86400");
    gate.ask(MessageId::KeepAlive);
    gate.await(MessageId::HeroInstanceResetAck);
    AutoPassInstanceReq sweep;
    sweep.set_ninstanceid(1);
    sweep.set_nmode(0);
    VIPPassInstanceReq skip;
    skip.set_ninstanceid(1);
    skip.set_nmode(0);
    skip.set_npassid(1);
    int victories = 0;
    // The second pair may leave out its type because the first one spells it; the base class
    // pointer lets one loop send both messages.
    for (const auto& [id, request] :
         {std::pair<MessageId, const Message*>{MessageId::AutoPassInstanceReq, &sweep},
          {MessageId::VIPPassInstanceReq, &skip}}) {
        gate.ask(id, request);
        const auto told = gate.await<ActorUpdateTaskNumAck>(MessageId::ActorUpdateTaskNumAck);
        EXPECT_EQ(told.ntaskid(), winStages);
        EXPECT_EQ(told.ntasknum(), ++victories) << describe(id);
    }
}

// The game may know neither of today's resets nor of the new day.
TEST_F(AnswersTest, ATrialIsSoldAgainOnlyWhenItIsOverAndAsOftenAsAVipMay) {
    constexpr int noneLeft = 63;
    // The rows are one continuous story, not separate cases. Buying before the trial is fought
    // answers 1 but leaves the count alone; after a fight it rises to 1 and then 2, and a third
    // purchase gets noneLeft with a count of 0.
    const struct {
        bool fights;
        int code, bought;
    } cases[] = {{false, 1, 0}, {true, 1, 1}, {false, 1, 1}, {true, 1, 2}, {true, noneLeft, 0}};
    AutoPassInstanceReq sweep;
    sweep.set_ninstanceid(401);
    sweep.set_nmode(0);
    SkillInstanceResetReq again;
    again.set_nchapterid(401);
    for (const auto& [fights, code, bought] : cases) {
        if (fights) ask<AutoPassInstanceAck>(MessageId::AutoPassInstanceReq, sweep);
        const auto answer = ask<SkillInstanceResetAck>(MessageId::SkillInstanceResetReq, again);
        EXPECT_EQ(answer.rescode(), code);
        EXPECT_EQ(answer.nresetcount(), bought);
    }
}

// In both rounds nothing can be called back until a fight has been reported. The second round
// fetches its pass a day before the report.
TEST_F(AnswersTest, ADungeonsSoulsAreCalledBackOnceOneIsGone) {
    constexpr int refused = 19, ingots = 13;
    GangDungeonPassIDReq leave;
    leave.set_ntype(1);
    leave.set_ldungeonid(1);
    ViewGangDungeonReq look;
    look.add_arrdungeon(1);
    UpdateGangDungeonReq callBack;
    callBack.set_dungeonid(1);
    const auto left = [&] {
        return ask<ViewGangDungeonRes>(MessageId::ViewGangDungeonReq, look).arrinfo(0).leftnum();
    };
    for (const int days : {0, 1}) {
        EXPECT_EQ(ask<UpdateGangDungeonRes>(MessageId::UpdateGangDungeonReq, callBack).rescode(), refused);
        EXPECT_EQ(pushed(ingots), -1);
        ActorPassInstanceReq report;
        report.set_ninstanceid(1);
        report.set_npassid(ask<GangDungeonPassIDAck>(MessageId::GangDungeonPassIDReq, leave).npassid());
        // The first round moves the clock by 0 seconds, the second by a whole day between leaving
        // and reporting.
        control("later " + std::to_string(86400 * days));
        EXPECT_EQ(ask<PassGangDungeonRes>(MessageId::ReportGangDungeon, report).rescode(), 1);
        // A fight of today leaves 2 of 3; one that began yesterday leaves today's 3 untouched.
        EXPECT_EQ(left(), days ? 3 : 2) << "yesterday's fight uses up none of today's";
        // Also accepted in the second round, where leftnum stands at 3, so that number doesn't
        // decide whether there is something to call back.
        EXPECT_EQ(ask<UpdateGangDungeonRes>(MessageId::UpdateGangDungeonReq, callBack).rescode(), 1);
    }
}

// Sweeps the same two stages as two players and compares coins and experience.
TEST_F(AnswersTest, AVipGainsMoreInHeroChaptersAlone) {
    const auto gains = [&](int stage) {
        AutoPassInstanceReq sweep;
        sweep.set_ninstanceid(stage);
        sweep.set_nmode(0);
        const auto prizes = ask<AutoPassInstanceAck>(MessageId::AutoPassInstanceReq, sweep);
        return std::pair(prizes.nprizemoney(), prizes.nprizeexp());
    };
    const auto ordinary = gains(1), hero = gains(201);  // at VIP 6
    // The connection changes to another player here, so the first player's gains had to be
    // collected before.
    enter(gate, "local-captain", 102);
    EXPECT_EQ(ordinary, gains(1));
    const auto [coins, exp] = gains(201);
    // Six tenths more, in whole numbers. Multiplying first matters: 7 * 16 / 10 is 11, while 16 /
    // 10 alone would already be cut to 1.
    EXPECT_EQ(hero, std::pair(coins * 16 / 10, exp * 16 / 10));
}

// The list offers four rivals directly ahead and a fifth much further up. Attacking the first is
// free, attacking the fifth costs ingots.
TEST_F(CaptainTest, OnlyTheLeapOnTheLadderCostsIngots) {
    constexpr int ingots = 13, leap = 4;
    for (const int slot : {0, leap}) {
        control("later 600");  // the rest after a defeat
        const auto list = ask<LadderList>(MessageId::AskLadder);
        ASSERT_EQ(list.ranker_size(), 5);
        // For somebody at rank 10 these would be 6, 7, 8 and 9, while the fifth would have to be
        // better than 5.
        for (int i = 0; i < leap; ++i) EXPECT_EQ(list.ranker(i).rank(), list.myrank() - leap + i);
        EXPECT_LT(list.ranker(leap).rank(), list.myrank() / 2);
        // Id and rank are both taken from the list just received; it is fetched anew in each
        // round, since a fight may change the ranks.
        PVP attack;
        attack.set_actorid(list.ranker(slot).actorid());
        attack.set_rank(list.ranker(slot).rank());
        EXPECT_EQ(ask<ReplayRes>(MessageId::FightLadder, attack).rescode(), 1);
        // The leap takes 188 of 320 ingots and leaves 132. The ordinary attack must not push the
        // ingots at all.
        EXPECT_EQ(pushed(ingots), slot == leap ? 320 - 188 : -1);
    }
}

// Card 13 is fed to card 3. The order of the frames is part of the contract: the changed card has
// to come before the reply.
TEST_F(AnswersTest, GrowthPushesTheCardBeforeTheReplyThatListsWhatWasConsumed) {
    CardDevour request;
    request.set_maincard(3);
    request.add_cards(13);
    EXPECT_EQ(ask<CardDevourRes>(MessageId::CardDevour, request).cards(0), 13);
    // An assertion rather than an expectation, because the next line reads this payload as a
    // GoodsPropUpdate.
    ASSERT_EQ(gate.heard().front().id, MessageId::GoodsChanged);
    EXPECT_EQ(readBody<GoodsPropUpdate>(gate.heard().front().payload).dbid(), 3);
    EXPECT_NE(ask<CardDevourRes>(MessageId::CardDevour, request).rescode(), 1) << "card 13 is gone";
}

// The game shows beforehand what it will cost and bring.
TEST_F(MentorTest, RaisingAndPartingCostAndBringWhatTheGameShows) {
    CardRebirth rebirth;
    rebirth.set_card(3);
    rebirth.set_keeplevel(0);
    rebirth.add_itemid(18);
    EXPECT_NE(ask<CardRebirthRes>(MessageId::CardRebirth, rebirth).rescode(), 1) << "another general";
    // Only a copy of the same general will do: 4 is one, 18 wasn't. The refused attempt has cost
    // nothing, as the coins pushed after this one show.
    rebirth.set_itemid(0, 4);
    EXPECT_EQ(ask<CardRebirthRes>(MessageId::CardRebirth, rebirth).rescode(), 1);
    EXPECT_EQ(pushed(7), 298000);
    EXPECT_NE(ask<CardRebirthRes>(MessageId::CardRebirth, rebirth).rescode(), 1) << "the copy is gone";

    // A general who is in line or wears something is passed over, but the rest of the sale goes
    // through. Only number 16 is sold, for 1500 * 2 coins.
    SaleGoodsReq sale;
    sale.add_lgoodsdbid(1);   // in line
    sale.add_lgoodsdbid(19);  // wears a sword
    sale.add_lgoodsdbid(16);
    EXPECT_EQ(ask<SaleGoodsAck>(MessageId::SaleGoodsReq, sale).goodsarr_size(), 1);
    EXPECT_EQ(pushed(7), 298000 + 1500 * 2);

    SplitCardReq parting;
    parting.add_arrcarddbid(17);  // five stars, level 2
    parting.set_ltype(0);
    const auto parts = ask<SplitCardAck>(MessageId::SplitCardReq, parting);
    EXPECT_EQ(parts.cardpoint(), 280);
    // 20 * 100 / 16 is 125, which makes 4125 with the 4000. Seven tenths of that are 2887.5, cut
    // to 2887.
    EXPECT_EQ(parts.cardcoin(), 2887);  // of 4000 and 20 * 100 / 16
    EXPECT_NE(ask<SplitCardAck>(MessageId::SplitCardReq, parting).rescode(), 1);

    CardChipExchangeReq call;
    // Five chips are missing, fewer than the 12 universal ones, so these fill the gap. The second
    // call fails because the chips have been used.
    call.add_arrchipdbid(61);  // 25 of 30, and 12 universal ones
    call.set_iscommonchip(0);
    EXPECT_EQ(ask<CardChipExchangeAck>(MessageId::CardChipExchangeReq, call).ncardid(), 20);
    EXPECT_NE(ask<CardChipExchangeAck>(MessageId::CardChipExchangeReq, call).rescode(), 1);
}

// Two thousand million still fits an int, so this tests a lack of coins and not an overflow. The
// code is 2, unlike the 19 of other refusals, and no coins are pushed.
TEST_F(AnswersTest, WhatCannotBePaidIsRefusedAndChangesNothing) {
    GangDonate request;
    request.set_money(2000000000);
    EXPECT_EQ(ask<GangDonateRes>(MessageId::GangDonate, request).rescode(), 2);
    EXPECT_EQ(pushed(7), -1);
}

// A gift of several parts must fail as a whole if one part can't be given. The later success shows
// that the earlier refusals took nothing.
TEST_F(AnswersTest, AGiftIsTakenWholeOrNotAtAll) {
    constexpr int coins = 7, fighter = 1, worn = 31, material = 201, refused = 19;
    // Works for items, cards and equipment alike, as their repeated fields offer the same calls.
    // Add appends an entry, and rbegin then reaches that same one to set its count.
    const auto item = [](auto* items, int id, int count) {
        items->Add()->set_id(id);
        items->rbegin()->set_count(count);
    };
    GangDonate gift;
    gift.set_money(20000);
    item(gift.mutable_item(), material, 46);  // one more than there is
    EXPECT_EQ(ask<GangDonateRes>(MessageId::GangDonate, gift).rescode(), refused);
    EXPECT_EQ(pushed(coins), -1);
    // A general who fights, a piece that is worn and a negative amount of ingots can't be given.
    GangDonate others[3];
    item(others[0].mutable_card(), fighter, 1);
    item(others[1].mutable_equip(), worn, 1);
    others[2].set_rmb(-5);
    for (const GangDonate& other : others)
        EXPECT_EQ(ask<GangDonateRes>(MessageId::GangDonate, other).rescode(), refused);
    gift.mutable_item(0)->set_count(2);
    // The 20000 coins are worth 2 and the two materials 20 together, 10 for each.
    EXPECT_EQ(ask<GangDonateRes>(MessageId::GangDonate, gift).contrub(), 2 + 20);
    // 2500000 less the 20000 of this one gift.
    EXPECT_EQ(pushed(coins), 2480000);
}

// Members give generals to a guild's guard, who then has a pool and a line of his own. The steps
// depend on each other: give, arrange, then let one general consume another.
TEST_F(AnswersTest, AGuardIsMadeOfWhatMembersGiveHim) {
    constexpr int refused = 19, places = 10;
    ContriNPCCardReq gift;
    gift.set_npcid(2);
    for (const int id : {11, 12, 13, 1}) gift.add_arrcard(id);  // the last one fights
    EXPECT_EQ(ask<ContriNPCCardRes>(MessageId::ContriNPCCardReq, gift).rescode(), refused);
    // The same gift without the fighting general is accepted, so the refusal above hadn't taken
    // the other three away.
    gift.mutable_arrcard()->RemoveLast();
    EXPECT_EQ(ask<ContriNPCCardRes>(MessageId::ContriNPCCardReq, gift).rescode(), 1);
    EXPECT_EQ(ask<ContriNPCCardRes>(MessageId::ContriNPCCardReq, gift).rescode(), refused) << "gone";

    ViewNPCContainerReq look;
    look.set_npcid(2);
    look.set_iscontainer(1);
    // Asks afresh at each call, so that it shows the state after the step before it.
    const auto view = [&] { return ask<ViewNPCContainerRes>(MessageId::ViewNPCContainerReq, look); };
    // Copied, because the reply returned by view lives only until the end of this statement.
    const GoodsContainer pool = view().npccardcontainer();
    ASSERT_EQ(pool.goodsarr_size(), 3);
    // Generals get new ids in the guard's pool. The member's own id 11 therefore means nobody
    // there, as the arrangement below shows.
    const int first = pool.goodsarr(0).dbid(), copy = pool.goodsarr(1).dbid(),
              other = pool.goodsarr(2).dbid();
    // Fills the line up to ten places with 0, which stands for an empty one. {0, first, other}
    // thus puts the first general in the second place, index 1.
    const auto arrange = [&](std::vector<int> ids) {
        GangNPCDrillDataReq line;
        line.set_npcid(2);
        ids.resize(places);
        line.mutable_arrdrilldata()->Add(ids.begin(), ids.end());
        return ask<GangNPCDrillDataAck>(MessageId::GangNPCDrillDataReq, line).rescode();
    };
    EXPECT_EQ(arrange({first, first}), refused);
    EXPECT_EQ(arrange({first, copy}), refused) << "the same general";
    EXPECT_EQ(arrange({first, 11}), refused) << "nobody of his";
    EXPECT_EQ(arrange({0, first, other}), 1);
    EXPECT_EQ(view().szdrilldata(1).ncarddbid(), first);
    EXPECT_GT(view().npcpower(), 0);

    DevourNPCCardReq lesson;
    lesson.set_npcid(2);
    lesson.set_maincard(first);
    lesson.add_arrcards(other);
    EXPECT_EQ(ask<DevourNPCCardRes>(MessageId::DevourNPCCardReq, lesson).rescode(), refused) << "in line";
    // The copy isn't in line, so it may be consumed. Of the three generals in the pool two remain.
    lesson.set_arrcards(0, copy);
    EXPECT_EQ(ask<DevourNPCCardRes>(MessageId::DevourNPCCardReq, lesson).rescode(), 1);
    EXPECT_EQ(view().npccardcontainer().goodsarr_size(), 2);
}

// Claiming the letter adds 5000 coins to the 2500000. The second claim is refused and pushes no
// coins.
TEST_F(AnswersTest, MailAttachmentsArriveOnce) {
    UpdateMailState claim;
    claim.set_id(1);
    claim.set_state(2);
    EXPECT_EQ(ask<UpdateMailStateRes>(MessageId::UpdateMailState, claim).rescode(), 1);
    EXPECT_EQ(pushed(7), 2505000);
    EXPECT_NE(ask<UpdateMailStateRes>(MessageId::UpdateMailState, claim).rescode(), 1);
    EXPECT_EQ(pushed(7), -1);
}

// The only players and guilds are the test's own.
struct SmallWorldTest : AnswersTest {
    // Replaces the server's world by the given text, so a player has to enter again afterwards.
    // The text must be in protobuf's text format and is completed by an empty newcomer.
    void begin(const std::string& world) {
        // The stream is a temporary that closes at the end of this statement, so the file is
        // complete before the server is told to read it.
        std::ofstream(folder_.path() + "players.txt") << world << R"( newcomer { name: "" })";
        control("world " + folder_.path() + "players.txt");
    }
    // A member, so that the file exists for as long as the test runs and is removed with the
    // fixture.
    engine::TemporaryDirectory folder_;
};

// Sixty generals are meant to leave no room for another. The letter brings only coins, so the
// claim must succeed all the same, and the purse goes from nothing to 500.
TEST_F(SmallWorldTest, ALetterWithCoinsNeedsNoRoomForGenerals) {
    std::string generals;
    for (int i = 0; i < 60; ++i) generals += "goods { model: 1 } ";
    begin(
        R"(players { role: 1 account: "a" name: "A" mails { id: 1 type: 0 title: "" tick: 0 content: "" state: 0
             sender: "" cash: 500 } )" +
        generals + "}");
    enter(gate, "a", 1);
    UpdateMailState claim;
    claim.set_id(1);
    claim.set_state(2);
    EXPECT_EQ(ask<UpdateMailStateRes>(MessageId::UpdateMailState, claim).rescode(), 1);
    EXPECT_EQ(pushed(7), 500);
}

TEST_F(SmallWorldTest, NobodyIsLeftToAvengeARaidOnWhenItsGuildEnds) {
    // One number serves as account, role, guild and leader, which gives a guild with a single
    // member who also leads it. His quitting therefore ends the guild.
    const auto guild = [](const std::string& id) {
        return "players { name: 'P' guild_position: 7 account: '" + id + "' role: " + id + " guild: " + id +
               " } guilds { info { gangname: '' ganglevel: 1 membercount: 1 contribution: 0 notice: '' rank: "
               "0 "
               "weekcontrib: 0 leadername: 'P' canjoin: 0 banquetopentime: 0 banquettimes: 0 gangid: " +
               id + " leaderid: " + id + " } } ";
    };
    begin(guild("1") + guild("2"));
    enter(gate, "1", 1);
    // By the next day guild 1 has a raid to avenge, and guild 2 is the only other one there.
    control("later 86400");
    const auto raids = [&] {
        return ask<GangRevengeLogAck>(MessageId::GangRevengeLogReq, GangRevengeLogReq()).arrlog_size();
    };
    EXPECT_EQ(raids(), 1);
    enter(gate, "2", 2);
    EXPECT_EQ(ask<GangQuitRes>(MessageId::QuitGang).rescode(), 1);
    // The log is read through the same connection, so it has to change back to the first player.
    enter(gate, "1", 1);
    EXPECT_EQ(raids(), 0);
}

// As after a while with a clock that was ahead.
TEST_F(SmallWorldTest, NobodyWaitsForWhatBeginsInTheFuture) {
    begin(R"(players { role: 1 account: "a" name: "A" rest_until: 2000000000
                       morale: 1 spirits_since: 2000000000 })");
    enter(gate, "a", 1);
    // The end of the rest lies far ahead of the clock. Counting down to it would shut the player
    // out for years, so no wait is told at all.
    EXPECT_EQ(ask<PVPLoseCD>(MessageId::AskLoseCD).losecd(), 0);
    const auto spirits = [&] {
        gate.ask(MessageId::AskSelfPVPInfo);
        return gate.await<Morale>(MessageId::Morale).morale();
    };
    EXPECT_EQ(spirits(), 1);
    // Half an hour brings one more, so the time is counted from now and not from the moment in the
    // future.
    control("later 1800");
    EXPECT_EQ(spirits(), 2);
}

// Each step of 3700 seconds is enough for the last banquet to end, while the three attempts at
// 12:00, 13:01 and 14:03 still fall on one day. The third is thus refused for the day's limit and
// not because one is on.
TEST_F(AnswersTest, AGuildHoldsTwoBanquetsADay) {
    constexpr int enoughForToday = 821;
    control("time 1735560000");  // noon
    for (const int code : {1, 1, enoughForToday}) {
        gate.ask(MessageId::OpenBangquet);
        EXPECT_EQ(gate.await<OpenBangquetRes>(MessageId::OpenBangquetRes).rescode(), code);
        control("later 3700");
    }
}

TEST(Tables, StayAsTheServersFoundThemAtTheirStart) {
    const engine::TemporaryDirectory folder;
    const auto write = [&](const char* table, const char* text) {
        std::ofstream(folder.path() + table + ".json") << text;
    };
    write("tavern", R"([{"price": 100}])");
    // The closing bracket is left out on purpose; a table that can't be parsed must count as
    // empty.
    write("guild", R"([{"price": 100})");
    stand_in::Tables tables(folder.path());
    // Written after the tables were loaded, so the price must still be 100.
    write("tavern", R"([{"price": 300}])");
    EXPECT_EQ(stand_in::number(tables.table("tavern")[0], "price"), 100);
    // A broken file and a missing one look the same to the caller: a null value, not an error.
    for (const char* empty : {"guild", "nowhere"}) EXPECT_TRUE(tables.table(empty).isNull()) << empty;
    EXPECT_TRUE(stand_in::Tables(folder.path() + "nowhere").table("tavern").isNull());
}

// The gem house stays shut while it doesn't know of each.
TEST_F(SmallWorldTest, AnOldGameGetsTheSeamsThatItLacks) {
    // The stored list has three entries. The reply keeps them in their places and adds zeros up to
    // six.
    begin(R"(players { role: 1 account: "a" name: "A" tower_lights: [1, 0, 1] })");
    enter(gate, "a", 1);
    const auto lights = ask<StoneFindDataAck>(MessageId::StoneFindDataReq, StoneFindDataReq()).finddata();
    EXPECT_EQ(std::vector<int>(lights.begin(), lights.end()), (std::vector<int>{1, 0, 1, 0, 0, 0}));
}

TEST(Purse, StaysAtTheHighestNumber) {
    constexpr int most = std::numeric_limits<int>::max();
    stand_in::World world("", "server/players.txt", TABLES);
    stand_in::Town town{world, {}, {}, {}, {}, {}, {}};
    // No client is needed here, so the connection gets -1 in place of a socket.
    stand_in::Connection nobody(-1);
    stand_in::Session session(stand_in::ServerKind::Gate, town, nobody);
    session.player = world.player(101);
    // Adding the greatest int to a purse with something in it would overflow, which is undefined
    // for signed numbers. The sum has to stop at the limit.
    session.change(stand_in::COINS, most);
    EXPECT_EQ(stand_in::trait(*session.player, stand_in::COINS), most);
}

// Pins the health of a general with 100 rebirths to a fixed number, so that a change in how
// rebirths are limited or weighed shows up here.
TEST(Strength, OfAGeneralRebornTooOftenIsWhatTheGameReckons) {
    stand_in::World world("", "server/players.txt", TABLES);
    stand_in::Goods general;
    general.set_model(1);
    general.set_level(100);
    general.set_stars(1);
    general.set_rank(3);
    general.set_rebirths(100);
    EXPECT_EQ(strengthOf(general, {}, world).health, 23886000);
}

// Twenty letters of 4000 characters make 80000 bytes of text, and the mailbox may come in several
// parts, the last of which has isend set.
TEST_F(AnswersTest, AMailboxArrivesWholeHoweverFullItIs) {
    constexpr int letters = 20;
    SendMail letter;
    letter.set_title("A long story");
    letter.set_recver("Lin Yue");
    letter.set_content(std::string(4000, 'x'));
    for (int i = 0; i < letters; ++i) ask<SendMailRes>(MessageId::SendMail, letter);
    auto part = ask<GetMailRes>(MessageId::GetMail);
    int told = part.mail_size();
    // The body fetches the next part before the step adds its letters; the first part was counted
    // above. HasFailure ends the loop if a part fails to arrive, as isend might then never be
    // seen.
    for (; !part.isend() && !HasFailure(); told += part.mail_size())
        part = gate.await<GetMailRes>(MessageId::GetMailRes);
    // Five letters were there before.
    EXPECT_EQ(told, 5 + letters);
}

// Strengthening one piece completes mission 4. Claiming it removes that mission and adds number 5,
// so a second claim finds nothing to reward.
TEST_F(AnswersTest, AMissionCompletesIsRewardedOnceAndLeadsToTheNext) {
    EnhanceEquipReq strengthen;
    strengthen.set_lequipdbid(33);
    ASSERT_EQ(ask<EnhanceEquipAck>(MessageId::EnhanceEquipReq, strengthen).rescode(), 1);
    const auto state = gate.await<ActorUpdateTaskAck>(MessageId::ActorUpdateTaskAck);
    EXPECT_EQ(state.ntaskid(), 4);
    EXPECT_EQ(state.ntaskstate(), 6);
    ActorFinishTaskReq claim;
    claim.set_ntaskid(4);
    EXPECT_EQ(ask<ActorFinishTaskAck>(MessageId::ActorFinishTaskReq, claim).rescode(), 1);
    EXPECT_EQ(gate.await<ActorTaskDeleteAck>(MessageId::ActorTaskDeleteAck).ntaskid(), 4);
    EXPECT_EQ(gate.await<ActorTaskAddAck>(MessageId::ActorTaskAddAck).ntaskid(), 5);
    EXPECT_NE(ask<ActorFinishTaskAck>(MessageId::ActorFinishTaskReq, claim).rescode(), 1);
}

TEST_F(AnswersTest, FightsInTheSeasonAndOnTheLadderCountForTheArenasMission) {
    constexpr int inTheArena = 205;
    control("time 1735560000");  // a Monday's noon
    gate.ask(MessageId::KeepAlive);
    // The next day starts the mission's count at zero, which the loop below relies on.
    control("later 86400");
    const PVPRank rival = ask<LadderList>(MessageId::AskLadder).ranker(0);
    PVP attack;
    attack.set_actorid(rival.actorid());
    attack.set_rank(rival.rank());
    int fights = 0;
    // Both kinds of fight take the same message and raise the same count: 1 after the season's
    // fight, 2 after the ladder's.
    for (const MessageId fight : {MessageId::FightSeason, MessageId::FightLadder}) {
        gate.ask(fight, attack);
        const auto counted = gate.await<ActorUpdateTaskNumAck>(MessageId::ActorUpdateTaskNumAck);
        EXPECT_EQ(counted.ntaskid(), inTheArena);
        EXPECT_EQ(counted.ntasknum(), ++fights);
    }
}

// Opens a chest and then lets two days begin, after which points, chests and missions must be back
// at their start.
TEST_F(AnswersTest, TheDaysMissionsAndChestsBeginAnewAtMidnight) {
    constexpr int points = 20, chests = 21, done = 203, isNew = 3;
    ActivePointBonusReq chest;
    chest.set_lid(1);
    EXPECT_EQ(ask<ActivePointBonusAck>(MessageId::ActivePointBonusReq, chest).rescode(), 1);
    // Opened chests are bits of one number: chest 1 sets bit 1, which is 0b10.
    EXPECT_EQ(pushed(chests), 0b10);
    EXPECT_NE(ask<ActivePointBonusAck>(MessageId::ActivePointBonusReq, chest).rescode(), 1);
    for (const int days : {1, 2}) {
        control("time " + std::to_string(1600000000 + 86400 * days));
        gate.ask(MessageId::KeepAlive);
    }
    gate.await(MessageId::HeroInstanceResetAck);
    EXPECT_EQ(pushed(points), 0);
    EXPECT_EQ(pushed(chests), 0);
    // Looks through everything heard, as the new day brings many frames. The id is checked before
    // the payload is read as this type.
    const auto state = std::find_if(gate.heard().begin(), gate.heard().end(), [](const Frame& frame) {
        return frame.id == MessageId::ActorUpdateTaskAck &&
               readBody<ActorUpdateTaskAck>(frame.payload).ntaskid() == done;
    });
    // Has to stop the test here, since the end iterator mustn't be dereferenced below.
    ASSERT_NE(state, gate.heard().end());
    EXPECT_EQ(readBody<ActorUpdateTaskAck>(state->payload).ntaskstate(), isNew);
}

TEST_F(AnswersTest, NobodyIsInvitedWithoutABedForHim) {
    constexpr int tavern = 1002, tenGuests = 2, noRoom = 500, most = 20;
    ActorActivityReq invitation;
    invitation.set_nactivityid(tavern);
    invitation.set_nreqtype(tenGuests);
    int code = 1;
    // Invites until the answer is no longer 1. The limit of 20 attempts ends the loop even if room
    // never ran out, and the check of the code then fails.
    for (int i = 0; i < most && code == 1; ++i)
        code = ask<ActorActivityAck>(MessageId::ActorActivityReq, invitation).rescode();
    EXPECT_EQ(code, noRoom);
    EXPECT_EQ(pushed(13), -1) << "it cost nothing";
}

// The entry is asked for twice on each of two days, but the count only goes from 5 to 6. The
// calendar, another activity, must tell the same number.
TEST_F(AnswersTest, ComingToPlaySignsInOnceADay) {
    ActorActivityReq entry;
    entry.set_nactivityid(24);
    entry.set_nreqtype(-1);
    for (const int days : {5, 6}) {
        control("time " + std::to_string(1600000000 + 86400 * days));
        for (int again = 0; again < 2; ++again) gate.ask(MessageId::ActorActivityReq, entry);
        const auto result = gate.await<ActorActivityResultAck>(MessageId::ActorActivityResultAck);
        EXPECT_EQ(result.nactivitydata(), days);
        EXPECT_EQ(result.nprizeflag(), 0b11110);
    }
    EXPECT_EQ(pushed(7), 2508000);
    ActorActivityDataReq calendar;
    calendar.set_nactivityid(51);
    EXPECT_EQ(ask<ActorActivityDataAck>(MessageId::ActorActivityDataReq, calendar).nactivitydata(), 6);
}

TEST_F(AnswersTest, TwoPlayersWriteAndTalkToEachOther) {
    // Chat runs on a port of its own, so the second player needs two connections: one to the gate
    // for mail and one to hear chat lines.
    Client other = connect(&Ports::gate), chat(servers_.ports().chat, nullptr);
    enter(other, "local-captain", 102);
    chat.ask(MessageId::Rapid, rapidOf(logIn("local-captain")));
    chat.await(MessageId::ChatRapidRes);

    SendMail mail;
    mail.set_title("Hello");
    mail.set_recver("Qiao An");
    // The percent sign and the characters beyond ASCII must come back unchanged, neither taken for
    // a format nor broken in their encoding.
    mail.set_content("100% 你好");
    EXPECT_EQ(ask<SendMailRes>(MessageId::SendMail, mail).rescode(), 1);
    // The receiver is told about new mail without having asked.
    other.await(MessageId::NewMailCount);
    other.ask(MessageId::GetMail);
    const auto mailbox = other.await<GetMailRes>(MessageId::GetMailRes);
    EXPECT_EQ(mailbox.mail().rbegin()->content(), "100% 你好");

    ChatMessage line;
    line.set_type(CHAT_TYPE_PRIVATE);
    line.set_groupid(0);
    line.set_context("Are you there?");
    line.set_name("Qiao An");
    EXPECT_EQ(ask<ChatMessageRes>(MessageId::SendChatLine, line).rescode(), 1);
    // The name changes its meaning on the way: sent, it is the receiver's; delivered, it is the
    // sender's.
    EXPECT_EQ(chat.await<ChatMessage>(MessageId::ChatLine).name(), "Lin Yue");
    line.set_name("Nobody");
    EXPECT_NE(ask<ChatMessageRes>(MessageId::SendChatLine, line).rescode(), 1);
}

TEST_F(AnswersTest, TheBossFallsForEveryone) {
    control("time 1600000200");  // within a raid: they pause at the end of each hour
    Client other = connect(&Ports::gate);
    enter(other, "local-captain", 102);
    AttWorldBossReq request;
    request.set_ninstanceid(1);
    const auto attack = ask<AttWorldBossAck>(MessageId::AttWorldBossReq, request);
    ActorPassInstanceReq report;
    report.set_ninstanceid(1);
    report.set_npassid(attack.npassid());
    // Five more than the boss has left, so this one report is sure to finish him.
    report.set_ntotaldmg(attack.ncurhp() + 5);
    EXPECT_EQ(ask<WorldBossPassAck>(MessageId::ReportWorldBoss, report).nisender(), 1);
    // The other player did not fight, but is told too, along with the name of whoever struck last.
    EXPECT_EQ(other.await<WorldBossEndAck>(MessageId::WorldBossEndAck).szender(), "Lin Yue");
    EXPECT_NE(ask<AttWorldBossAck>(MessageId::AttWorldBossReq, request).rescode(), 1);
}

// The fight begins at 49 minutes past the hour and is reported 200 seconds later, when no new one
// may start. Its damage must still be counted.
TEST_F(AnswersTest, WhoeverFightsTheBossAsTheRaidEndsIsRankedWithTheOthers) {
    constexpr int damage = 30000000, lastMinute = 1600001340;
    control("time " + std::to_string(lastMinute));
    AttWorldBossReq request;
    request.set_ninstanceid(1);
    ActorPassInstanceReq report;
    report.set_ninstanceid(1);
    report.set_npassid(ask<AttWorldBossAck>(MessageId::AttWorldBossReq, request).npassid());
    report.set_ntotaldmg(damage);
    control("later 200");
    EXPECT_NE(ask<AttWorldBossAck>(MessageId::AttWorldBossReq, request).rescode(), 1) << "too late";
    ask<WorldBossPassAck>(MessageId::ReportWorldBoss, report);
    WorldBossPrizeResultReq look;
    look.set_ninstanceid(1);
    // The prizes must be the same right after the report and a while later. 30000000 damage / 500
    // gives 60000 coins, and the first rank adds 100000.
    for (const int seconds : {0, 200}) {
        control("later " + std::to_string(seconds));
        const auto prizes = ask<WorldBossPrizeResultAck>(MessageId::WorldBossPrizeResultReq, look);
        EXPECT_EQ(prizes.ntotalmoney(), damage / 500);
        EXPECT_EQ(prizes.nrankmoney(), 100000) << "nobody did more";
    }
}

TEST_F(AnswersTest, FullForceWaitsForTheNextFightWithTheBoss) {
    control("time 1600000200");
    AttWorldBossReq force;
    force.set_ninstanceid(1);
    // Type 1 buys full force without fighting; type 0 below is the fight itself.
    force.set_natttype(1);
    ASSERT_EQ(ask<AttWorldBossAck>(MessageId::AttWorldBossReq, force).rescode(), 1);
    // An hour later the next raid is on, and the force that was paid for must still be there.
    control("later 3600");
    WorldBossInitReq look;
    look.set_ninstanceid(1);
    EXPECT_EQ(ask<WorldBossInitAck>(MessageId::WorldBossInitReq, look).natttype(), 1) << "paid for nothing";
    EXPECT_TRUE(std::none_of(gate.heard().begin(), gate.heard().end(), [](const Frame& frame) {
        return frame.id == MessageId::ActorUpdateTaskNumAck;
    })) << "it is no fight, and completes no mission";
    force.set_natttype(0);
    ActorPassInstanceReq report;
    report.set_ninstanceid(1);
    report.set_npassid(ask<AttWorldBossAck>(MessageId::AttWorldBossReq, force).npassid());
    gate.ask(MessageId::ReportWorldBoss, report);
    EXPECT_EQ(gate.await<ActorUpdateTaskNumAck>(MessageId::ActorUpdateTaskNumAck).ntaskid(), 206);
}

TEST_F(AnswersTest, GemsMoveBetweenTheBagAndSockets) {
    EquipEmbedStoneReq set;
    set.set_lequipdbid(31);
    set.set_lslotindex(1);
    set.set_lstonedbid(73);
    EXPECT_EQ(ask<EquipEmbedStoneAck>(MessageId::EquipEmbedStoneReq, set).lstonedbid(), 73);
    set.set_lslotindex(3);
    set.set_lstonedbid(72);
    // Of the two attempts only the one at an open socket works; the gem stays outside here.
    EXPECT_NE(ask<EquipEmbedStoneAck>(MessageId::EquipEmbedStoneReq, set).rescode(), 1) << "not opened yet";
    EquipUnEmbedStoneReq free;
    free.set_lequipdbid(31);
    free.set_lslotindex(1);
    EXPECT_EQ(ask<EquipUnEmbedStoneAck>(MessageId::EquipUnEmbedStoneReq, free).rescode(), 1);
    const auto& heard = gate.heard();
    // The gem taken out returns to the bag as newly created goods.
    EXPECT_TRUE(std::any_of(heard.begin(), heard.end(),
                            [](const Frame& frame) { return frame.id == MessageId::GoodsCreated; }));
}

TEST_F(AnswersTest, AGuildTellsWhatItsMembersGaveToday) {
    GangMemberListReq who;
    who.set_gangid(1);
    const auto leader = [&] { return ask<GangMemberListRes>(MessageId::GangMemberListReq, who).members(0); };
    const GangMember before = leader();
    EXPECT_EQ(before.todaycontrib(), 0);
    GangDonate gift;
    gift.set_money(20000);
    ASSERT_EQ(ask<GangDonateRes>(MessageId::GangDonate, gift).rescode(), 1);
    // 20000 coins count as 2, both for today and in the total.
    EXPECT_EQ(leader().todaycontrib(), 2);
    EXPECT_EQ(leader().contrib(), before.contrib() + 2);
}

// Tries the same guild requests first as a plain recruit and then as a deputy. The deputy may
// change the settings and dismiss a member, but not promote, hand over the guild or dismiss its
// leader.
TEST_F(AnswersTest, AGuildObeysWhoeverHasTheRightAndTellsWhomItConcerns) {
    constexpr int captain = 102, refused = 19, deputy = 6;
    Client other = connect(&Ports::gate);
    enter(other, "local-captain", captain);
    // Sends a request whose type isn't known here. The message table leads to the reply's kind,
    // whose prototype makes the body, and reflection reads the code; the reply must therefore have
    // an int32 field named rescode.
    const auto code = [&](MessageId id, const Message& request) {
        const MessageKind* reply = findMessage(findMessage(id)->replies[0]);
        other.heard().clear();
        other.ask(id, request);
        std::unique_ptr<Message> body(reply->body->New());
        readBody(other.await(reply->id).payload, *body);
        return body->GetReflection()->GetInt32(*body, body->GetDescriptor()->FindFieldByName("rescode"));
    };
    JoinGangByID join;
    join.set_gangid(1);
    ASSERT_EQ(code(MessageId::JoinGangByID, join), 1);
    EXPECT_EQ(gate.await<MyGangRes>(MessageId::MyGangRes).info().membercount(), 7);
    GangMemberListReq who;
    who.set_gangid(1);
    // Second from the end of the list: the cases need a member who is neither the leader nor the
    // player who has just joined.
    const int recruit =
        ask<GangMemberListRes>(MessageId::GangMemberListReq, who).members().rbegin()[1].actorid();

    GangSetting notice;
    notice.set_notice("Hello");
    notice.set_allowjoin(true);
    ElevateReq elevate;
    elevate.set_actorid(recruit);
    elevate.set_position(deputy);
    GangDemise demise;
    demise.set_actorid(recruit);
    KickMemberReq kick, kickLeader;
    kick.set_actorid(recruit);
    kickLeader.set_actorid(101);
    // The last case really removes the recruit when a deputy asks, so the others, which name him
    // too, must come before it.
    const struct {
        MessageId id;
        const Message& request;
        int asRecruit, asDeputy;
    } cases[] = {{MessageId::GangSetting, notice, refused, 1},
                 {MessageId::ElevateReq, elevate, refused, refused},
                 {MessageId::GangDemise, demise, refused, refused},
                 {MessageId::KickMemberReq, kickLeader, refused, refused},
                 {MessageId::KickMemberReq, kick, refused, 1}};
    for (const auto& one : cases) EXPECT_EQ(code(one.id, one.request), one.asRecruit) << describe(one.id);
    // The cases refer to this same message. It is borrowed to promote the captain and must name
    // the recruit again before the second run.
    elevate.set_actorid(captain);
    EXPECT_EQ(ask<ElevateRes>(MessageId::ElevateReq, elevate).rescode(), 1);
    EXPECT_EQ(other.await<MyGangRes>(MessageId::MyGangRes).position(), deputy);
    elevate.set_actorid(recruit);
    for (const auto& one : cases) EXPECT_EQ(code(one.id, one.request), one.asDeputy) << describe(one.id);
}

// The clock is set during construction, so the player enters a world in which the week is just
// beginning.
struct SeasonLife : AnswersTest {
    SeasonLife() : AnswersTest("local-veteran", 101, {}, "time 1735516800") {}  // a Monday
};

// Follows one season from Monday to Sunday and the next one up to its end. The times are absolute,
// so they must only go forward.
TEST_F(SeasonLife, PassesFromFightsToPrizesAndBeginsAnew) {
    constexpr int monday = 1735516800, day = 86400, hour = 3600, refused = 19;
    const auto isOpen = [&] {
        return !ask<PointPVPStartTime>(MessageId::AskSeasonTime, PointPVPStartTime()).shutdown();
    };
    const auto fight = [&] {
        PVP attack;
        attack.set_actorid(105);
        attack.set_isinfull(false);
        return ask<PVPRes>(MessageId::FightSeason, attack).rescode();
    };
    const auto claim = [&](int award) {
        ActorActivityReq request;
        request.set_nactivityid(120);
        request.set_nreqtype(award);
        return ask<ActorActivityAck>(MessageId::ActorActivityReq, request).rescode();
    };
    control("time " + std::to_string(monday + 600));
    EXPECT_FALSE(isOpen());
    // Ten minutes after midnight the season was still shut; an hour after it is open.
    control("time " + std::to_string(monday + hour));
    EXPECT_TRUE(isOpen());
    EXPECT_EQ(fight(), 1);
    EXPECT_EQ(claim(3), 1) << "340 points are enough for 300";
    EXPECT_EQ(claim(3), refused) << "only once";
    EXPECT_EQ(claim(5), refused) << "it takes 800 points";
    // On Sunday fighting is over and the prizes for places are given out, but award 21 belongs to
    // somebody better placed.
    control("time " + std::to_string(monday + 6 * day + hour));
    EXPECT_EQ(fight(), refused);
    EXPECT_EQ(claim(21), refused) << "others are the best";
    control("time " + std::to_string(monday + 7 * day + hour));
    EXPECT_EQ(claim(1), refused) << "everybody begins with 0 points";
    // Has to be read before the next ask, which starts a new list of heard frames.
    const int round = pushed(19);
    EXPECT_EQ(ask<PointPVPStartTime>(MessageId::AskSeasonTime, PointPVPStartTime()).season(), round);
    for (int victory = 1; victory <= 4; ++victory) {
        EXPECT_EQ(fight(), 1);
        const auto& heard = gate.heard();
        // The reward comes with the third victory and not again with the fourth. Only the frames
        // of the latest fight are counted.
        EXPECT_EQ(std::count_if(heard.begin(), heard.end(),
                                [](const Frame& frame) { return frame.id == MessageId::Reward; }),
                  victory == 3)
            << "for three in a row";
    }
    const int place = ask<SelfPVPInfo>(MessageId::AskSelfPVPInfo, PointPVPStartTime()).rankid();
    // Awards from 21 on go by place. During the week even one's own is refused; on the second
    // Sunday the neighbouring one still is.
    EXPECT_EQ(claim(21 + place), refused) << "the season is not over";
    control("time " + std::to_string(monday + 13 * day + hour));
    EXPECT_EQ(claim(22 + place), refused) << "another one's";
}

// Neither nonsense nor a flood of requests from one client may disturb the other one.
TEST_F(AnswersTest, WhoAsksForHarmHarmsNobodyElse) {
    Client other = connect(&Ports::gate);
    enter(other, "local-captain", 102);
    OnEquipReq ring;
    // A piece of equipment can't be worn by itself or by another piece; only a general can wear
    // it.
    for (const int wearer : {33, 31}) {  // itself, and another piece
        ring.set_lequipdbid(33);
        ring.set_lcarddbid(wearer);
        EXPECT_NE(ask<OnEquipAck>(MessageId::OnEquipReq, ring).rescode(), 1);
    }
    // Asking on and on without ever reading.
    constexpr int asked = 5000;
    for (int i = 0; i < asked; ++i) gate.ask(MessageId::ResyncPlayer);
    // The second player must still be served while the first one's answers pile up unread.
    other.ask(MessageId::KeepAlive);
    other.ask(MessageId::AskDrillData);
    other.await(MessageId::DrillData);
    // Fewer answers than requests show that the server gave up on the client that didn't read,
    // instead of storing replies without end.
    EXPECT_LT(gate.countUntilEnd(MessageId::InstanceInfoInit), asked);
}
