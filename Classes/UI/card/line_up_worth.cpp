/*
 * Shows the power of a line-up with a badge for each bond, and works the bonds into the cards'
 * numbers. setBonds keeps the bonds that the badges, the list and applyTo draw on, so cards take
 * on new bonds only when applyTo runs after it. A point goes through bondAt to a bond, which
 * describe explains and showMembership lights up on the cards.
 */
#include "Classes/UI/card/line_up_worth.h"

#include <algorithm>

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/model/game_global.h"
#include "engine/action/actions.h"

namespace {

constexpr int listTag = 100, gainTag = 101, bondsNameTag = 102;
constexpr engine::Vec2 powerAt{160, 690}, powerNameAt{90, 710}, bondsNoteAt{90, 684}, listAt{0, 40},
    descriptionAt{512, 307};

}  // namespace

bool LineUpWorth::init() {
    constexpr int digitSpacing = -10, overBadges = 2;
    power_ = UINumber::create("ui/arena/num.png");
    power_->setPosition(powerAt);
    power_->setPadding(digitSpacing);
    addChild(power_);
    addText(this, gameText("UI_MAIN_CITY_04"), powerNameAt, look::title);
    // The hub's is the same without them.
    addText(this, gameText("TXT_WITH_BONDS"), bondsNoteAt, look::quiet);
    description_ = QXCardGroupSkillDes::create();
    description_->setPosition(descriptionAt);
    addChild(description_, overBadges);
    return true;
}

void LineUpWorth::setPower(int power) { power_->setNumber(power); }

void LineUpWorth::rollToPower(int power) {
    constexpr float seconds = 2, rise = 40, gap = 15, shown = 1.2f, fading = 0.5f;
    // Read before setNumber replaces it. From 1200 to 1350 a green +150 rises beside the number;
    // from 1350 to 1200 it is a red -150, whose sign comes from the number itself.
    const int gain = power - power_->number();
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

void LineUpWorth::setBonds(const CardGroupSkills& bonds) {
    constexpr engine::Vec2 first{24, 216}, nameAt{26, 280};
    constexpr float columnStep = 138, rowStep = 50;
    bonds_ = bonds;
    for (QXCardGroupSkillNode* badge : badges_) badge->removeFromParent();
    badges_.clear();
    removeChildByTag(bondsNameTag);
    if (!bonds_.empty())
        addLeftText(this, gameText("TXT_BONDS_IN_FORCE"), nameAt, look::quiet)->setTag(bondsNameTag);
    for (size_t i = 0; i < bonds_.size(); ++i) {
        QXCardGroupSkillNode* badge = QXCardGroupSkillNode::create(bonds_[i]);
        badge->setAnchor({0, 0});
        // Two columns, filled row by row: the fourth badge, i = 3, is in column 1 and row 1, so it
        // sits at 24 + 138 and 216 - 50, that is 162, 166.
        badge->setPosition(first + engine::Vec2{columnStep * static_cast<float>(i % 2),
                                                -rowStep * static_cast<float>(i / 2)});
        addChild(badge);
        badges_.push_back(badge);
    }
    // An open list was made from the former bonds. The first toggle takes it away and the second
    // makes it anew from bonds_; a closed one stays closed.
    if (!childByTag(listTag)) return;
    toggleList();
    toggleList();
}

// What is shown and added up is what he would fight with.
void LineUpWorth::applyTo(QXCard* card, bool isInLine) const {
    int dmg = 0, hp = 0;
    // Out of line both rates stay 0, which also wipes what the card had from an earlier line-up.
    if (isInLine)
        for (const auto& bond : global().getCardGroupSkillsByCardModelID(card->getModelID(), bonds_)) {
            // Percent become thousandths, and bonds add up instead of multiplying: 15 and 10
            // percent give 150 + 100 = 250.
            dmg += 10 * bond->dmg_percent;
            hp += 10 * bond->hp_percent;
        }
    card->setCGSAddDMGRate(dmg);
    card->setCGSAddHPRate(hp);
    CardModel* shown = card->getCardModel();
    // The model is written and the card redrawn only when a sum differs, as a redraw builds the
    // whole face again.
    if (shown->getDmg() == card->getDynamicDmg() && shown->getMaxHP() == card->getDynamicHp()) return;
    shown->setDmg(card->getDynamicDmg());
    shown->setMaxHP(card->getDynamicHp());
    card->setShowInfo();
}

const QXCardGroupSkillModel* LineUpWorth::bondAt(engine::Vec2 point) const {
    const auto badge = std::find_if(badges_.begin(), badges_.end(), [point](const QXCardGroupSkillNode* one) {
        return one->worldBox().contains(point);
    });
    return badge == badges_.end() ? nullptr : (*badge)->getCGSModel();
}

void LineUpWorth::describe(const QXCardGroupSkillModel* bond) {
    // Bonds are matched by address, so an equal copy of one would light no badge.
    for (QXCardGroupSkillNode* badge : badges_) badge->setHighLight(badge->getCGSModel() == bond);
    bond ? description_->showSkill(*bond) : description_->fadeAway();
}

void LineUpWorth::toggleList() {
    constexpr int overBadges = 1;
    if (childByTag(listTag)) return removeChildByTag(listTag);
    QXCGSViewLayer* list = QXCGSViewLayer::create(bonds_);
    list->setPosition(listAt);
    addChild(list, overBadges, listTag);
}

void showMembership(QXCard* card, const QXCardGroupSkillModel* bond) {
    const bool isMember =
        bond && std::count(bond->card_id.begin(), bond->card_id.end(), card->getModelID()) > 0;
    if (card->getHightLight() != isMember) card->setHightLight(isMember);
}
