#pragma once
// The event hub. Whoever wants to hear events derives from SigsinalBase, joins the signals it needs and
// overrides their operations; it is left out as soon as it is destroyed.

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "Classes/util/singleton.h"

enum SIGNAL_EVENT_MSG : unsigned {
    SIGNAL_EVENT_DOWNLOAD_QUEUED = 0x20000000,  // how many downloads are pending
    SIGNAL_EVENT_RESULT_CODE = 0x20000001,      // the code of a reply, perhaps with texts
    SIGNAL_EVENT_DOWNLOAD_DONE = 0x20000002,
    SIGNAL_EVENT_CARD_DETAIL_CLOSED = 0x20000003,
    SIGNAL_EVENT_ANALYTICS = 0x20000004,      // an AnalyticsRecord and its texts
    SIGNAL_EVENT_UPDATE_ANSWER = 0x20000005,  // 1: the player wants the new version
};

enum class AnalyticsRecord {
    started = 1,
    role = 2,
    level = 3,
    serverName = 4,
    roleName = 5,
    head = 6,
    platform = 7,
    missionBegun = 12,
    missionCompleted = 13,
    currencyUsed = 15,
    downloadFailed = 17,
};

using SignalTexts = std::vector<std::string>;

class SigsinalBase {
  public:
    SigsinalBase() = default;
    SigsinalBase(const SigsinalBase&) = delete;
    SigsinalBase& operator=(const SigsinalBase&) = delete;
    virtual ~SigsinalBase();

    // Joining twice means being called twice.
    void addFireSlot0();
    void addFireSlot1();
    void addFireSlot2();
    void addFireSlot2Int();
    void addFireSlot3();

    virtual void onSlot0Fire() {}
    virtual void onSlot1Fire(SIGNAL_EVENT_MSG /*event*/) {}
    virtual void onSlot2Fire(SIGNAL_EVENT_MSG /*event*/, const std::string& /*text*/) {}
    virtual void onSlot2FireInt(SIGNAL_EVENT_MSG /*event*/, int /*value*/) {}
    virtual void onSlot3Fire(SIGNAL_EVENT_MSG /*event*/, int /*value*/, const SignalTexts& /*texts*/) {}
};

// Listeners are called at once, in the order in which they joined.
class QXSigSlot : public Singleton<QXSigSlot> {
  public:
    void fireSlot0();
    void fireSlot1(SIGNAL_EVENT_MSG event);
    void fireSlot2(SIGNAL_EVENT_MSG event, const std::string& text);
    void fireSlot2Int(SIGNAL_EVENT_MSG event, int value);
    void fireSlot3(SIGNAL_EVENT_MSG event, int value, const SignalTexts& texts);

  private:
    friend class SigsinalBase;
    enum Signal { plain, withEvent, withInt, withText, withTexts, signals };
    void join(Signal signal, SigsinalBase* listener) { listeners_[signal].push_back(listener); }
    void leave(SigsinalBase* listener);
    void fire(Signal signal, const std::function<void(SigsinalBase&)>& call);

    std::array<std::vector<SigsinalBase*>, signals> listeners_;  // null: left while a signal is raised
    int raising_ = 0;
};

constexpr int resultSuccess = 1;
template <class Answer>
bool succeeded(const Answer& answer) {
    return answer.rescode() == resultSuccess;
}
// What a server's reply answered: shown to the player, or acted upon, once for each reply. True: a success.
bool raiseResultCode(int code);
void raiseAnalytics(AnalyticsRecord record, const SignalTexts& texts);
