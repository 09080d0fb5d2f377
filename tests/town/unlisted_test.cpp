// Screens that open by name alone.

#include <gmock/gmock.h>

#include "Classes/UI/chapter/qx_chapter_layer.h"
#include "Classes/UI/everyday/qian_dao_panel.h"
#include "Classes/UI/everyday/qx_first_week_layer.h"
#include "Classes/UI/profile/top_layer.h"
#include "Classes/UI/season/points_ranks.h"
#include "Classes/UI/settings/bind_mobile_layer.h"
#include "Classes/app/screens.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "engine/io/http.h"
#include "tests/town/player.h"

namespace {

using testing::HasSubstr;
using testing::Not;

// The own player's id comes from the saved login, so the role id must be set before this is
// called. The others get 5001 to 5060, which cannot collide with the small role ids used here.
RankListDataAck ranking(int kind, int ownRank) {
    RankListDataAck list;
    list.set_ltype(kind);
    for (int rank = 1; rank <= 60; ++rank) {
        LevelRankData& player = *list.add_levelrank();
        player.set_nrank(rank);
        player.set_lactorid(rank == ownRank ? savedLogin().nroleid() : 5000 + rank);
        player.set_szactorname("Player " + std::to_string(rank));
    }
    return list;
}

// A list that arrives for a kind not on show is kept but not displayed: kind 4 leaves the rank at
// 0 until it is chosen.
TEST(Rankings, KeepOneListForEachKind) {
    Townsman player(5);
    savedLogin().set_nroleid(7);
    TopLayer* page = Townsman::shows(TopLayer::create());
    Townsman::hears(MessageId::RankListDataAck, ranking(4, 2));
    EXPECT_EQ(page->myRank(), 0);
    EXPECT_THAT(textsOn(page), Not(HasSubstr("Player 4")));
    // Kind 3 is the one the page opens with. The kind 9 list after it has the player in first
    // place, so a page that showed whatever came last would say 1 instead of 57.
    Townsman::hears(MessageId::RankListDataAck, ranking(3, 57));
    Townsman::hears(MessageId::RankListDataAck, ranking(9, 1));
    EXPECT_EQ(page->myRank(), 57);
    // No message follows the choice, so the rank 2 must come from the list that arrived first.
    page->choose(4);
    EXPECT_EQ(page->myRank(), 2);
}

TEST(SeasonRanks, AskForThePlayersAroundOne) {
    // The window reaches 20 places to either side of the rank and is cut off at 0. Rank 7 gives 0
    // to 27 and rank 30 gives 10 to 50. A rank of -1 counts as 0, or its end would be 19.
    constexpr struct { int rank, head, end; } cases[] = {{0, 0, 20}, {7, 0, 27}, {30, 10, 50}, {-1, 0, 20}};
    for (const auto& each : cases) {
        const GetRank request = QXPVPPointsRankLayer::around(each.rank);
        EXPECT_EQ(request.head(), each.head) << each.rank;
        EXPECT_EQ(request.end(), each.end) << each.rank;
    }
}

// The reply carries no word of the view it was asked for, so the rows count for the view that is
// open on arrival, and another view starts empty.
TEST(SeasonRanks, BelongToTheViewThatIsOpenWhenTheyArrive) {
    Townsman player(5);
    savedLogin().set_nroleid(7);
    QXPVPPointsRankLayer* ranks = Townsman::shows(QXPVPPointsRankLayer::create());
    EXPECT_THAT(textsOn(ranks), HasSubstr("Nobody"));
    GetRankRes page;
    page.set_rescode(1);
    // Ranks count from 0 and names from 1, so the own row with rank 25 is called "Player 26".
    for (int rank = 0; rank < 40; ++rank) {
        RankInfo& row = *page.add_rankinfos();
        row.set_rank(rank);
        row.set_actorid(rank == 25 ? 7 : 5000 + rank);
        row.set_name("Player " + std::to_string(rank + 1));
    }
    ranks->setRankType(QXPVPPointsRankLayer::myPlace);
    Townsman::hears(MessageId::SeasonRanks, page);
    EXPECT_THAT(textsOn(ranks), HasSubstr("Player 26"));
    // "Player 25" is the row just before the own one. Its absence shows that the view has moved to
    // the player and does not start at the first row.
    EXPECT_THAT(textsOn(ranks), Not(HasSubstr("Player 25")));
    ranks->setRankType(QXPVPPointsRankLayer::top);
    EXPECT_THAT(textsOn(ranks), Not(HasSubstr("Player")));
}

TEST(SeasonRanks, StayWhenTheServersRefuseNewOnes) {
    Townsman player(5);
    auto* ranks = Townsman::shows(QXPVPPointsRankLayer::create());
    GetRankRes page;
    page.set_rescode(1);
    page.add_rankinfos()->set_name("Somebody");
    Townsman::hears(MessageId::SeasonRanks, page);
    GetRankRes refused;
    // Code 1 marks a good reply. This one has another code and no rows, so taking it over would
    // empty the list.
    refused.set_rescode(19);
    Townsman::hears(MessageId::SeasonRanks, refused);
    Townsman::frames(1);
    EXPECT_THAT(textsOn(ranks), HasSubstr("Somebody"));
}

TEST(SignInCalendar, ShowsTheBestGiftOfEachDay) {
    Townsman player(5);
    // Taken together, the cases give the order of precedence: a general beats ingots, ingots beat
    // goods, and goods beat coins.
    const auto shown = [](int id) { return QXQianDaoPanel::bestOf(id).id; };
    EXPECT_EQ(shown(1), gain::coins);
    EXPECT_EQ(shown(4), 3046) << "with coins";
    EXPECT_EQ(shown(5), gain::ingots) << "with goods";
    EXPECT_EQ(shown(18), 22) << "a general, with ingots";
    // An id without gifts answers with the value -1, so callers can tell it from a real gift.
    EXPECT_EQ(QXQianDaoPanel::bestOf(99).value, -1);
}

TEST(SignInCalendar, StampsTheDaysThatWereClaimedWithoutAGap) {
    Townsman player(5);
    // Every call opens a new panel on the model's present data and takes it off again, so the
    // counts do not depend on one another.
    const auto stamps = [](int claimed) {
        models().getMissionMgr()->onActivityDataAck(claimed, 5);
        QXQianDaoPanel* panel = Townsman::shows(QXQianDaoPanel::create());
        const int count = panel->stamps();
        panel->removeFromParent();
        return count;
    };
    EXPECT_EQ(stamps(0), 0);
    // Day n is bit n, and bit 0 is unused. Here days 1, 2 and 4 are set. Counting ends at the gap
    // on day 3, which gives 2 and not 3.
    EXPECT_EQ(stamps(0b10110), 2);
    // Bits 1 to 30 are all set, and the count still ends at 18.
    EXPECT_EQ(stamps(0x7ffffffe), 18) << "no more than there are days";
}

TEST(SignInCalendar, GoesOnWhenTheNextDayBeginsOverIt) {
    Townsman player(5);
    ActorActivityResultAck signedIn;
    signedIn.set_nactivityid(MissionMgr::signInActivity);
    models().getMissionMgr()->onActivityDataAck(0b10, 1);
    QXQianDaoPanel* panel = Townsman::shows(QXQianDaoPanel::create());
    EXPECT_THAT(textsOn(panel), HasSubstr("signed in: 1"));
    // The model gets the new day before the message is sent, because the open panel reads the
    // model again when it hears the result.
    models().getMissionMgr()->onActivityDataResultAck(0b110, 2);
    Townsman::hears(MessageId::ActorActivityResultAck, signedIn);
    EXPECT_EQ(panel->stamps(), 2);
    EXPECT_THAT(textsOn(panel), HasSubstr("signed in: 2"));
    // The old text has to be gone as well, which would fail if the refresh put a new label over
    // the old one.
    EXPECT_THAT(textsOn(panel), testing::Not(HasSubstr("signed in: 1")));
}

TEST(FirstWeek, CountsOnlyWhatTheServersGrant) {
    constexpr int activity = 13, day = 86400;
    Townsman player(5);
    QXFirstWeekLayer* panel = Townsman::shows(QXFirstWeekLayer::create());
    ActorActivityDataAck data;
    data.set_rescode(1);
    data.set_nactivityid(activity);
    data.set_nactivitydata(global().getServerTime() - 2 * day);
    // The flags hold two halves of 16 bits. The two bits set in the upper half are the prizes that
    // can be claimed, and the bit in the lower half does not add to them.
    data.set_nprizeflag(0b110 << 16 | 0b001);
    Townsman::hears(MessageId::ActorActivityDataAck, data);
    EXPECT_EQ(panel->claimable(), 2);
    panel->claim();
    ActorActivityAck answer;
    answer.set_nactivityid(activity);
    // The answers name the activity but not the prize, so they are matched to the open requests in
    // order. The claim asked for two: the refused one stays claimable, the granted one goes, and
    // the third answer finds no request left. That makes 2 - 1 = 1.
    for (const int code : {19, 1, 1}) {
        answer.set_rescode(code);
        Townsman::hears(MessageId::ActorActivityAck, answer);
    }
    EXPECT_EQ(panel->claimable(), 1) << "the first was refused, and nothing asked for a third";
}

TEST(PhoneBinding, SaysWhatBecameOfTheCode) {
    Townsman player(5);
    // The responses below refer to this request, so it is held for the whole test.
    const auto request = engine::Ref<engine::HttpRequest>(engine::HttpRequest::create("", "code"));
    const auto told = [&](const std::string& body, bool succeeded = true) {
        return QXMobileBindingPanle::answerText(
            {*request, succeeded, succeeded ? 200 : 0, engine::Bytes(body.begin(), body.end()), {}});
    };
    EXPECT_THAT(told("{\"data\": 1}"), HasSubstr("on its way"));
    EXPECT_THAT(told("{\"data\": 10002}"), HasSubstr("another player"));
    EXPECT_THAT(told("{\"data\": 10003}"), HasSubstr("already bound"));
    EXPECT_THAT(told("{\"data\": 0}"), HasSubstr("went wrong"));
    // None of these bodies is a JSON object: a web page, nothing at all, an array and a bare
    // number. They are told as a failed sending and must not break the parsing.
    for (const char* body : {"<html>", "", "[1]", "7"})
        EXPECT_THAT(told(body), HasSubstr("could not be sent")) << body;
    // An object without the field is told apart from one whose field is 0.
    EXPECT_THAT(told("{}"), HasSubstr("not right"));
    // A failed request outweighs its body, even one that reads like a success.
    EXPECT_THAT(told("{\"data\": 1}", false), HasSubstr("could not be sent"));
}

TEST(OlderChapterPage, ShowsTheStagesUpToTheNextOne) {
    Townsman player(5);
    // The page is made anew for every count, since the wins and the changed stage in between have
    // to be read when it is created.
    const auto shown = [] {
        QXChapterLayer* page = Townsman::shows(QXChapterLayer::create(1));
        const size_t count = page->stages().size();
        page->removeFromParent();
        return count;
    };
    EXPECT_EQ(shown(), 1u);
    for (const int stage : {1, 2}) Townsman::wins(stage);
    // The two stages won and the next one to fight make 3.
    EXPECT_EQ(shown(), 3u);
    // Raising the level that stage 3 needs closes it, and then stage 4 is shown behind it.
    Townsman::stage(3).levelNeed = 30;
    EXPECT_EQ(shown(), 4u) << "one more behind a closed one";
    // A chapter that does not exist gives no page, so callers must check for null.
    EXPECT_EQ(QXChapterLayer::create(77), nullptr);
}

}  // namespace
