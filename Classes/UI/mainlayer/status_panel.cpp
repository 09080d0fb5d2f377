/*
 * Draws the player's portrait, name and numbers, with his purse beside them. init builds the parts
 * once and keeps pointers to those that change; refresh writes the current values into them, at
 * first from init and later whenever the hub hears of changed properties. It therefore has to come
 * after addPlayer and addPurse, which set the pointers. The energy clock is apart from this, as
 * the hub sets it through showEnergyClock.
 */
#include "Classes/UI/mainlayer/status_panel.h"

#include <algorithm>

#include "Classes/UI/components/role_head.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/mainlayer/hub_rules.h"
#include "Classes/UI/mainlayer/ways.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/vip.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/clock_text.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Vec2 portraitAt{58, 57};
// The widths that refresh shrinks the texts to, so that long names and large amounts stay in their
// fields.
constexpr float nameRoom = 216, amountRoom = 78, ingotsRoom = 100;

// Places given this way are measured from the top left corner, with y growing downwards.
engine::Vec2 fromTop(engine::Vec2 at) { return engine::fromTopLeft(at.x, at.y); }

engine::Label* addLine(engine::Node* parent, engine::Vec2 at, const TextLook& look) {
    engine::Label* line = addText(parent, " ", at, look);
    // Held at the middle of its left edge, so a longer text grows to the right and its start stays
    // in place.
    line->setAnchor({0, 0.5f});
    return line;
}

// Numbers in the hub's own digits. Without their picture they are plain text.
engine::TextHolder* addDigits(engine::Node* parent, engine::Vec2 at) {
    // Both outcomes are TextHolders, so refresh sets the level and VIP numbers without knowing
    // which it got.
    engine::DigitLabel* digits = engine::DigitLabel::create("0", {"ui/mainlayer/number-main.png", {15, 27}});
    if (!digits) return addText(parent, "0", fromTop(at));
    digits->setPosition(fromTop(at));
    parent->addChild(digits);
    return digits;
}

}  // namespace

bool StatusPanel::init() {
    addPlayer();
    addPurse();
    refresh();
    return true;
}

void StatusPanel::addPlayer() {
    constexpr float portraitScale = 0.72f;
    constexpr engine::Vec2 panelAt{174, 57}, nameAt{120, 26}, powerAt{152, 58}, swordsAt{133, 58},
        levelAt{58, 98}, markAt{146, 90}, vipAt{188, 90};
    addPicture(this, {"ui/mainlayer/zhuangtai.png", fromTop(panelAt)});
    addPicture(this, {"ui/mainlayer/touxiangkuang.png", fromTop(portraitAt)});
    // Stays null when the bar cannot be made; refresh checks for that too.
    experience_ = engine::ProgressBar::create(engine::Sprite::create("ui/mainlayer/jingyan.png"));
    if (experience_) {
        experience_->setPosition(fromTop(portraitAt));
        addChild(experience_);
    }
    // The head's number is byte 0 of the look. The name is kept in a variable because the button
    // is given only a pointer to its characters.
    const std::string head = headId2Png(ModelMgr::getByteValue(attribute(ACTOR_PROP_LOOK), 0));
    addButton(this, {head.c_str(), fromTop(portraitAt), portraitItem}, [] {
        takeWay(portraitItem);
    })->setScale(portraitScale);
    addButton(this, {"ui/mainlayer/vip.png", fromTop(markAt), vipItem}, [] { takeWay(vipItem); });
    addPicture(this, {"ui/mainlayer/zhanli.png", fromTop(swordsAt)});
    addPicture(this, {"ui/mainlayer/dengji.png", fromTop(levelAt)});
    name_ = addLine(this, fromTop(nameAt), {24, look::cream});
    power_ = addLine(this, fromTop(powerAt), {22, look::golden});
    level_ = addDigits(this, levelAt);
    vip_ = addDigits(this, vipAt);
}

void StatusPanel::addPurse() {
    // Each row points to the member that its label goes to, so the loop below fills coins_,
    // energy_ and ingots_. refresh needs all three. noTag leaves out the plus button.
    const struct {
        const char* icon;
        float x;
        engine::Label** amount;
        int plus;
    } purses[] = {{"ui/public/tongbi.png", 81, &coins_, coinsPlus},
                  {"ui/mainlayer/tili.png", 239, &energy_, energyPlus},
                  {"ui/public/yuanbao.png", 397, &ingots_, noTag}};
    constexpr float left = 349, width = 462, buttons = 194;  // beside it, at the right
    constexpr float height = -27, iconLeft = 62, plusRight = 54, textLeft = 42;
    engine::Node* row = engine::Node::create();
    row->setPosition(fromTop({left, 0}));
    // Shrinks the whole row on narrow windows and never enlarges it. A window 900 wide leaves 357
    // of the 462 needed, a scale of about 0.77; from 1005 on it is 1.
    row->setScale(std::min(1.0f, (engine::director().windowSize().width - left - buttons) / width));
    addChild(row);
    for (const auto& purse : purses) {
        addPicture(row, {"ui/mainlayer/ziyuan.png", {purse.x, height}});
        addPicture(row, {purse.icon, {purse.x - iconLeft, height}});
        *purse.amount = addLine(row, {purse.x - textLeft, height}, {20, look::cream});
        // The tag is copied into the button's action, because the table is gone when addPurse
        // returns.
        if (purse.plus != noTag)
            addButton(row, {"ui/mainlayer/jiahao.png", {purse.x + plusRight, height}, purse.plus},
                      [tag = purse.plus] { takeWay(tag); });
    }
    // Has the same x as the energy purse, so it stands right under it, and shrinks with the row.
    energyClock_ = addText(row, "", {239, -56}, {18, look::cream});
}

void StatusPanel::refresh() {
    const ModelMgr* models = ModelMgr::instance();
    // Without any properties yet, the blank texts and zeros from the building stay.
    if (models->getUserInfo()->proparr_size() == 0) return;
    name_->setText(models->getUserInfo()->actorname());
    // Has to follow setText, since it is the new text that must fit.
    shrinkToFit(name_, nameRoom);
    power_->setText(std::to_string(GameGlobal::instance()->getPowerNum()));
    level_->setText(std::to_string(attribute(ACTOR_PROP_LEVEL)));
    vip_->setText(std::to_string(models->getVIP()->getVipLevel()));
    coins_->setText(coinText(attribute(ACTOR_PROP_COINS)));
    energy_->setText(std::to_string(attribute(ACTOR_PROP_ENERGY)) + '/' +
                     std::to_string(attribute(ACTOR_PROP_ENERGY_MAX)));
    ingots_->setText(amountText(attribute(ACTOR_PROP_RMB)));
    for (engine::Label* amount : {coins_, energy_}) shrinkToFit(amount, amountRoom);
    shrinkToFit(ingots_, ingotsRoom);
    // The check keeps the division from a zero. The product is taken in 64 bits because experience
    // above 21,474,836 times 100 would overflow an int. Whole numbers are divided, so 150 of 400
    // gives 37 percent.
    const int needed = attribute(ACTOR_PROP_EXP_NEXT);
    if (experience_ && needed > 0)
        experience_->setPercentage(static_cast<float>(int64_t{attribute(ACTOR_PROP_EXP)} * 100 / needed));
}

void StatusPanel::showEnergyClock(int seconds) {
    // Zero hides the clock, which the hub passes when the energy is full or the wait is over.
    energyClock_->setVisible(seconds > 0);
    if (seconds > 0) energyClock_->setText(clockText(seconds));
}
