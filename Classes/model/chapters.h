#pragma once
// The campaign and every other set of stages.

#include "engine/base/object.h"

class PointModel : public engine::Object {};

class Chapters {};
