#include "Classes/battle/rules/battle.h"
