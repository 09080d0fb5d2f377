/*
 * Opens a treasure chest of the map and plays out its content. onActive takes the content out and
 * announces it at once; movePictures then counts wait_ down, and when it runs out the next stage
 * follows: openFinish, which for food and mana starts a second wait, and close, which pays them to
 * the player. Only an opening by the player yields something; the other side's merely leaves the
 * chest no longer closed. The skill or squad is made before chestOpened is raised, so listeners
 * can already ask for it.
 */
#include "Classes/battle/rules/map_chest.h"

#include "Classes/battle/rules/battle.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/skill_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/base/log.h"

namespace {

constexpr int chestPictures = 109;             // the folder's number
constexpr float shownFor = 2.2f;               // the content, over the open chest
constexpr float heroWaits = 2, flight = 1.5f;  // to where the player's food and mana stand

float lengthOfExplosion() {
    // lengthOf answers -1 when there is no such section; raised to 0, the bomb goes off at the
    // next movePictures.
    return std::max(lengthOf(readFigure(QXResouce_GetResoucePath(chestPictures) + "chest.sam"), "bx2"), 0.0f);
}

// On his level, with his own first words.
engine::Ref<CardModel> makeGeneral(const MapChest::Content& content) {
    auto card = engine::Ref<CardModel>::adopt(new CardModel(content.index));
    // An empty reference tells takeOut that there is no such general; it then logs the id and
    // leaves squad_ empty.
    if (content.index <= 0 || card->getCardResId() == 0) return {};
    auto lines = std::make_shared<HeroLines>();
    lines->texts[SPEAK_BORN] = content.text;
    card->setLines(std::move(lines));
    card->setCardLevel(content.value);
    card->setDmg(card->CalcDMGTotal(card->growth()));
    card->setMaxHP(card->CalcHPTotal(card->growth()));
    return card;
}

}  // namespace

engine::Ref<MapChest> MapChest::Create(Battle& battle, int id, Content content, Vec2 position, int radius) {
    return engine::Ref<MapChest>::adopt(new MapChest(battle, id, std::move(content), position, radius));
}

MapChest::MapChest(Battle& battle, int id, Content content, Vec2 position, int radius)
    : battle_(battle), id_(id), radius_(radius), content_(std::move(content)), position_(position) {}

MapChest::~MapChest() = default;

bool MapChest::pointOnBuilding(Vec2 point) const {
    return wholeDistanceSquared(position_, point) < radius_ * radius_;
}

void MapChest::onActive(OWNER owner) {
    if (!closed_) return;
    // Set before anything else, so that a call from within the events below finds the chest
    // already open.
    closed_ = false;
    opener_ = owner;
    if (owner != OWNER_PLAYER) return;
    takeOut();
    battle_.events().chestOpened(*this);
    battle_.events().tutorial("get_chest");
    battle_.events().sound(content_.type == CHEST_BOMB ? VOL_PVE_TREASURE_BOMB : VOL_PVE_TREASURE_OPEN);
    PVEChestData& entry = *battle_.record().add_chestdataarray();
    entry.set_type(content_.type);
    entry.set_param1(content_.value);
    entry.set_param2(content_.index);
}

void MapChest::takeOut() {
    wait_ = shownFor;
    if (content_.type == CHEST_BOMB) wait_ = lengthOfExplosion();
    if (content_.type == CHEST_SKILL) {
        const Json::Value& row =
            tableRow(JsonConfig::instance()->readJsonConfig("skill", true), content_.index - 1);
        if (row.isNull()) return;
        skill_ = engine::Ref<SkillModel>::adopt(new SkillModel(row));
        skill_->setMana(0);
        skill_->setLevel(content_.value, false);
    }
    if (content_.type != CHEST_HERO) return;
    wait_ = heroWaits;
    if (const engine::Ref<CardModel> card = makeGeneral(content_))
        squad_ = Squad::createSquad(battle_, SquadData(battle_.side(OWNER_PLAYER), SOLDIER_HERO, card),
                                    position_, DIR_RIGHT_DOWN);
    else
        engine::logf("ERROR: MapChest::onActive HERO ID %d", content_.index);
}

void MapChest::movePictures(float seconds) {
    if (closed_ || gone_ || opener_ != OWNER_PLAYER) return;
    wait_ -= seconds;
    if (wait_ > 0) return;
    if (finished_)
        close();
    else
        openFinish();
}

void MapChest::openFinish() {
    finished_ = true;
    battle_.events().chestFinished(*this);
    switch (content_.type) {
        case CHEST_FOOD:
        case CHEST_MANA:
            // Food and mana are paid only when this second wait is over: 2.2 and then 1.5 seconds
            // after the opening.
            wait_ = flight;
            return;
        case CHEST_HERO:
            if (squad_ && squad_->card()) battle_.playHeroVol(squad_->card()->getVolEntry(), VOICE_CHEST);
            break;
        case CHEST_BOMB:
            explode();
            break;
        default:
            break;
    }
    close();
}

void MapChest::explode() {
    constexpr float reach = 22500;  // squared
    const auto& squads = battle_.squads();
    // The count is taken once, so squads that join the list while others lose hit points are not
    // hit.
    for (size_t i = 0, count = squads.size(); i < count; ++i) {
        Squad& squad = *squads[i];
        if (squad.dead() || squad.getOwner() != opener_ ||
            distanceSquared(squad.getPosition(), position_) >= reach)
            continue;
        // Widened to 64 bits before multiplying, as hit points times percent can exceed an int.
        // 250 hit points at 15 percent give -3750 / 100, cut to -37.
        squad.changeHP(static_cast<int>(int64_t{-squad.getHPMax()} * content_.value / 100), nullptr, false);
    }
}

// Found food may exceed what the side can store, mana not.
void MapChest::close() {
    gone_ = true;
    QXPlayer& player = battle_.side(OWNER_PLAYER);
    if (content_.type == CHEST_FOOD) player.changeHaveRes({content_.value, 0, 0, false});
    if (content_.type == CHEST_MANA) player.changeHaveRes({0, content_.value, 0, true});
}
