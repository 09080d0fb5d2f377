// How a figure keeps its place in the squad, closes in on whom it strikes, and keeps clear of the others.

#include <algorithm>
#include <cmath>

#include "Classes/battle/rules/battle.h"
#include "Classes/battle/rules/soldier.h"
#include "Classes/battle/rules/soldier_states.h"

namespace {

constexpr float sidestep = 1.5f;  // whoever is pushed away also goes round
// Half the side of a square round the squad's place, measured on each axis by itself, so a corner
// lies about 141 away.
constexpr float farthestFromSquad = 100;

// Out of a contact: away from the other, and round him.
Vec2 awayFrom(Vec2 towards, float distance, float contact) {
    // The distance must be above zero and below contact, which makes the factor negative and turns
    // the vector away from the other. With towards (6, 8), distance 10 and contact 15 the push is
    // (-3, -4), as long as the overlap of 5.
    const Vec2 push = {towards.x / distance * (distance - contact),
                       towards.y / distance * (distance - contact)};
    return push + turned(push) * sidestep;
}

float shareOfSidestep(int range, float distance, float reach) {
    // Long range walks straight in, middle range bends a little. Short range goes round at full
    // strength once within twice its reach, where the crowd is, and barely bends before that.
    if (range > 149) return 0;
    if (range > 19) return 0.2f;
    return distance < 2 * reach ? 1 : 0.1f;
}

}  // namespace

Vec2 Soldier::gameVelocity() const {
    Vec2 velocity = velocity_;
    // Either timer switches on both the percentage and the flat gain. The fight's velocityFactor_
    // comes on top of the hastened speed.
    if (getBuffTimeSpeedTemp() > 0 || getBuffTimeSpeedTempPercent() > 0)
        velocity = hastened(velocity, getBuffValueSpeedTempPercent(), getBuffValutSpeedTemp());
    return velocity * velocityFactor_;
}

bool Soldier::followSquad(float seconds) {
    const Vec2 heading = squad_.heading();
    // formation_.x counts along the squad's heading and formation_.y to its side, so the whole
    // formation turns with the squad.
    const Vec2 place = squad_.getPosition() + heading * formation_.x + squad_.getSide() * formation_.y;
    const Vec2 way = place - getPosition();
    const float left = lengthSquared(way);
    if (left <= 0.1f) return false;

    const float distance = std::sqrt(left), speed = static_cast<float>(speed_);
    // The wanted speed is three times the distance left, capped at his own. With speed 60 he slows
    // down inside 20, and at 10 he wants 30. velocity_ then bends towards that over several calls
    // instead of jumping to it.
    const Vec2 arrive = way * (std::min(speed, 3 * distance) / distance) - velocity_;
    velocity_ = shortenedTo(velocity_ + arrive * (6 * seconds), speed);
    Vec2 step = gameVelocity() * seconds;
    const float length = lengthSquared(step);
    // Too short a step counts as standing, but velocity_ has already been changed, so a figure
    // starting from rest still gathers speed for the next call.
    if (length <= 0.001f) return false;
    // Both lengths are squared: 500 means more than about 22 steps behind, where he hurries, and
    // below 1 the step would carry him past his place, so it is shortened.
    if (left / length > 500) step = step * 1.5f;
    if (left / length < 1) step = step * 0.8f;
    setDir(heading.x, heading.y);
    setPosition(getPosition() + step);
    return true;
}

// Everyone he touches, at most twelve. Nothing when he touches nobody.
bool Soldier::feelContacts(Vec2& push) const {
    constexpr int mostContacts = 12;
    constexpr float nearSquads = 30000;  // squared
    int contacts = 0;
    const auto touch = [&](const TargetNode& other, float contact) {
        const Vec2 way = other.getPosition() - getPosition();
        // Kept at 1 or more because awayFrom divides by the distance, and two figures may share
        // one spot.
        const float distance = std::max(lengthSquared(way), 1.0f);
        if (distance >= contact * contact) return false;
        push = push + awayFrom(way, std::sqrt(distance), contact);
        // True tells the loops below to stop looking, which bounds the work in a dense crowd.
        return ++contacts == mostContacts;
    };
    const int radius = getCollideRadius();
    const auto touchUnit = [&](const Soldier& other) {
        return &other != this && !other.dying() &&
               touch(other, static_cast<float>(radius + other.getCollideRadius()));
    };
    for (const auto& other : squad_.soldiers())
        if (touchUnit(*other)) return true;
    if (squad_.hero() && touchUnit(*squad_.hero())) return true;
    for (const auto& squad : battle().squads()) {
        if (squad.get() == &squad_ || squad->dead() ||
            distanceSquared(squad->getGamePosition(), squad_.getGamePosition()) >= nearSquads)
            continue;
        // His own target is left out here and among the buildings, because pursuitTarget keeps the
        // distance to it.
        for (const auto& other : squad->soldiers())
            if (other.get() != getTarget() && touchUnit(*other)) return true;
    }
    for (const auto& city : battle().buildings())
        if (city->isKey() && !city->dead() && city.get() != getTarget() &&
            touch(*city, static_cast<float>(radius + city->getCollideRadius())))
            return true;
    return contacts > 0;
}

// Looking for contacts is costly, so it is done in every twentieth call and the push found is
// spent over the calls between. With a push of 10 and a reach of 2, the scan moves him by 2, and
// the next calls take the remembered push to 8, 6, 4 and 2, where it stops.
void Soldier::collideWithSquads(float seconds) {
    constexpr int stepsBetweenScans = 20;
    const float reach = seconds * static_cast<float>(speed_) * velocityFactor_;
    Vec2 push;
    if (++scans_ == stepsBetweenScans) {
        scans_ = 0;
        if (!feelContacts(push)) return;
        rememberedPush_ = push;
    } else {
        const float remembered = rememberedPush_.length();
        if (remembered <= 1 || remembered <= reach) return;
        push = rememberedPush_;
        rememberedPush_ = push * ((remembered - reach) / remembered);
    }
    if (reach >= 0.01f) push = shortenedTo(push, reach);
    // The push joins the same sum as the pull towards the target. It moves nobody until dealForce
    // has capped it and updatePosition has applied it.
    force_ = force_ + push * massFactor_;
    moving_ = true;
}

void Soldier::separateFrom(Vec2 towards, float distance, float contact) {
    force_ = force_ + awayFrom(towards, distance, contact) * massFactor_;
    moving_ = true;
}

// Odd and even ones pass on different sides, so that they get round each other.
void Soldier::approach(Vec2 towards, float distance, float reach) {
    // This is a speed, not the way of one step. Its length does not make him faster, since
    // dealForce cuts the sum; it sets how strongly the approach outweighs the pushes.
    const float speed = static_cast<float>(speed_) * std::max(velocityFactor_, 2.0f);
    const Vec2 seek = {towards.x / distance * speed, towards.y / distance * speed};
    const float share = shareOfSidestep(range_, distance, reach);
    force_ = force_ + seek + turned(seek) * (number_ % 2 ? share : -share);
    moving_ = true;
}

// Needs a target, so updataTarget must have succeeded first. With radii of 10 each and a range of
// 60, the reach is 80: he strikes below 80, is in melee below 50, is pushed off below 20, and
// walks on until he is within 75.
void Soldier::pursuitTarget(float) {
    constexpr int meleeSpace = 30, edge = 5;
    const TargetNode& target = *getTarget();
    const Vec2 way = target.getPosition() - getPosition();
    setDir(way.x, way.y);
    const float square = std::max(lengthSquared(way), 1.0f), distance = std::sqrt(square);
    const auto contact = static_cast<float>(getCollideRadius() + target.getCollideRadius());
    const float reach = contact + static_cast<float>(range_);
    inRange_ = square < reach * reach;
    inMelee_ = inRange_ && square < (contact + meleeSpace) * (contact + meleeSpace);
    if (inRange_ && square < contact * contact) {
        separateFrom(way, distance, contact);
        return;
    }
    // He goes 5 further in than his reach demands, so that a small shift of either one does not
    // put the target out of range again.
    if (square > (reach - edge) * (reach - edge)) approach(way, distance, reach);
}

// Turns the gathered force into a way for this step, no longer than his speed allows. With speed
// 60, a percentage of 1, no flat gain, a factor of 1.5 and 0.1 seconds, that is 9.
void Soldier::dealForce(float seconds) {
    if (!moving_) return;
    const float limit = (static_cast<float>(getBuffValutSpeedTemp()) +
                         static_cast<float>(speed_) * getBuffValueSpeedTempPercent()) *
                        velocityFactor_ * seconds;
    if (limit <= 0) return;
    displacement_ = displacement_ + (limit >= 0.01f ? shortenedTo(force_, limit) : force_);
}

// The limit is squared, so shifts under about 0.32 do not make him look as if he walked.
bool Soldier::moves() const { return moving_ && lengthSquared(displacement_) > 0.1f; }

void Soldier::updatePosition() {
    if (!moving_) return;
    Vec2 place = getPosition() + displacement_;
    // Cleared even if the place is not taken below. Otherwise the force would pile up while a
    // general strikes and throw him forward afterwards.
    force_ = displacement_ = {};
    moving_ = false;
    // Soldiers may not chase beyond the square round their squad; a general may.
    if (states_.is<QXSoldierStateFight>() && !isHero()) {
        const Vec2 centre = squad_.getPosition();
        place.x = std::clamp(place.x, centre.x - farthestFromSquad, centre.x + farthestFromSquad);
        place.y = std::clamp(place.y, centre.y - farthestFromSquad, centre.y + farthestFromSquad);
    }
    if (!strikesWithWholeBody()) setPosition(place);
}

// A general stands while he strikes, and after it until he walks or rests.
bool Soldier::strikesWithWholeBody() const {
    const int section = picture_.section();
    return isHero() && (section == SWF_ATTACK1 || section == SWF_ATTACK2 || section == SWF_SUPERATTACK);
}

bool Soldier::setShake(Vec2 by, float delay) {
    // One less than the square that updatePosition enforces, so a knocked figure ends inside it.
    constexpr float farthest = farthestFromSquad - 1, duration = 0.1f;
    if (!canBeKnockedBack_) return false;
    const Vec2 offset = getPosition() - squad_.getPosition();
    // The blow is cut to the room that is left. At an offset of 95, a push of 20 ends at 99 and
    // leaves 4, which over 0.1 seconds becomes a speed of 40.
    const Vec2 allowed = {std::clamp(offset.x + by.x, -farthest, farthest) - offset.x,
                          std::clamp(offset.y + by.y, -farthest, farthest) - offset.y};
    shake_ = {allowed * (1 / duration), delay, duration};
    return true;
}
