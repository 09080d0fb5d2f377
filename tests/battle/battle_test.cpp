/*
 * Sets two hostile squads a hundred points apart and prints how their fight goes, two seconds a
 * line, for reading by eye. Apart from the script having to load, nothing is checked.
 */
#include "tests/battle/field.h"

namespace {

TEST_F(Field, Try) {
    ASSERT_TRUE(fight("Chapter7.wintable = {PlayerStrongholdNum=2}"));
    // Held by reference count, because both are printed before the loop notices that one has left
    // the battle.
    engine::Ref<Squad> a = squad(OWNER_PLAYER, 1, {200, 128});
    engine::Ref<Squad> b = squad(OWNER_ENEMY, 3, {300, 128});
    for (int i = 0; i < 60; ++i) {
        run(2);
        printf("%5.1f a %d hp %d at %.0f,%.0f target %d fight %d move %d m %d| b %d at %.0f fight %d m %d squads %zu state %d\n", i * 2., (int)a->soldiers().size(), a->getHp(),
               a->getPosition().x, a->getPosition().y, a->getTarget() != nullptr, a->isFight(), a->isMoving(), a->morale(), b->getHp(), b->getPosition().x,
               b->isFight(), b->morale(), battle->squads().size(), battle->getGameState());
        if (battle->squads().size() < 2) break;
    }
}

}  // namespace
