/*
 * Plays a decided fight again from its record. The constructor seeds the shared dice and sets up
 * both sides; startRun sends the front generals to fight; update cuts frame time into fixed steps,
 * in which the generals act, move and lose hit points. The recorded winner is known from the start
 * and is helped on the way, unless the content asks for a plain fight. The state runs from ready
 * through fighting and over to finished, and the generals report back through hpChanged and
 * generalDead.
 */
#include "Classes/battle/replay/fight_replay.h"

#include <algorithm>

#include "Classes/config/json_config.h"
#include "Classes/model/fighting_side.h"
#include "Classes/model/game_global.h"
#include "engine/base/log.h"

namespace {

// Takes the events when nobody is given, so events_ is not null.
ReplayEvents nobodyWatches;

bool readPlain() {
    constexpr int row = 19;
    return cellTruth(tableRow(JsonConfig::instance()->readJsonConfig("client_config", true), row), "v");
}

// Counts by the same rule as initSide, assistants left out and 15 at most, so alive agrees with
// the generals placed.
int fightersOf(const CombatStatistics& side) {
    const auto& all = side.generals();
    const auto count = all.size() - std::count_if(all.begin(), all.end(), isAssistant);
    return std::min(static_cast<int>(count), FightReplay::mostOfASide);
}

}  // namespace

int FightReplay::rand() { return global().rand(); }

FightReplay::FightReplay(const PVPReplay& record, ReplayEvents* events)
    : events_(events ? events : &nobodyWatches), plain_(readPlain()) {
    // A winner of 0 goes to the defender, and so does a record with the same id on both sides.
    const int winner = record.winnerid();
    const bool attackerWins = record.attkcombat().actorid() == winner;
    const bool defenderWins = record.defcombat().actorid() == winner || winner == 0;
    if (attackerWins && !defenderWins) winner_ = PVP_ATTACKER;
    // Must come before the sides are set up: each general rolls dice in its constructor, attackers
    // first, and another order would give another fight.
    global().setSeed(static_cast<unsigned>(record.seed()));
    initSide(record.attkcombat(), PVP_ATTACKER, attackerWins);
    initSide(record.defcombat(), PVP_DEFENDER, defenderWins);
}

// They aim at each other.
FightReplay::~FightReplay() {
    for (const auto& general : entities_) general->clearTargetAndListeners();
}

void FightReplay::initSide(const CombatStatistics& record, PVPOWNER owner, bool wins) {
    constexpr float champions = 0.2f, winnersChance = 10;
    Side& side = sides_[owner];
    const int count = side.alive = fightersOf(record);
    QXPVPEntity* strongest = nullptr;
    for (int i = 0; i < record.generals_size() && static_cast<int>(side.generals.size()) < count; ++i) {
        const General& general = record.generals(i);
        if (isAssistant(general)) continue;
        if (general.model() < 1)
            engine::log("PVP Error modelid side " + std::to_string(owner) + ", i " + std::to_string(i));
        const int place = static_cast<int>(side.generals.size());
        entities_.push_back(engine::Ref<QXPVPEntity>::adopt(
            new QXPVPEntity(*this, general, owner, {place, count}, record.titlebonus())));
        QXPVPEntity* fighter = entities_.back();
        side.generals.push_back(fighter);
        if (!wins) continue;
        fighter->setSuperKillNum(2);
        fighter->setSuperAtkPercent(winnersChance);
        // Of equals the first stays the strongest.
        if (!strongest || fighter->card()->getPowerNum() > strongest->card()->getPowerNum())
            strongest = fighter;
    }
    if (strongest && !plain_) strongest->setAvatar(champions);
}

void FightReplay::startRun() {
    if (state_ != ready) return;
    // Set before the check for an empty side, because replayOver acts just while fighting.
    state_ = fighting;
    for (const Side& side : sides_)
        if (side.generals.empty()) return replayOver();
    // The first five, the front column, start to fight; those behind stay in their waiting state.
    for (const Side& side : sides_)
        for (size_t place = 0; place < std::min<size_t>(rows, side.generals.size()); ++place)
            side.generals[place]->ChangeState(theState<QXPVPEntityStateFight>());
}

void FightReplay::update(float seconds) {
    if (state_ == ready) {
        for (const auto& general : entities_) general->movePicture(seconds);
        return;
    }
    // What is left of a frame is kept for the next: 0.05 seconds give one step of 0.033 and leave
    // 0.017. The fight thus does not depend on the frame rate.
    for (accumulated_ += seconds; accumulated_ >= stepTime; accumulated_ -= stepTime) step();
}

void FightReplay::step() {
    constexpr float afterTheEnd = 2;
    elapsed_ += stepTime;
    sinceRage_ += stepTime;
    for (const auto& general : entities_) general->movePicture(stepTime);
    if (state_ == fighting)
        runGenerals();
    else
        rest();
    // The time is added once the fight is over, so the last scene stays for two seconds before the
    // end is told.
    if (state_ == over && (sinceOver_ += stepTime) > afterTheEnd) replayFinish();
    // The bars come first in the condition, so they are refreshed in a plain fight too.
    if (refreshBars() && !plain_) helpWinner();
    if (const std::string voice = voices_.next(stepTime); !voice.empty()) events_->voice(voice);
}

void FightReplay::runGenerals() {
    constexpr float longest = 180;
    // All act before the first one moves, so within a step nobody decides by places that are half
    // old and half new.
    for (const auto& general : entities_) general->execute(stepTime);
    for (const auto& general : entities_) general->UpdatePostion(stepTime);
    if (elapsed_ > longest) giveUp();
}

// The last blows and falls end, and whoever stands stands still.
void FightReplay::rest() {
    for (const auto& general : entities_)
        if (general->dying())
            general->execute(stepTime);
        else
            general->PlayAnim(SWF_IDLE, false);
}

// Some strengths could go on for hours.
void FightReplay::giveUp() {
    for (QXPVPEntity* general : sides_[1 - winner_].generals)
        general->ChangeState(theState<QXPVPEntityStateDie>());
}

bool FightReplay::refreshBars() {
    bool refreshed = false;
    for (Side& side : sides_) {
        // Clears the mark while reading it, so a side is summed up once for each step that changed
        // it. 300 of 400 points give 75.
        if (!std::exchange(side.hpChanged, false)) continue;
        refreshed = true;
        float left = 0, most = 0;
        for (const QXPVPEntity* general : side.generals) {
            left += static_cast<float>(general->getHP());
            most += static_cast<float>(general->getHPMax());
        }
        if (most > 0) side.percent = static_cast<float>(left * 100.0 / most);
    }
    return refreshed;
}

// Whoever wins in the end strikes harder from blow to blow while he is behind.
void FightReplay::helpWinner() {
    constexpr float worried = 60;
    constexpr double growth = 1.1, most = 1e9;
    const Side& side = sides_[winner_];
    // Helps below 60 percent, and then just while the other side has more left.
    if (side.percent >= worried || side.percent >= sides_[1 - winner_].percent) return;
    sinceRage_ = 0;
    // 100 becomes 110, then 121. The limit keeps the number within an int.
    for (QXPVPEntity* general : side.generals)
        if (!general->dying()) general->setDMG(static_cast<int>(std::min(general->getDMG() * growth, most)));
}

bool FightReplay::isWinnerEnraged() const {
    constexpr float seen = 1.5f;
    return state_ == fighting && sinceRage_ < seen;
}

void FightReplay::generalDead(PVPOWNER owner) {
    if (--sides_[owner].alive <= 0) replayOver();
}

void FightReplay::replayOver() {
    // A second side that falls later, or a call after the end, changes nothing.
    if (state_ != fighting) return;
    state_ = over;
}

void FightReplay::replayFinish() {
    if (state_ == finished) return;
    state_ = finished;
    events_->finished();
}

void FightReplay::showSuperAttackCG() {
    // Several generals can hold the spotlight at once: the first turns it on, the last to let go
    // turns it off.
    if (++spotlights_ == 1) events_->spotlight(true);
}

void FightReplay::closeSuperAttackCG() {
    if (--spotlights_ == 0) events_->spotlight(false);
}
