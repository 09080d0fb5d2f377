/*
 * Builds a screen of shortcuts to places where a player gains strength, and two layers that show
 * web pages under tabs. The shortcuts come from a fixed table, each opening its screen with one
 * argument. The web layers share a path: init() makes the tabs, entering opens page 0, and each
 * choice goes through setSelect to the layer's own showPage. The tabs must therefore exist before
 * the layer is entered.
 */
#include "Classes/UI/everyday/everyday_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/config/json_config.h"
#include "engine/app/director.h"

namespace {

constexpr int getCards = 1;

struct Advice {
    const char* picture;
    engine::Vec2 at;
    Screen screen;
    int argument = 0;
};
constexpr Advice advices[] = {
    {"ui/help/everyday_btn1.png", {195, 548}, screens::generalsHouse},
    {"ui/help/everyday_btn2.png", {195, 215}, screens::skills},
    {"ui/help/everyday_btn3.png", {512, 358}, screens::activity, getCards},
    {"ui/help/everyday_btn4.png", {829, 548}, screens::blacksmith},
    {"ui/help/everyday_btn5.png", {829, 215}, screens::arena},
};

constexpr const char* helpPages[] = {"broadcast/help1.html", "broadcast/help2.html", "broadcast/help3.html",
                                     "broadcast/help4.html"};
constexpr engine::Rect pagePlace{{240, 40}, {750, 610}};
constexpr engine::Rect widePagePlace{{12, 12}, {1000, 660}};

// The table is fetched anew with each call, by init() for the names and by showPage for the
// address.
const Json::Value& walkThrough() { return JsonConfig::instance()->readJsonConfig("web_help", true); }

}  // namespace

bool QXEveryDayLayer::init() {
    addScenery(this, "ui/CityInfo/zhujiemian_bg.png", "QXEveryDayLayer");
    addTitle(this, gameText("ADVICE_TITLE"));
    addCloseButton(this);
    for (const Advice& advice : advices)
        addButton(this, {advice.picture, advice.at},
                  [&advice] { openOrTell(advice.screen, {advice.argument}); });
    return true;
}

void WebPagesLayer::onEntered() {
    QXBlockTouchLayer::onEntered();
    // The first page is opened only now, not in init(), so the web view is not laid over the game
    // before the layer has entered.
    setSelect(0);
}

void WebPagesLayer::onLeave() {
    // The device draws the view, not the scene, so it would stay on the screen if it were not
    // taken away here.
    web_->removeWebView();
    QXBlockTouchLayer::onLeave();
}

void WebPagesLayer::setSelect(int page) {
    tabs_->setOpen(page);
    showPage(*web_, page);
}

bool QXHelpLayer::init() {
    constexpr engine::Vec2 firstTab{120, 620};
    QXBlockTouchLayer::init();
    addPage(this, gameText("HELP_TITLE"));
    // 16 more each way leaves a rim of 8 around the page.
    addPanel(this, pagePlace.centre(), {pagePlace.size.width + 16, pagePlace.size.height + 16});
    // The order must match helpPages, as a tab's index picks the page.
    tabs_ = Tabs::create({gameText("HELP_BATTLES"), gameText("HELP_GENERALS"), gameText("HELP_EQUIPMENT"),
                          gameText("HELP_GUILDS")},
                         Tabs::down, [this](int page) { setSelect(page); });
    tabs_->setPosition(firstTab);
    addChild(tabs_);
    return true;
}

void QXHelpLayer::showPage(QXWebView& web, int page) { web.showPage(helpPages[page], pagePlace); }

bool QXWalkThroughLayer::init() {
    // Checked before anything is built. A failed init() makes create() give null.
    if (walkThrough().empty()) return false;
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "QXWalkThroughLayer");
    addCloseButton(this, [this] { removeFromParent(); });
    std::vector<std::string> names;
    // Every row gets a tab, even one without a name, so that a tab's index is also its row in the
    // table.
    for (const Json::Value& page : walkThrough()) names.push_back(cellText(page, "name"));
    tabs_ = addTabs(this, names, [this](int page) { setSelect(page); });
    return true;
}

void QXWalkThroughLayer::showPage(QXWebView& web, int page) {
    web.showPage(cellText(tableRow(walkThrough(), page), "url"), widePagePlace);
}
