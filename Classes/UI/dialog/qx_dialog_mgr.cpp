/*
 * Keeps a stack of panels, with one layer that takes the touches from the screen beneath, and
 * shows passing notices over the running scene. pushDialog() brings the blocking layer along when
 * it is needed, and the pop that empties the stack takes it off. Panels and blocker are held
 * weakly in one shared Open, so a panel that went with its screen keeps its entry until it is
 * popped. The notices are not on the stack; their own actions remove them.
 */
#include "Classes/UI/dialog/qx_dialog_mgr.h"

#include <limits>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/screen_parts.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

namespace {

constexpr float fadeSeconds = 0.5f, riseSeconds = 1, readSeconds = 2;

// They belong to the screens that they are on, and may go with them.
struct Open {
    std::vector<engine::Weak<engine::Node>> panels;
    engine::Weak<QXBlockTouchLayer> blocker;
};
Open& open() {
    static Open shared;
    return shared;
}

void removeTop() {
    // The reference keeps the panel alive through its removal. Its entry goes first, so whatever
    // runs as it leaves sees the shorter stack.
    const engine::Ref<engine::Node> panel = open().panels.back().get();
    open().panels.pop_back();
    if (panel) panel->removeFromParent();
}

}  // namespace

void QXDialogMgr::pushDialog(engine::Node* parent, engine::Node* panel, engine::Vec2 position, int z) {
    const QXBlockTouchLayer* blocker = open().blocker.get();
    // A blocker on stage serves panels of other parents too. One off stage is kept only if it is
    // already in this parent, which may not be on stage yet. A new one is added before the panel,
    // so that it lies beneath at equal z.
    if (!blocker || (!blocker->running() && blocker->parent() != parent)) setBlockLayerParent(parent);
    panel->setPosition(position);
    parent->addChild(panel, z);
    open().panels.emplace_back(panel);
}

void QXDialogMgr::popDialog() {
    if (!open().panels.empty()) removeTop();
    if (open().panels.empty()) setBlockLayerParent(nullptr);
}

void QXDialogMgr::popAllDialog() {
    while (!open().panels.empty()) removeTop();
    setBlockLayerParent(nullptr);
}

void QXDialogMgr::setBlockLayerParent(engine::Node* parent) {
    if (open().blocker) open().blocker->removeFromParent();
    if (!parent) return;
    QXBlockTouchLayer* blocker = QXBlockTouchLayer::create();
    parent->addChild(blocker);
    open().blocker = blocker;
}

void QXFloatTipsMgr::addFloatText(const std::string& text, float fontSize, engine::Colour colour,
                                  engine::Vec2 position) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    engine::Node* band = createBand(text, {fontSize, colour});
    const float half = band->contentSize().width / 2, right = engine::director().windowSize().width;
    // Keeps the band within the window: if it is 200 wide and the window 960, x = 930 becomes 860
    // and x = 20 becomes 100. A band wider than the window starts at the left edge, as max has the
    // last word.
    band->setPosition({std::max(half, std::min(position.x, right - half)), position.y});
    scene->addChild(band, std::numeric_limits<int>::max());
    setOpacityOfAll(band, 0);
    band->runAction(
        engine::sequence({fadeOfAll(fadeSeconds, 0, 255), engine::moveBy(riseSeconds, {0, 3 * fontSize}),
                          fadeOfAll(fadeSeconds, 255, 0), engine::removeSelf()}));
}

void QXFloatTipsMgr::addAutoHideDlg(const std::string& text, int z) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene) return;
    QXBlockTouchLayer* blocker = QXBlockTouchLayer::create();
    scene->addChild(blocker, z);
    const engine::Rect window({}, engine::director().windowSize());
    engine::Sprite* frame = addPicture(blocker, {"ui/dialog/kuang01.png", window.centre()});
    const engine::Rect inside({}, frame->contentSize());
    addText(frame, text, inside.centre(), {24, {}, inside.size.width * 0.8f});
    setOpacityOfAll(frame, 0);
    // The action runs on the frame but removes the blocker, its parent: if only the frame went,
    // the layer would go on taking touches.
    frame->runAction(engine::sequence({fadeOfAll(fadeSeconds, 0, 255), engine::delay(readSeconds),
                                       fadeOfAll(fadeSeconds, 255, 0),
                                       engine::call([blocker] { blocker->removeFromParent(); })}));
}
