/*
 * Covers a screen while its resources download, turns the number of pending requests into a bar,
 * and hands control back through a delegate. init() calls waitFor(), which notes the pending
 * requests in total_ and starts update(). Each frame, update() first moves the bar and then checks
 * whether the wait is over, either because the load flag in GameGlobal is set or because progress
 * has stalled; failing that, it tells the scripts. Screens come in through whenLoaded(), which
 * requests their groups and builds at once or from the overlay's delegate.
 */
#include "Classes/UI/components/loading_ui.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/net/qx_net.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/text.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/settings.h"
#include "engine/render/nine_slice.h"
#include "engine/render/progress_bar.h"
#include "engine/script/script_engine.h"
#include "engine/text/label.h"

namespace {

constexpr int overlayPriority = -142;
constexpr int backgrounds = 6;
constexpr float shadeHeight = 160;
constexpr float tipSize = 24, tipHeight = 0.06f, tipWidth = 0.8f;   // the latter two in parts of the window
constexpr engine::Vec2 frameCorner{256, 618}, barCorner{429, 652};  // from the top left
constexpr float percentageSize = 20;
constexpr engine::ColourA mist{125, 125, 125, 125};

constexpr char tipIndexKey[] = "K_TIPS_INDEX";
constexpr int tipsInOrder = 7, shippedTips = 8;
constexpr int tipRows = 5;  // the type of the tips among the rows of "lang_txt"

// Serves as both z order and tag. It is one below the largest int, so the screen's other children
// stay underneath.
constexpr int screenOverlayTag = 2147483646;
constexpr float secondsBetweenCalls = 1;

std::string background(int number, const char* side = "") {
    return "ui/loading/loading_" + twoDigits(number) + side + ".jpg";
}
std::string shippedTip(int number) { return gameText("LOADING_TIPS" + twoDigits(number)); }

// The shipped tips go in first, so the pool is not empty and the modulo has something to divide by
// even when the table has no rows of that type.
std::string anyTip() {
    std::vector<std::string> tips;
    for (int i = 1; i <= shippedTips; ++i) tips.push_back(shippedTip(i));
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("lang_txt", true))
        if (cellNumber(row, "type") == tipRows) tips.push_back(cellText(row, "txt"));
    return tips[static_cast<size_t>(GameGlobal::instance()->rand()) % tips.size()];
}

// A new player reads the first ones in order, also across starts.
std::string nextTip() {
    engine::Settings& settings = engine::settings();
    // The setting counts the tips already shown in order: 0 shows tip 1 and stores 1, 6 shows tip
    // 7 and stores 7. From 7 on, anyTip() draws one and the setting stays as it is.
    const int index = settings.integer(tipIndexKey);
    if (index < 0 || index >= tipsInOrder) return anyTip();
    settings.setInteger(tipIndexKey, index + 1);
    settings.flush();
    return shippedTip(index + 1);
}

void addAt(engine::Node* parent, engine::Node* child, engine::Vec2 anchor, engine::Vec2 position) {
    if (!child) return;
    child->setAnchor(anchor);
    child->setPosition(position);
    parent->addChild(child);
}

constexpr engine::Vec2 centre{0.5f, 0.5f}, topLeft{0, 1};

}  // namespace

LoadingUI* LoadingUI::create(LoadingUIType type, ShowType show) {
    auto* overlay = new LoadingUI(type, show);
    // Handed to the pool before init(), so that an overlay whose init() fails is released too.
    overlay->autorelease();
    return overlay->init() ? overlay : nullptr;
}

// The flag is cleared because one left set by an earlier load would end this wait at the first
// update(). An overlay that has already finished needs scheduleUpdate() again, since update()
// unschedules itself at the end.
void LoadingUI::waitFor(LoadingUIType type) {
    type_ = type;
    total_ = QXLuaCallCpp::getLoadRequestSize();
    if (awaitsDownloads()) GameGlobal::instance()->setLoadOK(false);
    scheduleUpdate();
}

bool LoadingUI::init() {
    waitFor(type_);
    setTouchPriority(overlayPriority);
    setTouchEnabled(true);
    switch (show_) {
        case ShowType::full:
            addBackground(), addBar();
            break;
        case ShowType::spinner:
            addSpinner();
            break;
        case ShowType::smallPicture:
            addAt(this, engine::Sprite::create("ui/loading/tip_loading.png"), centre, engine::windowCentre());
    }
    return true;
}

void LoadingUI::addBackground() {
    const engine::Size window = engine::director().windowSize();
    // Draws 1 to 6. Where that background is missing the first one is shown, but picture_ keeps
    // the drawn number for onEnter(), which looks for the side pictures separately.
    picture_ = GameGlobal::instance()->rand() % backgrounds + 1;
    const bool there = engine::files().exists(background(picture_));
    addAt(this, engine::Sprite::create(background(there ? picture_ : 1)), centre, engine::windowCentre());
    if (engine::Node* shade = engine::NineSlice::create("ui/loading/zhezhao.png")) {
        shade->setContentSize({window.width, shadeHeight});
        addAt(this, shade, {0, 0}, {0, 0});
    }
    const engine::Label::Style style{"serif", tipSize, {window.width * tipWidth, 0}, engine::Align::centre};
    addAt(this, engine::Label::create(nextTip(), style), centre,
          {window.width / 2, window.height * tipHeight});
}

void LoadingUI::addBar() {
    addAt(this, engine::Sprite::create("ui/loading/loading2.png"), topLeft,
          engine::fromTopLeft(frameCorner.x, frameCorner.y));
    bar_ = engine::ProgressBar::create(engine::Sprite::create("ui/loading/loading.png"));
    // Without a bar no label is made either, so the other methods test bar_ alone before they use
    // percentage_.
    if (!bar_) return;
    bar_->fillFromLeft();
    addAt(this, bar_, topLeft, engine::fromTopLeft(barCorner.x, barCorner.y));
    percentage_ = engine::Label::create(" ", percentageSize);
    const engine::Size size = bar_->contentSize();
    addAt(bar_, percentage_, centre, {size.width / 2, size.height / 2});
}

void LoadingUI::addSpinner() {
    addChild(engine::ColourLayer::create(mist));
    spinner_ = engine::Animation::create("ui/loading/loading.sam");
    if (!spinner_) return;
    spinner_->setRepeating(true);
    spinner_->playSection("juhua");
    addAt(this, spinner_, spinner_->anchor(), engine::windowCentre());
}

void LoadingUI::setSmallLodingSprite(engine::Node* picture) {
    if (!spinner_) return;
    // Hidden rather than removed, so spinner_ stays valid for a later call.
    spinner_->setVisible(false);
    addChild(picture);
}

void LoadingUI::onEnter() {
    Layer::onEnter();
    Wyx::WyxPlatFormAdapter* device = Wyx::WyxPlatFormAdapter::initSingleton();
    // show_ keeps its value from construction, so onLeave() takes the same branch and undoes what
    // was done here: zeros for the colour, a pop for the scene.
    if (show_ == ShowType::spinner) {
        device->setMengColor(mist.r, mist.g, mist.b, mist.a);
    } else {
        const bool hasSides = engine::files().exists(background(picture_, "_1"));
        device->onSceneInit("LoadingUI", std::to_string(hasSides ? picture_ : 1));
    }
    addFireSlot2Int();
}

void LoadingUI::onLeave() {
    Wyx::WyxPlatFormAdapter* device = Wyx::WyxPlatFormAdapter::initSingleton();
    if (show_ == ShowType::spinner)
        device->setMengColor(0, 0, 0, 0);
    else
        device->popAdapterViewStack();
    Layer::onLeave();
}

void LoadingUI::onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) {
    if (event != SIGNAL_EVENT_DOWNLOAD_QUEUED || !bar_) return;
    total_ = value;
    // Set back by hand because showProgress() does not lower the bar: left at 60, it would stand
    // still until the new queue had passed 60 percent.
    bar_->setPercentage(0);
}

bool LoadingUI::awaitsDownloads() const {
    return type_ == LoadingUIType::screen || type_ == LoadingUIType::firstDownload;
}

// Adds up the time since the downloads last got further than before, and gives up past 20 seconds.
// furthest_ keeps the peak, so after 0.50 a fall to 0.40 and a rise to 0.45 let the clock run on,
// while 0.51 resets it. Call it once a frame at most, because each call adds that frame's seconds.
// The first download does not count as stuck, however long it takes.
bool LoadingUI::isStuck(float seconds) {
    constexpr float patience = 20;
    if (type_ != LoadingUIType::screen || total_ <= 0) return false;
    const float present = downloaded();
    sinceProgress_ = present > furthest_ ? 0 : sinceProgress_ + seconds;
    furthest_ = std::max(furthest_, present);
    return sinceProgress_ > patience;
}

void LoadingUI::update(float seconds) {
    // The test of total_ also guards the division in downloaded(); isStuck() makes the same test
    // before it asks.
    if (automatic_ && total_ > 0) showProgress();
    // Without a delegate the clock of isStuck() does not run, and the flag alone ends the wait.
    if (awaitsDownloads() && (GameGlobal::instance()->getLoadOK() || (loadOK_ && isStuck(seconds)))) {
        unscheduleUpdate();
        if (bar_) {
            bar_->setPercentage(100);
            percentage_->setText("100%");
        }
        // Emptied before the call so that the delegate runs once, and moved out of the overlay so
        // that it survives when the overlay is removed from within it. Nothing of this object may
        // be touched afterwards.
        if (loadOK_) std::exchange(loadOK_, nullptr)();
        return;
    }
    tellScripts(seconds);
}

// In parts of all; what has come of the present one counts too.
float LoadingUI::downloaded() const {
    // With 4 in total, 3 pending and the present one half received, the result is (1 + 0.5) / 4 =
    // 0.375. More pending requests than total_ would make the ended ones negative, hence the floor
    // at 0. While the expected size is 0, the present download adds nothing.
    const engine::Http::Progress present = engine::http().progress();
    const int ended = std::max(total_ - QXLuaCallCpp::getLoadRequestSize(), 0);
    const float part = present.expected ? static_cast<float>(present.received) / present.expected : 0;
    return std::min((ended + part) / total_, 1.0f);
}

void LoadingUI::showProgress() {
    if (!bar_) return;
    // Downloads end only when they are unpacked, while the next begins: never go back for that.
    const float percentage = std::max(downloaded() * 100, bar_->percentage());
    // Has to come before showPercentage(), because recordProgress() compares the new value with
    // the one the bar still shows.
    if (type_ == LoadingUIType::firstDownload && QXConfig::instance()->getGuide2Open())
        recordProgress(percentage);
    showPercentage(percentage);
}

// Ends the automatic display for good, as nothing sets automatic_ again, though update() still
// watches for the end of the downloads. Unlike showProgress(), this can also move the bar back.
void LoadingUI::setPercent(int percent) {
    automatic_ = false;
    if (bar_) showPercentage(static_cast<float>(percent));
}

void LoadingUI::showPercentage(float percentage) {
    bar_->setPercentage(percentage);
    // Cut off, not rounded: 37.5 percent with 1 of 4 downloads ended reads "37% (1/4)".
    std::string text = std::to_string(static_cast<int>(percentage)) + "% ";
    if (total_ > 0) {
        const int ended = std::max(total_ - QXLuaCallCpp::getLoadRequestSize(), 0);
        text += "(" + std::to_string(ended) + "/" + std::to_string(total_) + ")";
    }
    percentage_->setText(text);
}

// Whoever runs the game wants to know where new players give up.
void LoadingUI::recordProgress(float percentage) const {
    constexpr struct {
        float percentage;
        int step;
    } marks[] = {{80, 5}, {60, 4}, {40, 3}, {20, 2}};
    // A mark is reported only when the bar crosses it. The highest comes first and ends the
    // search, so a jump from 10 to 65 percent sends step 4 and leaves out 3 and 2.
    for (const auto& mark : marks) {
        if (percentage < mark.percentage || bar_->percentage() >= mark.percentage) continue;
        return QXNet::instance()->sendClientLogRecordReq(0, mark.step);
    }
}

// Screens that scripts build wait in their own way.
void LoadingUI::tellScripts(float seconds) {
    untilScripts_ += seconds;
    // Limits the question to about once a second. The event is sent again each time, as long as
    // the queue is empty and a script screen is open.
    if (untilScripts_ <= secondsBetweenCalls) return;
    untilScripts_ = 0;
    if (QXLuaCallCpp::getLoadRequestSize() == 0 && QXLuaCallCpp::isInLuaUIIng())
        engine::scripts().call("tohereDispatchEvent", {"loadOK"});
}

void whenLoaded(engine::Node* screen, const std::vector<unsigned>& groups, std::function<void()> build,
                LoadingUI::ShowType show) {
    // The returned path is not needed here, only the downloads this may queue. The count is read
    // after all groups have been asked for.
    for (const unsigned id : groups) QXResMgr::instance()->getZipGroupPath(id);
    if (QXLuaCallCpp::getLoadRequestSize() == 0) return build();
    LoadingUI* overlay = LoadingUI::create(LoadingUIType::screen, show);
    // The delegate holds a plain pointer, since a counted one would let the overlay keep itself
    // alive through its own member. Once it runs, held keeps the overlay from being destroyed
    // between its removal and the end of build().
    overlay->setDelegate([overlay, build = std::move(build)] {
        const engine::Ref<LoadingUI> held = overlay;
        overlay->removeFromParent();
        build();
    });
    screen->addChild(overlay, screenOverlayTag, screenOverlayTag);
}
