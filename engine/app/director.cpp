/*
 * Keeps a stack of scenes and brings its top on stage. Calls that alter the stack only mark a
 * change; advance() carries it out through changeScene(), after the touches and before posted
 * work, timers and actions. So running_ may differ from the top of the stack until then. A scene
 * is cleaned up once it has left the stack, while one that was merely covered by another stays as
 * it is.
 */
#include "engine/app/director.h"

#include <malloc.h>

#include <algorithm>

#include "engine/action/action.h"
#include "engine/base/scheduler.h"
#include "engine/render/sprite_frame.h"
#include "engine/script/script_engine.h"

namespace engine {
namespace {

// The node's own callbacks may drop the last other reference to it, hence the held one. onEnter()
// may also send it off again, and then onEntered() is left out.
void bringOn(Node* node) {
    const Ref<Node> held = node;
    node->onEnter();
    if (node->running()) node->onEntered();
}

void sendOff(Node* node) {
    const Ref<Node> held = node;
    node->onLeaving();
    node->onLeave();
}

}  // namespace

void Director::onPurge(std::function<void()> purge) { purges_.push_back(std::move(purge)); }

void Director::runScene(Scene* scene) {
    const std::vector<Ref<Scene>> before = std::exchange(stack_, {});
    pushScene(scene);
    // The running scene is still on stage; changeScene() sends it off and cleans it up. The others
    // need no leaving.
    for (const Ref<Scene>& old : before)
        if (old != running_ && old != scene) old->cleanUp();
}

void Director::replaceScene(Scene* scene) {
    if (stack_.empty()) return pushScene(scene);
    stack_.back() = scene;
    changePending_ = true;
}

void Director::pushScene(Scene* scene) {
    stack_.emplace_back(scene);
    changePending_ = true;
}

void Director::popScene() {
    if (stack_.empty()) return;
    // Asked by a scene that is being replaced already: the game does not end with it.
    if (stack_.size() == 1 && running_ && stack_.back() != running_) return;
    stack_.pop_back();
    changePending_ = true;
    if (stack_.empty()) end();
}

void Director::dropScenesBelow() {
    const auto running = std::find(stack_.rbegin(), stack_.rend(), running_);
    if (running == stack_.rend()) return;
    // base() points one past the found scene, so prev() leads to the scene itself: of A, B, C with
    // B running, only A goes. The copy keeps it alive until its cleanUp().
    const std::vector<Ref<Scene>> below(stack_.begin(), std::prev(running.base()));
    stack_.erase(stack_.begin(), std::prev(running.base()));
    for (const Ref<Scene>& old : below)
        if (std::find(stack_.begin(), stack_.end(), old) == stack_.end()) old->cleanUp();
}

bool Director::changeScene() {
    // Cleared before any callback, so a change asked for while scenes leave or enter waits for the
    // next frame.
    if (!std::exchange(changePending_, false)) return false;
    const Ref<Scene> next = stack_.empty() ? Ref<Scene>() : stack_.back();
    const Ref<Scene> old = running_;
    if (next == old) return false;
    if (old) {
        sendOff(old);
        const bool returns = std::find(stack_.begin(), stack_.end(), old) != stack_.end();
        if (!returns) old->cleanUp();
    }
    running_ = next;
    scheduler().setTimeScale(1);  // each scene has its own
    if (next) bringOn(next);
    return true;
}

void Director::setOverlay(Node* overlay) {
    const Ref<Node> old = std::exchange(overlay_, Ref<Node>(overlay));
    if (old) {
        sendOff(old);
        old->cleanUp();
    }
    if (overlay_) bringOn(overlay_);
}

void Director::startAnimation() { animating_ = true; }

void Director::advance(float seconds) {
    if (!animating_) return;
    touches().step(seconds);
    scripts().step(changeScene());
    scheduler().runPosted();
    // A pause stops timers and actions only; touches, scripts, scene changes and posted work go
    // on.
    if (!paused_) {
        scheduler().step(seconds);
        actionRunner().step(seconds * scheduler().timeScale());
    }
}

void Director::mainLoop(float seconds) {
    if (!animating_) return;
    advance(seconds);
    drawFrame();
    releaseFrameObjects();
}

void Director::purgeCaches() {
    for (const auto& purge : purges_) purge();
    frames().dropUnused();
    textures().dropUnused();  // last, as the others hold some
    ::malloc_trim(0);         // gives the gaps back to the system
}

void Director::shutDown() {
    stack_.clear();
    // With the stack empty, this makes changeScene() send the running scene off with none to
    // follow.
    changePending_ = true;
    scripts().step(changeScene());
    setOverlay(nullptr);
    scripts().shutDown();
    releaseFrameObjects();
    purgeCaches();
    changePending_ = paused_ = ended_ = false;
    animating_ = true;
    scheduler().setTimeScale(1);
}

Director& director() {
    // Never destroyed: scenes that end after main() still ask it.
    static Director& shared = *new Director;
    return shared;
}

}  // namespace engine
