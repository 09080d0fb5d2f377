#pragma once
// Makes small archives for tests, honest and dishonest ones.

#include <zip.h>

#include <string>

class ZipWriter {
  public:
    explicit ZipWriter(const std::string& path) : zip_(zipOpen64(path.c_str(), APPEND_STATUS_CREATE)) {}
    ~ZipWriter() { zipClose(zip_, nullptr); }
    ZipWriter(const ZipWriter&) = delete;
    ZipWriter& operator=(const ZipWriter&) = delete;

    // `mode` as the file system has it, such as S_IFLNK.
    void add(const std::string& name, const std::string& content, unsigned mode = 0100644) {
        zip_fileinfo info{};
        info.external_fa = static_cast<uLong>(mode) << 16;
        zipOpenNewFileInZip(zip_, name.c_str(), &info, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                            Z_DEFAULT_COMPRESSION);
        zipWriteInFileInZip(zip_, content.data(), static_cast<unsigned>(content.size()));
        zipCloseFileInZip(zip_);
    }

  private:
    zipFile zip_;
};
