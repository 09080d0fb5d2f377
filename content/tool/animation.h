// Paints the pictures of an animation and writes it beside them.
#pragma once

#include <string>
#include <vector>

#include "content/pack/archive.h"
#include "content/paint/art.h"

// `source` is described beside content/anim; its drawings are rows without path and size: KIND WORDS.
// Gives the animation at `path` and, when anything was painted, one picture with all its parts.
std::vector<File> makeAnimation(const std::string& path, const std::string& source, const paint::Art& art);

// A source drawn for a height of 100, made for another one; `words` take the place of "@" in its drawings.
std::string fitMotion(const std::string& source, double height, const std::string& words);
