#pragma once
// Something that works on the field for a while: a skill or an effect.

#include "engine/base/object.h"

class QXLogicNode : public engine::Object {
  public:
    virtual void pause() {}
    virtual void resume() {}
    void update(float seconds) override {
        if (!finished_) onUpdate(seconds);
    }
    // Of the skill that it is; 0: another effect.
    virtual int skillId() const { return 0; }
    bool finished() const { return finished_; }

  protected:
    virtual void onUpdate(float seconds) = 0;
    void finish() { finished_ = true; }

  private:
    bool finished_ = false;
};
