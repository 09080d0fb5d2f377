#pragma once
// XML property lists: sprite sheets, particle descriptions and text tables.

#include <string>

#include "engine/base/value.h"

namespace engine {

// The root value; an empty one, with a log line that names the file, when it is missing or broken.
Value readPlist(const std::string& path);
// `name` is for the log.
Value parsePlist(const std::string& xml, const std::string& name);

}  // namespace engine
