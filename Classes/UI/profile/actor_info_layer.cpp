#include "Classes/UI/profile/actor_info_layer.h"

#include <algorithm>

#include "Classes/UI/card/card_group_skills.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/card_extend_data.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/colours.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Size design{1024, 768};
constexpr int priority = QXBlockTouchLayer::getBlockPriority();
constexpr int arenaFolder = 105;

constexpr PartAt panels[] = {{"ui/maincity/wanjiaxinxitaitou.png", {512, 726}},
                             {"ui/maincity/wanjiaxinxibg.png", {512, 548}},
                             {"ui/maincity/zuheji.png", {840, 680}},
                             {"ui/maincity/kapaibg.png", {512, 265}}};
constexpr engine::Vec2 headAt{128, 564}, nameAt{128, 470}, titleIconAt{456, 549};
constexpr float captionX = 231, valueX = 336, levelY = 568, titleY = 530, titleIconScale = 0.6f;
constexpr engine::Vec2 descriptionAt{512, 307};

constexpr float firstBondX = 771, bondWidth = 140, firstBondY = 626, bondHeight = 50;
constexpr engine::Vec2 generalsAt{20, 100};
constexpr QXScaleScrollView::ShowInfo generalsShape{170, 5, 170, 0, 850, 250, 170};
constexpr float detailScale = 0.8f;

bool isAssistant(const General& general) { return general.type() != 0; }

void addRow(engine::Node* parent, const char* caption, const std::string& value, float y) {
    const auto add = [&](const std::string& text, float x) {
        addText(parent, text, {x, y}, look::paper.sized(24))->setAnchor({0, 0});
    };
    add(gameText(caption) + ":", captionX);
    add(value, valueX);
}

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

std::string percent(int thousandths) {
    return "+" + std::to_string(thousandths / 10) + "." + std::to_string(thousandths % 10) + "%";
}

}  // namespace

ActorInfoLayer* ActorInfoLayer::create(const ActorPVPInfoRes& reply) {
    return engine::make<ActorInfoLayer>(reply);
}

bool ActorInfoLayer::init(const ActorPVPInfoRes& reply) {
    if (!reply.has_pvpinfo()) return false;
    const CombatStatistics& side = reply.pvpinfo();
    setTouchPriority(priority);
    setTouchEnabled(true);
    addBackdrop(this, "ui/public/bg2");
    addPictures(this, panels);
    addPlayer(reply);
    const CardGroupSkills bonds = bondsOf(side);
    addBonds(bonds);
    addGenerals(side, bonds);
    addAssistance(side);
    addSides(this, "MainCity");
    addCloseButton(this, [this] { removeFromParent(); })->setHandlerPriority(priority);
    description_ = QXCardGroupSkillDes::create();
    description_->setPosition(descriptionAt);
    addChild(description_, 1);
    return true;
}

void ActorInfoLayer::addPlayer(const ActorPVPInfoRes& reply) {
    const CombatStatistics& side = reply.pvpinfo();
    RoleHead* head = RoleHead::createWithHeadId(side.iconid());
    head->setPosition(headAt);
    addChild(head);
    addText(this, side.name(), nameAt, look::paper.sized(24));
    addRow(this, "UI_MAIN_CITY_00", std::to_string(reply.level()), levelY);
    const ArenaTitleModel* title = titleOf(side);
    addRow(this, "UI_MAIN_CITY_02", title ? title->getName() : "", titleY);
    if (!title) return;
    const std::string icon = QXResouce_GetResoucePath(arenaFolder) + "titleicon/" + title->getIcon();
    addPicture(this, {icon.c_str(), titleIconAt})->setScale(titleIconScale);
}

void ActorInfoLayer::addBonds(const CardGroupSkills& bonds) {
    for (const auto& bond : bonds) {
        const auto place = static_cast<int>(bonds_.size());
        QXCardGroupSkillNode* badge = QXCardGroupSkillNode::create(bond);
        badge->setPosition({firstBondX + bondWidth * static_cast<float>(place % 2),
                            firstBondY - bondHeight * static_cast<float>(place / 2)});
        addChild(badge);
        bonds_.push_back(badge);
    }
}

void ActorInfoLayer::addGenerals(const CombatStatistics& side, const CardGroupSkills& bonds) {
    QXScaleScrollView* list = QXScaleScrollView::create();
    list->setShowInfo(generalsShape);
    list->setPosition(generalsAt);
    list->setSelectType(QXScaleScrollView::SelectType::inPlace);
    list->setOpenDetailFlag(true, detailScale);
    list->setTouchPriority(priority);
    for (const General& general : side.generals())
        if (!isAssistant(general))
            list->list_Add(QXCard::create(cardOf(general, side, bonds), {false, true, false}), false);
    addChild(list);
    list->refresh();
}

// What those who stay behind the line-up add to it.
void ActorInfoLayer::addAssistance(const CombatStatistics& side) {
    if (std::none_of(side.generals().begin(), side.generals().end(), isAssistant)) {
        addPicture(this, {"ui/maincity/kapaititle.jpg", {512, 400}});
        return;
    }
    engine::Sprite* panel = addPicture(this, {"ui/assistant/fjxx2.png", {512, 36}});
    const TextLook look{24, qxColor(QX_COLOR_GREEN)};
    addLeftText(panel, percent(side.atkbuffer()), {425, 20}, look);
    addLeftText(panel, percent(side.hpbuffer()), {570, 20}, look);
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

bool ActorInfoLayer::touchBegan(engine::Touch* touch) {
    for (const QXCardGroupSkillNode* bond : bonds_)
        if (bond->worldBox().contains(touch->location())) description_->showSkill(*bond->getCGSModel());
    return true;
}

void ActorInfoLayer::touchEnded(engine::Touch*) { description_->setVisible(false); }
