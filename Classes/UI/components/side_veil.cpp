/*
 * Darkens the pictures beside the game while dialogs are open. Each veil enters itself in a shared
 * list when it comes on stage and leaves it when it goes; both events, and a notice that the sides
 * have changed, work out the common shade anew.
 */
#include "Classes/UI/components/side_veil.h"

#include <algorithm>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "engine/base/notices.h"
#include "engine/scene/layer.h"

namespace {

std::vector<const SideVeil*> present;

}  // namespace

engine::Node* addVeil(engine::Node* dialog) {
    constexpr engine::ColourA night{6, 4, 10, 165};
    engine::Node* veil = engine::ColourLayer::create(night);
    veil->addChild(SideVeil::create(night.a));
    dialog->addChild(veil);
    return veil;
}

// The light let through is multiplied: two veils of 165 leave 0.35 each, 0.12 together, which
// gives an opacity of about 223.
void SideVeil::darken() {
    constexpr float black = 255;
    float light = 1;
    for (const SideVeil* veil : present)
        if (veil->pictures_ == platform().pairsOfPictures())
            light *= 1 - static_cast<float>(veil->opacity()) / black;
    platform().setMengColor(0, 0, 0, black * (1 - light));
}

bool SideVeil::init(int opacity) {
    setOpacity(opacity);
    return true;
}

void SideVeil::onEnter() {
    Node::onEnter();
    pictures_ = platform().pairsOfPictures();
    present.push_back(this);
    engine::notices().observe(this, "NOTIFY_SIDES_CHANGED", [](const engine::Payload&) { darken(); });
    darken();
    letGoBeneath();
}

void SideVeil::onLeave() {
    engine::notices().ignoreAll(this);
    present.erase(std::remove(present.begin(), present.end(), this), present.end());
    darken();
    Node::onLeave();
}
