/*
 * Leads the player through one main step over a scene. On entering, the first step is chosen and
 * shown if it belongs here. Showing a step sets the manager's position, builds a node and observes
 * the step's event; when that comes, the node is taken down and the next sub step shown, until
 * none is left and the owner is told. Node and observation begin and end together, so a step is
 * left only by way of takeNode.
 */
#include "Classes/guide/qx2_guide_layer.h"

#include "Classes/guide/first_battles.h"
#include "Classes/guide/guide_nodes.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/platform/metaps_wrapper.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/app/director.h"
#include "engine/base/log.h"
#include "engine/base/notices.h"

namespace {

constexpr char battleRuns[] = "start_game_layer", skipped[] = "empty", victory[] = "game_win";

void showSidePictures(const std::string& name) {
    if (name.empty()) return;
    platform().popAdapterViewStack();
    platform().luaaddJuanZhou("shipei/" + name + "_1.jpg", "shipei/" + name + "_2.jpg");
}

const QX2GuideData* firstStep() {
    // A step that waits for "empty" is passed over with the rest of its main step: from 3, 1 the
    // choice falls on 4, 1. Null means that the tables hold nothing more, which onEntered counts
    // as the finish.
    const int main = guideManager().getMainStep();
    const QX2GuideData* step = guideManager().getGuideData(main, guideManager().getSubStep());
    return step && step->trigger == skipped ? guideManager().getGuideData(main + 1, 1) : step;
}

// Whoever has lost a battle in the midst of a lesson would be asked in the hub to tap what is not there.
bool belongsHere(const QX2GuideData& step) {
    return step.isInBattle == (GameGlobal::instance()->gScene != nullptr);
}

}  // namespace

bool QX2GuideLayer::init(QX2GuideDelegate* owner) {
    owner_ = owner;
    return true;
}

void QX2GuideLayer::onEntered() {
    Layer::onEntered();
    if (!guideManager().isLoadedData()) return;
    const bool isTaughtHere = findLessonOfScene();
    const QX2GuideData* step = firstStep();
    if (!step)
        MetapsWrapper::trackEventWithCategory("tutorial", "finish");
    else if (isTaughtHere && belongsHere(*step))
        loadGuideData(*step);
    setTouchEnabled(true);
    // A step can be on show before the battle starts, so its wish to pause is told again once the
    // battle runs.
    engine::notices().observe(this, battleRuns, [this](const auto&) {
        if (node_) pauseBattle();
    });
}

void QX2GuideLayer::onLeave() {
    engine::notices().ignore(this, battleRuns);
    removeNode();
    Layer::onLeave();
}

// The next lesson belongs to the scene to which this one has led: no other door may win over it.
bool QX2GuideLayer::touchBegan(engine::Touch* touch) {
    const bool leads = !isGuiding() && !guideManager().isGuideOver() && engine::director().changesScene();
    if (!leads) return GuideOverlay::touchBegan(touch);
    // This finger was never entered among the followed ones, so it is kept from the game.
    setSwallow(touch);
    return true;
}

void QX2GuideLayer::loadGuideData(const QX2GuideData& step) {
    engine::logf("loadGuideData : top:%d bottom%d", GameGlobal::instance()->getScreenFixTopHeight(false),
                 GameGlobal::instance()->getScreenFixBottomHeight(false));
    guideManager().setCurGuideStep(step);
    node_ = QX2GuideNode::create(step, *this);
    addChild(node_);
    engine::notices().observe(this, step.trigger, [this](const auto&) { goOn(); });
    // Also told when the step does not pause: that is what lets the battle go on after one that
    // did.
    pauseBattle();
    showSidePictures(step.sidePictures);
}

void QX2GuideLayer::pauseBattle() {
    if (const auto owner = owner_.hold()) owner->pauseForGuide(node_->step().pausesGame);
}

// Empties node_ first, so that whatever runs meanwhile finds no step on show. The returned
// reference keeps the node alive after it has left its parent, since callers still read its step.
engine::Ref<QX2GuideNode> QX2GuideLayer::takeNode() {
    engine::Ref<QX2GuideNode> node = std::exchange(node_, nullptr);
    if (!node) return node;
    engine::notices().ignore(this, node->step().trigger);
    node->removeFromParent();
    return node;
}

// The player has seen it, also when he leaves in its midst.
void QX2GuideLayer::removeNode() {
    const engine::Ref<QX2GuideNode> node = takeNode();
    // A key step of main step 3 stores 4, 1 at once, even if more sub steps of 3 follow.
    if (node && node->step().isKeyStep)
        GameGlobal::instance()->setGuide2Step(static_cast<short>(node->step().mainStep + 1), 1);
}

void QX2GuideLayer::goOn() {
    // A script may have put another layer over the same scene.
    if (guideManager().getGuideLayer() != this || !node_) return;
    // The owner may drop this layer while it answers finishMainStep.
    const engine::Ref<QX2GuideLayer> self = this;
    // Looked up before removeNode, which empties node_. The pointer leads into the manager's
    // tables, not into the node, so it outlasts it.
    const QX2GuideData* next = guideManager().getGuideData(node_->step().mainStep, node_->step().subStep + 1);
    removeNode();
    if (next) return loadGuideData(*next);
    // The position moves on before the owner hears of it, so that a scene it opens begins with the
    // next main step.
    guideManager().finishMainStep();
    if (const auto owner = owner_.hold()) owner->finishMainStep();
}

void QX2GuideLayer::battleEnded(bool won) {
    if (!node_) return;
    const int main = node_->step().mainStep, present = node_->step().subStep;
    if (!won) {
        // Whoever has lost is taught again, also when it is the server that says so.
        takeNode();
        // With takeNode instead of removeNode above, a key step is not recorded as done by a
        // defeat.
        return guideManager().setStep(static_cast<short>(main), 1);
    }
    // Walks on to the step that waits for the victory and shows the one behind it: from sub step
    // 3, with "game_win" at 5, it goes straight to 6. If no such step lies ahead, or none follows
    // it, the present one stays.
    const QX2GuideData* last = guideManager().getGuideData(main, present);
    while (last && last->trigger != victory) last = guideManager().getGuideData(main, last->subStep + 1);
    if (last) last = guideManager().getGuideData(main, last->subStep + 1);
    if (!last || last->subStep == present) return;
    removeNode();
    loadGuideData(*last);
}
