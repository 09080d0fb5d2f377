// Writes zip archives whose bytes depend on nothing but their entries.
#pragma once

#include <string>
#include <vector>

struct File {
    std::string path;
    std::string bytes;
};

void writeArchive(const std::string& path, const std::vector<File>& entries);
