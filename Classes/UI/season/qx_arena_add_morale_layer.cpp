/*
 * Draws the row of spirits, and the window with two ways to raise them: clarions from the bag, or
 * ingots. The window changes nothing itself. It reports the chosen way through the callback, and
 * setMorale() then brings the row and the clarion note up to date.
 */
#include "Classes/UI/season/qx_arena_add_morale_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/model_mgr.h"

using namespace engine;

namespace {

constexpr Size moraleSize = {640, 440};
constexpr float noteRoom = 254;
constexpr int feast = 3048;  // the picture of what ingots buy

}  // namespace

bool QXArenaMorale::init() {
    constexpr float first = 65, apart = 55, y = 35;
    addPicture(this, {"ui/arena/shiqiicon.png", {10, y}});
    for (int i = 0; i < mostSpirits; ++i) {
        const Vec2 at = {first + apart * static_cast<float>(i), y};
        addPicture(this, {"ui/arena/shiqikong.png", at});
        // Each full picture is added after the empty one at the same spot and so covers it. full_
        // keeps them from left to right, the third at 65 + 2 * 55 = 175.
        full_.push_back(addPicture(this, {"ui/arena/shiqiman.png", at}));
    }
    setMorale(0);
    return true;
}

void QXArenaMorale::setMorale(int spirits) {
    // With 3 spirits, indexes 0 to 2 show. More than five light the whole row, and a negative
    // number lights none.
    for (int i = 0; i < mostSpirits; ++i) full_[static_cast<size_t>(i)]->setVisible(i < spirits);
}

bool QXArenaAddMoraleLayer::init(const Offer& offer, std::function<void(Way)> chosen) {
    constexpr float fromMiddle = 150;
    constexpr Vec2 whyAt = {moraleSize.width / 2, 358}, moraleAt = {172, 286};
    QXBlockTouchLayer::init();
    Node* window = addWindow(this, moraleSize, gameText("SEASON_SPIRITS"));
    addText(window, gameText(offer.fullForce ? "PVP_TXT_FIGHT_CRITIC" : "PVP_TXT_FIGHT_NORMAL"), whyAt,
            look::body);
    morale_ = QXArenaMorale::create();
    morale_->setPosition(moraleAt);
    window->addChild(morale_);
    const std::string cost =
        gameText("PVP_TXT_COST") + std::to_string(offer.ingots) + ' ' + gameText("UI_0006");
    // The note starts empty because setMorale() writes it, which is why the label is kept and why
    // that call comes after this one. The price in ingots is written once and stays.
    clarions_ = addChoice(window, moraleSize.width / 2 - fromMiddle,
                          {clarion, "PVP_TXT_CLARION1", "PVP_TXT_RECOVER1", {}, byClarion}, chosen);
    addChoice(window, moraleSize.width / 2 + fromMiddle,
              {feast, "PVP_TXT_CLARION2", "PVP_TXT_RECOVER2", cost, byIngots}, chosen);
    setMorale(offer.spirits, offer.clarions);
    return true;
}

void QXArenaAddMoraleLayer::setMorale(int spirits, int clarions) {
    // Read from the bag at each call, so after a change there a new call is enough to show it.
    const int owned = models().getItemModelCountsByModelID(clarion);
    morale_->setMorale(spirits);
    clarions_->setText(gameText("PVP_TXT_CLARION_NUM") + std::to_string(owned) + ", " +
                       gameText("SEASON_TAKES", {clarions}));
    shrinkToFit(clarions_, noteRoom);
}

Label* QXArenaAddMoraleLayer::addChoice(Node* window, float x, const Choice& choice,
                                        const std::function<void(Way)>& chosen) {
    constexpr float middle = 150, textX = 104, room = 164;
    constexpr Size frame = {noteRoom + 30, 240};
    constexpr Vec2 iconAt = {56, 172}, buttonAt = {frame.width / 2, 46};
    Node* panel = addPanel(window, {x, middle}, frame);
    addIcon(panel, choice.item, iconAt);
    shrinkToFit(addLeftText(panel, gameText(choice.name), {textX, 190}, look::heading.sized(22)), room);
    shrinkToFit(addLeftText(panel, gameText(choice.effect), {textX, 156}, look::quiet), room);
    Label* note = addText(panel, choice.note, {frame.width / 2, 106}, look::body);
    shrinkToFit(note, noteRoom);
    // The button outlives this call, so it takes copies: chosen and choice are only references to
    // what the caller holds.
    addButton(panel, {"ui/arena/shiyong.png", buttonAt}, [chosen, way = choice.way] { chosen(way); });
    return note;
}
