#pragma once

// Leads a player whose tutorial has not come to the hub yet to where he goes on: the opening talk, one of the
// first three battles, or the campaign. False when he belongs in the hub.
bool goOnWithTutorial();
// Battles get lost, and so do answers about them: where the player is and what he has won tell which lesson
// is next. False when none belongs here.
bool findLessonOfScene();
