/*
 * Lays out the gains of one battle as rows of four icons under a title, growing downwards from the
 * upper left corner. init adds money, experience and goods in that order, and derives the height
 * from the number of icons added.
 */
#include "Classes/UI/chapter/fight_result_entity.h"

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_goods.h"
#include "Classes/proto/ActorCommonPart.pb.h"

namespace {

constexpr int iconsInRow = 4;
constexpr float titleHeight = 38, rowWidth = 500, namesBelow = 54;  // three lines of them
constexpr engine::Size iconRoom{122, 112};
constexpr float iconScale = 1.2f;  // its name is to be read in passing

}  // namespace

bool FightResultEntity::init(const std::string& title, const AutoPassInstanceAck& answer) {
    addLeftText(this, title, {0, -titleHeight / 2}, {24, look::golden});
    addIcon(QXModelIcon::getXXIcon(1, answer.nprizemoney(), true));
    addIcon(QXModelIcon::getXXIcon(3, answer.nprizeexp(), true));
    // Goods without a known model are skipped and leave no gap, as only addIcon counts.
    for (const PrizeGoodsInfo& prize : answer.arrprizegoods())
        if (const int model =
                modelOfOwned(static_cast<ContainerType>(prize.ncontainertype()), prize.ngoodsid()))
            addIcon(QXModelIcon::getModelIcon(model, prize.ngoodscount(), true));
    // Rounds up: 5 icons give (5 + 3) / 4 = 2 rows, and a height of 38 + 2 * 112 + 54 = 316.
    const int rows = (icons_ + iconsInRow - 1) / iconsInRow;
    setContentSize({rowWidth, titleHeight + static_cast<float>(rows) * iconRoom.height + namesBelow});
    return true;
}

void FightResultEntity::addIcon(engine::Node* icon) {
    const engine::Vec2 place{static_cast<float>(icons_ % iconsInRow),
                             static_cast<float>(icons_ / iconsInRow)};
    icon->setScale(iconScale);
    // Icon 5 is in column 1 and row 1, so it stands at x = 122 * 1.5 = 183, y = -38 - 112 * 1.5 =
    // -206.
    icon->setPosition({iconRoom.width * (place.x + 0.5f), -titleHeight - iconRoom.height * (place.y + 0.5f)});
    addChild(icon);
    ++icons_;
}
