// What the tables of the sample content say about each other.
#include "content/tool/tables.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <lua.hpp>
#include <memory>
#include <set>

#include "content/tool/troops.h"

namespace {

// The fixture is empty because the tests share the tables through rows(), which hands them out as
// constants, so no test can change what another one sees.
struct TablesTest : testing::Test {};

// The static vector is filled at the first call and lives until the program ends, so the
// references given out stay valid. The path is relative, so the tests must start in the folder
// that holds "content". An unknown name throws, because an empty table in its place would let
// every loop over it pass without checking anything.
const Json::Value& rows(const std::string& name) {
    static const std::vector<Table> tables = readTables("content/tables");
    for (const Table& table : tables)
        if (table.name == name) return table.rows;
    throw std::runtime_error("no table " + name);
}

// Cards, equipment, items, gems and souls are told apart by their numbers.
constexpr struct {
    // Number of the table's first row. The entries must stay in ascending order, since rowOf()
    // searches them from the back and takes the first that does not exceed the model.
    int first;
    const char* table;
} kModels[] = {{1, "card"}, {2001, "equip"}, {3001, "item"}, {4001, "gem"}, {5001, "card_chip"}};

// Model 2005 falls into the range that begins at 2001, so it is row 4 of "equip". The model must
// be at least 1, as no range begins lower and the search would then end on nothing. A number past
// the end of its table gives the null value, whose cells read as empty text or 0.
const Json::Value& rowOf(int model) {
    const auto range = std::find_if(std::rbegin(kModels), std::rend(kModels),
                                    [&](const auto& kind) { return kind.first <= model; });
    const auto index = static_cast<Json::ArrayIndex>(model - range->first);
    const Json::Value& kinds = rows(range->table);
    return kinds.isValidIndex(index) ? kinds[index] : Json::Value::nullSingleton();
}

// Each of the cell's numbers, or the first of each pair.
void addModels(std::set<int>& models, const Json::Value& cell, int step = 2) {
    // A cell that is a plain number becomes text as well, and a missing one becomes empty text
    // that adds nothing.
    const std::string text = cell.asString();
    int number = 0;
    // With step 2, "{3045,2}{2001,1}" has the numbers 3045, 2, 2001 and 1 at places 0 to 3, and
    // the even places give 3045 and 2001. With step 1 all four would be taken as models.
    for (size_t at = 0; (at = text.find_first_of("0123456789", at)) != std::string::npos; ++number) {
        size_t length = 0;
        const int model = std::stoi(text.substr(at), &length);
        // A zero is left out of the set but still counted, otherwise the pairs after it would be
        // read out of step.
        if (number % step == 0 && model > 0) models.insert(model);
        // Without this the next search would find the same digits again.
        at += length;
    }
}
void addModels(std::set<int>& models, const char* table, const char* column, int step = 2) {
    for (const Json::Value& row : rows(table)) addModels(models, row[column], step);
}

// What it takes to forge, to raise generals, to learn skills and to invite guests.
constexpr struct {
    const char *table, *column;
} kMaterials[] = {{"equip", "levelup_source"},
                  {"equip_compose", "item"},
                  {"skill", "levelup_cost_item"},
                  {"skill", "require_item"},
                  {"six_star_upgrade", "upgrade_item_num"},
                  {"card_convert", "convert_material"},
                  {"tavern", "letter"}};

// The game finds these rows by position.
TEST_F(TablesTest, LeaveNoGapsWhereRowsAreFoundByPosition) {
    // Each table stands with the id that its first row must have.
    std::vector<std::pair<std::string, int>> tables = {{"skill", 1},           {"chapter_enemy_level", 1},
                                                       {"chapter_ai_hero", 1}, {"world_boss_config", 10001},
                                                       {"battle_build", 1},    {"lang_txt", 0}};
    for (const auto& [first, table] : kModels) tables.emplace_back(table, first);
    for (const auto& [table, first] : tables) {
        int id = first;
        // Ids 1, 2, 4 fail at the third row, where 3 is due; a repeated or misplaced id fails
        // likewise. ASSERT leaves the test there, since after one gap all later rows would be
        // reported too.
        for (const Json::Value& row : rows(table)) ASSERT_EQ(row["id"].asInt(), id++) << table;
    }
}

TEST_F(TablesTest, NameOnlyResourcesThatExist) {
    std::set<int> known;
    for (const Json::Value& row : rows("resmanagement")) {
        // insert() tells by its second value whether the id is new, so the set serves to find
        // duplicates here and to look up references below.
        EXPECT_TRUE(known.insert(row["id"].asInt()).second) << row["id"] << " twice";
    }
    for (int group = 22000; group <= 22007; ++group) EXPECT_EQ(known.count(group), 1u) << group;
    for (const char* table :
         {"card", "equip", "item", "gem", "skill", "soldier", "chapter_ai_hero", "world_boss_config"})
        for (const Json::Value& row : rows(table))
            for (const std::string& column : row.getMemberNames())
                if (column.find("res_id") != std::string::npos || column.find("sound_") == 0) {
                    // Only columns that the row really has are looked at, so a resource may be
                    // left out, but a 0 that is written down must exist like any other id.
                    EXPECT_EQ(known.count(row[column].asInt()), 1u)
                        << table << ' ' << row["id"] << ' ' << column;
                }
}

// Everything that players can get, by model.
std::set<int> gifts() {
    // Columns that list models without counts need step 1: of "{5001,5002}" step 2 would keep 5001
    // and silently drop the other.
    constexpr struct {
        const char *table, *column;
        int step = 2;  // of the cell's numbers; a pair is a model and its count
    } kGifts[] = {{"chapter", "item_drop"},
                  {"chapter", "hero_item_drop"},
                  {"chapter_star", "item"},
                  {"mission", "item_get"},
                  {"active_point_bonus", "item_get"},
                  {"day_sign", "item_drop"},
                  {"online_bonus", "bonus"},
                  {"levelup_bonus", "bonus"},
                  {"real_time_pvp_shop", "item"},
                  {"world_boss_bonus", "item"},
                  {"rank_bonus", "bonus"},
                  {"pvp_rank_bonus", "bonus1"},
                  {"pvp_rank_bonus", "bonus10"},
                  {"pvp_server_bonus", "bonus_id", 1},
                  {"pvp_point_shop", "item_id", 1},
                  {"herosoul_shop", "item_id", 1},
                  {"card_point_shop", "item_id", 1},
                  {"guild_dungeon", "card_chip_drop", 1}};
    std::set<int> models;
    for (const auto& [table, column, step] : kGifts) addModels(models, table, column, step);
    return models;
}

TEST_F(TablesTest, GiveOnlyGoodsThatExist) {
    std::set<int> models = gifts();
    for (const auto& [table, column] : kMaterials) addModels(models, table, column);
    // The name is empty both for a row without one and for a model beyond its table, so this one
    // check finds either.
    for (const int model : models) EXPECT_FALSE(rowOf(model)["name"].asString().empty()) << model;
}

TEST_F(TablesTest, GiveNothingThatHasNoUse) {
    // Spirits for the arena, any soul, and other goods at the merchant's.
    std::set<int> used = {3045, 3052, 3071};
    // Whatever some recipe consumes counts as used, in addition to the exceptions above.
    for (const auto& [table, column] : kMaterials) addModels(used, table, column);
    // An item is also useful if the one 11 numbers higher is a material: 3010 passes when 3021 is
    // in the set.
    constexpr int bookAfterPage = 11, firstItem = 3001, firstSoul = 5001, leastStars = 4;
    for (const int model : gifts()) {
        const Json::Value& row = rowOf(model);
        // Souls are judged by the stars of the card they belong to and items by their use. Cards,
        // equipment and gems match neither branch and are not checked.
        if (model >= firstSoul) {
            EXPECT_GE(rowOf(row["card_id"].asInt())["star_level"].asInt(), leastStars)
                << row["name"] << " calls nobody";
        } else if (model >= firstItem && model < firstItem + 1000) {
            // It is enough that the row has the column; its value is not looked at.
            const bool isSpentAtOnce = row.isMember("energy_get") || row.isMember("money_get");
            EXPECT_TRUE(isSpentAtOnce || used.count(model) || used.count(model + bookAfterPage))
                << row["name"];
        }
    }
}

// A mission announces one kind of goods.
TEST_F(TablesTest, GiveForMissionsWhatTheyAnnounce) {
    for (const Json::Value& mission : rows("mission")) {
        const std::string goods = mission["item_get"].asString();
        // Each kind of goods opens one brace, so "{3001,5}{3002,1}" counts 2 and fails, while a
        // mission that gives no goods counts 0 and passes.
        EXPECT_LE(std::count(goods.begin(), goods.end(), '{'), 1) << mission["name"];
    }
}

// The first to ask for a piece or a teacher comes after one that gives it.
TEST_F(TablesTest, AskInMissionsForWhatEarlierOnesGave) {
    constexpr int mainMission = 1, firstPiece = 2001, lastPiece = 3000, lastGeneral = 1000;
    std::set<int> given;
    // Finds the smallest given model from first on and checks that it is not beyond last. With 5
    // and 3001 given, has(1, 1000) finds 5 and is true, but has(2001, 3000) finds 3001 and is
    // false.
    const auto has = [&given](int first, int last) {
        const auto found = given.lower_bound(first);
        return found != given.end() && *found <= last;
    };
    for (const Json::Value& mission : rows("mission")) {
        if (mission["type"].asInt() != mainMission) continue;
        EXPECT_TRUE(!mission.isMember("equip_enhance_times") || has(firstPiece, lastPiece))
            << mission["name"];
        EXPECT_TRUE(!mission.isMember("card_level_up") || has(1, lastGeneral)) << mission["name"];
        // Added only after the checks, so that a mission's own reward does not count as given
        // before it. This takes the order of the rows for the order of the missions.
        addModels(given, mission["item_get"]);
    }
}

// Those of garrisons, of armies from the open land, and of whoever sits on a chest; nobody else.
TEST_F(TablesTest, AnnounceWhomAStageSends) {
    const struct {
        Json::ArrayIndex stage;
        const char *easy, *hard;
    } cases[] = {{1, "{1,0,0,0,0}", ""},
                 {4, "{1,5,9,0,0}", ""},
                 {6, "{1,5,9,0,0}", ""},
                 {7, "{1,5,9,13,17}", ""},
                 {13, "{3,0,9,13,0}", "{3,0,11,15,0}"},
                 {18, "{3,5,0,13,0}", "{3,7,0,15,0}"}};
    for (const auto& [stage, easy, hard] : cases) {
        // Stages are counted from 1 and rows from 0. A row without the hard column reads as empty
        // text, which is what the first cases expect.
        const Json::Value& row = rows("chapter")[stage - 1];
        EXPECT_EQ(row["AI_soldier"].asString(), easy) << row["point_name"];
        EXPECT_EQ(row["hard_soldier"].asString(), hard) << row["point_name"];
    }
}

TEST_F(TablesTest, AnnounceEverybodyWhereAnybodyMayCome) {
    // Made by hand, since keepOnlySentTroops() changes the stage it is given and the rows of the
    // sample are constant.
    Json::Value stage;
    stage["id"] = stage["time_limit"] = 1;
    stage["point_AI"] = "Chapter1 = {Init = function(c) c:Summon(4, 0, 1) end}";
    stage["AI_soldier"] = "{1,5,9,13,17}";
    keepOnlySentTroops(stage);
    EXPECT_EQ(stage["AI_soldier"].asString(), "{1,5,9,13,17}");
}

TEST_F(TablesTest, HoldScriptsThatRun) {
    // All scripts run in this one state, so functions defined by earlier cells are there for the
    // later calls. The state closes itself when the test ends.
    const std::unique_ptr<lua_State, decltype(&lua_close)> state(luaL_newstate(), lua_close);
    lua_State* lua = state.get();
    luaL_openlibs(lua);
    auto run = [lua](const std::string& text) {
        // luaL_dostring() gives 0 on success and otherwise leaves its message on top of the stack,
        // where the output picks it up.
        EXPECT_EQ(luaL_dostring(lua, text.c_str()), 0) << lua_tostring(lua, -1) << " in " << text;
    };
    // Cells without a function are plain values and would not run as Lua. This loop must come
    // before the three checks below, which call what it defines.
    for (const Json::Value& row : rows("client_config"))
        if (row["u"].asString().find("function") != std::string::npos) run(row["u"].asString());
    run("local times, cost, coins = GetOneKeyBuyMoney(0, 5, 40, 10); assert(times == 4 and cost == 30)");
    run("assert(not CheckArenaPointsOpen(0) and CheckArenaPointsOpen(43200))");
    run("local left, open = CheckWorldBossOpen(3600 + 2999, true); assert(left == 1 and open)");
    for (const Json::Value& row : rows("skill")) {
        if (row["lua_script"].asString().empty()) continue;
        const std::string skill = "Skill" + row["id"].asString();
        // The skill's table has to exist with its GetLevel before the script and the check use it;
        // for row 101 it is Skill101, at level 3.
        run(skill + " = {GetLevel = function() return 3 end}");
        run(row["lua_script"].asString());
        // In a Lua pattern '%d' is any digit, so the description must contain a number and not the
        // two characters themselves.
        run("assert(" + skill + ":Description():find('%d') and " + skill + ".KeepTime() > 0)");
    }
}

}  // namespace
