#include "Classes/UI/card/leave_unsaved.h"

#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/config/txt_config.h"

void askToLeaveUnsaved(engine::Node* screen, std::function<void()> leave) {
    static engine::Weak<engine::Node> question;
    if (question) return;
    question = QXYesNoDialog::ask(screen, gameText("LINEUP_UNSAVED"), [leave = std::move(leave)](bool yes) {
        if (yes) leave();
    });
}
