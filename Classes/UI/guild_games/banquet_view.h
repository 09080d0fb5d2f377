#pragma once
// The guild's banquet: what there is to eat, what the player has had of it, and how long it goes on. What he
// wins at the table counts once the servers say so.

#include "Classes/UI/guild_games/banquet.h"
#include "Classes/UI/guild_games/guild_game_view.h"

class BanquetTable;
class QXButton;
namespace engine {
class Label;
}

class GuildGameViewChiBaoZi : public GuildGameView {
  public:
    static GuildGameViewChiBaoZi* create() { return engine::make<GuildGameViewChiBaoZi>(); }
    bool init() override;
    void onEnter() override;

  private:
    void guildArrived() override { roleInfoChange(); }
    void roleInfoChange();
    void showAmounts();
    void myUpdate();
    bool isGuildOver() const;
    void startEating();
    void report(const int& share);

    void tellGain(const BangquetInfo& now) const;
    void eatenArrived(const BangquetInfoRes& state);
    void mealCounted(const BangquetEatRes& answer);

    BangquetInfo eaten_;
    bool hasEaten_ = false;  // and not heard yet what it gave
    bool mayEat_ = true;     // as far as the servers have said
    BanquetTable* table_ = nullptr;
    engine::Node *panel_ = nullptr, *amounts_ = nullptr;
    engine::Label *status_ = nullptr, *time_ = nullptr;
    QXButton* start_ = nullptr;
};
