/*
 * Deals a card for each model id that was added, over a dark layer with a heading and a sound, and
 * lets a tap close it at the end. The ids have to be in before the layer is entered, since onEnter
 * takes places, scales and delays from their number.
 */
#include "Classes/UI/card/new_generals.h"

#include <algorithm>

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/util/qx_vol.h"
#include "engine/action/actions.h"

using namespace engine;

namespace {

constexpr size_t inRow = 5;
constexpr int overScreen = 1000;
constexpr float between = 0.18f;  // seconds

}  // namespace

bool NewGenerals::init() {
    setZ(overScreen);
    addChild(ColourLayer::create({8, 6, 4, 235}));
    return QXBlockTouchLayer::init();
}

void NewGenerals::onEnter() {
    QXBlockTouchLayer::onEnter();
    // The heading's tag shows that the cards were dealt, so entering again deals none twice.
    if (childByTag(1) || models_.empty()) return;
    const auto count = static_cast<int>(models_.size());
    const std::string name = CardModel(models_.front()).getCardName();
    addText(this, count == 1 ? name + gameText("GENERAL_JOINS") : gameText("GENERALS_JOIN", {count}),
            {512, 700}, look::title.sized(38))
        ->setTag(1);
    for (size_t place = 0; place < models_.size(); ++place) deal(models_[place], place);
    QXVol::playEffect(VOL_CARD_LVL_UP);
    // The last card starts after count steps and grows for 0.3 seconds. With 5 cards it lies still
    // at 1.2 seconds, and the tap works from 1.26.
    scheduleOnce("dealt", between * static_cast<float>(count + 2), [this](float) {
        addText(this, gameText("HOUSE_TAP_TO_CLOSE"), {512, 44}, look::quiet);
        setTouchRemove(true);
    });
}

void NewGenerals::deal(int modelId, size_t place) {
    constexpr float apart = 180, rowHeight = 270, alone = 1.1f, together = 0.56f, swing = 1.15f;
    QXCard* card = QXCard::createModelCard(modelId);
    if (!card) return;
    const size_t rows = (models_.size() + inRow - 1) / inRow, row = place / inRow;
    // Each row is centred by itself: of 7 cards the second row holds 2, at offsets -0.5 and 0.5,
    // so at 422 and 602.
    const size_t neighbours = std::min(models_.size() - row * inRow, inRow);
    const auto offset = [](size_t at, size_t of) {
        return static_cast<float>(at) - static_cast<float>(of - 1) / 2;
    };
    const float scale = models_.size() == 1 ? alone : together;
    card->setAnchor({0.5f, 0.5f});
    card->setPosition({512 + offset(place % inRow, neighbours) * apart, 370 - offset(row, rows) * rowHeight});
    card->setScale(0);
    card->runAction(sequence({delay(between * static_cast<float>(place + 1)), scaleTo(0.2f, scale * swing),
                              scaleTo(0.1f, scale)}));
    addChild(card);
}
