/*
 * Shows the player's pieces of equipment in a list beside the chosen one, with its level, damage
 * and health before and after strengthening. Taps on the buttons go through pressed(), and taps on
 * the piece go to its sockets or the upgrade screen. What changes a piece is sent as a request,
 * and the answer comes back to a handler that redraws from the models. The list holds the choice,
 * and the other methods ask it for the piece each time. Sell mode shares this list and these
 * buttons.
 */
#include "Classes/UI/smith/bs_streng_then_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/smith/piece_view.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/equip_compose_mgr.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"

namespace {

constexpr engine::Vec2 listAt{32, 126}, pieceAt{398, 352}, numbersAt{698, 240}, ownedAt{608, 92},
    costAt{608, 54}, newsAt{392, 20};
constexpr engine::Size numbersSize{600, 190};
constexpr float sumRoom = 172;

}  // namespace

// The row is picked by getConvertTimes(), and the price grows evenly with the level. With
// init_money 100 and money_up 20, a piece at level 3 costs 100 + 3 * 20 = 160.
int costToStrengthen(const EquipModel& piece) {
    const Json::Value& prices = JsonConfig::instance()->readJsonConfig("equip_enhance_money", true);
    const Json::Value& row = tableRow(prices, piece.getConvertTimes());
    return cellNumber(row, "init_money") + piece.getEnhance() * cellNumber(row, "money_up");
}

bool showXiaoYuanDian() {
    std::vector<ItemModel*> parts;
    models().getEquipPiecesIds(parts);
    EquipComposeMgr& recipes = *models().getEquipComposeMgr();
    return std::any_of(parts.begin(), parts.end(), [&recipes](const ItemModel* part) {
        const int whole = part->getEquipPiece(), item = recipes.getItemIdByEIId(whole);
        // The search stops at the first part that the player has enough of. An item id of 0 or
        // less never counts, so a part without a recipe item cannot light the red point.
        return item > 0 &&
               models().getItemModelCountsByModelID(item) >= recipes.getNeedNumsByEIId(whole, item);
    });
}

bool BsStrengThenLayer::init(int pieceId) {
    addPage(this, gameText("SMITH_TITLE"));
    addLessons(this, {due::blacksmith});
    news_ = addPicture(this, {"ui/public/redpoint.png", engine::Vec2{662, 740}, engine::Node::noTag, 2});
    addPanel(this, pieceAt + engine::Vec2{PieceView::size.width, PieceView::size.height} * 0.5f,
             PieceView::size);
    // Both callbacks read list_, which is made further down. That works because they run on a tap
    // and not while the piece view is being built.
    piece_ = PieceView::create({[this](int slot) { socketTapped(slot); },
                                [this] {
                                    if (const EquipModel* piece = list_->chosen())
                                        openOrTell(screens::upgradeEquipment, {piece->getDBId()});
                                }});
    piece_->setPosition(pieceAt);
    addChild(piece_);
    addNumbers();
    addChoices();
    list_ = PieceList::create(6 * PieceList::rowHeight, qxCompareCardEm2, pieceId);
    list_->setPosition(listAt);
    list_->onFill([this](engine::Node* row, const EquipModel& piece) { fillRow(row, piece); });
    list_->onChoice([this] { showNumbers(); });
    addChild(list_);
    // This and refresh() touch the buttons, the list, the piece view, the number panel and the red
    // point, so they come after all of these are made.
    showSellMode();
    refresh();

    // The handlers are registered last because they redraw through the members set above. Most of
    // them run the full refresh(), while composed() only updates the red point.
    onReply<MessageId::EnhanceEquipAck>(this, &BsStrengThenLayer::strengthened);
    onReply<MessageId::SaleGoodsAck>(this, &BsStrengThenLayer::sold);
    onReply<MessageId::EquipMakeSlotAck>(this, &BsStrengThenLayer::socketOpened);
    onReply<MessageId::EquipComposeAck>(this, &BsStrengThenLayer::composed);
    onReply<MessageId::GoodsChanged>(this, &BsStrengThenLayer::goodsChanged);
    onReply<MessageId::GoodsCreated>(this, &BsStrengThenLayer::goodsChanged);
    onReply<MessageId::ObjectPropUpdate>(this, &BsStrengThenLayer::playerChanged);
    return true;
}

void BsStrengThenLayer::addNumbers() {
    addPanel(this, numbersAt, numbersSize, PanelKind::parchment);
    numbers_ = engine::Node::create();
    // Moves the origin to the panel's lower left corner, 398, 145, so that the rows in
    // showNumbers() are placed from there.
    numbers_->setPosition(numbersAt - engine::Vec2{numbersSize.width, numbersSize.height} * 0.5f);
    addChild(numbers_);
    constexpr float beforeText = 24;
    for (const engine::Vec2 at : {ownedAt, costAt})
        addPicture(this, {"ui/public/tongqian.png", at - engine::Vec2{beforeText, 0}});
    owned_ = addLeftText(this, "", ownedAt, look::body.sized(18));
    cost_ = addLeftText(this, "", costAt, look::body.sized(18));
}

void BsStrengThenLayer::addChoices() {
    // The tag is copied into the callback, so one handler serves all the buttons. The returned
    // button is kept only where it is shown, hidden or greyed later.
    const auto add = [this](const PartAt& button) {
        return addButton(this, button, [this, tag = button.tag] { pressed(tag); });
    };
    add({"ui/blacksmith/strengthen/wuzhuang.png", {480, 74}, equipmentTag});
    strengthen_ = add({"ui/blacksmith/strengthen/qianghuazhuangbei.png", {890, 74}, strengthenTag});
    sellSeveral_ = add({"ui/blacksmith/strengthen/yijianshouchu.png", {202, 74}, sellSeveralTag});
    sell_ = add({"ui/blacksmith/strengthen/queding.png", {110, 58}, sellTag});
    keep_ = add({"ui/dialog/quxiao.png", {280, 58}, keepTag});
    hint_ = addText(this, gameText("SMITH_PICK"), {202, 108}, look::quiet);
}

void BsStrengThenLayer::pressed(int tag) {
    switch (tag) {
        case equipmentTag:
            return openOrTell(screens::equipment, {0});
        case strengthenTag:
            return strengthen();
        case sellSeveralTag:
            return switchToOneKeySellMode(true);
        case sellTag:
            return askToSellTicked();
        case keepTag:
            return switchToOneKeySellMode(false);
    }
}

void BsStrengThenLayer::refresh() {
    // The list is reloaded first, since showNumbers() asks it for the chosen piece.
    list_->reload();
    showNumbers();
    showNews();
}

void BsStrengThenLayer::showNews() { news_->setVisible(showXiaoYuanDian()); }

// Runs after a new choice, after each refresh() and on a switch of sell mode. It must cope with no
// chosen piece, which hides the strengthen button and leaves a notice instead of the rows.
void BsStrengThenLayer::showNumbers() {
    constexpr float nameX = 40, beforeX = 260, arrowX = 385, afterX = 430, top = 150, line = 40;
    EquipModel* piece = list_->chosen();
    piece_->show(piece);
    strengthen_->setVisible(piece);
    // The rows are built anew each time, so nothing may keep a pointer to a label inside numbers_.
    numbers_->removeAllChildren();
    const int coins = attribute(ACTOR_PROP_COINS), cost = piece ? costToStrengthen(*piece) : 0;
    owned_->setText(gameText("SMITH_OWNED") + ": " + amountText(coins));
    cost_->setText(gameText("SMITH_COST") + ": " + amountText(cost));
    // Comes after the texts are set, because the fit depends on their width.
    for (engine::Label* sum : {owned_, cost_}) shrinkToFit(sum, sumRoom);
    // Having exactly the cost is enough, so 160 coins for a cost of 160 stay cream and 159 turn
    // red.
    cost_->setColour(coins < cost ? look::red : look::cream);
    if (!piece) {
        addText(numbers_, gameText(selling_ ? "UI_SELL_FAIL" : "SMITH_EMPTY"),
                {numbersSize.width / 2, numbersSize.height / 2},
                look::paper.wrapped(numbersSize.width - 2 * nameX));
        return;
    }
    // At level 9 of 10 the piece still grows. At 10 of 10 the button turns grey and the arrows and
    // gains are left out.
    const bool grows = piece->getEnhance() < piece->getEnhance_times();
    setGrey(strengthen_->getBackgroundSprite(), !grows);
    const struct {
        const char* name;
        int before, gain;
    } rows[] = {{"UI_0040", piece->getEnhance(), 1},
                {"UI_0002", piece->getTotalDmg(), piece->getDmg_up()},
                {"UI_0003", piece->getTotalHP(), piece->getHP_up()}};
    float y = top;
    for (const auto& [name, before, gain] : rows) {
        addLeftText(numbers_, gameText(name), {nameX, y}, look::paper);
        addLeftText(numbers_, std::to_string(before), {beforeX, y}, look::paper);
        // Damage 120 with a gain of 15 shows 120, the arrow and then \"135  + 15\". A value that
        // gains nothing shows only what it is now.
        if (grows && gain > 0) {
            addPicture(numbers_, {"ui/public/ui_arrowto.png", {arrowX, y}});
            addLeftText(numbers_, std::to_string(before + gain) + "  + " + std::to_string(gain), {afterX, y},
                        look::paperGood);
        }
        y -= line;
    }
    // Three rows have moved y from 150 down to 30, so the highest level stands on the fourth line.
    addLeftText(numbers_, gameText("UI_0063") + ": " + std::to_string(piece->getEnhance_times()), {nameX, y},
                look::paper);
    if (!grows)
        shrinkToFit(addLeftText(numbers_, gameText("UPGRADE_FULL"), {beforeX, y}, look::paperGood),
                    numbersSize.width - beforeX - nameX);
}

void BsStrengThenLayer::socketTapped(int slot) {
    const EquipModel* piece = list_->chosen();
    if (!piece) return;
    // The state is worked out from the piece at the moment of the tap. An open socket leads to the
    // gems, a closed one to the question about opening it, and the last kind does nothing.
    switch (socketOf(*piece, slot)) {
        case Socket::open:
            return openOrTell(screens::inlayGems, {1, piece->getDBId()});
        case Socket::closed:
            return askToOpenSocket(this, *piece, slot);
        case Socket::never:
            return;
    }
}

// Nothing on the screen changes here. The new level appears when strengthened() gets the answer.
void BsStrengThenLayer::strengthen() {
    const EquipModel* piece = list_->chosen();
    if (!piece) return;
    EnhanceEquipReq request;
    request.set_lequipdbid(piece->getDBId());
    request.set_lenhancetype(1);
    sendOnce(MessageId::EnhanceEquipReq, &request);
}

void BsStrengThenLayer::strengthened(const EnhanceEquipAck& answer) {
    // Redraws before the result is checked, so the screen matches the models after a refusal too.
    // The text, sounds and effect below are for success only.
    refresh();
    if (!raiseResultCode(answer.rescode())) return;
    constexpr float letters = 24;
    QXFloatTipsMgr::addFloatText(gameText("TIP_ZHUANGBEI_QIANGHUA_OK"), letters, look::green,
                                 piece_->pieceFrame()->worldBox().centre() + engine::Vec2{0, 72});
    QXVol::playEffect(VOL_EQUIPMENT_UPDATE);
    QXVol::playEffect(VOL_SUCCESS);
    const int levels = answer.lenhancelevel();
    // The answer tells how many levels were gained, and two or three have an effect of their own.
    // Any other number plays the plain one.
    playOver<QXSuperAnimLayer>(piece_->pieceFrame(), sharedFile(effectsGroup, "effect/zbqh/zbqh.anim"),
                               levels == 2   ? "qh1"
                               : levels == 3 ? "qh2"
                                             : "qh");
}

void BsStrengThenLayer::socketOpened(const EquipMakeSlotAck& answer) {
    refresh();
    const int slot = answer.lslotindex();
    // raiseResultCode() stands first so that it runs whatever the slot is. The range is checked
    // before socket() is asked for a node.
    if (raiseResultCode(answer.rescode()) && slot >= 0 && slot < EquipModel::gemSlots)
        playOver<QXSuperAnimLayer>(piece_->socket(slot), sharedFile(effectsGroup, "effect/zbdk/zbdk.sam"),
                                   "dakong");
}

void BsStrengThenLayer::goodsChanged(const GoodsPropUpdate& change) {
    // Changes in other containers do not redraw this screen.
    if (change.ncontainertype() == CONTAINER_EQUIP) refresh();
}
