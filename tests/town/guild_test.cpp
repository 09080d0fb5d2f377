/*
 * Checks the guild pages by playing the servers: a page is shown, a reply is built and delivered,
 * a frame or so passes, and then the page's texts, its data or the questions sent are compared.
 * Small builders make the replies about the player's own standing and about members. Some tests do
 * without a page and call the rules directly, such as those for offices, elapsed time and levels.
 * Where a page is tested, it has to be shown before its reply arrives, because it is the page that
 * takes the reply in.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/guild/create_guild.h"
#include "Classes/UI/guild/guild_guard.h"
#include "Classes/UI/guild/guild_list.h"
#include "Classes/UI/guild/guild_log.h"
#include "Classes/UI/guild/guild_member.h"
#include "Classes/UI/guild/guild_view.h"
#include "Classes/UI/guild/op_guild.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/Gang.pb.h"
#include "engine/base/utf8.h"
#include "engine/text/text_field.h"
#include "tests/town/player.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// A reply for a player who is in guild 7 with the given office. Tests change single fields of it
// afterwards, such as the notice.
MyGangRes standing(int position, int level = 3) {
    MyGangRes mine;
    mine.set_rescode(guildMember);
    mine.set_position(position);
    mine.mutable_info()->set_gangid(7);
    mine.mutable_info()->set_gangname("Red Banner");
    mine.mutable_info()->set_ganglevel(level);
    mine.mutable_info()->set_membercount(2);
    return mine;
}

MyGangRes nowhere() {
    MyGangRes mine;
    mine.set_rescode(noGuild);
    return mine;
}

// One part of a member list, given as pairs of actor id and level. Everybody has the same name, so
// members can be told apart by id alone. The last flag says whether the list is complete with this
// part.
GangMemberListRes members(std::vector<std::pair<int, int>> levels, bool last) {
    GangMemberListRes part;
    part.set_rescode(1);
    part.set_isend(last);
    for (const auto& [actor, level] : levels) {
        GangMember& member = *part.add_members();
        member.set_actorid(actor);
        member.set_name("namesake");
        member.set_level(level);
    }
    return part;
}

class Guild : public testing::Test {
  protected:
    Guild() : player(45) { addScreens(); }
    Townsman player;
};

TEST_F(Guild, LetsEachOfficeDoWhatItMay) {
    // Letters: look, befriend, write, appoint, expel, relieve; small ones are shown but cannot be chosen.
    const struct {
        int mine, theirs;
        const char* shown;
    } cases[] = {{0, 0, "LBW"},  {0, 7, "LBW"},   {5, 6, "LBW"},   {6, 0, "LBWE"},  {6, 6, "LBWr"},
                 {6, 7, "LBWe"}, {7, 0, "LBWAE"}, {7, 5, "LBWAE"}, {7, 6, "LBWaR"}, {7, 7, "LBWae"}};
    for (const auto& one : cases) {
        std::string shown;
        for (const MemberChoice& choice : memberChoices(GuildTitle(), one.mine, one.theirs)) {
            // The order's number picks the letter. The blank fills place 0, so L stands for 1 and
            // R for 6. For offices 6 and 7 the result is LBWe: expelling is offered but greyed,
            // which tolower marks.
            const char letter = " LBWAER"[static_cast<int>(choice.order)];
            shown += choice.enabled ? letter : static_cast<char>(std::tolower(letter));
        }
        EXPECT_EQ(shown, one.shown) << one.mine << " and " << one.theirs;
    }
}

// What the player is told depends on the change from the standing before. No guild at first is no
// news, joining and a new office are announced, a new notice with the same office changes the page
// silently, and losing the guild is announced again.
TEST_F(Guild, FollowsWhatOthersDecideWhileItIsOpen) {
    auto* view = Townsman::shows(GuildView::create(guildMembers));
    const auto hears = [&](const MyGangRes& mine) {
        Townsman::hears(MessageId::MyGangRes, mine);
        Townsman::frames(1);
        return Townsman::told();
    };
    EXPECT_EQ(hears(nowhere()), "");
    EXPECT_THAT(textsOn(view), Not(HasSubstr("Red Banner")));
    EXPECT_EQ(hears(standing(0)), gameText("GUILD_JOIN_SUCCESS"));
    EXPECT_THAT(textsOn(view), HasSubstr("Red Banner"));
    EXPECT_THAT(hears(standing(6)), HasSubstr("Deputy"));
    MyGangRes grown = standing(6);
    grown.mutable_info()->set_notice("We grow.");
    EXPECT_EQ(hears(grown), "");
    EXPECT_THAT(textsOn(view), HasSubstr("We grow."));
    EXPECT_EQ(hears(nowhere()), gameText("GUILD_NO_MORE"));
    EXPECT_THAT(textsOn(view), Not(HasSubstr("Red Banner")));
}

// A part that is not the last returns false and leaves the visible list as it was, here empty.
// Actor 1 comes in both parts and is listed once. The next complete answer replaces the list
// instead of adding to it, so actor 1, who is missing there, disappears.
TEST_F(Guild, ShowsMembersOnceAllPartsAreThereAndTellsNamesakesApart) {
    GuildMembers all;
    const auto actors = [&] {
        std::vector<int> ids;
        for (const GangMember& member : all.all()) ids.push_back(member.actorid());
        return ids;
    };
    EXPECT_FALSE(all.take(members({{1, 10}, {2, 30}}, false)));
    EXPECT_THAT(actors(), ElementsAre());
    EXPECT_TRUE(all.take(members({{3, 20}, {1, 40}}, true)));
    EXPECT_THAT(actors(), ElementsAre(1, 2, 3));
    EXPECT_TRUE(all.take(members({{3, 20}, {2, 5}}, true))) << "somebody has left";
    EXPECT_THAT(actors(), ElementsAre(3, 2));
    all.remove(3);
    EXPECT_THAT(actors(), ElementsAre(2));
}

TEST_F(Guild, DecidesOnOneApplicantWhateverTwoFingersPress) {
    auto* list = Townsman::shows(GuildApplyList::create(std::make_shared<GuildControler>(guildOptions)));
    ApplyListRes waiting;
    waiting.set_rescode(1);
    for (const int actor : {31, 32}) waiting.add_applicants()->set_actorid(actor);
    Townsman::answer(MessageId::ApplyListRes, waiting);
    // The rows are built in this frame; without it there would be no buttons to find.
    Townsman::frames(1);
    const auto buttons = Townsman::partsOf<QXButton>(list);
    ASSERT_EQ(buttons.size(), 4u);
    for (const size_t row : {0, 1}) {
        player.useFinger(row);
        // Each row has two buttons, so 2 * row gives 0 and 2, the first button of either row. Both
        // are pressed before either is lifted, which is the case that could decide on two
        // applicants with one reply.
        player.press(buttons[2 * row]->worldBox().centre());
    }
    for (const size_t row : {0, 1}) {
        player.useFinger(row);
        player.lift();
    }
    // The one reply settles 31, whose button was lifted first. Had the second lift counted, 32
    // could be removed without a decision of the servers.
    Townsman::answer<ApplyRes>(MessageId::ApplyRes, 1);
    ASSERT_EQ(list->applicants().size(), 1u);
    EXPECT_EQ(list->applicants()[0].actorid(), 32) << "nobody has decided on him";
}

// Pages are merged into one list ordered by rank. Rank 4 comes twice with the same guild id, 104,
// and is listed once. The reply with code 803 brings no guilds and leaves the list as it stands.
TEST_F(Guild, ListsGuildsByRankWhateverPageComesFirst) {
    auto* list = Townsman::shows(GuildList::create(std::make_shared<GuildControler>(guildMembers)));
    const auto hears = [&](int code, std::vector<int> ranks) {
        GangListRes page;
        page.set_rescode(code);
        for (const int rank : ranks) {
            page.add_gangs()->set_rank(rank);
            // The last element is the guild added on the line before. Its id follows from its
            // rank, so a repeated rank means a repeated guild.
            page.mutable_gangs()->rbegin()->set_gangid(100 + rank);
        }
        Townsman::hears(MessageId::GangListRes, page);
        std::vector<int> shown;
        for (const GangInfo& guild : list->guilds()) shown.push_back(guild.rank());
        return shown;
    };
    EXPECT_THAT(hears(1, {4, 2}), ElementsAre(2, 4));
    EXPECT_THAT(hears(1, {1, 4}), ElementsAre(1, 2, 4));
    EXPECT_THAT(hears(803, {}), ElementsAre(1, 2, 4));
}

// Ranks change while the player reads, so a page may repeat a guild.
TEST_F(Guild, ListAsksForThePagesInTurn) {
    auto* list = Townsman::shows(GuildList::create(std::make_shared<GuildControler>(guildMembers)));
    // The third page begins at 19, which the second page, 10 to 19, has already brought.
    for (const int first : {0, 10, 19}) {
        GangListRes page;
        page.set_rescode(1);
        for (int rank = first; rank < first + 10; ++rank) {
            page.add_gangs()->set_rank(rank);
            page.mutable_gangs()->rbegin()->set_gangid(100 + rank);
        }
        Townsman::hears(MessageId::GangListRes, page);
        // Reaching the last row makes the list ask for the next page.
        list->list()->scrollTo(list->guilds().size() - 1);
        Townsman::frames(1);
    }
    // Each question is asked again only once.
    QXNet::instance()->schedule().clearSend();
    QXNet::instance()->questions().askAgain();
    // Opening the list asks once and each of the three pages leads to one more question, which
    // makes four. They were heard without being settled, so all go out again; two equal ones would
    // have counted as one.
    EXPECT_EQ(Townsman::sent(MessageId::GangListReq), 4u) << "different pages";

    QXNet::instance()->schedule().clearSend();
    // Tells the list that its last question stays without an answer. It must then be free to ask
    // for that page again when its rows are next drawn.
    engine::notices().post(unansweredNotice, MessageId::GangListRes);
    list->list()->reload();
    Townsman::frames(1);
    EXPECT_EQ(Townsman::sent(MessageId::GangListReq), 1u) << "a page that never came";
}

// An empty name is turned down as such, and level 19 is too low even with 900 ingots. Level and
// ingots are set before each attempt because the form judges by what the player has at that
// moment.
TEST_F(Guild, IsFoundedByWhoeverCanAffordIt) {
    auto* form = Townsman::shows(CreateGuild::create());
    const struct {
        const char* name;
        int level, ingots;
        const char* told;
    } cases[] = {{"", 45, 900, "GUILD_NAME_EMPTY"}, {"Red", 19, 900, "GUILD_CREATE_LEVEL"}};
    for (const auto& one : cases) {
        Townsman::has(ACTOR_PROP_LEVEL, one.level);
        Townsman::has(ACTOR_PROP_RMB, one.ingots);
        form->createGuild(one.name);
        EXPECT_EQ(Townsman::told(), gameText(one.told));
    }
}

// A Chinese character takes two columns and a Latin letter one. Seven Chinese characters would
// need 14, so six stay; one of them with eleven letters would need 13, so the last letter is
// dropped. Blanks and line breaks are not taken at all.
TEST_F(Guild, HasANameOfTwelveColumns) {
    auto* form = Townsman::shows(CreateGuild::create());
    auto* field = Townsman::partsOf<engine::TextField>(form).front();
    const struct {
        const char *typed, *taken;
    } cases[] = {{"abcdefghijklm", "abcdefghijkl"},
                 {"红旗红旗红旗红", "红旗红旗红旗"},
                 {"红abcdefghijk", "红abcdefghij"},
                 {"a b", "ab"},
                 {"a\nb", "ab"}};
    for (const auto& [typed, taken] : cases) {
        field->setText({});
        const std::string text = typed;
        for (size_t at = 0, next = 0; at < text.size(); at = next) {
            // Moves next past one whole character, so the text is typed character by character.
            // Cutting at single bytes would tear the Chinese ones apart.
            engine::utf8::next(text, next);
            field->insertText(text.substr(at, next - at));
        }
        EXPECT_EQ(field->text(), taken);
    }
}

// Parts are held back until the last one is there, and what came later stands first, so Bob is
// above Ann. A part that follows a finished list starts a new one, which is why Cao's answer
// removes Ann.
TEST_F(Guild, LogBeginsWithTheLastGift) {
    const auto* log = Townsman::shows(GuildLog::create());
    const auto hears = [](const char* name, bool last) {
        GangContrbListRes part;
        part.set_rescode(1);
        part.set_isend(last);
        part.add_list()->set_actorname(name);
        Townsman::hears(MessageId::GangContrbListRes, part);
        Townsman::frames(1);
    };
    hears("Ann", false);
    EXPECT_THAT(textsOn(log), Not(HasSubstr("Ann")));
    hears("Bob", true);
    const std::string texts = textsOn(log);
    EXPECT_LT(texts.find("Bob"), texts.find("Ann"));
    // The comparison above would also hold if Ann were missing, since find then returns the
    // largest value there is.
    EXPECT_NE(texts.find("Ann"), std::string::npos);
    hears("Cao", true);
    EXPECT_THAT(textsOn(log), Not(HasSubstr("Ann"))) << "an answer that was given up comes after all";
}

TEST_F(Guild, AsksAgainForGuardsOfWhomNobodyTold) {
    const auto controler = std::make_shared<GuildControler>(guildGuard);
    const auto visits = [&] {
        // Forgets what the visit before was waiting for, so that a question seen afterwards comes
        // from this visit.
        QXNet::instance()->clearWaitMsg();
        Townsman::shows(GuildGuard::create(controler))->removeFromParent();
        return Owner::asked(MessageId::ViewNPCContainerRes);
    };
    EXPECT_TRUE(visits());
    EXPECT_TRUE(visits());
    // Even empty data counts as an answer. From then on the guards are known to the controler,
    // which outlives the pages, and a new visit does not ask.
    for (const auto& guard : controler->guards) guard->loadData({});
    EXPECT_FALSE(visits());
}

// The reply reports success although no new notice was entered on this page. The known notice must
// survive it, and the standing is asked for again to learn what the servers hold.
TEST_F(Guild, KeepsItsNoticeWhenAnAnswerComesTooLate) {
    const auto controler = std::make_shared<GuildControler>(guildOptions);
    MyGangRes mine = standing(guildLeader);
    mine.mutable_info()->set_notice("We grow.");
    controler->setMyGangRes(mine);
    Townsman::shows(GuildNotice::create(controler));
    Townsman::answer<GangSettingRes>(MessageId::GangSettingRes, 1);
    EXPECT_EQ(controler->getMyGangRes().info().notice(), "We grow.");
    EXPECT_TRUE(Owner::asked(MessageId::MyGangRes));
}

TEST_F(Guild, ShowsForeignNamesAsTheyAreInOneLine) {
    // The name holds markup, a percent sign, a line break and a format specifier. The pages must
    // show it letter by letter, with the line break turned into a blank; read as markup or as a
    // format, it would come out differently.
    const std::string sent = "<f c=red />100%\n%s", shown = "<f c=red />100% %s";
    const auto controler = std::make_shared<GuildControler>(guildMembers);
    MyGangRes mine = standing(guildLeader);
    mine.mutable_info()->set_gangname(sent);
    mine.mutable_info()->set_leadername(sent);
    mine.mutable_info()->set_notice(sent);
    controler->setMyGangRes(mine);

    GangListRes guilds;
    guilds.set_rescode(1);
    *guilds.add_gangs() = mine.info();
    const auto* list = Townsman::shows(GuildList::create(controler));
    Townsman::hears(MessageId::GangListRes, guilds);
    GangMemberListRes all = members({{1, 10}}, true);
    all.mutable_members(0)->set_name(sent);
    const auto* table = Townsman::shows(GuildMember::create(controler));
    const auto* heirs = Townsman::shows(GuildDemise::create(controler));
    // The member table and the list of heirs are both open by now, so this one reply fills the two
    // of them.
    Townsman::hears(MessageId::GangMemberListRes, all);
    ApplyListRes wait;
    wait.set_rescode(1);
    wait.add_applicants()->set_name(sent);
    const auto* applicants = Townsman::shows(GuildApplyList::create(controler));
    Townsman::hears(MessageId::ApplyListRes, wait);
    GangContrbListRes gifts;
    gifts.set_rescode(1);
    gifts.set_isend(true);
    gifts.add_list()->set_actorname(sent);
    const auto* log = Townsman::shows(GuildLog::create());
    Townsman::hears(MessageId::GangContrbListRes, gifts);
    Townsman::frames(1);
    for (const engine::Node* page :
         std::initializer_list<const engine::Node*>{list, table, heirs, applicants, log})
        EXPECT_THAT(textsOn(page), HasSubstr(shown));
}

// Units are rounded down: 3599 seconds are 59 minutes and 86,399 are 23 hours. Less than a minute,
// or a time 5 seconds ahead, still reads as one minute. A month counts as 30 days and a year as
// 365. Time 0 stands for no time and gives two dashes.
TEST_F(Guild, TellsHowLongAgoSomethingWas) {
    constexpr int64_t day = 86400;
    const int64_t now = global().getServerTime();
    const struct {
        int64_t passed;
        const char *number, *unit;
    } cases[] = {{-5, "1", "TXT_MINUTE2"},   {59, "1", "TXT_MINUTE2"},     {3599, "59", "TXT_MINUTE2"},
                 {3600, "1", "TXT_HOUR2"},   {day - 1, "23", "TXT_HOUR2"}, {day, "1", "TXT_DAY"},
                 {30 * day, "1", "TXT_YUE"}, {365 * day, "1", "TXT_NIAN"}};
    for (const auto& one : cases)
        EXPECT_EQ(getGuildTimeStr(now - one.passed), one.number + gameText(one.unit) + gameText("TXT_QIAN"));
    EXPECT_EQ(getGuildTimeStr(0), "--");
}

// Without rows the answer falls back to 2. With levels 1 to 3 and no guild_join it is 3, the last
// level, and once the row of level 2 carries the flag it is 2.
TEST(GuildLevels, TellFromWhichOnEverybodyMayJoin) {
    Json::Value rows(Json::arrayValue);
    EXPECT_EQ(GuildPermission(rows).opGuildNeedLevel(), 2);
    // append returns the new null value, which becomes an object when its level is set.
    for (const int level : {1, 2, 3}) rows.append(Json::Value())["level"] = level;
    EXPECT_EQ(GuildPermission(rows).opGuildNeedLevel(), 3);
    rows[1]["guild_join"] = true;
    EXPECT_EQ(GuildPermission(rows).opGuildNeedLevel(), 2);
}

}  // namespace
