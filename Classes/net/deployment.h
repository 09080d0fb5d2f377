// What the game and its servers must agree on: hosts, ports, keys. Read from one settings file.
#pragma once

#include <cstdint>
#include <string>

#include "Classes/net/cipher.h"

struct Ports {
    std::uint16_t account = 10038;
    std::uint16_t chatLookup = 10039;
    std::uint16_t gate = 9909;
    std::uint16_t chat = 9910;
    std::uint16_t file = 8080;
    std::uint16_t control = 9911;
    std::uint16_t mail = 25;
};

struct MailAccount {
    std::string host, account, password, sender, recipient;
    std::string certificate;  // a file with the authorities to trust; none: those that the device trusts
};

struct Deployment {
    std::string host;     // of the account platform's pages, as the server-address list; may hold ":port"
    std::string channel;  // which entries of that list count
    WireKey wire;
    std::uint8_t tableMask = 0;
    Ports ports;
    MailAccount mail;
};

// Throws std::runtime_error with the reason when the file is missing or wrong.
Deployment readDeployment(const std::string& path);
