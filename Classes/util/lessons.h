#pragma once
// What screens tell the first tutorial, which is switched off: where its lessons may begin, and what the
// player does that one of them may wait for.
//   addLessons(this, {36, 34});
//   tellLesson(GUIDE_NOTIFY_ID_MISSION);

#include <string>
#include <vector>

namespace engine {
class Node;
}

// As scripts know them.
enum GUIDE_NOTIFY_ID {
    GUIDE_NOTIFY_ID_INVALID,
    GUIDE_NOTIFY_ID_INGAMEBEGIN,
    GUIDE_NOTIFY_ID_CLOSEGAMEWININFO,
    GUIDE_NOTIFY_ID_CLOSEGAMEHELPINFO,
    GUIDE_NOTIFY_ID_CLOSESOLDIERINFO,
    GUIDE_NOTIFY_ID_OUTCITY,
    GUIDE_NOTIFY_ID_INBATTLE,
    GUIDE_NOTIFY_ID_SQUADDEAD,
    GUIDE_NOTIFY_ID_DESTORYBUILD,
    GUIDE_NOTIFY_ID_BUILDOCCUPY,
    GUIDE_NOTIFY_ID_REPAIRFINISH,
    GUIDE_NOTIFY_ID_RECOVERFINISH,
    GUIDE_NOTIFY_ID_CHEST,
    GUIDE_NOTIFY_ID_SKILLHEAL,
    GUIDE_NOTIFY_ID_SKILLHEAL2,
    GUIDE_NOTIFY_ID_GETMAXPOWER = 16,
    GUIDE_NOTIFY_ID_SCREENMOVETOP,
    GUIDE_NOTIFY_ID_SCREENMOVEDOWN,
    GUIDE_NOTIFY_ID_INGAMEEND,
    GUIDE_NOTIFY_ID_STARTCG,
    GUIDE_NOTIFY_ID_GAMEWIN,
    GUIDE_NOTIFY_ID_GAMEWINANIMFINISH,
    GUIDE_NOTIFY_ID_GETCARD,
    GUIDE_NOTIFY_ID_GETITEM,
    GUIDE_NOTIFY_ID_GAMEWINBUTTON,
    GUIDE_NOTIFY_ID_CHOOSECOUNTRYFINISH,
    GUIDE_NOTIFY_ID_QXCARD_FIND,
    GUIDE_NOTIFY_ID_CARDSTRENGTH,
    GUIDE_NOTIFY_ID_CARDSTRENGTHANIMFINISH,
    GUIDE_NOTIFY_ID_QXCARDREBIRTHFIND,
    GUIDE_NOTIFY_ID_QXCARDREBIRTH,
    GUIDE_NOTIFY_ID_OPENDIALOG,
    GUIDE_NOTIFY_ID_CLOSEDIALOG,
    GUIDE_NOTIFY_ID_MAINLAYERSTATEOK,
    GUIDE_NOTIFY_ID_NETRESULT,
    GUIDE_NOTIFY_ID_MISSION,
    GUIDE_NOTIFY_ID_CARDGROUPSKILL,
    GUIDE_NOTIFY_ID_AUTOFIGHTFINISH
};

// What "NOTIFY_GUIDE_TRIGGER_FINISH" carries.
struct LessonEvent {
    GUIDE_NOTIFY_ID id;
    int value = 0;  // how many, or which
};
void tellLesson(const LessonEvent& event);
inline void tellLesson(GUIDE_NOTIFY_ID id) { tellLesson(LessonEvent{id}); }

// The first of these that is due begins over the running scene, and is due no more. 0 when none is. A screen
// that shares its step with another names its own lesson.
int beginLesson(const std::vector<int>& steps, const std::string& lesson = {});
// Each time the screen comes up.
void addLessons(engine::Node* screen, std::vector<int> steps, std::string lesson = {});
