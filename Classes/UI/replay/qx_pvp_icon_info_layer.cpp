/*
 * Keeps a column of heads at each edge of the field. setFight() builds a head for every general
 * and stores it by his place; refresh() then only shows or hides them. It has to follow setFight()
 * with the same generals, since it uses one index for both lists.
 */
#include "Classes/UI/replay/qx_pvp_icon_info_layer.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/card_head.h"

namespace {

constexpr float columnX[] = {83, FightReplay::field.width - 83};
constexpr float first = 500, betweenRows = 85, signAt = 540;

}  // namespace

bool QXPVPIconInfoLayer::init() {
    for (const float x : columnX)
        addPicture(this, {"ui/pvp/chuzhanwujiang.png", {x, signAt}})->setAnchor({0.5f, 0});
    heads_ = engine::Node::create();
    addChild(heads_);
    return true;
}

void QXPVPIconInfoLayer::setFight(const FightReplay& fight) {
    heads_->removeAllChildren();
    for (const PVPOWNER owner : {PVP_ATTACKER, PVP_DEFENDER}) {
        sides_[owner].clear();
        for (const QXPVPEntity* general : fight.getSide(owner)) {
            // Generals whose positions differ by a multiple of the row count share one spot: row 0
            // lies at 500, row 1 at 500 - 85 = 415.
            const auto row = static_cast<float>(general->getPosID() % FightReplay::rows);
            CardHead* head = CardHead::createWithCardCm(general->card());
            head->setCardNameVisible(false);
            head->setAnchor({0.5f, 0.5f});
            head->setPosition({columnX[owner], first - betweenRows * row});
            heads_->addChild(head);
            const engine::Vec2 middle = engine::Rect({}, head->contentSize()).centre();
            engine::Sprite* mask = addPicture(head, {"ui/pvp/pvp_mengban.png", middle, noTag, 10});
            addPicture(mask, {"ui/pvp/pvp_siwang.png", engine::Rect({}, mask->contentSize()).centre()});
            sides_[owner].push_back({head, mask});
        }
    }
    refresh(fight);
}

void QXPVPIconInfoLayer::refresh(const FightReplay& fight) {
    for (const PVPOWNER owner : {PVP_ATTACKER, PVP_DEFENDER}) {
        const auto& generals = fight.getSide(owner);
        for (size_t place = 0; place < generals.size(); ++place) {
            const size_t before = place - FightReplay::rows;  // wraps in the first column
            const bool isLast = place + FightReplay::rows >= generals.size();
            // The first test stops the lookup where nobody stands in front and the index has
            // wrapped.
            const bool frontIsGone = place < FightReplay::rows || generals[before]->dying();
            const Head& head = sides_[owner][place];
            head.mask->setVisible(generals[place]->dying());
            // With two in a row, the first is shown while he stands. When he is dying he gives way
            // to the second, and when that one falls too his head stays under the mask, as nobody
            // is behind him.
            head.icon->setVisible(frontIsGone && (isLast || !generals[place]->dying()));
        }
    }
}
