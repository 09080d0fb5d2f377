#pragma once
// What explains the battle, which waits meanwhile.

#include <functional>
#include <vector>

#include "Classes/UI/components/qx_block_touch_layer.h"

class QXPageLayer;
class SoldierModel;

// Holds up the battle while it is up, unless something else does.
class BattlePauseLayer : public QXBlockTouchLayer {
  public:
    void onEnter() override;
    void onLeave() override;

  private:
    bool pauses_ = false;
};

// How this stage is won and lost.
class GameWinInfoLayer : public BattlePauseLayer {
  public:
    static GameWinInfoLayer* create(const std::string& winText, const std::string& loseText) {
        return engine::make<GameWinInfoLayer>(winText, loseText);
    }
    using BattlePauseLayer::init;
    bool init(const std::string& winText, const std::string& loseText);
    void onClosed(std::function<void()> closed) { closed_ = std::move(closed); }
    void onLeave() override;

  private:
    std::function<void()> closed_;
};

// What the fingers can do.
class GameHelpLayer : public BattlePauseLayer {
  public:
    static GameHelpLayer* create() { return engine::make<GameHelpLayer>(); }
    bool init() override;
};

// Pictures that explain one thing each, by number.
class GameHelpInfoLayer : public BattlePauseLayer {
  public:
    enum HelpInfoIndex { noMoreTroops = 10 };
    static GameHelpInfoLayer* create(int id) { return create(std::vector{id}); }
    // Opens on the last one.
    static GameHelpInfoLayer* create(const std::vector<int>& ids) {
        return engine::make<GameHelpInfoLayer>(ids);
    }
    using BattlePauseLayer::init;
    bool init(const std::vector<int>& ids);
};

// Troops that the player has not met before, two a page.
class GameSoldierDescriptionLayer : public BattlePauseLayer {
  public:
    static GameSoldierDescriptionLayer* create() { return engine::make<GameSoldierDescriptionLayer>(); }
    bool init() override;
    void addSoldierEntity(SoldierModel& soldier);

  private:
    QXPageLayer* pages_ = nullptr;
    int count_ = 0;
};
