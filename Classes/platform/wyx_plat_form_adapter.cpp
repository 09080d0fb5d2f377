#include "Classes/platform/wyx_plat_form_adapter.h"

#include <algorithm>

#include "Classes/model/game_global.h"
#include "Classes/platform/host.h"
#include "Classes/platform/partner_helper.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"

namespace {

constexpr engine::java::HostClass screen{"com/quorvel/lumbrasky/QXMultipleResolutionImp",
                                         "sharedMultipleResolutionImp"};

constexpr char takesText[] = "(Ljava/lang/String;)V";
constexpr char sidesChanged[] = "NOTIFY_SIDES_CHANGED";

struct SideViews {
    int left, right, top, width, height;  // where each begins, in pixels
};

// Drawn for a screen 768 high; each lies one pixel over the game, so that no gap is seen. The town is cut
// above and below on lower screens, and they with it.
SideViews placeSides() {
    constexpr float pictureWidth = 169, pictureHeight = 768;
    const engine::View& view = engine::director().view();
    const int screenHeight = askHostInt(screen, "getScreenHeight", "()I", 768);
    const int height = std::max(screenHeight, static_cast<int>(view.scale() * pictureHeight));
    const float width = static_cast<float>(height) / pictureHeight * pictureWidth;
    const engine::Rect game = view.viewport();
    return {static_cast<int>(game.left() - width + 1), static_cast<int>(game.right() - 1),
            (screenHeight - height) / 2, static_cast<int>(width), height};
}

}  // namespace

Wyx::WyxPlatFormAdapter* Wyx::WyxPlatFormAdapter::initSingleton() {
    static WyxPlatFormAdapter& adapter = *new WyxPlatFormAdapter;
    return &adapter;
}

void Wyx::WyxPlatFormAdapter::show(const ImagePair& pair) {
    askHost(screen, "removeImageViews", "()V");
    askHost(screen, "addImageViews", "()V");
    const SideViews place = placeSides();
    const char* setImage = pair.fromFullPath ? "setImageFromFullPath" : "setImageFromAssets";
    for (const bool left : {true, false})
        askHost(screen, "setPosAndSize", "(IIIIZ)V",
                {left ? place.left : place.right, place.top, place.width, place.height, left});
    for (const bool left : {true, false})
        askHost(screen, setImage, "(Ljava/lang/String;Z)V", {left ? pair.left : pair.right, left});
}

void Wyx::WyxPlatFormAdapter::push(const ImagePair& pair) {
    show(pair);
    shown_.push_back(pair);
    engine::notices().post(sidesChanged);
}

void Wyx::WyxPlatFormAdapter::popAdapterViewStack() {
    askHost(screen, "removeImageViews", "()V");
    if (!shown_.empty()) shown_.pop_back();
    if (!shown_.empty()) show(shown_.back());
    engine::notices().post(sidesChanged);
}

void Wyx::WyxPlatFormAdapter::setMengColor(float red, float green, float blue, float alpha) {
    const engine::Node* battle = GameGlobal::instance()->gScene;
    if (battle && battle->running()) return;
    askHost(screen, "setMaskViewColor", "(FFFF)V", {red, green, blue, alpha});
}

void Wyx::WyxPlatFormAdapter::appOpenUrl(const std::string& url) {
    askHost(screen, "openUrl", takesText, {url});
}

void Wyx::WyxPlatFormAdapter::popYesNoDialog(const std::string& text, int event, int kind) {
    askHost(screen, "showYesNoDialog", "(Ljava/lang/String;II)V", {text, event, kind});
}

namespace {
PartnerHelper& partner() { return *PartnerHelper::sharedInstance(); }
}  // namespace

bool Wyx::WyxPlatFormAdapter::initPartner() { return partner().init(); }
void Wyx::WyxPlatFormAdapter::showPartnerLoginView() { partner().showLoginView(); }
bool Wyx::WyxPlatFormAdapter::isPartnerTokenAvailable() const { return partner().getTokenAvailable(); }
void Wyx::WyxPlatFormAdapter::setPartnerTokenAvailable(bool available) {
    partner().setTokenAvailable(available);
}
void Wyx::WyxPlatFormAdapter::showPartnerCenter() { partner().showUserCenter(); }
void Wyx::WyxPlatFormAdapter::showPartnerBBS() { partner().showBBS(); }
void Wyx::WyxPlatFormAdapter::showToolBar(bool shown) { partner().showToolBar(shown); }
int Wyx::WyxPlatFormAdapter::getPartnerPlatformID() const { return partner().getPlatformId(); }
std::string Wyx::WyxPlatFormAdapter::getAppId() const { return partner().getAppId(); }
std::string Wyx::WyxPlatFormAdapter::getUni() const { return partner().getUni(); }
std::string Wyx::WyxPlatFormAdapter::getChanelName() const { return partner().getChanelName(); }
