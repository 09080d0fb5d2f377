#include "engine/io/archive.h"

#include <sys/stat.h>
#include <unzip.h>

#include <algorithm>
#include <cstdio>

#include "engine/base/log.h"

namespace engine {
namespace {

constexpr uint64_t largestEntry = 256u << 20;
constexpr uint64_t largestArchive = 2048ull << 20;
// Deflate cannot shrink further than this; a header that claims more lies.
constexpr uint64_t bestRatio = 1032;

void* openMemory(void* content, const void*, int) {
    Bytes& bytes = *static_cast<Bytes*>(content);
    return fmemopen(bytes.data(), bytes.size(), "rb");
}

bool isLink(const unz_file_info64& info) { return S_ISLNK(info.external_fa >> 16); }

bool isPlausible(const unz_file_info64& info) {
    const bool encrypted = info.flag & 1;
    return !encrypted && info.uncompressed_size <= largestEntry &&
           info.uncompressed_size <= info.compressed_size * bestRatio;
}

}  // namespace

Archive::Archive(const std::string& path) : name_(path), zip_(unzOpen64(files().fullPath(path).c_str())) {
    listEntries();
}

Archive::Archive(Bytes content, const std::string& name) : name_(name), content_(std::move(content)) {
    zlib_filefunc64_def functions;
    fill_fopen64_filefunc(&functions);
    functions.zopen64_file = openMemory;
    functions.opaque = &content_;
    zip_ = unzOpen2_64(name.c_str(), &functions);
    listEntries();
}

Archive::~Archive() {
    if (zip_) unzClose(zip_);
}

// The names are indexed once: looking each one up in the file's directory would take quadratic time.
void Archive::listEntries() {
    if (!zip_) {
        log("archive " + name_ + ": missing, or no zip archive");
        return;
    }
    int status = unzGoToFirstFile(zip_);
    for (; status == UNZ_OK; status = unzGoToNextFile(zip_)) {
        unz_file_info64 info;
        unz64_file_pos position{};
        status = unzGetCurrentFileInfo64(zip_, &info, nullptr, 0, nullptr, 0, nullptr, 0);
        if (status != UNZ_OK) break;
        std::string name(info.size_filename, '\0');
        unzGetCurrentFileInfo64(zip_, nullptr, name.data(), name.size(), nullptr, 0, nullptr, 0);
        unzGetFilePos64(zip_, &position);
        byName_.emplace(name, entries_.size());
        entries_.push_back({std::move(name), position.pos_in_zip_directory, position.num_of_file,
                            info.uncompressed_size, isLink(info)});
    }
    broken_ = status != UNZ_END_OF_LIST_OF_FILE;
    if (broken_) log("archive " + name_ + ": broken directory");
}

std::vector<std::string> Archive::names() const {
    std::vector<std::string> names;
    for (const Entry& entry : entries_) names.push_back(entry.name);
    return names;
}

std::optional<Bytes> Archive::read(const std::string& name) {
    const auto found = byName_.find(name);
    if (found != byName_.end()) return read(entries_[found->second]);
    if (zip_) log("archive " + name_ + ": has no " + name);
    return {};
}

std::optional<Bytes> Archive::read(const Entry& entry) {
    const auto refuse = [&](const char* reason) {
        log("archive " + name_ + ": " + entry.name + ": " + reason);
        return std::nullopt;
    };
    const unz64_file_pos position{entry.positionInDirectory, entry.number};
    unz_file_info64 info;
    if (unzGoToFilePos64(zip_, &position) != UNZ_OK ||
        unzGetCurrentFileInfo64(zip_, &info, nullptr, 0, nullptr, 0, nullptr, 0) != UNZ_OK) {
        return refuse("broken directory");
    }
    if (!isPlausible(info)) return refuse("encrypted or too large");
    if (unzOpenCurrentFile(zip_) != UNZ_OK) return refuse("cannot be opened");
    Bytes content(info.uncompressed_size);
    const int got = unzReadCurrentFile(zip_, content.data(), static_cast<unsigned>(content.size()));
    const bool intact = unzCloseCurrentFile(zip_) == UNZ_OK;  // compares the checksum
    if (got != static_cast<int>(content.size()) || !intact) return refuse("damaged");
    return content;
}

bool Archive::extractAll(const std::string& directory) {
    if (!zip_ || broken_) return false;
    uint64_t total = 0;
    for (const Entry& entry : entries_) total += std::min(entry.size, largestArchive + 1);
    if (total > largestArchive) {
        log("archive " + name_ + ": too large to be unpacked");
        return false;
    }
    const std::string target = directory.empty() || directory.back() == '/' ? directory : directory + "/";
    for (const Entry& entry : entries_) {
        if (!extract(entry, target)) return false;
    }
    return true;
}

bool Archive::extract(const Entry& entry, const std::string& directory) {
    if (entry.link || !isSafeRelativePath(entry.name)) {
        log("archive " + name_ + ": refused " + entry.name + ", which is a link or leaves its folder");
        return true;
    }
    const std::string path = directory + entry.name;
    if (!files().makeDirectories(path.substr(0, path.rfind('/') + 1))) {
        log("archive " + name_ + ": cannot make the folder of " + path);
        return false;
    }
    if (path.back() == '/') return true;
    const std::optional<Bytes> content = read(entry);
    return content && files().write(path, content->data(), content->size());
}

}  // namespace engine
