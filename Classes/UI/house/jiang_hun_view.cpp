/*
 * Lists the souls the player holds, five to a row, and calls a general once there are enough.
 * refresh() filters and sorts the models into shown_ and sets the number of rows, and the list
 * fills each row through fillRow. A tap on a cell's button leads to exchange(), which checks again
 * and asks which souls to spend first; send() makes the request, and exchanged() renews the list
 * and shows the new general.
 */
#include "Classes/UI/house/jiang_hun_view.h"

#include <algorithm>

#include "Classes/UI/card/new_generals.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/sort_choose_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/souls.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"

using namespace engine;

namespace {

constexpr size_t columns = 5;
constexpr Size window = {960, 548};
constexpr float rowHeight = 372, cellWidth = 190, offerScale = 0.56f, universalRoom = 248;
// The values are the places of the options in askForOrder: 0 and 1 sort by stars, 2 to 5 keep one
// nation, and 6 keeps everyone. A change in one needs the same change in the other.
enum Order { mostStars, fewestStars, firstNation, lastNation = 5, all };

int universalSouls() { return models().getItemModelCountsByModelID(universalSoul); }
// soulsNeeded gives 0 for stars other than 4 and 5, and hasSouls refuses 0, so such souls can be
// held but not turned into a general.
bool canCall(ChipModel& souls) {
    return hasSouls(soulsNeeded(souls.getCardStarLevel()), souls.getCount(), universalSouls());
}

}  // namespace

std::string soulPicture(const char* name) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(soulsGroup, name);
}

bool JiangHunView::init() {
    addPage(this, gameText("UI_WUJIANGWU_JIANGHUN"));
    addBackButton(this, [] { goBackTo(screens::equipment, {0}); });
    addPanel(this, {198, 634}, {332, 60});
    addPicture(this, {"item/i_3052.png", {66, 634}})->setScale(0.6f);
    universal_ = addLeftText(this, {}, {102, 634}, look::heading);
    addButton(this, {soulPicture("paixu.png").c_str(), {700, 634}}, [this] { askForOrder(); });
    addButton(this, {soulPicture("jh-janghunshangdian.png").c_str(), {880, 634}},
              [] { openOrTell(screens::soulShop); });
    list_ = ListView::create(window, 0, rowHeight, [this](Node* row, size_t i) { fillRow(row, i); });
    list_->setPosition({32, 40});
    addChild(list_);
    nothing_ = addText(this, gameText("SOULS_NONE"), {512, 320}, look::body.wrapped(500));
    onReply<MessageId::CardChipExchangeAck>(this, &JiangHunView::exchanged);
    onReply<MessageId::ObjectPropUpdate>(this, &JiangHunView::playerChanged);
    onReply<MessageId::DeleteItem>(this, &JiangHunView::goodsGone);
    // Last, because refresh() writes to the list and to both texts.
    refresh();
    return true;
}

void JiangHunView::onUISort(int option) {
    order_ = option;
    refresh();
}

void JiangHunView::refresh() {
    shown_.clear();
    for (const auto& [id, souls] : models().getChipModel()) {
        const CardModel* card = souls->getCardModel();
        // Orders outside the nations let everyone through; order 3 keeps those of nation 2.
        const bool offered = order_ < firstNation || order_ > lastNation ||
                             (card && card->getNation_id() == order_ - firstNation + 1);
        // Empty piles and souls without a card model are left out.
        if (souls->getCount() > 0 && card && offered) shown_.emplace_back(souls);
    }
    if (order_ == mostStars || order_ == fewestStars)
        std::stable_sort(shown_.begin(), shown_.end(), [this](const auto& a, const auto& b) {
            const int first = a->getCardStarLevel(), second = b->getCardStarLevel();
            return order_ == mostStars ? first > second : first < second;
        });
    nothing_->setVisible(shown_.empty());
    universal_->setText(gameText("UI_WUJIANGWU_WJSL") + ": " + std::to_string(universalSouls()));
    shrinkToFit(universal_, universalRoom);
    // Rounded up so that a last row that isn't full still counts: 11 souls give 15 / 5 = 3 rows.
    list_->setRows((shown_.size() + columns - 1) / columns);
}

void JiangHunView::fillRow(Node* row, size_t index) {
    // The second condition ends a row early: with 11 souls, row 2 would hold places 10 to 14 but
    // stops after 10. The cells' middles stand at 100, 290 and so on, 190 apart.
    for (size_t i = 0; i < columns && index * columns + i < shown_.size(); ++i)
        addSouls(row, *shown_[index * columns + i], cellWidth * (static_cast<float>(i) + 0.5f) + 5);
}

void JiangHunView::addSouls(Node* row, ChipModel& souls, float x) {
    constexpr float panelWidth = 182, cardY = 238, countY = 96, universalY = 72, buttonY = 36;
    const int needed = soulsNeeded(souls.getCardStarLevel());
    const bool enough = canCall(souls);
    addPanel(row, {x, rowHeight / 2}, {panelWidth, rowHeight - 8});
    QXCard* card = QXCard::createChip(&souls);
    card->setAnchor({0.5f, 0.5f});
    card->setScale(offerScale);
    card->setPosition({x, cardY});
    row->addChild(card);
    const std::string count = std::to_string(souls.getCount());
    // Where no number of souls makes a general, the count stands alone.
    addText(row, needed ? count + " / " + std::to_string(needed) : count, {x, countY},
            (enough ? look::good : look::body).sized(22));
    // The button keeps the id and not the souls themselves, which may be gone by the time it is
    // tapped; exchange() looks them up again. If there are too few, the most that universal souls
    // may cover is shown instead, 10 of 30 or 33 of 99.
    if (enough)
        addButton(row, {soulPicture("juhun_1.png").c_str(), {x, buttonY}},
                  [this, id = souls.getDBId()] { exchange(id); });
    else if (needed)
        addText(row, gameText("SOULS_UNIVERSAL", {needed / 3}), {x, universalY - 26},
                look::quiet.sized(15).wrapped(panelWidth - 16));
}

void JiangHunView::askForOrder() {
    std::vector<std::string> options = {gameText("PAIXU_XJ_HIGH"), gameText("PAIXU_XJ_LOW")};
    for (int nation = 1; nation <= 5; ++nation)
        options.push_back(gameText("NATION0" + std::to_string(nation)));
    SortChooseLayer* list = SortChooseLayer::create(options);
    if (!list) return;
    // The choice comes back through onUISort, which takes the number as the new order.
    list->setDelegate(this);
    addChild(list, 100);
}

void JiangHunView::exchange(int dbId) {
    constexpr int notReady = 850;
    ChipModel* souls = models().getChipModelByDBID(dbId);
    // The counts may have changed since the row was drawn, so the test is made again before any
    // question is asked.
    if (!souls || !canCall(*souls)) return popTip(models().getErrorCodeInfo(notReady));
    const int needed = soulsNeeded(souls->getCardStarLevel());
    const std::string name = souls->getCardModel()->getCardName(0);
    const auto spend = [&](const SoulSpending& spending) {
        return markedUp(name + ": " + std::to_string(spending.own) + "\n" + gameText("UI_WUJIANGWU_WJSL") +
                            ": " + std::to_string(spending.universal),
                        look::body.size, look::body.colour);
    };
    auto* question = QXYesNoTxtDialog::create(soulPicture("anniubg.png"), soulPicture("wannnenghun.png"),
                                              soulPicture("wujianghun.png"));
    if (!question) return;
    // Both splits are shown with their numbers. For 30 needed, with 22 own and 15 universal, the
    // first spends 22 and 8, the second 20 and 10.
    question->setOptionTexts(spend(ownSoulsFirst(needed, souls->getCount())),
                             spend(universalSoulsFirst(needed, universalSouls())));
    addText(question, gameText("SOULS_SPEND"), {500, 540}, look::title.sized(26));
    // Only the id and the answer go on; the request carries no amounts, just which kind is to be
    // spent first.
    question->onAnswer([this, dbId](bool universalFirst) { send(dbId, universalFirst); });
    addChild(question, 100);
}

void JiangHunView::send(int dbId, bool universalFirst) {
    CardChipExchangeReq request;
    request.add_arrchipdbid(dbId);
    request.set_iscommonchip(universalFirst);
    // Set only if sendOnce reports that the request went out, so that exchanged() can tell an
    // answer it waits for.
    if (sendOnce(MessageId::CardChipExchangeReq, &request)) isCalling_ = true;
}

void JiangHunView::exchanged(const CardChipExchangeAck& answer) {
    // Done before the result is looked at, so the list is renewed after a refusal too.
    refresh();
    // The flag is cleared whatever the result, so a refused call doesn't leave it standing for a
    // later answer.
    const bool isNews = std::exchange(isCalling_, false);  // an answer may come twice
    if (!raiseResultCode(answer.rescode()) || !isNews) return;
    auto* general = NewGenerals::create();
    general->add(answer.ncardid());
    addChild(general);
}
