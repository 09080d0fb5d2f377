// Plays every order and every question of orders.txt answered, and then with each way to lose the answer. In
// the end the player must see the same, and the servers must have done the same.

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <regex>
#include <sstream>

#include "engine/app/script_player.h"
#include "engine/app/seen.h"
#include "engine/io/files.h"
#include "server/world.h"
#include "tests/net/game.h"
#include "tests/orders/gate.h"
#include "tests/orders/row.h"

namespace {

enum class Loss {
    none,
    answer,      // alone
    second,      // answer, of several
    connection,  // for a moment, and with it all that the gate had to say
    gate,        // for long, so that the player hears of it and orders again, which must not count
    gateBefore   // the same, but the first order waits for it
};

struct Outcome {
    std::vector<std::string> texts;  // that last
    // The servers' state as text, with all that changes by itself taken out.
    std::string kept;
};

// Read at the first call and kept, so that both tests work on the same rows.
const Rows& table() {
    static const Rows rows = readRows(HERE "/orders.txt");
    return rows;
}

void silenceGate() {
    for (const MessageKind& kind : allMessages())
        if (kind.direction == Direction::FromServer) Game::server("silent " + hex(kind.id));
}

// Everything that the servers know, but for the times, and for what the others do in them.
std::string kept() {
    stand_in::WorldState state;
    google::protobuf::TextFormat::ParseFromString(Game::server("state"), &state);
    // The raid, the players without an account and the time played move on by themselves. Left in,
    // they would make two runs differ that did the same.
    state.clear_raid();
    auto& players = *state.mutable_players();
    players.erase(std::remove_if(players.begin(), players.end(),
                                 [](const stand_in::Player& player) { return !player.has_account(); }),
                  players.end());
    for (stand_in::Player& player : players) player.clear_played();
    std::string text;
    google::protobuf::TextFormat::PrintToString(state, &text);
    // Ten digits that begin with 17, with or without three zeros for the milliseconds: 1700000000
    // and 1700000000000 both become "then".
    static const std::regex time("17\\d{8}(000)?\\b");
    return std::regex_replace(text, time, "then");
}

// Large numbers are those of the boss, whom everybody strikes at all times.
std::vector<std::string> texts() {
    // Needs at least one comma: "12,345/20,000" becomes "many/many", while "999" stays.
    static const std::regex large("\\d+(,\\d{3})+");
    std::vector<std::string> texts;
    for (const engine::Seen& seen : engine::seenNodes())
        if (seen.node->opacity() > 0 && !seen.node->shownText().empty())
            texts.push_back(std::regex_replace(seen.node->shownText(), large, "many"));
    // The set operations that work on these lists need them sorted.
    std::sort(texts.begin(), texts.end());
    return texts;
}

// One player's stay in the game, from login to the screen where the order is given. The game ends
// with it, so that the next visit logs in anew.
class Visit {
  public:
    explicit Visit(const Row::Player& player) : game_("local-" + player.account) {
        EXPECT_TRUE(game_.enterHub());
        perform("wait 3");
        // The board is not there at every login, so it is closed only when its cross is seen.
        if (engine::findPicture(engine::seenNodes(), "guan.png")) perform("tap image \"guan.png\"\nwait 1");
        perform(player.way);
    }

    Outcome order(const Row& row, Loss loss) {
        constexpr int patience = 40, recount = 20;
        // The loss is arranged before the taps, since an answer may come within the same second.
        // Here every reply to every request of the row is silenced; for the second, only the
        // second copy of the first reply is lost.
        if (loss == Loss::answer)
            for (const MessageKind* request : row.requests) silenceAnswers(*request);
        if (loss == Loss::second) Game::server("lose " + hex(row.requests[0]->replies[0]) + " 2");
        if (loss == Loss::connection || loss == Loss::gate) silenceGate();
        if (loss == Loss::gateBefore) Game::server("stop gate");
        // Empties the log, so that what is heard below comes from the taps.
        Game::server("log");
        perform(row.taps);
        game_.seconds(1);
        const std::string heard = Game::server("log");
        // Makes sure that the order did reach the servers and only its answer is missing. With the
        // gate stopped beforehand nothing can have been heard.
        if (loss != Loss::gateBefore) {
            EXPECT_THAT(heard, testing::HasSubstr(hex(row.requests[0]->id)));
        }
        // For a mere moment the gate is back at once, and the silences are gone with it. For a
        // long loss it stays away through the whole wait that follows.
        if (loss == Loss::connection) restartGate();
        if (loss == Loss::gate) Game::server("stop gate");
        game_.wait(patience);
        const bool isTold = loss == Loss::gate || loss == Loss::gateBefore;
        // The taps are made a second time, by script and not by perform: the screen may no longer
        // offer them, and that is no failure.
        if (isTold) script(row.taps);
        // A question whose answer was lost also gets a new connection. An order in the same case
        // does not: only the silence is lifted for it.
        if (isTold || (loss == Loss::answer && !row.isOrder())) restartGate();
        Game::server("silent");
        game_.wait(recount);
        // The second order may have left something open.
        isTold ? void(script(row.lost))
               : perform(loss == Loss::none     ? row.answered
                         : loss == Loss::second ? row.second
                                                : row.lost);
        // The texts are gathered first, as a braced list is evaluated from left to right, so the
        // state is that after the last look.
        return {lastingTexts(), kept()};
    }

  private:
    // What did not work, if anything.
    std::string script(const std::string& lines) {
        // Ties the script to this game: each frame it asks for is one of game_, and its words for
        // the servers go the same way as the test's own.
        engine::ScriptPlayer::Stage stage;
        stage.frame = [this] { game_.frames(1); };
        stage.answersAtOnce = true;
        stage.server = [](const std::string& words) { return Game::server(words) + '\n'; };
        std::istringstream script(lines);
        return engine::ScriptPlayer(stage, std::cout).play(script);
    }
    // For steps that must work. The exception ends the test, as whatever came after would be
    // played on the wrong screen.
    void perform(const std::string& lines) {
        const std::string failure = script(lines);
        if (!failure.empty()) throw std::runtime_error(failure);
    }
    // Without clocks, tips, and what the townspeople remark.
    std::vector<std::string> lastingTexts() {
        // Four looks, 8 seconds apart. What is not there at each of them drops out, so a remark or
        // a running clock is gone by the last one.
        constexpr int looks = 4, remark = 8;
        std::vector<std::string> lasting;
        for (int look = 0; look < looks; ++look) {
            game_.wait(remark);
            const auto now = texts();
            std::vector<std::string> both;
            std::set_intersection(lasting.begin(), lasting.end(), now.begin(), now.end(),
                                  std::back_inserter(both));
            // The first look is taken whole: nothing could be left of an intersection with the
            // list that is still empty.
            lasting = look == 0 ? now : both;
        }
        return lasting;
    }

    Game game_;
};

Outcome play(const Row& row, Loss loss) {
    std::string players = engine::files().readText("server/players.txt");
    const auto add = [&](const std::string& text, const std::string& after) {
        // Inserted right behind the given text, and so inside the same braces. That text must
        // occur in the players' file.
        players.insert(players.find(after) + after.size(), ' ' + text);
    };
    add(row.has, "account: \"local-" + row.players.back().account + '"');
    add(row.guard, "guards { cards { id: 9001 model: 24 level: 40 }");
    Game::beginAnew(players);
    // The others come first, one after the other, and each has left before the next arrives. Only
    // the last player of the row gives the order, so a row needs at least one.
    for (size_t i = 0; i + 1 < row.players.size(); ++i) Visit visit(row.players[i]);
    return Visit(row.players.back()).order(row, loss);
}

// Both lists must be sorted. Equal texts are counted: of "a", "a" without one "a", one "a" is
// left.
std::vector<std::string> without(const std::vector<std::string>& all,
                                 const std::vector<std::string>& others) {
    std::vector<std::string> rest;
    std::set_difference(all.begin(), all.end(), others.begin(), others.end(), std::back_inserter(rest));
    return rest;
}

class Orders : public testing::TestWithParam<Row> {
  protected:
    void expectSameAs(const Outcome& answered, Loss loss, const char* what) const {
        SCOPED_TRACE(what);
        const Row& row = GetParam();
        const Outcome lost = play(row, loss);
        EXPECT_EQ(lost.kept, answered.kept);
        // The second round of taps may leave another screen open, so after these losses only the
        // servers' state is compared.
        if (loss == Loss::gate || loss == Loss::gateBefore) return;
        // A row can name texts that may be missing after a loss. For the other direction there is
        // no such leave: a text seen only after a loss always fails.
        auto missing = without(answered.texts, lost.texts);
        missing.erase(std::remove_if(missing.begin(), missing.end(),
                                     [&](const std::string& text) { return row.isMissed(text); }),
                      missing.end());
        EXPECT_THAT(missing, testing::IsEmpty()) << "seen only when answered";
        EXPECT_THAT(without(lost.texts, answered.texts), testing::IsEmpty()) << "seen only when lost";
    }
};

TEST_P(Orders, EndAlikeWhateverIsLost) {
    // Played once, and all losses are measured against it. Each play begins with fresh players, so
    // none sees what another has left.
    const Outcome answered = play(GetParam(), Loss::none);
    expectSameAs(answered, Loss::answer, "lost: the answer");
    if (!GetParam().second.empty()) expectSameAs(answered, Loss::second, "lost: the second answer");
    // A question changes nothing on the servers that could be done twice, so the losses of the
    // gate are tried with orders alone.
    if (!GetParam().isOrder()) return;
    expectSameAs(answered, Loss::connection, "lost: the connection");
    expectSameAs(answered, Loss::gate, "lost: the gate");
    expectSameAs(answered, Loss::gateBefore, "lost: the gate, before the order");
}

INSTANTIATE_TEST_SUITE_P(Table, Orders, testing::ValuesIn(table().rows), [](const auto& row) {
    std::string name = row.param.title;
    // Test names may have only letters, digits and underscores, so "Buy a hero" would become
    // "Buy_a_hero". Titles that differ only in other signs would clash.
    std::replace_if(
        name.begin(), name.end(), [](unsigned char letter) { return !std::isalnum(letter); }, '_');
    return name;
});

TEST(OrdersTable, HasAllThatScreensSend) {
    for (const MessageKind& kind : allMessages()) {
        if (kind.purpose != Purpose::Order && kind.purpose != Purpose::Ask) continue;
        const auto& [rows, unsent] = table();
        const bool isPlayed = std::any_of(rows.begin(), rows.end(), [&](const Row& row) {
            // Rows hold pointers into the message table, so the address is enough to compare.
            return std::count(row.requests.begin(), row.requests.end(), &kind) > 0;
        });
        // Exactly one of the two must hold: a message is either played by some row or listed as
        // unsent. Both at once fail just as neither does.
        EXPECT_TRUE(isPlayed != (std::count(unsent.begin(), unsent.end(), kind.name) > 0)) << kind.name;
    }
}

}  // namespace
