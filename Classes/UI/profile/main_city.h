/*
 * A PlayerSheet for the player himself, whose labels and bar are built once and rewritten from the
 * current attributes at each property update.
 */
#pragma once
// The player's own page.

#include "Classes/UI/profile/player_sheet.h"

class ObjectPropUpdate;
class QXExpBar;

class MainCity : public PlayerSheet {
  public:
    static MainCity* create() { return engine::make<MainCity>(); }
    bool init() override;

  private:
    void addPlayer();
    void addLineUp();
    void statusChanged(const ObjectPropUpdate&) { showStatus(); }
    void showStatus();

    // Set by addPlayer, and used unchecked by showStatus.
    engine::Label *level_ = nullptr, *experience_ = nullptr, *power_ = nullptr;
    QXExpBar* bar_ = nullptr;
};
