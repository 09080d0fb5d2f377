#pragma once
// Tells the player what he has gained, over whatever screen is up: lines that rise and fade, and pictures
// that fill the window. Of these one is shown at a time; the others wait, also while a battle wants none.
//   effects().addEffect(QXLevelUpEffectLayer::create(12));
//   effects().beginGetPrize(512, 484);
//   effects().addGetPrizeItem("Bandage", 3);
//   effects().endGetPrize();

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/layer.h"

enum QXEffectType { EFFECT_OTHER = 1, EFFECT_LEVEL_UP = 2, EFFECT_COINS = 4, EFFECT_ALL = 7 };

class QXEffectLayer : public engine::Layer {
  public:
    virtual QXEffectType getEffectType() const = 0;
    // Begins the show; removes itself at its end.
    virtual void play() = 0;

    void onEnter() override;
    void onLeave() override;
};

class QXEffectManager {
  public:
    // Null, or of a kind that is not received now: dropped.
    void addEffect(QXEffectLayer* effect);
    // Shows the oldest one of the kinds that are open, unless another is up. Null: on the running scene.
    void play(engine::Node* stage = nullptr);
    // Masks of kinds. Neither begins or ends anything by itself.
    void openEffect(int kinds) { open_ = kinds; }
    void closeEffect() { open_ = 0; }
    void setReceiveEffectType(int kinds) { received_ = kinds; }
    void removeEffect(int kinds, bool removeShown);
    void removeEffect(const QXEffectLayer* effect);

    // Lines that come up one after the other, the first one at that point. Without a begin nothing is added.
    void beginGetPrize(float x, float y);
    void addGetPrize(const std::string& text);
    void addGetPrizeItem(const std::string& name, int count);
    void addGetPrizeMoney(int amount);
    // They wait until a level-up has been read, and a level-up waits for them.
    void endGetPrize();
    // Until the last line has gone; below 0 when there is none.
    float secondsOfPrizes() const;

  private:
    struct Prizes {
        engine::Vec2 at;
        std::vector<std::string> lines;
    };
    void showPrizes(const Prizes& prizes);
    bool isShown(int kinds) const;

    int open_ = 0, received_ = EFFECT_ALL;
    std::vector<engine::Ref<QXEffectLayer>> queue_;  // with the one that is up
    std::optional<Prizes> prizes_, postponed_;
    int64_t prizesEnd_ = 0;
    float prizeSeconds_ = 0;
};

QXEffectManager& effects();
