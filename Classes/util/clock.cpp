/*
 * Keeps the low 32 bits of the engine's milliseconds, so the result can be negative.
 */
#include "Classes/util/clock.h"

#include "engine/base/clock.h"

int millisecondNow() { return static_cast<int>(static_cast<uint32_t>(engine::clock().milliseconds())); }
