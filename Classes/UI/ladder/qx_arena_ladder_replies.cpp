// What the servers tell of the ladder.

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/icons/name_plate.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/model/watch_fight.h"
#include "Classes/net/send.h"
#include "Classes/util/fault.h"
#include "Classes/util/qx_sig_slot.h"

void QXArenaLadderLayer::rivalsArrived(const LadderList& list) {
    // The rivals, the rest, the attempts, the records and the reward each add one when they
    // arrive. allDataOK compares with >=, so a reply that comes again later does not stop the
    // player's orders.
    ++told_;
    myRank_ = placeOf(list.myrank());
    if (rank_) rank_->setNumber(myRank_);
    if (rank_) rank_->setVisible(true);
    rivals_.assign(list.ranker().begin(), list.ranker().end());
    // The minimum lets this only shrink. Resizing three rivals to five would add two blank ones,
    // while addRival is to get null for slots 3 and 4.
    rivals_.resize(std::min<size_t>(rivals_.size(), slots));
    rivalIcons_->removeAllChildren();
    for (size_t slot = 0; slot < slots; ++slot)
        addRival(static_cast<int>(slot), slot < rivals_.size() ? &rivals_[slot] : nullptr);
}

void QXArenaLadderLayer::restArrived(const PVPLoseCD& rest) {
    ++told_;
    rest_ = Countdown(rest.losecd() / 1000);
    secondUpdate();
}

void QXArenaLadderLayer::attemptsArrived(const CountInfo& left) {
    ++told_;
    attempts_ = left.count();
    showAttempts();
}

namespace {

// Each list adds the newest fights, but may also tell known ones again.
std::vector<PVPRecord> withNewest(std::vector<PVPRecord> known, const PVPRecordList& list) {
    // A fight told again moves to the end instead of standing twice, matched by its replay id:
    // known 1, 2, 3 and a list of 2, 4 give 1, 3, 2, 4.
    for (const PVPRecord& record : list.record()) {
        const auto same = std::find_if(known.begin(), known.end(), [&](const PVPRecord& other) {
            return other.replayid() == record.replayid();
        });
        if (same != known.end()) known.erase(same);
        known.push_back(record);
    }
    return known;
}

}  // namespace

// The list is shown whatever its code.
void QXArenaLadderLayer::recordsArrived(const PVPRecordList& list) {
    constexpr size_t shown = 5;
    constexpr engine::Vec2 emptyAt = {637, 158};
    ++told_;
    raiseResultCode(list.rescode());
    records_ = withNewest(std::move(records_), list);
    // Only earlier ones make room: of a long list the first are shown.
    const size_t kept = std::max<size_t>(shown, list.record_size());
    // Four known fights and three new ones make seven against a kept of 5, so the first two go. A
    // list of eight new ones raises kept to 8: all earlier fights go, and the rows show the first
    // five of the list. Without the check, end() - kept could lie before begin().
    if (records_.size() > kept) records_.erase(records_.begin(), records_.end() - kept);
    recordRows_->removeAllChildren();
    for (size_t row = 0; row < std::min(records_.size(), shown); ++row) addRecord(records_[row], row);
    if (records_.empty()) addText(recordRows_, gameText("LADDER_NOFIGHTS"), emptyAt, look::quiet);
}

void QXArenaLadderLayer::rewardArrived(const LadderRankRewards& reward) {
    constexpr float room = 450;
    ++told_;
    // A reply without a tick leaves the running countdown alone, and one with neither points nor
    // coins leaves the old text standing.
    if (reward.has_tick()) reward_ = Countdown(reward.tick() / 1000);
    if (reward.has_cardpoint() || reward.has_cash()) {
        std::string text;
        // Counts of zero or less are left out together with their comma, so 30 points, no coins
        // and one item give two parts and one comma.
        const auto add = [&text](const std::string& name, int count) {
            if (count > 0)
                text += (text.empty() ? "" : ", ") + withCount(name.empty() ? "****" : name, count);
        };
        add(gameText("GENERALPOINT"), reward.cardpoint());
        add(gameText("COIN"), reward.cash());
        for (const RewardItem& item : reward.item()) add(QXModelIcon::getName(item.id()), item.count());
        rewardText_->setText(text);
        shrinkToFit(rewardText_, room);
    }
    secondUpdate();
}

// This does not add to told_, so allDataOK can hold while boughtToday_ is still 0.
void QXArenaLadderLayer::boughtArrived(const AddCount& bought) { boughtToday_ = bought.addcount(); }

void QXArenaLadderLayer::fought(const ReplayRes& answer) {
    constexpr int outdated = 702;
    if (raiseResultCode(answer.rescode())) return watchFight(answer.replay(), FIGHT_BACK_LADDER);
    // Code 702 means that the rivals shown no longer fit the ladder, so the list is asked for
    // anew.
    if (answer.rescode() == outdated) sendMessage(MessageId::AskLadder);
}

void QXArenaLadderLayer::recordArrived(const ReplayRes& answer) {
    if (raiseResultCode(answer.rescode())) watchFight(answer.replay(), FIGHT_BACK_LADDER);
}

// It answers a question that this screen never asks.
void QXArenaLadderLayer::checkFailed() { REPORT_FAULT("a fight was checked"); }

void QXArenaLadderLayer::attemptBought(const AddCountRes& answer) {
    raiseResultCode(answer.rescode());
    // Both numbers are asked for even after a refusal. Neither is counted up here, so they stay
    // what the servers say.
    sendMessage(MessageId::AskLadderCount);
    sendMessage(MessageId::AskBoughtLadderCount);
}

void QXArenaLadderLayer::restEnded(const ClearLoseCDRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    rest_ = {};
    secondUpdate();
}
