// Plays the live tutorial with trouble at each step at which the game sends something. The newcomer must get
// through the lessons that follow, and no start may lead him to one that is done.

#include <gmock/gmock.h>

#include <algorithm>
#include <optional>

#include "Classes/guide/qx2_guide_manager.h"
#include "tests/orders/gate.h"
#include "tests/orders/newcomer.h"

namespace {

using Id = MessageId;

enum class Trouble { answerLost, connectionLost, refused, killed };

struct Errand {
    int step;  // the last one that he has seen before
    std::vector<MessageId> requests;
    int resumed;  // the first step after a new start
};
void PrintTo(const Errand& errand, std::ostream* out) { *out << errand.step; }

// Both are 0, which is what Newcomer::step() gives when no step is running. The first row of the
// table is met with it before the lessons, the last one expects it after a new start.
constexpr int atLogin = 0, noStep = 0;
const std::vector<MessageId> intoBattle = {Id::ActorPassIDReq, Id::RecordProgress};
const std::vector<MessageId> intoTown = {Id::SaveTutorialStep, Id::RecordProgress,   Id::EnergyRevertTickReq,
                                         Id::ListSecretStore,  Id::ActorActivityReq, Id::ActorActivityDataReq,
                                         Id::WorldBossInitReq, Id::GetMail};

// What is sent only upon an answer has a row of its own.
const Errand errands[] = {{atLogin, {Id::SaveTutorialStep, Id::RecordProgress}, 101},
                          {103, intoBattle, 101},
                          {226, {Id::ReportStage}, 301},
                          {226, {Id::SaveTutorialStep}, 301},
                          {227, intoBattle, 301},
                          {319, {Id::ReportStage}, 401},
                          {319, {Id::SaveTutorialStep}, 401},
                          {320, intoBattle, 401},
                          {406, intoTown, 501},
                          {502, {Id::RecordProgress}, 501},
                          {603, {Id::SetDrillData}, 701},
                          {603, intoTown, 701},
                          {803, {Id::ActorPassIDReq, Id::SaveTutorialStep}, 901},
                          {803, {Id::RecordProgress}, 901},
                          {904, {Id::ReportStage}, 1001},
                          {904, {Id::SaveTutorialStep}, 1001},
                          {905, {Id::RecordProgress}, 1001},
                          {1001, intoTown, 1102},
                          {1201, {Id::OnEquipReq}, 1301},
                          {1201, {Id::SaveTutorialStep}, 1301},
                          {1202, intoTown, 1301},
                          {1302, {Id::SaveTutorialStep}, noStep}};

// The order matters: whether the guide is over is asked only once its data are loaded.
bool isTutorialOver() { return guideManager().isLoadedData() && guideManager().isGuideOver(); }

// The last one from which a start of the game leads to that step.
int lessonBefore(int step) {
    // Step 803 gives 7, since 700 lies before it and 900 does not. Step 226 gives 1, as no later
    // start lies before it.
    int lesson = 1;
    for (const int start : {3, 4, 5, 7, 9, 10, 11, 13})
        if (100 * start < step) lesson = start;
    return lesson;
}

// Prepares the server for the errand's requests before they are sent. The log is read and dropped
// first, so that runsInto() does not take earlier messages for those of the errand.
void arrange(Trouble trouble, const Errand& errand) {
    Game::server("log");
    for (const MessageId id : errand.requests) {
        const MessageKind& request = *findMessage(id);
        // A refusal is an answer too, so it is arranged for every request alike. In the other
        // cases those that await an answer lose only the answer, and the server still hears the
        // request. Before a kill, those that await none are left as they are.
        if (trouble == Trouble::refused)
            Game::server("refuse " + hex(id) + " 19");
        else if (request.awaited())
            silenceAnswers(request);
        else if (trouble != Trouble::killed)
            Game::server("silent " + hex(id));  // without an answer, it is lost itself
    }
}

// Plays up to the errand's step, arranges the trouble once and goes on until the server has heard
// all its requests. An empty "heard" means that nothing is arranged yet; afterwards it gathers the
// log, as the requests may arrive over several looks at it.
bool runsInto(Trouble trouble, const Errand& errand, Newcomer& newcomer) {
    std::optional<std::string> heard;
    const auto arrangeInTime = [&] {
        if (heard || Newcomer::step() != errand.step) return;
        arrange(trouble, errand);
        heard.emplace();
    };
    // The step may already be there before the newcomer does anything, as it is at login.
    arrangeInTime();
    return newcomer.goOnUntil(
        [&] {
            if (!heard) return false;
            *heard += Game::server("log");
            return std::all_of(errand.requests.begin(), errand.requests.end(),
                               [&](MessageId id) { return heard->find(hex(id)) != std::string::npos; });
        },
        arrangeInTime);
}

// Starts at the lesson before the errand, runs into the trouble, ends it in its own way and then
// asks for progress well beyond. A refusal needs nothing in between: the newcomer must simply go
// on.
void getsOn(Trouble trouble, const Errand& errand) {
    constexpr int longestWait = 65, lessonsFurther = 200;
    Newcomer::prepare(lessonBefore(errand.step));
    std::optional<Newcomer> newcomer(std::in_place);
    ASSERT_TRUE(runsInto(trouble, errand, *newcomer)) << "not sent; at " << Newcomer::step();
    if (trouble == Trouble::answerLost) {
        // The answers are held back during the whole wait, and only then does the server get the
        // bare "silent".
        newcomer->wait(longestWait);
        Game::server("silent");
    }
    if (trouble == Trouble::connectionLost) restartGate();
    if (trouble == Trouble::killed) {
        Game::server("stop gate");  // it must not hear what the game has to say as it ends
        // The old game has to end while the gate is down, and the new one may begin only when the
        // gate is up again. The optional is there to allow this.
        newcomer.reset();
        restartGate();
        newcomer.emplace();
        // After the last errand no step comes any more, so the end of the tutorial has to stop the
        // wait as well.
        newcomer->goOnUntil([] { return Newcomer::step() != noStep || isTutorialOver(); });
        EXPECT_EQ(Newcomer::step(), errand.resumed);
    }
    EXPECT_TRUE(newcomer->goOnUntil([&] {
        // The goal is counted from the beginning of a lesson: after step 226, resumed at 301, it
        // is 300 + 200 = 500. After 103, resumed at 101, it is 300. The end of the tutorial counts
        // too, for errands with no such step after them.
        return isTutorialOver() ||
               Newcomer::step() >= std::max(errand.resumed, errand.step) / 100 * 100 + lessonsFurther;
    })) << "stuck at "
        << Newcomer::step();
}

class Tutorial : public testing::TestWithParam<Errand> {};

TEST_P(Tutorial, GoesOnWhateverIsLost) {
    // An ASSERT that fails in getsOn() leaves only that function, so the other troubles are still
    // tried; the trace tells which one failed.
    for (const auto& [trouble, what] : {std::pair{Trouble::answerLost, "the answer is lost"},
                                        {Trouble::connectionLost, "the connection is lost"},
                                        {Trouble::refused, "it is refused"},
                                        {Trouble::killed, "the game is killed"}}) {
        SCOPED_TRACE(what);
        getsOn(trouble, GetParam());
    }
}

// Names must differ within the suite. Step 226 has two rows, so the first request is part of the
// name, and rows of one step must not begin with the same request.
INSTANTIATE_TEST_SUITE_P(Table, Tutorial, testing::ValuesIn(errands), [](const auto& errand) {
    return std::to_string(errand.param.step) + '_' + findMessage(errand.param.requests[0])->name;
});

// Questions come by the clock as well, at one step or the next.
TEST(TutorialTable, HasAllThatLessonsSendButQuestions) {
    Newcomer::prepare(1);
    Newcomer newcomer;
    int step = atLogin;
    // Looks up whatever was sent since the last check under the step seen before it. Login and
    // questions are left out.
    const auto checkWhatWasSent = [&] {
        const std::string heard = Game::server("log");
        for (const MessageKind& kind : allMessages()) {
            if (step == atLogin || kind.purpose == Purpose::Ask ||
                heard.find(hex(kind.id)) == std::string::npos)
                continue;
            EXPECT_TRUE(std::any_of(std::begin(errands), std::end(errands),
                                    [&](const Errand& errand) {
                                        return errand.step == step &&
                                               std::count(errand.requests.begin(), errand.requests.end(),
                                                          kind.id);
                                    }))
                << kind.name << " after " << step;
        }
        // This comes after the look at the log, because what was heard belongs to the previous
        // step. Between steps the last one is kept.
        if (Newcomer::step() != noStep) step = Newcomer::step();
    };
    EXPECT_TRUE(newcomer.goOnUntil(isTutorialOver, checkWhatWasSent));
    // What the last step sends may come only after the tutorial counts as over.
    newcomer.wait(1);
    checkWhatWasSent();
}

struct Habit {
    const char* name;
    Fingers fingers;
};
void PrintTo(const Habit& habit, std::ostream* out) { *out << habit.name; }
// The names become parts of test names, so they may hold only letters and digits.
constexpr Habit habits[] = {{"Slip", Fingers::slip},
                            {"ComeInTwos", Fingers::comeInTwos},
                            {"Hurry", Fingers::hurry},
                            {"Rush", Fingers::rush}};

class TutorialFingers : public testing::TestWithParam<Habit> {};

TEST_P(TutorialFingers, LeadOnWhateverTheyDo) {
    Newcomer::prepare(1);
    Newcomer newcomer(GetParam().fingers);
    EXPECT_TRUE(newcomer.goOnUntil(isTutorialOver)) << "stuck at " << Newcomer::step();
}

INSTANTIATE_TEST_SUITE_P(Table, TutorialFingers, testing::ValuesIn(habits),
                         [](const auto& habit) { return habit.param.name; });

// Whoever has lost a battle may look round in the town before its lessons.
TEST(TutorialLineUp, GoesOnWhenNobodyIsLeftToDrag) {
    // Lesson 5 has to lead on to step 701 exactly; a later step would not end the wait.
    Newcomer::prepare(5, true);
    EXPECT_TRUE(Newcomer().goOnUntil([] { return Newcomer::step() == 701; }));
}

}  // namespace
