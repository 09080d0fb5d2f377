/*
 * Draws the seams of one kind in a row, with names and prices from that kind's table, and shows
 * which are lit. setLights() decides which seams take taps, and the callback given to init() gets
 * the level, counted from 1. init() ends with an empty list of lights, which shows the first seam
 * as lit but lets none be tapped until real lights come.
 */
#include "Classes/UI/gem/gem_tower.h"

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/json_config.h"
#include "Classes/util/amount_text.h"
#include "engine/action/actions.h"

namespace {

// By these tags setLights() finds the mask and the hint of its last call.
constexpr int maskTag = 1, hintTag = 3327;

// Indexed by the value of GemHunt, so the order must match it. Where seam is null, each level has
// a picture of its own. Places are first + step * (level - 1): the sixth coin seam is at 94 + 155
// * 5 = 869.
constexpr struct {
    const char *table, *price, *coin, *seam;
    int count;
    float first, step;
} rows[] = {{"gem_find", "money", "ui/public/tongqian.png", nullptr, 6, 94, 155},
            {"gem_find_rmb", "rmb_price", "ui/public/yuanbao.png", "ui/gem/xiaoxiantong.png", 3, 172, 310}};

void offerLight(engine::Node* level, std::function<void()> tapped) {
    constexpr engine::Vec2 at{48, 96}, rise{0, 8};
    engine::Node* hint = addButton(level, {"ui/gem/dianwo.png", at, hintTag, 2}, std::move(tapped));
    // Rises by 8 and sinks by as much, so the button doesn't drift however long it runs.
    hint->runAction(
        engine::repeatForever(engine::sequence({engine::moveBy(1, rise), engine::moveBy(1, rise * -1)})));
}

}  // namespace

const Json::Value& GemTower::rowOf(int level) const {
    const char* table = rows[static_cast<int>(kind_)].table;
    return tableRow(JsonConfig::instance()->readJsonConfig(table, true), level - 1);
}

int GemTower::huntPrice(int level) const {
    return cellNumber(rowOf(level), rows[static_cast<int>(kind_)].price);
}
int GemTower::lightPrice(int level) const { return cellNumber(rowOf(level), "direct_money"); }
std::string GemTower::seamName(int level) const { return cellText(rowOf(level), "name"); }

bool GemTower::init(GemHunt kind, std::function<void(int)> tapped) {
    constexpr float middle = 112, priceY = 36, nameY = 190, coinLeft = 30;
    // Bound by position: the names must follow the order of the struct's fields.
    const auto& [table, price, coin, picture, count, first, step] = rows[static_cast<int>(kind)];
    // Set before the loop, since seamName() and huntPrice() choose their table by it.
    kind_ = kind;
    setContentSize(size);
    tapped_ = std::move(tapped);
    for (int number = 1; number <= count; ++number) {
        const float x = first + step * static_cast<float>(number - 1);
        auto* seam = QXTouchAbleSprite::createWithImgName(
            picture ? picture : "gem/i_lm0" + std::to_string(number) + ".png");
        seam->setPosition({x, middle});
        addChild(seam, 1);
        levels_.push_back(seam);
        if (number < count) addPicture(this, {"ui/gem/pata.png", {x + step / 2, middle}});
        addText(this, seamName(number), {x, nameY}, look::quiet);
        addPicture(this, {coin, {x - coinLeft, priceY}});
        addLeftText(this, amountText(huntPrice(number)), {x - coinLeft / 4, priceY}, look::body.sized(18));
    }
    setLights({});
    return true;
}

engine::Node* GemTower::level(int number) const { return levels_[static_cast<size_t>(number - 1)]; }

void GemTower::setLights(const std::vector<int>& lights) {
    constexpr float inside = 0.9f;
    // A list too short for the seams is ignored and the last state stays; an empty one means that
    // the lights aren't known yet.
    if (!lights.empty() && lights.size() < levels_.size()) return;
    for (size_t i = 0; i < levels_.size(); ++i) {
        const bool lit = lights.empty() ? i == 0 : lights[i] != 0;
        // Removed before the lit seams are skipped below, or a newly lit seam would keep its mask.
        levels_[i]->removeChildByTag(maskTag);
        levels_[i]->removeChildByTag(hintTag);
        const int number = static_cast<int>(i) + 1;
        // With lights 1, 0, 0 and light prices 0, 0, 50, the first seam answers because it is lit
        // and the third because it can be lit for 50; the second gets an empty handler.
        const bool offered = !lit && lightPrice(number) > 0, answers = !lights.empty() && (lit || offered);
        levels_[i]->setMenuHandler(answers ? [this, number](QXTouchAbleSprite*) { tapped_(number); }
                                           : QXTouchAbleSprite::Handler());
        if (lit) continue;
        const engine::Size room = levels_[i]->contentSize();
        engine::Sprite* mask = addPicture(
            levels_[i], {"ui/public/kuangzhezhao.png", engine::Rect({}, room).centre(), maskTag, 1});
        // Scaled by width to nine tenths of the seam: for a seam 100 wide and a mask 60 wide the
        // scale is 1.5, which makes 90.
        mask->setScale(inside * room.width / mask->contentSize().width);
        if (answers) offerLight(levels_[i], [this, number] { tapped_(number); });
    }
}
