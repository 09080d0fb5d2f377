/*
 * Checks what surrounds the login: what remains of it on disk and in the log, how the token is
 * written, how addresses are chosen from the list, and what the player reads when that list can't
 * be had. The first and the last test run whole games, while those between call the functions
 * directly. The last one takes the place of the shared file server for a while and has to start it
 * again for the games that follow.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <json/reader.h>

#include "Classes/UI/login/had_login.h"
#include "Classes/config/shared_settings.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/model/user_model.h"
#include "Classes/net/frame.h"
#include "Classes/net/server_config_url_resp.h"
#include "Classes/platform/partner_helper.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/ServerConfigModel.pb.h"
#include "engine/app/message_box.h"
#include "tests/net/game.h"
#include "tests/support/content_server.h"

using testing::HasSubstr;
using testing::Not;

namespace {

TEST(Login, IsRememberedButForItsSession) {
    testing::internal::CaptureStderr();
    std::string session;
    {
        Game game;
        ASSERT_TRUE(game.enterHub());
        session = ModelMgr::instance()->getUserModel()->getClientUserModel()->ssession();
    }
    // Fetched after the game has ended, so that what it logs while stopping is searched too.
    const std::string log = testing::internal::GetCapturedStderr();
    ASSERT_FALSE(session.empty());
    EXPECT_THAT(log, Not(HasSubstr(session)));
    EXPECT_THAT(log, Not(HasSubstr("local-veteran")));
    // Twelve characters stand for the first nine bytes, "local-vet", so a token that was logged
    // only in part is found as well.
    EXPECT_THAT(log, Not(HasSubstr(encodeToken("local-veteran").substr(0, 12))));

    Game game;
    ASSERT_TRUE(game.until([] { return QXDb::exists(); }));
    const std::string stored = QXDb::instance()->getItem(BlobKeys::session);
    EXPECT_THAT(stored, Not(HasSubstr(session)));
    const auto record = readBody<ClientUserModel>(stored);
    EXPECT_EQ(record.nserverid(), 1);
    EXPECT_EQ(record.nroleid(), 101);
}

// Three bytes become four characters, and a line break follows every 72 characters and the end. So
// 54 bytes give one full line and two breaks, and 600 bytes give 800 characters with 11 breaks
// within and one behind.
TEST(Login, TokenTravelsInLines) {
    EXPECT_EQ(encodeToken("Man"), "TWFu\n");
    EXPECT_EQ(encodeToken("M"), "TQ==\n");
    EXPECT_EQ(encodeToken(std::string(54, '\0')), std::string(72, 'A') + "\n\n");
    EXPECT_EQ(encodeToken(std::string(600, '\0')).size(), 800u + 11 + 1);
}

std::string chosenFrom(const char* entries) {
    Json::Value list;
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    EXPECT_TRUE(reader->parse(entries, entries + strlen(entries), &list, nullptr));
    for (Json::Value& entry : list)
        if (entry.isObject()) entry["res_address"] = entry["version"];
    ServerConfigModel chosen;
    chooseServerAddresses(list, "a", chosen);
    return chosen.sresaddress() + " " + chosen.supdateaddress();
}

// The order of the list counts: of 2.2.0 and 2.3.0 the one that stands first is taken, but of two
// entries with 2.2.0 the second. When no entry fits, both addresses stay empty and only the space
// between them is left.
TEST(Login, ChoosesTheAddressesOfItsChannelAndVersion) {
    const struct {
        const char *entries, *chosen;
    } cases[] = {
        {R"([{"name":"a","version":"2.2.0"},{"name":"a","version":"2.3.0","update_address":"u"}])", "2.2.0 "},
        {R"([{"name":"a","version":"2.3.0","update_address":"u"},{"name":"a","version":"2.2.0"}])",
         "2.3.0 u"},
        {R"([{"name":"a","version":"2.2.0","update_address":"u"},
             {"name":"a","version":"2.2.0","update_address":"v"}])",
         "2.2.0 v"},
        {R"([{"name":"a","version":"2.10.0","update_address":"u"}])", " "},
        {R"([{"name":"b","version":"2.2.0","update_address":"u"}, 7])", " "}};
    for (const auto& [entries, chosen] : cases) EXPECT_EQ(chosenFrom(entries), chosen) << entries;
}

// The first address that the game asks, and the only one it knows.
TEST(Login, TellsWhatIsWrongWithTheListOfAddresses) {
    const std::string deep(2000, '[');
    const struct {
        HttpServer::Reply reply;
        const char* told;
    } cases[] = {{HttpServer::ok(zipOf({{"server_config", deep}})), "Bad Config"},
                 {{"", true}, "There is no connection. Please check your network."}};
    { const Game readsSettings; }
    const std::string& host = sharedSettings().host;
    const int port = std::stoi(host.substr(host.find(':') + 1));
    // Frees the port for the server in the loop, which must answer at the very address that the
    // settings name.
    Game::server("stop file");
    for (const auto& test : cases) {
        const HttpServer server([&](const std::string&) { return test.reply; }, port);
        engine::clearRecentMessageBoxes();
        Game game;
        game.until([] { return !engine::recentMessageBoxes().empty(); }, 20);
        const auto& boxes = engine::recentMessageBoxes();
        EXPECT_EQ(boxes.empty() ? "" : boxes[0].text, test.told);
    }
    Game::server("start file");
    Game game;
    EXPECT_TRUE(game.untilScene<HadLogin>());
}

}  // namespace
