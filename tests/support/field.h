#pragma once
// A small battlefield: two cities on open ground, the player's in the west, the enemy's in the east, each
// with a plot, and soldiers of every kind that deal 100 and can take 1000.

#include "Classes/battle/rules/battle.h"
#include "Classes/model/game_global.h"
#include "Classes/model/point_model.h"
#include "Classes/model/qx_player.h"
#include "tests/support/device.h"

// For fights that neither side wins.
constexpr char openEnd[] =
    "Chapter7.wintable = {PlayerStrongholdNum = 9}; Chapter7.losetable = {PlayerStrongholdNum = -1}";

class Field : public Device {
  protected:
    static constexpr int columns = 64, rows = 32;
    static constexpr Vec2 west = {64, 128}, east = {440, 128}, middle = {256, 128};
    static constexpr int westId = 1, eastId = 2;

    Field();

    // `script` fills the table Chapter7. Ground is written from the top, "#" is a wall; all else is open.
    Battle* open(const std::string& script = "", const std::vector<std::string>& ground = {});
    // Past the intro.
    Battle* fight(const std::string& script = "");

    Squad* squad(OWNER owner, int soldierId, Vec2 at, CardModel* general = nullptr);
    engine::Ref<CardModel> general(int damage, int hp, int modelId = 1) const;
    // A chance to see what happens; stops when `until` says so.
    template <class Until>
    bool run(float seconds, Until until) {
        for (int step = 0; step < seconds / Battle::stepTime; ++step) {
            if (until()) return true;
            battle->step();
        }
        return until();
    }
    void run(float seconds) {
        run(seconds, [] { return false; });
    }
    Building& city(int id) { return *battle->getBuilding(id); }

    GameGlobal& global;
    QXPlayer &enemy, &player;
    engine::Ref<PointModel> stage;
    BattleEvents* events = nullptr;  // whoever watches the next battle
    engine::Ref<Battle> battle;
};
