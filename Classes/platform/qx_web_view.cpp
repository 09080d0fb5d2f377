#include "Classes/platform/qx_web_view.h"

#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/game_global.h"
#include "Classes/platform/host.h"
#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/scheduler.h"

namespace {

constexpr engine::java::HostClass webHost{"com/quorvel/lumbras/QXWebViewImp", "sharedWebView"};
constexpr char shown[] = "web page";  // the timer that runs as long as there is one

void close() {
    engine::scheduler().unschedule(GameGlobal::instance(), shown);
    askHost(webHost, "removeWebView", "()V");
}

// Scripts forget to close theirs, and it would cover all that follows. Its scene may be on its way only: what
// is posted runs once it is there.
void closeWithScene() {
    engine::scheduler().unschedule(GameGlobal::instance(), shown);
    engine::scheduler().post([] {
        engine::scheduler().schedule(GameGlobal::instance(), shown, 0,
                                     [below = engine::director().runningScene()](float) {
                                         if (engine::director().runningScene() != below) close();
                                     });
    });
}

}  // namespace

QXWebView* QXWebView::create() {
    auto* view = new QXWebView;
    view->autorelease();
    return view;
}

void QXWebView::showWebView(const std::string& url, float x, float y, float width, float height) {
    askHost(webHost, "displayWebView", "(IIII)V",
            {static_cast<int>(x), static_cast<int>(y), static_cast<int>(width), static_cast<int>(height)});
    closeWithScene();
    updateURL(url);
}

void QXWebView::showPage(const std::string& file, const engine::Rect& place) {
    const bool isElsewhere = file.find("://") != std::string::npos;
    const std::string address = isElsewhere ? file : QXResMgr::addressOf(file);
    if (address.empty()) return;
    const engine::View& view = engine::director().view();
    const engine::Vec2 corner = view.toPixel({place.left(), place.top()});
    const std::string newest = isElsewhere ? "" : "?vornver=" + std::to_string(engine::clock().seconds());
    showWebView(address + newest, corner.x, corner.y, place.size.width * view.scale(),
                place.size.height * view.scale());
}

void QXWebView::updateURL(const std::string& url) {
    askHost(webHost, "updateURL", "(Ljava/lang/String;)V", {url});
}

void QXWebView::removeWebView() { close(); }

engine::Size QXWebView::getFullScreenSize() { return engine::director().view().viewport().size; }
