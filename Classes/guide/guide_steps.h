#pragma once
// The steps of the live tutorial and what is said in them, as the tables "guide2" and "guide_talk" tell.

#include <map>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

// What a step asks of the player.
enum class GuideKind { talk = 1, tap = 2, drag = 3, box = 4, wait = 5 };

// What the rectangles of a step count from.
enum GuideAnchor {
    fromNothing,
    fromCentre,
    fromBottomLeft,
    fromBottomRight,
    fromTopRight,
    fromTopLeft,
    atSkillButton,
    atWinInfoButton,
    atMenuButton,
    guideAnchors
};

struct QX2GuideData {
    short mainStep = 0, subStep = 0;
    int talk = 0;  // a row of the talks
    GuideKind kind = GuideKind::wait;
    bool isKeyStep = false;    // the next start of the game goes on behind it
    bool needsRecord = false;  // whoever runs the game wants to know who came so far
    bool pausesGame = false;   // the battle
    bool isInBattle = false;
    std::string sidePictures;  // beside the game; empty: as they are
    std::string trigger;       // the event that ends it
    float secondsToWait = 0;   // then the event comes by itself; 0: never
    struct Area {
        engine::Rect rect;
        int anchor = fromNothing;
    };
    std::vector<Area> areas;
};

struct QX2GuideTalkData {
    std::string content, image, emoticon;
    enum Side { left = 1, right = 2 };
    int side = left;
    bool isOpening = false;  // told before the first battle, not in a bubble
};

struct GuideSteps {
    std::map<int, QX2GuideData> steps;
    std::map<int, QX2GuideTalkData> talks;
};

// Mistakes in the tables are reported; a step that lacks what it needs only waits for its event.
GuideSteps readGuideSteps(bool forWoman);
