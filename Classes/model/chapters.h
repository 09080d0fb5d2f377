#pragma once
// Every stage of every kind of battle, by chapter, and what is open to the player.
//
// Chapters    1 to 50    campaign        51 to 99              hero chapters
//             100        world boss      201 to 299, 302 on    areas of the world war
//             300        guild dungeon   301                   duels
//             400 to 500 skill dungeons

#include <functional>
#include <map>

#include "Classes/model/chapter_model.h"

class ChapterStarShopFlagAck;
class InstanceInfoInit;

class Chapters {
  public:
    using ChapterMap = std::map<int, engine::Ref<ChapterModel>>;

    // Reads the campaign; once that is done, it forgets how far the player got, in every kind of battle.
    void init();
    // Each reads its table unless its stages are there.
    void initWorldBoss();
    void initGuildDungeon();
    void initRTPK();
    void initWorldWar();
    // The player's stars. Whatever they are about must have been read.
    void initWithInstanceInfo(const InstanceInfoInit& info);
    void parseStarShopInfo(const ChapterStarShopFlagAck& flags);

    ChapterMap& getActivityMap() { return activities_; }
    ChapterMap& getChapterMap() { return chapters_; }
    ChapterMap& getWorldWar() { return worldWar_; }
    // Null until they are read.
    ChapterModel* getWorldBoss() const { return worldBoss_; }
    ChapterModel* getGuildDungeons() const { return guildDungeons_; }
    ChapterModel* getRTPK() const { return duels_; }

    // The three single chapters are made in any case.
    ChapterModel* getChapter(int id, bool create);
    // By the stage's id; not of the three single chapters.
    PointModel* getPoint(int id) const;

    bool isPointPass(int id) const;
    bool isPointCanFight(int id) const;
    // Whether this stage leads on to the next.
    static bool isPointCanFight(const PointModel* previous);
    int getChapterOpenNum(ChapterMode mode);
    bool isChapterCanFight(int chapterId);

    void resetChapters();
    void resetTodayRemain();

  private:
    using ReadRow = void (PointModel::*)(const Json::Value&);
    void readStages(const Json::Value& table, ReadRow readRow);
    ChapterMap* mapOf(int chapterId);
    void forEach(const std::function<void(ChapterModel&)>& visit) const;

    ChapterMap activities_, chapters_, worldWar_;
    engine::Ref<ChapterModel> worldBoss_, guildDungeons_, duels_;
};
