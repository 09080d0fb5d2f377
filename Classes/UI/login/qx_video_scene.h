#pragma once
// The launch picture, or the opening film where the shell has one.

#include "Classes/UI/components/qx_scene.h"

class QXVideoScene : public QXScene {};
