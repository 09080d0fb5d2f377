/*
 * Draws one piece of equipment with its name, icon, sockets and the button to its next rank, and
 * answers questions about its sockets and materials. init() builds the lasting nodes once; show()
 * empties and refills them for each piece and calls showSocket() for every slot. That sets the tap
 * handler of the socket and records its gem icon in gems_, which gemAt() and slotOf() read.
 * askToOpenSocket() stands apart from the view: it takes the price, asks the player and sends the
 * request.
 */
#include "Classes/UI/smith/piece_view.h"

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/config/json_config.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/feature.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"

namespace {

constexpr engine::Vec2 nameAt{300, 300}, frameAt{300, 196}, nextRankAt{300, 92}, readyAt{300, 132};
// Indexed by slot, so there must be a place for each of EquipModel::gemSlots.
constexpr engine::Vec2 socketsAt[] = {{100, 226}, {500, 226}, {100, 100}, {500, 100}};
constexpr int markTag = 7;

}  // namespace

// Each slot has its own byte, in which the bit 0x80 means closed. The limit only divides the
// closed ones: with getMaxSlot() at 2, a closed slot 1 can still be opened, a closed slot 2 never.
// A slot without the bit is open whatever the limit.
Socket socketOf(const EquipModel& piece, int slot) {
    constexpr int closedBit = 0x80;
    if (!(ModelMgr::getByteValue(piece.getSTONE_SLOT(), slot) & closedBit)) return Socket::open;
    return slot < piece.getMaxSlot() ? Socket::closed : Socket::never;
}

int openSockets(const EquipModel& piece) {
    int open = 0;
    for (int slot = 0; slot < EquipModel::gemSlots; ++slot) open += socketOf(piece, slot) == Socket::open;
    return open;
}

// The table is searched for the number of the socket to come: with two open, the row whose
// slot_num is 3 gives the price. Without a matching row the result is 0.
int priceOfSocket(const EquipModel& piece) {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("equip_slot_money", true))
        if (cellNumber(row, "slot_num") == openSockets(piece) + 1) return cellNumber(row, "money");
    return 0;
}

// Each group holds an item's model id and the count needed. A piece that lists no materials is not
// ready, though all_of alone would say yes to an empty list; an item without a model counts as
// lacking.
bool hasJuanZhou(const EquipModel& piece) {
    const auto materials = readGroups(piece.getLevelup_source(), 2);
    return !materials.empty() && std::all_of(materials.begin(), materials.end(), [](const auto& material) {
        const ItemModel* owned = models().getItemModelByModelID(material[0]);
        return owned && owned->getCount() >= material[1];
    });
}

bool PieceView::init(Handlers handlers, QXUIEventDelegate* gemOwner) {
    gemOwner_ = gemOwner;
    socketTapped_ = std::move(handlers.socket);
    setContentSize(size);
    name_ = addText(this, "", nameAt, look::heading);
    frame_ = addPicture(this, {"ui/blacksmith/strengthen/kuang.png", frameAt});
    // The sockets get no tap handler yet, since what a tap may do depends on the piece;
    // showSocket() sets it.
    for (int slot = 0; slot < EquipModel::gemSlots; ++slot) {
        auto* socket = QXTouchAbleSprite::createWithImgName("ui/blacksmith/strengthen/kuang.png");
        socket->setPosition(socketsAt[slot]);
        addChild(socket);
        sockets_[static_cast<size_t>(slot)] = socket;
    }
    nextRank_ = addButton(this, {"ui/blacksmith/strengthen/shengji_on.png", nextRankAt}, handlers.nextRank);
    ready_ = addPicture(this, {"ui/blacksmith/strengthen/zbksj.png", readyAt, engine::Node::noTag, 2});
    constexpr float beat = 0.8f;
    // The two moves cancel out, so the mark bobs by 8 and does not drift however long it repeats.
    ready_->runAction(engine::repeatForever(
        engine::sequence({engine::moveBy(beat, {0, 8}), engine::moveBy(beat, {0, -8})})));
    return true;
}

// Can be called again for the same or another piece, since the old icons are removed before new
// ones are added. With null, the name is emptied and the sockets, the button and the mark are
// hidden.
void PieceView::show(EquipModel* piece) {
    frame_->removeAllChildren();
    const bool raises = piece && piece->getInitSlot() > 0 && piece->getLevel_up_id() > 0;
    nextRank_->setVisible(raises);
    ready_->setVisible(raises && hasJuanZhou(*piece));
    for (int slot = 0; slot < EquipModel::gemSlots; ++slot) {
        socket(slot)->setVisible(piece && isOpen(Feature::gemHouse));
        socket(slot)->removeAllChildren();
        // The icon was a child of the socket and has just been removed, so the pointer must not
        // outlive it here.
        gems_[static_cast<size_t>(slot)] = nullptr;
        if (piece) showSocket(*piece, slot);
    }
    name_->setText(piece ? piece->getEquipNameWithQiangHuaLevel() : "");
    if (!piece) return;
    name_->setColour(EquipItem::getEquipColor(piece->getQuality()));
    EquipItem* icon = EquipItem::create();
    icon->setEquipModel(piece, 0);
    icon->setNameVisible(false);
    icon->setPosition(engine::Rect({}, frame_->contentSize()).centre());
    frame_->addChild(icon);
}

void PieceView::showSocket(EquipModel& piece, int slot) {
    engine::Node* place = socket(slot);
    const engine::Vec2 middle = engine::Rect({}, place->contentSize()).centre();
    const Socket state = socketOf(piece, slot);
    // Into an open one, gems are dragged where they have an owner.
    const bool answers = state == Socket::closed || (state == Socket::open && !gemOwner_);
    // Set at every call, even to an empty handler: the sprite stays from piece to piece and would
    // otherwise keep answering as it did for the last one.
    sockets_[static_cast<size_t>(slot)]->setMenuHandler(
        answers ? [this, slot](QXTouchAbleSprite*) { socketTapped_(slot); } : QXTouchAbleSprite::Handler());
    if (state != Socket::open) {
        addPicture(place, {state == Socket::closed ? "ui/blacksmith/strengthen/chuizi.png"
                                                   : "ui/blacksmith/strengthen/cha.png",
                           middle, markTag});
        return;
    }
    const auto gem = piece.getGem(slot);
    if (!gem) return;
    GemItem* icon = gemOwner_ ? GemItem::create([](QXTouchAbleSprite*) {}) : GemItem::create();
    icon->setStoneModel(gem, 0);
    icon->showLevelAlone();
    icon->setUIDelegate(gemOwner_);
    icon->setPosition(middle);
    place->addChild(icon);
    gems_[static_cast<size_t>(slot)] = icon;
}

engine::Node* PieceView::socket(int slot) const { return sockets_[static_cast<size_t>(slot)]; }

// The test for null is needed because empty sockets are null in gems_ too: a null gem would be
// found at the first of them.
int PieceView::slotOf(const engine::Node* gem) const {
    const auto found = std::find(gems_.begin(), gems_.end(), gem);
    return gem && found != gems_.end() ? static_cast<int>(found - gems_.begin()) : -1;
}

// The callback holds the price, slot and id by value and not the piece, as the answer comes later.
// After a yes, nothing is sent while an earlier request still waits for its answer or when the
// player cannot pay. The sound plays only if the message was sent.
void askToOpenSocket(engine::Node* screen, const EquipModel& piece, int slot) {
    const int price = priceOfSocket(piece);
    const auto open = [price, slot, id = piece.getDBId()](bool yes) {
        if (!yes || QXNet::instance()->isWaitTheMsg(MessageId::EquipMakeSlotAck)) return;
        if (!canPay(Currency::ingots, price)) return;
        EquipMakeSlotReq request;
        request.set_lequipdbid(id);
        request.set_lslotindex(slot);
        if (sendMessage(MessageId::EquipMakeSlotReq, &request)) QXVol::playEffect(VOL_ADD_GEM_SLOT);
    };
    constexpr int letters = 24;
    const std::string question = price == 0
                                     ? gameText("TIP_DAKOU_FREE")
                                     : fillText(gameText("TIP_DAKOU_OK_OR_NO"), {std::to_string(price)});
    QXYesNoDialog::ask(screen, markedUp(question, letters), open);
}
