/*
 * Reads the settings file into a Deployment. readDeployment parses the JSON and passes its parts
 * to small readers; what they or the JSON library throw comes out as one std::runtime_error that
 * begins with the path. Keys and masks must be present, ports fall back to their defaults, and
 * missing texts become empty.
 */
#include "Classes/net/deployment.h"

#include <json/json.h>

#include <fstream>
#include <stdexcept>
#include <utility>

namespace {

std::uint8_t byteFromHex(const std::string& text) {
    // A text of another length is not parsed and leaves used at 0; "7g" stops after one digit.
    // Both fail the check below, while "1f" gives 31.
    std::size_t used = 0;
    const int value = text.size() == 2 ? std::stoi(text, &used, 16) : 0;
    if (used != 2) throw std::runtime_error("a key byte needs two hex digits");
    return static_cast<std::uint8_t>(value);
}

WireKey readKey(const Json::Value& json) {
    WireKey wire;
    const std::string digits = json["key"].asString();
    if (digits.size() != 2 * wire.key.size()) throw std::runtime_error("the wire key needs 32 hex digits");
    for (std::size_t i = 0; i < wire.key.size(); ++i) wire.key[i] = byteFromHex(digits.substr(2 * i, 2));
    wire.shortMask = byteFromHex(json["short_mask"].asString());
    return wire;
}

Ports readPorts(const Json::Value& json) {
    Ports ports;
    const std::pair<const char*, std::uint16_t*> fields[] = {
        {"account", &ports.account}, {"chat_lookup", &ports.chatLookup},
        {"gate", &ports.gate},       {"chat", &ports.chat},
        {"file", &ports.file},       {"control", &ports.control},
        {"mail", &ports.mail}};
    for (const auto& [name, port] : fields) {
        // The field still holds its default here, so a port that the file leaves out keeps it. The
        // value is read wider than the field, since 70000 would otherwise be cut to 4464
        // unnoticed.
        const unsigned value = json.get(name, *port).asUInt();
        if (value > 65535) throw std::runtime_error(std::string("no such port: ") + name);
        *port = static_cast<std::uint16_t>(value);
    }
    return ports;
}

MailAccount readMail(const Json::Value& json) {
    return {json["host"].asString(),   json["account"].asString(),   json["password"].asString(),
            json["sender"].asString(), json["recipient"].asString(), json["certificate"].asString()};
}

}  // namespace

Deployment readDeployment(const std::string& path) try {
    std::ifstream file(path);
    if (!file) throw std::runtime_error("cannot be opened");
    Json::Value json;
    file >> json;
    return {json["host"].asString(),  json["channel"].asString(),
            readKey(json["wire"]),    byteFromHex(json["table_mask"].asString()),
            readPorts(json["ports"]), readMail(json["mail"])};
} catch (const std::exception& error) {
    throw std::runtime_error(path + ": " + error.what());
}
