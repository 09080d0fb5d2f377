#pragma once
// The one shared tip over the running scene.

#include <string>

class QXDialogTips {
  public:
    static QXDialogTips* popTips(const std::string& text, bool autoClose, bool ok, bool cancel, bool small);
};
