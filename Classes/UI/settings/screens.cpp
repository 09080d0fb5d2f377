#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/settings/report_view.h"
#include "Classes/UI/settings/setting_view.h"
#include "engine/app/director.h"

void addSettings() {
    addLoadedScreen(
        "SettingScene", [] { return std::vector<unsigned>(); },
        [](const auto&) { return SettingView::create(); });
    engine::addScreen("ReportView", [](const auto&) {
        constexpr int overPanels = 1000;
        if (engine::Scene* scene = engine::director().runningScene())
            scene->addChild(ReportView::create(), overPanels);
    });
}
