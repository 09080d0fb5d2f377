/*
 * Shows shots as sprites that look after themselves: each is given a sequence ending in its own
 * removal and then handed to the field, so callers keep nothing. The picture depends on the
 * missile, the shooter and his side, the path on the missile alone. Impacts are separate calls and
 * know nothing of the flight before them.
 */
#include "Classes/battle/view/missiles.h"

#include "Classes/battle/rules/squad.h"
#include "Classes/battle/view/field_view.h"
#include "Classes/battle/view/qx_anim.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/render/sprite.h"

using namespace engine;

namespace {

std::string missilePicture(const std::string& name) {
    constexpr int folder = 116;
    return QXResouce_GetResoucePath(folder) + name;
}

const char* pictureOf(const Soldier& from, Missile missile) {
    // The kind of missile goes before the shooter. Of the rest, javelins look alike on both sides,
    // and arrows are red for the enemy and green for anyone else.
    if (missile == Missile::stone) return "toushiche/stone.png";
    if (missile == Missile::lightBall) return "shushi/guangqiu.png";
    if (from.getSoldierID() == arms::javelinThrower) return "biaoqiang/biaoqiang.png";
    return from.squad().getOwner() == OWNER_ENEMY ? "gongbing/red/gongbing_red.png"
                                                  : "gongbing/green/gongbing_green.png";
}

TimedAction* flight(Missile missile, Vec2 begin, Vec2 end, float height) {
    switch (missile) {
        case Missile::arrow:
            return QXAnim::actionWithParabola(begin, end, 1);
        case Missile::lightBall:
            return moveTo(0.5f, end);
        default:
            return QXAnim::stoneFlight(begin, end, height, 1);
    }
}

}  // namespace

void flyMissile(Node* field, const Soldier& from, Missile missile, Vec2 begin, Vec2 end) {
    Sprite* sprite = Sprite::create(missilePicture(pictureOf(from, missile)));
    if (!sprite) return;
    // The ball's moveTo is given no start and sets out from here.
    sprite->setPosition(begin);
    sprite->runAction(sequence({flight(missile, begin, end, sprite->contentSize().height), removeSelf()}));
    field->addChild(sprite, missilesZ);
}

void showImpact(Node* field, Vec2 at) {
    constexpr Vec2 middle = {0, 60};
    Sprite* burst = Sprite::createEmpty();
    burst->setPosition(at + middle);
    burst->runAction(sequence(
        {QXAnim::png2AnimWithFileAndSpeed(missilePicture("toushiche"), "toushiche_baozha_", 20, 0.05f, false),
         removeSelf()}));
    // Sorted by the ground point, not by the raised middle: a burst at y 300 covers one at y 400,
    // which is further back.
    field->addChild(burst, peopleZ - static_cast<int>(at.y));
    Sprite* crater = Sprite::create(sharedFile(effectsGroup, "effect/dankeng.png"));
    if (!crater) return;
    crater->setPosition(at);
    // Gone after 2 seconds, the last half of one fading.
    crater->runAction(sequence({delay(1.5f), fadeOut(0.5f), removeSelf()}));
    field->addChild(crater, cratersZ);
}
