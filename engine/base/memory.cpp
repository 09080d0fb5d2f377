/*
 * Measures the process's own memory: by the sanitizer's count in SANITIZED builds, otherwise by
 * the kernel's page counts.
 */
#include "engine/base/memory.h"

#ifdef SANITIZED

extern "C" size_t __sanitizer_get_current_allocated_bytes();

namespace engine {

// Without what the sanitizer keeps for itself.
size_t heldMemory() { return __sanitizer_get_current_allocated_bytes(); }

}  // namespace engine

#else

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>

namespace engine {

size_t heldMemory() {
    // Opened once and kept; reading from offset 0 gives fresh figures at each call. If opening or
    // reading fails, the result is 0.
    static const int file = ::open("/proc/self/statm", O_RDONLY | O_CLOEXEC);
    static const auto page = static_cast<size_t>(::sysconf(_SC_PAGESIZE));
    char text[128]{};
    size_t resident = 0, shared = 0;
    if (::pread(file, text, sizeof text - 1, 0) <= 0) return 0;
    if (std::sscanf(text, "%*u %zu %zu", &resident, &shared) != 2) return 0;
    return (resident - shared) * page;
}

}  // namespace engine

#endif
