// Bitmap fonts: a picture of letters and the lines that tell where each one is.
#pragma once

#include <string>
#include <vector>

#include "content/pack/archive.h"
#include "content/paint/painter.h"

namespace paint {

// PATH (ending in .fnt) and its picture. Words: a material; the quoted text adds letters to the common ones.
std::vector<File> makeFont(const std::string& path, int size, const Words& words, const Art& art);

}  // namespace paint
