// Selling what nobody wears, one piece or many.

#include <numeric>

#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/smith/bs_streng_then_layer.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

constexpr int questionLetters = 20;

}  // namespace

void BsStrengThenLayer::fillRow(engine::Node* row, const EquipModel& piece) {
    constexpr engine::Vec2 buttonAt{278, 32}, boxAt{300, 34};
    constexpr int aboveMark = 2, beforeList = -1;  // a tap on the button does not choose the row
    // A piece that belongs to a card gets neither a sell button nor a box to tick.
    if (piece.getCardDBId() != 0) return;
    // The callback keeps the id and not the piece, since the model may be gone by the time of the
    // tap.
    const int id = piece.getDBId();
    const char* box =
        ticked_.count(id) ? "ui/blacksmith/strengthen/xuanz.png" : "ui/blacksmith/strengthen/xuanz2.png";
    const PartAt button =
        selling_ ? PartAt{box, boxAt, engine::Node::noTag, aboveMark}
                 : PartAt{"ui/blacksmith/strengthen/chushou.png", buttonAt, engine::Node::noTag, aboveMark};
    addButton(row, button, [this, id] {
        selling_ ? tick(id) : askToSell(id);
    })->setHandlerPriority(beforeList);
}

void BsStrengThenLayer::askToSell(int pieceId) {
    const EquipModel* piece = models().getEquipModelByEquipDBID(pieceId);
    if (!piece) return;
    // The price is read once, so the sum in the question is also the one kept for the message
    // after the sale.
    const int price = piece->getPrice();
    const std::string question =
        askingToSell(fillText(gameText("TIP_CHUSHOU_OK_OR_NO"),
                              {piece->getEquipNameWithQiangHuaLevel(), amountText(price)}),
                     {piece});
    QXYesNoDialog::ask(this, markedUp(question, questionLetters), [this, pieceId, price](bool yes) {
        if (!yes) return;
        // Set before the request goes out, because sold() shows this sum.
        price_ = price;
        sell({pieceId});
    });
}

void BsStrengThenLayer::switchToOneKeySellMode(bool on) {
    selling_ = on;
    // Ticks are dropped on the way in and on the way out, so each round starts with none. Whoever
    // still needs them must copy them first, as askToSellTicked() does.
    ticked_.clear();
    list_->showOnlyLoose(on);
    showNumbers();
    showSellMode();
}

void BsStrengThenLayer::showSellMode() {
    sellSeveral_->setVisible(!selling_);
    for (engine::Node* part : {static_cast<engine::Node*>(sell_), static_cast<engine::Node*>(keep_), hint_})
        part->setVisible(selling_);
    // Without a tick there is nothing to confirm, so the button is off and grey.
    sell_->setEnabled(!ticked_.empty());
    setGrey(sell_->getBackgroundSprite(), ticked_.empty());
}

void BsStrengThenLayer::tick(int pieceId) {
    // erase() returns 0 when the id was not there, so a first tap ticks the piece and a second one
    // clears it.
    if (ticked_.erase(pieceId) == 0) ticked_.insert(pieceId);
    // The box pictures are chosen in fillRow(), so the rows must be filled again. showSellMode()
    // then brings the confirm button in line with the ticks.
    list_->reload();
    showSellMode();
}

void BsStrengThenLayer::askToSellTicked() {
    constexpr int rareQuality = 5;
    int price = 0;
    std::string rare;
    std::vector<const EquipModel*> pieces;
    for (const int id : list_->ids()) {
        // Ids that are not ticked or no longer have a model add nothing to the sum.
        const EquipModel* piece = ticked_.count(id) ? models().getEquipModelByEquipDBID(id) : nullptr;
        if (!piece) continue;
        pieces.push_back(piece);
        price += piece->getPrice();
        // Keeps the name of the first piece in list order with quality 5 or more. One such name is
        // enough to call for the second question.
        if (rare.empty() && piece->getQuality() >= rareQuality) rare = piece->getEquipNameWithQiangHuaLevel();
    }
    // The ids are copied because the answer comes later and leaving sell mode empties ticked_. The
    // sale goes first, while the list is still as it was ticked, and a no also ends sell mode.
    const auto sellAll = [this, price, ids = ticked_](bool yes) {
        if (yes) {
            price_ = price;
            sell(ids);
        }
        switchToOneKeySellMode(false);
    };
    const std::string question = askingToSell(
        fillText(gameText("TIP_YIJIANCHUSHOU_OK_OR_NO"), {std::to_string(ticked_.size()), amountText(price)}),
        pieces);
    QXYesNoDialog::ask(this, markedUp(question, questionLetters), [this, sellAll, rare](bool yes) {
        // A no, or a yes without a rare piece, is final. Only a yes with a rare piece leads to the
        // second question, whose answer then decides for the whole lot.
        if (!yes || rare.empty()) return sellAll(yes);
        QXYesNoDialog::ask(
            this, markedUp(fillText(gameText("TIP_YIJIANCHUSHOU_OK_OR_NO_2"), {rare}), questionLetters),
            sellAll);
    });
}

void BsStrengThenLayer::sell(const std::set<int>& ids) {
    for (const int id : list_->ids()) {
        // The models are looked up again, since time has passed between the question and the
        // answer.
        const EquipModel* piece = ids.count(id) ? models().getEquipModelByEquipDBID(id) : nullptr;
        if (!piece || piece->getCardDBId() != 0) continue;
        SaleGoodsReq request;
        request.add_lgoodsdbid(id);
        sendMessage(MessageId::SaleGoodsReq, &request);
    }
}

void BsStrengThenLayer::sold(const SaleGoodsAck& answer) {
    refresh();
    if (!raiseResultCode(answer.rescode())) return;
    constexpr int letters = 24;
    // The sum is the one agreed to in the question, not a number from the answer.
    popTip(markedUp(fillText(gameText("TIP_CHUSHOU_OK_2"), {amountText(price_)}), letters, look::green));
}
