/*
 * Registers the guild's screens, each with a function that builds it from loosely typed arguments.
 * The arguments are turned into a sub tab, a gift or a guard here, so the views themselves get
 * typed values.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/donate_cards.h"
#include "Classes/UI/guild/guard_formation.h"
#include "Classes/UI/guild/guild_view.h"
#include "Classes/model/guild_script.h"

namespace {

CardGift cardGift(const engine::ScreenArguments& arguments) {
    const bool isForGuard = engine::argumentAt(arguments, 0).integer() == cardsForGuard;
    const int guard = engine::argumentAt(arguments, 1).integer();
    if (!isForGuard) return {cardsForGuild, 0, models().getMyGangRes()->info().gangname()};
    // Only a gift for a guard needs the rules and an NPCEntity for the name; the guild's name is
    // taken from the stored standing.
    runGuildRules();
    return {cardsForGuard, guard, NPCEntity::create(guard, false)->name};
}

}  // namespace

void addGuildScreens() {
    addLoadedScreen(screens::guild, noPictures, [](const engine::ScreenArguments& arguments) {
        const int subTab = engine::argumentAt(arguments, 0).integer();
        // Checked before the cast, since the argument can be any number; those outside the range
        // open the members.
        const bool isKnown = subTab >= guildActivities && subTab <= guildOptions;
        return GuildView::create(isKnown ? static_cast<MYGUILD_SUBTAB_TAG>(subTab) : guildMembers);
    });
    addLoadedScreen(guildCards, cardPictures, [](const engine::ScreenArguments& arguments) {
        return DonateCardsChooseView::create(cardGift(arguments));
    });
    addLoadedScreen(guardLineUp, cardPictures, [](const engine::ScreenArguments& arguments) -> engine::Node* {
        // The cast gives null for a missing object as well as for one of another type, and then no
        // layer is made.
        auto* guard = dynamic_cast<NPCEntity*>(engine::argumentAt(arguments, 0).object());
        return guard ? QXGuardCardConfigLayer::create(*guard) : nullptr;
    });
}
