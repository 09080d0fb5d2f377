#pragma once
// What the servers do for a chapter: rewards for its stars, and the day's fights once more. Part of the
// screen that shows the chapter, which is told when something has changed.

#include <functional>

#include "Classes/UI/effects/gains.h"
#include "engine/scene/node.h"

class ChapterModel;
class ChapterStarShopAck;
class ChapterStarShopFlagAck;
class HInstanceResetAck;
class HInstanceResetQueryAck;
struct ChapterBonus;

Gains gainsOf(const ChapterBonus& bonus);

class ChapterOffice : public engine::Node {
  public:
    static ChapterOffice* create(int chapter, std::function<void()> changed) {
        return engine::make<ChapterOffice>(chapter, std::move(changed));
    }
    using Node::init;
    bool init(int chapter, std::function<void()> changed);
    void onEnter() override;

    void claim(int bonus);
    // Of hero chapters.
    void offerReset();

  private:
    // The models live on, also when the player's data comes anew.
    ChapterModel& chapter() const;
    void reset();
    void askForResets();
    void dayBegan();
    void resetsTold(const HInstanceResetQueryAck& answer);
    void chapterReset(const HInstanceResetAck& answer);
    void bonusClaimed(const ChapterStarShopAck& answer);
    void rewardsTold(const ChapterStarShopFlagAck&) { changed_(); }

    int id_ = 0;
    int price_ = 300, resetsToday_ = 0;
    std::function<void()> changed_;
};
