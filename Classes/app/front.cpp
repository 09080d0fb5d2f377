// The screens' answers to what the core asks.

#include "Classes/util/front.h"

#include "Classes/UI/components/qx_net_loading_view.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/app/screens.h"
#include "Classes/guide/first_battles.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "engine/app/director.h"

namespace {

class GameFront : public Front {
  public:
    void popTip(const std::string& markup, TipKind kind) override { QXDialogTips::popTips(markup, kind); }
    void showMessage(const std::string& text) override {
        constexpr int aboveEverything = 10000;
        // The second argument puts the message above whatever else is stacked in the same place.
        QXFloatTipsMgr::addAutoHideDlg(text, aboveEverything);
    }
    void showPrize(const std::string& text) override {
        const engine::Vec2 middle = engine::windowCentre();
        // A single prize still goes through begin, add and end in that order, and it appears at
        // the centre of the window.
        effects().beginGetPrize(middle.x, middle.y);
        effects().addGetPrize(text);
        effects().endGetPrize();
    }
    void awaitReply(bool awaited) override {
        // There may be no spinner: addScreens installs this object before addSpinner runs, and
        // creating the spinner can fail. The request then passes without effect.
        if (QXNetLoadingView* spinner = GameGlobal::instance()->getNetloadingView())
            spinner->setQXActive(awaited);
    }
    void playerForgotten() override { QX2GuideManager::getInstance()->clear(); }
    bool leadNewPlayer() override { return goOnWithTutorial(); }
    // Both tutorials may have a step that waits for this.
    void hubIsIdle() override {
        constexpr char trigger[] = "main_layer_start_ok";
        QX2GuideManager* tutorial = QX2GuideManager::getInstance();
        // The trigger is passed on only if the tutorial is waiting for it, so an idle hub during
        // another step changes nothing here.
        if (tutorial->waitsFor(trigger)) tutorial->trigged(trigger);
    }
};

}  // namespace

void addScreens() {
    // Static, because Front::set receives only a pointer and the object has to outlive this call.
    // It holds no state of its own; each answer looks up the manager or view it needs at that
    // moment.
    static GameFront front;
    Front::set(&front);
    addLoginScreens();
    addHubScreens();
    addCampaignScreens();
    addLineUpScreens();
    addHandbookScreens();
    addEquipmentScreens();
    addSmithScreens();
    addGemScreens();
    addSkillScreens();
    addHouseScreens();
    addDialogs();
    addEffects();
    addProfiles();
    addSettings();
    addMailScreens();
    addMissionScreens();
    addEverydayScreens();
    addNotices();
    addBattle();
    addReplay();
    addLadderScreens();
    addSeasonScreens();
    addSeasonResults();
    addEvents();
    addGuildScreens();
    addGuildGames();
    addFriendScreens();
    addChat();
    addScriptScreens();
    addGuideScreens();
    addWorkbench();
}
