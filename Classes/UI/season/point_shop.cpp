/*
 * Lists what the arena points buy and lets the player choose a count before buying. The message
 * brings a number and the purchases left for each offer, while item, price and limit come from the
 * season's row in the config table. setOffers() rebuilds the offers and updateOffers() changes
 * only the purchases left. Rows reach their offer by its index in offers_, and buy() checks limit
 * and points before the callback gets number and count.
 */
#include "Classes/UI/season/point_shop.h"

#include <algorithm>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/json_config.h"
#include "Classes/model/arena.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/text.h"

namespace {

constexpr float rowHeight = 112;

// The offers of one season stand in one row, those of the next in the row below.
const Json::Value& seasonRow() {
    const Json::Value& rows = JsonConfig::instance()->readJsonConfig("pvp_point_shop", true);
    if (rows.empty()) return rows;
    // Seasons go round the rows, whose ids are expected to start at 1: with three rows, season 4
    // gives 4 % 3 + 1 = 2 and season 3 gives 1. The check for an empty table above also keeps the
    // modulo from dividing by zero.
    const unsigned wanted = static_cast<unsigned>(arena().getSeason()) % rows.size() + 1;
    for (const Json::Value& row : rows)
        if (cellNumber(row, "id") == static_cast<int>(wanted)) return row;
    return Json::Value::nullSingleton();
}

int numberIn(const char* column, int place) {
    const std::vector<int> numbers = readNumbers(cellText(seasonRow(), column));
    // A place outside the list reads as 0. For the item that makes setOffers() drop the offer; for
    // the limit it means that there is none.
    return place >= 0 && static_cast<size_t>(place) < numbers.size() ? numbers[static_cast<size_t>(place)]
                                                                     : 0;
}

}  // namespace

bool PointShop::init(engine::Size size, const Season& season, Buy buy) {
    // Only the address is kept, so each price check sees the points as they are at that moment.
    season_ = &season;
    buy_ = std::move(buy);
    list_ = ListView::create(size, 0, rowHeight, [this](engine::Node* row, size_t place) {
        fillRow(row, offers_.size() - 1 - place);  // the last one comes first
    });
    addChild(list_);
    return true;
}

PointShop::Offer PointShop::offerOf(const PointShopInfo& told) {
    const int number = told.idx();
    return {number, told.num(), numberIn("item_id", number), numberIn("price", number),
            numberIn("limit", number)};
}

void PointShop::setOffers(const PointShopDataAck& shop) {
    // This empties offers_ for the new ones but keeps the old ones at hand, so that a count
    // already chosen survives a refresh, matched by number.
    const std::vector<Offer> before = std::exchange(offers_, {});
    for (const PointShopInfo& told : shop.info()) {
        Offer offer = offerOf(told);
        for (const Offer& known : before)
            if (known.number == offer.number) offer.count = known.count;
        if (offer.item > 0) offers_.push_back(offer);
    }
    list_->setRows(offers_.size());
}

void PointShop::updateOffers(const PointShopDataAck& shop) {
    // Numbers that are not in the list are passed over, and offers that the message doesn't name
    // keep what they had.
    for (const PointShopInfo& told : shop.info())
        for (Offer& offer : offers_)
            if (offer.number == told.idx()) offer.left = told.num();
    list_->setRows(offers_.size());
}

void PointShop::fillRow(engine::Node* row, size_t place) {
    constexpr float gap = 6, edge = 14, iconMiddle = 52, textX = 100, controlsY = 36;
    constexpr float minusX = 120, countX = 170, plusX = 220, limitY = 64;
    constexpr int minusTag = 1;
    const Offer& offer = offers_[place];
    const float width = row->contentSize().width;
    addPanel(row, {width / 2, rowHeight / 2}, {width, rowHeight - gap});
    addIcon(row, offer.item, {iconMiddle, rowHeight / 2}, 0.85f);
    engine::Label* cost = addText(row, {}, {width - edge, 88}, look::good);
    cost->setAnchor({1, 0.5f});
    engine::Label* name =
        addLeftText(row, QXModelIcon::getName(offer.item), {textX, 88}, look::heading.sized(20));
    if (offer.limit > 0)
        addLeftText(row, gameText("PVP_TXT_POINTLIMIT", {offer.limit - offer.left, offer.limit}),
                    {textX, limitY}, look::quiet.sized(16));
    addPicture(row, {"ui/arena/num_kuang.png", {countX, controlsY}});
    engine::Label* count = addText(row, {}, {countX, controlsY}, look::body);
    // The buttons stay while he counts: quick taps are not for those that would take their places.
    const auto choose = [=](int more) {
        Offer& chosen = offers_[place];
        chosen.count = std::max(chosen.count + more, 1);
        // Multiplied in 64 bits, since price times count could overflow an int.
        const int64_t price = int64_t{chosen.price} * chosen.count;
        cost->setText(gameText("PVP_TXT_POINT") + std::to_string(price));
        cost->setColour(price > season_->storePoints ? look::red : look::green);
        // The name gets what the cost leaves, so it is fitted again with each new price: in a row
        // 372 wide with a cost of 90, that is 372 - 100 - 28 - 90 = 154.
        shrinkToFit(name, width - textX - 2 * edge - cost->contentSize().width);
        count->setText(std::to_string(chosen.count));
        shrinkToFit(count, 48);
        auto* minus = dynamic_cast<QXButton*>(row->childByTag(minusTag));
        if (!minus) return;  // a script has taken it off
        minus->setEnabled(chosen.count > 1);
        minus->setOpacity(minus->enabled() ? 255 : 100);
    };
    addButton(row, {"ui/arena/sub.png", {minusX, controlsY}, minusTag}, [=] { choose(-1); });
    addButton(row, {"ui/arena/plus.png", {plusX, controlsY}}, [=] { choose(1); });
    // Adds nothing to the count but fills the empty labels. It has to follow the minus button,
    // which it looks up by tag to dim it at a count of 1.
    choose(0);
    addButton(row, {"ui/arena/exchange.png", {width - 72, controlsY + 4}},
              [this, place] { buy(offers_[place]); });
}

void PointShop::buy(const Offer& offer) {
    // A limit of 0 skips this check. With 2 left and 3 chosen the tip names the 2; with none left
    // it is the other tip.
    if (offer.limit > 0 && offer.left < offer.count)
        return popTip(offer.left > 0 ? gameText("SEASON_LEFT", {offer.left})
                                     : gameText("TIP_VIP_HIGHEST_FOR_BUY_MONEY"));
    if (int64_t{offer.price} * offer.count > season_->storePoints)
        return popTip(gameText("PVP_TXT_POINT_NO"));
    buy_(offer.number, offer.count);
}
