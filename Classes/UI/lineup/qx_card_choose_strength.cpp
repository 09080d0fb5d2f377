// What a line-up is worth: bonds between generals, the power of all, and the strongest one at a touch.

#include <algorithm>

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/card/card_order.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/util/lessons.h"
#include "engine/action/actions.h"

namespace {

constexpr int listTag = 100, gainTag = 101, listDepth = 2;
constexpr engine::Vec2 listAt{0, 40};

// What is shown and added up is what he would fight with.
void setBonds(QXCard* card, const CardGroupSkills& bonds) {
    int dmg = 0, hp = 0;
    for (const auto& bond : bonds) {
        dmg += 10 * bond->dmg_percent;
        hp += 10 * bond->hp_percent;
    }
    card->setCGSAddDMGRate(dmg);
    card->setCGSAddHPRate(hp);
    CardModel* shown = card->getCardModel();
    if (shown->getDmg() == card->getDynamicDmg() && shown->getMaxHP() == card->getDynamicHp()) return;
    shown->setDmg(card->getDynamicDmg());
    shown->setMaxHP(card->getDynamicHp());
    card->setShowInfo();
}

}  // namespace

void QXCardChooseLayer::columnChanged(QXSquadCard::Change change) {
    if (change == QXSquadCard::Change::soldiers) {
        soldierChange_ = true;
        return;
    }
    mainChange_ = true;
    updateGroupSkill();
    updatePower();
    showHint();
}

void QXCardChooseLayer::updateGroupSkill() {
    std::vector<int> fighting, assisting;
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards()) fighting.push_back(card->getModelID());
    for (const QXAssistCard& place : GameGlobal::instance()->players[OWNER_PLAYER].assistCards())
        if (place.exclusiveActive()) assisting.push_back(place.getCardModel()->getModelId());
    skills_ = GameGlobal::instance()->calcCardGroupSkill(fighting, assisting);
    recalcAllCGSBuff();
    showBadges();
    tellLesson({GUIDE_NOTIFY_ID_CARDGROUPSKILL, static_cast<int>(skills_.size())});
    if (!childByTag(listTag)) return;
    removeChildByTag(listTag);
    showGroupSkills();
}

void QXCardChooseLayer::recalcAllCGSBuff() {
    for (QXSquadCard* column : columns_) {
        for (const auto& card : column->cards())
            setBonds(card,
                     GameGlobal::instance()->getCardGroupSkillsByCardModelID(card->getModelID(), skills_));
        column->refreshInfo(running());
    }
    for (const auto& cell : list_->getCellList()) setBonds(static_cast<QXCard*>(cell.get()), {});
}

void QXCardChooseLayer::showBadges() {
    constexpr engine::Vec2 first{6, 226};
    constexpr float columnStep = 138, rowStep = 50;
    for (QXCardGroupSkillNode* badge : badges_) badge->removeFromParent();
    badges_.clear();
    for (size_t i = 0; i < skills_.size(); ++i) {
        QXCardGroupSkillNode* badge = QXCardGroupSkillNode::create(skills_[i]);
        badge->setAnchor({0, 0});
        badge->setPosition(first + engine::Vec2{columnStep * static_cast<float>(i % 2),
                                                -rowStep * static_cast<float>(i / 2)});
        addChild(badge);
        badges_.push_back(badge);
    }
}

// Opens the list, or closes it.
void QXCardChooseLayer::showGroupSkills() {
    if (childByTag(listTag)) return removeChildByTag(listTag);
    QXCGSViewLayer* list = QXCGSViewLayer::create(skills_);
    list->setPosition(listAt);
    addChild(list, listDepth, listTag);
}

void QXCardChooseLayer::setCGSHighLight(const QXCardGroupSkillModel* skill) {
    const auto isMember = [skill](int modelId) {
        return skill && std::count(skill->card_id.begin(), skill->card_id.end(), modelId) > 0;
    };
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards())
            if (card->getHightLight() != isMember(card->getModelID()))
                card->setHightLight(isMember(card->getModelID()));
    for (QXCardGroupSkillNode* badge : badges_) badge->setHighLight(badge->getCGSModel() == skill);
    if (skill)
        description_->showSkill(*skill);
    else
        description_->fadeAway();
}

int QXCardChooseLayer::getSquadCardPower() const {
    int power = 0;
    for (const QXSquadCard* column : columns_)
        for (const auto& card : column->cards()) power += card->getCardModel()->getPowerNum();
    return power;
}

void QXCardChooseLayer::updatePower() {
    constexpr float seconds = 2, rise = 40, gap = 15, shown = 1.2f, fading = 0.5f;
    const int power = getSquadCardPower(), gain = power - power_->number();
    if (gain == 0) return;
    power_->setNumber(power, true);
    power_->setAnimSpeed(seconds);
    const engine::Vec2 beside = power_->position() + engine::Vec2{power_->getShowWidth() + gap, rise / 2};
    removeChildByTag(gainTag);  // changes may follow faster than they fade
    engine::Label* change = addText(this, (gain > 0 ? "+" : "") + std::to_string(gain), beside,
                                    {30, gain > 0 ? look::green : look::red});
    change->setAnchor({0, 0.5f});
    change->setTag(gainTag);
    change->runAction(engine::sequence({engine::easeOut(engine::moveBy(shown, {0, rise}), 2),
                                        engine::fadeOut(fading), engine::removeSelf()}));
}

// Null when nobody may take his place; for null, an empty one.
QXCard* QXCardChooseLayer::firstFreeFor(const QXCard* standing) const {
    for (const auto& cell : list_->getCellList()) {
        auto* card = static_cast<QXCard*>(cell.get());
        const bool isSame = standing && standing->getModelID() == card->getModelID();
        if (isSame || checkSameCardModelIDInFight(card->getModelID()) == Place::none) return card;
    }
    return nullptr;
}

void QXCardChooseLayer::autoSetCard() {
    if (list_->getCellNum() == 0) return;
    onUISort(static_cast<int>(CardOrder::powerDown));
    bool changed = false;
    for (QXSquadCard* column : columns_) {
        if (!column->isOpen()) break;
        const bool stronger = strengthen(column), fuller = fill(column);
        changed = changed || stronger || fuller;
    }
    if (changed) columnChanged(QXSquadCard::Change::cards);
}

bool QXCardChooseLayer::strengthen(QXSquadCard* column) {
    bool changed = false;
    for (size_t i = 0; i < column->cards().size(); ++i) {
        const engine::Ref<QXCard> standing = column->cards()[i], free = firstFreeFor(standing);
        if (!free) break;
        if (free->getCardModel()->getPowerNum() <= standing->getCardModel()->getPowerNum()) continue;
        column->replaceCard(standing, free);
        list_->list_ReplaceCell(standing, free);
        list_->onSort(cardOrder(CardOrder::powerDown));
        changed = true;
    }
    return changed;
}

bool QXCardChooseLayer::fill(QXSquadCard* column) {
    bool changed = false;
    while (!column->isFull()) {
        const engine::Ref<QXCard> free = firstFreeFor(nullptr);
        if (!free) break;
        list_->list_ReplaceCell(nullptr, free);
        column->setCard(free);
        changed = true;
    }
    return changed;
}
