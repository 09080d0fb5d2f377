#pragma once
// A gem.

#include "engine/base/object.h"

class StoneModel : public engine::Object {};
