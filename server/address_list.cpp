/*
 * Describes the one server of a channel as JSON and returns it as the bytes of a zip archive. The
 * archive is written to a temporary file, read back whole and removed.
 */
#include "server/address_list.h"

#include <json/json.h>
#include <minizip/zip.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iterator>

namespace stand_in {

namespace {

constexpr const char* kHost = "127.0.0.1";
constexpr const char* kClientVersion = "2.2.0";

std::string describe(const std::string& channel, const Ports& ports) {
    const std::string files = std::string(kHost) + ':' + std::to_string(ports.file);
    Json::Value entry;
    entry["name"] = channel;
    entry["version"] = kClientVersion;
    entry["account_address"] = kHost;
    entry["pay_address"] = files;
    entry["res_address"] = files;
    entry["update_address"] = entry["update_address_hd"] = "http://" + files + "/update.html";
    entry["chat_list_address"] = kHost;
    // The result is an array even for one entry.
    Json::Value list(Json::arrayValue);
    list.append(entry);
    return list.toStyledString();
}

}  // namespace

std::string packAddressList(const std::string& channel, const Ports& ports) {
    const std::string text = describe(channel, ports);
    // The process id keeps two running servers apart. Calls within one process share the name, so
    // they must follow one another.
    const auto path =
        std::filesystem::temp_directory_path() / ("server_config." + std::to_string(::getpid()));
    const zipFile zip = zipOpen(path.c_str(), APPEND_STATUS_CREATE);
    zipOpenNewFileInZip(zip, "server_config", nullptr, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                        Z_DEFAULT_COMPRESSION);
    zipWriteInFileInZip(zip, text.data(), static_cast<unsigned>(text.size()));
    // Closing the archive writes its directory of entries, so both closes have to come before the
    // file is read.
    zipCloseFileInZip(zip);
    zipClose(zip, nullptr);
    std::ifstream file(path, std::ios::binary);
    const std::string archive{std::istreambuf_iterator<char>(file), {}};
    std::filesystem::remove(path);
    return archive;
}

}  // namespace stand_in
