// The file server: hands out the files of one folder, as the game downloads them.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "server/net/loop.h"

namespace stand_in {

// Answers that are made rather than read, by path. These can be posted to, too.
using MadeFiles = std::map<std::string, std::function<std::string()>>;

MakeTalk serveFiles(std::filesystem::path folder, MadeFiles made);

}  // namespace stand_in
