/*
 * Keeps a list of listeners for each kind of signal and calls them directly from the fire
 * functions. Listeners join through their own base class, and its destructor takes them out of
 * every list. Because a call may change the lists, removal during a signal only blanks entries,
 * and the outermost signal sweeps them up.
 */
#include "Classes/util/qx_sig_slot.h"

#include <algorithm>

// A listener may outlive the hub, so it asks first whether there is one to leave.
SigsinalBase::~SigsinalBase() {
    if (QXSigSlot::exists()) QXSigSlot::instance()->leave(this);
}

void SigsinalBase::addFireSlot0() { QXSigSlot::instance()->join(QXSigSlot::plain, this); }
void SigsinalBase::addFireSlot1() { QXSigSlot::instance()->join(QXSigSlot::withEvent, this); }
void SigsinalBase::addFireSlot2() { QXSigSlot::instance()->join(QXSigSlot::withText, this); }
void SigsinalBase::addFireSlot2Int() { QXSigSlot::instance()->join(QXSigSlot::withInt, this); }
void SigsinalBase::addFireSlot3() { QXSigSlot::instance()->join(QXSigSlot::withTexts, this); }

void QXSigSlot::fireSlot0() {
    fire(plain, [](SigsinalBase& listener) { listener.onSlot0Fire(); });
}
void QXSigSlot::fireSlot1(SIGNAL_EVENT_MSG event) {
    fire(withEvent, [&](SigsinalBase& listener) { listener.onSlot1Fire(event); });
}
void QXSigSlot::fireSlot2(SIGNAL_EVENT_MSG event, const std::string& text) {
    fire(withText, [&](SigsinalBase& listener) { listener.onSlot2Fire(event, text); });
}
void QXSigSlot::fireSlot2Int(SIGNAL_EVENT_MSG event, int value) {
    fire(withInt, [&](SigsinalBase& listener) { listener.onSlot2FireInt(event, value); });
}
void QXSigSlot::fireSlot3(SIGNAL_EVENT_MSG event, int value, const SignalTexts& texts) {
    fire(withTexts, [&](SigsinalBase& listener) { listener.onSlot3Fire(event, value, texts); });
}

void QXSigSlot::leave(SigsinalBase* listener) {
    for (auto& list : listeners_) {
        // Erasing now would shift the entries under a running fire(). If A destroys B in A, B, C,
        // the list becomes A, null, C, and C still gets its call.
        if (raising_)
            std::replace(list.begin(), list.end(), listener, static_cast<SigsinalBase*>(nullptr));
        else
            list.erase(std::remove(list.begin(), list.end(), listener), list.end());
    }
}

// A listener may join others, leave or destroy anybody while it is called.
void QXSigSlot::fire(Signal signal, const std::function<void(SigsinalBase&)>& call) {
    auto& list = listeners_[signal];
    ++raising_;
    // The length is taken beforehand, so whoever joins during the signal waits for the next one.
    // An index is used because push_back() may move the entries.
    for (size_t i = 0, joined = list.size(); i < joined; ++i)
        if (list[i]) call(*list[i]);
    // A listener may raise another signal from its call; only the outermost one may sweep. It
    // takes all lists, since leave() blanks entries in each.
    if (--raising_) return;
    for (auto& any : listeners_) any.erase(std::remove(any.begin(), any.end(), nullptr), any.end());
}

// The listeners have already run when this returns.
bool raiseResultCode(int code) {
    QXSigSlot::instance()->fireSlot2Int(SIGNAL_EVENT_RESULT_CODE, code);
    return code == resultSuccess;
}

void raiseAnalytics(AnalyticsRecord record, const SignalTexts& texts) {
    QXSigSlot::instance()->fireSlot3(SIGNAL_EVENT_ANALYTICS, static_cast<int>(record), texts);
}
