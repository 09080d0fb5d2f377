/*
 * Shows a titled page whose one panel says, by its text, that alliances come later.
 */
#include "Classes/UI/everyday/qx_allian_layer.h"

#include "Classes/UI/components/page.h"

bool QXAllianLayer::init() {
    constexpr engine::Size size{620, 220};
    constexpr engine::Vec2 middle{512, 384};
    addPage(this, gameText("ALLIANCE_TITLE"));
    addPanel(this, middle, size);
    addText(this, gameText("ALLIANCE_LATER"), middle, look::heading.wrapped(size.width - 60));
    return true;
}
