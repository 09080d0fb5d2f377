// What changes while the player looks at the hub: countdowns, lights, and dots on what has something for him.

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/UI/mainlayer/status_panel.h"
#include "Classes/UI/mainlayer/ways.h"
#include "Classes/model/boss_raid.h"
#include "Classes/model/feature.h"
#include "Classes/model/game_global.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/mission_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/clock_text.h"

namespace {

// The red dot is found again by this tag among its button's children, so a button never gets a
// second one.
constexpr int newsTag = 1000;

// A reward for the day's activity points that has not been fetched.
bool isDailyBonusDue() {
    // A bonus's id is also its bit in ACTOR_PROP_ACTIVE_BONUS. With id 2 and flags 5 (binary 101),
    // 5 >> 2 & 1 is 1, so it has been fetched. A points field that holds no int makes the bonus
    // not due.
    const MissionMgr& missions = *ModelMgr::instance()->getMissionMgr();
    const std::vector<int> bonuses = missions.getActiveIds();
    return std::any_of(bonuses.begin(), bonuses.end(), [&](int bonus) {
        const auto points = missions.getActivePointBonusFieldValue(bonus, BONUS_FIELD_ACTIVE_POINT);
        const int* needed = std::get_if<int>(&points);
        return needed && attribute(ACTOR_PROP_ACTIVE_POINTS) >= *needed &&
               !(attribute(ACTOR_PROP_ACTIVE_BONUS) >> bonus & 1);
    });
}

bool isMissionComplete() {
    const auto& missions = ModelMgr::instance()->getMissionMgr()->getMissionInstArray();
    return std::any_of(missions.begin(), missions.end(),
                       [](const MissionInstance& mission) { return mission.status == MISSION_COMPLETE; });
}

}  // namespace

// Has to run once a second: the boss and gift clocks count their seconds by the number of calls,
// not by the time.
void MainLayer::runClocks() {
    const int now = GameGlobal::instance()->getServerTime();
    runEnergyClock(now);
    runBossClock();
    runSoulShopClock();
    runGiftClock(now);
}

// The gifts of the first days begin anew at midnight.
void MainLayer::runGiftClock(int now) {
    // Day 0 stays 0 here, because the day is not worked out again after this return.
    if (rewardDay_ == 0) return;
    const int today = rewardDay(attribute(ACTOR_PROP_REGISTERED), now);
    if (today != rewardDay_) {
        rewardDay_ = today;
        // The seconds and claims at hand belong to the day before, so nothing is counted or shown
        // until activityTold has the new ones. On day 0 this also keeps showOnlineReward from
        // reading before the start of its array.
        onlineTold_ = false;
        showButton(onlineRewardsButton, today > 0);
        if (today > 0) askActivity(onlineRewards);
    }
    if (!onlineTold_) return;
    ++onlineSeconds_;
    showOnlineReward();
}

// The servers tell how long the next point takes. They are asked again once it must be there, and after a
// while when their answer was lost.
void MainLayer::runEnergyClock(int now) {
    const bool full = attribute(ACTOR_PROP_ENERGY) >= attribute(ACTOR_PROP_ENERGY_MAX);
    const int left = full ? 0 : energy_.left();
    status_->showEnergyClock(left);
    constexpr int patience = 30;
    // The time of asking is noted with each request, so one sent at 1000 is repeated at 1030 at
    // the earliest. The absolute difference keeps a server time that has jumped back from blocking
    // requests until it has caught up.
    if (left <= 0 && !full && std::abs(now - energyAskedAt_) >= patience) askEnergyClock();
}

// New goods lie there until the player has seen them.
void MainLayer::runSoulShopClock() {
    if (!soulShop_ || soulShop_->left() > 0) return;
    // Emptied before asking, or the finished countdown would send a request every second.
    // soulShopTold puts the next one in.
    soulShop_.reset();
    m_bjianghun = true;
    askSoulShop(Await::never);
}

void MainLayer::runBossClock() {
    if (!isOpen(Feature::worldBoss)) return;
    constexpr int refreshSeconds = 300, soon = 3600;
    if (raid_.change.left() <= 0) {
        // raid_ still holds the phase that has just run out, so this must be read before
        // bossRaid() replaces it.
        const bool begins = !raid_.open;
        if (begins) m_bnanman = true;
        raid_ = bossRaid();
        if (begins && raid_.open) askBoss();  // the last one may have fallen
    }
    const int left = raid_.change.left();
    const bool fights = raid_.isOn();
    // Seconds count only during the fight, and askBoss sets them back to 0. The 301st second is
    // the first that asks again.
    if (fights && ++bossSeconds_ > refreshSeconds) askBoss();
    // The countdown shows from 3599 seconds down; at 3600 the sign is still empty.
    const bool isNear = !raid_.open && left > 0 && left < soon;
    boss_.show(fights, fights   ? gameText("WORLDBOSS_MAINLAYERING")
                       : isNear ? gameText("WORLDBOSS_MAINLAYERCD") + ' ' + clockText(left)
                                : "");
    // The dot goes when the fight ends or when the flag is taken back, whichever comes first.
    setNews(dungeonsButton, fights && m_bnanman);
}

// Needs a rewardDay_ of 1 to 3, as it picks the list by it. Both callers hold back on day 0.
void MainLayer::showOnlineReward() {
    const std::vector<int>* days[] = {&firstday, &sceondday, &thirdday};
    const int reward = nextOnlineReward(rewardDay_, claimed_[onlineRewards]);
    const std::vector<int>& times = *days[rewardDay_ - 1];
    // 0 means that all are claimed. A number beyond the list, as when the list is still empty,
    // shows nothing either.
    if (reward == 0 || reward > static_cast<int>(times.size())) return online_.show(false, "");
    // Rewards are numbered from 1 and the list from 0. Reward 2 of {300, 900} after 700 online
    // seconds has 200 left.
    const int left = times[static_cast<size_t>(reward - 1)] - onlineSeconds_;
    online_.show(left <= 0, left > 0 ? durationText(left) : "");
}

void MainLayer::showNews() {
    // The count comes first because operator[] would add a 0 for an activity that no answer has
    // told of, and that would look like nothing claimed.
    setNews(activitiesButton,
            (claimed_.count(halfDayGift) && isHalfDayGiftDue(claimed_[halfDayGift])) || dailyGiftDue_);
    setNews(levelGiftButton, claimed_.count(levelGiftNews) &&
                                 isLevelGiftDue(claimed_[levelGiftNews], attribute(ACTOR_PROP_LEVEL)));
    setNews(soulShop, m_bjianghun);
    setNews(missionsButton, isMissionComplete());
    setNews(dailyMissionsButton, isOpen(Feature::dailyMissions) && isDailyBonusDue());
    const bool mail = ModelMgr::instance()->getMailMgr()->getNewMailCount() > 0;
    showButton(mailButton, mail);
    setNews(mailButton, mail);
}

void MainLayer::showButton(int tag, bool shown) {
    if (engine::Node* button = childByTag(tag)) button->setVisible(shown);
}

// Can be called every second: it changes something only when the wish and the dot that is there
// differ.
void MainLayer::setNews(int tag, bool wanted) {
    constexpr engine::Vec2 inCorner{-13, -11};
    engine::Node* button = childByTag(tag);
    if (!button) return;
    engine::Node* dot = button->childByTag(newsTag);
    if (!wanted && dot) dot->removeFromParent();
    if (!wanted || dot) return;
    const engine::Size size = button->contentSize();
    // As the button's child the dot hides and moves with it. On a button of 80 by 70 it sits at
    // 67, 59.
    addPicture(button, {"ui/public/redpoint.png", engine::Vec2{size.width, size.height} + inCorner, newsTag});
}
