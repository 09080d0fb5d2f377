#pragma once
// The guild's table: ten courses, the player behind them, and two fellows who cheer him on.

#include "Classes/UI/guild_games/banquet.h"
#include "engine/scene/node.h"

namespace engine {
class Animation;
}

constexpr char banquetPictures[] = "ui/allian/active/guildGame/yanxi/";

class BanquetTable : public engine::Node {
  public:
    static BanquetTable* create() { return engine::make<BanquetTable>(); }
    bool init() override;

    // What the player's looks are drawn from.
    static unsigned eaterGroup();

    // He sits there from the start, or moves over.
    void seat(float x, float seconds = 0);
    // The dishes that are left.
    void serve(int course);
    // In the same frame, whatever the player does.
    void take(Meal::Bite bite, int course);
    void clear();

  private:
    void play(const char* section);
    void dropCrumbs();
    void cheer();

    engine::Animation *eater_ = nullptr, *dishes_ = nullptr;  // null where their pictures are missing
    engine::Node* seat_ = nullptr;
    std::vector<engine::Node*> fellows_;
};
