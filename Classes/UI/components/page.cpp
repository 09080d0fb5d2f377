/*
 * Builds the common frame of screens and dialogs: backdrop, side pictures, title, buttons, panels
 * and list rows. The helpers hang their nodes on the one they are given, and some return the new
 * node so that the caller can add to it. addPage() and addWindow() put the smaller helpers
 * together for a whole screen and for a dialog. addLoadedScreen() registers a screen that first
 * shows an empty scene and gets its layer through whenLoaded().
 */
#include "Classes/UI/components/page.h"

#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/model/game_global.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/app/director.h"
#include "engine/render/nine_slice.h"

namespace {

// The device stacks the pictures: each screen takes its own away again.
class Sides : public engine::Node {
  public:
    Sides(std::string name, int number) : name_(std::move(name)), number_(number) {}
    void onEnter() override {
        Node::onEnter();
        platform().onSceneInit(name_, std::to_string(number_));
    }
    void onLeave() override {
        // The call names no picture, so it depends on each onEnter() being matched by one
        // onLeave(), with whatever was put on top later already taken away.
        platform().popAdapterViewStack();
        Node::onLeave();
    }

  private:
    const std::string name_;
    const int number_;
};

}  // namespace

void addSides(engine::Node* screen, const std::string& name, int number) {
    auto* sides = new Sides(name, number);
    sides->autorelease();
    // What covers the screen from the start puts its own over these.
    constexpr int first = -1000;
    screen->addChild(sides, first);
}

void addScenery(engine::Node* screen, const char* picture, const std::string& sides) {
    GameGlobal::instance()->setScreenDesign();
    addPicture(screen, {picture, engine::windowCentre()});
    addSides(screen, sides);
}

namespace {
// addWindow() has its own constant of this name, 5, for the cross within its panel.
constexpr int aboveContent = 1;  // and below what is opened later
}

QXButton* addBackButton(engine::Node* screen, std::function<void()> back) {
    return addButton(screen, {"ui/public/back.png", {54, 722}, engine::Node::noTag, aboveContent},
                     std::move(back));
}

QXButton* addCloseButton(engine::Node* screen, std::function<void()> leave) {
    // 970 is 1024 - 54, so the cross mirrors the arrow of addBackButton() at the same height.
    return addButton(screen, {"ui/public/guan.png", {970, 722}, engine::Node::noTag, aboveContent},
                     std::move(leave));
}

engine::Node* addTitle(engine::Node* screen, const std::string& title, engine::Vec2 at) {
    constexpr float room = 264;
    engine::Sprite* sign = addPicture(screen, {"ui/public/page_title.png", at, engine::Node::noTag, 1});
    // The text becomes a child of the sign, so its place is counted from the sign's corner and not
    // from the screen's.
    const engine::Vec2 middle = engine::Rect({}, sign->contentSize()).centre();
    shrinkToFit(addText(sign, title, middle, look::title), room);
    return sign;
}

void addPage(engine::Node* screen, const std::string& title, std::function<void()> leave) {
    GameGlobal::instance()->setScreenDesign();
    addBackdrop(screen, "ui/public/bg2");
    addSides(screen, "MainCity");
    addTitle(screen, title);
    addCloseButton(screen, std::move(leave));
}

engine::Node* addPanel(engine::Node* parent, engine::Vec2 at, engine::Size size, PanelKind kind) {
    engine::Node* panel = engine::NineSlice::create(kind == PanelKind::dark ? "ui/public/panel_dark.png"
                                                                            : "ui/public/panel_paper.png");
    // If the frame cannot be made, a bare node stands in, so callers still get a parent of the
    // right size for their content.
    if (!panel) panel = engine::Node::create();
    panel->setContentSize(size);
    panel->setAnchor({0.5f, 0.5f});
    panel->setPosition(at);
    parent->addChild(panel);
    return panel;
}

engine::Node* addWindow(engine::Node* dialog, engine::Size size, const std::string& title, PanelKind kind) {
    // The panel is centred, so in its own coordinates the screen's right edge lies at (width +
    // 1024) / 2. At width 600 the cross sits at min(586, 766) = 586, just inside the corner. At
    // width 1000 it is min(986, 966) = 966, which is 46 from the screen's edge. The second value
    // takes over above a width of 960.
    constexpr float titleBelowTop = 42, titleMargin = 90, crossInset = 14, screenWidth = 1024,
                    crossFromEdge = 46;
    constexpr int aboveContent = 5;
    // A wide window keeps its cross on the screen.
    const float crossX = std::min(size.width - crossInset, (size.width + screenWidth) / 2 - crossFromEdge);
    addVeil(dialog);
    engine::Node* panel = addPanel(dialog, engine::windowCentre(), size, kind);
    // Both kinds get the letter size of look::title, though paperHeading has a smaller one of its
    // own.
    const TextLook look = kind == PanelKind::dark ? look::title : look::paperHeading.sized(look::title.size);
    shrinkToFit(addText(panel, title, {size.width / 2, size.height - titleBelowTop}, look),
                size.width - 2 * titleMargin);
    addButton(panel,
              {"ui/public/guan.png", {crossX, size.height - crossInset}, engine::Node::noTag, aboveContent},
              [dialog] { dialog->removeFromParent(); });
    return panel;
}

QXButton* fillRow(engine::Node* row, const RowParts& parts) {
    constexpr float gap = 6, edge = 18, margin = 8, iconRoom = 84, buttonRoom = 170;
    // The gap is left at the bottom: a row 90 high gets a panel 84 high whose middle is at 48, so
    // it reaches from 6 to 90.
    const engine::Size size = {row->contentSize().width, row->contentSize().height - gap};
    const float middle = gap + size.height / 2, left = parts.icon ? edge + iconRoom : edge;
    engine::Node* panel = addPanel(row, {size.width / 2, middle}, size);
    // Icon, texts and button are children of the row and not of the panel, so the panel has to go
    // behind them.
    panel->setZ(-1);
    if (parts.icon) {
        const engine::Size picture = parts.icon->contentSize();
        // Shrinks to fit the height and the icon's column but does not enlarge. In a row 90 high,
        // an unscaled icon of 100 by 100 gets min(1, 0.68, 0.78) = 0.68.
        parts.icon->setScale(std::min({parts.icon->scaleX(), (size.height - 2 * margin) / picture.height,
                                       (iconRoom - gap) / picture.width}));
        parts.icon->setAnchor({0.5f, 0.5f});
        parts.icon->setPosition({edge + iconRoom / 2 - 6, middle});
        row->addChild(parts.icon);
    }
    // What remains for the texts: a row 500 wide with icon and button leaves 500 - 102 - 170 =
    // 228.
    const float room = size.width - left - (parts.button ? buttonRoom : edge);
    // Without a second line the name stays in the middle; otherwise the two move apart by a fifth
    // of the height each.
    const float lift = parts.line.empty() ? 0 : size.height / 5;
    shrinkToFit(addLeftText(row, parts.name, {left, middle + lift}, look::heading.sized(22)), room);
    if (!parts.line.empty())
        shrinkToFit(addLeftText(row, parts.line, {left, middle - lift}, look::quiet), room);
    if (!parts.button) return nullptr;
    return addButton(row, {parts.button, {size.width - buttonRoom / 2, middle}}, parts.tapped);
}

void addLoadedScreen(const std::string& name, std::function<std::vector<unsigned>()> groups,
                     ScreenLayer layer) {
    engine::addScreen(name, [groups = std::move(groups),
                             layer = std::move(layer)](const engine::ScreenArguments& arguments) {
        QXScene* scene = QXScene::create();
        // The scene is put in place first, because whenLoaded() may only hang its overlay on it
        // and return before the layer is built.
        engine::director().replaceScene(scene);
        // layer and arguments are copied, since building may happen after this call has returned
        // and the same screen can be opened again later.
        whenLoaded(scene, groups(), [scene, layer, arguments] {
            // whenLoaded() may run this at once, while the screen is still being opened, so the
            // way home is scheduled on the scene instead of taken here.
            if (engine::Node* content = layer(arguments)) return scene->addChild(content);
            // Unless what could not be shown has led elsewhere: then this scene never runs.
            scene->scheduleOnce("nothing to show", 0, [](float) { goHome(); });
        });
    });
}
