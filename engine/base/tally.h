#pragma once
// What was made on behalf of downloaded scripts and still exists. Their own memory is limited elsewhere; this
// is the game's, which they could fill with nodes and texts.

#include <cstddef>

namespace engine {

struct Tally {
    static inline bool open = false;  // while a script runs
    static inline size_t objects = 0;
    static inline size_t letters = 0;  // bytes of text that is shown or kept
};

// A member of what keeps a text.
class TalliedText {
  public:
    TalliedText() = default;
    TalliedText(const TalliedText&) = delete;
    TalliedText& operator=(const TalliedText&) = delete;
    ~TalliedText() { Tally::letters -= counted_; }
    void set(size_t length) {
        Tally::letters -= counted_;
        counted_ = Tally::open ? length : 0;
        Tally::letters += counted_;
    }

  private:
    size_t counted_ = 0;
};

}  // namespace engine
