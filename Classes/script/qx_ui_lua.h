#pragma once
// The scripts of screens. They come with the content in a few groups, and all run in the shared state: what
// one screen defines, the next one finds.

#include <array>
#include <string>

#include "Classes/util/singleton.h"

class QXUILua : public Singleton<QXUILua> {
  public:
    // What has to be there before runEntry(): the screens, two groups that they take modules from, pictures.
    static constexpr std::array<unsigned, 4> groups = {10000, 10001, 10002, 10003};

    QXUILua();
    void addSearchPath(const std::string& directory);
    bool runLuaString(const std::string& text);
    // From now on the scripts hear what the servers answer. They also find what lies beside the file and in
    // the folder above. False when it is missing or fails.
    bool runLua(const std::string& file);
    // Builds the screen or panel that the run-active id names.
    bool runEntry();
};
