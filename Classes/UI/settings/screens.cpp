#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/settings/setting_view.h"

void addSettings() {
    addLoadedScreen(
        "SettingScene", [] { return std::vector<unsigned>(); },
        [](const auto&) { return SettingView::create(); });
}
