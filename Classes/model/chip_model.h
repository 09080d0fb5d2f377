#pragma once
// A stack of hero chips.

#include "engine/base/object.h"

class ChipModel : public engine::Object {};
