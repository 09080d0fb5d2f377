// What the battle and the player's fingers tell the edge of the screen.

#include "Classes/UI/components/screen_parts.h"
#include "Classes/battle/control/build_dlg.h"
#include "Classes/battle/control/info_layers.h"
#include "Classes/battle/control/qx_hud.h"
#include "Classes/battle/view/game_layer.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"

using namespace engine;

void QXHUD::buildingTapped(Building& building) {
    constexpr int ringTag = 10;
    // Comes before the checks, so a tap on any building, even a foreign one, closes the open ring.
    closeRing();
    if (building.getOwner() != OWNER_PLAYER || building.outOfService()) return;
    const Vec2 at = field_->getMapNode()->toWorld(building.getPosition());
    if (building.isLocked()) return warn(this, "TXT_EMPTYINVALID", at);
    ring_ = BuildDlg::create(building, at);
    ring_->onNoCapacity([this] {
        // The figure twinkles at each failed attempt, but the help layer comes once. The flag is
        // tested last, so it is spent only when the layer is really shown.
        setHumanTwinkle();
        const bool isNew = isMode(PVE_MODE_CHAPTER) && GameGlobal::instance()->g_chapter_id < 3;
        if (isNew && !GameGlobal::instance()->players[OWNER_PLAYER].checkEmptyLand() &&
            !std::exchange(toldCapacity_, true))
            parent()->addChild(GameHelpInfoLayer::create(GameHelpInfoLayer::noMoreTroops), 1);
    });
    addChild(ring_, 1, ringTag);
    tutorial("open_build_dlg");
}

void QXHUD::closeRing() {
    // ring_ is emptied before the removal, and the local reference keeps the ring alive until that
    // is done. With no ring open nothing happens.
    if (const Ref<BuildDlg> ring = std::exchange(ring_, nullptr)) ring->removeFromParent();
}

void QXHUD::buildingGone(Building& building) {
    // Also reached through ownerChanged, so a ring never stays on a building that has changed
    // hands.
    if (ring_ && &ring_->building() == &building) closeRing();
}

void QXHUD::notice(const char* name) { showNotice(gameText(name)); }
void QXHUD::tutorial(const char* event) { QX2GuideManager::getInstance()->trigged(event); }

void QXHUD::timeLeft(int seconds) {
    constexpr int mayLeave = 600;
    constexpr char event[] = "point3_run_time_600";
    setTimeString(seconds);
    // A beginner first has a look around.
    if (!QX2GuideManager::getInstance()->waitsFor(event)) return;
    // While the guide waits, the pause button is hidden at 601 seconds and shown at 600, when the
    // guide is told as well.
    setShown(pauseTag, seconds <= mayLeave);
    if (seconds <= mayLeave) tutorial(event);
}

void QXHUD::newSoldiers(SoldierModel& soldier) {
    const GameGlobal* global = GameGlobal::instance();
    if (isMode(PVE_MODE_CHAPTER) && global->g_chapter_id == 1) return;
    const bool known = std::any_of(newSoldiers_.begin(), newSoldiers_.end(),
                                   [&](const auto& other) { return other == &soldier; });
    // A soldier is listed once, compared by address; the button is shown either way.
    if (!known) newSoldiers_.emplace_back(&soldier);
    setShown(soldiersTag, true);
}

void QXHUD::screenText(const std::string& text, int line) {
    constexpr int firstTag = 500;
    constexpr float firstAt = 560, height = 24;
    const int tag = firstTag + line;
    removeChildByTag(tag);
    addText(this, text, {512, firstAt - height * static_cast<float>(line)}, {18})->setTag(tag);
}

void QXHUD::stateChanged(BattleState state) {
    if (state == BATTLE_OVER) {
        closeRing();
        // Drops a skill still being aimed, as the battle is over. The menu buttons stay off until
        // the result is reported.
        hands_->setSkill(nullptr);
        setMenuEnable(false);
    } else if (state == BATTLE_REPORTED) {
        setMenuEnable(true);
        result_.show();
    }
}
