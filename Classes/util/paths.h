#pragma once
// Taking paths apart, and asking for files and directories.

#include <string>

// The directory with its last "/"; the second form also gives the file's name without its extension.
std::string getPathFromFile(const std::string& path);
std::string getPathFromFile(const std::string& path, std::string& name);
// The directory without its last "/", and the whole name. Without a directory both are the path.
std::string getPathFromFileEx(const std::string& path, std::string& name);

bool isFileExists(const std::string& path);
bool isDirExists(const std::string& path);
// For the player alone. True when it was there already.
bool createDir(const std::string& path);
