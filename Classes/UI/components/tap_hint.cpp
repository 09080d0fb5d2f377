/*
 * Adds a text that fades down and up again without end, in rounds of 1.8 seconds.
 */
#include "Classes/UI/components/tap_hint.h"

#include "Classes/UI/components/screen_parts.h"
#include "engine/action/actions.h"

void addTapHint(engine::Node* parent, engine::Vec2 rightEnd, int z) {
    constexpr float blink = 0.6f;
    constexpr int dim = 90;
    engine::Label* hint =
        addText(parent, gameText("TAP_TO_GO_ON"), rightEnd, look::quiet.coloured(look::golden));
    // The point is the text's right end, so longer translations grow to the left.
    hint->setAnchor({1, 0.5f});
    hint->setZ(z);
    hint->runAction(engine::repeatForever(
        engine::sequence({engine::fadeTo(blink, dim), engine::fadeTo(blink, 255), engine::delay(blink)})));
}
