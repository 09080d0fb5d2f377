/*
 * Starts scripts and tells the engine where to look for their modules. runEntry() adds the folders
 * of two resource groups and hands the main script of a third to runLua(), which adds the folders
 * around that file and runs it.
 */
#include "Classes/script/qx_ui_lua.h"

#include "Classes/config/qx_res_mgr.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/paths.h"
#include "engine/base/log.h"
#include "engine/io/files.h"
#include "engine/script/script_engine.h"

namespace {

constexpr char startupFile[] = "__LUA_STARTUP_FILE__";

std::string folderAbove(const std::string& path) {
    // Takes both kinds of slash: "a/b/c.lua" gives "a/b", and a bare file name gives an empty
    // string.
    const size_t slash = path.find_last_of("/\\");
    return slash == std::string::npos ? std::string() : path.substr(0, slash);
}

std::string folderOfGroup(unsigned id) { return getPathFromFile(QXResMgr::instance()->getZipGroupPath(id)); }

}  // namespace

QXUILua::QXUILua() { addSearchPath(engine::files().writableDirectory() + "res/oo/scr"); }

void QXUILua::addSearchPath(const std::string& directory) {
    engine::log("QXUILua::addSearchPath:" + directory);
    engine::scripts().addSearchDirectory(directory);
}

bool QXUILua::runLuaString(const std::string& text) { return engine::scripts().runText(text); }

bool QXUILua::runLua(const std::string& file) {
    QXLuaCallCpp::setLuaUIIng(true);
    engine::log("runLua:" + file);
    const std::string path = engine::files().fullPath(file);
    const std::string folder = folderAbove(path);
    for (const std::string& directory : {folder, folderAbove(folder)})
        if (!directory.empty()) addSearchPath(directory);
    // Set before the file runs, so that the script can already read its own path.
    engine::scripts().set(startupFile, path);
    return engine::scripts().runFile(path);
}

bool QXUILua::runEntry() {
    constexpr unsigned screens = groups[0];
    // Search paths take no slash at the end, so the last character is cut off. These folders must
    // be known before main.lua runs and asks for modules.
    for (const unsigned modules : {groups[1], groups[2]})
        if (const std::string folder = folderOfGroup(modules); !folder.empty())
            addSearchPath(folder.substr(0, folder.size() - 1));
    return runLua(folderOfGroup(screens) + "activity/main.lua");
}
