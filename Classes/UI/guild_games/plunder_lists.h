/*
 * Declares two list layers for the raiding page, one of guilds that can be attacked and one of
 * raids suffered that can be avenged. Both are made with the player's own guild and a
 * ChoosePlunder callback, through which a chosen row leaves as a PlunderTarget. So the lists need
 * not know which page comes next.
 */
#pragma once
// The guilds that can be raided, and the raids that can be avenged. Each list is asked for while it is empty.

#include "Classes/UI/guild/list_in_parts.h"
#include "Classes/UI/guild_games/plunder_target.h"
#include "Classes/UI/guild_games/plunder_team.h"
#include "engine/scene/layer.h"

class ListView;

class GuildSubTabPlunderLayer : public engine::Layer {
  public:
    static GuildSubTabPlunderLayer* create(const GangInfo& own, ChoosePlunder choose) {
        return engine::make<GuildSubTabPlunderLayer>(own, std::move(choose));
    }
    bool init(const GangInfo& own, ChoosePlunder choose);
    void onEnter() override;

  private:
    void fill(engine::Node* row, const GangInfo& target);
    void targetsArrived(const GangListRes& targets);

    GangInfo own_;
    ChoosePlunder choose_;
    std::vector<GangInfo> targets_;
    ListView* list_ = nullptr;
    engine::Node* nobody_ = nullptr;
};

class GuildSubTabRevengeLayer : public engine::Layer {
  public:
    static GuildSubTabRevengeLayer* create(const GangInfo& own, ChoosePlunder choose) {
        return engine::make<GuildSubTabRevengeLayer>(own, std::move(choose));
    }
    bool init(const GangInfo& own, ChoosePlunder choose);
    void onEnter() override;

  private:
    void fill(engine::Node* row, const GangRevengeLog& raid);
    void raidsArrived(const GangRevengeLogAck& part);

    GangInfo own_;
    ChoosePlunder choose_;
    // Raids come as GangRevengeLogAck parts and are gathered here, while the list of targets above
    // keeps a plain vector.
    ListInParts<GangRevengeLog> raids_;
    ListView* list_ = nullptr;
    engine::Node* nobody_ = nullptr;
};
