/*
 * An icon whose tap opens an ItemTips panel. For a model id of the item kind, showTips() reads the
 * words and picture from the item table; for others it uses what setTips() left. The panel hangs
 * on the running scene and not on the icon, so open_ remembers it, to keep a second one from
 * opening and to close it when the icon leaves.
 */
#include "Classes/UI/icons/tips_sprite.h"

#include <limits>

#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "engine/app/director.h"

namespace {

constexpr int overDialogs = QXBlockTouchLayer::getBlockPriority() - 1;

// At the icon, on the side where there is room.
engine::Vec2 placeFor(engine::Size tips, engine::Vec2 icon) {
    const engine::Size window = engine::director().windowSize();
    // In a window 1000 wide, a panel 280 wide at x 800 would end at 1080, so it moves to 520 and
    // ends at 800, at the icon.
    if (icon.x + tips.width > window.width) icon.x -= tips.width;
    if (icon.y + tips.height > window.height) icon.y -= tips.height;
    return icon;
}

}  // namespace

TipsSprite* TipsSprite::createWithResId(int resId, int modelId) {
    TipsSprite* icon = createWithImgName("ui/public/kuang.png");
    icon->setResId(resId);
    icon->modelId_ = modelId;
    return icon;
}

TipsSprite* TipsSprite::createWithImgName(const std::string& picture) {
    // The cast holds because this handler is given only to the TipsSprite made below.
    const auto explain = [](QXTouchAbleSprite* icon) { static_cast<TipsSprite*>(icon)->showTips(); };
    auto* icon = engine::make<TipsSprite>(picture, explain);
    icon->setHandlerPriority(overDialogs);
    return icon;
}

void TipsSprite::showTips() {
    // The parent is needed further down to turn the position into that of the window. A panel that
    // is closed but not yet destroyed has no parent, and does not stop a new one.
    if (!parent() || (open_ && open_->parent())) return;
    const Json::Value& item =
        ModelMgr::getContainerType(modelId_) == CONTAINER_ITEM
            ? tableRow(JsonConfig::instance()->readJsonConfig("item", true), modelId_ - ITEM_START_ID)
            : Json::Value::nullSingleton();
    if (!item.isNull()) {
        const auto picture = static_cast<unsigned>(cellNumber(item, "res_id"));
        about_ = {cellText(item, "name"), cellText(item, "descript"),
                  QXResMgr::instance()->getZipGroupPath(picture)};
    }
    if (about_.picture.empty()) about_.picture = "placeholder.png";
    ItemTips* tips = ItemTips::create(about_);
    tips->setPosition(placeFor(tips->contentSize(), parent()->toWorld(position())));
    engine::director().runningScene()->addChild(tips, std::numeric_limits<int>::max());
    open_ = tips;
}

void TipsSprite::onLeave() {
    if (open_) open_->removeFromParent();
    QXRemoteSprite::onLeave();
}
