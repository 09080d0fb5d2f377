/*
 * Each layer hears from its animation when a section ends, and then leaves, lets a tap close it,
 * or plays the section again. The replaying ones find the animation among their children, where
 * playOver puts it.
 */
#include "Classes/UI/components/qx_anim_layers.h"

#include <random>

#include "Classes/config/qx_res_mgr.h"

namespace {

// Between two and five seconds; the game's own dice decide fights and are not for this.
float randomRest() {
    // Shared by all layers and seeded the same way in each run, so the rests come in the same
    // order every time.
    static std::minstd_rand dice;
    return std::uniform_real_distribution<float>(2, 5)(dice);
}

void playAgain(const engine::Node& layer, const std::string& section) {
    for (const auto& child : layer.children()) {
        if (auto* animation = dynamic_cast<engine::Animation*>(child.get())) animation->playSection(section);
    }
}

}  // namespace

void QXSuperAnimLayer::onSectionEnd(int, const std::string&) { removeFromParent(); }

void QXBlockSuperAnimLayer::onSectionEnd(int id, const std::string& section) {
    // The delegate may drop the last other reference to this layer, which is still needed for the
    // removal below.
    const engine::Ref<QXBlockSuperAnimLayer> self(this);
    if (auto delegate = delegate_.hold()) delegate->OnUIAnimSectionEnd(id, section);
    removeFromParent();
}

bool QXSuperAnimLayerOneClick::touchBegan(engine::Touch*) {
    if (tapCloses_) removeFromParent();
    return true;
}

void RepeatSuperAnimLayer::onSectionEnd(int id, const std::string& section) {
    playAgain(*this, section);
    if (auto delegate = delegate_.hold()) delegate->OnUIAnimSectionEnd(id, section);
}

void RepeatSpeedSuperAnimLayer::onEnter() {
    Layer::onEnter();
    // The interval is drawn once on entering, and the timer does not wait for the section. With 3
    // seconds, a section that ends 1 second after a tick rests for 2.
    schedule("play again", randomRest(), [this](float) {
        // Emptied as it is read, so a tick in the middle of a section does nothing.
        if (!ended_.empty()) playAgain(*this, std::exchange(ended_, {}));
    });
}

void RepeatSpeedSuperAnimLayer::onSectionEnd(int, const std::string& section) { ended_ = section; }

RepeatSuperAnimLayer* addGlow(engine::Node* node) {
    return playOver<RepeatSuperAnimLayer>(node, sharedFile(effectsGroup, "effect/icon_anim/icon_anim.sam"),
                                          "1");
}
