#pragma once
// Zip archives: one named entry into memory, or all of them into a folder. An archive may come from
// outside, so neither its names nor its sizes are trusted.

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/io/files.h"

struct libdeflate_decompressor;

namespace engine {

class Archive {
  public:
    // A missing or broken archive gives a log line and reads like an empty one.
    explicit Archive(const std::string& path);
    // `name` is for the log.
    Archive(Bytes content, const std::string& name);
    ~Archive();
    Archive(const Archive&) = delete;
    Archive& operator=(const Archive&) = delete;

    explicit operator bool() const { return zip_ != nullptr; }
    // In the archive's order; folders end with "/".
    std::vector<std::string> names() const;
    // A text, into memory. Nothing, with a log line, when the entry is absent, damaged, encrypted or longer
    // than a text may be.
    std::optional<Bytes> read(const std::string& name, size_t longest = longestText);
    // Entries that would leave the folder and links are left out with a log line. False when the archive is
    // broken, has an entry of more than 128 MiB or 2 GiB in all, or a file cannot be written.
    bool extractAll(const std::string& directory);

  private:
    struct Entry {
        std::string name;
        uint64_t positionInDirectory, number;
        uint64_t packedSize, size;
        uint32_t checksum;
        bool stored, encrypted, link;
    };
    void listEntries();
    // Null when the archive ends before the entry does.
    const uint8_t* packedData(const Entry& entry);
    bool unpack(const Entry& entry, const uint8_t* packed, Bytes& content);
    std::optional<Bytes> read(const Entry& entry, uint64_t most);
    bool extract(const Entry& entry, const std::string& directory);

    std::string name_;
    // What minizip takes for a file.
    struct Memory {
        Bytes content;
        uint64_t position = 0;
    } memory_;
    void* zip_ = nullptr;
    bool broken_ = false;
    std::vector<Entry> entries_;
    std::unordered_map<std::string, size_t> byName_;
    std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> inflater_;
};

}  // namespace engine
