/*
 * Asks the player whether to leave a screen whose line-up is not saved, putting the reason first
 * if there is one. The two results that close the game go to the common handling instead, and no
 * question appears.
 */
#include "Classes/UI/card/leave_unsaved.h"

#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/config/txt_config.h"
#include "Classes/guide/guide_overlay.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/qx_sig_slot.h"

void askToLeaveUnsaved(engine::Node* screen, std::function<void()> leave, int resultCode) {
    constexpr int serverClosed = 15, serverLeft = 16;  // both lead to the other servers
    if (resultCode == serverClosed || resultCode == serverLeft) return void(raiseResultCode(resultCode));
    const std::string reason = resultCode ? models().getErrorCodeInfo(resultCode) + '\n' : "";
    QXDialogTips* question = QXDialogTips::popTips(reason + gameText("LINEUP_UNSAVED"), TipKind::question);
    // No lesson foresees it, and one that points elsewhere would bar its buttons.
    question->setTouchPriority(GuideOverlay::guidePriority - 1);
    // The answer may come after the screen is gone, hence the weak reference and the check that it
    // still runs.
    question->setCloseCallBack(
        [screen = engine::Weak<engine::Node>(screen), leave = std::move(leave)](bool yes) {
            if (yes && screen && screen->running()) leave();
        });
}
