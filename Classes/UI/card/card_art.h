#pragma once

#include <string>
#include <vector>

#include "engine/render/sprite.h"

// The picture of a general, from a file of his group. Null when it cannot be loaded.
engine::Sprite* artSprite(const std::string& path);

// The resource groups that the player's own cards are drawn with. The pictures of their names, which have no
// group, are asked for on the way.
std::vector<unsigned> cardPictures();
