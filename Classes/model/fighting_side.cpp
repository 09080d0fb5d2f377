/*
 * Builds card models from the combat statistics of one side. cardsOf first has bondsOf work out
 * the group skills that the whole line-up completes, then makes a card for each general who is no
 * assistant, and hands every card the same bonds and the side's two assist rates. Assistants get
 * no card; they count here only towards the bonds.
 */
#include "Classes/model/fighting_side.h"

#include <algorithm>

#include "Classes/model/card_extend_data.h"
#include "Classes/model/game_global.h"
#include "Classes/proto/Pvp.pb.h"

namespace {

engine::Ref<CardModel> cardOf(const General& general, const CombatStatistics& side,
                              const CardGroupSkills& bonds) {
    // A model id below 1 is raised to 1, so a general sent with 0 becomes a card of model 1.
    const auto card = engine::Ref<CardModel>::adopt(new CardModel(std::max(general.model(), 1)));
    auto more = std::make_shared<QXCardExtendData>();
    more->equips.assign(general.equip().begin(), general.equip().end());
    more->assistDmgRate = side.atkbuffer();
    more->assistHPRate = side.hpbuffer();
    more->groupSkills = bonds;
    card->setExtendData(more);
    card->setMaxHP(general.hp());
    card->setDmg(general.dmg());
    // Fields absent from the message are skipped, so the card keeps its own starting value instead
    // of a 0.
    if (general.has_level()) card->setCardLevel(general.level());
    if (general.has_rebirth()) card->setReBirthCount(general.rebirth());
    if (general.has_star()) card->setStarLevel(general.star());
    card->setFightFlag(CardModel::lineUp);
    return card;
}

}  // namespace

bool isAssistant(const General& general) { return general.type() != 0; }

CardGroupSkills bondsOf(const CombatStatistics& side) {
    std::vector<int> fighting, assisting;
    // An assistant of model 7 counts only if its exclusivecardid is 7 too; with 9 it enters
    // neither list.
    for (const General& general : side.generals()) {
        if (!isAssistant(general))
            fighting.push_back(general.model());
        else if (general.exclusivecardid() == general.model())
            assisting.push_back(general.model());
    }
    return global().calcCardGroupSkill(fighting, assisting);
}

std::vector<engine::Ref<CardModel>> cardsOf(const CombatStatistics& side) {
    const CardGroupSkills bonds = bondsOf(side);
    std::vector<engine::Ref<CardModel>> cards;
    for (const General& general : side.generals())
        if (!isAssistant(general)) cards.push_back(cardOf(general, side, bonds));
    return cards;
}
