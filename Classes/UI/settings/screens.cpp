/*
 * Registers the settings screen and two forms by name. The settings screen needs no pictures
 * loaded first, while a form becomes a child of the running scene at order 1000, and nothing is
 * made when no scene is running.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/settings/bind_mobile_layer.h"
#include "Classes/UI/settings/report_view.h"
#include "Classes/UI/settings/setting_view.h"
#include "engine/app/director.h"

namespace {

// Over whatever screen is up.
template <class Form>
void addForm(const char* name) {
    engine::addScreen(name, [](const engine::ScreenArguments&) {
        constexpr int overPanels = 1000;
        if (engine::Scene* scene = engine::director().runningScene())
            scene->addChild(Form::create(), overPanels);
    });
}

}  // namespace

void addSettings() {
    addLoadedScreen(screens::settings, noPictures, [](const auto&) { return SettingView::create(); });
    addForm<ReportView>("ReportView");
    addForm<QXMobileBindingPanle>("QXMobileBindingPanle");
}
