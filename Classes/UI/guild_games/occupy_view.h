#pragma once
// Cities that guilds hold: a map of them, and for the one that is open the page where guilds sign up. The
// servers know nothing of it yet, so that nobody signs up, and no page leads here.

#include "Classes/UI/guild_games/guild_game_view.h"

class GuildGameViewOccupy : public GuildGameView {
  public:
    static GuildGameViewOccupy* create() { return engine::make<GuildGameViewOccupy>(); }
    bool init() override;

  private:
    void addCity(const std::string& name, engine::Vec2 at, bool isOpen);
    void showSignUp(const std::string& city);

    engine::Node* map_ = nullptr;
};
