/*
 * Keeps a chapter's stages in a map ordered by their number in it and its bonuses in a vector
 * ordered by stars, and works out progress from the stages at each call, so no stored total can go
 * stale. Stages and bonuses are added first; the reset methods then go through both without
 * removing anything.
 */
#include "Classes/model/chapter_model.h"

#include <algorithm>
#include <numeric>

namespace {

template <class Value>
int sum(const ChapterModel::Points& points, Value value) {
    return std::accumulate(points.begin(), points.end(), 0,
                           [&](int total, const auto& entry) { return total + value(*entry.second); });
}

template <class Condition>
bool all(const ChapterModel::Points& points, Condition condition) {
    return std::all_of(points.begin(), points.end(),
                       [&](const auto& entry) { return condition(*entry.second); });
}

}  // namespace

void ChapterModel::addPoint(PointModel* point) {
    // The key is the number at this moment, so pointId must be set before the stage is added.
    if (point) points_[point->pointId] = point;
}

PointModel* ChapterModel::getPointModelByPointID(int pointId) const {
    const auto found = points_.find(pointId);
    return found == points_.end() ? nullptr : found->second.get();
}

PointModel* ChapterModel::getPointModelByID(int id) const {
    for (const auto& [pointId, point] : points_)
        if (point->id == id) return point;
    return nullptr;
}

bool ChapterModel::isReached(const PointModel& stage) const {
    // If no stage is numbered one lower, as with the first, nothing holds this one back.
    const PointModel* previous = getPointModelByPointID(stage.pointId - 1);
    return stage.isPass() || !previous || previous->isPass();
}

// With stages 1, 2 and 4 passed but not 3 the result is 2, since the map runs in order of pointId
// and the search stops at 3.
int ChapterModel::getPassNum() const {
    const auto next = std::find_if_not(points_.begin(), points_.end(),
                                       [](const auto& entry) { return entry.second->isPass(); });
    return static_cast<int>(std::distance(points_.begin(), next));
}

int ChapterModel::getCurStar() const {
    return sum(points_, [](const PointModel& point) { return point.getAllStar(); });
}

int ChapterModel::getMaxStar() const {
    constexpr int starsEach = 3;
    return sum(points_, [](const PointModel& point) { return starsEach * point.difficultyCount; });
}

bool ChapterModel::isCleared() const {
    return all(points_, [](const PointModel& point) { return point.getAllStar() > 0; });
}

bool ChapterModel::isAllOpen() const {
    return all(points_, [](const PointModel& point) { return point.isOpen(); });
}

void ChapterModel::addBonus(ChapterBonus bonus) {
    // Strictly greater puts a bonus behind those of equal stars: 10 added to 5, 10, 15 goes in
    // just before the 15. Inserting may move the elements, so a pointer from getChapterBonus must
    // not be kept across it.
    const auto after = std::find_if(bonuses_.begin(), bonuses_.end(),
                                    [&](const ChapterBonus& other) { return other.star > bonus.star; });
    bonuses_.insert(after, std::move(bonus));
}

ChapterBonus* ChapterModel::getChapterBonus(int bonusId) {
    const auto found = std::find_if(bonuses_.begin(), bonuses_.end(),
                                    [=](const ChapterBonus& bonus) { return bonus.id == bonusId; });
    return found == bonuses_.end() ? nullptr : &*found;
}

void ChapterModel::resetTodayRemain() {
    for (const auto& [pointId, point] : points_) point->resetTodayRemain();
}

void ChapterModel::resetData() {
    for (const auto& [pointId, point] : points_) point->resetData();
    for (ChapterBonus& bonus : bonuses_) bonus.claimed = false;
}
