/*
 * Turns the rows of the mission table into typed values once, in init(), and keeps the player's
 * own missions in two sorted lists beside them. Getters fetch a cell with getFieldByKey() and may
 * use std::get unchecked, because readMission() stores a value only as its column's reader made
 * it. What the server says about a mission goes through instance(), which finds it or inserts it
 * in its place. The bonus and sign-in tables are not copied but searched at each question.
 */
#include "Classes/model/mission_mgr.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <tuple>

#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/owned_goods.h"
#include "Classes/util/fault.h"
#include "Classes/util/text.h"

namespace {

using Cell = std::optional<MissionValue>;  // nothing: it is not written as its column demands

// A cell of the wrong JSON type gives an empty Cell, which readMission() reports and leaves out.
Cell readNumber(const Json::Value& cell) { return cell.isInt() ? Cell(cell.asInt()) : Cell(); }
Cell readText(const Json::Value& cell) { return cell.isString() ? Cell(cell.asString()) : Cell(); }

// The numbers between the text's first braces, where those left empty are not set.
std::vector<int> readParts(const std::string& text) {
    std::vector<std::string> groups, parts;
    // Just the first group is used. When none is found the list stays empty, so callers have to
    // check its size before they index it.
    if (ToStrKenize(text, "{", "}", groups)) strsplit(groups[0], ",", parts);
    std::vector<int> numbers;
    // An empty part becomes -1 because atoi would make it 0, which could not be told from a
    // written 0.
    for (const std::string& part : parts) numbers.push_back(part.empty() ? -1 : std::atoi(part.c_str()));
    return numbers;
}

Cell readPair(const Json::Value& cell) {
    if (!cell.isString()) return {};
    // Both are proper ways to write "no pair", so they give a default pair; an empty Cell would be
    // reported as a fault.
    if (cell == "0" || cell == "") return PairObject();
    const std::vector<int> parts = readParts(cell.asString());
    if (parts.size() < 2) return {};
    const PairObject pair{parts[0], parts[1]};
    return pair.isSet() ? pair : PairObject();
}

Cell readTriple(const Json::Value& cell) {
    if (!cell.isString()) return {};
    if (cell == "0") return TriObject();
    const std::vector<int> parts = readParts(cell.asString());
    if (parts.size() < 3) return {};
    // The first number is needed and at least one of the other two: 3, -1, 2 is kept, while 3, -1,
    // -1 and -1, 1, 2 become a default triple.
    const bool isSet = parts[0] != -1 && (parts[1] != -1 || parts[2] != -1);
    return isSet ? TriObject{parts[0], parts[1], parts[2]} : TriObject();
}

Cell readList(const Json::Value& cell) {
    return cell.isString() ? Cell(readNumbers(cell.asString())) : Cell();
}

PairObjects pairObjectsIn(const std::string& text) {
    PairObjects pairs;
    for (const std::vector<int>& group : readGroups(text, 2)) pairs.push_back({group[0], group[1]});
    return pairs;
}

// By MissionConfigFieldKey.
constexpr struct {
    // A column's place in this array is its key, so a row added in the middle would shift the keys
    // of those after it away from the enum.
    const char* name;
    // Null skips the column but holds its place: without the entry for pre_mission, day_times
    // would move from key 4 to key 3.
    Cell (*read)(const Json::Value& cell);
} columns[] = {
    {"id", readNumber},
    {"name", readText},
    {"type", readNumber},
    {"pre_mission", nullptr},
    {"day_times", readNumber},
    {"level_limit", readNumber},
    {"item_limit", readPair},
    {"honor_limit", readNumber},
    {"chapter_finish", readTriple},
    {"chapter_star_finish", readTriple},
    {"item_finish", readPair},
    {"arena_times", readNumber},
    {"arena_win_times", readNumber},
    {"arena_contin_win", readNumber},
    {"challenge_times", readNumber},
    {"challenge_win_times", readNumber},
    {"rank_times", readNumber},
    {"level_finish", readNumber},
    {"equip_enhance_times", readNumber},
    {"equip_enhance_times_finish", readPair},
    {"card_level_up", readNumber},
    {"card_level_up_finish", readPair},
    {"attack_power", readNumber},
    {"random_card_active", readPair},
    {"world_boss", readNumber},
    {"find_gem", readNumber},
    {"exp_get", readNumber},
    {"money_get", readNumber},
    {"rmb_get", readNumber},
    {"honor_get", readNumber},
    {"item_get", readPair},
    {"active_point_get", readNumber},
    {"item_deduct", readPair},
    {"descript", readText},
    {"target", readText},
    {"turn", readList},
    {"skill_finish", readPair},
};

// Indexed by ActivePointBonusConfigFieldKey, so the two must keep the same order.
constexpr const char* bonusColumns[] = {"id",      "active_point", "item_get", "money_get",
                                        "exp_get", "honor_get",    "rmb_get"};

MissionValues readMission(const Json::Value& row) {
    MissionValues fields;
    for (int key = 0; key < static_cast<int>(std::size(columns)); ++key) {
        const auto& [name, read] = columns[key];
        // A missing or null cell is simply left out, and getFieldByKey() then gives null for it.
        if (!read || row[name].isNull()) continue;
        // A badly written cell costs the mission just that field; the rest of the row is still
        // read.
        if (Cell value = read(row[name]))
            fields.emplace(key, *std::move(value));
        else
            REPORT_FAULT((std::string("mission table, column ") + name).c_str());
    }
    return fields;
}

// Numbers count from 1 up. Texts and lists are never set: they fall through to the last test,
// where the triple is null.
bool isSet(const MissionValue& value) {
    if (const auto* number = std::get_if<int>(&value)) return *number > 0;
    if (const auto* pair = std::get_if<PairObject>(&value)) return pair->isSet();
    const auto* triple = std::get_if<TriObject>(&value);
    return triple && triple->isSet();
}

std::string describeItem(const PairObject& item) {
    const std::string name = goodsName(item.id);
    if (name.empty()) REPORT_FAULT("a mission's reward is of no kind");
    return name.empty() ? "" : name + " x" + std::to_string(item.value) + " ";
}

// The names follow the reward keys from MISSION_FIELD_EXP on: honor, key 29, takes 29 - 26 = 3.
// The empty name at place 4 belongs to the item, which has returned before the lookup.
std::string describeReward(int key, const MissionValue& reward) {
    constexpr const char* names[] = {"UI_0044", "COIN", "UI_0006", "PVP_TXT_HONOR", "", "MISSION_ACTIVITY"};
    if (const auto* item = std::get_if<PairObject>(&reward)) return describeItem(*item);
    // Activity points have the highest reward key and so end the text; the other rewards add a
    // space to part them from the next.
    const char* end = key == MISSION_FIELD_ACTIVE_POINT ? "" : " ";
    return gameText(names[key - MISSION_FIELD_EXP]) + " x" + std::to_string(std::get<int>(reward)) + end;
}

const Json::Value& tableOf(const char* name) {
    return JsonConfig::instance()->readJsonConfig(name, true);
}

// Walks the table row by row. An unknown id gives jsoncpp's shared null value, so the result is a
// valid reference either way.
const Json::Value& rowOf(const char* name, int id) {
    for (const Json::Value& row : tableOf(name))
        if (cellNumber(row, "id") == id) return row;
    return Json::Value::nullSingleton();
}

auto findMission(std::vector<MissionInstance>& missions, int id) {
    return std::find_if(missions.begin(), missions.end(), [=](const auto& each) { return each.id == id; });
}

}  // namespace

void MissionMgr::init(const Json::Value& missionTable) {
    // A second call must stop before clean(), or it would throw away the missions the player has
    // by then.
    if (loaded_) return;
    clean();
    // A missing table is reported, but loading goes on with what there is.
    for (const char* name : {"active_point_bonus", "day_sign"})
        if (tableOf(name).isNull()) REPORT_FAULT(name);
    if (missionTable.empty()) REPORT_FAULT("mission");
    // Rows without an integer id are passed over, and of two rows with the same id the later one
    // wins.
    for (const Json::Value& row : missionTable)
        if (row.isObject() && row["id"].isInt()) rows_[row["id"].asInt()] = readMission(row);
    loaded_ = true;
}

// The table's rows and loaded_ stay, so the next player needs no new init().
void MissionMgr::clean() {
    missions_.clear();
    dailyMissions_.clear();
    unnamed_.clear();
    setInitFlag(false);
}

// The pointer leads into rows_, which clean() does not touch, so it outlasts the player's
// missions.
const MissionValue* MissionMgr::getFieldByKey(int id, int key) const {
    const auto row = rows_.find(id);
    if (row == rows_.end()) return nullptr;
    const auto field = row->second.find(key);
    return field == row->second.end() ? nullptr : &field->second;
}

std::string MissionMgr::getMissionName(int id) const {
    const MissionValue* name = getFieldByKey(id, MISSION_FIELD_NAME);
    return name ? std::get<std::string>(*name) : "";
}

std::string MissionMgr::getMissionTargetDesc(int id) const {
    const MissionValue* target = getFieldByKey(id, MISSION_FIELD_TARGET);
    return target ? std::get<std::string>(*target) : "";
}

MissionType MissionMgr::getMissionType(int id) const {
    const MissionValue* field = getFieldByKey(id, MISSION_FIELD_TYPE);
    const int type = field ? std::get<int>(*field) : MISSION_OTHER;
    // A number outside the enum's range, like a missing type, becomes MISSION_OTHER; type 7 does,
    // for one.
    return type >= MISSION_MAIN && type <= MISSION_DAILY ? static_cast<MissionType>(type) : MISSION_OTHER;
}

// Tries the condition columns in key order and takes the first that is set: with chapter_finish
// "0" and arena_times 3 as the sole condition, it gives key 11.
int MissionMgr::getCompleteFieldKey(int id) const {
    for (int key = MISSION_FIELD_CHAPTER; key <= MISSION_FIELD_LAST_CONDITION; ++key)
        if (const MissionValue* condition = getFieldByKey(id, key); condition && isSet(*condition))
            return key;
    return MISSION_FIELD_NONE;
}

// The map sorts by key, which puts experience first and activity points last;
// getMissionRewardDesc() relies on that order.
MissionValues MissionMgr::getMissionRewardObjs(int id) const {
    MissionValues rewards;
    for (int key = MISSION_FIELD_EXP; key <= MISSION_FIELD_ACTIVE_POINT; ++key)
        if (const MissionValue* reward = getFieldByKey(id, key); reward && isSet(*reward))
            rewards.emplace(key, *reward);
    return rewards;
}

std::string MissionMgr::getMissionRewardDesc(int id) const {
    std::string text;
    for (const auto& [key, reward] : getMissionRewardObjs(id)) text += describeReward(key, reward);
    return text.empty() ? "None" : text;
}

MissionEntry MissionMgr::getMissionEntry(int id) const {
    constexpr int toStage = 1;
    const MissionValue* field = getFieldByKey(id, MISSION_FIELD_TURN);
    const auto turn = field ? std::get<std::vector<int>>(*field) : std::vector<int>();
    // A mission without a target is allowed and not reported, unlike a list of the wrong length
    // below.
    if (turn.empty()) return {};
    const bool isStage = turn[0] == toStage;
    // A stage takes three numbers, a screen two: 1, 12, 5 leads to stage 12 with the difficulty
    // cut to 2, and 3, 7 leads to screen 7. Checking the length first keeps the reads of turn[1]
    // and turn[2] within the list.
    if (turn.size() != (isStage ? 3 : 2)) {
        REPORT_FAULT("a mission leads nowhere");
        return {};
    }
    if (!isStage) return {MissionEntry::screen, turn[1], 0};
    return {MissionEntry::stage, turn[1], std::clamp(turn[2], 0, 2)};
}

// Looks at main and branch missions alone; a daily mission gives MISSION_NONE here.
MissionStatus MissionMgr::getMissionStatus(int id) const {
    for (const MissionInstance& mission : missions_)
        if (mission.id == id) return mission.status;
    return MISSION_NONE;
}

int MissionMgr::getDailyMissionStatus(int id) const {
    for (const MissionInstance& mission : dailyMissions_)
        if (mission.id == id) return mission.status;
    return -1;
}

// Orders by type, then by the chapter's value2, then by id. The chapter counts for branch missions
// only: one with value2 3 and id 90 precedes one with value2 5 and id 10. Other types share the
// unset value there, so their ids decide. The id at the end keeps two different missions from
// ranking equal.
bool MissionMgr::comesBefore(int a, int b) const {
    const auto rank = [this](int id) {
        const MissionType type = getMissionType(id);
        const MissionValue* chapter =
            type == MISSION_BRANCH ? getFieldByKey(id, MISSION_FIELD_CHAPTER) : nullptr;
        return std::make_tuple(type, chapter ? std::get<TriObject>(*chapter).value2 : TriObject::unset, id);
    };
    return rank(a) < rank(b);
}

// Notes each main and branch mission as a candidate for removal; instance() strikes out those the
// server names. Daily ones are not noted.
void MissionMgr::recount() {
    for (const MissionInstance& mission : missions_) unnamed_.insert(mission.id);
}

void MissionMgr::endRecount() {
    // With 4, 5 and 6 noted and 4 and 6 named since, 5 is deleted. The exchange leaves the set
    // empty for the next recount.
    for (const int id : std::exchange(unnamed_, {})) onDeleteMission(id);
}

// Any add or update counts as naming the mission. The reference points into a vector, so it must
// be used before the next insertion or deletion.
MissionInstance& MissionMgr::instance(int id) {
    unnamed_.erase(id);
    for (auto* missions : {&missions_, &dailyMissions_})
        if (const auto known = findMission(*missions, id); known != missions->end()) return *known;
    auto& missions = getMissionType(id) == MISSION_DAILY ? dailyMissions_ : missions_;
    // Inserting before the first mission that ranks later keeps the list sorted without a sort;
    // with no such mission the new one goes to the end.
    const auto place = std::find_if(missions.begin(), missions.end(),
                                    [&](const MissionInstance& other) { return comesBefore(id, other.id); });
    return *missions.insert(place, {id});
}

// Daily ones stay to be seen until the next day.
void MissionMgr::onDeleteMission(int id) {
    if (const auto known = findMission(missions_, id); known != missions_.end()) missions_.erase(known);
}

std::vector<int> MissionMgr::getActiveIds() const {
    std::vector<int> ids;
    for (const Json::Value& row : tableOf("active_point_bonus")) ids.push_back(cellNumber(row, "id"));
    std::sort(ids.begin(), ids.end());
    return ids;
}

// The key indexes bonusColumns unchecked, so it must be one of the BONUS_FIELD values.
MissionValue MissionMgr::getActivePointBonusFieldValue(int id, int key) const {
    const Json::Value& row = rowOf("active_point_bonus", id);
    if (key == BONUS_FIELD_ITEMS) return pairObjectsIn(cellText(row, bonusColumns[key]));
    return cellNumber(row, bonusColumns[key]);
}

MissionValues MissionMgr::getActiveBonuse(int id) const {
    MissionValues rewards;
    if (rowOf("active_point_bonus", id).isNull()) return rewards;
    for (int key = BONUS_FIELD_ITEMS; key <= BONUS_FIELD_RMB; ++key) {
        MissionValue reward = getActivePointBonusFieldValue(id, key);
        // Items are entered even when there are none, as isSet() is false for a list; numbers are
        // entered only above 0.
        if (key == BONUS_FIELD_ITEMS || isSet(reward)) rewards.emplace(key, std::move(reward));
    }
    return rewards;
}

int MissionMgr::getQianDaoRewardIndex() const {
    // When bits 1 to 31 are all set the count reaches 31, and the index starts again at 0.
    constexpr int allClaimed = 31;
    // Counts set bits up to the first gap: flags 22, binary 10110, lose the lowest bit, leave 1011
    // and give 2. The unsigned shift brings in zeros from the top, so the loop ends even when the
    // highest bit is set.
    int claimed = 0;
    // The first reward has the second bit.
    for (unsigned left = static_cast<unsigned>(signInPrizes_) >> 1; left & 1; left >>= 1) ++claimed;
    return claimed == allClaimed ? 0 : claimed;
}

int MissionMgr::getQianDaoTotalDay() const { return static_cast<int>(tableOf("day_sign").size()); }
int MissionMgr::getQianDaoAccDayByIndex(int id) const { return cellNumber(rowOf("day_sign", id), "day"); }
int MissionMgr::getQianDaoRewardMoney(int id) const { return cellNumber(rowOf("day_sign", id), "money"); }
int MissionMgr::getQianDaoRewardRMB(int id) const { return cellNumber(rowOf("day_sign", id), "rmb"); }

PairObjects MissionMgr::getQianDaoRewardItems(int id) const {
    return pairObjectsIn(cellText(rowOf("day_sign", id), "item_drop"));
}

void MissionMgr::onActivityDataAck(int prizeFlags, int days) {
    signInPrizes_ = prizeFlags;
    signInDays_ = days;
}

void MissionMgr::onActivityDataResultAck(int prizeFlags, int days) {
    onActivityDataAck(prizeFlags, days);
    setNewQianDaoPrize(true);
}
