/*
 * Shows the chosen cards once more, with their sums, before the player confirms. ids_ is the list
 * that counts: refresh first removes the cards that are gone or no longer offered, then redraws
 * row and sums from it. The layer closes by itself only when a request has gone unanswered and no
 * card is left.
 */
#include "Classes/UI/card/chosen_cards.h"

#include <algorithm>

#include "Classes/UI/card/card_row.h"
#include "Classes/UI/components/page.h"
#include "Classes/net/on_reply.h"

using namespace engine;

bool ChosenCardsLayer::init(const std::string& title, const char* confirmPicture, std::vector<int> ids) {
    ids_ = std::move(ids);
    QXBlockTouchLayer::init();
    addPage(this, title);
    addBackButton(this, [this] { removeFromParent(); });
    addPanel(this, {512, 440}, {980, 300});
    row_ = CardRow::create({950, 270});
    row_->setPosition({37, 305});
    addChild(row_);
    sums_ = Node::create();
    addChild(sums_);
    addButton(this, {"ui/wujiangwu/reelect_btn.png", {300, 90}}, [this] { removeFromParent(); });
    addButton(this, {confirmPicture, {660, 90}}, [this] { confirm(); });
    onNotice(this, "NOTIFY_CARD_GONE", &ChosenCardsLayer::cardGone);
    onUnanswered(this,
                 {MessageId::SaleGoodsAck, MessageId::SplitCardAck, MessageId::ContriNPCCardRes,
                  MessageId::GangDonateRes},
                 &ChosenCardsLayer::unanswered);
    // Comes last, as it needs the row and the node for the sums.
    refresh();
    return true;
}

void ChosenCardsLayer::leaveOut(const std::function<bool(int)>& gone) {
    ids_.erase(std::remove_if(ids_.begin(), ids_.end(), gone), ids_.end());
    refresh();
}

// The id isn't needed, because refresh checks all of them against the models.
void ChosenCardsLayer::cardGone(const int&) {
    refresh();
    closeIfAllAreGone();
}

// The flag stays set, so the layer also closes if the last card goes only later.
void ChosenCardsLayer::unanswered() {
    isUnanswered_ = true;
    closeIfAllAreGone();
}

// An answer closes it by itself, and has more to tell.
void ChosenCardsLayer::closeIfAllAreGone() {
    // Removal may end the layer's life, so callers do nothing after this.
    if (isUnanswered_ && ids_.empty()) removeFromParent();
}

void ChosenCardsLayer::refresh() {
    ids_.erase(std::remove_if(ids_.begin(), ids_.end(),
                              [this](int id) {
                                  const CardModel* card = models().getCardModelByDBID(id);
                                  return !card || !offers(*card);
                              }),
               ids_.end());
    row_->show(ids_, models().getMapCardModel());
    // The old sums are cleared so that showSums starts with an empty node and nothing is drawn
    // twice.
    sums_->removeAllChildren();
    showSums(sums_);
}
