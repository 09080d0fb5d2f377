/*
 * Gives each test a game that starts from nothing, with a writable directory that is emptied
 * afterwards. Tests first store files and tables there, then feed messages to the models or let
 * frames pass. The game's state is global, so the destructor shuts it down before it removes the
 * files.
 */
#include "tests/support/device.h"

#include <json/reader.h>

#include <sstream>

#include "Classes/app/services.h"
#include "Classes/config/shared_settings.h"
#include "Classes/model/game_global.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/director.h"
#include "engine/app/message_box.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"

namespace {

// One for the whole program: the settings store stays where it was first opened.
const engine::TemporaryDirectory& writableDirectory() {
    static const engine::TemporaryDirectory directory;
    return directory;
}

}  // namespace

Device::Device() {
    engine::files().setWritableDirectory(writableDirectory().path());
    engine::files().setSearchDirectories({"content/files", "content"});
    engine::clearRecentMessageBoxes();
}

// Members of derived classes are gone by now, so Field has let go of its battle before the game
// shuts down. The directory itself stays for the next test.
Device::~Device() {
    forgetEverything();
    for (const auto& entry : std::filesystem::directory_iterator(writableDirectory().path()))
        std::filesystem::remove_all(entry);
}

void Device::storeFile(const std::string& name, const std::string& content) {
    engine::files().write(engine::files().writableDirectory() + name, content);
}

void Device::storeTable(const std::string& name, const Json::Value& rows) {
    std::string text = rows.toStyledString();
    // The same step with the same mask gives the plain text back.
    for (char& byte : text) byte = static_cast<char>(byte ^ sharedSettings().tableMask);
    engine::files().makeDirectories(engine::files().writableDirectory() + "res/oo/config");
    storeFile("res/oo/config/" + name, text);
}

Json::Value Device::readRows(const std::string& json) {
    Json::Value rows;
    std::istringstream(json) >> rows;
    return rows;
}

GoodsProperties Device::properties(const std::vector<std::pair<int, int>>& pairs) {
    GoodsProperties list;
    for (const auto& [id, value] : pairs) {
        SinglePropInfo* property = list.Add();
        property->set_npropid(id);
        property->set_npropvalue(value);
    }
    return list;
}

void Device::receive(MessageId id, const google::protobuf::MessageLite& body) {
    const ReplyHandler* handler = findReplyHandler(id);
    // Ends only this method when there is no handler; the test is marked as failed but goes on.
    ASSERT_TRUE(handler);
    handler->apply({id, 0, writeBody(body)});
}

void Device::forgetEverything() {
    engine::director().shutDown();
    GameGlobal::release();
    QXGameExit();
}

void Device::runFrames(int frames) {
    while (frames-- > 0) {
        engine::director().advance(1.0f / 30);
        // Done after each step, so that objects made for one frame do not pile up over the others.
        engine::releaseFrameObjects();
    }
}
