/*
 * Tests the HTTP client against a small local server whose replies are prepared by each test.
 * request() builds an order whose answer is copied into `outcomes`; send() hands it to the client
 * and steps the game thread until that answer arrives. Answers depend on those steps, since they
 * are delivered by the scheduler and not by the client's own thread.
 */
#include "engine/io/http.h"

#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "tests/io/game_thread.h"
#include "tests/io/http_server.h"

namespace engine {
namespace {

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

struct Outcome {
    bool succeeded;
    int status;
    std::string body;
};

class HttpTest : public testing::Test {
  protected:
    Ref<HttpRequest> request(const std::string& url) {
        Ref<HttpRequest> made = HttpRequest::create(url, "tag", 7);
        // The response is copied, so that outcomes can be examined after the callback has
        // returned. Tag and user data must come back as they were given.
        made->onAnswer = [this](const HttpResponse& response) {
            EXPECT_EQ(response.request.tag, "tag");
            EXPECT_EQ(response.request.userData, 7);
            outcomes.push_back(
                {response.succeeded, response.status, {response.body.begin(), response.body.end()}});
        };
        // Drops the frame's hold on the request, so that its life depends on the caller and the
        // client alone.
        releaseFrameObjects();
        return made;
    }
    Outcome send(HttpRequest* order) {
        const size_t before = outcomes.size();
        client.send(order);
        EXPECT_EQ(client.pending(), 1u);
        EXPECT_TRUE(stepUntil([&] { return outcomes.size() > before; }));
        EXPECT_EQ(client.pending(), 0u);
        // After a timeout there may be no outcome at all, and back() on an empty vector would be
        // undefined.
        return outcomes.size() > before ? outcomes.back() : Outcome{};
    }

    // Declared before the client and so destroyed after it: the callbacks write here.
    std::vector<Outcome> outcomes;
    Http client;
};

TEST_F(HttpTest, OneRequestObjectServesGetAndPost) {
    // Echoes the request as the body, so the tests can read what was sent.
    HttpServer server([](const std::string& text) { return HttpServer::ok(text); });
    const auto order = request(server.url("/list.zip?vornver=1"));
    const Outcome got = send(order);
    EXPECT_TRUE(got.succeeded);
    EXPECT_THAT(got.body, StartsWith("GET /list.zip?vornver=1 HTTP"));
    order->method = HttpRequest::Method::post;
    order->body = "account=1&name=2";
    const Outcome posted = send(order);
    EXPECT_THAT(posted.body, StartsWith("POST /list.zip"));
    EXPECT_THAT(posted.body, HasSubstr("\r\n\r\naccount=1&name=2"));
}

TEST_F(HttpTest, FailuresAreAnsweredToo) {
    HttpServer server([](const std::string& text) -> HttpServer::Reply {
        if (text.find("missing") != std::string::npos)
            return {"HTTP/1.1 404 No\r\nContent-Length: 0\r\n\r\n"};
        if (text.find("short") != std::string::npos)
            return {"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc"};
        // Anything else is redirected to a local file, which the client must not follow; the word
        // root in a body would show that it did.
        return {"HTTP/1.1 302 Go\r\nLocation: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"};
    });
    // Clears lines of earlier tests, so the check at the end sees what these requests logged. The
    // token in the address must not be among it.
    clearRecentLog();
    EXPECT_EQ(send(request(server.url("/missing"))).status, 404);
    for (const std::string& url :
         {server.url("/missing"), server.url("/short?token=secret"), server.url("/elsewhere"),
          std::string("http://127.0.0.1:1/"), std::string("file:///etc/passwd"), std::string()}) {
        const Outcome outcome = send(request(url));
        EXPECT_FALSE(outcome.succeeded) << url;
        EXPECT_THAT(outcome.body, Not(HasSubstr("root"))) << url;
    }
    for (const std::string& line : recentLog()) EXPECT_THAT(line, Not(HasSubstr("secret")));
}

TEST_F(HttpTest, TellsProgressAndStopsAtOnceWithoutAnAnswer) {
    // Sets a flag when destroyed, which shows when the client lets go of the request.
    struct Target : Object {
        explicit Target(bool& flag) : ended(flag) {}
        ~Target() override { ended = true; }
        bool& ended;
    };
    bool targetEnded = false;
    HttpServer server([](const std::string&) {
        // Promises nine bytes, sends three and keeps the connection open, so the transfer cannot
        // finish by itself.
        return HttpServer::Reply{"HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nabc", true};
    });
    auto order = request(server.url("/never"));
    order->target = Ref<Target>::adopt(new Target(targetEnded));
    client.send(order);
    // From here the client alone keeps the request, and with it the target, alive.
    order = nullptr;
    EXPECT_TRUE(stepUntil([&] { return client.progress().received == 3; }));
    EXPECT_EQ(client.progress().expected, 9u);
    EXPECT_EQ(client.progress().url, server.url("/never"));
    EXPECT_FALSE(targetEnded);

    const auto begin = std::chrono::steady_clock::now();
    // Must break off the hanging transfer, release the request and hang up; the server's thread
    // waits for that before it can be joined.
    client.stop();
    EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(500));
    EXPECT_TRUE(targetEnded);
    // Gives an answer posted too late the chance to show itself.
    scheduler().runPosted();
    EXPECT_TRUE(outcomes.empty());
}

}  // namespace
}  // namespace engine
