/*
 * Turns the rows of two tables into the steps and talks of the tutorial. Each row of "guide2" goes
 * through readStep, which fetches its rectangles from readAreas and falls back to plain waiting if
 * the step could not be shown. The order is checked only when the map is full, since a step is
 * compared with the one before it. A bad row is reported and reading goes on, so that one mistake
 * does not cost the whole tutorial.
 */
#include "Classes/guide/guide_steps.h"

#include <algorithm>
#include <string_view>

#include "Classes/config/json_config.h"
#include "Classes/util/fault.h"
#include "Classes/util/text.h"

namespace {

// Compared letter for letter with the "trigger_type" column, odd spellings included. An unlisted
// name is reported but kept, so a new event has to be entered here as well as posted.
constexpr std::string_view events[] = {"touch_screen",
                                       "click_rect",
                                       "drag_rect",
                                       "contain_rect",
                                       "in_battle",
                                       "destory_build",
                                       "repair_finish",
                                       "build_occupy",
                                       "get_chest",
                                       "need_heal_80",
                                       "need_heal_50",
                                       "game_win",
                                       "server_game_win",
                                       "game_win_anim_finish",
                                       "game_win_button",
                                       "open_build_dlg",
                                       "point3_run_time_600",
                                       "main_layer_start_ok",
                                       "finish_card_upgrade",
                                       "finish_card_choose",
                                       "finish_get_card",
                                       "ACTIVE_CHOUKA_RMB1",
                                       "ACTIVE_CHOUKA_JB1",
                                       "ACTIVE_CHOUKA_RMB10",
                                       "empty"};

// The tables write nothing as "0".
std::string textOrNothing(const Json::Value& row, const char* column) {
    const std::string text = cellText(row, column);
    return text == "0" ? std::string() : text;
}

std::vector<QX2GuideData::Area> readAreas(const Json::Value& row) {
    std::vector<QX2GuideData::Area> areas;
    for (const auto& numbers : readGroups(textOrNothing(row, "rect_size"))) {
        if (numbers.size() != 4) {
            REPORT_FAULT("no rectangle");
            continue;
        }
        const auto number = [&](size_t i) { return static_cast<float>(numbers[i]); };
        areas.push_back({{number(0), number(1), number(2), number(3)}, fromNothing});
    }
    if (areas.empty()) return areas;
    std::vector<int> anchors = readNumbers(textOrNothing(row, "position_type"));
    // An empty column stands for a single fromNothing. With two rectangles that is reported as a
    // difference, the loop below sets only the first, and the second keeps the fromNothing it got
    // above.
    if (anchors.empty()) anchors = {fromNothing};
    if (anchors.size() != areas.size()) REPORT_FAULT("anchors and rectangles differ");
    for (size_t i = 0; i < std::min(anchors.size(), areas.size()); ++i) {
        if (anchors[i] < 0 || anchors[i] >= guideAnchors) REPORT_FAULT("no such anchor");
        areas[i].anchor = anchors[i];
    }
    return areas;
}

// The fewest rectangles with which a step of that kind can be shown. More are let through; talking
// and waiting need none.
size_t areasNeeded(GuideKind kind) {
    if (kind == GuideKind::drag) return 2;
    return kind == GuideKind::tap || kind == GuideKind::box ? 1 : 0;
}

QX2GuideData readStep(const Json::Value& row, bool forWoman) {
    QX2GuideData step;
    const auto flag = [&](const char* column) { return cellNumber(row, column) != 0; };
    step.mainStep = static_cast<short>(cellNumber(row, "main_step"));
    step.subStep = static_cast<short>(cellNumber(row, "sub_step"));
    step.talk = cellNumber(row, forWoman ? "talk_femal" : "talk_man");
    // The cell may hold a number that is no kind at all; the check at the end catches it before
    // the step is handed out.
    step.kind = static_cast<GuideKind>(cellNumber(row, "type"));
    step.isKeyStep = flag("key_step");
    step.needsRecord = flag("need_record");
    step.pausesGame = flag("pause_game");
    step.isInBattle = flag("in_battle");
    if (step.pausesGame && !step.isInBattle) REPORT_FAULT("pauses no battle");
    step.sidePictures = textOrNothing(row, "shipei");
    step.trigger = cellText(row, "trigger_type");
    if (std::find(std::begin(events), std::end(events), step.trigger) == std::end(events))
        REPORT_FAULT("no such event");
    // The table counts in milliseconds: 1500 becomes 1.5. The cast comes before the division, else
    // the half second would be lost.
    step.secondsToWait = static_cast<float>(cellNumber(row, "wait_time_trigger")) / 1000;
    step.areas = readAreas(row);
    // A kind outside 1 to 5, or a drag with one rectangle, becomes a wait. Such a step still ends
    // with its event, and no node is built for a kind whose rectangles are missing, which matters
    // because area() does not check its index.
    const bool known = step.kind >= GuideKind::talk && step.kind <= GuideKind::wait;
    if (!known || step.areas.size() < areasNeeded(step.kind)) {
        REPORT_FAULT("nothing to show");
        step.kind = GuideKind::wait;
    }
    return step;
}

// Sub steps of one main step need ids in a row: sub step 3 under id 12 wants sub step 2 of the
// same main step under id 11. A gap matters because the layer looks for the next sub step by
// number, and takes its absence for the end of the main step.
void checkOrder(const std::map<int, QX2GuideData>& steps) {
    for (const auto& [id, step] : steps) {
        if (step.subStep <= 1) continue;
        const auto before = steps.find(id - 1);
        if (before == steps.end() || before->second.mainStep != step.mainStep ||
            before->second.subStep + 1 != step.subStep)
            REPORT_FAULT("a step is missing");
    }
}

}  // namespace

GuideSteps readGuideSteps(bool forWoman) {
    GuideSteps guide;
    // emplace does not overwrite, so of two rows with one id the first stays.
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("guide2", true))
        if (!guide.steps.emplace(cellNumber(row, "id"), readStep(row, forWoman)).second)
            REPORT_FAULT("two steps of one id");
    checkOrder(guide.steps);
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("guide_talk", true))
        guide.talks.emplace(
            cellNumber(row, "id"),
            QX2GuideTalkData{cellText(row, "content"), cellText(row, "image"), textOrNothing(row, "emoticon"),
                             cellNumber(row, "image_position"), cellNumber(row, "start_dialog") != 0});
    return guide;
}
