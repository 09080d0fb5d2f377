#pragma once
// The page of what the guild does together: how far it is from its next level, and the ways to its games.

#include "Classes/UI/guild/guild_controler.h"
#include "Classes/UI/guild_games/guild_game_view.h"

class ListView;
namespace engine {
class Label;
}

// What a tap on the banquet leads to, before anything is asked of the servers.
enum class BanquetWay { enter, open, openForIngots, notAllowed, enoughToday, levelTooLow, barred };

class GuildActive : public engine::Layer {
  public:
    static GuildActive* create(GuildControlerPtr controler) {
        return engine::make<GuildActive>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);
    void onEnter() override;

    BanquetWay banquetWay() const;
    void cellIndxClick(TAG_GAME game);

  private:
    void roleInfoChange();
    void fill(engine::Node* row, TAG_GAME game);
    void myUpdate();
    void askAboutBanquet();
    void ask(const std::string& question, const char* yesPicture, std::function<void()> agreed);
    void openBanquet(int price);

    void eatenArrived(const BangquetInfoRes& state);
    void banquetOpened(const OpenBangquetRes& answer);
    void guildArrived(const MyGangRes&) { roleInfoChange(); }
    void reminded();

    GuildControlerPtr controler_;
    BangquetInfoRes eaten_;
    bool wasOn_ = false;
    engine::Node* level_ = nullptr;
    ListView* games_ = nullptr;
    engine::Label* time_ = nullptr;  // in the banquet's row
};
