// Buttons, menus, toggles and steppers in their states.

#include "Classes/UI/workbench/pages.h"
#include "engine/render/sprite.h"
#include "engine/ui/menu.h"
#include "engine/ui/stepper.h"

using namespace engine;

namespace workbench {
namespace {

// Makes a new sprite at each call, so that one picture can serve several states of an item, each
// with its own tint.
Sprite* icon(const std::string& name, Colour tint = {}) {
    Sprite* picture = Sprite::create("sample/icon_" + name + ".png");
    picture->setColour(tint);
    return picture;
}

void addMenu(Node* page, Label* report) {
    constexpr Colour pressed{255, 220, 140}, off{110, 110, 110};
    std::vector<MenuItem*> items;
    // The name is captured by value: each callback keeps its own copy after the loop variable has
    // gone.
    for (const std::string name : {"sword", "shield", "potion"}) {
        items.push_back(MenuItem::create(icon(name), icon(name, pressed), icon(name, off),
                                         [=](MenuItem*) { report->setText("menu: " + name); }));
    }
    // Disabled once all are built, so it is the potion that shows its off picture.
    items.back()->setEnabled(false);
    Menu* menu = Menu::create(items);
    menu->alignHorizontally(20);
    put(page, menu, {200, 430});
    addCaption(page, "menu, its last item off", {200, 365});
}

void addToggle(Node* page, Label* report) {
    // The two items have no callbacks of their own. The one set on the toggle speaks for both and
    // asks for the index at the moment of the tap.
    ToggleItem* toggle =
        ToggleItem::create({MenuItem::create(icon("flag")), MenuItem::create(icon("horse"))});
    toggle->setCallback([=](MenuItem*) { report->setText("toggle: " + std::to_string(toggle->index())); });
    put(page, Menu::create({toggle}), {600, 430});
    addCaption(page, "toggle", {600, 365});
}

// Only the upper limit is set here; the lower one stays as the stepper has it. The handler reads
// the value from the stepper itself and cuts it to a whole number for the report.
void addStepper(Node* page, Label* report) {
    Stepper* stepper = Stepper::create(icon("scroll"), icon("chest"));
    stepper->setMaximum(5);
    stepper->on(ControlEvent::valueChanged, [=](Control*, ControlEvent) {
        report->setText("stepper: " + std::to_string(static_cast<int>(stepper->value())));
    });
    put(page, stepper, {412, 250});
    addCaption(page, "stepper, 0 to 5", {412, 180});
}

}  // namespace

Node* controlsPage() {
    Node* page = Node::create();
    // Made before the controls, since every callback below holds this pointer and writes to it.
    Label* report = addCaption(page, "Nothing pressed yet", {412, 690}, 24);
    addButton(page, "Button", {200, 590}, [=] { report->setText("button"); });
    // The callback is there to give a fault away: its text would appear if a disabled button still
    // answered.
    addButton(page, "Disabled", {400, 590}, [=] { report->setText("never"); })->setEnabled(false);
    ControlButton* chosen = addButton(page, "Selected", {600, 590}, [=] { report->setText("selected"); });
    chosen->setSelected(true);
    addMenu(page, report);
    addToggle(page, report);
    addStepper(page, report);
    return page;
}

}  // namespace workbench
