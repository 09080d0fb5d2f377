#pragma once

#include <cstddef>

namespace engine {

// What the process has for itself, in bytes: all that was allocated, by whomever, and the gaps between.
size_t heldMemory();

}  // namespace engine
