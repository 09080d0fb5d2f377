/*
 * Builds a complete small stage out of text: tables for soldiers and buildings, a map, and a
 * script. The constructor stores the tables and prepares both sides; open() then writes the map
 * and creates the battle from the current stage, and fight() also starts it. Squads can be placed
 * only once a battle is open. Each open() replaces the battle before, so pointers from the last
 * one should not be kept.
 */
#include "tests/support/field.h"

#include "Classes/config/json_config.h"
#include "Classes/config/qx_crypto.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/model/model_mgr.h"
#include "engine/io/archive.h"
#include "engine/io/files.h"

namespace {

// One row of the table as text, with a comma at its end that the constructor turns into the
// closing bracket. The last parameter becomes melee_penalty.
std::string soldier(int id, int series, int number, int range, int speed, int more = 0) {
    const auto cell = [](const char* name, int value) {
        return std::string(",\"") + name + "\":" + std::to_string(value);
    };
    return "{\"id\":" + std::to_string(id) + cell("series_id", series) + cell("number", number) +
           cell("range", range) + cell("move_speed", speed) + cell("melee_penalty", more) +
           R"(,"hp_percent":100,"dmg_percent":100,"atk_speed":10,"morale":"50","supply_need":1,"food_need":10,)" +
           R"("sight":120,"size":1,"frame_idle":1,"frame_walk":8,"frame_atk":6,"frame_die":5,"frame_melee":6,)" +
           R"("icon":"x"},)";
}

// Maps count y from the top, the battle from the bottom. The map is 32 rows of 8 high, so 256 in
// all: a place at y 208 is written as 48. Fractions are cut off.
std::string object(int id, int type, Vec2 at, const std::string& more = "") {
    const std::string number = std::to_string(id);
    return "<object x=\"" + std::to_string(static_cast<int>(at.x)) + "\" y=\"" +
           std::to_string(static_cast<int>(256 - at.y)) + "\" type=\"" + std::to_string(type) +
           "\"><properties><property name=\"id\" value=\"" + number + "\"/>" + more +
           "</properties></object>";
}

// They take their time as they do in the game.
std::map<std::string, std::string> buildings() {
    engine::Archive group(CONTENT "/download/plix/mirv/encoderesuniversal_en/group/battle.zip");
    std::map<std::string, std::string> files;
    for (const char* kind : {"build", "empty", "camp", "well"}) {
        const std::string name = std::string("mapitem_") + kind + ".sam";
        // A figure that the archive lacks becomes an empty file.
        const engine::Bytes figure = group.read("battle/" + name).value_or(engine::Bytes());
        files[name] = {figure.begin(), figure.end()};
    }
    return files;
}

}  // namespace

Field::Field()
    : global(*GameGlobal::instance()),
      enemy(global.players[OWNER_ENEMY]),
      player(global.players[OWNER_PLAYER]) {
    // Lets files stored by a test, such as field.tmx, be found by their bare names.
    engine::files().addSearchDirectory(engine::files().writableDirectory());
    std::string soldiers;
    // Id, series, number, range, speed and penalty. Each series has two ids, and squad() relies on
    // their order: (id - 1) / 4 is the series less one, so 9 and 11 both give 2, for series 3.
    for (const auto& [id, series, number, range, speed, penalty] : {std::array{1, 1, 9, 10, 20, 0},
                                                                    {3, 1, 9, 10, 20, 0},
                                                                    {5, 2, 9, 110, 20, 50},
                                                                    {7, 2, 9, 90, 20, 0},
                                                                    {9, 3, 6, 12, 34, 0},
                                                                    {11, 3, 6, 12, 34, 0},
                                                                    {13, 4, 2, 120, 10, 0},
                                                                    {15, 4, 2, 14, 12, 0},
                                                                    {17, 5, 6, 100, 18, 0},
                                                                    {19, 5, 6, 10, 26, 0}})
        soldiers += soldier(id, series, number, range, speed, penalty);
    soldiers.back() = ']';
    storeTable("soldier", readRows("[" + soldiers));
    storeTable(
        "resmanagement",
        readRows(R"([{"id":0,"path":"none"},{"id":1,"path":"field.tmx"},{"id":2,"path":"no/mapitem_camp.sam"},
        {"id":22001,"path":"no/x"},{"id":22002,"path":"no/x"},{"id":22003,"path":"no/x"}])"));
    // The place in the list, counted from one, is the type of an object on the map: City is 1,
    // Land 4, Camp 8 and Well 9. The empty rows keep these places.
    storeTable("battle_build",
               readRows(R"([{"name":"City","supply":5,"mana_recovery":2,"food_recovery":4},{},{},
        {"name":"Land"},{},{},{},{"name":"Camp","supply":3},{"name":"Well","mana_recovery":1},{}])"));
    JsonConfig::instance()->mkResDir();
    // Unpacked once for the whole program, but stored again for each test, as ~Device() removes
    // the files.
    static const std::map<std::string, std::string> figures = buildings();
    engine::files().makeDirectories(engine::files().writableDirectory() + "no");
    for (const auto& [name, figure] : figures) storeFile("no/" + name, figure);
    // The tables and figures have to be stored by now.
    ModelMgr::instance()->getSoldierModelMgr()->init();

    global.g_levelConfig = std::make_shared<QXLevelConfig>(1, 1);
    global.g_levelConfig->setAI_DMG(100);
    global.g_levelConfig->setAI_HP(1000);
    for (QXFightCard& line : player.fightCards()) line.addCard(general(100, 1000));
    stage = engine::Ref<PointModel>::adopt(new PointModel);
    // The script's table Chapter7 carries this number, and mapId is the row of field.tmx in
    // resmanagement.
    stage->id = 7;
    stage->mapId = 1;
    // The same dice for each test, so that results repeat.
    global.setSeed(1);
}

engine::Ref<CardModel> Field::general(int damage, int hp, int modelId) const {
    auto card = engine::Ref<CardModel>::adopt(new CardModel);
    card->setModelId(modelId);
    card->setCardResId(1);
    card->setAnimResId(2);
    card->setDmg(damage);
    card->setMaxHP(hp);
    return card;
}

Battle* Field::open(const std::string& script, const std::vector<std::string>& ground) {
    std::string tiles;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            // Rows and columns beyond the given ground are open: {"..#"} makes the top row begin
            // with 1,1,0 and go on with 1, as do all rows below.
            const bool wall = row < static_cast<int>(ground.size()) &&
                              column < static_cast<int>(ground[row].size()) && ground[row][column] == '#';
            tiles += wall ? "0," : "1,";
        }
    tiles.pop_back();
    const std::string door = R"(<property name="near" value="1"/><property name="hero" value=""/>)";
    const auto plot = [](int id) {
        return "<property name=\"belong\" value=\"" + std::to_string(id) + "\"/>";
    };
    // The map is stored encrypted. Each plot lies 80 above its city and names it by "belong"; with
    // the cities at y 128, the plots are at 208.
    storeFile("field.tmx",
              QXCrypto::cryptAES256(
                  R"(<map orientation="orthogonal" width="64" height="32" tilewidth="8" tileheight="8">
<layer name="path" width="64" height="32"><data encoding="csv">)" +
                  tiles + R"(</data></layer><objectgroup name="build">)" + object(westId, 1, west, door) +
                  object(eastId, 1, east, door) + object(11, 4, west + Vec2{0, 80}, plot(westId)) +
                  object(12, 8, east + Vec2{0, 80}, plot(eastId)) + object(1, 5, {101, 47}) +
                  object(1, 6, {200, 40}) + object(20, 7, {300, 40}) + "</objectgroup></map>"));
    // The table comes first, so that the script can add fields to it, as openEnd does with
    // wintable and losetable.
    stage->script = "Chapter7 = { StrongholdTable = {2} }\n" + script;
    global.setCurPointModel(stage);
    // Releases the old battle first; the assignment below alone would let go of it only after the
    // new one was made.
    battle = nullptr;
    return battle = Battle::CreateWithLevel(events);
}

Battle* Field::fight(const std::string& script) {
    // Without a battle nothing starts, and the caller gets null.
    if (open(script)) battle->startFight();
    return battle;
}

Squad* Field::squad(OWNER owner, int soldierId, Vec2 at, CardModel* general) {
    // 0 stands for a general without soldiers. It needs its own case, as (0 - 1) / 4 is 0 in C++
    // and would pick the first arm. The choice of soldier below stays with the owner for later
    // squads.
    const int type = soldierId ? (soldierId - 1) / 4 : int{SOLDIER_HERO};
    if (soldierId) global.players[owner].setSoldierID(type, soldierId);
    return Squad::createSquad(*battle, SquadData(battle->side(owner), type, general), at, DIR_RIGHT_DOWN);
}
