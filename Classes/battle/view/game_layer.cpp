#include "Classes/battle/view/game_layer.h"

#include "Classes/UI/components/loading_ui.h"
#include "Classes/battle/view/building_view.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/battle/view/map_picture.h"
#include "Classes/battle/view/overlays.h"
#include "Classes/battle/view/squad_view.h"
#include "Classes/config/qx_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/qx_vol.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/base/scheduler.h"

using namespace engine;

namespace {

BattleEvents nobody;  // listens

bool isFirstTutorial() {
    const GameGlobal* global = GameGlobal::instance();
    return isMode(PVE_MODE_CHAPTER) && global->g_chapter_id == 1 && global->g_point_id <= 2;
}

// Beginners see the whole of their first maps, and the tutorial points at places that must stay where they
// are.
bool mapMoves() {
    // Outside the chapters the map always moves. In them it is fixed for 1-1 and 1-2, for the rest
    // of chapter 1 while the second guide is open, for all of chapter 2, and for 3-1 and 3-2.
    const GameGlobal* global = GameGlobal::instance();
    if (!isMode(PVE_MODE_CHAPTER)) return true;
    const int chapter = global->g_chapter_id;
    const bool isLed = chapter == 1 && QXConfig::instance()->getGuide2Open();
    return !isFirstTutorial() && !isLed && chapter != 2 && !(chapter == 3 && global->g_point_id <= 2);
}

float speedOfBattle() {
    const GameGlobal* global = GameGlobal::instance();
    if (isFirstTutorial()) return 1.6f;
    return isMode(PVE_MODE_RTPK) ? 1.2f : global->getConfigGameSpeed();
}

}  // namespace

GameLayer::GameLayer() : hud_(&nobody), dice_(std::random_device()()) {
    GameGlobal::instance()->gLayer = this;
}

GameLayer::~GameLayer() {
    // The views go first, while the battle they look at still exists. Then the battle loses its
    // listener, in case somebody else still holds it.
    removeAllChildren();
    views_.clear();
    if (battle_) battle_->setEvents(nullptr);
    GameGlobal* global = GameGlobal::instance();
    if (global->gLayer == this) global->gLayer = nullptr;
}

bool GameLayer::init() {
    // The map must exist before the battle is made: the battle is given this layer as its
    // listener, and views for whatever arrives are added to the map.
    map_ = Node::create();
    addChild(map_);
    battle_ = Battle::CreateWithLevel(this);
    if (!battle_) return false;
    const Size map = battle_->mapSize(), window = director().windowSize();
    map_->setContentSize(map);
    map_->setPosition({(window.width - map.width) / 2, (window.height - map.height) / 2});
    ground_ = MapPicture::create(battle_->mapFile());
    map_->addChild(ground_, groundZ);
    map_->addChild(GroundNode::create(*battle_), waysZ);
    sky_ = SkyNode::create(*battle_);
    map_->addChild(sky_, skyZ);
    // Catches up on owners set while ground_ was still null, when composeMap() returned without
    // doing anything.
    composeMap();
    // Until this calls back ready_ stays false: update() lets the views follow but does not step
    // the battle.
    whenLoaded(
        this, {}, [this] { loadOK(); }, LoadingUI::ShowType::spinner);
    return true;
}

void GameLayer::loadOK() {
    ready_ = true;
    for (const auto& squad : battle_->squads()) squad->forEachUnit([](Soldier& one) { one.findFigure(); });
}

void GameLayer::composeMap() {
    if (!ground_) return;  // cities may change hands before the first picture
    std::vector<int> cities;
    for (const Building* city : GameGlobal::instance()->players[OWNER_PLAYER].keyBuildings())
        cities.push_back(city->mapId());
    ground_->mapChange(std::move(cities));
}

// Null puts the silent listener back, so hud_ can be called without a check.
void GameLayer::setQXHud(BattleEvents* hud) { hud_ = hud ? hud : &nobody; }

void GameLayer::onEnter() {
    Layer::onEnter();
    // Whoever speaks while the battle is made finds no scene yet.
    if (const Ref<Node> talk = talk_; talk && talk->parent() == this) {
        // The local Ref keeps the bubble alive while it has no parent.
        talk->removeFromParent(false);
        parent()->addChild(talk, talkZ);
    }
    GameGlobal::instance()->setInBattle(true);
    setMapMoveFlag(mapMoves());
    scheduler().setTimeScale(speedOfBattle());
    QXVol::stopAllEffects();
    playMusic();
    scheduleUpdate();
}

void GameLayer::playMusic() {
    // The first point of the tutorial has a fixed tune, and so has the second; elsewhere the dice
    // choose.
    const bool first = isFirstTutorial() ? GameGlobal::instance()->g_point_id == 1 : dice_() % 2 == 0;
    QXVol::playBackgroundMusic(first ? "vol/PVE01.mp3" : "vol/PVE02.mp3", true);
}

void GameLayer::onLeave() {
    ModelMgr::instance()->getSoldierModelMgr()->saveShowState();
    QXVol::stopAllEffects();
    QXVol::stopBackgroundMusic();
    // The scheduler outlives this layer, so the battle's speed must not stay in it.
    scheduler().setTimeScale(1);
    GameGlobal* global = GameGlobal::instance();
    global->setInBattle(false);
    global->setCurPointModel(nullptr);
    Layer::onLeave();
}

void GameLayer::update(float seconds) {
    if (ready_) battle_->update(seconds);
    // After the step, so that the views show its result in the same frame.
    for (const auto& [thing, view] : views_) view->follow(seconds);
    createCloud(director().frameInterval());
}

// Every five seconds a roll from 0 to 99 decides: 0 to 39 brings a cloud, odd ones the first
// picture and even ones the second. cloudTime_ starts at 5, so the first roll falls in the first
// frame.
void GameLayer::createCloud(float seconds) {
    constexpr float rest = 5;
    constexpr int above = 1000, chance = 39;
    cloudTime_ += seconds;
    if (cloudTime_ < rest) return;
    cloudTime_ = 0;
    const auto below = [this](int end) { return static_cast<float>(dice_() % static_cast<unsigned>(end)); };
    const int roll = static_cast<int>(below(100));
    if (roll > chance) return;
    Sprite* cloud = Sprite::create(sharedFile(fieldGroup, roll % 2 ? "cloud01.png" : "cloud02.png"));
    if (!cloud) return;
    const Size window = director().windowSize();
    const float half = cloud->contentSize().width / 2;
    const Vec2 from = {-below(100) - half, below(static_cast<int>(window.height))};
    // From just outside the left edge to just outside the right. A cloud 200 wide starting at -100
    // in a window of 1024 travels 1224 and ends at 1124; at 30 to 49 points a second that takes 25
    // to 41 seconds.
    const float way = window.width - from.x + half;
    cloud->setPosition(from);
    cloud->runAction(sequence({moveBy(way / (below(20) + 30), {way, 0}), removeSelf()}));
    addChild(cloud, above);
}

// What moves by itself stands still too.
void GameLayer::halt(bool halted) {
    // A lambda cannot name itself, so it is handed to itself to walk down the tree. Only the map's
    // nodes are halted; this layer goes on updating and its clouds go on drifting.
    const auto haltAll = [=](const auto& self, Node& node) -> void {
        if (halted)
            node.pause();
        else
            node.resume();
        for (const auto& child : node.children()) self(self, *child);
    };
    haltAll(haltAll, *map_);
}

bool GameLayer::isLesson() const {
    const GuideOverlay* guide = QX2GuideManager::getInstance()->getGuideLayer();
    return isMode(PVE_MODE_CHAPTER) && guide && guide->isGuiding();
}

void GameLayer::pauseForGuide(bool pause) {
    if (pause)
        pauseGame();
    else if (!talk_)
        resumeGame();
}
