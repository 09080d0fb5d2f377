#pragma once
// Fetches pictures ahead of need. They are decoded beside the game, which goes on meanwhile.

#include <functional>
#include <string>
#include <vector>

#include "engine/base/object.h"

namespace engine {

struct PictureList {
    std::vector<std::string> pictures;
    std::vector<std::string> masks;   // wanted as alpha only
    std::vector<std::string> sheets;  // with all their frames
};

// Calls back on the game thread once each is in its cache or, with a log line, has failed; also for an empty
// list. Nobody is called when the owner has ended.
void loadAhead(Object* owner, const PictureList& list, std::function<void()> ready);

}  // namespace engine
