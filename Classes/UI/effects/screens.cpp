/*
 * Registers the level-up screen: opening it queues an effect for the level in its first argument.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/effects/gain_effects.h"
#include "Classes/util/front.h"

void addEffects() {
    engine::addScreen(screens::levelUp, [](const engine::ScreenArguments& arguments) {
        effects().addEffect(QXLevelUpEffectLayer::create(engine::argumentAt(arguments, 0).integer()));
    });
}
