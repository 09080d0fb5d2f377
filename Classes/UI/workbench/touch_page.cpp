// Who hears a touch: equal and different priorities, dragging, a dialog that ends in its own callback, and a
// scene that is replaced while it is being touched.

#include "Classes/UI/workbench/pages.h"
#include "Classes/UI/workbench/workbench.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"
#include "engine/render/sprite.h"

using namespace engine;

namespace workbench {
namespace {

// A square that says so when it gets the touch.
class Square : public ColourLayer {
  public:
    // The report label is borrowed, not owned: touchPage puts it on the same page as the squares
    // that write to it.
    static Square* create(const std::string& name, Colour colour, int priority, Label* report) {
        auto* square = make<Square>();
        square->setContentSize({150, 110});
        square->setColour(colour);
        square->setTouchPriority(priority);
        square->setTouchEnabled(true);
        square->report_ = report;
        square->name_ = name;
        addCaption(square, name, {75, 90}, 16);
        return square;
    }
    bool touchBegan(Touch* touch) override {
        // The touch is brought into the square's own coordinates, where the square starts at zero.
        // Turning down what falls outside leaves it to whoever is asked next.
        if (!Rect({}, contentSize()).contains(toNode(touch))) return false;
        report_->setText(name_ + " heard it");
        return true;
    }

  private:
    std::string name_;
    Label* report_ = nullptr;
};

class Draggable : public Layer {
  public:
    static Draggable* create() { return make<Draggable>(); }
    bool init() override {
        Sprite* card = Sprite::create("sample/portrait_4.png");
        card->setAnchor({0, 0});
        // The layer takes the size of the card, whose corner lies on the layer's origin, so the
        // test in touchBegan matches the picture exactly.
        setContentSize(card->contentSize());
        addChild(card);
        setTouchEnabled(true);
        return true;
    }
    bool touchBegan(Touch* touch) override { return Rect({}, contentSize()).contains(toNode(touch)); }
    // Adding the finger's movement, and not jumping to its position, keeps the card held at the
    // point where it was taken.
    void touchMoved(Touch* touch) override { setPosition(position() + touch->delta()); }
};

// Takes every touch; its button has the same priority and is asked first, being registered later.
class Dialog : public ColourLayer {
  public:
    static constexpr int priority = -129;
    static Dialog* create() { return make<Dialog>(); }
    bool init() override {
        setColour({0, 0, 0});
        setOpacity(160);
        // Lower than the squares' 0 and -5, so the dialog is asked before them.
        setTouchPriority(priority);
        setTouchEnabled(true);
        const Vec2 middle = Rect({}, contentSize()).centre();
        NineSlice* panel = NineSlice::create("ui/public/sgyellow.png");
        panel->setContentSize({420, 220});
        put(this, panel, middle);
        addCaption(this, "Nothing below hears you.", middle + Vec2{0, 40}, 24)->setColour({70, 40, 20});
        // The button needs the dialog's priority too: with a higher number it would be asked after
        // the dialog, whose touchBegan leaves nothing over.
        addButton(this, "Close", middle - Vec2{0, 45}, [this] {
            // This may drop the last hold on the dialog while its own button is still calling
            // back, so nothing may use the dialog after it.
            removeFromParent();
        })->setTouchPriority(priority);
        return true;
    }
    bool touchBegan(Touch*) override { return true; }
};

// Runs from a button of the very scene it replaces, while that button's touch is still being
// handled. The new workbench opens on the first entry of its table, "Pictures".
void replaceScene() {
    constexpr size_t firstPage = 0;
    director().replaceScene(Workbench::create(firstPage));
}

}  // namespace

Node* touchPage() {
    Node* page = Node::create();
    Label* report = addCaption(page, "Touch the squares where they overlap.", {412, 690}, 24);
    put(page, Square::create("first, 0", {150, 50, 45}, 0, report), {60, 500});
    // Overlaps the first square from {150, 500} to {210, 550}. Both have priority 0, so a touch
    // there goes to this one, the later.
    put(page, Square::create("second, 0", {50, 110, 90}, 0, report), {150, 440});
    put(page, Square::create("late, -5", {60, 70, 130}, -5, report), {450, 500});
    // Here the later square loses the overlap, from {540, 500} to {600, 550}: the -5 of the other
    // counts for more than the order.
    put(page, Square::create("later, 0", {160, 120, 50}, 0, report), {540, 440});
    addCaption(page, "Equals: the later one.    Else: the lower number.", {412, 400});
    put(page, Draggable::create(), {60, 200});
    addCaption(page, "Drag me", {124, 180});
    // Added to the scene at order 10, so that it lies over the workbench's tabs as well as this
    // page.
    addButton(page, "Dialog", {420, 280}, [] { director().runningScene()->addChild(Dialog::create(), 10); });
    addButton(page, "New scene", {620, 280}, replaceScene);
    return page;
}

}  // namespace workbench
