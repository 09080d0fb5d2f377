/*
 * Checks who gets a touch when buttons, menus, dialogs, tabs, steppers and animation layers
 * overlap or change while a finger is down. The fixture listens as the widgets' delegate and,
 * where a test sets it, as the touch guard; callbacks and button actions write into heard through
 * note(). Since taken() empties that list, an expectation covers the order of events since the
 * last call, and an empty one proves that a touch was swallowed.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/page_control.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/qx_block_touch_frame_layer.h"
#include "Classes/UI/components/qx_stepper.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/model/game_global.h"
#include "Classes/util/touch_guard.h"
#include "engine/base/clock.h"
#include "tests/widgets/widgets_stage.h"

using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr char picture[] = "ui/dialog/queren.png";  // 150 by 60
// The points are 200 apart and the picture is 60 high, so a widget centred on one is not hit at
// the other.
constexpr Vec2 at{300, 300}, beside{300, 500};

class Touching : public WidgetsStage, public QXUIEventDelegate, public TouchGuard {
  protected:
    void indxClick(int index) override { note("tab " + std::to_string(index)); }
    void indxDoubleClick(int tag) override { note("double " + std::to_string(tag)); }
    void nodeTouchMoved(engine::Node*, engine::Touch*) override { note("moved"); }
    bool offerTap(engine::Touch*) override {
        note("offered");
        return mayTap;
    }
    void note(const std::string& what) { heard.push_back(what); }
    std::vector<std::string> taken() { return std::exchange(heard, {}); }
    // The guard is a global pointer to this fixture and must not outlast it.
    ~Touching() override { TouchGuard::set(nullptr); }
    std::vector<std::string> heard;
    bool mayTap = true;
};

TEST_F(Touching, AButtonGrowsAndFiresWhereTheFingerLifts) {
    QXButton* button = addButton(scene, {picture, at}, [this] { note("fired"); });
    button->setUIDelegate(this);
    TouchGuard::set(this);

    press(at);
    // The growth to 1.1 is animated, so a few frames must pass before the scale is compared, and
    // again after the lift.
    frames(3);
    EXPECT_FLOAT_EQ(button->scale(), 1.1f);
    lift(at);
    frames(3);
    EXPECT_FLOAT_EQ(button->scale(), 1);
    // The guard is asked before the button fires.
    EXPECT_THAT(taken(), ElementsAre("offered", "fired"));

    press(at);
    move(beside);
    lift(beside);
    // Lifted outside its picture the button does not fire, though the guard is still asked.
    EXPECT_THAT(taken(), ElementsAre("moved", "offered"));

    button->setHandlerPriority(-141);
    tap(at);
    EXPECT_THAT(taken(), ElementsAre("fired")) << "above the tutorial's own dialogs it is not told";
}

TEST_F(Touching, AMenuInADialogIsTappedAndTheOneUnderItIsNot) {
    const auto item = [this](const char* name) {
        return engine::MenuItem::create(box(100, 50), nullptr, nullptr,
                                        [this, name](engine::MenuItem*) { note(name); });
    };
    put(engine::Menu::create({item("under")}), at);
    QXBlockTouchLayer* dialog = put(QXBlockTouchLayer::create());
    tap(at);
    EXPECT_THAT(taken(), IsEmpty());
    // This menu has the ordinary menu priority, the same as one made without a number, and must
    // still be reached through the dialog that blocks the menu beneath.
    auto* menu = PriorityMenu::createWithPriority(engine::Menu::defaultPriority, {item("inside")});
    menu->setPosition(at);
    dialog->addChild(menu);
    addButton(dialog, {picture, beside}, [this] { note("button"); });
    tap(beside);
    EXPECT_THAT(taken(), ElementsAre("button"));
    tap(at);
    EXPECT_THAT(taken(), ElementsAre("inside"));
    // A hidden dialog no longer blocks, although it is still in the scene.
    dialog->setVisible(false);
    tap(at);
    EXPECT_THAT(taken(), ElementsAre("under"));
}

TEST_F(Touching, AWindowTakesTheFingersFromWhatLiesBeneath) {
    addButton(scene, {picture, at}, [this] { note("fired"); });
    for (const bool inBattle : {false, true}) {
        GameGlobal::instance()->setInBattle(inBattle);
        press(at);
        // The window arrives between press and lift. Of the two rounds only the one in battle may
        // fire, which leaves a single "fired".
        QXBlockTouchLayer* window = put(QXBlockTouchLayer::create());
        lift(at);
        window->removeFromParent();
        frame(1);
    }
    GameGlobal::instance()->setInBattle(false);
    EXPECT_THAT(taken(), ElementsAre("fired")) << "in a battle it may come while a skill is dragged";
    press(at);
    addVeil(put(engine::Layer::create()));  // as lies beneath what sells for ingots
    lift(at);
    EXPECT_THAT(taken(), IsEmpty());
}

TEST_F(Touching, ATouchableSpriteFiresAtOnce) {
    // Whether two taps count as a double depends on the time between them, so the clock is
    // scripted and the speed of the machine plays no part.
    engine::clock().script(1000000, 1.0f / 30);
    auto* sprite =
        put(QXTouchAbleSprite::createWithImgName(
                picture, [this](QXTouchAbleSprite* sender) { note(std::to_string(sender->tag())); }),
            at);
    sprite->setTag(7);
    press(at);
    // The sprite fires on the press; lifting the finger elsewhere changes nothing.
    EXPECT_THAT(taken(), ElementsAre("7"));
    lift(beside);
    tap(beside);
    EXPECT_THAT(taken(), IsEmpty());

    sprite->setUIDelegate(this);
    tap(at);
    tap(at);
    // The second tap fires like the first, and the double is reported after it.
    EXPECT_THAT(taken(), ElementsAre("7", "7", "double 7"));
    engine::clock().followSystem();

    // Without this reference the sprite would be destroyed when it leaves the scene.
    const engine::Ref<QXTouchAbleSprite> held = sprite;
    sprite->removeFromParent(false);
    tap(at);
    EXPECT_THAT(taken(), IsEmpty());
    scene->addChild(sprite);
    sprite->setUIDelegate(nullptr);
    tap(at);
    EXPECT_THAT(taken(), ElementsAre("7")) << "shown again, it is touched again";
}

TEST_F(Touching, ATouchableSpriteIsNotForTheSecondTapOnWhatOpenedIt) {
    put(QXButton::create(picture), at)->onTap([this](auto*) {
        // The sprite appears under the finger that has just tapped the button. A tap one frame
        // later is ignored, so a quick double tap cannot set it off; after 0.3 seconds it listens.
        put(QXTouchAbleSprite::createWithImgName(picture, [this](auto*) { note("spent"); }), at);
    });
    tap(at);
    frame();
    tap(at);
    EXPECT_THAT(taken(), IsEmpty());
    seconds(0.3f);
    tap(at);
    EXPECT_THAT(taken(), ElementsAre("spent"));
}

TEST_F(Touching, AFrameLayerTakesOnlyWhatIsInIt) {
    addButton(scene, {picture, at}, [this] { note("fired"); });
    auto* layer = put(QXBlockTouchFrameLayer::create(), {300, 0});
    layer->setContentSize({200, 400});
    // The button spans x from 225 to 375 and the layer starts at 300. A tap at 320 hits both and
    // is taken by the layer; one at 280 hits the button alone.
    tap(at + Vec2{20, 0});
    EXPECT_THAT(taken(), IsEmpty());
    tap(at - Vec2{20, 0});
    EXPECT_THAT(taken(), ElementsAre("fired"));
}

TEST_F(Touching, TabsReportAndTheOwnerChooses) {
    const std::vector<TabPictures> tabs = {{"sample/tab_1.png", "sample/tab_on_1.png"},
                                           {"sample/tab_2.png", "sample/tab_on_2.png"}};
    PageControl* row = put(PageControl::create(tabs, 0), at);
    row->setUIDelegate(this);
    // An additional child in a tab must not disturb how the row finds its tabs.
    row->children().front()->addChild(engine::Sprite::createEmpty());  // a script's red dot
    const Vec2 first = at - Vec2{75, 0}, second = at + Vec2{75, 0};
    tap(first);
    tap(second);
    tap(second);
    // The row reports tabs counted from 1, while setIndex counts from 0. The tap on the selected
    // tab is silent, and the second one reports twice because a tap alone does not select it.
    EXPECT_THAT(taken(), ElementsAre("tab 2", "tab 2"))
        << "the first stays selected until its owner moves on";
    row->setIndex(1);
    tap(second);
    addButton(scene, {picture, beside}, [this] { note("of the other page"); });
    // A second finger holds a button while the first chooses another tab. Lifting it afterwards
    // must not fire that button, which may belong to the page being left.
    press(beside, 1);
    tap(first);
    lift(beside, 1);
    EXPECT_THAT(taken(), ElementsAre("tab 1"));
}

TEST_F(Touching, TabViewsShowTheChosenView) {
    const engine::Ref<engine::Layer> first = engine::Layer::create(), second = engine::Layer::create();
    PageViewControl* tabs =
        put(PageViewControl::create({{{"sample/tab_1.png", "sample/tab_on_1.png"}, {100, 100}, first},
                                     {{"sample/tab_2.png", "sample/tab_on_2.png"}, {300, 100}, second}}));
    tabs->setUIDelegate(this);
    EXPECT_TRUE(first->running());
    tap({300, 100});
    EXPECT_FALSE(first->running());
    EXPECT_TRUE(second->running());
    // An index before the first or past the last tab is ignored: the view stays and nothing is
    // reported.
    for (const int missing : {-1, 2}) tabs->setIndex(missing);
    EXPECT_EQ(tabs->getCunSubTab().view, second);
    tabs->setIndex(0);
    EXPECT_TRUE(first->running());
    // Here tabs are reported from 0, and setIndex reports just as a tap does.
    EXPECT_THAT(taken(), ElementsAre("tab 1", "tab 0"));
}

TEST_F(Touching, AStepperTakesTapsOnItsPictures) {
    auto* stepper = QXStepper::create({box(40, 40), {0, 20}}, {box(40, 40), {300, 20}}, false);
    stepper->setAnchor({0, 0});
    put(stepper, at);
    // The right picture is centred at 300 and 40 wide, so 310 hits it; -10 hits the left one,
    // outside the stepper's own corner. Three up and one down give 2.
    for (int i = 0; i < 3; ++i) tap(at + Vec2{310, 20});
    tap(at + Vec2{-10, 20});
    EXPECT_EQ(stepper->value(), 2);
}

TEST_F(Touching, AnimationLayersEndRepeatAndClose) {
    engine::Node* under = put(box(100, 100), at);
    const char file[] = "sample/spearman.sam";
    // These layers are held by references, because their parent is asked for after they may have
    // left the scene.
    const engine::Ref<QXSuperAnimLayer> once = playOver<QXSuperAnimLayer>(under, file, "walk");
    const engine::Ref<QXBlockSuperAnimLayer> blocking = playOver<QXBlockSuperAnimLayer>(under, file, "walk");
    const engine::Ref<RepeatSuperAnimLayer> again = playOver<RepeatSuperAnimLayer>(under, file, "walk");
    auto* click = playOver<QXSuperAnimLayerOneClick>(under, file, "walk");
    ASSERT_TRUE(once && blocking && again && click);
    tap(at);
    EXPECT_TRUE(click->parent()) << "it has not ended yet";
    seconds(5);
    EXPECT_FALSE(once->parent());
    EXPECT_FALSE(blocking->parent());
    auto* animation = static_cast<engine::Animation*>(again->children().front().get());
    EXPECT_FALSE(animation->sectionEnded());
    // The one-click layer has ended by now and goes with a tap anywhere. The repeating one is the
    // single child that remains.
    tap(beside);
    EXPECT_EQ(under->children().size(), 1u);
    EXPECT_FALSE(playOver<QXSuperAnimLayer>(under, "missing.sam", "1"));
}

}  // namespace
