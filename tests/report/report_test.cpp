/*
 * Sends problem reports through _sendMail() to a MailServer and checks what arrives, what the
 * player is told and that waiting for the server blocks nothing else. The suite's setup writes the
 * server's port and certificate into settings of its own, before the first report is sent. send()
 * then steps the game until the callback has come.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <json/json.h>

#include <fstream>

#include "Classes/platform/problem_report.h"
#include "engine/app/message_box.h"
#include "engine/base/clock.h"
#include "engine/base/worker.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/io/game_thread.h"
#include "tests/report/mail_server.h"
#include "tests/server/socket.h"

using testing::HasSubstr;

namespace {

// The settings are read once, so all tests share the server.
class Report : public testing::Test {
  protected:
    static void SetUpTestSuite() {
        static const engine::TemporaryDirectory directory;
        server = std::make_unique<MailServer>();
        Json::Value settings;
        std::ifstream("content/settings.json") >> settings;
        settings["ports"]["mail"] = server->port();
        settings["mail"]["certificate"] = "authority.pem";
        std::ofstream(directory.path() + "settings.json") << settings;
        std::ofstream(directory.path() + "authority.pem") << server->certificate();
        // The test's own directory stands first, so that its settings.json is found before another
        // of that name.
        engine::files().setSearchDirectories({directory.path(), "content/files"});
        // The first moment of 2025 in UTC, which the Date line of the mail must show.
        engine::clock().script(1735689600, 0);
    }
    static void TearDownTestSuite() {
        // The server's destructor waits for its client to hang up, so the sender has to stop
        // first.
        postman().stop();
        server.reset();
    }

    static bool send(const std::string& text) {
        // -1 until the callback comes, then 0 or 1. The callback writes to this local, so send()
        // must not return before it.
        int answer = -1;
        _sendMail(text, [&](bool sent) { answer = sent; });
        EXPECT_EQ(answer, -1) << "the game goes on meanwhile";
        EXPECT_TRUE(stepUntil([&] { return answer != -1; }));
        return answer == 1;
    }

    // As a mail program shows it.
    static std::string read(const std::string& body) {
        // Undoes quoted-printable: "=3D" becomes "=", and a "=" at the end of a line vanishes
        // together with the break. Other line breaks lose only their carriage return.
        std::string text;
        for (size_t at = 0; at < body.size(); ++at) {
            if (body[at] == '\r') continue;
            if (body[at] != '=') {
                text += body[at];
                continue;
            }
            const std::string code = body.substr(at + 1, 2);
            if (code != "\r\n") text += static_cast<char>(std::stoi(code, nullptr, 16));
            at += 2;
        }
        return text;
    }

    static inline std::unique_ptr<MailServer> server;
};

TEST_F(Report, ArrivesReadable) {
    // Picks what the encoding can spoil: signs to escape, bytes beyond ASCII, a space before a
    // line break, lines of nothing but dots, and lines far over the limit. The 200 equals signs
    // take 600 characters as "=3D".
    const std::string text = "[roleid:101 type:bug serverid:1]\n1+1=3, 100% 你好 \n.\n..\n" +
                             std::string(200, '=') + "\n" + std::string(5000, 'x');
    ASSERT_TRUE(send(text));
    EXPECT_EQ(engine::recentMessageBoxes().back().text, "Thank you! Your report has been sent.");
    const size_t end = server->message.find("\r\n\r\n");
    const std::string head = server->message.substr(0, end), body = server->message.substr(end + 4);
    EXPECT_EQ(read(body), text + "\n");
    EXPECT_THAT(head, HasSubstr("Date: 01 Jan 2025 00:00:00 +0000\r\nTo:  <help@localhost> \r\n"));
    EXPECT_THAT(head, HasSubstr("Content-Transfer-Encoding: quoted-printable\r\n"));
    for (size_t at = 0, next; (next = body.find("\r\n", at)) != std::string::npos; at = next + 2)
        EXPECT_LE(next - at, 76u);
    EXPECT_THAT(server->commands,
                testing::IsSupersetOf({MailServer::encodedAccount, "MAIL FROM:<game@localhost>",
                                       "RCPT TO:<help@localhost>", "RCPT TO:<game@localhost>"}));
}

TEST_F(Report, IsNotCalledSentWhenTheServerRefusesIt) {
    server->refusing = true;
    EXPECT_FALSE(send("help"));
    server->refusing = false;
    EXPECT_THAT(engine::recentMessageBoxes().back().text, HasSubstr("could not be sent"));
}

TEST_F(Report, ToASilentServerHoldsUpNothingElse) {
    bool answered = false, unpacked = false;
    {
        // Says nothing, so the server's thread waits for it and the mail's connection queues
        // behind. The end of this block hangs up, and only then does the mail get its answer, good
        // or bad.
        const Socket caller(server->port());  // which serves one after the other
        _sendMail("help", [&](bool) { answered = true; });
        engine::worker().run([] {}, [&] { unpacked = true; });
        EXPECT_TRUE(stepUntil([&] { return unpacked; }));
        EXPECT_FALSE(answered);
    }
    EXPECT_TRUE(stepUntil([&] { return answered; }));
    engine::worker().stop();
}

}  // namespace
