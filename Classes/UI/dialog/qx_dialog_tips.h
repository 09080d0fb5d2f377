#pragma once
// The one shared tip over the running scene.

#include <string>

class QXDialogTips {
  public:
    // Closes itself after a moment.
    static void popTips(const std::string& text);
};
