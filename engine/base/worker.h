#pragma once
// One thread for slow work, such as unpacking, so that the game thread never waits. Jobs run one after the
// other; the result of each comes back on the game thread.

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <type_traits>
#include <unordered_map>

#include "engine/base/pending.h"

namespace engine {

class Worker {
  public:
    Worker() = default;
    ~Worker() { stop(); }
    Worker(const Worker&) = delete;
    Worker& operator=(const Worker&) = delete;

    // `work` runs on the worker's thread and must hold no Ref: only the game thread counts references.
    // `done` takes what it returned, stays on the game thread, and may hold whatever it likes.
    template <class Work, class Done>
    void run(Work work, Done done) {
        using Result = std::invoke_result_t<Work>;
        if constexpr (std::is_void_v<Result>) {
            add(std::move(work), std::move(done));
        } else {
            auto result = std::make_shared<Result>();
            add([result, work = std::move(work)]() mutable { *result = work(); },
                [result, done = std::move(done)]() mutable { done(std::move(*result)); });
        }
    }

    // Jobs whose `done` has not been called yet.
    size_t pending() const { return waiting_->size(); }

    // Waits for the running job only; whatever was not answered yet never is.
    void stop();
    // For jobs that take long, so that they give up then.
    bool stopping();

  private:
    using Function = std::function<void()>;
    struct Job {
        uint64_t id;
        Function work;
    };
    struct Answer {
        Function done;
        Pending pending;
    };
    void add(Function work, Function done);
    void runJobs();

    // Shared with the answers under way, which may arrive when the worker is gone.
    const std::shared_ptr<std::unordered_map<uint64_t, Answer>> waiting_ =
        std::make_shared<std::unordered_map<uint64_t, Answer>>();
    uint64_t lastId_ = 0;

    std::mutex guard_;
    std::condition_variable wake_;
    std::deque<Job> jobs_;
    bool stopping_ = false;
    std::thread thread_;
};

Worker& worker();

}  // namespace engine
