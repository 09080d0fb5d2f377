// Everything to tap: buttons in each state, touchable pictures, tabs, a stepper, an animation over a picture.

#include "Classes/UI/components/page_control.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/qx_stepper.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"
#include "engine/base/notices.h"

using namespace engine;

namespace workbench {
namespace {

// The tag is what a tap reports, and also how addButtonStates() finds a button again.
enum ButtonTag { plainTag = 1, stillTag, selectedTag, disabledTag };

constexpr PartAt buttons[] = {
    {"ui/dialog/queren.png", {120, 620}, plainTag},
    {"ui/dialog/chushou.png", {310, 620}, stillTag},
    {"ui/dialog/jinru.png", {500, 620}, selectedTag},
    {"ui/dialog/quxiao.png", {690, 620}, disabledTag},
};
// In the order of buttons: the loop in addButtonStates() runs over that array and uses the same
// index here, so both need the same length.
constexpr const char* captions[] = {"plain", "no zoom", "selected", "disabled"};

// Pairs each tab's picture with the one for its chosen state, such as sample/tab_1.png with
// sample/tab_on_1.png. Both kinds of tabs on the page are built from it.
std::vector<TabPictures> tabPictures() {
    std::vector<TabPictures> tabs;
    for (const char* number : {"1", "2", "3"})
        tabs.push_back(
            {std::string("sample/tab_") + number + ".png", std::string("sample/tab_on_") + number + ".png"});
    return tabs;
}

// The page is itself the delegate of its portraits and of the plain tab bar, so their touches
// arrive in indxClick() and indxDoubleClick(). Each handler writes to report_, which shows only
// the latest event, while heard_ collects the names of notices.
class ButtonsPage : public Node, public QXUIEventDelegate {
  public:
    static ButtonsPage* create() { return make<ButtonsPage>(); }
    bool init() override {
        // Both labels come before any observer or control, because the handlers write to them
        // without a test.
        report_ = addText(this, "Tap something", {412, 700}, {24});
        heard_ = addText(this, "", {412, 670}, {18, {180, 180, 190}});
        for (const char* event : {"drag_rect", "click_rect"})
            notices().observe(this, event, [this, event](const Payload&) { hear(event); });
        addButtonStates();
        addPortraits();
        addTabs();
        addStepper();
        return true;
    }
    // The index arrives counted from 1, while setIndex() counts from 0: tab 3 becomes setIndex(2).
    // tabs_ is null until addTabs() has run, hence the test.
    void indxClick(int index) override {
        report("Tab " + std::to_string(index));
        if (tabs_) tabs_->setIndex(index - 1);
    }
    void indxDoubleClick(int tag) override { report("Twice on " + std::to_string(tag)); }

  private:
    void report(const std::string& text) { report_->setText(text); }
    // Adds to the text instead of replacing it, so the order in which notices came can be read
    // off.
    void hear(const char* event) { heard_->setText(heard_->text() + " " + event); }

    void addButtonStates() {
        addButtons(this, buttons, [this](int tag) { report("Button " + std::to_string(tag)); });
        for (size_t i = 0; i < std::size(buttons); ++i)
            addText(this, captions[i], buttons[i].at - Vec2{0, 52}, {18});
        // Has to be used before addPortraits(), which gives its sprites the tags 1 to 3 under the
        // same parent. After that a tag such as 2 would stand for a button and a portrait, and the
        // cast takes for granted that it finds a button.
        const auto button = [this](int tag) { return static_cast<QXButton*>(childByTag(tag)); };
        button(stillTag)->setZoomOnTouchDown(false);
        button(selectedTag)->setSelected(true);
        button(disabledTag)->setEnabled(false);
        button(disabledTag)->setOpacity(110);
    }

    void addPortraits() {
        for (int i = 1; i <= 3; ++i) {
            // One handler serves all three: it reads the tag from the sender, so the tag set below
            // must be the portrait's number.
            auto* portrait = QXTouchAbleSprite::createWithImgName(
                "sample/portrait_" + std::to_string(i) + ".png",
                [this](QXTouchAbleSprite* sender) { report("Portrait " + std::to_string(sender->tag())); });
            portrait->setTag(i);
            portrait->setUIDelegate(this);
            // The three stand at x 120, 270 and 420.
            put(this, portrait, {150.0f * static_cast<float>(i) - 30, 470});
        }
        Sprite* frame = addPicture(this, {"ui/public/kuang_on.png", {600, 470}});
        playOver<RepeatSuperAnimLayer>(frame, "sample/spearman.sam", "walk");
        addText(this, "touched, touched twice", {270, 385}, {18});
        addText(this, "an animation over a picture", {600, 385}, {18});
    }

    void addTabs() {
        // Only this bar is kept in a member, since indxClick() has to move its choice; the tabs
        // with views below are handed over and not touched again.
        tabs_ = put(this, PageControl::create(tabPictures(), 8), {260, 330});
        tabs_->setUIDelegate(this);
        std::vector<PageViewControlSubTab> views;
        for (const TabPictures& pictures : tabPictures()) {
            // The count before the new view is added, so 0, 1 and 2, which puts the tabs at x 100,
            // 258 and 416. The first view shows a sword, the second a gem, the third a gem and a
            // shield.
            const auto number = static_cast<float>(views.size());
            Layer* view = Layer::create();
            addPicture(view, {number == 0 ? "sample/icon_sword.png" : "sample/icon_gem.png", {240, 85}});
            if (number == 2) addPicture(view, {"sample/icon_shield.png", {340, 85}});
            views.push_back({pictures, {100 + 158 * number, 0}, view});
        }
        put(this, PageViewControl::create(std::move(views)), {0, 110});
        addText(this, "tabs, and tabs with a view each", {260, 280}, {18});
    }

    // The label is made first because the handler captures it. It lies midway between the two
    // pictures: they are at x 0 and 160 inside the stepper, which is put at 600, so the middle is
    // 680, and 222 + 28 gives the height of 250.
    void addStepper() {
        Label* value = addText(this, "0", {680, 250}, {32});
        auto* stepper = QXStepper::create({Sprite::create("sample/minus.png"), {0, 28}},
                                          {Sprite::create("sample/plus.png"), {160, 28}}, false);
        stepper->on(ControlEvent::valueChanged, [value, stepper](Control*, ControlEvent) {
            // The cast drops the fraction, so that the label shows a whole number.
            value->setText(std::to_string(static_cast<int>(stepper->value())));
        });
        stepper->setAnchor({0, 0});
        put(this, stepper, {600, 222});
        addText(this, "stepper", {680, 190}, {18});
    }

    Label *report_ = nullptr, *heard_ = nullptr;
    PageControl* tabs_ = nullptr;
};

}  // namespace

Node* buttonsPage() { return ButtonsPage::create(); }

}  // namespace workbench
