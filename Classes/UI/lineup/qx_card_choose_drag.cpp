// Carrying generals between the list and the columns.

#include <algorithm>

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/components/qx_layer_hollow.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/UI/lineup/qx_soldier_description_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "Classes/util/touch_guard.h"
#include "engine/action/actions.h"

namespace {

constexpr int dimDepth = 2, carriedDepth = 3, popupDepth = 4;
constexpr float dragRoom = 10, listTop = 270;
constexpr engine::Rect columnsArea{12, 300, 1000, 376};

}  // namespace

bool QXCardChooseLayer::touchBegan(engine::Touch* touch) {
    if (finger_ != noFinger) return true;
    finger_ = touch->id();
    for (QXSquadCard* column : columns_) {
        picked_ = column->onTouchCard(touch->location());
        source_ = column;
        if (picked_) break;
    }
    for (const QXCardGroupSkillNode* badge : badges_)
        if (badge->worldBox().contains(touch->location())) setCGSHighLight(badge->getCGSModel());
    return true;
}

void QXCardChooseLayer::touchMoved(engine::Touch* touch) {
    if (touch->id() != finger_ || !picked_ || !source_) return;  // another finger may carry from the list
    if (!carried_ && (touch->location() - touch->startLocation()).length() > dragRoom)
        lift(picked_, source_, touch);
    if (carried_) carry(touch->location());
}

void QXCardChooseLayer::touchEnded(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    const engine::Ref<QXCard> card = picked_;
    QXSquadCard* from = source_;
    const bool wasCarried = carried_ != nullptr;
    putDown();
    setCGSHighLight(nullptr);
    if (!TouchGuard::instance().offerTap(touch)) return;
    if (wasCarried)
        dropFromColumn(card, from, touch->location());
    else
        tapped(card, touch->location());
}

void QXCardChooseLayer::touchCancelled(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    putDown();
    setCGSHighLight(nullptr);
}

// The first tap chooses a general, the second shows him closely. Below him stand his soldiers.
void QXCardChooseLayer::tapped(QXCard* card, engine::Vec2 at) {
    const bool again = card && card->getSelected();
    for (QXSquadCard* column : columns_) column->select(again ? nullptr : card);
    if (again) return addChild(card->getDetail(), popupDepth);
    for (int type = 0; type < QXPlayer::soldierTypes; ++type) {
        if (!column(type)->pointOnBaseInfo(at)) continue;
        auto* soldiers = QXSoldierDescriptionLayer::create();
        soldiers->setPage(type);
        return addChild(soldiers, popupDepth);
    }
}

void QXCardChooseLayer::dragged(QXCard* card, engine::TouchPhase phase, engine::Touch* touch) {
    if (phase == engine::TouchPhase::began) lift(card, nullptr, touch);
    if (phase == engine::TouchPhase::moved) carry(touch->location());
    if (phase != engine::TouchPhase::ended) return;
    const engine::Ref<QXCard> held(card);
    putDown();
    if (!TouchGuard::instance().offerTap(touch)) return;
    dropFromList(card, touch->location());
}

void QXCardChooseLayer::lift(QXCard* card, QXSquadCard* from, const engine::Touch* touch) {
    constexpr int ghost = 90;
    constexpr float lifted = 1.08f, seconds = 0.1f, dim = 0.6f;
    putDown();
    engine::Texture* picture = card->switchToTexture2D();
    if (!picture) return;
    picked_ = card;
    source_ = from;
    grip_ = card->worldBox().centre() - touch->startLocation();
    carried_ = engine::Sprite::createWith(picture);
    carried_->setFlipY(true);
    carried_->runAction(engine::scaleTo(seconds, lifted));
    addChild(carried_, carriedDepth);
    dimmed_ = QXLayerHollow::create({0, 0, 0, static_cast<uint8_t>(255 * dim)}, columnsArea);
    addChild(dimmed_, dimDepth);
    dimmed_->addChild(SideVeil::create(static_cast<int>(255 * dim)));
    card->setOpacity(from ? 0 : ghost);
}

void QXCardChooseLayer::carry(engine::Vec2 to) {
    if (!carried_) return;
    carried_->setPosition(toNode(to + grip_));
    for (QXSquadCard* column : columns_) {
        using Welcome = QXSquadCard::Welcome;
        const bool welcome = isWelcome(picked_, column);
        column->setWelcome(!welcome                   ? Welcome::none
                           : column->pointOnSquad(to) ? Welcome::here
                                                      : Welcome::open);
    }
}

void QXCardChooseLayer::putDown() {
    if (carried_) {
        carried_->removeFromParent();
        dimmed_->removeFromParent();
        picked_->setOpacity(255);
        for (QXSquadCard* column : columns_) column->setWelcome(QXSquadCard::Welcome::none);
    }
    carried_ = nullptr;
    dimmed_ = nullptr;
    picked_ = nullptr;
    source_ = nullptr;
}

// A general stands in line once. Another card of his may only take the place of that one.
bool QXCardChooseLayer::isWelcome(const QXCard* card, const QXSquadCard* column) const {
    if (source_) return column != source_ && column->front();
    const bool takesOwnPlace =
        column->isFull() && column->front() && column->front()->getModelID() == card->getModelID();
    return column->isOpen() &&
           (takesOwnPlace || checkSameCardModelIDInFight(card->getModelID()) == Place::none);
}

void QXCardChooseLayer::refuse(int modelId) const {
    const bool inLine = checkSameCardModelIDInFight(modelId) == Place::lineUp;
    popTip(fillText(gameText("TIP_SAMEMODELID"), {gameText(inLine ? "TXT_CARDMAIN" : "TXT_CARDDEPUTY")}));
}

void QXCardChooseLayer::dropFromList(QXCard* card, engine::Vec2 at) {
    const auto column = std::find_if(columns_.begin(), columns_.end(), [at](const QXSquadCard* one) {
        return one->isOpen() && one->pointOnSquad(at);
    });
    if (column == columns_.end()) return;
    if (!isWelcome(card, *column)) return refuse(card->getModelID());
    const engine::Ref<QXCard> held(card);
    if ((*column)->isFull()) return exchangeWithList(*column, (*column)->front(), card);
    list_->list_ReplaceCell(nullptr, card);
    (*column)->setCard(card);
    columnChanged(QXSquadCard::Change::cards);
}

void QXCardChooseLayer::dropFromColumn(QXCard* card, QXSquadCard* from, engine::Vec2 at) {
    for (QXSquadCard* column : columns_)
        if (QXCard* other = column->onTouchCard(at))
            return from->switchQXCardWithOtherSquadCard(card, column, other);
    QXCard* free = list_->current();
    if (at.y >= listTop || !free) return;
    const bool isSame = free->getModelID() == card->getModelID();
    if (!isSame && checkSameCardModelIDInFight(free->getModelID()) != Place::none)
        return refuse(free->getModelID());
    exchangeWithList(from, card, free);
}

void QXCardChooseLayer::exchangeWithList(QXSquadCard* column, QXCard* standing, QXCard* free) {
    const engine::Ref<QXCard> heldStanding(standing), heldFree(free);
    column->replaceCard(standing, free);
    list_->list_ReplaceCell(standing, free);
    columnChanged(QXSquadCard::Change::cards);
}
