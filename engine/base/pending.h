#pragma once
// Work that the game waits for: a reply, a download, a connection, a job of a worker. Whoever begins such
// work holds a Pending until its result is there. Scripted play keeps to real time while one is held, but
// for answers.

#include <atomic>

namespace engine {

class Pending {
  public:
    Pending() { ++count_; }
    Pending(const Pending&) : Pending() {}
    Pending& operator=(const Pending&) = default;
    ~Pending() { --count_; }

    static bool any() { return count_ > 0; }

  protected:
    static inline std::atomic<int> count_{0};
};

// Of a server, to a message. Those of local play answer before the next frame, or never.
class PendingAnswer : public Pending {
  public:
    PendingAnswer() { ++answers_; }
    PendingAnswer(const PendingAnswer& other) : Pending(other) { ++answers_; }
    PendingAnswer& operator=(const PendingAnswer&) = default;
    ~PendingAnswer() { --answers_; }

    // Nothing else is awaited.
    static bool only() { return answers_ == count_; }

  private:
    static inline std::atomic<int> answers_{0};
};

}  // namespace engine
