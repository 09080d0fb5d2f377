#pragma once
// The scripts of battles: stages, skills and computer players. A stage's script fills one table, "Chapter12"
// for instance: who holds what at the start, when reinforcements come, what wins and what earns stars.
// Scripts count sides from 1.

#include <array>
#include <lua.hpp>
#include <string>
#include <vector>

#include "Classes/model/qx_player.h"
#include "Classes/util/singleton.h"
#include "engine/script/script_value.h"

struct PointModel;

// The script of one stage, in the hands of a battle or of a page that tells of it.
class StageScript {
  public:
    // False when the stage has none. What follows asks the stage that was loaded last.
    bool loadChapterScript(const PointModel* stage);
    void releaseChapterScript();
    // The generals of the computer's side.
    void initAIHero(QXPlayer& enemy) const;
    std::vector<int> getAIHeroTable(const char* name) const;
    std::string getWinDescript() const { return textOf("WinDescript"); }
    std::string getLoseDescript() const { return textOf("LoseDescript"); }
    std::array<std::string, 3> getStarDescript() const;

    // A battle begins. The stage's functions get the library "Chapter".
    void openGame(const PointModel& stage, const luaL_Reg* library);
    void closeGame();
    OWNER getBuildInitOwner(int mapId) const;
    void initMapItem();
    struct Conditions {
        int cities;               // that the player holds
        std::vector<int> fallen;  // squads by their script ids
    };
    // "wintable" or "losetable".
    Conditions readConditions(const char* table, int citiesWithout) const;
    void update(float step);
    int getStar(std::array<bool, 3>& stars) const;

    // Told to the stage if its script wants to know.
    void heroOut(int cardModelId);
    void SquadInFight(OWNER side, int scriptId, int targetScriptId, bool targetIsSquad);
    void HeroDead(OWNER side, int cardModelId);
    void SquadDead(OWNER side, int scriptId, int cardModelId);
    void buildChangeOwner(int mapId, OWNER side, bool repaired);

    // What a script's "TimeOut1", "TimeOut2", ... are called by.
    struct Timer {
        float period = 0, elapsed = 0;
    };
    static std::vector<Timer> readTimers(const std::string& table);

  private:
    enum Hook { hookHeroOut, hookOwner, hookSquadDead, hookHeroDead, hookFight, hooks };
    std::string entry(const std::string& name) const { return table_ + "." + name; }
    std::string textOf(const char* function) const;
    void tell(Hook hook, engine::ScriptArguments arguments);

    std::string table_;
    std::array<bool, hooks> hooks_{};
    std::array<OWNER, 10> initialOwners_{};
    std::vector<Timer> timers_;
};

class QXGameScript : public Singleton<QXGameScript>, public StageScript {
  public:
    bool openEngine(bool /*install*/) { return true; }
    void closeEngine() {}

    // What skills can do in a battle: their tables have it, too. Null without battles.
    static inline const luaL_Reg* skillLibrary = nullptr;
    static std::string tableOf(int skillId);
    // Runs the skill's script, which fills the table "Skill" with the skill's id.
    void registerSkill(SkillModel* skill);
    // As the skill's script words it for the level that the skill has now. Empty without such a script.
    std::string getSkillDescript(SkillModel* skill);
};
