/*
 * Keeps the people of the town busy with an endless chain of actions: live picks rest or walk,
 * each of these queues one timed action through then, and its end calls live again. gather throws
 * the old figures away, builds new ones from the line-up and starts the chain for each. A touch
 * breaks a walker's chain for a show and then resumes it. The figures are siblings of this node,
 * so gather can place them only while it has a parent.
 */
#include "Classes/UI/mainlayer/hub_folk.h"

#include <algorithm>
#include <cmath>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/mainlayer/ways.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"

namespace {

// A walker's id is its slot plus 1000, and strollToRoom and onSectionEnd subtract that again to
// find the slot. A bubble at 1900 covers walkers whose y is over 100, since their z is 2000 minus
// y.
constexpr int firstWalker = 1000, bubbleZ = 1900;
constexpr float stepsASecond = 50, reach = 30;
constexpr char idling[] = "idle", walking[] = "walk", showingOff[] = "superattack";

int dice(int sides) { return GameGlobal::instance()->rand() % sides; }
// Whole numbers from the first value on, the end left out: dice(30, 30) gives 30 to 59, as long as
// rand is not negative.
float dice(int from, int sides) { return static_cast<float>(from + dice(sides)); }

}  // namespace

bool HubFolk::init() {
    scheduleUpdate();
    return true;
}

void HubFolk::gather() {
    // The temporary from std::exchange holds the figure until it has left its parent, while the
    // slot is already empty.
    for (auto& figure : walkers_)
        if (figure) std::exchange(figure, nullptr)->removeFromParent();
    if (gatekeeper_) std::exchange(gatekeeper_, nullptr)->removeFromParent();
    if (!parent()) return;  // a script has taken this node off

    const QXPlayer& side = GameGlobal::instance()->players[OWNER_PLAYER];
    // The type is also the index into walkers_ and goals_, so soldierTypes must not exceed their
    // five slots. A type without a general leaves its slot null.
    for (int type = 0; type < QXPlayer::soldierTypes; ++type) {
        if (const CardModel* general = side.getCanRecruitCard(type))
            invite(static_cast<size_t>(type), *general);
    }
    inviteGatekeeper();
}

// Only those whose figure is on the device.
void HubFolk::invite(size_t place, const CardModel& general) {
    const std::string file =
        QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(general.getCardAnimID()));
    engine::Animation* figure =
        file.empty() ? nullptr : engine::Animation::create(file, firstWalker + static_cast<int>(place), this);
    if (!figure) return;
    constexpr float scale = 1.15f;
    // Slot 0 starts 200 to 121 left of the middle, slot 4 starts 120 to 199 right of it.
    constexpr int left = -200, room = 80;  // for each, so that they do not stand in a heap
    figure->setAnchor({0.5f, 0});
    figure->setScale(scale);
    figure->setPosition({townSize().width / 2 + dice(left + room * static_cast<int>(place), room),
                         townSize().height * 0.4f + dice(-30, 60)});
    // Set before live, so that the others' first strolls already keep away from this place.
    goals_[place] = figure->position().x;
    figure->playSection(walking);
    parent()->addChild(figure);
    walkers_[place] = figure;
    live(figure);
}

void HubFolk::inviteGatekeeper() {
    constexpr engine::Vec2 fromMiddle{-250, -270};
    constexpr float scale = 0.8f;
    engine::Animation* figure =
        engine::Animation::create(sharedFile(effectsGroup, "yuji/yuji.sam"), goalkeeper, this);
    if (!figure) return;
    figure->setScale(scale);
    figure->setPosition(engine::windowCentre() + fromMiddle);
    figure->playSection(walking);
    // update sorts only the walkers, so the gatekeeper keeps this z.
    parent()->addChild(figure, townFront, goalkeeper);
    gatekeeper_ = figure;
    live(figure);
}

void HubFolk::update(float) {
    // Done every frame because walking changes y: y 200 gives z 1800, y 260 gives 1740.
    for (const auto& figure : walkers_)
        if (figure) figure->setZ(townFront - static_cast<int>(figure->position().y));
}

void HubFolk::live(engine::Animation* figure) {
    // Leaves one chain per figure; a second would make it walk and rest at once. Draws 0 to 5 of
    // 10 mean rest.
    figure->stopAllActions();
    dice(10) <= 5 ? rest(figure) : walk(figure);
}

// A script may keep the figure, and show it after the town has gone.
void HubFolk::then(engine::Animation* figure, engine::TimedAction* first) {
    // The call has to stay last: live stops all actions of the figure, this sequence included.
    figure->runAction(engine::sequence(
        {first,
         engine::call([self = engine::Weak<HubFolk>(this), known = engine::Weak<engine::Animation>(figure)] {
             if (self && known) self->live(known.get());
         })}));
}

void HubFolk::rest(engine::Animation* figure) {
    const bool isGatekeeper = figure->id() == goalkeeper;
    if (figure->section() != idling) figure->playSection(idling);
    // One draw decides both the words and the pause. For a general, 21 gives thought 21, below 32,
    // so he says GENERAL_SPEAK_22 and rests 21 % 4 + 2 + 1 = 4 seconds. A speaker rests at least 3
    // seconds, longer than the 2.5 given to the bubble.
    const int draw = GameGlobal::instance()->rand();
    const int thought = draw % (isGatekeeper ? 15 : 55), thoughts = isGatekeeper ? 10 : 32;
    int seconds = draw % 4 + 2;
    if (thought < thoughts) {
        ++seconds;
        say(figure, (isGatekeeper ? "GOALKEEPER_SPEAK_" : "GENERAL_SPEAK_") + twoDigits(thought + 1));
    }
    then(figure, engine::delay(static_cast<float>(seconds)));
}

// Back to the middle of the square, or to the gate.
void HubFolk::walk(engine::Animation* figure) {
    constexpr float gate = 280, low = 50;
    if (figure->section() != walking) figure->playSection(walking);
    const engine::Vec2 at = figure->position();
    engine::Vec2 way;
    if (figure->id() == goalkeeper) {
        // He paces 50 to 149 sideways and turns back once he has passed the point 280 left of the
        // middle.
        way.x = dice(50, 100) * (at.x < townSize().width / 2 - gate ? 1 : -1);
    } else {
        way.x = strollToRoom(figure, at.x < townSize().width / 2 ? 1 : -1);
        way.y = at.y < townSize().height * 0.45f - low ? dice(30, 30) : -dice(0, 30);
    }
    // The length is never 0, as x changes by at least 50. A way of 120 by 50 is 130 long and takes
    // 2.6 seconds, so the pace is the same for all.
    figure->setFlipX(way.x < 0);
    then(figure, engine::moveBy(way.length() / stepsASecond, way));
}

// Away from where the others stand or go to.
float HubFolk::strollToRoom(const engine::Animation* figure, float direction) {
    constexpr int least = 50, choice = 150, step = 10;
    const auto self = static_cast<size_t>(figure->id() - firstWalker);
    const auto roomAt = [&](float x) {
        float room = townSize().width;
        for (size_t other = 0; other < walkers_.size(); ++other)
            if (other != self && walkers_[other]) room = std::min(room, std::abs(goals_[other] - x));
        return room;
    };
    // Tries 15 distances between 50 and 199, from a random one on and round again: drawn 145 tries
    // 195, then 55, 65 and so on. The one whose end is farthest from the nearest other goal wins.
    // Equal room keeps the earlier try, so a walker who is alone takes the random one.
    const int drawn = dice(choice);
    float best = 0, most = -1;
    for (int more = 0; more < choice; more += step) {
        const float way = direction * static_cast<float>(least + (drawn + more) % choice);
        const float room = roomAt(figure->position().x + way);
        if (room > most) best = way, most = room;
    }
    // Noted before he sets out, so that whoever chooses next avoids the destination and not just
    // the present place.
    goals_[self] = figure->position().x + best;
    return best;
}

// One at a time.
void HubFolk::say(const engine::Animation* speaker, const std::string& nameOfText) {
    constexpr float beside = -20, overHead = -6, seconds = 2.5f;
    const std::string* text = TxtConfig::sharedTxtConfig()->objectForKey(nameOfText);
    // bubble_ keeps its node after the talk; one without a parent counts as over and may be
    // replaced.
    if (!text || !parent() || (bubble_ && bubble_->parent())) return;
    bubble_ = speechBubble(*text, seconds);
    bubble_->setPosition({speaker->position().x + beside, speaker->boundingBox().top() + overHead});
    parent()->addChild(bubble_, bubbleZ);
}

bool HubFolk::touched(engine::Vec2 point) {
    constexpr engine::Vec2 heart{0, 30};
    const auto isAt = [&](const engine::Animation* figure, engine::Vec2 middle) {
        return figure && (figure->position() + middle - point).length() <= reach;
    };
    for (engine::Animation* figure : walkers_) {
        if (!isAt(figure, heart)) continue;
        // This also drops the waiting call of live, so without the then below the general would
        // never move on.
        figure->stopAllActions();
        figure->playSection(showingOff);
        then(figure, engine::delay(2));
        return false;
    }
    return isAt(gatekeeper_, {});
}

void HubFolk::onSectionEnd(int id, const std::string& section) {
    // Another section must follow each end: walking repeats, idling and showing off both lead to
    // idling. The slot may be empty by now.
    engine::Animation* figure =
        id == goalkeeper ? gatekeeper_.get() : walkers_[static_cast<size_t>(id - firstWalker)].get();
    if (figure) figure->playSection(section == walking ? walking : idling);
}
