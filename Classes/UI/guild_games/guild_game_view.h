#pragma once
// What the screens of a guild's games have in common: the way back to the guild, and what it is like now.

#include "Classes/proto/Gang.pb.h"
#include "engine/scene/layer.h"

enum TAG_GAME { banquetGame, dungeonGame, plunderGame, occupationGame };

class GuildGameView : public engine::Layer {
  public:
    // Asks for the guild each time it comes up.
    void onEnter() override;

  protected:
    struct Frame {
        const char* title;  // its key
        const char* backdrop = "ui/allian/bangpai_bg_3.jpg";
        const char* sides = "GuildLoadingScene";
        float titleAt = 512;
    };
    bool initGame(const Frame& frame);
    const MyGangRes& getMyGangRes() const { return mine_; }
    const GangInfo& guild() const { return mine_.info(); }
    // It may have risen, opened a banquet, or only been told again.
    virtual void guildArrived() {}
    // Title and buttons.
    void showFrame(bool shown) { frame_->setVisible(shown); }

  private:
    void standingArrived(const MyGangRes& mine);
    MyGangRes mine_;
    engine::Node* frame_ = nullptr;
};

void backToGuild();
