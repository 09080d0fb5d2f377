// Time: what happens in one step, and who has won.

#include <algorithm>
#include <cmath>

#include "Classes/battle/rules/battle.h"
#include "Classes/util/fault.h"

namespace {

constexpr float untilResult = 3;

// std::remove_if asks the predicate exactly once for each element, which lets sweep() send its
// farewells from inside it.
template <class T, class Gone>
void sweepOut(std::vector<engine::Ref<T>>& list, Gone gone) {
    list.erase(std::remove_if(list.begin(), list.end(), gone), list.end());
}

// What a step adds waits for the next.
template <class T, class Work>
void forEachNow(const std::vector<engine::Ref<T>>& list, Work work) {
    // The count is taken beforehand, and an index is used because the list may grow and move its
    // storage during the work. It must not shrink meanwhile.
    for (size_t i = 0, count = list.size(); i < count; ++i) work(*list[i]);
}

}  // namespace

void Battle::enter(BattleState state) {
    state_ = state;
    events_->stateChanged(state);
}

void Battle::update(float seconds) {
    constexpr float slack = 1e-4f;  // frame times do not add up exactly
    // rest_ counts in steps. A frame of 2.5 ticks makes two steps and leaves 0.5 for the next;
    // 0.99995 passes for a whole step and leaves a tiny debt that the next frame pays.
    rest_ += seconds / tick;
    const float steps = std::floor(rest_ + slack);
    rest_ -= steps;
    // One state for each call. From BATTLE_INTRO on, only switchStage() leads further, and whole
    // steps that fall due before the battle runs are dropped.
    if (state_ == BATTLE_INIT)
        enter(BATTLE_STARTED);
    else if (state_ == BATTLE_STARTED)
        enter(BATTLE_INTRO);
    if (state_ < BATTLE_RUNNING) return;
    for (int i = 0; i < static_cast<int>(steps); ++i) step();
}

// The state is the one that the caller has finished showing. If the battle is no longer in it, the
// call does nothing, so a second or late one does no harm.
void Battle::switchStage(int state) {
    if (state != state_) return;
    if (state == BATTLE_INTRO) {
        enter(BATTLE_OPENING);
    } else if (state == BATTLE_OPENING) {
        resumeGame();
        enter(BATTLE_RUNNING);
    } else {
        REPORT_FAULT("the battle goes on by itself");
    }
}

// For a battle without a show: update(0) changes the state but lets no time pass.
void Battle::startFight() {
    while (state_ < BATTLE_INTRO) update(0);
    switchStage(BATTLE_INTRO);
    switchStage(BATTLE_OPENING);
}

void Battle::pauseGame() {
    // Pauses do not add up: however many there were, one resumeGame() ends them.
    if (paused_) return;
    paused_ = true;
    for (const auto& node : logicNodes_) node->pause();
    events_->paused(true);
}

void Battle::resumeGame() {
    if (!paused_) return;
    paused_ = false;
    for (const auto& node : logicNodes_) node->resume();
    events_->paused(false);
}

int Battle::getRemainTime() const {
    // Rounded down: of 90 seconds with 30.5 used, 59 remain.
    return std::max(static_cast<int>(static_cast<float>(getTimeLimit()) - usedTime_), 0);
}

void Battle::step() {
    // A pause does not hold up the end.
    if (state_ == BATTLE_OVER && (endTime_ += tick) >= untilResult) {
        // This state lasts one step. The next one pauses the game for good and enters
        // BATTLE_REPORTED.
        enter(won_ ? BATTLE_WON : BATTLE_LOST);
    } else if (state_ == BATTLE_WON || state_ == BATTLE_LOST) {
        pauseGame();
        enter(BATTLE_REPORTED);
    }
    // In BATTLE_OVER the field still moves until the result, though judge() no longer decides
    // anything.
    if (!paused_ && state_ < BATTLE_WON) {
        if (talking_) {
            talkTime_ -= stepTime;
            if (talkTime_ <= 0) closeHeroDialog();
        } else {
            runEverything();
            judge();
        }
    }
    // Sounds and voices go on through pauses and talks.
    if (soldierSoundTime_ > 0) soldierSoundTime_ -= stepTime;
    if (const std::string voice = voices_.next(stepTime); !voice.empty()) events_->voice(voice);
}

void Battle::runEverything() {
    usedTime_ += stepTime;
    player().update(stepTime);
    movePictures();
    forEachNow(buildings_, [](Building& building) { building.logic(stepTime); });
    forEachNow(squads_, [](Squad& squad) { squad.logic(stepTime); });
    forEachNow(squads_, [](Squad& squad) { squad.update_soldier_position(); });
    forEachNow(logicNodes_, [](QXLogicNode& node) { node.update(stepTime); });
    script().update(stepTime);
    // Last, because everything before walks the lists by index and may still hold pointers to
    // those who died in this step.
    sweep();
}

// Not only for the eye: a building comes into service when its picture ends the section for that.
void Battle::movePictures() {
    forEachNow(buildings_, [](Building& building) { building.movePictures(tick); });
    forEachNow(chests_, [](MapChest& chest) { chest.movePictures(tick); });
    forEachNow(squads_, [](Squad& squad) { squad.movePictures(tick); });
}

void Battle::sweep() {
    sweepOut(logicNodes_, [](const auto& node) { return node->finished(); });
    sweepOut(buildings_, [](const auto& building) { return building->dead(); });
    sweepOut(squads_, [this](const auto& squad) {
        // Told from within the predicate, while the list still holds the squad.
        if (squad->dead()) events_->squadGone(*squad);
        return squad->dead();
    });
    sweepOut(chests_, [this](const auto& chest) {
        if (chest->gone()) events_->chestGone(*chest);
        return chest->gone();
    });
}

void Battle::judge() {
    if (stars_ >= 0 || state_ != BATTLE_RUNNING) return;
    if (getBossFallen()) return gameOver(true, false);
    const auto lose = [this](::LoseReason reason) {
        setLoseReason(reason);
        gameOver(false, false);
    };
    // Time is checked in each step, the conditions below only once a second. A limit of 0 means
    // none.
    if (getTimeLimit() > 0 && usedTime_ >= static_cast<float>(getTimeLimit())) {
        lose(LOSE_TIMEOVER);
        return;
    }
    second_ += stepTime;
    if (second_ < 1) return;
    second_ = 0;
    if (getTimeLimit() > 0) events_->timeLeft(getRemainTime());

    const auto fell = [this](int scriptId) {
        return std::find(deadScriptSquads_.begin(), deadScriptSquads_.end(), scriptId) !=
               deadScriptSquads_.end();
    };
    const int cities = static_cast<int>(player().keyBuildings().size());
    // Victory is looked at first and needs both the cities and the fallen heroes. With no heroes
    // listed, std::all_of is true and the cities alone decide.
    if (cities >= getWinCityNum() && std::all_of(winHeroes_.begin(), winHeroes_.end(), fell))
        gameOver(true, false);
    else if (cities <= getLoseCityNum())
        lose(LOSE_TOOWEAK);
    else if (std::any_of(loseHeroes_.begin(), loseHeroes_.end(), fell))
        lose(LOSE_NPCDEAD);
}

void Battle::gameOver(bool win, bool vipSkip) {
    // Lets the first decision stand; later calls change neither winner nor stars.
    if (state_ != BATTLE_RUNNING) return;
    won_ = win;
    vipSkip_ = vipSkip;
    if (win) events_->tutorial("game_win");
    // A defeat gets 0, which also tells judge() that the battle is decided.
    stars_ = win ? script().getStar(starFlags_) : 0;
    // Whoever does as he is told has done everything right.
    if (win && events_->isLesson()) {
        starFlags_.fill(true);
        stars_ = static_cast<int>(starFlags_.size());
    }
    setTimeLimit(0);
    closeHeroDialog();
    enter(BATTLE_OVER);
}
