// The code names texts, pictures and columns of tables by words that no compiler looks at, and shows nothing
// where one is misspelt.
#include <gtest/gtest.h>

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

TEST(Names, InTheCodeStandInTheContent) {
    const Names texts = namesIn(read("content/files/txt/lang.xml"), R"(<key>(\w+)</key>)");
    Names columns = namesIn(readAll("content/tables"), R"/("(\w+)":)/");
    for (const auto& table : fs::directory_iterator("content/tables")) columns.insert(table.path().stem());
    const Names sides = namesIn(read("Classes/platform/side_pictures.cpp"), R"/(\{"(\w+)", )/");
    // A number may follow.
    const auto isText = [&](const std::string& name) {
        const auto next = texts.lower_bound(name);
        return next != texts.end() && next->compare(0, name.size(), name) == 0;
    };
    const auto isPicture = [](const std::string& name) { return fs::exists(CONTENT + name); };
    const struct {
        const char* pattern;
        std::function<bool(const std::string&)> exists;
        size_t atLeast;  // so that the pattern still finds them
    } kinds[] = {
        // Whatever is written like the key of a text is one, but for these families.
        {R"/("(?!NOTIF|GUIDE_|SHOW_|K_|ACTIVE_CHOUKA|OPENUDID|LOADING_MUSIC|MOVIE_OK)([A-Z][A-Z0-9]*(?:_[A-Z0-9]+)+)")/",
         isText, 700},
        {R"/(gameText\("(\w+)")/", isText, 500},
        {R"/("(ui/[\w/.-]+\.(?:png|jpg|sam))")/", isPicture, 500},
        // These are cells of what servers answer, and no sample stage has a story of its own.
        {R"/((?:cell(?:Number|Text|Truth)\([^;{}"]*|return (?:number|allows)\()"(?!\w+_address|version|data|story)(\w+)"\))/",
         [&](const std::string& name) { return columns.count(name) > 0; }, 140},
        {R"/(add(?:Sides|Scenery)\([^;]*"(\w+)"\))/",
         [&](const std::string& name) { return sides.count(name) > 0; }, 15},
    };
    const std::regex comment("//.*");
    Names sources[std::size(kinds)];
    for (const auto& entry : fs::recursive_directory_iterator("Classes")) {
        const std::string type = entry.path().extension();
        if (type != ".cpp" && type != ".h") continue;
        const std::string code = std::regex_replace(read(entry.path()), comment, "");
        for (size_t i = 0; i < std::size(kinds); ++i)
            for (const std::string& name : namesIn(code, kinds[i].pattern)) {
                sources[i].insert(name);
                EXPECT_TRUE(kinds[i].exists(name)) << name << " in " << entry.path();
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

// A release compiles neighbours as one file. Of two functions that differ in what they take, the wrong one
// may be called there.
TEST(Names, OfFunctionsLocalToAFileAreTakenOnceInAFolder) {
    const std::regex function(R"((?!using|enum)[a-zA-Z][\w:<>&*, ]*[ &*](\w+)\(.*)");
    std::map<fs::path, std::map<std::string, fs::path>> folders;
    size_t found = 0;
    for (const char* library : {"engine", "Classes"})
        for (const auto& entry : fs::recursive_directory_iterator(library)) {
            if (entry.path().extension() != ".cpp") continue;
            auto& names = folders[entry.path().parent_path()];
            std::istringstream code(read(entry.path()));
            bool isLocal = false;
            std::smatch match;
            for (std::string line; std::getline(code, line);) {
                if (line == "namespace {" || line == "}  // namespace") isLocal = line[0] == 'n';
                if (!isLocal || !std::regex_match(line, match, function)) continue;
                const fs::path& first = names.try_emplace(match[1], entry.path()).first->second;
                EXPECT_EQ(first, entry.path()) << match[1];
                ++found;
            }
        }
    EXPECT_GT(found, 500u);
}

}  // namespace
