#pragma once
// What the player wants changed about his skills. The servers' answers do not say what they are about, so it
// is remembered here, and holds also when the screen that asked has gone.

#include "Classes/net/frame.h"
#include "Classes/net/send.h"

class SkillDataInitAck;
class SkillModel;

// Their levels come only when they are asked for.
void askForLearnedSkills(const SendOptions& options = {});

// One level more. False when nothing was sent.
bool askToLearn(SkillModel& skill);
// For battle; null empties the slot.
void askForSlot(int slot, SkillModel* skill);
bool awaitsSlots();

void skillLearned(const Frame& answer);
void slotGranted(const Frame& answer);
// Tells also what became of a choice whose answer was lost.
void slotsTold(const SkillDataInitAck& bar);
