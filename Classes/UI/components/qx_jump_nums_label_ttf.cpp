/*
 * Counts by the clock: startShowing keeps both ends and starts a timer, and step shows the share
 * of the way that fits the time passed, then the exact end.
 */
#include "Classes/UI/components/qx_jump_nums_label_ttf.h"

#include <cstdlib>

namespace {

constexpr char countTimer[] = "count";
constexpr float interval = 0.1f;

}  // namespace

QXJumpNumsLabelTTF* QXJumpNumsLabelTTF::create(const std::string& text, const Style& style) {
    return engine::make<QXJumpNumsLabelTTF>(text, style);
}

void QXJumpNumsLabelTTF::startShowing(const std::string& prefix, int from, int to, int seconds) {
    prefix_ = prefix;
    from_ = from;
    to_ = to;
    seconds_ = static_cast<float>(seconds);
    elapsed_ = 0;
    showNumber(from);
    stopUpdate();
    schedule(countTimer, interval, [this](float passed) { step(passed); });
}

void QXJumpNumsLabelTTF::startShowing(int to, int seconds) {
    // A text that does not begin with a number counts from 0, and any prefix is dropped.
    startShowing({}, std::atoi(text().c_str()), to, seconds);
}

void QXJumpNumsLabelTTF::stopUpdate() { unschedule(countTimer); }

void QXJumpNumsLabelTTF::step(float passed) {
    elapsed_ += passed;
    if (elapsed_ < seconds_) {
        // Taken as double, since the difference of two ints may not fit an int. From 100 to 200 in
        // 2 seconds, 0.5 seconds show 125.
        const double way = static_cast<double>(to_) - from_;
        return showNumber(static_cast<int>(from_ + way * elapsed_ / seconds_));
    }
    showNumber(to_);
    stopUpdate();
}
