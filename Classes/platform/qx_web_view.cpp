#include "Classes/platform/qx_web_view.h"

#include "Classes/platform/host.h"
#include "engine/app/director.h"

namespace {

constexpr engine::java::HostClass host{"com/quorvel/lumbras/QXWebViewImp", "sharedWebView"};

}  // namespace

QXWebView* QXWebView::create() {
    auto* view = new QXWebView;
    view->autorelease();
    return view;
}

void QXWebView::showWebView(const std::string& url, float x, float y, float width, float height) {
    askHost(host, "displayWebView", "(IIII)V",
            {static_cast<int>(x), static_cast<int>(y), static_cast<int>(width), static_cast<int>(height)});
    updateURL(url);
}

void QXWebView::updateURL(const std::string& url) {
    askHost(host, "updateURL", "(Ljava/lang/String;)V", {url});
}

void QXWebView::removeWebView() { askHost(host, "removeWebView", "()V"); }

engine::Size QXWebView::getFullScreenSize() { return engine::director().view().viewport().size; }
