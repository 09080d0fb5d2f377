/*
 * Passes each job to the worker's thread through a locked queue and its answer back through the
 * scheduler. The table of answers is used on the game thread alone and so needs no lock; the id
 * links the two halves.
 */
#include "engine/base/worker.h"

#include "engine/base/scheduler.h"

namespace engine {

void Worker::add(Function work, Function done) {
    waiting_->emplace(++lastId_, Answer{std::move(done), {}});
    {
        std::lock_guard<std::mutex> lock(guard_);
        stopping_ = false;
        jobs_.push_back({lastId_, std::move(work)});
    }
    wake_.notify_one();
    // Started with the first job, and again with the first one after stop(), which leaves the
    // thread joined.
    if (!thread_.joinable()) thread_ = std::thread([this] { runJobs(); });
}

void Worker::runJobs() {
    for (;;) {
        std::unique_lock<std::mutex> lock(guard_);
        wake_.wait(lock, [this] { return stopping_ || !jobs_.empty(); });
        if (stopping_) return;
        Job job = std::move(jobs_.front());
        jobs_.pop_front();
        // Unlocked while the job runs, so that add() does not wait for it and the job itself can
        // call stopping().
        lock.unlock();

        job.work();
        job.work = nullptr;  // it shares the result, which belongs to the game thread from here on
        scheduler().post([waiting = waiting_, id = job.id] {
            const auto found = waiting->find(id);
            if (found == waiting->end()) return;
            // Taken out of the table before the call: `done` may add jobs or call stop(), which
            // change the table.
            const Function done = std::move(found->second.done);
            waiting->erase(found);
            done();
        });
    }
}

void Worker::stop() {
    {
        std::lock_guard<std::mutex> lock(guard_);
        stopping_ = true;
    }
    wake_.notify_one();
    if (thread_.joinable()) thread_.join();
    // Needs no lock, as the thread has been joined.
    jobs_.clear();
    // Callbacks may own objects whose end calls back in here.
    std::unordered_map<uint64_t, Answer> dropped;
    dropped.swap(*waiting_);
}

bool Worker::stopping() {
    std::lock_guard<std::mutex> lock(guard_);
    return stopping_;
}

Worker& worker() {
    static Worker& shared = *new Worker;
    return shared;
}

}  // namespace engine
