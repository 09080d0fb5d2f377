#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_view.h"

void addGuildScreens() {
    addLoadedScreen(
        screens::guild, [] { return std::vector<unsigned>(); },
        [](const engine::ScreenArguments& arguments) {
            const int subTab = engine::argumentAt(arguments, 0).integer();
            const bool isKnown = subTab >= guildActivities && subTab <= guildOptions;
            return GuildView::create(isKnown ? static_cast<MYGUILD_SUBTAB_TAG>(subTab) : guildMembers);
        });
}
