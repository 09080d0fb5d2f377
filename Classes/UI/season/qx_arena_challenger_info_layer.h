#pragma once
// An opponent whom the season offers: who he is, whom he leads, and what beating him brings.

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/proto/Pvp.pb.h"

class QXMarkupTextBox;

class QXArenaChallengerInfoLayer : public QXPageEntityLayer {
  public:
    static constexpr engine::Size size{460, 280};
    static QXArenaChallengerInfoLayer* create(const CombatStatistics& opponent) {
        return engine::make<QXArenaChallengerInfoLayer>(opponent);
    }
    using Layer::init;
    bool init(const CombatStatistics& opponent);

    const CombatStatistics& getChallengesData() const { return opponent_; }
    // How often the player has won without a defeat.
    void setSteak(int streak);
    // After the fight.
    void setOutcome(bool won);

  private:
    void addGenerals();

    CombatStatistics opponent_;
    QXMarkupTextBox* points_ = nullptr;
};
