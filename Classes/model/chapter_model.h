#pragma once
// A chapter: its stages by their number in it, and what their stars earn.

#include <map>
#include <string>
#include <vector>

#include "Classes/model/point_model.h"
#include "Classes/util/property.h"

struct ChapterBonus {
    int id = 0;
    int star = 0;  // how many it takes
    int rmb = 0, money = 0;
    std::map<int, int> items;  // counts by model id
    bool claimed = false;
};

class ChapterModel : public engine::Object {
  public:
    using Points = std::map<int, engine::Ref<PointModel>>;

    explicit ChapterModel(int id) : id_(id) {}
    int getChapterID() const { return id_; }
    PROPERTY(bool, Open, false)
    PROPERTY(std::string, ChapterName)
    PROPERTY(std::string, DropDescript)

    const Points& getPoints() const { return points_; }
    // Takes the place of a stage with the same number.
    void addPoint(PointModel* point);
    PointModel* getPointModelByPointID(int pointId) const;
    PointModel* getPointModelByID(int id) const;

    // Whoever has won the stage before it may go on to this one.
    bool isReached(const PointModel& stage) const;
    // How many stages are passed before the first that is not.
    int getPassNum() const;
    int getCurStar() const;
    int getMaxStar() const;
    // True of every stage; a chapter without any counts as cleared and open.
    bool isCleared() const;
    bool isAllOpen() const;

    // In order of the stars they take.
    std::vector<ChapterBonus>& getBonuses() { return bonuses_; }
    void addBonus(ChapterBonus bonus);
    ChapterBonus* getChapterBonus(int bonusId);

    void resetTodayRemain();
    void resetData();

  private:
    int id_;
    Points points_;
    std::vector<ChapterBonus> bonuses_;
};
