/*
 * Builds one gate as a column around gate.x: the picture is the button, the title stands at 580,
 * and the text at 212 wraps at 290 to fit its band of 330.
 */
#include "Classes/UI/components/gate.h"

#include "Classes/UI/components/page.h"

void addGate(engine::Node* screen, const Gate& gate, std::function<void()> open) {
    constexpr float middle = 390, signAbove = 190, textBelow = -178, room = 290;
    constexpr engine::Size frame = {366, 476}, band = {330, 70};
    addPanel(screen, {gate.x, middle}, frame);
    addButton(screen, {gate.picture, {gate.x, middle}}, std::move(open));
    addTitle(screen, gameText(gate.title), {gate.x, middle + signAbove});
    addPanel(screen, {gate.x, middle + textBelow}, band);
    addText(screen, gameText(gate.about), {gate.x, middle + textBelow}, look::body.wrapped(room));
}
