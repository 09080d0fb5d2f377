/*
 * Packs the given files, in their given order, into a new deflated zip at path. The first failing
 * step sets good to false, which skips the remaining writes and ends in an exception once the
 * archive is closed.
 */
#include "content/pack/archive.h"

#include <minizip/zip.h>

#include <stdexcept>

void writeArchive(const std::string& path, const std::vector<File>& entries) {
    zipFile archive = zipOpen64(path.c_str(), APPEND_STATUS_CREATE);
    if (archive == nullptr) throw std::runtime_error(path + ": can't be written");
    bool good = true;
    for (const File& entry : entries) {
        zip_fileinfo info{};
        info.tmz_date = {0, 0, 0, 1, 0, 2000};  // the same for all: equal content, equal archive
        good = good && zipOpenNewFileInZip64(archive, entry.path.c_str(), &info, nullptr, 0, nullptr, 0,
                                             nullptr, Z_DEFLATED, Z_DEFAULT_COMPRESSION, 0) == ZIP_OK;
        good = good && zipWriteInFileInZip(archive, entry.bytes.data(),
                                           static_cast<unsigned>(entry.bytes.size())) == ZIP_OK;
        good = good && zipCloseFileInZip(archive) == ZIP_OK;
    }
    // zipClose() stands on the left of && so that it runs after a failure too.
    good = zipClose(archive, nullptr) == ZIP_OK && good;
    if (!good) throw std::runtime_error(path + ": writing the archive failed");
}
