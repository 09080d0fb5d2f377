/*
 * Checks how menus lay out their items and which item a finger chooses. The items made by the
 * fixture add their tag to a shared list when they are called, and taken() returns and empties it.
 * The other tests cover toggles, forced sizes and a callback that takes its own menu away.
 */
#include "engine/ui/menu.h"
#include "tests/ui/stage.h"

namespace engine {
namespace {

class Menus : public Stage {
  protected:
    MenuItem* item(int tag, Size size = {40, 20}) {
        // The tag is read when the item is called, so it can be set after the callback has been
        // made.
        MenuItem* made = MenuItem::create(box(size.width, size.height), box(size.width, size.height), nullptr,
                                          [this](MenuItem* sender) { chosen.push_back(sender->tag()); });
        made->setTag(tag);
        return made;
    }
    std::vector<int> taken() { return std::exchange(chosen, {}); }
    std::vector<int> chosen;
};

TEST_F(Menus, CallTheItemOnWhichTheFingerLifts) {
    Menu* menu = Menu::create({item(1), item(2), item(3)});
    menu->setPosition({100, 100});
    menu->alignHorizontally(20);
    scene->addChild(menu);
    // Three items of 40 and two gaps of 20 are 160 wide, centred on the menu at x 100. The centres
    // are 40, 100 and 160, and x 130 lies between the second and the third.
    const Vec2 first{40, 100}, second{100, 100}, third{160, 100}, gap{130, 100};
    EXPECT_EQ(menu->childByTag(3)->position(), (Vec2{60, 0}));

    tap(first);
    tap(gap);
    EXPECT_EQ(taken(), (std::vector<int>{1}));
    press(first);
    // The finger may slide from one item to another. The selection follows it, and the item under
    // the lift is the one called.
    move(second);
    auto* under = static_cast<MenuItem*>(menu->childByTag(2));
    EXPECT_TRUE(under->selected());
    EXPECT_TRUE(under->look(MenuItem::Look::selected)->visible());
    EXPECT_FALSE(under->look(MenuItem::Look::normal)->visible());
    lift(second);
    press(first);
    move(gap);
    lift(gap);
    EXPECT_EQ(taken(), (std::vector<int>{2}));

    static_cast<MenuItem*>(menu->childByTag(3))->setEnabled(false);
    tap(third);
    menu->childByTag(1)->setVisible(false);
    tap(first);
    menu->setEnabled(false);
    tap(second);
    EXPECT_EQ(taken(), std::vector<int>{});
}

TEST_F(Menus, AlignFromTopToBottom) {
    Menu* menu = Menu::create({item(1, {40, 20}), item(2, {40, 60})});
    menu->alignVertically(20);
    // The heights and the gap make 20 + 20 + 60 = 100, from 50 down to -50. The first centre is 50
    // - 10 = 40, the second 50 - 20 - 20 - 30 = -20.
    EXPECT_EQ(menu->childByTag(1)->position(), (Vec2{0, 40}));
    EXPECT_EQ(menu->childByTag(2)->position(), (Vec2{0, -20}));
}

TEST_F(Menus, ToggleGoesOnToTheNextChoice) {
    std::vector<size_t> seen;
    ToggleItem* toggle = ToggleItem::create({item(1), item(2), item(3)}, [&](MenuItem* sender) {
        seen.push_back(static_cast<ToggleItem*>(sender)->index());
    });
    scene->addChild(Menu::create({toggle}));
    for (int i = 0; i < 3; ++i) tap({0, 0});
    // The index has already moved on when the callback runs, and it wraps from 2 to 0.
    EXPECT_EQ(seen, (std::vector<size_t>{1, 2, 0}));
    EXPECT_EQ(toggle->children().size(), 1u);
    // The choices inside a toggle are only looks: their own callbacks are not called.
    EXPECT_EQ(taken(), std::vector<int>{});
}

TEST_F(Menus, AForcedSizeIsTheHitArea) {
    MenuItem* made = item(7);
    made->setContentSize({200, 200});
    scene->addChild(Menu::create({made}));
    // The pictures are 40 by 20, but the forced size reaches 100 to each side of the origin.
    tap({95, 95});
    EXPECT_EQ(taken(), std::vector<int>{7});
}

TEST_F(Menus, ACallbackMayRemoveTheMenuAndItsScreen) {
    Layer* screen = Layer::create();
    std::string order;
    MenuItem* close = item(1);
    close->setCallback([&, screen](MenuItem* sender) {
        sender->parent()->removeFromParent();
        screen->removeFromParent();
        order += screen->visible() ? "closed" : "";  // the screen still stands until the callback returns
    });
    screen->addChild(Menu::create({close}));
    scene->addChild(screen);
    // Drops the references left from creation, so that the callback removes the last ones held by
    // the scene.
    releaseFrameObjects();
    tap({0, 0});
    tap({0, 0});
    EXPECT_EQ(order, "closed");
}

}  // namespace
}  // namespace engine
