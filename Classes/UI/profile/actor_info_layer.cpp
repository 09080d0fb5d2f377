#include "Classes/UI/profile/actor_info_layer.h"

#include <algorithm>

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/card_extend_data.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Size design{1024, 768};
constexpr int priority = QXBlockTouchLayer::getBlockPriority();

bool isAssistant(const General& general) { return general.type() != 0; }

// Players without a title have number 0.
const ArenaTitleModel* titleOf(const CombatStatistics& side) {
    if (side.titleid() < 1) return nullptr;
    return ModelMgr::instance()->getArenaTitleModelManager()->getArenaTitle(
        static_cast<unsigned>(side.titleid() - 1));
}

CardGroupSkills bondsOf(const CombatStatistics& side) {
    std::vector<int> fighting, assisting;
    for (const General& general : side.generals()) {
        if (!isAssistant(general))
            fighting.push_back(general.model());
        else if (general.exclusivecardid() == general.model())
            assisting.push_back(general.model());
    }
    return GameGlobal::instance()->calcCardGroupSkill(fighting, assisting);
}

engine::Ref<CardModel> cardOf(const General& general, const CombatStatistics& side,
                              const CardGroupSkills& bonds) {
    const auto card = engine::Ref<CardModel>::adopt(new CardModel(general.model()));
    auto more = std::make_shared<QXCardExtendData>();
    more->equips.assign(general.equip().begin(), general.equip().end());
    more->assistDmgRate = side.atkbuffer();
    more->assistHPRate = side.hpbuffer();
    more->groupSkills = bonds;
    card->setExtendData(more);
    card->setMaxHP(general.hp());
    card->setDmg(general.dmg());
    if (general.has_level()) card->setCardLevel(general.level());
    if (general.has_rebirth()) card->setReBirthCount(general.rebirth());
    if (general.has_star()) card->setStarLevel(general.star());
    card->setFightFlag(CardModel::lineUp);
    return card;
}

}  // namespace

ActorInfoLayer* ActorInfoLayer::create(const ActorPVPInfoRes& reply) {
    return engine::make<ActorInfoLayer>(reply);
}

bool ActorInfoLayer::init(const ActorPVPInfoRes& reply) {
    if (!reply.has_pvpinfo()) return false;
    const CombatStatistics& side = reply.pvpinfo();
    const CardGroupSkills bonds = bondsOf(side);
    addFrame(priority);
    addTitle(this, gameText("PLAYER_TITLE"));
    addCloseButton(this, [this] { removeFromParent(); })->setHandlerPriority(priority);
    addHead(side.iconid(), side.name());
    addRow("UI_MAIN_CITY_00", std::to_string(reply.level()));
    addTitleRow(titleOf(side));
    addBonds(bonds);

    std::vector<QXCard*> cards;
    for (const General& general : side.generals())
        if (!isAssistant(general))
            cards.push_back(QXCard::create(cardOf(general, side, bonds), {false, true, false}));
    addGenerals(cards);
    if (std::any_of(side.generals().begin(), side.generals().end(), isAssistant))
        addAssistance(side.atkbuffer(), side.hpbuffer());
    return true;
}

void ActorInfoLayer::onEnter() {
    const engine::View& view = engine::director().view();
    designBefore_ = view.designSize();
    policyBefore_ = view.policy();
    engine::director().setDesign(design, engine::ResolutionPolicy::showAll);
    Layer::onEnter();
}

void ActorInfoLayer::onLeave() {
    Layer::onLeave();
    engine::director().setDesign(designBefore_, policyBefore_);
}
