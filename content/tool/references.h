// Finds pictures, sounds and fonts that a text names but nothing makes.
#pragma once

#include <string>
#include <vector>

#include "content/tool/source.h"
#include "content/tool/tables.h"

// Throws with file and line of the first missing one.
void checkReferences(const std::string& content, const std::vector<Source>& sources,
                     const std::vector<Table>& tables);
