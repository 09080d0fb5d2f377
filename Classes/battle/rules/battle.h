#pragma once
// One running fight, without anyone who draws it.
//   auto battle = Battle::create(setup);   // or CreateWithLevel() for the one that the player has chosen
//   battle->startFight();
//   battle->order({squad}, point);
//   while (battle->getGameState() < BATTLE_REPORTED) battle->update(1.0f / 30);
// battle.cpp (how it is made from its stage), battle_step.cpp (one logic step, the outcome),
// battle_services.cpp (what scripts, buildings and squads ask of it), battle_orders.cpp (what the player can
// do), stage_library.cpp (what the stage's script can do)

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "Classes/battle/rules/battle_events.h"
#include "Classes/battle/rules/battle_setup.h"
#include "Classes/battle/rules/building.h"
#include "Classes/battle/rules/logic_node.h"
#include "Classes/battle/rules/map_chest.h"
#include "Classes/battle/rules/map_label.h"
#include "Classes/battle/rules/path_find.h"
#include "Classes/battle/rules/squad.h"
#include "Classes/battle/rules/voice_queue.h"
#include "Classes/script/qx_game_script.h"

namespace engine {
class TileMap;
class Value;
}  // namespace engine

enum LoseReason { LOSE_NONE = 0, LOSE_INVALID = 1, LOSE_TIMEOVER = 3, LOSE_TOOWEAK = 4, LOSE_NPCDEAD = 5 };

// Of troops that the player asks for.
enum class Refusal { none, locked, noGeneral, noSupply, noFood };

enum GameHeroVolPriority {
    VOICE_OWN_DEATH = 1,
    VOICE_DEATH = 2,
    VOICE_LEAVES_CITY = 3,
    VOICE_OWN_WIN = 4,
    VOICE_ENTERS = 5,
    VOICE_WIN = 6,
    VOICE_CHEST = 7
};

class Battle : public engine::Object {
  public:
    // Pictures take this long for what the battle's own clock calls a step.
    static constexpr float tick = 1.0f / 30, stepTime = 13.0f / 300;

    // Null, with a log line, when the stage has no map that can be fought on.
    static Battle* create(BattleSetup setup, BattleEvents* events = nullptr);
    static Battle* CreateWithLevel(BattleEvents* events = nullptr) { return create(chosenBattle(), events); }
    ~Battle() override;
    // The one that scripts act on; null between battles.
    static Battle* running() { return running_; }

    const BattleSetup& setup() const { return setup_; }
    bool isMode(PVEMode mode) const { return setup_.mode == mode; }
    QXPlayer& side(OWNER owner) const { return (*setup_.sides)[static_cast<size_t>(owner)]; }
    // What the servers will be told of it.
    ActorPassInstanceReq& record() { return *record_; }
    // Whoever speaks to a script speaks for this battle.
    StageScript& script() {
        running_ = this;
        return script_;
    }
    int rand() { return setup_.dice->rand(); }

    // The view listens from the moment the battle is made, and must outlive it or be taken away.
    BattleEvents& events() const { return *events_; }
    void setEvents(BattleEvents* events);

    // Time. A frame runs as many steps as fit and keeps the rest.
    void update(float seconds) override;
    void step();
    BattleState getGameState() const { return state_; }
    // "NOTIFY_GAMESTAGE_SWITCH": acts only on the state of that number.
    void switchStage(int state);
    // All that lies before the fight, at once.
    void startFight();
    void pauseGame();
    void resumeGame();
    bool isPaused() const { return paused_; }
    int getUseTime() const { return static_cast<int>(usedTime_); }
    int getRemainTime() const;

    // Outcome.
    void gameOver(bool win, bool vipSkip);
    int stars() const { return stars_; }  // -1 until it is decided
    bool hasWon() const { return won_; }
    const std::array<bool, 3>& starFlags() const { return starFlags_; }
    bool vipSkip() const { return vipSkip_; }
    PROPERTY(int, LoseReason, LOSE_NONE)
    PROPERTY(int, WinCityNum, -1)
    PROPERTY(int, LoseCityNum, 0)
    PROPERTY(int, BossDamage, 0)       // dealt to the boss of all players
    PROPERTY(bool, BossFallen, false)  // to others, perhaps before this fight has begun
    std::vector<int>& getVectorWinHero() { return winHeroes_; }
    std::vector<int>& getVectorLoseHero() { return loseHeroes_; }
    std::vector<int>& getVectorDeadScriptSquad() { return deadScriptSquads_; }
    const std::string& getWinDescript() const { return winText_; }
    const std::string& getLoseDescript() const { return loseText_; }
    // The stage's limit in seconds; 0: none.
    PROPERTY(int, TimeLimit, 0)

    // The field. Lists grow while they are walked: go by index over the count at the start.
    QXPathFind& paths() { return paths_; }
    engine::Size mapSize() const { return paths_.mapSize(); }
    const std::string& mapFile() const { return mapFile_; }  // its pictures lie beside it
    const std::vector<engine::Ref<Squad>>& squads() const { return squads_; }
    const std::vector<engine::Ref<Building>>& buildings() const { return buildings_; }
    const std::vector<engine::Ref<MapChest>>& chests() const { return chests_; }
    const std::vector<MapLabel>& labels() const { return labels_; }

    // Lookups pass the dead over; null when there is none. Ids of 0 and below find nobody.
    Building* getBuilding(int id) const;
    Squad* getSquadByScriptID(int id) const;
    Squad* getPlayerHeroByModelID(int modelId) const;
    const MapLabel* getMapLabel(int type, int id) const;
    bool checkRunningSkill(int skillId) const;

    void addSquad(Squad* squad);
    void addBuild(Building* building);
    void removeBuild(Building* building);
    void createMapBuildRelation();
    // Puts a building of another type in its place, with its side, ids and places.
    Building* replaceBuild(Building& old, int type, OWNER owner);
    void addChest(MapChest* chest);
    void pushLogic(QXLogicNode* node);
    // For any side, at no cost. Null when there is no such skill.
    QXLogicNode* doSkill(int skillId, int level, OWNER caster, Vec2 point);

    // Sounds: never more than the ear bears.
    void playSoldierVolEffect(VOL_TYPE sound);
    void playHeroVol(int resourceId, GameHeroVolPriority priority) { voices_.offer(resourceId, priority); }
    // Everything waits while a general speaks.
    void showHeroDialog(const std::string& text, const std::string& image, int side, float seconds);
    void closeHeroDialog();
    // While the campaign is new to the player.
    void tellBeginner(const char* nameOfText);

    // What the player can do. False when it is not possible (now); nothing has changed then.
    // An order is also remembered by squads that fight: true only when somebody goes at once.
    bool order(std::vector<Squad*> squads, Vec2 to);
    bool recruit(Building& city, int soldierType);
    bool build(Building& plot, int type);
    bool destroy(Building& satellite);
    // For its mana, somewhere near a place where one can stand.
    bool castSkill(const SkillModel& skill, Vec2 at);
    bool canPayFor(const SkillModel& skill) const;
    bool canCastAt(const SkillModel& skill, Vec2 at) const;
    Refusal whyNotRecruit(const Building& city, int soldierType) const;
    bool canDestroy(const Building& satellite) const;
    int recruitCost(int soldierType) const;  // food, with the general who would lead them

    // Neighbours differ in it. Counted by the battle, so that the next one runs alike.
    int nextUnitNumber() { return ++unitsMade_; }

  private:
    template <class T, class... Args>
    friend T* engine::make(Args&&... args);
    Battle();
    bool init(BattleSetup setup, BattleEvents* events);
    QXPlayer& player() const { return side(OWNER_PLAYER); }
    const engine::TileMap* readMap(int mapId);
    void placeObjects(const std::vector<engine::Value>& objects);
    void placeBuilding(const engine::Value& object);
    void prepareSides();
    void openScript(const engine::TileMap& map);

    void enter(BattleState state);
    void runEverything();
    void movePictures();
    void sweep();
    void judge();

    static Battle* running_;
    BattleSetup setup_;
    std::unique_ptr<ActorPassInstanceReq> record_;
    StageScript script_;
    BattleEvents* events_;
    QXPathFind paths_;
    std::string mapFile_, winText_, loseText_;
    std::vector<engine::Ref<Squad>> squads_;
    std::vector<engine::Ref<Building>> buildings_;
    std::vector<engine::Ref<MapChest>> chests_;
    std::vector<MapLabel> labels_;
    std::vector<engine::Ref<QXLogicNode>> logicNodes_;

    BattleState state_ = BATTLE_INIT;
    float rest_ = 0;  // of a step
    float usedTime_ = 0, second_ = 0, endTime_ = 0;
    bool paused_ = false, won_ = false, vipSkip_ = false;
    int stars_ = -1;
    std::array<bool, 3> starFlags_{};
    std::vector<int> winHeroes_, loseHeroes_, deadScriptSquads_;

    VoiceQueue voices_{3};
    float soldierSoundTime_ = 0, talkTime_ = 0;
    bool talking_ = false;
    int unitsMade_ = 0;
};
