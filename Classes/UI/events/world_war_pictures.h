#pragma once
// Where the world war's pictures lie, and which battles its areas have.

#include <string>
#include <vector>

class ChapterModel;

enum WarGroup : unsigned {
    warBadges = 16000,
    warMap,
    warStages,
    warAreas = 16100,
    warSights = 16200,
    warLands = 16300
};

std::string warFile(WarGroup group, const std::string& name);
// Of those that have a picture for each area, from 1.
std::string warPicture(WarGroup group, int area);
std::vector<unsigned> warPictures();

// Null without battles.
ChapterModel* areaChapter(int area);
