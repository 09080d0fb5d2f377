// The sample content's stages, ready to be fought by the rules alone, and somebody to give the orders.
#pragma once

#include "Classes/battle/rules/battle.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "tests/support/device.h"

struct Talks : BattleEvents {
    std::vector<std::string> pictures;
    void heroTalks(const std::string&, const std::string& picture, int) override {
        pictures.push_back(picture);
    }
};

class Campaign : public Device {
  protected:
    Campaign();

    static std::vector<const PointModel*> allStages();

    // Each general leads another arm.
    void lineUp(const std::vector<std::pair<int, int>>& damageAndHp);
    // What the stage recommends, shared by generals like those of the sample cards. The strongest stand
    // together, as the game puts them for the best line-up.
    void lineUpAsRecommended(int generals, int columns);
    // As many as a player has by then.
    void lineUpAsRecommended();

    void open(const PointModel& stage, int difficulty, int dice);

    // Whoever gives the orders: how soon the next ones follow, and for how many squads at once.
    struct Hands {
        size_t atLeast;  // idle squads, before they go
        int pause = 3;   // seconds
        int recruits = 100;
    };
    // Nobody commands an army of no squads.
    void fight(const Hands& hands);

    GameGlobal& global;
    QXPlayer& player;
    Talks talks;
    engine::Ref<Battle> battle;

  private:
    void command(const Hands& hands);

    int recruited_ = 0;
};
