#pragma once
// A chest on the map. It opens for the player once: when a squad of his stops on it, or when the squad falls
// that carries its id.

#include <string>

#include "Classes/battle/rules/section_clock.h"
#include "Classes/battle/rules/vectors.h"
#include "Classes/model/qx_player.h"
#include "engine/base/object.h"

class Battle;
class Squad;

enum MapChestType { CHEST_FOOD = 1, CHEST_MANA, CHEST_SKILL, CHEST_HERO, CHEST_BOMB };

class MapChest : public engine::Object {
  public:
    struct Content {
        int type;            // a MapChestType
        int value;           // food, mana, the skill's or the general's level, percent of hit points
        int index;           // row of the skill from 1, or model id of the general
        std::string text{};  // the general's first words
    };
    static engine::Ref<MapChest> Create(Battle& battle, int id, Content content, Vec2 position, int radius);

    ~MapChest() override;

    int getID() const { return id_; }
    const Content& content() const { return content_; }
    Vec2 getPosition() const { return position_; }
    bool pointOnBuilding(Vec2 point) const;
    bool isClosed() const { return closed_; }

    void onActive(OWNER owner);
    // In the time of the pictures.
    void movePictures(float seconds);
    // The spell found in it.
    SkillModel* skill() const { return skill_; }
    // The general found in it.
    Squad* squad() const { return squad_; }
    bool gone() const { return gone_; }

  private:
    MapChest(Battle& battle, int id, Content content, Vec2 position, int radius);
    void takeOut();
    void openFinish();
    void close();
    void explode();

    Battle& battle_;
    int id_, radius_;
    Content content_;
    Vec2 position_;
    OWNER opener_ = OWNER_PLAYER;
    bool closed_ = true, gone_ = false, finished_ = false;
    float wait_ = 0;  // until the next thing happens to its content
    engine::Ref<SkillModel> skill_;
    engine::Ref<Squad> squad_;
};
