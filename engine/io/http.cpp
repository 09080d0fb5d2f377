/*
 * Fetches over HTTP on a worker thread and passes each result to the request's handler. send
 * copies address, body and method into an Order, fetch carries it out with one reused curl handle,
 * and the Answer becomes the HttpResponse that the handler gets. The two sides share the progress,
 * which a mutex guards, and the stop flag, which is atomic. Stopping raises the flag before it
 * wakes the transfer.
 */
#include "engine/io/http.h"

#include <curl/curl.h>

#include <atomic>

#include "engine/base/log.h"

namespace engine {
namespace {

constexpr long connectSeconds = 10;
// A transfer may take long, but not stand still for this time.
constexpr long silentSeconds = 30;
constexpr long mostRedirects = 5;
// Only the longest wait between two looks at the stop flag; network activity and wake end it
// sooner.
constexpr int pollMilliseconds = 1000;
constexpr size_t largestBody = 128u << 20;

// curl passes the byte count as the third argument; the second is always 1. The body never grows
// beyond the limit, so the subtraction cannot wrap: with 10 bytes of room left, a piece of 11 is
// refused.
size_t appendBody(const char* data, size_t, size_t size, void* target) {
    Bytes& body = *static_cast<Bytes*>(target);
    if (size > largestBody - body.size()) return 0;  // ends the transfer with an error
    body.insert(body.end(), data, data + size);
    return size;
}

using Report = std::function<void(uint64_t expected, uint64_t received)>;

// Zero lets the transfer go on. The expected size is 0 as long as the server has not told it.
int callReport(void* report, curl_off_t expected, curl_off_t received, curl_off_t, curl_off_t) {
    (*static_cast<Report*>(report))(static_cast<uint64_t>(expected), static_cast<uint64_t>(received));
    return 0;
}

// What holds for every request.
void setRules(CURL* transfer) {
    // An address with another scheme, https included, fails, whether it is requested directly or
    // reached by a redirect.
    curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "http");
    curl_easy_setopt(transfer, CURLOPT_REDIR_PROTOCOLS_STR, "http");
    curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(transfer, CURLOPT_MAXREDIRS, mostRedirects);
    curl_easy_setopt(transfer, CURLOPT_PROXY, "");  // the local servers are behind no proxy
    // Keeps curl from using signals, which would concern the whole process and not just this
    // thread.
    curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(transfer, CURLOPT_QUICK_EXIT, 1L);  // stopping does not wait for a name server
    curl_easy_setopt(transfer, CURLOPT_CONNECTTIMEOUT, connectSeconds);
    // Together with the next line: less than one byte per second for 30 seconds ends the transfer
    // as timed out.
    curl_easy_setopt(transfer, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(transfer, CURLOPT_LOW_SPEED_TIME, silentSeconds);
    curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, appendBody);
    curl_easy_setopt(transfer, CURLOPT_XFERINFOFUNCTION, callReport);
    // Without this curl would never call the progress function.
    curl_easy_setopt(transfer, CURLOPT_NOPROGRESS, 0L);
}

}  // namespace

// What the thread needs to know of a request; the request itself stays with the game thread.
struct Http::Order {
    std::string url, body;
    bool post;
};

// The error is for failed transfers only: a 404 that arrives whole has an empty error and status
// 404. Without any response the status stays 0.
struct Http::Answer {
    int status = 0;
    Bytes body;
    std::string error;
};

// The multi interface, though only one transfer runs at a time, because it can be woken to stop at once.
class Http::Connection {
  public:
    Connection() : multi_(curl_multi_init()), transfer_(curl_easy_init()) {}
    ~Connection() {
        curl_easy_cleanup(transfer_);
        curl_multi_cleanup(multi_);
    }

    CURL* transfer() const { return transfer_; }

    // Runs the transfer set up on the handle until it ends or stopping is set. The result starts
    // as aborted and is replaced only by curl's own closing message, so a stopped transfer reports
    // an error.
    CURLcode perform() {
        curl_multi_add_handle(multi_, transfer_);
        CURLcode result = CURLE_ABORTED_BY_CALLBACK;
        int running = 1;
        while (!stopping && curl_multi_perform(multi_, &running) == CURLM_OK && running) {
            curl_multi_poll(multi_, nullptr, 0, pollMilliseconds, nullptr);
        }
        int queued = 0;
        // The messages must be read before the handle is removed, since removal discards those
        // that concern it.
        while (const CURLMsg* message = curl_multi_info_read(multi_, &queued)) {
            if (message->msg == CURLMSG_DONE) result = message->data.result;
        }
        curl_multi_remove_handle(multi_, transfer_);
        return result;
    }

    // One of the few curl calls that another thread may make during a transfer. If no poll is
    // waiting, the next one returns at once, so the call is not lost.
    void wake() { curl_multi_wakeup(multi_); }

    std::atomic<bool> stopping{false};

  private:
    CURLM* multi_;
    CURL* transfer_;
};

// The request is autoreleased; send holds a Ref to it until the answer has been handled. Method,
// body and handler are set by the caller before sending.
HttpRequest* HttpRequest::create(std::string url, std::string tag, int userData) {
    auto* request = new HttpRequest;
    request->url = std::move(url);
    request->tag = std::move(tag);
    request->userData = userData;
    request->autorelease();
    return request;
}

Http::Http() {
    // Static, so that several Http objects initialise curl once, and before the first handle is
    // made.
    [[maybe_unused]] static const CURLcode ready = curl_global_init(CURL_GLOBAL_ALL);
    connection_ = std::make_unique<Connection>();
}

Http::~Http() { stop(); }

void Http::send(HttpRequest* request) {
    // Lowers the flag that an earlier stop left raised; otherwise perform would give up at once.
    connection_->stopping = false;
    Order order{request->url, request->body, request->method == HttpRequest::Method::post};
    thread_.run([this, order = std::move(order)] { return fetch(order); },
                [request = Ref<HttpRequest>(request)](Answer answer) {
                    // Both must hold: 204 / 100 is 2 and succeeds, 304 / 100 is 3 and does not,
                    // and a body cut off after status 200 fails by its error.
                    const bool succeeded = answer.error.empty() && answer.status / 100 == 2;
                    HttpResponse response{*request, succeeded, answer.status, std::move(answer.body),
                                          std::move(answer.error)};
                    // The handler may change the request's, or send it again.
                    const HttpRequest::Handler handler = request->onAnswer;
                    if (handler) handler(response);
                });
}

void Http::stop() {
    // The flag comes before the wake-up; the other way round, the loop could wake, see no flag and
    // wait again.
    connection_->stopping = true;
    connection_->wake();
    thread_.stop();
}

// Returns a copy made under the lock, because the worker may replace the address and numbers at
// any time.
Http::Progress Http::progress() const {
    std::lock_guard<std::mutex> lock(progressGuard_);
    return progress_;
}

void Http::setProgress(Progress progress) {
    std::lock_guard<std::mutex> lock(progressGuard_);
    progress_ = std::move(progress);
}

Http::Answer Http::fetch(const Order& order) {
    Answer answer;
    CURL* transfer = connection_->transfer();
    // This also drops the pointers to the previous call's answer and report, so all options must
    // be set again each time.
    curl_easy_reset(transfer);  // keeps the open connections
    setRules(transfer);
    curl_easy_setopt(transfer, CURLOPT_URL, order.url.c_str());
    curl_easy_setopt(transfer, CURLOPT_WRITEDATA, &answer.body);
    // curl keeps only the addresses of report and answer.body; both live until perform has
    // returned.
    Report report = [&](uint64_t expected, uint64_t received) {
        setProgress({order.url, expected, received});
    };
    curl_easy_setopt(transfer, CURLOPT_XFERINFODATA, &report);
    if (order.post) {
        // curl does not copy the body, so the order must outlast the transfer. The explicit size
        // lets the body contain zero bytes.
        curl_easy_setopt(transfer, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(order.body.size()));
        curl_easy_setopt(transfer, CURLOPT_POSTFIELDS, order.body.data());
    }

    const CURLcode result = connection_->perform();
    // Empty progress means that nothing is being transferred.
    setProgress({});
    long status = 0;
    // Asked for even after an error, since a transfer can break off after the status has arrived.
    curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &status);
    answer.status = static_cast<int>(status);
    if (result != CURLE_OK) {
        answer.error = curl_easy_strerror(result);
        log("http: " + order.url.substr(0, order.url.find('?')) + ": " +
            answer.error);  // queries hold secrets
    }
    return answer;
}

Http& http() {
    static Http& shared = *new Http;
    return shared;
}

// A second instance with its own thread, connection and progress: script requests do not queue
// behind those of http(), and stopping one leaves the other running.
Http& scriptHttp() {
    static Http& shared = *new Http;
    return shared;
}

}  // namespace engine
