// How the player hears of what he has gained. The large ones need the groups of a player who is in the game.

#include "Classes/UI/effects/gain_effects.h"
#include "Classes/UI/workbench/pages.h"

using namespace engine;

namespace workbench {
namespace {

void showPrizes() {
    effects().beginGetPrize(612, 484);
    effects().addGetPrizeMoney(1500);
    effects().addGetPrizeItem("Bandage", 3);
    effects().addGetPrizeItem("Star Stone", 1);
    effects().addGetPrizeItem("Iron Ore", 12);
    effects().addGetPrizeItem("Rebirth Pill", 2);
    effects().addGetPrize("And the thanks of the village");
    effects().endGetPrize();
}

}  // namespace

Node* gainsPage() {
    Node* page = Node::create();
    effects().openEffect(EFFECT_ALL);
    addButton(page, "Prizes", {160, 680}, showPrizes);
    addButton(page, "Level up", {412, 680}, [] { effects().addEffect(QXLevelUpEffectLayer::create(12)); });
    addButton(page, "Coins", {664, 680}, [] { effects().addEffect(QXGetMoneyEffectLayer::create()); });
    return page;
}

}  // namespace workbench
