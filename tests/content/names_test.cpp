// The code names texts, pictures and columns of tables by words that no compiler looks at, and shows nothing
// where one is misspelt.
#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace {

std::string read(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

std::string readAll(const char* folder) {
    std::string all;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) all += read(entry.path());
    return all;
}

using Names = std::set<std::string>;
Names namesIn(const std::string& text, const char* pattern) {
    const std::regex name(pattern);
    Names names;
    for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found)
        names.insert((*found)[1]);
    return names;
}

// Written like a column, in a file that reads tables, and yet in no sample table.
const Names inNoTable = {
    // Columns that the sample has no use for.
    "arena_contin_win", "arena_win_times", "attack_power", "born_speak", "card_level_up_finish",
    "challenge_times", "emoticon", "equip_enhance_times_finish", "honor_limit", "inbattle_speak",
    "item_deduct", "item_finish", "item_limit", "kospeak", "move_speak", "pre_mission", "random_card_active",
    "rank_times", "shipei", "skill_finish", "skillspeak", "story",
    // Cells of what servers answer.
    "account_address", "chat_list_address", "data", "pay_address", "res_address", "server_config",
    "update_address", "update_address_hd", "version",
    // What lessons can wait for.
    "destory_build", "empty", "finish_card_upgrade", "finish_get_card", "game_win_anim_finish", "get_chest",
    "main_layer_start_ok", "need_heal_50", "need_heal_80", "repair_finish",
    // Timers, sounds, letters, parts of animations and paths.
    "sdiuf", "bx2", "clock", "clocks", "dakong", "fetch", "gallery", "juhua", "news", "played", "qh", "qh1",
    "qh2", "second", "serif", "sj_", "start", "xq", "x"};

TEST(Names, InTheCodeStandInTheContent) {
    const Names texts = namesIn(read("content/files/txt/lang.xml"), R"(<key>(\w+)</key>)");
    Names columns = namesIn(readAll("content/tables"), R"/("(\w+)")/");
    for (const auto& table : fs::directory_iterator("content/tables")) columns.insert(table.path().stem());
    const Names sides = namesIn(read("Classes/platform/side_pictures.cpp"), R"/(\{"(\w+)", )/");
    const auto isText = [&](const std::string& name) { return texts.count(name) > 0; };
    const auto isNumberedText = [&](const std::string& name) {
        return texts.lower_bound(name + '0') != texts.lower_bound(name + char('9' + 1));
    };
    const auto isColumn = [&](const std::string& name) {
        return columns.count(name) + inNoTable.count(name) > 0;
    };
    const auto isPicture = [](const std::string& name) { return fs::exists(CONTENT + name); };
    const struct {
        const char* pattern;
        std::function<bool(const std::string&)> exists;
        size_t atLeast;            // so that the pattern still finds them
        const char* inFiles = "";  // that have this in them
    } kinds[] = {
        // Whatever is written like the key of a text is one, but for these families.
        {R"/("(?!NOTIF|GUIDE_|SHOW_|K_|ACTIVE_CHOUKA|OPENUDID|LOADING_MUSIC|MOVIE_OK)([A-Z][A-Z0-9]*(?:_[A-Z0-9]+)+)"(?! \+))/",
         isText, 700},
        {R"/(gameText\("(\w+)"(?! \+))/", isText, 500},
        {R"/("(?!GUIDE_)([A-Z][A-Z0-9]*_[A-Z0-9_]+|NATION0)" \+)/", isNumberedText, 5},
        {R"/("(ui/[\w/.-]+\.(?:png|jpg|sam))")/", isPicture, 500},
        {R"/((?:cell(?:Number|Text|Truth)\([^;{}"]*|return (?:number|allows)\()"(\w+)"\))/", isColumn, 140},
        // Columns are also listed, and chosen among.
        {R"/("([a-z][a-z0-9_]*)")/", isColumn, 250,
         R"(cell(Number|Text|Truth)\(|readNumbers\(|readJsonConfig\()"},
        {R"/(add(?:Sides|Scenery)\([^;]*"(\w+)"\))/",
         [&](const std::string& name) { return sides.count(name) > 0; }, 15},
    };
    const std::regex comment("//.*");
    Names sources[std::size(kinds)];
    for (const auto& entry : fs::recursive_directory_iterator("Classes")) {
        const std::string type = entry.path().extension();
        if (type != ".cpp" && type != ".h") continue;
        const std::string code = std::regex_replace(read(entry.path()), comment, "");
        for (size_t i = 0; i < std::size(kinds); ++i) {
            if (!std::regex_search(code, std::regex(kinds[i].inFiles))) continue;
            for (const std::string& name : namesIn(code, kinds[i].pattern)) {
                sources[i].insert(name);
                EXPECT_TRUE(kinds[i].exists(name)) << name << " in " << entry.path();
            }
        }
    }
    for (size_t i = 0; i < std::size(kinds); ++i)
        EXPECT_GT(sources[i].size(), kinds[i].atLeast) << kinds[i].pattern;
}

// What is listed in two places: whoever adds to the first forgets the second.
TEST(Names, InOneListStandInTheOther) {
    const struct {
        const char *first, *pattern, *second, *before, *after;
    } lists[] = {{"server/control.cpp", R"/(word == "(\w+)")/", "server/README.md", "`", ""},
                 {"Classes/UI/effects/gains.h", R"(\w+ = -(\d+))", "Classes/UI/icons/qx_model_icon.cpp", "{",
                  ", \"ui/"},
                 {"Classes/model/feature.h", R"(= ([1-9]\d*),)", "content/tables/system_open_control.json",
                  "\"id\": ", ","}};
    for (const auto& list : lists) {
        const Names names = namesIn(read(list.first), list.pattern);
        const std::string second = read(list.second);
        EXPECT_GT(names.size(), 5u) << list.first;
        for (const std::string& name : names)
            EXPECT_NE(second.find(list.before + name + list.after), std::string::npos)
                << name << " of " << list.first << " in " << list.second;
    }
}

// What a file declares for itself, each in one line. Formatted code begins a declaration at the margin.
std::vector<std::string> localDeclarations(const fs::path& file) {
    static const std::regex words(R"/("(\\.|[^"\\])*"|'(\\.|[^'\\])'|//.*)/");
    std::vector<std::string> declarations;
    std::string code = read(file);
    for (size_t raw; (raw = code.find("R\"(")) != std::string::npos;)
        code.erase(raw, code.find(")\"", raw) + 2 - raw);
    std::istringstream lines(code);
    bool isLocal = false;
    for (std::string line; std::getline(lines, line);) {
        if (line == "namespace {" || line == "}  // namespace") isLocal = line[0] == 'n';
        if (!isLocal && line.rfind("static ", 0) != 0) continue;
        if (std::isalpha(line[0]) || declarations.empty()) declarations.emplace_back();
        declarations.back() += std::regex_replace(line, words, "");
    }
    return declarations;
}

// Of each pair of brackets only the first stays, and nothing of what is between them.
std::string outline(const std::string& code) {
    std::string outside;
    int depth = 0;
    for (const char letter : code) {
        if (depth == 0) outside += letter;
        if (std::strchr("([{", letter)) ++depth;
        if (std::strchr(")]}", letter)) --depth;
    }
    return outside;
}

Names declaredBy(const std::string& declaration) {
    static const std::regex nameless(R"(^(TEST|INSTANTIATE|BENCHMARK|template|namespace|static_assert).*)"
                                     R"(|^using [\w: ]+;|<[^=]*>| = [^,;]*| : [^{]*| final|\w+::\w+\(.*)"),
        arguments(R"(\(.*)");
    const std::string bare = std::regex_replace(outline(declaration), nameless, "");
    Names names = namesIn(std::regex_replace(bare, arguments, "("), R"((\w+) ?[(\[{,;])");
    if (bare.rfind("enum ", 0) == 0 && bare.rfind("enum class", 0) != 0)
        names.merge(namesIn(declaration, R"([{,] *(\w+))"));
    for (const char* word : {"struct", "enum"}) names.erase(word);
    return names;
}

// A release compiles neighbours as one file, and a new file changes who they are. Constants and types of one
// name then stop the build; of two functions that differ in what they take, the wrong one may be called.
TEST(Names, LocalToAFileAreTakenOnceInAFolder) {
    std::map<fs::path, std::map<std::string, fs::path>> folders;
    size_t found = 0;
    for (const char* joined : {"engine", "Classes", "content", "tests", "bench"})
        for (const auto& entry : fs::recursive_directory_iterator(joined)) {
            if (entry.path().extension() != ".cpp") continue;
            auto& names = folders[entry.path().parent_path()];
            for (const std::string& declaration : localDeclarations(entry.path()))
                for (const std::string& name : declaredBy(declaration)) {
                    const fs::path& first = names.try_emplace(name, entry.path()).first->second;
                    EXPECT_EQ(first, entry.path()) << name;
                    ++found;
                }
        }
    EXPECT_GT(found, 3000u);
}

}  // namespace
