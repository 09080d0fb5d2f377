// The words that names and messages may not hold, as the game keeps them.
#pragma once

#include <string>

// One word a line, in lower case; gives the bytes of a database.
std::string makeWordList(const std::string& lines);
