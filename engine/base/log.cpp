/*
 * Writes each line to standard error and keeps the newest ones, shortened, in a queue under a
 * lock.
 */
#include "engine/base/log.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>

namespace engine {
namespace {

constexpr size_t keptLines = 500, keptOfEach = 4096;

// Allocated and never destroyed, so that destructors running at exit can still log.
std::deque<std::string>& lines() {
    static std::deque<std::string>& kept = *new std::deque<std::string>;
    return kept;
}

std::mutex& lineGuard() {
    static std::mutex& guard = *new std::mutex;
    return guard;
}

}  // namespace

void log(const std::string& line) {
    std::lock_guard<std::mutex> lock(lineGuard());  // network threads log too
    std::fprintf(stderr, "%s\n", line.c_str());
    lines().push_back(line.substr(0, keptOfEach));
    if (lines().size() > keptLines) lines().pop_front();
}

void logf(const char* format, ...) {
    va_list arguments, measured;
    va_start(arguments, format);
    // Measuring uses up an argument list, so the writing pass needs a second one.
    va_copy(measured, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, measured);
    va_end(measured);
    std::string line(length > 0 ? static_cast<size_t>(length) : 0, '\0');
    // The extra byte is for the terminating null, which lands on the string's own. A failed or
    // empty format logs an empty line.
    if (length > 0) std::vsnprintf(line.data(), line.size() + 1, format, arguments);
    va_end(arguments);
    log(line);
}

const std::deque<std::string>& recentLog() { return lines(); }

void clearRecentLog() {
    std::lock_guard<std::mutex> lock(lineGuard());
    lines().clear();
}

}  // namespace engine
