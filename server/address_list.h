// The list of server addresses that the game downloads first.
#pragma once

#include <string>

#include "Classes/net/deployment.h"

namespace stand_in {

// A zip archive with the one entry "server_config".
std::string packAddressList(const std::string& channel, const Ports& ports);

}  // namespace stand_in
