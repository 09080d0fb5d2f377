#pragma once
// Prepares a battle behind a progress bar.

#include "engine/scene/layer.h"

class LoadingScene : public engine::Scene {};
