/*
 * Registers the login screens under their names, so that other code can open them without knowing
 * their classes; addLoginScreens has to run before one is asked for.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/login/account_forms.h"
#include "Classes/UI/login/had_login.h"
#include "Classes/UI/login/server_info_layer.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

// Form needs a create without arguments; whatever arguments the caller passes are ignored.
template <class Form>
void addForm(const char* name) {
    engine::addScreen(name, [](const engine::ScreenArguments&) {
        engine::director().replaceScene(engine::Scene::createWith(Form::create()));
    });
}

}  // namespace

void addLoginScreens() {
    engine::addScreen(screens::login, [](const engine::ScreenArguments&) { HadLogin::show(); });
    engine::addScreen(screens::serverList, [](const engine::ScreenArguments&) {
        engine::director().runScene(
            engine::Scene::createWith(ServerInfoLayer::create(ServerInfoLayer::R_LANDING)));
    });
    addForm<LoginScene>("LoginScene");
    addForm<RegLayer>("RegLayer");
    addForm<ChooseServerLayer>("ChooseServerLayer");
}
