/*
 * Shows a piece of equipment beside the same piece one rank higher, lists what the step takes, and
 * asks the server to forge it. Only the id of the piece is kept, and refresh() looks the model up
 * and builds both the ranks and the list of materials from it. Each material row shows how many
 * the player owns and can lead to a stage that has it. Forging sends a request, and the screen is
 * redrawn when the answer or a change of goods arrives.
 */
#include "Classes/UI/smith/bs_upgrade_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/UI/smith/material_source.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"

namespace {

constexpr engine::Vec2 ranksAt{248, 384}, beforeAt{110, 260}, afterAt{330, 260}, forgeAt{248, 228},
    needsAt{754, 384}, piecesAt{513, 172};
constexpr engine::Size panelSize{440, 440}, needsSize{500, 440}, listSize{482, 366};
constexpr float rowHeight = 106;

// The same piece one rank higher: its gems stay, some of its levels are lost.
engine::Ref<EquipModel> nextRankOf(const EquipModel& piece) {
    // This model serves only to show the next rank. The player's own piece stays untouched, and
    // the Ref owns the new one.
    auto next = engine::Ref<EquipModel>::adopt(new EquipModel);
    next->forUIInit(piece.getLevel_up_id());
    next->setSTONE_SLOT(piece.getSTONE_SLOT());
    next->setSTONE_LEVEL(piece.getSTONE_LEVEL());
    next->setSTONE_EXP1(piece.getSTONE_EXP1());
    next->setSTONE_EXP2(piece.getSTONE_EXP2());
    // A piece at level 12 that loses 5 is shown at 7. One at level 3 would fall to -2 and is held
    // at 0.
    next->setEnhance(std::max(0, piece.getEnhance() - piece.getEnhance_times_reduce()));
    return next;
}

}  // namespace

bool BsUpgradeLayer::init(int pieceId, E_ReturnLayer returnTo) {
    // Set before anything is drawn, because refresh() finds the piece by this id.
    pieceId_ = pieceId;
    returnTo_ = returnTo;
    addPage(this, gameText("RANKUP_TITLE"), [this] { goback(); });
    addPanel(this, ranksAt, panelSize);
    ranks_ = engine::Node::create();
    // forged() takes the middle of this node's box as the place for its text.
    ranks_->setContentSize(panelSize);
    ranks_->setPosition(ranksAt - engine::Vec2{panelSize.width, panelSize.height} * 0.5f);
    addChild(ranks_);
    addButton(this, {"ui/blacksmith/upgrade/dazao.png", forgeAt}, [this] { forge(); });
    addPanel(this, needsAt, needsSize);
    addText(this, gameText("RANKUP_NEEDS"), {needsAt.x, 570}, look::heading);
    list_ = ListView::create(listSize, 0, rowHeight,
                             [this](engine::Node* row, size_t index) { fillRow(row, index); });
    list_->setPosition(piecesAt);
    addChild(list_);
    refresh();
    // Answers are taken only once the list and the ranks exist, since the handlers redraw them.
    onReply<MessageId::UpgradeEquipAck>(this, &BsUpgradeLayer::forged);
    onReply<MessageId::GoodsChanged>(this, &BsUpgradeLayer::goodsChanged);
    onReply<MessageId::GoodsCreated>(this, &BsUpgradeLayer::goodsChanged);
    onReply<MessageId::DeleteItem>(this, &BsUpgradeLayer::goodsGone);
    onReply<MessageId::ObjectPropUpdate>(this, &BsUpgradeLayer::playerChanged);
    return true;
}

// Looked up anew on each call and null when the piece is not found, so callers check it and do not
// store it.
EquipModel* BsUpgradeLayer::piece() const { return models().getEquipModelByEquipDBID(pieceId_); }

void BsUpgradeLayer::goback() {
    // The blacksmith gets the id back too, so that this piece can be the chosen one there again.
    if (returnTo_ == RETURN_INLAY) return goBackTo(screens::inlayGems, {3, pieceId_});
    goBackTo(screens::blacksmith, {pieceId_});
}

void BsUpgradeLayer::itemModelsReLoad() {
    materials_.clear();
    const EquipModel* shown = piece();
    if (!shown) return;
    // Entry 0 is the piece itself and the true materials start at 1. fillRow() and find() rely on
    // this order.
    materials_.push_back({shown->getModelId(), 1});
    // Each group is an item id followed by the count needed. Groups of 501, 3 and 502, 8 become
    // entries 1 and 2.
    for (const std::vector<int>& material : readGroups(shown->getLevelup_source(), 2))
        materials_.push_back({material[0], material[1]});
}

void BsUpgradeLayer::refresh() {
    // The materials come before setRows(), because fillRow() reads them by index. When the piece
    // is gone they are empty, and the list gets no rows.
    itemModelsReLoad();
    list_->setRows(materials_.size());
    ranks_->removeAllChildren();
    EquipModel* shown = piece();
    if (!shown) return;
    engine::Node* before = engine::Node::create();
    ranks_->addChild(before);
    const bool grows = shown->getLevel_up_id() > 0;
    // At the highest rank the piece stands alone, halfway between the two places, at 220, 260.
    before->setPosition(grows ? beforeAt : (beforeAt + afterAt) * 0.5f);
    showRank(before, *shown);
    if (!grows) return;
    addPicture(ranks_, {"ui/public/ui_arrowto.png", {panelSize.width / 2, beforeAt.y + 40}});
    engine::Node* after = engine::Node::create();
    after->setPosition(afterAt);
    ranks_->addChild(after);
    // The temporary Ref ends with this statement, so whatever uses the model longer must hold a
    // reference of its own.
    showRank(after, *nextRankOf(*shown));
}

// Everything is placed around the origin of the given node, so the same code serves the left,
// right and middle places. The three values stand at -40, -82 and -124.
void BsUpgradeLayer::showRank(engine::Node* place, EquipModel& piece) {
    constexpr float room = 200, nameY = 130, iconY = 40, top = -40, line = 42;
    shrinkToFit(addText(place, piece.getEquipNameWithQiangHuaLevel(), {0, nameY},
                        {22, EquipItem::getEquipColor(piece.getQuality())}),
                room);
    EquipItem* icon = EquipItem::create();
    icon->setEquipModel(&piece, 0);
    icon->setNameVisible(false);
    icon->setPosition({0, iconY});
    icon->setScale(1.2f);
    place->addChild(icon);
    const std::pair<const char*, int> values[] = {{"UI_0062", piece.getConvertTimes()},
                                                  {"UI_0002", piece.getTotalDmg()},
                                                  {"UI_0003", piece.getTotalHP()}};
    float y = top;
    for (const auto& [name, value] : values) {
        addText(place, gameText(name) + ": " + std::to_string(value), {0, y}, look::body);
        y -= line;
    }
}

void BsUpgradeLayer::fillRow(engine::Node* row, size_t index) {
    constexpr engine::Vec2 lineAt{102, 37};
    constexpr float lineRoom = 230;
    const auto [id, need] = materials_[index];
    // The piece counts as its own first material, always 1/1, and has no button to search for it.
    if (index == 0) {
        EquipItem* icon = EquipItem::create();
        icon->setEquipModel(piece(), 0);
        icon->setNameVisible(false);
        ::fillRow(row, {piece()->getEquipNameWithQiangHuaLevel(), "1/1", icon, nullptr, {}});
        return;
    }
    ItemSprite* icon = ItemSprite::create();
    // Made only for the name and the picture. The number owned comes from the player's models
    // below.
    const auto material = engine::Ref<ItemModel>::adopt(new ItemModel(id));
    icon->setItemModel(material, 0);
    icon->setNameVisible(false);
    // The first material is looked for in hero stages and the others in normal ones. find() must
    // choose the same way, or its button would lead to another stage than the row names.
    const PointModel* stage = stageWith(id, index == 1 ? StageKind::hero : StageKind::normal);
    ::fillRow(row,
              {material->getItemName(), " ", icon, "ui/skill/tiaozhuan.png", [this, index] { find(index); }});
    const int owned = models().getItemModelCountsByModelID(id);
    // Without a stage the first material still gets a general hint, and the others get none.
    const std::string source = stage        ? (isHeroStage(*stage) ? gameText("UI_HERO") : "") + stage->name
                               : index == 1 ? gameText("UI_EQUIP_STRENGTH_DROP")
                                            : std::string();
    // The count is a label of its own so that it alone carries the colour. Owning 3 of 5 is marked
    // bad, 5 of 5 good.
    const engine::Label* count =
        addLeftText(row, std::to_string(owned), lineAt, owned < need ? look::bad : look::good);
    const float width = count->contentSize().width;
    // The rest starts where the count ends and gets what is left of the room. A count 20 wide puts
    // it at x 122 with 210 to fill.
    shrinkToFit(addLeftText(row, "/" + std::to_string(need) + "   " + source, lineAt + engine::Vec2{width, 0},
                            look::quiet),
                lineRoom - width);
}

void BsUpgradeLayer::find(size_t index) {
    // Row 0 is the piece and has no stage. The upper bound covers a list of materials that has
    // become shorter since the row was made.
    if (index > 0 && index < materials_.size())
        goFor(stageWith(materials_[index].id, index == 1 ? StageKind::hero : StageKind::normal));
}

void BsUpgradeLayer::forge() {
    const EquipModel* shown = piece();
    if (!shown) return;
    // An id below 1 means there is no higher rank, so the player gets a message and no request is
    // sent.
    if (shown->getLevel_up_id() < 1) return popTip(gameText("UPGRADE_FULL"));
    UpgradeEquipReq request;
    request.set_lequipdbid(pieceId_);
    sendOnce(MessageId::UpgradeEquipReq, &request);
}

void BsUpgradeLayer::forged(const UpgradeEquipAck& answer) {
    // Redraws after a refusal as well. refresh() replaces only the children of ranks_, so the node
    // itself is still there for the effect below.
    refresh();
    if (!raiseResultCode(answer.rescode())) return;
    constexpr float letters = 24;
    QXFloatTipsMgr::addFloatText(gameText("TIP_ZHUANGBEI_SHENGJIE_OK"), letters, look::green,
                                 ranks_->worldBox().centre());
    QXVol::playEffect(VOL_EQUIPMENT_UPDATE);
    QXVol::playEffect(VOL_SUCCESS);
    playOver<QXSuperAnimLayer>(ranks_, sharedFile(effectsGroup, "effect/zbsj/zbsj.sam"), "sj");
}
