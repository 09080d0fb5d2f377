/*
 * Works through a list of downloads kept in the game's global state. fetchNext picks what may
 * start, and begin sends an HTTP request or, for shipped archives, goes straight to unpacking.
 * Content is checked and written on the worker; the result comes back through stored, or
 * storeVersionList for the list of versions, and ends in succeeded or failed. Both lead back to
 * fetchNext, the second by way of a timer. The list may be gone or new when an answer comes, so
 * the callbacks ask isQueued before they touch it.
 */
#include "Classes/config/res_resp.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/stored_group.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "Classes/util/paths.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"
#include "engine/base/scheduler.h"
#include "engine/base/worker.h"
#include "engine/io/archive.h"
#include "engine/io/files.h"

namespace {

// The next ones travel while the first is unpacked; more would only fill the memory.
constexpr int mostAtOnce = 4;
constexpr char retryTimer[] = "retry";
constexpr int patience = 5;  // failures in a row until the player is told

auto& queue() { return GameGlobal::instance()->g_loadRequests; }

// False for answers that arrive when the game has begun anew.
bool isQueued(const ResResp::Queued& download) {
    // Compares pointers, not addresses to load: a second request for the same url is another
    // entry. exists() is asked first, so that queue() is not used without a game.
    return GameGlobal::exists() && std::find(queue().begin(), queue().end(), download) != queue().end();
}

void leaveQueue(const ResResp::Queued& download) {
    queue().erase(std::remove(queue().begin(), queue().end(), download), queue().end());
}

std::string nameOf(const DOWNLOAD_TAG& download) {
    std::string name;
    getPathFromFile(download.url, name);
    return name;
}

unsigned now() { return static_cast<unsigned>(engine::clock().seconds()); }

// That of the stages takes a third of it with all 99 chapters.
constexpr size_t longestTable = 32 << 20;

// The archive of a table has one entry, called like the table.
std::string unpackTable(engine::Bytes content, const std::string& name) {
    // The limit bounds what one entry may unpack to. An entry that cannot be read becomes an empty
    // text.
    const auto text = engine::Archive(std::move(content), name).read(name, longestTable);
    return text ? std::string(text->begin(), text->end()) : std::string();
}

bool storeTable(engine::Bytes content, const std::string& name) {
    // Parsed just to see that it is sound; the text is written as it came. As the check goes
    // first, a damaged answer does not replace the table on the device.
    const std::string text = unpackTable(std::move(content), name);
    return !parseJson(text, name).isNull() && JsonConfig::writeJsonConfig(text, name);
}

}  // namespace

ResResp::ResResp() {
    engine::notices().observe<std::string>(this, engine::fileUnreadable,
                                           [this](const std::string& path) { fileIsBroken(path); });
}

// A loss of power may have cut it: whoever asks next has its group fetched again. Once, as the servers' own
// may be no better.
void ResResp::fileIsBroken(const std::string& path) {
    // Files outside res/oo/ do not belong to a downloaded group. The insertion stands last in the
    // condition, so a path that is turned away by the other tests is not remembered as broken.
    const std::string home = engine::files().writableDirectory(), stored = home + "res/oo/";
    // What is missing never came with its group.
    if (path.compare(0, stored.size(), stored) != 0 || !engine::files().exists(path) ||
        !brokenFiles_.insert(path).second)
        return;
    const std::string file = path.substr(stored.size());
    const auto forget = [&](const std::string& group) {
        StoredGroup{stored + group, home + "res/ver/" + group}.forgetMarks();
    };
    forget(file);
    // The path does not tell which archive brought the file, so the file itself and the folders
    // above it are tried: "a/b/c.png" forgets the marks of "a/b/c.png", "a/b.zip" and "a.zip".
    for (size_t end = file.rfind('/'); end != std::string::npos && end > 0; end = file.rfind('/', end - 1))
        forget(file.substr(0, end) + ".zip");
}

void ResResp::add(const Queued& download) {
    queue().push_back(download);
    engine::log("<<<<download " + download->url + ">>>>");
    QXSigSlot::instance()->fireSlot2Int(SIGNAL_EVENT_DOWNLOAD_QUEUED, QXLuaCallCpp::getLoadRequestSize());
    fetchNext();
}

void ResResp::fetchNext() {
    // While the pause after a failure lasts nothing new starts, not even what has just been added;
    // the timer calls this method again.
    if (engine::scheduler().isScheduled(this, retryTimer)) return;
    // After a failure one download at a time tests the connection. What was already under way goes
    // on.
    const int atOnce = GameGlobal::instance()->getRetryDownloadCounts() ? 1 : mostAtOnce;
    auto underWay =
        std::count_if(queue().begin(), queue().end(), [](const Queued& d) { return d->underWay; });
    // A copy, because begin may call failed, which takes entries out of the queue and appends
    // them, and that would break a loop over the queue itself.
    const auto downloads = queue();
    for (const Queued& download : downloads) {
        if (underWay >= atOnce) return;
        if (download->underWay) continue;
        // Counted before begin, so a download that fails there at once still uses up its place in
        // this round.
        ++underWay;
        begin(download);
    }
}

void ResResp::begin(const Queued& download) {
    if (!download->fits()) return failed(download);
    download->underWay = true;
    if (download->kind == Download::shipped) {
        // The group and the full path are worked out here and captured by value, so the job on the
        // worker does not need the manager.
        const StoredGroup group = QXResMgr::instance()->storedGroup(*download);
        return store(download, [group, path = engine::files().fullPath(download->url)] {
            return group.unpack(engine::Archive(path));
        });
    }
    // failed() puts the current seconds in place of the version, so a retry asks with another
    // query than the first attempt.
    engine::HttpRequest* request =
        engine::HttpRequest::create(download->url + "?vornver=" + std::to_string(download->version));
    request->target = this;
    request->onAnswer = [this, download](engine::HttpResponse& response) {
        if (isQueued(download)) onHttpRequestCompleted(download, response);
    };
    engine::http().send(request);
}

void ResResp::onHttpRequestCompleted(const Queued& download, engine::HttpResponse& response) {
    if (!response.succeeded) return failed(download);
    download->size = response.body.size();
    if (download->kind == Download::versionList) return storeVersionList(download, std::move(response.body));
    if (download->kind == Download::table) {
        // The content is moved out when the job runs, hence mutable; the job is good for one run.
        return store(download, [name = nameOf(*download), content = std::move(response.body)]() mutable {
            return storeTable(std::move(content), name);
        });
    }
    const StoredGroup group = QXResMgr::instance()->storedGroup(*download);
    if (group.file.empty()) return stored(download, true);  // the tables do not know it any more
    store(download,
          [group, content = std::move(response.body)]() mutable { return group.keep(std::move(content)); });
}

void ResResp::storeVersionList(const Queued& download, engine::Bytes content) {
    const std::string name = nameOf(*download);
    auto read = [name, content = std::move(content)]() mutable {
        // The list and the versions on the device are both read on the worker; the comparison
        // waits for the callback. The list itself is not written here.
        return std::pair(parseJson(unpackTable(std::move(content), name), name), JsonConfig::storedTables());
    };
    engine::worker().run(std::move(read), [self = engine::Ref<ResResp>(this), download](const auto& tables) {
        const auto& [list, stored] = tables;
        if (!isQueued(download)) return;
        if (!list.isArray()) return self->failed(download);
        leaveQueue(download);  // what the list leads to is queued before anyone hears that this has ended
        QXResMgr::instance()->checkVersion(list, stored);
        self->succeeded(download);
    });
}

void ResResp::store(const Queued& download, std::function<bool()> store) {
    engine::worker().run(std::move(store), [self = engine::Ref<ResResp>(this), download](bool stored) {
        if (isQueued(download)) self->stored(download, stored);
    });
}

void ResResp::stored(const Queued& download, bool whole) {
    const bool shipped = download->kind == Download::shipped;
    // A damaged download is asked for again, but a shipped archive would be just as damaged the
    // next time. It leaves the queue, the manager is told, and the rest goes on as after a
    // success.
    if (!whole && !shipped) return failed(download);
    // underWay stays true after a success, so an entry left in the queue would hold one of the
    // places for good.
    leaveQueue(download);
    if (!whole) QXResMgr::instance()->shippedIsBroken(download->id);
    if (download->kind == Download::table) JsonConfig::instance()->tableChanged(nameOf(*download));
    succeeded(download);
}

void ResResp::succeeded(const Queued& download) {
    // One success ends the caution: the count of failures and the pause start anew, and fetchNext
    // may fill all places again.
    GameGlobal::instance()->setRetryDownloadCounts(0);
    pause_.reset();
    const int pending = QXLuaCallCpp::getLoadRequestSize();
    GameGlobal::instance()->setLoadOK(pending == 0);
    fetchNext();
    QXSigSlot::instance()->fireSlot2Int(SIGNAL_EVENT_DOWNLOAD_DONE, pending);
    engine::notices().post("NOTIFY_DOWNLOAD_OK", download->id);
}

void ResResp::failed(const Queued& download) {
    engine::log("download " + download->url + " fail");
    raiseAnalytics(AnalyticsRecord::downloadFailed, {download->url});
    if (download->kind == Download::table) JsonConfig::forgetVersions();
    leaveQueue(download);
    queue().push_back(download);  // the others first
    download->underWay = false;
    download->version = now();
    engine::scheduler().scheduleOnce(this, retryTimer, pause_.next(), [this](float) { fetchNext(); });

    GameGlobal* global = GameGlobal::instance();
    // The stored count runs 1, 2, 3, 4; the fifth failure in a row shows the tip and stores 0, so
    // the next tip takes five more. With 0 stored, fetchNext also goes back to several at once.
    const int failures = global->getRetryDownloadCounts() + 1;
    global->setRetryDownloadCounts(failures < patience ? failures : 0);
    if (failures == patience)
        popTip(download->fits() ? nameOf(*download) + " download Fail" : gameText("TIP_DEVICE_FULL"));
    engine::notices().post("NOTIFY_DOWNLOAD_FAIL", download->url);
}
