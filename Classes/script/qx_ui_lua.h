#pragma once
// The scripts of screens.

#include "Classes/util/singleton.h"

class QXUILua : public Singleton<QXUILua> {};
