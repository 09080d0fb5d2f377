// Friends, and what players say to each other.

#include <gmock/gmock.h>

#include "Classes/UI/chat/chat_entry.h"
#include "Classes/UI/chat/chat_layer.h"
#include "Classes/UI/chat/chat_player_info.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/friends/add_friend_view.h"
#include "Classes/UI/friends/friend_view.h"
#include "Classes/UI/settings/report_view.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/server_list.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "engine/base/utf8.h"
#include "engine/input/ime.h"
#include "tests/town/player.h"

namespace {

using testing::HasSubstr;
using testing::Not;

// Stands for the player in every check: as an actor id it is himself, and as a friend's winner id
// it means that he won the spar.
constexpr int self = 7;
// Looks like markup, an escape and printf conversions all at once. The doubled backslash makes it
// a backslash and an n, not a line break, so a text shown as it is holds exactly these characters.
const char foreign[] = "<f c=red s=40 />^f_-\\n100% %s %d</f>";

class People : public testing::Test {
  protected:
    // The login id is set before a test runs, because both the refusal to befriend oneself and the
    // results of spars are judged against it.
    People() : player(45) {
        addScreens();
        savedLogin().set_nroleid(self);
    }
    // The winner decides which result a row shows: 0 is a draw, self a victory, the friend's own
    // id a defeat. The default -1 is none of these and means that they have not sparred yet.
    static Friend person(int id, const std::string& name, int winner = -1) {
        Friend one;
        one.set_actorid(id);
        one.set_actorname(name);
        one.set_level(9);
        one.set_state(1);
        one.set_winnerid(winner);
        one.set_iconid(1);
        return one;
    }
    // Delivers the list in two steps. The reply handler takes it from an encoded frame, then hears
    // posts the notice and ends the wait, which it does without calling that handler itself. The
    // frame at the end lets an open view follow.
    static void has(const std::vector<Friend>& friends) {
        FriendListRes list;
        list.set_rescode(1);
        for (const Friend& one : friends) *list.add_friends() = one;
        const Frame frame{MessageId::FriendListRes, 0, writeBody(list)};
        findReplyHandler(frame.id)->apply(frame);
        Townsman::hears(frame.id, list);
        Townsman::frames(1);
    }
    static size_t asked(MessageId id) { return Townsman::sent(id); }
    void tap(engine::Vec2 point) { player.tap(point); }
    // Hands the line straight to the chat, with no frame and no reply handler. A test of what
    // happens to a line on its way in has to go through the handler instead.
    static void isSaid(const std::string& name, const std::string& text) {
        ChatMessage line;
        line.set_type(CHAT_TYPE_GLOBAL_SERVER);
        line.set_name(name);
        line.set_context(text);
        QXChatNet::instance()->onRcvChatMsg(line);
    }
    template <class Part>
    static Part* findIn(engine::Node* node) {
        const auto parts = Townsman::partsOf<Part>(node);
        return parts.empty() ? nullptr : parts.front();
    }

    Townsman player;
};

// Ids 100 to 128 make 29 friends, one short of the limit, so that every other reason to refuse can
// show itself before the list is full.
TEST_F(People, BecomeFriendsWithinLimits) {
    std::vector<Friend> friends;
    for (int id = 100; id < 129; ++id) friends.push_back(person(id, "Friend"));
    has(friends);
    // Reading the tip also takes it down, so each call sees only its own answer. An empty text
    // means that no tip came up and the request was let through.
    const auto refusal = [](int id) {
        FriendControler::addFriend(id, true);
        return Townsman::told();
    };
    EXPECT_EQ(refusal(self), gameText("UI_FRIEND_CANNOTADDSELF"));
    EXPECT_EQ(refusal(100), gameText("UI_FRIEND_ALREADY"));
    // Both refusals have to come before anything is sent. Id 500 is then the first to leave a
    // request, which brings the count from 0 to 1.
    EXPECT_EQ(asked(MessageId::AddFriendReq), 0u);
    EXPECT_EQ(refusal(500), "");
    EXPECT_EQ(asked(MessageId::AddFriendReq), 1u);
    friends.push_back(person(129, "The last"));
    has(friends);
    // With 30 friends the limit is checked before all else: self and 100, who were told other
    // reasons above, now get the same answer as the stranger 501.
    for (const int id : {self, 100, 501}) EXPECT_EQ(refusal(id), gameText("UI_FRIEND_REACH_LIMIT"));
}

TEST_F(People, PartOnlyAfterAQuestionAndShowTheirNamesAsTheyAre) {
    constexpr engine::Vec2 removeFirst{828, 614};
    has({person(1, foreign), person(2, "Bo", 0)});
    FriendView* view = Townsman::shows(FriendView::create());
    EXPECT_THAT(textsOn(view), HasSubstr(foreign));
    // No comes first and must leave the count at 0. The same row is then tapped again, so the
    // question has to come back after a refusal, and Yes brings the count to 1.
    for (const bool answer : {false, true}) {
        tap(removeFirst);
        auto* question = findIn<QXYesNoDialog>(view);
        ASSERT_TRUE(question);
        EXPECT_THAT(textsOn(question), HasSubstr("Remove <f c=red"));
        // Menu items come in tree order: the first declines and the second confirms.
        const auto answers = Townsman::partsOf<engine::MenuItem>(question);
        ASSERT_EQ(answers.size(), 2u);
        tap(answers[answer ? 1 : 0]->worldBox().centre());
        EXPECT_EQ(asked(MessageId::DelFriendReq), answer ? 1u : 0u);
    }
}

TEST_F(People, StandInTheirRowsWhateverTheyAreCalled) {
    // Each control character becomes one space, so the pair \r\n leaves two. That is why the label
    // is looked for as "B o  of the hills", with a double space after the o.
    has({person(1, "An"), person(2, "B\no\r\nof\tthe\nhills")});
    const auto rows = Townsman::partsOf<engine::Label>(Townsman::shows(FriendView::create()));
    std::vector<float> heights;
    for (const engine::Label* label : rows)
        if (label->text() == "An" || label->text() == "B o  of the hills")
            heights.push_back(label->contentSize().height);
    // Exactly one label for each name has to match. Equal heights then show that the breaks in the
    // second name did not stretch its row.
    ASSERT_EQ(heights.size(), 2u);
    EXPECT_EQ(heights[0], heights[1]);
}

TEST_F(People, AreLookedForByATapBesideTheirName) {
    auto* view = Townsman::shows(AddFriendView::create());
    auto* name = findIn<QXCursorTextFieldTTF>(view);
    ASSERT_TRUE(name);
    name->setText("Bo");
    for (const char* tap : {"the first", "another"}) {
        // The first notice sends the search and empties the field. The second finds the field
        // empty and must send nothing, so the count is 1 both times.
        engine::notices().post(engine::touchBesideKeyboard);
        EXPECT_EQ(asked(MessageId::FindActorReq), 1u) << tap;
        EXPECT_EQ(name->text(), "") << tap;
    }
}

TEST_F(People, HaveNoPlaceOnTheLadderUntilTheyFightThere) {
    Friend newcomer = person(3, "New");
    EXPECT_THAT(textsOn(Townsman::shows(ChatPlayerInfo::create(newcomer, [] {}))), HasSubstr("Ladder:\n--"));
    // A rank that was never set differs from a rank of 0. Ranks count from 0 and are shown from 1,
    // so the first place reads 1, while the missing one reads as two dashes.
    newcomer.set_ladderrank(0);
    EXPECT_THAT(textsOn(Townsman::shows(ChatPlayerInfo::create(newcomer, [] {}))), HasSubstr("Ladder:\n1"));
}

TEST_F(People, SparOnceWithEach) {
    // Rows lie 101 apart: the fifth is at 614 - 4 * 101 = 210.
    constexpr engine::Vec2 firstSpar{926, 614}, secondSpar{926, 513}, fifthSpar{926, 210};
    has({person(1, "An"), person(2, "Bo", 0), person(3, "Cai", self), person(4, "Du", 4), person(5, "Fa")});
    FriendView* view = Townsman::shows(FriendView::create());
    std::vector<std::string> results;
    for (const engine::Sprite* sprite : Townsman::partsOf<engine::Sprite>(view))
        results.push_back(sprite->shownPicture());
    // Bo (0) gives the draw, Cai (self) the victory and Du (his own id, 4) the defeat. Since each
    // picture occurs just once, An and Fa, with -1, show none of them.
    for (const char* result : {"pingju", "victory", "fail"})
        EXPECT_EQ(std::count(results.begin(), results.end(), std::string("ui/friend/") + result + ".png"), 1)
            << result;
    // Bo has a result already, so his button must send nothing.
    tap(secondSpar);
    EXPECT_EQ(asked(MessageId::FightPlayer), 0u);
    // Two taps overlap here: one finger goes down on Fa, the other taps An, and the first is
    // lifted last. Both friends could still be fought, yet only one request may go out.
    player.press(fifthSpar);
    player.useFinger(1);
    tap(firstSpar);
    // Back to the first finger, so that the lift ends the press on Fa.
    player.useFinger(0);
    player.lift();
    EXPECT_EQ(asked(MessageId::FightPlayer), 1u) << "the player could watch only one of them";
}

TEST_F(People, SayWhatTheyTyped) {
    auto* chat = Townsman::shows(QXChatLayer::create());
    isSaid(foreign, foreign);
    Townsman::frames(1);
    const std::string texts = textsOn(chat);
    EXPECT_THAT(texts, HasSubstr(std::string(foreign) + ": "));
    // A long line may be broken over several labels, and textsOn puts breaks between texts. Taking
    // them out joins the pieces again, and the backslash and n inside the text stay, being no
    // break.
    std::string joined = texts;
    joined.erase(std::remove(joined.begin(), joined.end(), '\n'), joined.end());
    // The search starts behind the first colon, so the name, which is the same text, cannot pass
    // for what was said.
    EXPECT_THAT(joined.substr(joined.find(": ") + 2), HasSubstr(foreign));
}

TEST_F(People, AreNotTornFromOldLinesByNewOnes) {
    auto* chat = Townsman::shows(QXChatLayer::create());
    for (int i = 0; i < 199; ++i) isSaid("An", "Line " + std::to_string(i) + '.');
    Townsman::frames(1);
    EXPECT_THAT(textsOn(chat), HasSubstr("Line 198."));
    auto* list = findIn<ListView>(chat);
    // Scrolls 750 away from the end of the list, so that older lines are in sight when new ones
    // arrive.
    list->setOffset(list->minOffset() + engine::Vec2{0, 750});
    const auto firstInSight = [&] {
        std::istringstream texts(textsOn(chat));
        int first = 1000;
        for (std::string text; std::getline(texts, text);)
            if (const size_t at = text.find("Line "); at != std::string::npos)
                first = std::min(first, std::stoi(text.substr(at + 5)));
        return first;
    };
    const int before = firstInSight();
    EXPECT_EQ(before, 10);
    for (int i = 199; i < 204; ++i) isSaid("An", "Line " + std::to_string(i) + '.');
    Townsman::frames(1);
    // Five more lines have come in, and the reader must still see the same first line as before.
    EXPECT_EQ(firstInSight(), before);
}

TEST_F(People, AreFoundByTheirLinesHoweverFastOthersTalk) {
    constexpr engine::Vec2 thirdLine{400, 420};
    Townsman::shows(QXChatLayer::create());
    for (const char* name : {"An", "Bo", "Cao"}) isSaid(name, "Hello");
    Townsman::frames(1);
    // Lines pour in between press and lift, and two frames let the list take them in while the
    // finger is down. The count is never cleared, so each call returns the total so far.
    const auto tapWhileOthersSay = [&](int lines) {
        player.press(thirdLine);
        for (int i = 0; i < lines; ++i) isSaid("Du", "Hello");
        Townsman::frames(2);
        player.lift();
        Townsman::frames(1);
        return asked(MessageId::FindActorReq);
    };
    EXPECT_EQ(tapWhileOthersSay(20), 1u);
    // After 250 newer lines the one that was pressed is gone, so the lift asks for nobody and the
    // total stays 1.
    EXPECT_EQ(tapWhileOthersSay(250), 1u) << "nobody remembers that line";
}

TEST_F(People, SayNoMoreAtOnceThanCanBeTyped) {
    ChatMessage line;
    line.set_type(CHAT_TYPE_GLOBAL_SERVER);
    // Breaks and tabs become single spaces, 60 characters pass untouched, and 4000 are cut to the
    // first 60 with three dots behind them.
    const struct {
        std::string sent, shown;
    } cases[] = {{"up\nand\tdown", "up and down"},
                 {std::string(60, 'W'), std::string(60, 'W')},
                 {std::string(4000, 'W'), std::string(60, 'W') + "..."}};
    for (const auto& one : cases) {
        line.set_context(one.sent);
        // Goes through the reply handler with an encoded frame, as a line from the servers does,
        // and the newest remembered line is then compared.
        findReplyHandler(MessageId::ChatLine)->apply({MessageId::ChatLine, 0, writeBody(line)});
        const auto& lines = QXChatNet::instance()->getLatestChatMessages(CHAT_TYPE_GLOBAL_SERVER);
        EXPECT_EQ(lines.back().line.context(), one.shown);
    }
}

TEST_F(People, SeeLongLinesCutBetweenCharacters) {
    const std::string text = "大家好😀 Hello, everybody! 大家好😀大家好😀";
    constexpr float size = 20;
    // Steps of 7 put the cut at many places, among them next to characters of three and four
    // bytes.
    for (float width = 30; width < 500; width += 7) {
        const std::string cut = shortened(text, size, width);
        EXPECT_LE(engine::measureText(cut, "serif", size).width, width);
        if (cut == text) continue;
        // The three dots are not part of the text: "大家..." counts 5, so 2 were kept. Building the
        // cut anew from whole characters gives the same bytes only if none was split.
        const size_t kept = engine::utf8::count(cut) - 3;
        EXPECT_EQ(cut, std::string(engine::utf8::first(text, kept)) + "...");
    }
    EXPECT_EQ(shortened(text, size, 2000), text);
}

TEST_F(People, ReportAsMuchAsOneLongText) {
    auto* form = Townsman::shows(ReportView::create());
    auto* field = findIn<engine::TextField>(form);
    const auto type = [&](const std::string& text) {
        field->insertText(text);
        return engine::utf8::count(field->text());
    };
    std::string pasted;
    // Each of these characters takes three bytes, so 250 of them are 750 bytes. The limit of 500
    // counts characters, and at 500 even a single one more is dropped.
    for (int i = 0; i < 250; ++i) pasted += "好";
    EXPECT_EQ(type(pasted), 250u);
    EXPECT_EQ(type(pasted), 500u);
    EXPECT_EQ(type("!"), 500u);
}

}  // namespace
