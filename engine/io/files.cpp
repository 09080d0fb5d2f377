/*
 * Finds files by name in the search directories, reads them whole and writes them by way of a
 * temporary file. fullPath turns names into paths for the readers, which share one template and
 * differ in buffer type and size limit. All writers end in store, which renames the finished file
 * over the old one. The directories are not guarded by a lock, so they should be set before other
 * threads look for files.
 */
#include "engine/io/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <optional>

#include "engine/base/log.h"

namespace engine {
namespace {

// Names are appended directly to the result. An empty path must become "./", since a mere slash
// would mean the root.
std::string withSlash(std::string path) {
    if (path.empty()) return "./";
    if (path.back() != '/') path += '/';
    return path;
}

bool isFile(const std::string& path) {
    struct stat status {};
    return ::stat(path.c_str(), &status) == 0 && S_ISREG(status.st_mode);
}

// Gives nothing when the file cannot be opened, is no regular file or exceeds the limit, which is
// checked before any memory is taken. O_NONBLOCK keeps open from waiting for a writer when the
// path is a pipe, so that fstat gets to refuse it.
template <class Buffer>
std::optional<Buffer> readWhole(const std::string& path, size_t most) {
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);
    if (file < 0) return {};
    struct stat status {};
    // A pipe or folder has no end to read to.
    if (::fstat(file, &status) != 0 || !S_ISREG(status.st_mode) || size_t(status.st_size) > most) {
        ::close(file);
        return {};
    }
    Buffer content(static_cast<size_t>(status.st_size), {});
    size_t filled = 0;
    ssize_t got = 0;
    // One read may bring less than was asked for. Zero means that the file has shrunk since fstat;
    // the content is then cut to what was read.
    while (filled < content.size()) {
        got = ::read(file, &content[filled], content.size() - filled);
        if (got < 0 && errno == EINTR) continue;
        if (got <= 0) break;
        filled += static_cast<size_t>(got);
    }
    ::close(file);
    // Interrupted reads were repeated, so a negative value here is a real error, and the partial
    // content is dropped.
    if (got < 0) return {};
    content.resize(filled);
    return content;
}

// An empty file and an unreadable one both give an empty buffer; only the second is logged.
template <class Buffer>
Buffer readOrLog(const std::string& path, const std::string& name, bool quiet, size_t most) {
    if (auto content = readWhole<Buffer>(path, most)) return std::move(*content);
    if (!quiet) log("files: cannot read " + name);
    return {};
}

// A write may take only part of the data, so the rest is offered again. A result of zero counts as
// failure, or the loop might never end.
bool writeAll(int file, const char* data, size_t size) {
    while (size > 0) {
        const ssize_t written = ::write(file, data, size);
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        data += written;
        size -= static_cast<size_t>(written);
    }
    return true;
}

// One for each thread of each game that runs, so that two writing one file do not mix.
std::string temporaryName(const std::string& path) {
    // Each thread draws its number once, at its first write; the process id keeps apart games that
    // run side by side. The file lies next to its target, because rename cannot cross file
    // systems.
    static std::atomic<unsigned> threads{0};
    thread_local const unsigned thread = threads++;
    return path + ".part" + std::to_string(::getpid()) + "-" + std::to_string(thread);
}

}  // namespace

void Files::setWritableDirectory(std::string path) { writable_ = withSlash(std::move(path)); }

// With `first`, the directory goes before those already there, and its files hide others of the
// same name.
void Files::addSearchDirectory(std::string path, bool first) {
    search_.insert(first ? search_.begin() : search_.end(), withSlash(std::move(path)));
}

void Files::setSearchDirectories(std::vector<std::string> paths) {
    for (std::string& path : paths) path = withSlash(std::move(path));
    search_ = std::move(paths);
}

// Empty and absolute names come back unchecked. Otherwise the first directory that holds a regular
// file of this name wins. A name found nowhere is later opened relative to the working directory.
std::string Files::fullPath(const std::string& name) const {
    if (name.empty() || name.front() == '/') return name;
    for (const std::string& directory : search_) {
        std::string path = directory + name;
        if (isFile(path)) return path;
    }
    return name;
}

bool Files::exists(const std::string& name) const { return isFile(fullPath(name)); }

Bytes Files::read(const std::string& name, bool quiet) const {
    return readOrLog<Bytes>(fullPath(name), name, quiet, SIZE_MAX);
}

std::string Files::readText(const std::string& name, bool quiet) const {
    return readOrLog<std::string>(fullPath(name), name, quiet, longestText);
}

bool Files::store(const std::string& path, const void* data, size_t size, bool lasting) {
    const std::string part = temporaryName(path);
    const int file = ::open(part.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    bool written = file >= 0 && writeAll(file, static_cast<const char*>(data), size);
    // The bytes must be on the disk before the rename, or the new name could outlast a power loss
    // without its content.
    if (written && lasting) written = ::fsync(file) == 0;
    // close comes first in the condition so that it also runs after a failed write. Its own result
    // counts because some write errors show only here.
    if (file >= 0) written = ::close(file) == 0 && written;
    written = written && ::rename(part.c_str(), path.c_str()) == 0;
    if (written) return true;
    log("files: cannot write " + path + ": " + std::strerror(errno));
    if (file >= 0) ::unlink(part.c_str());
    return false;
}

bool Files::write(const std::string& path, const void* data, size_t size) const {
    return store(path, data, size, false);
}

bool Files::write(const std::string& path, const std::string& text) const {
    return store(path, text.data(), text.size(), false);
}

bool Files::writeLasting(const std::string& path, const std::string& text) const {
    return store(path, text.data(), text.size(), true);
}

// Zero stands for an unknown amount as well as for a folder without write permission.
uint64_t Files::freeBytes() const {
    std::error_code error;
    const auto space = std::filesystem::space(writable_, error);
    return error || ::access(writable_.c_str(), W_OK) != 0 ? 0 : space.available;
}

bool Files::remove(const std::string& path) const { return ::unlink(path.c_str()) == 0; }

// weakly_canonical also resolves paths whose last parts do not exist yet. The comparison goes part
// by part: /data/a contains /data/a/x but not /data/ab/x. A directory that cannot be resolved
// contains nothing.
bool Files::owns(const std::string& path) const {
    namespace fs = std::filesystem;
    std::error_code error;
    const fs::path real = fs::weakly_canonical(fullPath(path), error);
    const auto isInside = [&](const std::string& directory) {
        const fs::path home = fs::canonical(directory, error);
        return !error &&
               std::mismatch(home.begin(), home.end(), real.begin(), real.end()).first == home.end();
    };
    return !error && (isInside(writable_) || std::any_of(search_.begin(), search_.end(), isInside));
}

bool Files::makeDirectories(const std::string& path) const {
    std::error_code error;
    std::filesystem::create_directories(path, error);
    // Asked afresh, because create_directories also returns false when the folder was there
    // already.
    return std::filesystem::is_directory(path, error);
}

// Never deleted, so it can still be used by what is destroyed at exit.
Files& files() {
    static Files& shared = *new Files;
    return shared;
}

bool isSafeRelativePath(const std::string& path) {
    if (path.empty() || path.front() == '/') return false;
    // A backslash or drive letter climbs on other systems; a zero byte cuts the name short on this one.
    if (path.find_first_of(std::string("\\:\0", 3)) != std::string::npos) return false;
    // Takes the path apart at its slashes and refuses a part that is exactly "..": "a/../b" fails,
    // while "a..b" passes. Without a further slash, min turns npos into the path's end, and the
    // step past it ends the loop.
    for (size_t begin = 0; begin <= path.size();) {
        const size_t end = std::min(path.find('/', begin), path.size());
        if (path.compare(begin, end - begin, "..") == 0) return false;
        begin = end + 1;
    }
    return true;
}

}  // namespace engine
