// What is taught in the first battles, at the buildings and squads that stand on the field.

#include "Classes/battle/control/build_dlg.h"
#include "Classes/battle/control/qx_skill_button.h"
#include "Classes/battle/view/building_view.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/squad_view.h"
#include "Classes/battle/way_in.h"
#include "Classes/guide/steps/lesson.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/front.h"
#include "engine/app/seen.h"
#include "engine/base/log.h"

namespace {

// ---- Where things are

// Of one side, in the order of the map; null when there are fewer.
Building* city(OWNER owner, size_t index) {
    // Counts only living key buildings of that side, so the numbers shift when one falls or
    // changes hands. The index is lowered in the last test and thus only for buildings that pass
    // the others: city(OWNER_PLAYER, 1) passes over the first match, which takes the index to 0,
    // and returns the second.
    const Battle* battle = Battle::running();
    // The layer is checked here too, because the callers ask it for views without a check of their
    // own once they have a building.
    if (!battle || !global().gLayer) return nullptr;
    for (const auto& building : battle->buildings())
        if (building->isKey() && building->getOwner() == owner && !building->dead() && index-- == 0)
            return building;
    return nullptr;
}

// An empty box stands for "not there yet": the step that asked is tried again in a later frame.
// Null is allowed and gives the same answer.
engine::Rect boxOf(const Building* building) {
    const BuildingView* view = building ? global().gLayer->viewOf(*building) : nullptr;
    return view ? view->getRectInWorldSpace() : engine::Rect();
}

Spot own(size_t index) {
    // The index is captured, not the building. The lessons are built once and kept, so the
    // building has to be looked up in the battle that runs when the step begins.
    return [index](const QXGuide&) { return boxOf(city(OWNER_PLAYER, index)); };
}
Spot enemys() {
    return [](const QXGuide&) { return boxOf(city(OWNER_ENEMY, 0)); };
}
Spot plot(size_t cityIndex) {
    // The first satellite of the city, in the order the city keeps them. A city without any gives
    // an empty box, so the step waits as it does for a missing city.
    return [cityIndex](const QXGuide&) {
        const Building* around = city(OWNER_PLAYER, cityIndex);
        return around && !around->satellites().empty() ? boxOf(around->satellites().front()) : engine::Rect();
    };
}

// Each edge moves out by that much: a box 40 wide, grown by 10, is 60 wide and keeps its centre.
engine::Rect grown(const engine::Rect& rect, float by) {
    return {rect.left() - by, rect.bottom() - by, rect.size.width + 2 * by, rect.size.height + 2 * by};
}

// The icon of whoever stands in that city.
Spot squad(size_t cityIndex) {
    return [cityIndex](const QXGuide&) {
        constexpr float margin = 10;
        const Building* home = city(OWNER_PLAYER, cityIndex);
        // An empty garrison is common here, since the troops may have been ordered only a step
        // before. The empty box lets the step wait for them.
        if (!home || home->garrison().empty()) return engine::Rect();
        const SquadView* view = global().gLayer->viewOf(*home->garrison().front());
        // Only a view that exists is grown. An empty box grown by the margin would be 20 by 20,
        // and the step would take it for a real place.
        return view ? grown(view->getIconRectInWorldSpace(false), margin) : engine::Rect();
    };
}

// The first node on the screen that is of that class and meets the wish, or null. Without a wish
// the class alone decides.
template <class Widget>
const Widget* seen(const std::function<bool(const Widget&)>& wanted = {}) {
    const auto found = engine::seenNodes([&](const engine::Node& node) {
        const auto* widget = dynamic_cast<const Widget*>(&node);
        return widget && (!wanted || wanted(*widget));
    });
    // The plain cast holds because the filter above has let through only nodes that passed the
    // dynamic one.
    return found.empty() ? nullptr : static_cast<const Widget*>(found.front().node);
}

// On the plate beside a building.
Spot offer(int tag) {
    // The tag is the number that unlocks() or unlocksBuilding() was given in the step before:
    // unlocks(1) goes with offer(1), unlocksBuilding(8) with offer(8). While no plate is open the
    // box is empty.
    return [tag](const QXGuide&) {
        const BuildDlg* plate = seen<BuildDlg>();
        return plate ? plate->getMenuRect(tag) : engine::Rect();
    };
}

Spot skill(int id) {
    return [id](const QXGuide&) {
        // Buttons are told apart by the id of their skill and not by their place. If the player
        // has no such button the step finds nothing, and that is why the lessons give these steps
        // an orElse().
        const QXSkillButton* button = seen<QXSkillButton>(
            [id](const QXSkillButton& each) { return each.getSkillModel()->getID() == id; });
        return button ? button->worldBox() : engine::Rect();
    };
}

// ---- What they are made of

constexpr int healing = 1, toWon = GUIDE_NOTIFY_ID_GAMEWINBUTTON;

// Done as soon as the step is handed to the guide. It hangs on the step that has the city tapped,
// so the troops are unlocked before the next step points at their offer.
std::function<void()> unlocks(int soldiers) {
    return [soldiers] { global().players[OWNER_PLAYER].unlockSoldier(soldiers, false); };
}
std::function<void()> unlocksBuilding(int type) {
    return [type] { global().players[OWNER_PLAYER].unlockBuilding(type, false); };
}

// Used as a detour to lessonOver, so that a stage already passed is not taught again. Without a
// current stage the answer is no.
bool isWon(const QXGuide&) {
    const PointModel* stage = global().getCurPointModel();
    return stage && stage->isPass();
}
enum Troops { riders = 2, siege = 3 };
template <Troops troops>
bool hasNo(const QXGuide&) {
    // The troops are a template argument because a detour takes a plain function pointer, which
    // cannot capture anything. In Chapter1Point2 a player without riders gets step 50 in place of
    // step 2; it points at offer 0 and goes on with step 3, like the step it replaces.
    return global().players[OWNER_PLAYER].fightCards()[troops].cards().empty();
}
// Without a general who leads them there is nothing to teach.
bool hasNoSiegeTroops(const QXGuide& guide) {
    // Detours are tried in order and the first that holds is taken. Chapter2Point4 asks isWon
    // first, so nothing is logged for a stage that is already passed.
    if (!hasNo<siege>(guide)) return false;
    engine::log("Guide exception QXGuide_Chapter2Point4_Trigger not find siege");
    return true;
}
// Ends Chapter1Point1 at step 100, before the finishing step that would lead straight into the
// next battle.
bool knowsTheCampaign(const QXGuide&) {
    return models().getChapters()->getChapterOpenNum(CHAPTER_MODE_NORMAL) > 1;
}

std::function<void()> mapMoves(bool moves) {
    // The layer is looked up when the step comes, not when the lesson is built, for there is no
    // battle yet at that time.
    return [moves] {
        if (global().gLayer) global().gLayer->setMapMoveFlag(moves);
    };
}

// CreateWithLevel() puts the same name together from the chapter and the stage. Both must keep
// this form, or the lesson is not found.
Lesson ofStage(const std::string& stage, std::vector<LessonStep> steps) {
    return {"QXGuide_" + stage + "_Trigger", std::move(steps)};
}

// Somebody explains the stage, and later how to heal.
Lesson explained(const std::string& stage, int words, int thoughts) {
    // Counted from 0, the words about healing are step 7 and goOn() is step 8. If the skill's
    // button does not appear, orElse(8) goes straight there, so the halted battle moves again.
    return ofStage(stage, {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), halt(), any().says(words),
                           any().thinks(thoughts), goOn(), wait(GUIDE_NOTIFY_ID_SKILLHEAL2), halt(),
                           any(skill(healing)).says(186).orElse(8), goOn(), finish()});
}

// The adviser shows what the enemy holds, and who leads him answers.
enum EnemyGeneral { yuanShao = 27, wenChou = 30 };
Lesson talkedOver(const std::string& stage, EnemyGeneral general, int words, int answer) {
    // The battle is halted before the view moves and goes on after it has moved back. goOn() is
    // step 6, and as there is no step 7 the lesson closes by itself.
    return ofStage(stage, {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), halt(), lookAt(enemys()),
                           any().says(words), any().tells(general, answer), lookBack(), goOn()});
}

}  // namespace

// What follows a victory is due before its answer, which may get lost.
std::vector<Lesson> battleLessons() {
    // Steps without as() count on from the one before, and gaps do no harm because steps are found
    // by number. In Chapter1Point1 the box around the squad is step 20, the tap on the enemy 21
    // and the wait for the fight 22. If the squad is not found, orElse(22) skips the tap as well.
    // Step 22 has atMost(30) and no orElse(), so when its time is up it goes on to its then(), 28.
    // Whoever inserts a step must check the numbers that others name.
    return {
        ofStage("Chapter1Point1",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO).then(2),
                 tap(own(0)).as(2).says(8).label(9).does(unlocks(0)), tap(offer(0)).label(11).after(0.2f),
                 any().says(12).then(6).record(2, 1),
                 drag(squad(0), enemys()).as(6).says(13).label(15).after(0.2f).record(2, 2),
                 wait(GUIDE_NOTIFY_ID_INBATTLE).then(11).says(208).holds(),
                 wait(GUIDE_NOTIFY_ID_DESTORYBUILD).as(11).says(16),
                 wait(GUIDE_NOTIFY_ID_BUILDOCCUPY).record(2, 3),
                 wait(GUIDE_NOTIFY_ID_REPAIRFINISH).then(15).says(17),
                 tap(plot(1)).as(15).says(18).label(19).orElse(100).does(unlocksBuilding(8)),
                 tap(offer(8)).label(20).after(0.2f).orElse(100).record(2, 4),
                 tap(own(1)).label(9).orElse(100).does(unlocks(1)),
                 tap(offer(1)).then(20).label(21).after(0.2f).orElse(100).record(2, 5),
                 box(squad(1)).as(20).says(23).after(1).orElse(22).record(2, 6),
                 tap(enemys()).says(24).after(0.2f).orElse(22),
                 wait(GUIDE_NOTIFY_ID_INBATTLE).then(28).holds().atMost(30).record(2, 7),
                 wait(GUIDE_NOTIFY_ID_GAMEWIN).as(28).then(100),
                 wait(toWon).as(100).unless(knowsTheCampaign, lessonOver).record(2, 8), finish().does([] {
                     // Step 101, which follows as(100). Its act runs after the guide has closed,
                     // so the next battle starts with no lesson still open.
                     enterBattle({PVE_MODE_CHAPTER, 1, 2});
                 })}),
        ofStage("Chapter1Point2",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), tap(own(0)).label(9).does(unlocks(2)).record(3, 1),
                 tap(offer(riders)).label(21).after(0.2f).record(3, 2).unless(hasNo<riders>, 50),
                 drag(squad(0), enemys()).says(13).label(15).after(0.2f).record(3, 3),
                 wait(GUIDE_NOTIFY_ID_INBATTLE).atMost(60).record(3, 4),
                 wait(GUIDE_NOTIFY_ID_SKILLHEAL2).atMost(60).orElse(100).record(3, 5), halt(),
                 any().says(186).record(3, 6), goOn(), wait(GUIDE_NOTIFY_ID_GAMEWIN).then(100).record(3, 7),
                 tap(offer(0)).as(50).then(3).label(11).after(0.2f).record(3, 2),
                 wait(toWon).as(100).marks(due::toTavern).record(3, 8), finish().does(goHome)}),
        ofStage("Chapter2Point1",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), halt(), any().says(230).record(5, 1),
                 any().says(238), any().thinks(242), goOn(), tap(own(0)).label(9).record(5, 2),
                 tap(offer(0)).label(101).after(0.2f).record(5, 3), wait(GUIDE_NOTIFY_ID_CHEST).atMost(60),
                 any().says(209).record(5, 4), wait(GUIDE_NOTIFY_ID_SKILLHEAL2), halt(),
                 any(skill(healing)).says(186).orElse(13), goOn().record(5, 6)}),
        ofStage(
            "Chapter2Point2",
            {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), halt(), any().says(231), any().thinks(243), goOn(),
             wait(GUIDE_NOTIFY_ID_INBATTLE), halt(), any(skill(3)).says(216).orElse(8).record(7, 2), goOn(),
             wait(GUIDE_NOTIFY_ID_BUILDOCCUPY).record(7, 3), pan(Pan::up).says(211).does(mapMoves(true)),
             pan(Pan::down).says(221), wait(GUIDE_NOTIFY_ID_GAMEWIN),
             wait(toWon).marks(due::toEquipment).record(7, 6), finish().does(goHome)}),
        ofStage("Chapter2Point3",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), halt(), any().says(232), any().thinks(244), goOn(),
                 any().says(217), wait(GUIDE_NOTIFY_ID_CHEST), any().says(218).record(9, 1),
                 any(skill(17)).says(219).orElse(9).record(9, 2), wait(GUIDE_NOTIFY_ID_SKILLHEAL2), halt(),
                 any(skill(healing)).says(186).orElse(12), goOn()}),
        ofStage("Chapter2Point4",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO)
                     .unless(isWon, lessonOver)
                     .unless(hasNoSiegeTroops, lessonOver),
                 tap(own(0)).says(86).does(unlocks(3)), tap(offer(3)).label(87).after(0.2f).orElse(4),
                 drag(squad(0), enemys()).label(15).after(0.2f).orElse(4), wait(GUIDE_NOTIFY_ID_GAMEWIN),
                 wait(toWon).marks(due::toMissions), finish().does(goHome)}),
        explained("Chapter2Point5", 245, 246), explained("Chapter2Point6", 237, 244),
        ofStage("Chapter3Point3",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO).unless(isWon, lessonOver).does(mapMoves(false)),
                 wait(GUIDE_NOTIFY_ID_BUILDOCCUPY), pan(Pan::up).says(211).does(mapMoves(true)),
                 pan(Pan::down).says(221), halt(), any().says(261), goOn()}),
        // These begin only when a script opens them.
        ofStage("Chapter1Pointx",
                {wait(GUIDE_NOTIFY_ID_CLOSEGAMEWININFO), tap(own(0)).says(8).label(9).does(unlocks(0)),
                 tap(offer(0)).label(11).after(0.2f), any().says(12),
                 drag(squad(0), enemys()).says(13).label(15).after(0.2f),
                 wait(GUIDE_NOTIFY_ID_INBATTLE).says(208),
                 wait(GUIDE_NOTIFY_ID_SKILLHEAL2).atMost(60).orElse(10), halt(), any().says(186), goOn(),
                 wait(GUIDE_NOTIFY_ID_GAMEWIN), wait(toWon).marks(due::toTavern), finish().does(goHome)}),
        talkedOver("Chapter3Point2", yuanShao, 233, 234), talkedOver("Chapter3Point5", wenChou, 235, 236)};
}

void QXGuide::CreateWithLevel(engine::Node* battle) {
    // Stages are numbered anew in other modes and special stages, so their numbers must not pick a
    // lesson of the campaign.
    if (!isMode(PVE_MODE_CHAPTER) || global().g_stage_special) return;
    // Chapter 2, stage 4 gives "QXGuide_Chapter2Point4_Trigger".
    const std::string trigger = "QXGuide_Chapter" + std::to_string(global().g_chapter_id) + "Point" +
                                std::to_string(global().g_point_id) + "_Trigger";
    const PointModel* stage = global().getCurPointModel();
    const std::string script = stage ? stage->story : std::string();
    // A lesson from the lists goes before the stage's own script. With neither, no guide is
    // created. A script is passed along so that open() runs it and then calls the function named
    // by the trigger.
    if (findLesson(trigger))
        create()->open(battle, trigger);
    else if (!script.empty())
        create()->open(battle, trigger, script);
}
