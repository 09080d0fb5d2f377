// Packs small pictures into one, with the property list that tells the game where each frame lies.
#pragma once

#include <string>
#include <vector>

#include "content/pack/archive.h"
#include "content/paint/painter.h"

namespace paint {

// NAME.png and NAME.plist.
std::vector<File> makeSheet(const std::string& name, const std::vector<Request>& requests, const Art& art);

}  // namespace paint
