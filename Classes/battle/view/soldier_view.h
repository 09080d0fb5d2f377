#pragma once
// One figure on the field, soldier or general, with whatever spell is on him.

#include "Classes/battle/rules/soldier.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/battle/view/general_figure.h"
#include "engine/render/sprite.h"

class SoldierView : public FieldView {
  public:
    static SoldierView* create(Soldier& soldier) { return engine::make<SoldierView>(soldier); }
    bool init(Soldier& soldier);

    const Soldier* soldier() const { return soldier_; }
    void follow(float seconds) override;
    void showDeadEffect(int kind);
    // Out of a chest, after the delay.
    void jumpOut(float delay, float seconds);
    void playMoraleAnim();
    void playAvatarAnim();

  private:
    void showFrame();
    void lieDown(float seconds);
    // Over him, from the feet up, while `shown`.
    void overlay(engine::Ref<engine::Sprite>& sprite, bool shown, engine::Action* (*animation)(int size));

    engine::Ref<Soldier> soldier_;
    engine::Sprite* sprite_ = nullptr;  // of a soldier
    GeneralFigure* figure_ = nullptr;   // of a general; null while his pictures are missing
    engine::Ref<engine::Sprite> freeze_, poison_;
};
