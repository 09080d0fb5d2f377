/*
 * Builds the town hub and runs it while it is on screen. init lays out scenery, folk and buttons,
 * then waits for the generals' pictures; loadOK fills in the status panel and the folk once they
 * are there. onEnter starts two timers and asks the servers, and onLeave stops the timers again. A
 * tap on a building passes from touchBegan to touchEnded and ends in takeWay, which the buttons
 * call too. touched_ holds the one building under a finger and must be noTag before another touch
 * is accepted.
 */
#include "Classes/UI/mainlayer/main_layer.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "Classes/UI/chat/chat_entry.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/effects/qx_effect_manager.h"
#include "Classes/UI/mainlayer/hub_folk.h"
#include "Classes/UI/mainlayer/status_panel.h"
#include "Classes/UI/mainlayer/ways.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/touch_guard.h"
#include "engine/action/actions.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"

namespace {

// cornerZ lies between the speech bubbles at 1900 and townFront at 2000.
constexpr int behindButtons = 1, cornerZ = 1960;
constexpr float buildingScale = 0.9f;

struct House {
    int tag;
    const char* picture;
    engine::Vec2 fromMiddle;
};
// The tag names the node for touches and the way to take. A house added here needs its tag in
// tapTargets as well, or it ignores taps. The campaign gate is an animation and is added
// separately.
constexpr House houses[] = {{gemHouse, "ui/mainlayer/baoshiwu.png", {300, -125}},
                            {arenaHall, "ui/mainlayer/jingjichang.png", {0, -125}},
                            {blacksmith, "ui/mainlayer/tiejiangpu.png", {260, 20}},
                            {tavern, "ui/mainlayer/jiuguan.png", {-240, 20}},
                            {soulShop, "ui/mainlayer/jianghun.png", {-300, -125}}};

constexpr PartAt cornerButtons[] = {{"ui/mainlayer/buzhen.png", {-176, 0}, lineUpButton},
                                    {"ui/mainlayer/wujiang.png", {-274, 0}, generalsButton},
                                    {"ui/mainlayer/jineng.png", {-372, 0}, skillsButton},
                                    {"ui/mainlayer/haoyou.png", {-470, 0}, friendsButton}};

void readRewardTimes() {
    std::vector<int>* days[] = {&MainLayer::firstday, &MainLayer::sceondday, &MainLayer::thirdday};
    // The lists are static and outlive the hub, so without clearing them each new hub would add
    // the same times again.
    for (std::vector<int>* day : days) day->clear();
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("online_bonus", true)) {
        const int day = cellNumber(row, "day");
        // Day 1 goes to index 0; rows for other days are passed over.
        if (day >= 1 && day <= 3) days[day - 1]->push_back(cellNumber(row, "time"));
    }
    for (std::vector<int>* day : days) std::sort(day->begin(), day->end());
}

// On small ones the hub shrinks as a whole, so that nothing lies over anything else.
void fitDevice() {
    constexpr engine::Size least{960, 640};
    // One side at or below the least is enough: 1136 x 640 is fitted because of its height.
    const engine::Size device = engine::director().view().frameSize();
    GameGlobal::setShiPeiView();
    if (device.width <= least.width || device.height <= least.height)
        GameGlobal::instance()->setDesignResolutionSize(least.width, least.height,
                                                        static_cast<int>(engine::ResolutionPolicy::showAll));
}

// What the generals of the line-up look like, here and in battle.
std::vector<unsigned> pictures() {
    std::vector<unsigned> groups;
    for (const auto& [id, card] : ModelMgr::instance()->getMapCardModel()) {
        // Cards outside the line-up need no pictures here. Each of the others adds two groups.
        if (card->getFightFlag() == CardModel::free) continue;
        for (const int group : {card->getResIdToDownload(), card->getCardAnimID()})
            groups.push_back(static_cast<unsigned>(group));
        QXResMgr::instance()->getCardNamePath(static_cast<unsigned>(card->getModelId()));
    }
    return groups;
}

}  // namespace

bool MainLayer::init() {
    // Comes first because the later steps place things by the window size, which this can change.
    fitDevice();
    GameGlobal::instance()->resetMainLayerPopDlgNum();
    readRewardTimes();
    // Has to be known before addButtons, which leaves out the button and sign for online rewards
    // when it is 0.
    rewardDay_ = rewardDay(attribute(ACTOR_PROP_REGISTERED), GameGlobal::instance()->getServerTime());
    addLook();
    addButtons();
    setTouchPriority(behindButtons);
    setTouchEnabled(true);
    addSides(this, "MainLayer");
    hearServers();
    onNotice(this, "NOTIFY_ON_CARDCHOOSE_CLOSE", &MainLayer::generalsChanged);
    // May call loadOK at once, so status_ and folk_ must exist by now. The check of loaded_ that
    // follows tells whether there is still something to wait for.
    whenLoaded(this, pictures(), [this] { loadOK(); });
    // Until then the tutorials wait.
    if (!loaded_) GameGlobal::instance()->addMainLayerPopDlg();
    return true;
}

void MainLayer::addLook() {
    addPicture(this, {"ui/mainlayer/beijing.jpg", engine::windowCentre()});
    addBuildings();
    addWeather();
    // Added to the hub here but filled only by generalsChanged, since gather needs a parent to put
    // the figures on.
    folk_ = HubFolk::create();
    addChild(folk_);
    status_ = StatusPanel::create();
    addChild(status_, cornerZ);
    if (auto* news = BroadcastLayer::create(BroadcastLayer::Location::mainCity)) addChild(news, townFront);
}

void MainLayer::addBuildings() {
    for (const House& house : houses) {
        // The same depth rule as for the walkers: in a window 640 high the blacksmith is at y 340
        // and z 1660, the arena at y 195 and z 1805. A walker at y 250 gets 1750 and so passes
        // before the one and behind the other.
        const engine::Vec2 at = engine::windowCentre() + house.fromMiddle;
        addPicture(this, {house.picture, at, house.tag, townFront - static_cast<int>(at.y)})
            ->setScale(buildingScale);
    }
    constexpr engine::Vec2 fromCorner{-92, 92};
    engine::Animation* gate = engine::Animation::create("ui/mainlayer/build_CZ/dao_pk.sam", campaign);
    if (!gate) return;
    gate->setPosition(engine::Vec2{townSize().width, 0} + fromCorner);
    gate->setRepeating(true);
    gate->playSection("skill");
    // tapTargets finds the gate by this tag. When its file is missing there is no such child, and
    // the search skips it.
    addChild(gate, townFront, campaign);
}

// Smoke from the forge, and clouds that drift over the town, between the buttons on either side.
void MainLayer::addWeather() {
    constexpr engine::Vec2 chimney{332, 170};
    if (engine::Animation* smoke = engine::Animation::create("ui/mainlayer/yan/yan.sam")) {
        smoke->setPosition(engine::windowCentre() + chimney);
        smoke->setRepeating(true);
        smoke->playSection("1");
        addChild(smoke, townFront);
    }
    constexpr struct {
        const char* picture;
        float height, seconds;
    } clouds[] = {{"ui/mainlayer/yun_1.png", 0.78f, 110}, {"ui/mainlayer/yun_2.png", 0.5f, 150}};
    constexpr float thin = 90, buttons = 100;
    for (const auto& cloud : clouds) {
        engine::Sprite* drifting =
            addPicture(this, {cloud.picture, {0, townSize().height * cloud.height}, noTag, townFront});
        // The middle of a cloud moves from first to first + way. In a town 960 wide, a cloud 200
        // wide has first 200 and way 560.
        const float first = buttons + drifting->contentSize().width / 2, way = townSize().width - 2 * first;
        // Starts each cloud partway along: at 0.78 of a way of 560 that is 436.8. Each round
        // covers exactly one way, so its end and the next start are the same place and nothing
        // jumps.
        const float begun = way * cloud.height;
        drifting->runAction(engine::repeatForever(
            engine::tween(cloud.seconds, begun, begun + way, [=](Node* node, float gone) {
                // fmod brings the cloud back to the left when it reaches the end. It is invisible
                // at that moment, as the opacity falls to 0 over the last 100 on both sides: 50
                // from an end it is 45, farther in it is 90.
                const float x = std::fmod(gone, way), toEnd = std::min(x, way - x);
                node->setPosition({first + x, node->position().y});
                node->setOpacity(static_cast<int>(thin * std::min(toEnd / buttons, 1.0f)));
            })));
    }
}

void MainLayer::addButtons() {
    const float right = townSize().width, top = townSize().height;
    constexpr float edge = 52, column = 92;
    const PartAt buttons[] = {
        {"ui/mainlayer/huodong.png", {right - edge, top - edge}, activitiesButton},
        {"ui/mainlayer/meiri.png", {edge, top - 170}, dailyMissionsButton},
        {"ui/mainlayer/bianqiang.png", {edge, top - 170 - column}, adviceButton},
        {"ui/mainlayer/shengji.png", {edge, top - 170 - 2 * column}, levelGiftButton},
        {"ui/mainlayer/youjian.png", {edge, top - 170 - 3 * column}, mailButton, townFront},
        {"ui/mainlayer/fuben.png", {right - edge, 234}, dungeonsButton, townFront},
        {"ui/mainlayer/renwu.png", {right - edge, 341}, missionsButton, townFront},
    };
    ::addButtons(this, buttons, takeWay);
    if (rewardDay_ > 0)
        addButton(this, {"ui/mainlayer/zaixian.png", {right - edge - 98, top - edge}, onlineRewardsButton},
                  [] { takeWay(onlineRewardsButton); });
    // The corner buttons hang on a node of their own, so their positions count leftwards from it
    // and one z serves them all.
    engine::Node* corner = engine::Node::create();
    corner->setPosition({right * 0.95f, top * 0.07f});
    ::addButtons(corner, cornerButtons, takeWay);
    addChild(corner, cornerZ, cornerMenu);
    constexpr engine::Vec2 besideFriends{-559, 0};
    QXChatEntry* chat = QXChatEntry::create();
    chat->setPosition(corner->position() + besideFriends);
    addChild(chat, cornerZ);
    // addSign looks up the button by its tag and uses it unchecked, so the buttons must be in
    // place first. For the same reason online_ is filled only when its button was made.
    boss_ = addSign(dungeonsButton);
    gifts_ = addSign(levelGiftButton);
    if (rewardDay_ > 0) online_ = addSign(onlineRewardsButton);
}

MainLayer::Sign MainLayer::addSign(int tag) {
    constexpr TextLook clock{16, look::golden};
    constexpr float below = -4;
    engine::Node* button = childByTag(tag);
    const engine::Vec2 at{button->contentSize().width / 2, below};
    Sign sign;
    sign.glow = addGlow(button);
    sign.plate = addPicture(button, {"ui/mainlayer/daojishi.png", at});
    sign.text = addText(button, "", at, clock);
    // Starts dark and empty, until there is something to tell.
    sign.show(false, "");
    return sign;
}

// Changes only the nodes pointed to, hence const. Empty words hide the plate; the glow is switched
// independently and may be missing.
void MainLayer::Sign::show(bool glows, const std::string& words) const {
    if (glow) glow->setVisible(glows);
    plate->setVisible(!words.empty());
    constexpr float margin = 6;
    // Set before shrinking, as the fit depends on the new words.
    text->setText(words);
    shrinkToFit(text, plate->contentSize().width - margin);
}

void MainLayer::loadOK() {
    loaded_ = true;
    // When the pictures were there at once, this runs inside init, before the hub is running and
    // before a dialog was counted, so there is nothing to take off.
    if (running()) GameGlobal::instance()->removeMainLayerPopDlg();
    generalsChanged();
    platform().showToolBar(true);
}

void MainLayer::generalsChanged() {
    status_->refresh();
    // Replaces all figures, so walks and talks under way end here.
    folk_->gather();
}

void MainLayer::onEnter() {
    Layer::onEnter();
    // Both timers belong to the time on screen: onLeave removes them and every return sets them up
    // again.
    schedule("clocks", 1, [this](float) { runClocks(); });
    schedule("news", 0.5f, [this](float) { showNews(); });
    askServers();
    QXVol::playBackgroundMusic("vol/LOADING_MUSIC.mp3", true);
}

void MainLayer::onEntered() {
    Layer::onEntered();
    // Read afresh at every entry; the servers are asked about the boss only while the raid is
    // open.
    raid_ = bossRaid();
    if (raid_.open) askBoss();
    // Whatever was gained in battle is told here.
    effects().setReceiveEffectType(EFFECT_ALL);
    effects().openEffect(EFFECT_ALL);
    effects().play();
    welcome();
    if (GameGlobal::instance()->checkMainLayerState()) GameGlobal::postMainLayerStateOK();
}

void MainLayer::onLeave() {
    platform().showToolBar(false);
    unscheduleAll();
    // A touch cut short by leaving may never be ended. If its building stayed here, touchBegan
    // would refuse every touch after the return.
    touched_ = noTag;
    Layer::onLeave();
}

std::vector<engine::Node*> MainLayer::tapTargets() const {
    std::vector<engine::Node*> buildings;
    // The order matters to buildingAt, and tags without a child are left out.
    for (const int tag : {gemHouse, arenaHall, blacksmith, campaign, tavern, soulShop})
        if (engine::Node* building = childByTag(tag)) buildings.push_back(building);
    return buildings;
}

int MainLayer::buildingAt(engine::Vec2 point) const {
    // Boxes may overlap; the first in the list then wins, whatever its z.
    for (const engine::Node* building : tapTargets())
        if (building->worldBox().contains(point)) return building->tag();
    return noTag;
}

bool MainLayer::touchBegan(engine::Touch* touch) {
    if (touched_ != noTag) return false;  // by another finger
    touched_ = buildingAt(touch->location());
    if (touched_ != noTag) {
        // touched_ must be set by now, because pressBuilding finds the building through it.
        pressBuilding(true);
        return true;
    }
    // Reached only when no building was hit. The gatekeeper answers as soon as the finger comes
    // down; the touch is not kept, so touchEnded does not follow for him.
    if (folk_->touched(touch->location())) takeWay(goalkeeper);
    return false;
}

void MainLayer::touchEnded(engine::Touch* touch) {
    // Released first, so that the building regains its size even when the tap does not count.
    // Going down on the tavern and up on the blacksmith, or on nothing, leads nowhere.
    const int building = letGo();
    if (buildingAt(touch->location()) != building) return;
    QXVol::playEffect(VOL_PRESS);
    // The guard has the last word on whether the tap may lead on.
    if (TouchGuard::instance().offerTap(touch)) takeWay(building);
}

void MainLayer::touchCancelled(engine::Touch*) { letGo(); }

int MainLayer::letGo() {
    // Must come before touched_ is cleared, or the building would stay small.
    pressBuilding(false);
    return std::exchange(touched_, noTag);
}

void MainLayer::pressBuilding(bool pressed) const {
    engine::Node* building = childByTag(touched_);
    if (!building) return;
    // The target is a full scale and not a factor on the present one, so quick taps do not add up.
    // A house goes to 0.9 * 0.94 = 0.846 and back to 0.9, the gate to 0.94 and back to 1.
    building->runAction(
        engine::scaleTo(0.08f, (building->tag() == campaign ? 1 : buildingScale) * (pressed ? 0.94f : 1)));
}
