#pragma once
// Short moving pictures over a squad: how it feels, and what it does.

#include "engine/render/sprite.h"

// Shows the picture of its state; of state 0 nothing.
class QXSprite : public engine::Sprite {
  public:
    bool init() override {
        setVisible(false);
        return true;
    }
    void setState(int state);

  protected:
    virtual engine::Action* animation(int state) const = 0;

  private:
    int state_ = 0;
};

// By SQUAD_SHIQI_ANIM_TYPE.
class SQSprite : public QXSprite {
  public:
    static SQSprite* create() { return engine::make<SQSprite>(); }

  protected:
    engine::Action* animation(int state) const override;
};

// By StatusIconStatus.
class StatusIcon : public QXSprite {
  public:
    static StatusIcon* create() { return engine::make<StatusIcon>(); }

  protected:
    engine::Action* animation(int state) const override;
};
