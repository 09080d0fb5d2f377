#pragma once
// Between the gate's replies and the game: takes the frames apart for whoever waits for them, tells the
// player of results that were no success, and leads out of a lost session.

#include "Classes/util/qx_sig_slot.h"

struct Frame;

class QXNetCallBack : public SigsinalBase {
  public:
    QXNetCallBack();

    void onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) override;
    void onSlot3Fire(SIGNAL_EVENT_MSG event, int value, const SignalTexts& texts) override;

    // Once a frame: hands every frame that has arrived to the models, then the scripts, then the screens.
    static void update();
    static void deliver(const Frame& frame);

    // One of the six replies that complete the login has been taken in.
    static void recvKeyMsg();

    // Shows the code's text and does what belongs to it; nothing while a battle runs. A reply's code is told
    // once, whether the models, a script or the screen come first.
    static void errorCodeProc(int code);
    // Shows the note that the servers' keepers leave when they stop them on purpose.
    static void checkStopReason();
    // Drops the gate connection and shows the list of servers, with a tip if there is a reason to tell.
    static void gotoServerDownLayer(const char* tipKey = nullptr);
    // The same, with a message that stays until it is read.
    static void leaveWith(const char* textKey);
    // Into the main hub.
    static void startGameMenu();

  private:
    static bool delivering_;
    static constexpr int nothing = -1;  // 0 is the code of a reply without one
    static int told_;                   // of the reply that is being delivered
};
