// What the tables of the sample content say about each other.
#include "content/tool/tables.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <lua.hpp>
#include <memory>
#include <set>

namespace {

class TablesTest : public testing::Test {
  protected:
    static const Json::Value& rows(const std::string& name) {
        static const std::vector<Table> tables = readTables("content/tables");
        for (const Table& table : tables)
            if (table.name == name) return table.rows;
        throw std::runtime_error("no table " + name);
    }
};

struct Column {
    const char *table, *column;
};

// Cards, equipment, items, gems and souls are told apart by their numbers.
constexpr struct {
    int first;
    const char* table;
} kModels[] = {{1, "card"}, {2001, "equip"}, {3001, "item"}, {4001, "gem"}, {5001, "card_chip"}};

// The game finds these rows by position.
TEST_F(TablesTest, LeaveNoGapsWhereRowsAreFoundByPosition) {
    std::vector<std::pair<std::string, int>> tables = {{"skill", 1},           {"chapter_enemy_level", 1},
                                                       {"chapter_ai_hero", 1}, {"world_boss_config", 10001},
                                                       {"battle_build", 1},    {"lang_txt", 0}};
    for (const auto& [first, table] : kModels) tables.emplace_back(table, first);
    for (const auto& [table, first] : tables) {
        int id = first;
        for (const Json::Value& row : rows(table)) ASSERT_EQ(row["id"].asInt(), id++) << table;
    }
}

TEST_F(TablesTest, NameOnlyResourcesThatExist) {
    std::set<int> known;
    for (const Json::Value& row : rows("resmanagement")) {
        EXPECT_TRUE(known.insert(row["id"].asInt()).second) << row["id"] << " twice";
    }
    for (int group = 22000; group <= 22007; ++group) EXPECT_EQ(known.count(group), 1u) << group;
    for (const char* table :
         {"card", "equip", "item", "gem", "skill", "soldier", "chapter_ai_hero", "world_boss_config"})
        for (const Json::Value& row : rows(table))
            for (const std::string& column : row.getMemberNames())
                if (column.find("res_id") != std::string::npos || column.find("sound_") == 0) {
                    EXPECT_EQ(known.count(row[column].asInt()), 1u)
                        << table << ' ' << row["id"] << ' ' << column;
                }
}

TEST_F(TablesTest, GiveOnlyGoodsThatExist) {
    constexpr Column kGifts[] = {
        {"chapter", "item_drop"},           {"chapter", "hero_item_drop"},  {"chapter_star", "item"},
        {"equip", "levelup_source"},        {"equip_compose", "item"},      {"mission", "item_get"},
        {"active_point_bonus", "item_get"}, {"day_sign", "item_drop"},      {"online_bonus", "bonus"},
        {"levelup_bonus", "bonus"},         {"real_time_pvp_shop", "item"}, {"world_boss_bonus", "item"},
        {"skill", "levelup_cost_item"},     {"skill", "require_item"},      {"pvp_rank_bonus", "bonus1"},
        {"pvp_rank_bonus", "bonus10"}};
    for (const auto& [table, column] : kGifts)
        for (const Json::Value& row : rows(table)) {
            const std::string cell = row[column].asString();
            for (size_t at = cell.find('{'); at != std::string::npos; at = cell.find('{', at + 1)) {
                const int model = std::stoi(cell.substr(at + 1));
                const auto range = std::find_if(std::rbegin(kModels), std::rend(kModels),
                                                [&](const auto& kind) { return kind.first <= model; });
                const Json::Value& kinds = rows(range->table);
                const auto index = static_cast<Json::ArrayIndex>(model - range->first);
                ASSERT_TRUE(kinds.isValidIndex(index)) << table << ' ' << column << ' ' << model;
                EXPECT_FALSE(kinds[index]["name"].asString().empty())
                    << table << ' ' << column << ' ' << model;
            }
        }
}

TEST_F(TablesTest, HoldScriptsThatRun) {
    const std::unique_ptr<lua_State, decltype(&lua_close)> state(luaL_newstate(), lua_close);
    lua_State* lua = state.get();
    luaL_openlibs(lua);
    auto run = [lua](const std::string& text) {
        EXPECT_EQ(luaL_dostring(lua, text.c_str()), 0) << lua_tostring(lua, -1) << " in " << text;
    };
    for (const Json::Value& row : rows("client_config"))
        if (row["u"].asString().find("function") != std::string::npos) run(row["u"].asString());
    run("local times, cost, coins = GetOneKeyBuyMoney(0, 5, 40, 10); assert(times == 4 and cost == 30)");
    run("assert(not CheckArenaPointsOpen(0) and CheckArenaPointsOpen(43200))");
    run("local left, open = CheckWorldBossOpen(3600 + 2999, true); assert(left == 1 and open)");
    for (const Json::Value& row : rows("skill")) {
        if (row["lua_script"].asString().empty()) continue;
        const std::string skill = "Skill" + row["id"].asString();
        run(skill + " = {GetLevel = function() return 3 end}");
        run(row["lua_script"].asString());
        run("assert(" + skill + ":Description():find('%d') and " + skill + ".KeepTime() > 0)");
    }
}

}  // namespace
