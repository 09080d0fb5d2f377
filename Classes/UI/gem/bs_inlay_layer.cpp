/*
 * Lets the player drag gems between the bag and the sockets of the chosen piece, and turns each
 * drop into at most one request. Touches pass through carried_ to drop, which picks between
 * setting, moving, merging and taking out. Nothing is rearranged here by hand: answers and pushes
 * end in refresh, which shows piece and bag from the model. awaitsAnswer keeps a second gem
 * request from starting while one is under way, and effect_ carries what to play from the request
 * to its answer.
 */
#include "Classes/UI/gem/bs_inlay_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/smith/piece_list.h"
#include "Classes/UI/smith/piece_view.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/util/colours.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"

namespace {

constexpr engine::Vec2 listAt{32, 126}, pieceAt{398, 352}, bagPanelAt{698, 178}, hintAt{698, 318},
    totalsAt{698, 386};
constexpr engine::Size bagPanel{600, 320};
constexpr BagPages::Layout bagLayout{
    2, 5, 3, {500, 282}, {448, 22}, {58, 234}, {96, -84}, {250, 10}, {{424, 160}, {972, 160}}};

constexpr engine::Vec2 aside{72, 72};

void tellGood(const char* key, engine::Vec2 at) {
    constexpr float letters = 24;
    QXFloatTipsMgr::addFloatText(gameText(key), letters, look::green, at);
}

}  // namespace

template <class Answer>
void BsInlayLayer::answered(const Answer& answer) {
    // Read and emptied in one step, so that a later answer cannot play the same effect again.
    const auto effect = std::exchange(effect_, {});
    // Comes before the result is checked, so that a refused request also puts the gems back as the
    // model has them.
    refresh();
    if (!raiseResultCode(answer.rescode()) || !effect) return;
    playMerge(this, *effect);
    // Set from the bag, or moved from another socket.
    if constexpr (std::is_same_v<Answer, EquipEmbedStoneAck> || std::is_same_v<Answer, EquipDevourEquipAck>)
        tellGood("TIP_BAOSHI_XIANGQIAN_OK", effect->at + aside);
}

// Finds the answer's type from the message id at compile time. Each id thus gets its own copy of
// answered, in which if constexpr can tell the kinds apart.
template <MessageId id>
void BsInlayLayer::hearAnswer() {
    onReply<id>(this, &BsInlayLayer::answered<typename BodyOf<id>::type>);
}

bool BsInlayLayer::init(E_ReturnLayer returnTo, int pieceId) {
    returnTo_ = returnTo;
    addPage(this, gameText("INLAY_TITLE"), [this] { leave(); });
    addLessons(this, {due::inlay});
    addPanel(this, pieceAt + engine::Vec2{PieceView::size.width, PieceView::size.height} * 0.5f,
             PieceView::size);
    addPanel(this, bagPanelAt, bagPanel);
    addText(this, gameText("INLAY_HINT"), hintAt, look::quiet.sized(17));
    // The callbacks use list_, which is made further down; they run on a tap, when init has set
    // it.
    piece_ = PieceView::create({[this](int slot) { socketTapped(slot); },
                                [this] {
                                    if (const EquipModel* piece = list_->chosen())
                                        openOrTell(screens::upgradeEquipment, {piece->getDBId(), 2});
                                }},
                               this);
    piece_->setPosition(pieceAt);
    addChild(piece_);
    totals_ = addText(this, "", totalsAt, look::body);
    bag_ = GemBag::create(bagLayout, this);
    addChild(bag_);
    list_ = PieceList::create(6 * PieceList::rowHeight, compareCardEm, pieceId);
    list_->setPosition(listAt);
    list_->onChoice([this] { refresh(); });
    addChild(list_);
    addButton(this, {"ui/blacksmith/inlay/yijianhecheng.png", {112, 74}}, [this] { askToMergeAll(); });
    addButton(this, {"ui/blacksmith/inlay/qianwangxunbao.png", {290, 74}},
              [] { openOrTell(screens::gemHouse); });
    // Shows the piece the list chose while it was being made, when onChoice was not yet set. All
    // parts that refresh touches must exist by now.
    refresh();

    hearAnswer<MessageId::EquipEmbedStoneAck>();
    hearAnswer<MessageId::EquipDevourEquipAck>();
    hearAnswer<MessageId::EquipDevourStoneAck>();
    hearAnswer<MessageId::StoneDevourEquipAck>();
    hearAnswer<MessageId::StoneDevourAck>();
    onReply<MessageId::EquipUnEmbedStoneAck>(this, &BsInlayLayer::takenOut);
    onReply<MessageId::EquipMakeSlotAck>(this, &BsInlayLayer::socketOpened);
    onReply<MessageId::GoodsChanged>(this, &BsInlayLayer::goodsChanged);
    onReply<MessageId::GoodsCreated>(this, &BsInlayLayer::goodsChanged);
    onReply<MessageId::GoodsContainer>(this, &BsInlayLayer::goodsCame);
    onReply<MessageId::DeleteItem>(this, &BsInlayLayer::goodsGone);
    return true;
}

void BsInlayLayer::leave() {
    if (returnTo_ == toGemHouse) return goBackTo(screens::gemHouse);
    const EquipModel* piece = list_->chosen();
    // The blacksmith gets the id of the piece to return to, or 0 if none is chosen.
    goBackTo(screens::blacksmith, {piece ? piece->getDBId() : 0});
}

void BsInlayLayer::refresh() {
    // Before piece_ and bag_ are filled anew, since the carried icon belongs to one of them.
    carried_.putBack();
    EquipModel* piece = list_->chosen();
    piece_->show(piece);
    totals_->setText(piece ? gameText("UI_0002") + ": " + std::to_string(piece->getTotalDmg()) + "     " +
                                 gameText("UI_0003") + ": " + std::to_string(piece->getTotalHP())
                           : "");
    bag_->show(looseGems(false));
}

// Covers the six answers about gems. Opening a socket is not among them, so it holds up neither a
// drop nor a push.
bool BsInlayLayer::awaitsAnswer() const {
    return QXNet::instance()->isWaitAnyOf({MessageId::EquipEmbedStoneAck, MessageId::EquipUnEmbedStoneAck,
                                           MessageId::EquipDevourEquipAck, MessageId::EquipDevourStoneAck,
                                           MessageId::StoneDevourEquipAck, MessageId::StoneDevourAck});
}

void BsInlayLayer::followPush() {
    // The awaited answer brings its own refresh. Following the push now would put back a gem the
    // player may be carrying and show a state between the two.
    if (awaitsAnswer()) return;
    list_->reload();
    refresh();
}

void BsInlayLayer::socketTapped(int slot) {
    const EquipModel* piece = list_->chosen();
    // A tap matters only on a closed socket; open ones are filled by dropping a gem on them.
    if (piece && socketOf(*piece, slot) == Socket::closed) askToOpenSocket(this, *piece, slot);
}

void BsInlayLayer::socketOpened(const EquipMakeSlotAck& answer) {
    refresh();
    const int slot = answer.lslotindex();
    // The slot comes from the message, so its range is checked before it is used to find a socket.
    if (raiseResultCode(answer.rescode()) && slot >= 0 && slot < EquipModel::gemSlots)
        playOver<QXSuperAnimLayer>(piece_->socket(slot), sharedFile(effectsGroup, "effect/zbdk/zbdk.sam"),
                                   "dakong");
}

void BsInlayLayer::nodeTouchMoved(engine::Node* node, engine::Touch* touch) {
    // The cast relies on gem icons being the only nodes that report to this layer; piece_ and bag_
    // were both given it as their listener.
    carried_.follow(static_cast<GemItem*>(node), touch);
}

void BsInlayLayer::nodeTouchEnded(engine::Node* node, engine::Touch* touch) {
    // Holds the icon until the end of the method, as the steps below may lead to its removal from
    // the bag or the piece.
    const engine::Ref<GemItem> icon(static_cast<GemItem*>(node));
    if (const auto dropped = carried_.letGo(touch)) {
        // A drop made while an answer is awaited leads to no request.
        if (!awaitsAnswer()) drop(icon, dropped->at);
    } else if (!carried_.icon() && CarriedIcon::isTap(*touch)) {
        showGemTips(this, *icon->getStoneModel(), icon->worldBox().centre());
    }
}

GemPlace BsInlayLayer::placeOf(const GemItem* icon) const {
    // The slot is below 0 for a gem that lies in the bag, and the id names the gem in both cases.
    return {piece_->slotOf(icon), icon->getStoneModel()->getDBId()};
}

void BsInlayLayer::drop(GemItem* icon, engine::Vec2 at) {
    const engine::Size size = icon->contentSize();
    // The icon's box centred on the drop point: an 80 by 80 icon dropped at (300, 200) covers x
    // 260 to 340 and y 160 to 240.
    const engine::Rect place{at - engine::Vec2{size.width, size.height} * 0.5f, size};
    // Sockets are tried before the bag, and if the box touches two of them the lower slot wins.
    for (int slot = 0; slot < EquipModel::gemSlots; ++slot)
        if (piece_->socket(slot)->visible() && piece_->socket(slot)->worldBox().intersects(place))
            return dropOnSocket(icon, slot);
    const int taken = bag_->under(place, false), free = bag_->under(place, true);
    const int fromSlot = piece_->slotOf(icon);
    // A gem let go over its own place in the bag matches neither this line nor the next, so
    // nothing happens.
    if (taken != BagPages::none && bag_->at(taken) != icon) return askToMerge(icon, bag_->at(taken));
    // Only a gem from a socket is taken out, and only if the box touches a free place and no other
    // gem. A gem from the bag has nothing to gain from another free place.
    if (taken == BagPages::none && free != BagPages::none && fromSlot >= 0) takeOut(fromSlot);
}

void BsInlayLayer::dropOnSocket(GemItem* icon, int slot) {
    const EquipModel* piece = list_->chosen();
    // Dropping a gem back on its own socket is ignored here; otherwise it would be offered for a
    // merge with itself below.
    if (!piece || socketOf(*piece, slot) != Socket::open || piece_->slotOf(icon) == slot) return;
    if (GemItem* other = piece_->gemAt(slot)) return askToMerge(icon, other);
    // Tested after the merge, so a gem without quality can still be merged with a set one but
    // cannot fill an empty socket.
    if (icon->getStoneModel()->getQuality() <= 0) return popTip(gameText("YOU_LA_JI"));
    setGem(icon, slot);
}

void BsInlayLayer::setGem(GemItem* icon, int slot) {
    // The chosen piece is not tested for null here, because dropOnSocket has done so.
    const int piece = list_->chosen()->getDBId(), picture = icon->getStoneModel()->getResId();
    // Set before the request goes out, since answered takes it from here. Nothing is merged, so
    // the same picture serves before and after.
    effect_ = MergeEffect{piece_->socket(slot)->worldBox().centre(), picture, picture};
    const GemPlace from = placeOf(icon);
    // To another socket it moves as if it took in nothing.
    if (!from.loose()) return send(mergeRequest(piece, from, {slot, 0}, true));
    EquipEmbedStoneReq request;
    request.set_lequipdbid(piece);
    request.set_lslotindex(slot);
    request.set_lstonedbid(from.id);
    send({MessageId::EquipEmbedStoneReq, std::make_shared<EquipEmbedStoneReq>(request), {piece, {from.id}}});
}

void BsInlayLayer::takeOut(int slot) {
    // With a full bag the gem would have no place to go, so the dialog comes up and no request is
    // sent.
    if (isGemBagFull()) return addChild(PacketFullDialog::create(PacketFullDialog::gemsWhileInlaying), 100);
    EquipUnEmbedStoneReq request;
    // Needs a chosen piece, which is given: drop calls this only for a gem that sits in one of its
    // sockets.
    request.set_lequipdbid(list_->chosen()->getDBId());
    request.set_lslotindex(slot);
    if (sendMessage(MessageId::EquipUnEmbedStoneReq, &request)) QXVol::playEffect(VOL_EMBED_GEM_UNLOAD);
}

void BsInlayLayer::takenOut(const EquipUnEmbedStoneAck& answer) {
    refresh();
    if (raiseResultCode(answer.rescode())) tellGood("TIP_BAOSHI_CAICHU_OK", hintAt);
}

void BsInlayLayer::askToMerge(GemItem* carried, GemItem* target) {
    // Two gems in the bag can merge while no piece is chosen; 0 then stands for the piece. The
    // call below needs its leading colons, or it would find this member instead of the free
    // function.
    const int piece = list_->chosen() ? list_->chosen()->getDBId() : 0;
    ::askToMerge(this, piece, {carried, placeOf(carried)}, {target, placeOf(target)},
                 [this](const MergeRequest& request, const MergeEffect& effect) {
                     effect_ = effect;
                     send(request);
                 });
}

void BsInlayLayer::askToMergeAll() {
    constexpr int letters = 24;
    const StoneModel* survivor = chooseMergeAll(looseGems(false)).survivor;
    // No survivor means that there is nothing to merge, and the player is told so without a
    // question.
    if (!survivor) return popTip(gameText("UI_0064"));
    const std::string question =
        markedUp(survivor->getGemName(), letters, getGemColor(survivor->getQuality())) +
        markedUp(gameText("TIP_ONEKEY_BAOSHI_DEVOUR"), letters);
    QXYesNoDialog::ask(this, question, [this](bool yes) {
        const MergeAll all = chooseMergeAll(looseGems(false));  // the bag may have changed
        // Stops on a refusal, and also when the second choice finds nothing left to merge.
        if (!yes || !all.survivor) return;
        StoneDevourReq request;
        request.set_lstonedbid(all.survivor->getDBId());
        for (const int id : all.eaten) request.add_stonedevour(id);
        // This merge has no target icon that the player dropped on, so the effect plays at the
        // first place in the bag.
        effect_ = MergeEffect{bag_->iconAt(0)->worldBox().centre(), all.survivor->getResId(),
                              all.survivor->getResId()};
        send({MessageId::StoneDevourReq,
              std::make_shared<StoneDevourReq>(request),
              {all.survivor->getDBId(), all.eaten}});
    });
}

void BsInlayLayer::send(const MergeRequest& request) {
    // Tested again although drop has done so, because a dialog may have stood open in between. The
    // sound plays only if the request really went out.
    if (!awaitsAnswer() && sendGemRequest(request.id, *request.body, request.spent))
        QXVol::playEffect(VOL_EMBED_GEM_LOAD);
}
