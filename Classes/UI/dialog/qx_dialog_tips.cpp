#include "Classes/UI/dialog/qx_dialog_tips.h"

#include "engine/app/message_box.h"

void QXDialogTips::popTips(const std::string& text) { engine::showMessageBox(text); }
