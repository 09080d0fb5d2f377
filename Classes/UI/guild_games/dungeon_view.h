#pragma once
// The guild's dungeons: stages in which souls of generals can be won. Each has a few tries, and souls that
// return after some hours; both can be had again for ingots.

#include "Classes/UI/guild_games/dungeon_rules.h"
#include "Classes/UI/guild_games/guild_game_view.h"
#include "Classes/model/point_model.h"
#include "engine/text/label.h"

class ListView;
class GuildGameViewDungeon : public GuildGameView {
  public:
    static GuildGameViewDungeon* create() { return engine::make<GuildGameViewDungeon>(); }
    bool init() override;
    void onEnter() override;

    void fight(const PointModel& dungeon);
    void resetFight(const PointModel& dungeon);
    void refreshDropItem(const PointModel& dungeon);

  private:
    struct Dungeon {
        engine::Ref<PointModel> stage;
        GangDungeonMsgInfo state;
        bool isKnown = false;  // the servers have told of it
        engine::Ref<engine::Label> time;
        int askAgainAt = 0;
    };
    DungeonTerms termsOf(const Dungeon& dungeon) const;
    bool levelReached(const PointModel& dungeon) const;
    Dungeon* find(int id);
    void fill(engine::Node* row, Dungeon& dungeon);
    void addWays(engine::Node* row, const Dungeon& dungeon);
    void secondUpdate();
    void askFor(const std::vector<int>& ids);
    bool mayGo(const PointModel& dungeon, int price) const;

    void guildArrived() override;
    void statesArrived(const ViewGangDungeonRes& states);
    void refreshed(const UpdateGangDungeonRes& answer);
    void triesArrived(const ResetGangDungeonRes& answer);
    void leaveGiven(const GangDungeonPassIDAck& answer);

    std::vector<Dungeon> dungeons_;
    ListView* list_ = nullptr;
};
