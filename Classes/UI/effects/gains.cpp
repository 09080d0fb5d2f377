/*
 * Sums up rewards by id and shows them in two ways: as a row of icons with counts, or as lines
 * handed to the effect manager between a begin and an end. The sign of an id decides where its
 * name comes from and whether an "x" stands before its count.
 */
#include "Classes/UI/effects/gains.h"

#include <algorithm>

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/owned_goods.h"
#include "Classes/util/amount_text.h"

void addGain(Gains& gains, int id, int count) {
    const auto known =
        std::find_if(gains.begin(), gains.end(), [=](const PairObject& each) { return each.id == id; });
    if (known != gains.end())
        known->value += count;
    else if (count > 0)
        gains.push_back({id, count});
}

std::string gainName(int id) { return id < 0 ? QXModelIcon::getName(id) : goodsName(id); }

float addGains(engine::Node* parent, const Gains& gains, engine::Vec2 at, float room) {
    constexpr float scale = 0.55f, gap = 6, betweenGains = 22;
    engine::Node* row = engine::Node::create();
    row->setPosition(at);
    parent->addChild(row);
    float x = 0;
    for (const PairObject& each : gains) {
        engine::Node* icon = QXModelIcon::getModelIcon(each.id, 0, false);
        icon->setAnchor({0, 0.5f});
        icon->setScale(scale);
        icon->setPosition({x, 0});
        row->addChild(icon);
        x += icon->contentSize().width * scale + gap;
        const std::string count = (each.id < 0 ? "" : "x") + amountText(each.value);
        x += addLeftText(row, count, {x, 0}, look::good)->contentSize().width + betweenGains;
    }
    // x is the full width before scaling: at 1000 with a room of 740 the row shrinks to 0.74. The
    // floor of 1 keeps an empty row from dividing by zero.
    row->setScale(std::min(1.0f, room / std::max(x, 1.0f)));
    return at.x + std::min(x, room);
}

void tellGains(const Gains& gains) {
    constexpr engine::Vec2 at{512, 484};
    effects().beginGetPrize(at.x, at.y);
    for (const PairObject& each : gains) {
        // Coins have a text of their own. The others need a name, and an id whose name is empty
        // gets no line.
        if (each.id == gain::coins)
            effects().addGetPrizeMoney(each.value);
        else if (const std::string name = gainName(each.id); !name.empty())
            effects().addGetPrizeItem(name, each.value);
    }
    effects().endGetPrize();
}
