#include "Classes/UI/gem/gem_tower.h"

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/json_config.h"
#include "engine/action/actions.h"

namespace {

constexpr int maskTag = 1, hintTag = 3327;

const Json::Value& rowOf(int level) {
    return tableRow(JsonConfig::instance()->readJsonConfig("gem_find", true), level - 1);
}

void offerLight(engine::Node* level) {
    constexpr engine::Vec2 at{48, 96}, rise{0, 8};
    engine::Node* hint = addPicture(level, {"ui/gem/dianwo.png", at, hintTag, 2});
    hint->runAction(
        engine::repeatForever(engine::sequence({engine::moveBy(1, rise), engine::moveBy(1, rise * -1)})));
}

}  // namespace

int huntPrice(int level) { return cellNumber(rowOf(level), "money"); }
int lightPrice(int level) { return cellNumber(rowOf(level), "direct_money"); }

bool GemTower::init(std::function<void(int)> tapped) {
    constexpr int count = 6;
    constexpr float first = 94, step = 155, middle = 112, priceY = 36, coinLeft = 30;
    setContentSize(size);
    tapped_ = std::move(tapped);
    for (int number = 1; number <= count; ++number) {
        const float x = first + step * static_cast<float>(number - 1);
        const std::string picture = "gem/i_lm0" + std::to_string(number) + ".png";
        auto* seam = QXTouchAbleSprite::createWithImgName(picture);
        seam->setPosition({x, middle});
        addChild(seam, 1);
        levels_.push_back(seam);
        if (number < count) addPicture(this, {"ui/gem/pata.png", {x + step / 2, middle}});
        addPicture(this, {"ui/public/tongqian.png", {x - coinLeft, priceY}});
        addLeftText(this, std::to_string(huntPrice(number)), {x - coinLeft / 4, priceY},
                    look::body.sized(18));
    }
    setLights({});
    return true;
}

engine::Node* GemTower::level(int number) const { return levels_[static_cast<size_t>(number - 1)]; }

void GemTower::setLights(const std::vector<int>& lights) {
    constexpr float inside = 0.9f;
    if (!lights.empty() && lights.size() < levels_.size()) return;
    for (size_t i = 0; i < levels_.size(); ++i) {
        const bool lit = lights.empty() ? i == 0 : lights[i] != 0;
        levels_[i]->removeChildByTag(maskTag);
        levels_[i]->removeChildByTag(hintTag);
        const int number = static_cast<int>(i) + 1;
        const bool offered = !lit && lightPrice(number) > 0, answers = !lights.empty() && (lit || offered);
        levels_[i]->setMenuHandler(answers ? [this, number](QXTouchAbleSprite*) { tapped_(number); }
                                           : QXTouchAbleSprite::Handler());
        if (lit) continue;
        const engine::Size room = levels_[i]->contentSize();
        engine::Sprite* mask = addPicture(
            levels_[i], {"ui/public/kuangzhezhao.png", engine::Rect({}, room).centre(), maskTag, 1});
        mask->setScale(inside * room.width / mask->contentSize().width);
        if (answers) offerLight(levels_[i]);
    }
}
