#pragma once
// The scripts of battles: stages, skills and computer players.

#include "Classes/util/singleton.h"

class QXGameScript : public Singleton<QXGameScript> {
  public:
    bool openEngine(bool /*install*/) { return true; }
    void closeEngine() {}
};
