#pragma once
// Where a fight is watched that the servers have decided: both players above, their generals at the sides,
// the field between them. See watchFight().

#include <memory>

#include "Classes/UI/replay/general_view.h"
#include "Classes/battle/replay/fight_replay.h"
#include "Classes/model/watch_fight.h"
#include "engine/anim/animation.h"
#include "engine/scene/layer.h"

class QXButton;
class QXPVPIconInfoLayer;
namespace engine {
class ProgressBar;
}

class QXPVPLayer : public engine::Layer, private ReplayEvents, private engine::AnimationListener {
  public:
    static QXPVPLayer* create(const PVPReplay& record, REPLAY_CLOSEBACK back) {
        return engine::make<QXPVPLayer>(record, back);
    }
    using Layer::init;
    bool init(const PVPReplay& record, REPLAY_CLOSEBACK back);

    // Sets up the fight, also to see it again.
    void initEx();
    const FightReplay* fight() const { return fight_.get(); }

    void onEnter() override;
    void onLeave() override;
    void update(float seconds) override;
    // A general has something to say to whoever taps him.
    bool touchBegan(engine::Touch* touch) override;

  private:
    void addPlayer(const CombatStatistics& player, PVPOWNER side);
    void addSkipButton();
    void allowSkipping();
    void startRun();
    void leave();
    GeneralView& viewOf(const QXPVPEntity& general) const;

    void hit(QXPVPEntity& by, QXPVPEntity& whom, int damage) override;
    void superHit(QXPVPEntity& whom, const std::vector<FlyingNumber>& numbers) override;
    void fell(QXPVPEntity& general) override;
    void swung(QXPVPEntity& general, SoldierSwfState how) override;
    void spotlight(bool on) override;
    void sound(VOL_TYPE type) override;
    void voice(const std::string& file) override;
    void finished() override;
    void onSectionEnd(int id, const std::string& section) override;

    PVPReplay record_;
    REPLAY_CLOSEBACK back_ = FIGHT_BACK_HUB;
    std::unique_ptr<FightReplay> fight_;  // null until the pictures are there
    std::vector<GeneralView*> views_;     // in the order of the fight's generals
    engine::Node *ground_ = nullptr, *field_ = nullptr, *shade_ = nullptr;
    engine::Ref<engine::Node> speech_;  // goes by itself
    std::array<engine::ProgressBar*, 2> bars_{};
    std::array<engine::Node*, 2> rage_{};  // beside the bar of whoever grows stronger
    QXPVPIconInfoLayer* heads_ = nullptr;
    QXButton* skip_ = nullptr;
    bool skipAllowed_ = false, left_ = false;
};
