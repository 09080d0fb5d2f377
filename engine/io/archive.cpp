/*
 * Reads zip archives that are held whole in memory. The constructors give minizip callbacks over
 * the byte buffer and turn the directory into an index of entries. Later reads use minizip only to
 * find where an entry's packed bytes begin; these are then copied or inflated straight from the
 * buffer. Reading by name and unpacking into a folder meet in one private read, which settles all
 * refusals before it allocates and compares the checksum last. One minizip cursor and one
 * decompressor serve all reads of an archive, so two threads must not read from the same one at
 * once.
 */
#include "engine/io/archive.h"

#include <libdeflate.h>
#include <sys/stat.h>
#include <unzip.h>

#include <algorithm>
#include <cstdio>

#include "engine/base/log.h"

namespace engine {
namespace {

// The first limit holds for one entry while a folder is unpacked, the second for the sum of all
// unpacked sizes.
constexpr uint64_t largestEntry = 128u << 20;
constexpr uint64_t largestArchive = 2048ull << 20;
// Deflate cannot shrink further than this; a header that claims more lies.
constexpr uint64_t bestRatio = 1032;
// The name length is a 16-bit field in the zip format, so no name can be longer.
constexpr size_t longestName = 65535;
constexpr uLong encryptedFlag = 1;
constexpr uLong storedMethod = 0;

}  // namespace

// A file that cannot be read gives empty bytes here, in which minizip finds no archive; zip_ then
// stays null.
Archive::Archive(const std::string& path) : Archive(files().read(path), path) {}

Archive::Archive(Bytes content, const std::string& name)
    : name_(name), memory_{std::move(content)}, inflater_(nullptr, libdeflate_free_decompressor) {
    zlib_filefunc64_def functions{};
    // This pointer comes back as the first argument of each callback. The open callback returns it
    // as the stream too, so the others find the same Memory in their second argument. It stays
    // valid because an Archive cannot be copied.
    functions.opaque = &memory_;
    functions.zopen64_file = [](void* memory, const void*, int) { return memory; };
    functions.zclose_file = [](void*, void*) { return 0; };
    functions.zerror_file = [](void*, void*) { return 0; };
    functions.ztell64_file = [](void*, void* memory) -> ZPOS64_T {
        return static_cast<Memory*>(memory)->position;
    };
    // Keeps the position within 0 to the content's size, the end itself included: with 100 bytes,
    // seeking to 100 works and 101 fails. The read callback subtracts the position from the size
    // and relies on this.
    functions.zseek64_file = [](void*, void* stream, ZPOS64_T offset, int origin) -> long {
        Memory& memory = *static_cast<Memory*>(stream);
        if (origin == SEEK_CUR) offset += memory.position;
        if (origin == SEEK_END) offset += memory.content.size();
        if (offset > memory.content.size()) return -1;
        memory.position = offset;
        return 0;
    };
    // A read across the end gives what is left: at position 98 of 100, a request for 10 bytes gets
    // 2, and the next one 0.
    functions.zread_file = [](void*, void* stream, void* target, uLong size) -> uLong {
        Memory& memory = *static_cast<Memory*>(stream);
        size = std::min<uLong>(size, memory.content.size() - memory.position);
        std::copy_n(memory.content.data() + memory.position, size, static_cast<uint8_t*>(target));
        memory.position += size;
        return size;
    };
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
    // One buffer serves all names, with one byte more than the longest for the closing zero.
    std::string name(longestName + 1, '\0');
    int status = unzGoToFirstFile(zip_);
    for (; status == UNZ_OK; status = unzGoToNextFile(zip_)) {
        unz_file_info64 info;
        unz64_file_pos position{};
        status = unzGetCurrentFileInfo64(zip_, &info, name.data(), name.size(), nullptr, 0, nullptr, 0);
        if (status != UNZ_OK) break;
        unzGetFilePos64(zip_, &position);
        // The name is cut by its recorded length, not at the first zero byte, so the path check
        // later sees such a byte. The upper half of the external attributes holds the Unix file
        // mode, which tells links apart.
        Entry entry{name.substr(0, info.size_filename),
                    position.pos_in_zip_directory,
                    position.num_of_file,
                    info.compressed_size,
                    info.uncompressed_size,
                    static_cast<uint32_t>(info.crc),
                    info.compression_method == storedMethod,
                    (info.flag & encryptedFlag) != 0,
                    S_ISLNK(info.external_fa >> 16)};
        // Of two entries with one name, emplace keeps the first, and reading by name gives that
        // one. Both stay in entries_, so unpacking into a folder writes both and the later one
        // remains.
        byName_.emplace(entry.name, entries_.size());
        entries_.push_back(std::move(entry));
    }
    // Only the end of the list is a regular way out of the loop. Entries found before a break can
    // still be read by name, but extractAll refuses the archive.
    broken_ = status != UNZ_END_OF_LIST_OF_FILE;
    if (broken_) log("archive " + name_ + ": broken directory");
}

std::vector<std::string> Archive::names() const {
    std::vector<std::string> names;
    for (const Entry& entry : entries_) names.push_back(entry.name);
    return names;
}

std::optional<Bytes> Archive::read(const std::string& name, size_t longest) {
    const auto found = byName_.find(name);
    if (found != byName_.end()) return read(entries_[found->second], longest);
    if (zip_) log("archive " + name_ + ": has no " + name);
    return {};
}

// Opening as packed makes minizip skip the local header without inflating, so the stream position
// is the start of the data. It must be asked for before the entry is closed. The result points
// into memory_ and is not owned by the caller.
const uint8_t* Archive::packedData(const Entry& entry) {
    constexpr int asPacked = 1;
    const unz64_file_pos position{entry.positionInDirectory, entry.number};
    int method = 0, level = 0;
    if (unzGoToFilePos64(zip_, &position) != UNZ_OK ||
        unzOpenCurrentFile2(zip_, &method, &level, asPacked) != UNZ_OK) {
        return nullptr;
    }
    const uint64_t begin = unzGetCurrentFileZStreamPos64(zip_), end = memory_.content.size();
    unzCloseCurrentFile(zip_);
    // Subtracting avoids the overflow that begin + packedSize could have: with begin 900 and end
    // 1000, up to 100 packed bytes fit.
    return begin <= end && entry.packedSize <= end - begin ? memory_.content.data() + begin : nullptr;
}

// The content must already have the unpacked size. Passing null for the actual size makes
// libdeflate fail unless the data fills it exactly.
bool Archive::unpack(const Entry& entry, const uint8_t* packed, Bytes& content) {
    if (entry.stored) {
        // The copy below takes content.size() bytes from the packed data, so a differing size
        // would read beyond the entry.
        if (entry.packedSize != content.size()) return false;
        std::copy_n(packed, content.size(), content.data());
    } else {
        if (!inflater_) inflater_.reset(libdeflate_alloc_decompressor());
        if (libdeflate_deflate_decompress(inflater_.get(), packed, entry.packedSize, content.data(),
                                          content.size(), nullptr) != LIBDEFLATE_SUCCESS) {
            return false;
        }
    }
    return libdeflate_crc32(0, content.data(), content.size()) == entry.checksum;
}

std::optional<Bytes> Archive::read(const Entry& entry, uint64_t most) {
    const auto refuse = [&](const char* reason) {
        log("archive " + name_ + ": " + entry.name + ": " + reason);
        return std::nullopt;
    };
    if (entry.encrypted) return refuse("encrypted");
    const uint8_t* packed = packedData(entry);
    if (!packed) return refuse("damaged");
    // Checked before the memory is allocated: 100 packed bytes may claim at most 103200.
    // packedData has already shown that packedSize fits in the archive, so the product cannot
    // overflow.
    if (entry.size > std::min(most, entry.packedSize * bestRatio)) return refuse("too large");
    Bytes content(entry.size);
    if (!unpack(entry, packed, content)) return refuse("damaged");
    return content;
}

bool Archive::extractAll(const std::string& directory) {
    if (!zip_ || broken_) return false;
    uint64_t total = 0;
    // Each size is capped just above the limit: a single huge one still exceeds it, but cannot
    // wrap the sum round to a small number.
    for (const Entry& entry : entries_) total += std::min(entry.size, largestArchive + 1);
    if (total > largestArchive) {
        log("archive " + name_ + ": too large to be unpacked");
        return false;
    }
    const std::string target = directory.empty() || directory.back() == '/' ? directory : directory + "/";
    for (const Entry& entry : entries_) {
        // The first failure ends the unpacking; what was written before it stays in the folder.
        if (!extract(entry, target)) return false;
    }
    return true;
}

bool Archive::extract(const Entry& entry, const std::string& directory) {
    if (entry.link || !isSafeRelativePath(entry.name)) {
        log("archive " + name_ + ": refused " + entry.name + ", which is a link or leaves its folder");
        // True, so that a refused entry is left out and the others are still unpacked.
        return true;
    }
    const std::string path = directory + entry.name;
    if (!files().makeDirectories(path.substr(0, path.rfind('/') + 1))) {
        log("archive " + name_ + ": cannot make the folder of " + path);
        return false;
    }
    // The entry is a folder, and the step above has made it.
    if (path.back() == '/') return true;
    const std::optional<Bytes> content = read(entry, largestEntry);
    return content && files().write(path, content->data(), content->size());
}

}  // namespace engine
