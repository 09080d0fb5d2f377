#pragma once
// A resource group on the device: the unpacked archive or single file, and the mark that tells its version.

#include <string>

#include "engine/io/files.h"

namespace engine {
class Archive;
}

struct StoredGroup {
    std::string file;  // an archive n.zip becomes the folder n/ beside it
    std::string mark;  // one file for each version, with the version behind this name
    unsigned version = 0;
    const char* mainFile = ".ok";  // n/n with this ending stands for the group

    bool isArchive() const;
    // The file that callers are given.
    std::string mainPath() const;
    bool isMarked() const;
    bool isCurrent() const { return isMarked() && hasMainFile(); }

    // For any thread. The mark comes last, so that a group cut short counts as missing. False when the
    // content is not what it should be.
    bool keep(engine::Bytes content) const;
    bool unpack(engine::Archive archive) const;
    // It counts as missing then.
    void forgetMarks() const;

  private:
    bool hasMainFile() const;
    std::string folderFile(const char* ending) const;
    bool extract(engine::Archive& archive) const;
    bool setMark() const;
};
