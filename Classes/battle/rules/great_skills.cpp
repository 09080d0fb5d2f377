/*
 * Builds the skill object for a model's id and holds the three skills whose effects are worked out
 * in code. Each of them shares one start, which runs the Init script, sets how long the skill
 * lasts, plays a sound and then calls begin. There the skill picks its targets or acts at once,
 * and work carries on step by step with timers kept in the object. Squads are reached through
 * forEachSquad, by the side that the caster stands for.
 */
#include "Classes/battle/rules/great_skills.h"

#include <array>

#include "Classes/battle/rules/battle.h"

namespace {

constexpr int hellFire = 17, summon = 18, avatar = 19;

class GreatSkill : public SkillLogic {
  public:
    GreatSkill(Battle& battle, SkillModel* model, Vec2 point, OWNER caster, float seconds)
        : SkillLogic(battle, model, point, caster), seconds_(seconds) {}

  protected:
    void onInit() override {
        runScript("Init");
        setKeepTime(seconds_);
        battle().events().sound(VOL_FULLSCREENFONT);
        begin();
    }
    virtual void begin() = 0;

    // A caster of the third side counts as the player's, so its opponents are the enemy's.
    OWNER opponents() const { return caster() == OWNER_ENEMY ? OWNER_PLAYER : OWNER_ENEMY; }
    // What falls or comes meanwhile joins or leaves the list, never moves it.
    template <class Act>
    void forEachSquad(OWNER owner, Act act) {
        const auto& squads = battle().squads();
        // The count is fixed at the start, so squads created by act are not visited. The index
        // stays valid even if the list has to move its storage when it grows.
        for (size_t i = 0, count = squads.size(); i < count; ++i)
            if (squads[i]->standsFor(owner)) act(*squads[i]);
    }

  private:
    float seconds_;
};

// Balls of fire fall all over the field, on the soldiers and cities of the others.
class SkillLogicHellFire : public GreatSkill {
  public:
    SkillLogicHellFire(Battle& battle, SkillModel* model, Vec2 point, OWNER caster)
        : GreatSkill(battle, model, point, caster, 20) {}

  private:
    struct Ball {
        Vec2 at;
        // At 0 or below the ball has struck or was never thrown, and work passes it over.
        float wait;  // until it strikes
    };

    void begin() override {
        constexpr int width = 1024 - 100, height = 768 - 160;
        constexpr float flight = 0.4f;
        // Without this section the balls keep their initial wait of 0, so nothing strikes.
        if (!hasSection("bottom")) return;
        for (Ball& ball : balls_) {
            // Delays run from 0 to 2.4 seconds in tenths. The event gets the bare delay and the
            // ball 0.4 seconds more, so a ball announced for 1.5 strikes at 1.9, when its flight
            // is over.
            const float delay = static_cast<float>(battle().rand() % 25) / 10;
            const int x = battle().rand() % width + 50, y = battle().rand() % height + 80;
            ball = {{static_cast<float>(x), static_cast<float>(y)}, delay + flight};
            battle().events().skillStrikes(*this, ball.at, delay);
        }
    }

    void work(float) override {
        for (Ball& ball : balls_) {
            if (ball.wait <= 0) continue;
            // The wait is counted in ticks of the battle, not by the seconds passed in.
            ball.wait -= Battle::tick;
            if (ball.wait <= 0) strike(ball.at);
        }
    }

    void strike(Vec2 at) {
        // That is a distance of 110, and exactly 110 is already outside.
        constexpr float reach = 12100;  // squared
        battle().events().fieldShakes();
        forEachSquad(opponents(), [=](Squad& squad) {
            // The loss is a share of what is left, rounded down, so repeated strikes weaken a
            // squad without finishing it: 1000 loses 330, then 670 loses 221, and 3 loses nothing.
            if (squad.type() != SOLDIER_HERO && distanceSquared(squad.getGamePosition(), at) < reach)
                squad.suffer(-static_cast<int>(static_cast<float>(squad.getHp()) * 0.33f));
        });
        // Cities lose a quarter in the same way, 1000 to 750 to 563, so fire alone does not make
        // one fall. With no source, no garrison turns on anyone.
        for (const auto& city : battle().buildings())
            if (!city->dead() && city->isKey() && city->getOwner() == opponents() &&
                distanceSquared(city->getGamePosition(), at) < reach)
                city->changeHP(-static_cast<int>(static_cast<float>(city->hp()) * 0.25f), nullptr, true);
    }

    std::array<Ball, 35> balls_{};
};

// Two squads of the others fall, and stand up again for the caster.
class SkillLogicSummon : public GreatSkill {
  public:
    SkillLogicSummon(Battle& battle, SkillModel* model, Vec2 point, OWNER caster)
        : GreatSkill(battle, model, point, caster, 15) {}

  private:
    void begin() override {
        if (!hasSection("top")) return;
        size_t count = 0;
        forEachSquad(opponents(), [&](Squad& squad) {
            // The first two fitting squads in list order are taken; generals and squads with a
            // monster are passed over.
            if (count == turned_.size() || squad.type() == SOLDIER_HERO || squad.getMonster()) return;
            // The reference keeps the fallen squad alive after it is swept from the battle,
            // because raise still reads its type and the places of its soldiers.
            turned_[count++] = {&squad, squad.getGamePosition()};
            // Twice the maximum is more than a squad at full strength has; the product is taken in
            // 64 bits so that it cannot overflow.
            squad.suffer(wholeNumber(int64_t{-2} * squad.getHPMax()));
            battle().events().skillStrikes(*this, squad.getGamePosition(), 0);
        });
    }

    void work(float) override {
        if (wait_ <= 0) return;
        // The new squads come 0.2 seconds after the fall. If begin found nobody, the slots are
        // null and are skipped.
        wait_ -= Battle::tick;
        if (wait_ > 0) return;
        for (const auto& [old, at] : turned_)
            if (old) raise(*old, at);
        turned_ = {};
    }

    void raise(Squad& old, Vec2 at) {
        // A side that has no soldier of this type gets nothing for the fallen squad.
        if (battle().side(caster()).getSoldierID(old.type()) <= 0) return;
        Squad* squad = Squad::createSquad(battle(), SquadData(battle().side(caster()), old.type(), nullptr),
                                          at, DIR_RIGHT_DOWN);
        const auto &from = old.soldiers(), &to = squad->soldiers();
        // The two squads may differ in size. Soldiers beyond the shorter list keep the places they
        // were created with.
        for (size_t i = 0; i < std::min(from.size(), to.size()); ++i)
            to[i]->setPosition(from[i]->getPosition());
    }

    struct Turned {
        engine::Ref<Squad> squad;
        Vec2 at;
    };
    std::array<Turned, 2> turned_;
    float wait_ = 0.2f;
};

// The caster's troops are whole again, and strike twice as hard.
class SkillLogicAvatar : public GreatSkill {
  public:
    SkillLogicAvatar(Battle& battle, SkillModel* model, Vec2 point, OWNER caster)
        : GreatSkill(battle, model, point, caster, 15) {}

  private:
    OWNER own() const { return caster() == OWNER_ENEMY ? OWNER_ENEMY : OWNER_PLAYER; }

    void begin() override {
        forEachSquad(own(), [this](Squad& squad) {
            squad.suffer(wholeNumber(int64_t{10} * squad.getHPMax()));
            squad.forEachUnit(
                [this](Soldier& unit) { battle().events().unitEffect(unit, UnitEffect::avatar); });
        });
    }

    void work(float seconds) override {
        constexpr float every = 2;
        since_ += seconds;
        // The first round comes once more than two seconds have passed, and each round goes
        // through the squads anew, so troops that arrived in between are included.
        if (since_ <= every) return;
        since_ = 0;
        forEachSquad(own(), [](Squad& squad) {
            squad.forEachUnit([](Soldier& unit) { unit.resetBuffValueAttackTempPercent(2, every); });
        });
    }

    float since_ = 0;
};

}  // namespace

engine::Ref<SkillLogic> makeSkill(Battle& battle, SkillModel* model, Vec2 point, OWNER caster) {
    switch (model->getID()) {
        case hellFire:
            return engine::Ref<SkillLogic>::adopt(new SkillLogicHellFire(battle, model, point, caster));
        case summon:
            return engine::Ref<SkillLogic>::adopt(new SkillLogicSummon(battle, model, point, caster));
        case avatar:
            return engine::Ref<SkillLogic>::adopt(new SkillLogicAvatar(battle, model, point, caster));
        // Other ids get the plain SkillLogic, without the start and timers above.
        default:
            return engine::Ref<SkillLogic>::adopt(new SkillLogic(battle, model, point, caster));
    }
}
