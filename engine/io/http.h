#pragma once
// Downloads and small requests over plain http, one after the other on a thread of their own. Answers come
// back on the game thread.

#include <cstdint>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "engine/base/object.h"
#include "engine/base/worker.h"
#include "engine/io/files.h"

namespace engine {

struct HttpResponse;

// May be sent again, changed or not, once it has been answered.
class HttpRequest : public Object {
  public:
    enum class Method { get, post };
    // May take the body out of the response.
    using Handler = std::function<void(HttpResponse&)>;

    static HttpRequest* create(std::string url, std::string tag = {}, int userData = 0);

    std::string url;
    std::string tag;
    int userData = 0;
    Method method = Method::get;
    std::string body;
    // Kept alive as long as the request, so that the handler may call it.
    Ref<Object> target;
    Handler onAnswer;
};

struct HttpResponse {
    HttpRequest& request;
    bool succeeded;  // a whole answer with a status of 200 to 299
    int status;      // 0 when no answer came
    Bytes body;
    std::string error;
};

class Http {
  public:
    struct Progress {
        std::string url;        // empty between downloads
        uint64_t expected = 0;  // 0 while the server has not told
        uint64_t received = 0;
    };

    Http();
    ~Http();

    void send(HttpRequest* request);
    // Requests whose handler has not been called yet.
    size_t pending() const { return thread_.pending(); }
    Progress progress() const;

    // Breaks off the running transfer. Whoever still waits is not answered.
    void stop();

  private:
    struct Order;
    struct Answer;
    class Connection;
    Answer fetch(const Order& order);
    void setProgress(Progress progress);

    std::unique_ptr<Connection> connection_;
    mutable std::mutex progressGuard_;
    Progress progress_;
    Worker thread_;
};

Http& http();
// For the requests of scripts: the game's own never wait behind them.
Http& scriptHttp();

}  // namespace engine
