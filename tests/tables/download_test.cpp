/*
 * Enters the game against a server inside the test and checks which files it asks for and what
 * ends up on the device. A start through Entering forgets the state in memory but keeps the
 * device's files, so a second start shows what the game thinks is still missing. takeRequests
 * hands over the names asked for since its last call, which is why tests call it just before the
 * part they measure. setFault puts a function in front of the server: a reply from it replaces the
 * proper one, and nullopt lets the proper one through.
 */
#include <gmock/gmock.h>

#include <ctime>
#include <filesystem>

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/battle/view/loading_scene.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "engine/anim/animation_file.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "engine/layout/layout.h"
#include "engine/map/tile_map.h"
#include "engine/render/sprite_frame.h"
#include "engine/render/texture.h"
#include "engine/script/script_engine.h"
#include "tests/tables/entering.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The group that tests change, spoil or withhold. Its archive is g22003.zip, and its files lie
// under g22003/ in it.
constexpr unsigned changedGroup = 22003;

class Downloads : public Entering {
  protected:
    static std::string groupFile(unsigned id, const std::string& name) {
        return engine::files().readText(QXResMgr::instance()->getLuaOrCppGroupPath(id, name));
    }
};

TEST_F(Downloads, AreOnlyWhatIsNewOnTheServer) {
    ASSERT_TRUE(start());
    // The version list, 26 tables and 8 groups, 35 requests in all.
    EXPECT_EQ(server.takeRequests().size(), 1u + 26 + 8);
    EXPECT_EQ(groupFile(changedGroup, "a.txt"), "first g22003");

    ASSERT_TRUE(start());
    EXPECT_THAT(server.takeRequests(), ElementsAre("version.zip"));

    // One cell of 5 << 20, or 5,242,880, characters, so that a large table has to come through
    // whole as well.
    const std::string manyStages(5 << 20, 'x');
    server.setTable("chapter", R"([{"id": 7, "point_AI": ")" + manyStages + "\"}]");
    ASSERT_TRUE(start());
    EXPECT_THAT(server.takeRequests(), ElementsAre("version.zip", "chapter.zip"));
    EXPECT_EQ(cellNumber(tableRow(JsonConfig::instance()->readJsonConfig("chapter", true), 0), "id"), 7);

    server.setTable("active", "[]");  // the first of the list stands for all
    ASSERT_TRUE(start());
    // The tables are fetched again but no group is, since the groups' own versions are unchanged.
    EXPECT_EQ(server.takeRequests().size(), 1u + 26);
}

TEST_F(Downloads, BringANewVersionOfOneGroup) {
    ASSERT_TRUE(start());
    // The version is part of the mark's file name: g22003.zip1 stands for version 1 and has to go
    // once the second version is in.
    const std::string marks = engine::files().writableDirectory() + "res/ver/group/g22003.zip";
    EXPECT_TRUE(engine::files().exists(marks + "1"));
    server.takeRequests();
    server.setGroup(changedGroup, "group/g22003.zip", {{"g22003/a.txt", "second"}});
    ASSERT_TRUE(start());
    // The new group shows first as a changed resource table, and that table then leads to the one
    // archive.
    EXPECT_THAT(server.takeRequests(), ElementsAre("version.zip", "resmanagement.zip", "g22003.zip"));
    EXPECT_EQ(groupFile(changedGroup, "a.txt"), "second");
    EXPECT_FALSE(engine::files().exists(marks + "1"));
}

TEST_F(Downloads, BringBackAFileThatCannotBeUsedButOnce) {
    using Path = const std::string&;
    // Each loader gets the same plain text file, which none of them can read.
    const std::pair<const char*, bool (*)(Path)> kinds[] = {
        {"picture", [](Path path) { return engine::textures().load(path) != nullptr; }},
        {"sheet", [](Path path) { return engine::frames().loadSheet(path); }},
        {"animation", [](Path path) { return engine::AnimationFile::load(path) != nullptr; }},
        {"map", [](Path path) { return engine::TileMap::create(path) != nullptr; }},
        {"layout", [](Path path) { return engine::readLayout(path) != nullptr; }},
        {"script", [](Path path) { return engine::scripts().runFile(path); }},
    };
    for (const auto& [name, use] : kinds) {
        SCOPED_TRACE(name);
        ASSERT_TRUE(start());
        server.takeRequests();
        QXResMgr& resources = *QXResMgr::instance();
        const std::string file = resources.getLuaOrCppGroupPath(changedGroup, "a.txt");
        // The first failure drops the group, so its path is empty until it has been fetched again.
        // The second leaves the path in place, because the one new try is used up. The start at
        // the top of the loop gives every kind a fresh try.
        for (const bool isFirst : {true, false}) {
            EXPECT_FALSE(use(file));
            EXPECT_EQ(resources.getZipGroupPath(changedGroup).empty(), isFirst);
            ASSERT_TRUE(stepUntil([&] {
                runFrames(1);
                return !resources.getZipGroupPath(changedGroup).empty();
            }));
        }
        // Two failures, one request.
        EXPECT_THAT(server.takeRequests(), ElementsAre("g22003.zip"));
    }
}

struct Fault {
    const char* name;
    HttpServer::Reply reply;
};

// For the test's name in reports, which else shows addresses.
void PrintTo(const Fault& fault, std::ostream* out) { *out << fault.name; }

class BadServers : public Downloads, public testing::WithParamInterface<Fault> {};

// Every kind of file comes wrong at first.
TEST_P(BadServers, AreAskedAgainUntilTheyAreWell) {
    // The version list, a table and a group. Removing "res" makes each round a first start, so
    // that all three are asked for.
    for (const std::string file : {"version.zip", "chapter.zip", "g22003.zip"}) {
        std::filesystem::remove_all(engine::files().writableDirectory() + "res");
        // Atomic, because the server's thread counts while the test's thread reads.
        std::atomic<int> failures{0};
        server.setFault([&](const std::string& asked) -> std::optional<HttpServer::Reply> {
            // The first two requests for the file get the bad reply, and the third gets the proper
            // one.
            if (asked != file || failures >= 2) return std::nullopt;
            ++failures;
            return GetParam().reply;
        });
        begin();
        ASSERT_TRUE(stepUntil([&] {
            runFrames(1);
            return failures > 0;
        }));
        // The mark would tell later starts that the group is complete. After a bad list or table
        // its turn has not come, and a bad archive must not earn it.
        EXPECT_FALSE(
            engine::files().exists(engine::files().writableDirectory() + "res/ver/group/g22003.zip1"))
            << file;
        ASSERT_TRUE(arrive()) << file;
        EXPECT_EQ(groupFile(changedGroup, "a.txt"), "first g22003");
    }
}

// HalfAFile promises 5000 bytes and closes after two. BrokenArchive has only the first bytes of a
// zip. ClimbingArchive pairs a path that leads out of the folder with a proper one, and the text
// of the proper one must not remain either. The names become part of the test names, so they must
// be unique and made of letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(
    All, BadServers,
    testing::Values(
        Fault{"Error", {"HTTP/1.1 500 Broken\r\nConnection: close\r\nContent-Length: 0\r\n\r\n"}},
        Fault{"HalfAFile", {"HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 5000\r\n\r\nPK"}},
        Fault{"BrokenArchive", HttpServer::ok("PK\3\4 and nothing more")},
        Fault{"ClimbingArchive", HttpServer::ok(zipOf({{"../../a.txt", "x"}, {"g22003/a.txt", "y"}}))},
        Fault{"WebPage", HttpServer::ok("<html>Please log in</html>")}),
    [](const auto& fault) { return fault.param.name; });

TEST_F(Downloads, BringBackOnlyTheTablesThatWereDamaged) {
    ASSERT_TRUE(start());
    // Emptied on the device only. The server's versions stay as they were, so the game has to
    // notice the damage from the files themselves.
    for (const char* table : {"chapter", "resmanagement"})
        ASSERT_TRUE(engine::files().write(QXResMgr::getJsonConfigPath(table), ""));
    server.takeRequests();
    ASSERT_TRUE(start());
    EXPECT_THAT(server.takeRequests(), ElementsAre("version.zip", "chapter.zip", "resmanagement.zip"));

    server.setTable("chapter", R"([{"id": 7}])");
    std::atomic<bool> spoilt{false};
    server.setFault([&](const std::string& file) -> std::optional<HttpServer::Reply> {
        // exchange returns the old value: false for the first request, which gets the broken
        // table, and true from then on.
        if (file != "chapter.zip" || spoilt.exchange(true)) return std::nullopt;
        return HttpServer::ok(zipOf({{"chapter", R"([{"id")"}}));
    });
    ASSERT_TRUE(start());
    EXPECT_THAT(server.takeRequests(), ElementsAre("version.zip", "chapter.zip", "chapter.zip"))
        << "a sound archive with a broken table";
}

// Without a server, or a table on it, the player would wait for ever.
TEST_F(Downloads, ThatGetNowhereLeadBackToTheServers) {
    // Returns game time, a thirtieth of a second a frame, and gives up at 60. The real pause of 3
    // ms lets the download threads get on, as frames would otherwise run far ahead of them.
    const auto secondsTillArrival = [this] {
        server.takeRequests();
        begin();
        float seconds = 0;
        while (!hasArrived() && seconds < 60) {
            runFrames(1);
            seconds += 1.0f / 30;
            std::this_thread::sleep_for(std::chrono::milliseconds(3));
        }
        return seconds;
    };
    server.dropTable("guild_title");
    EXPECT_LT(secondsTillArrival(), 40);
    auto requests = server.takeRequests();
    // The version list may be asked for repeatedly, so it is left out before the search for
    // duplicates. That search compares neighbours only and needs the names sorted.
    requests.erase(std::remove(requests.begin(), requests.end(), "version.zip"), requests.end());
    EXPECT_GT(requests.size(), 1u);
    std::sort(requests.begin(), requests.end());
    EXPECT_EQ(std::adjacent_find(requests.begin(), requests.end()), requests.end()) << "each table once";

    server.setFault([](const std::string&) { return HttpServer::ok(""); });
    EXPECT_LT(secondsTillArrival(), 40);
    // With every reply empty, the tries must stay few for as long as the player waits.
    EXPECT_LE(server.takeRequests().size(), 15u);
}

TEST_F(Downloads, OfPicturesThatAreGoneHoldUpNoLogin) {
    server.setTable("card", R"([{"id": 7, "card_res_id": 22003}])");
    ASSERT_TRUE(start());
    // Asks for two pictures that the device lacks. Each leaves a request in g_loadRequests, and
    // the count is returned.
    const auto show = [] {
        QXResMgr::instance()->getBigCardPath(changedGroup);
        QXResMgr::instance()->getCardNamePath(7);
        return GameGlobal::instance()->g_loadRequests.size();
    };
    ASSERT_EQ(show(), 2u);
    // The scene is put up directly, because begin would forget the two requests that this login
    // has to cope with.
    engine::director().replaceScene(ConfigLoadingScene::create());
    runFrames(1);
    ASSERT_TRUE(arrive());
    EXPECT_THAT(GameGlobal::instance()->g_loadRequests, IsEmpty()) << "or he is back at the servers";
    EXPECT_EQ(show(), 2u) << "they may have come back";
}

TEST_F(Downloads, OfOneServerHoldUpNoLoginToAnother) {
    std::atomic<bool> hasFailed{false};
    server.setFault([&](const std::string& file) -> std::optional<HttpServer::Reply> {
        if (file != "g22003.zip") return std::nullopt;
        hasFailed = true;
        return HttpServer::ok("");
    });
    begin();
    // The download from the first server must have failed before the player turns to the other.
    ASSERT_TRUE(stepUntil([&] {
        runFrames(1);
        return hasFailed.load();
    }));
    const ContentServer other;
    ModelMgr::instance()->getServerConfigModel()->set_sresaddress(other.host());
    // Again without begin, so that the failed download is still in memory.
    engine::director().replaceScene(ConfigLoadingScene::create());
    runFrames(1);
    ASSERT_TRUE(arrive());
    EXPECT_THAT(GameGlobal::instance()->g_loadRequests, IsEmpty()) << "or he is back at the servers";
    EXPECT_EQ(groupFile(changedGroup, "a.txt"), "first g22003");
}

class MissingPicture : public Downloads {
  protected:
    // The player is in the game, and cannot have a group that he needs now.
    void SetUp() override {
        // A complete start comes first, so that only the changed group is outstanding afterwards.
        ASSERT_TRUE(start());
        server.setGroup(changedGroup, "group/g22003.zip", {{"g22003/a.txt", "second"}});
        server.setFault([](const std::string& file) {
            return file == "g22003.zip" ? std::optional(HttpServer::ok("")) : std::nullopt;
        });
        // Not start, which waits for an arrival that the missing group holds up.
        begin();
        ASSERT_TRUE(stepUntil([] {
            runFrames(1);
            return GameGlobal::instance()->getRetryDownloadCounts() > 0;
        }));
        // Takes the player off the loading scene while the download is still open, and lets the
        // tests count requests from here.
        engine::director().replaceScene(engine::Scene::create());
        server.takeRequests();
    }
    // Steps of half a second bring the tip sooner than ordinary frames would. The text is empty if
    // none came in time.
    static std::string nextTip() {
        constexpr float longFrame = 0.5f;
        stepUntil([] {
            engine::director().advance(longFrame);
            engine::releaseFrameObjects();
            return QXDialogTips::isExist();
        });
        return QXDialogTips::isExist() ? GameGlobal::instance()->getPopingTips()->shownText() : "";
    }
};

TEST_F(MissingPicture, IsToldAfterManyFailures) {
    EXPECT_EQ(nextTip(), "g22003 download Fail");
    EXPECT_LE(server.takeRequests().size(), 5u);
}

TEST_F(MissingPicture, IsNotFetchedAgainWhileItHasNoRoom) {
    const auto& picture = GameGlobal::instance()->g_loadRequests.front();
    // Waits for the running try to end, so that the size is changed between downloads.
    ASSERT_TRUE(stepUntil([&] {
        runFrames(1);
        return !picture->underWay;
    }));
    // More than any device has free, so the next try must stop before it asks the server.
    picture->size = UINT64_MAX;
    server.takeRequests();
    EXPECT_EQ(nextTip(), "Your device is full. Please make some room on it.");
    EXPECT_THAT(server.takeRequests(), IsEmpty());
}

// Here there is no stage either. Otherwise it would begin without the picture.
TEST_F(MissingPicture, HoldsUpNoBattleForEver) {
    engine::director().replaceScene(LoadingScene::create());
    runFrames(2);
    GameGlobal::instance()->setLoadOK(false);  // as whenever one download has ended, and others have not
    std::string tip = nextTip();
    // Either tip may come first. The one about the download has to be removed, or nextTip would
    // find it still there and return it again.
    if (tip == "g22003 download Fail") {
        GameGlobal::instance()->getPopingTips()->removeFromParent();
        tip = nextTip();
    }
    EXPECT_EQ(tip, gameText("PVE_NO_BATTLE"));
}

// There is no such stage, and nothing is on its way that could bring it.
TEST_F(Downloads, LeadBackFromABattleThatCannotBe) {
    ASSERT_TRUE(start());
    engine::director().replaceScene(LoadingScene::create());
    ASSERT_TRUE(stepUntil([] {
        runFrames(1);
        return QXDialogTips::isExist();
    }));
    // The tip lies over the battle's loading scene, which has not been left by itself.
    EXPECT_TRUE(dynamic_cast<LoadingScene*>(engine::director().runningScene()));
}

TEST_F(Downloads, LeaveTheGameThreadFree) {
    std::map<std::string, std::string> pictures;
    // 500 files of 20,000 bytes make 10 MB to unpack, enough to show in a frame if the game thread
    // did the work.
    for (int i = 0; i < 500; ++i)
        pictures["g22003/" + std::to_string(i) + ".png"] = std::string(20000, static_cast<char>(i));
    server.setGroup(changedGroup, "group/g22003.zip", pictures);
    begin();
    // Processor time, so that other programs do not count.
    std::clock_t longest = 0;
    // Milliseconds used by the calling thread alone; work on other threads and time spent waiting
    // are not in it.
    const auto now = [] {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return time.tv_sec * 1000 + time.tv_nsec / 1000000;
    };
    ASSERT_TRUE(stepUntil([&] {
        const auto begun = now();
        runFrames(1);
        longest = std::max<std::clock_t>(longest, now() - begun);
        return hasArrived();
    }));
    EXPECT_LT(longest, 50);
    // The last picture, at full length, shows that the unpacking was really done.
    EXPECT_EQ(groupFile(changedGroup, "499.png").size(), 20000u);
}

}  // namespace
