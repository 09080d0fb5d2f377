// What skills take, and the three that ride into battle.

#include <gmock/gmock.h>

#include "Classes/UI/skill/qx_skill_layer.h"
#include "Classes/UI/skill/skill_rules.h"
#include "Classes/config/json_config.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "tests/lineup/lesson_step.h"
#include "tests/support/owner.h"

namespace {

// Checks first the rules for skills as plain functions, then the skill screen by drags and server
// answers fed in by hand. The tests share the player's own skill models and the battle places in
// GameGlobal, so a level set here is seen at once by rules and screen. A drag on the screen only
// sends a request; the place or level changes when the answer agrees. Each test therefore makes
// its Owner first, then acts, then answers, then looks at the model.
constexpr int fire = 1, thunder = 2, mud = 7;

// Returns the player's own model and not a copy, so a later call with the same id also changes
// what earlier references see.
SkillModel& skill(int id, int level) {
    SkillModel& known = *SkillModel::ofPlayer(id);
    known.setLevel(level, false);
    return known;
}

// Only one lack is told at a time. As each is made good the next one appears: first the skill,
// then the stage, then nothing.
TEST(Skill, TellsTheFirstThingThatIsMissing) {
    const Owner owner(8);
    Chapters& chapters = *models().getChapters();
    chapters.init();
    const SkillModel& wanted = skill(thunder, 0);  // level 8, fire 2, and a star in stage 6
    EXPECT_EQ(lackFor(wanted), SkillLack::skill);
    skill(fire, 2);
    EXPECT_EQ(lackFor(wanted), SkillLack::stage);
    chapters.getPoint(6)->difficulties[0].stars = 1;
    EXPECT_EQ(lackFor(wanted), SkillLack::nothing);
    skill(fire, 0);
    // The level of the player is told for this one, although the level of fire has been taken back
    // as well.
    EXPECT_EQ(lackFor(skill(4, 0)), SkillLack::playerLevel);
}

// Level 0 takes the required item, later levels the cost list. Skill 7 uses one entry a level:
// level 2 takes entry 2, which is 3073. Skill 15 uses two, from entry 2 * level - 1: level 2 takes
// entries 3 and 4. Nothing is asked at the highest level, or once the list is used up, as for
// skill 15 at level 3.
TEST(Skill, TakesTheItemsOfItsLevel) {
    const Owner owner(8);
    const std::string costs = R"("max_level":5,"series":"1,1","require_item":"{3094,1}",
        "levelup_cost_item":"{0,0}{3072,1}{3073,2}{3074,3}{3075,4}"})";
    const struct {
        int id, level;
        std::vector<int> items;
    } cases[] = {{7, 0, {3094}},        {7, 1, {3072}},        {7, 2, {3073}}, {7, 5, {}},
                 {15, 1, {3072, 3073}}, {15, 2, {3074, 3075}}, {15, 3, {}}};
    for (const auto& [id, level, items] : cases) {
        SkillModel model(parseJson("{\"id\":" + std::to_string(id) + "," + costs, "skill"));
        model.setLevel(level, false);
        std::vector<int> found;
        for (const SkillRequireItem& item : itemsForNextLevel(model)) found.push_back(item.modelId);
        EXPECT_EQ(found, items) << id << " at " << level;
    }
}

TEST(Skill, MaterialsLieInTheTrialsThatGiveThem) {
    const Owner owner(45);
    models().getChapters()->init();
    for (int trial = 401; trial <= 405; ++trial) {
        PointModel* stage = models().getChapters()->getPoint(trial);
        // Without this a trial with no drops would pass, as the loop below would have nothing to
        // check.
        ASSERT_FALSE(stage->itemDrops.empty());
        // The very same stage must come back, so an item dropped by two of these trials would fail
        // for one of them.
        for (const int item : stage->itemDrops) EXPECT_EQ(dungeonWith(item), stage) << item;
    }
}

// The place comes from the series, but with several roots x moves halfway between them: 326
// instead of 227 for skills 1 and 7. The text "0" stands for no roots.
TEST(Skill, StandsBetweenThoseThatLeadToIt) {
    const Owner owner(8);
    const auto place = [](const char* roots) {
        return placeInTree(SkillModel(
            parseJson(std::string(R"({"id":99,"series":"2,2","pre_skill":")") + roots + "\"}", "skill")));
    };
    EXPECT_EQ(place("{1,1}").x, 227) << "a single one does not move it";
    EXPECT_EQ(place("{1,1}{7,1}").x, 326) << "between the first column and the fifth";
    EXPECT_EQ(place("0").y, 496);
}

// Time 0 was a Thursday, day 4. The last second of the third day is still Saturday, 6, and the
// next one begins the week again at 0.
TEST(Skill, DungeonsFollowTheWeekOfTheServers) {
    constexpr int day = 86400;
    EXPECT_EQ(dungeonDay(0), 4);
    EXPECT_EQ(dungeonDay(3 * day - 1), 6);
    EXPECT_EQ(dungeonDay(3 * day), 0) << "Sunday";
}

// A player with three learned skills and the skill screen open. The levels are set before the
// screen is created, so it starts with them. Positions are read from the screen at each call, and
// a chosen skill of 0 means that the place is empty.
struct Student : Owner {
    Student() : Owner(45) {
        for (const int id : {fire, thunder, mud}) skill(id, 1);
        screen = QXSkillLayer::create();
        show(screen);
    }
    engine::Vec2 slot(int index) const { return screen->slot(index)->worldBox().centre(); }
    engine::Vec2 tree(int id) const { return screen->iconOf(id)->worldBox().centre(); }
    static int chosen(int slot) {
        const SkillModel* skill = GameGlobal::instance()->getGameSkill(slot);
        return skill ? skill->getID() : 0;
    }
    static void reply(int result) {
        Owner::answer<SetSkillDataAck>(MessageId::SetSkillDataAck, result);
        frames(90);  // until the tip about a refusal is gone
    }
    QXSkillLayer* screen;
};

// A place keeps its old content until a successful answer: it stays empty while the request is
// open and after a refusal.
TEST(Skill, IsChosenForBattleOnceTheServersAgree) {
    Student owner;
    owner.drag(owner.tree(fire), owner.slot(1) + engine::Vec2{70, 0});  // beside it is near enough
    EXPECT_EQ(Student::chosen(1), 0);
    Student::reply(refused);
    EXPECT_EQ(Student::chosen(1), 0);
    owner.drag(owner.tree(fire), owner.slot(1));
    Student::reply(success);
    EXPECT_EQ(Student::chosen(1), fire);
    owner.drag(owner.tree(fire), owner.slot(2));
    EXPECT_FALSE(Owner::asked(MessageId::SetSkillDataAck)) << "one place is enough";
    owner.drag(owner.slot(1), owner.slot(1) + engine::Vec2{17, 4});
    EXPECT_FALSE(Owner::asked(MessageId::SetSkillDataAck)) << "an unsteady tap";
    // Dropping a skill away from the places takes it out, which also needs the server's consent.
    owner.drag(owner.slot(1), {500, 400});
    Student::reply(success);
    EXPECT_EQ(Student::chosen(1), 0);
}

TEST(Skill, IsTappedAndDraggedInALesson) {
    Student owner;
    {
        // Lives in a block of its own because its end removes the guide layer and the touch guard.
        // If it ended after the next step began, it would take away those of that step.
        const LessonStep tap(owner.tree(mud));
        const std::string before = textsOn(owner.screen);
        // A press and lift at one point, 25 off the middle both ways. The area reaches 26, so this
        // is still just inside.
        owner.drag(owner.tree(mud) + LessonStep::reach, owner.tree(mud) + LessonStep::reach);
        EXPECT_TRUE(tap.isDone());
        EXPECT_NE(textsOn(owner.screen), before) << "it is chosen, though the finger missed its middle";
    }
    const LessonStep drag(owner.tree(fire), owner.slot(2));
    owner.drag(owner.tree(fire), owner.slot(0));
    EXPECT_FALSE(drag.isDone() || Owner::asked(MessageId::SetSkillDataAck)) << "not the place shown";
    // The target area is 150 wide to either side of place 2, so place 1 lies inside and place 0
    // does not. The drop is then treated as one on place 2.
    owner.drag(owner.tree(fire), owner.slot(1));
    EXPECT_TRUE(drag.isDone());
    Student::reply(success);
    EXPECT_EQ(Student::chosen(2), fire) << "anywhere in the area counts as its aim";
}

// A swap is two requests, the second sent only after the first is granted. If the first is
// refused, nothing has changed and the second stays unsent.
TEST(Skill, AHalfGrantedSwapShowsWhatTheServersHold) {
    Student owner;
    owner.drag(owner.tree(fire), owner.slot(0));
    Student::reply(success);
    owner.drag(owner.tree(mud), owner.slot(1));
    Student::reply(success);
    const auto sent = [] { return QXNet::instance()->schedule().count(MessageId::SetSkillDataReq); };
    const size_t before = sent();
    owner.drag(owner.slot(0), owner.slot(1));
    Student::reply(refused);
    EXPECT_EQ(sent(), before + 1) << "the other half alone would be worse than nothing";
    owner.drag(owner.slot(0), owner.slot(1));
    // The first half puts fire into place 1. The refused second half would have put mud into place
    // 0, so fire stays there too and both places show it.
    Student::reply(success);
    Student::reply(refused);
    EXPECT_EQ(Student::chosen(0), fire);
    EXPECT_EQ(Student::chosen(1), fire);
}

// After a lost connection the server sends the skills it holds, here fire in the first place. An
// open request is sent again the first time; the second time it is given up and the server's list
// stands.
TEST(Skill, IsChosenAnewWhenNobodyAnswersTwice) {
    Student owner;
    QXNet::instance()->setReconnTypeForChangeServer(QXNet::KEEP_MODELS);
    owner.drag(owner.tree(fire), owner.slot(0));
    Student::reply(success);
    owner.drag(owner.slot(0), owner.slot(1));
    SkillDataInitAck held;
    held.add_skilllist(fire);
    for (const bool isRepeated : {true, false}) {
        Owner::answer(MessageId::SkillDataInitAck, held);
        EXPECT_EQ(Owner::asked(MessageId::SetSkillDataAck), isRepeated);
    }
    // The abandoned move must not block later ones: this choice is sent and granted as usual.
    owner.drag(owner.tree(mud), owner.slot(2));
    Student::reply(success);
    EXPECT_EQ(Student::chosen(0), fire);
    EXPECT_EQ(Student::chosen(1), 0);
    EXPECT_EQ(Student::chosen(2), mud);
}

// A refusal leaves the level alone and a success raises it from 1 to 2.
TEST(Skill, GrowsByTheServersWordAlone) {
    Student owner;
    owner.screen->select(&skill(fire, 1));
    models().getChapters()->init();
    models().getChapters()->getPoint(2)->difficulties[0].stars = 3;
    for (const int result : {refused, success}) {
        owner.screen->learn();
        ASSERT_TRUE(Owner::asked(MessageId::SkillStudyAck));
        Owner::answer<SkillStudyAck>(MessageId::SkillStudyAck, result);
        EXPECT_EQ(SkillModel::ofPlayer(fire)->getLevel(), result == success ? 2 : 1);
    }
    owner.screen->learn();
    // The request was made at level 2 and asks for 3. The level is already 3 when the answer
    // comes, so the answer must not add another.
    skill(fire, 3);  // by a recount, before the answer
    Owner::answer<SkillStudyAck>(MessageId::SkillStudyAck, success);
    EXPECT_EQ(SkillModel::ofPlayer(fire)->getLevel(), 3);
}

// Finger 0 holds the button while finger 1 taps another skill. Lifting finger 0 must not improve a
// skill the player did not have before him when he pressed.
TEST(Skill, IsImprovedOnlyIfItWasChosenWhenTheFingerCameDown) {
    constexpr engine::Vec2 improve{804, 88};
    Student owner;
    models().getChapters()->init();
    models().getChapters()->getPoint(2)->difficulties[0].stars = 3;
    owner.screen->select(SkillModel::ofPlayer(mud));
    owner.press(improve);
    owner.useFinger(1);
    owner.drag(owner.tree(fire), owner.tree(fire));
    owner.useFinger(0);
    owner.lift();
    EXPECT_FALSE(Owner::asked(MessageId::SkillStudyAck));
    // A whole tap with fire chosen from start to end does send the request.
    owner.drag(improve, improve);
    EXPECT_TRUE(Owner::asked(MessageId::SkillStudyAck));
}

// Both requests are open when the screen is replaced. The results are read from the models and not
// from the screen, which may be gone by then.
TEST(Skill, AnAnswerCountsAfterTheScreenWasLeft) {
    Student owner;
    models().getChapters()->init();
    models().getChapters()->getPoint(2)->difficulties[0].stars = 3;
    owner.screen->select(&skill(fire, 1));
    owner.screen->learn();
    owner.drag(owner.tree(mud), owner.slot(2));
    Owner::show(engine::Layer::create());
    Owner::answer<SkillStudyAck>(MessageId::SkillStudyAck, success);
    Owner::answer<SetSkillDataAck>(MessageId::SetSkillDataAck, success);
    EXPECT_EQ(SkillModel::ofPlayer(fire)->getLevel(), 2);
    EXPECT_EQ(Student::chosen(2), mud);
}

}  // namespace
