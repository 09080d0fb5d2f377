/*
 * Swaps the running animation when the state changes; the subclasses fetch the action for a
 * nonzero state from the animation cache.
 */
#include "Classes/battle/view/badges.h"

#include "Classes/battle/rules/squad.h"
#include "Classes/battle/view/qx_anim_cache.h"
#include "Classes/util/qx_vol.h"

void QXSprite::setState(int state) {
    // Setting the same state again neither restarts the animation nor repeats its sound.
    if (state == state_) return;
    state_ = state;
    stopAllActions();
    setVisible(state != 0);
    if (state != 0) runAction(animation(state));
}

engine::Action* SQSprite::animation(int state) const {
    if (state == MORALE_FULL) QXVol::playEffect(VOL_CHILABA);
    return QXAnimCache::instance()->getShiQiAnims(state);
}

engine::Action* StatusIcon::animation(int state) const {
    return QXAnimCache::instance()->getStatusIconAnims(state);
}
