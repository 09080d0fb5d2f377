#pragma once
// What the player wants changed about his line-up. The servers' answers do not say what they are about, so it
// is remembered here, and holds also when the screen that asked has gone.

#include "Classes/net/frame.h"

class DrillArm;
class DrillData;

bool askForLineUp(const DrillData& order);
bool askForSoldiers(const DrillArm& soldiers);

void lineUpGranted(const Frame& answer);
void soldiersGranted(const Frame& answer);
