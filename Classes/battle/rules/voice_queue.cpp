/*
 * Holds the best offer of a step until next hands over its file and starts the silence.
 */
#include "Classes/battle/rules/voice_queue.h"

#include "Classes/config/qx_res_mgr.h"

void VoiceQueue::offer(int group, int priority) {
    // Priority 0 means nothing is waiting, so an offer must exceed it; among equals the first
    // stays.
    if (speaking() || priority <= priority_ || group <= 0) return;
    std::string file = QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(group));
    if (file.empty()) return;
    file_ = std::move(file);
    priority_ = priority;
}

std::string VoiceQueue::next(float seconds) {
    if (speaking()) quiet_ -= seconds;
    if (priority_ == 0) return {};
    priority_ = 0;
    quiet_ = quietAfter_;
    return std::move(file_);
}
