// Actions, picture sequences, particles and cut-out animations.

#include "Classes/UI/workbench/pages.h"
#include "engine/action/actions.h"
#include "engine/anim/animation.h"
#include "engine/render/particles.h"
#include "engine/render/sprite.h"

using namespace engine;

namespace workbench {
namespace {

// Shows actions on a sprite, a walk from a sheet of frames, particles, and animations that play
// named sections, all on one page. The table of movements pairs a name with a function that makes
// the action, so it can be constant and each sprite gets an action of its own. Actions run in
// repeatForever and animations are set to repeat, so the page keeps moving without further calls.
struct Movement {
    const char* name;
    TimedAction* (*make)();
};

// Each movement ends in the state it began with, such as 50 up and 50 down or a full turn of 360.
// Otherwise the sprite would drift or jump when repeatForever starts it again.
constexpr Movement movements[] = {
    {"there and back",
     [] {
         return sequence({moveBy(1, {0, 50}), moveBy(1, {0, -50})});
     }},
    {"eased",
     [] {
         return sequence({easeOut(moveBy(1, {0, 50}), 2.5f), easeIn(moveBy(1, {0, -50}), 2.5f)});
     }},
    {"hop",
     [] {
         return sequence({jumpBy(1, {}, 60, 2), delay(0.5f)});
     }},
    {"breathe",
     [] {
         return sequence({scaleTo(0.6f, 1.3f), scaleTo(0.6f, 1)});
     }},
    {"blink",
     [] {
         return sequence({fadeOut(0.5f), fadeIn(0.5f)});
     }},
    {"turn", [] { return rotateBy(2, 360); }},
};

void addMovements(Node* page) {
    for (size_t i = 0; i < std::size(movements); ++i) {
        const float x = 80 + 130 * static_cast<float>(i);
        put(page, Sprite::create("sample/icon_sword.png"), {x, 640})
            ->runAction(repeatForever(movements[i].make()));
        addCaption(page, movements[i].name, {x, 570});
    }
}

void addWalker(Node* page) {
    frames().loadSheet("sample/soldier.plist");
    std::vector<Ref<SpriteFrame>> steps;
    // The pictures count from one. Eight of them at 0.1 make a round of 0.8 seconds.
    for (int i = 1; i <= 8; ++i) steps.emplace_back(frames().find("walk_" + std::to_string(i) + ".png"));
    // The sprite begins with the first frame, so the list must not be empty.
    put(page, Sprite::createWith(steps.front().get()), {100, 450})
        ->runAction(repeatForever(animate(steps, 0.1f)));
    addCaption(page, "sheet", {100, 380});
}

void addAnimations(Node* page) {
    constexpr const char* sections[] = {"idle", "walk", "superattack", "die"};
    for (size_t i = 0; i < std::size(sections); ++i) {
        const float x = 110 + 200 * static_cast<float>(i);
        Animation* general = Animation::create("sample/general.sam");
        // Leaves the loop for good, because all sections come from the same file.
        if (!general) return;
        // Anchored at the middle of the lower edge, so that all sections stand on the same line,
        // whatever their height.
        general->setAnchor({0.5f, 0});
        general->setRepeating(true);
        general->playSection(sections[i]);
        put(page, general, {x, 90});
        addCaption(page, sections[i], {x, 60});
    }
}

}  // namespace

Node* motionPage() {
    Node* page = Node::create();
    addMovements(page);
    addWalker(page);
    put(page, ParticleSystem::create("particle/fire/particle_fire1.plist"), {330, 420});
    addCaption(page, "particles", {330, 380});
    // Without the animation its caption is left out too, and the rest of the page is still built.
    if (Animation* spearman = Animation::create("sample/spearman.sam")) {
        spearman->setAnchor({0.5f, 0});
        spearman->setRepeating(true);
        spearman->playSection("attack1");
        put(page, spearman, {560, 400});
        addCaption(page, "animation", {560, 380});
    }
    addAnimations(page);
    return page;
}

}  // namespace workbench
