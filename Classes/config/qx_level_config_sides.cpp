// Who fights in the next battle, and whether everything is there that shows them.

#include "Classes/config/json_config.h"
#include "Classes/config/qx_level_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/arena.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/point_model.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/skill_model.h"
#include "Classes/model/soldier_model.h"
#include "Classes/script/qx_game_script.h"

namespace {

// To ask for a missing group is to fetch it, so every one is asked for.
class Groups {
  public:
    bool complete() const { return complete_; }
    void need(int id) {
        if (id > 0 && QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(id)).empty())
            complete_ = false;
    }
    void need(const CardModel& card) {
        for (const int id : {card.getCardAnimID(), card.getVolEntry(), card.getVolDie(), card.getVolWin()})
            need(id);
    }
    void need(const SkillModel& skill) {
        need(skill.getResIDAnim());
        need(skill.getResIDIcon());
    }
    void need(QXPlayer& side) {
        for (const QXFightCard& line : side.fightCards())
            for (const auto& card : line.cards()) need(*card);
        for (int slot = 0; slot < QXPlayer::skillSlots; ++slot)
            if (const SkillModel* skill = side.getGameSkill(slot)) need(*skill);
    }

  private:
    bool complete_ = true;
};

using Soldiers = std::array<int, PointModel::soldierTypes>;

void addDuellist(const General& general, QXPlayer& enemy, Soldiers& soldiers) {
    const SoldierModel* soldier =
        ModelMgr::instance()->getSoldierModelMgr()->getSoldierModel(general.armytype());
    if (!soldier) return;
    const auto card = engine::Ref<CardModel>::adopt(new CardModel(general.model()));
    card->setDmg(general.dmg());
    card->setMaxHP(general.hp());
    const auto type = static_cast<size_t>(soldier->getSeriesID());
    enemy.fightCards()[type].addCard(card);
    soldiers[type] = soldier->getID();
}

void addSkills(const SkillStudyInitAck& skills, QXPlayer& enemy) {
    const Json::Value& table = JsonConfig::instance()->readJsonConfig("skill", true);
    for (int slot = 0; slot < skills.arrskill_size(); ++slot) {
        const SkillInfoMsg& known = skills.arrskill(slot);
        const Json::Value& row = tableRow(table, known.lskillid() - 1);
        if (row.isNull()) continue;
        const auto skill = engine::Ref<SkillModel>::adopt(new SkillModel(row));
        skill->setLevel(known.lskilllevel(), false);
        enemy.setGameSkill(slot, skill);
    }
}

// The computer fights a duel with what another player has.
void takeDuellist(const PseudoInstantPVPEnemy& duellist, QXPlayer& enemy, Soldiers& soldiers) {
    enemy.clearGameSkill();
    enemy.resetFightCard();
    soldiers = {};
    for (const General& general : duellist.statistics().generals()) addDuellist(general, enemy, soldiers);
    addSkills(duellist.skill(), enemy);
}

// Enemies and friends of a stage have tables of their own.
const Json::Value& heroRow(int id) {
    constexpr int firstBoss = 10001;
    const char* table = id < firstBoss ? "chapter_ai_hero" : "world_boss_config";
    const int row = id < firstBoss ? id - 1 : id - firstBoss;
    return tableRow(JsonConfig::instance()->readJsonConfig(table, true), row);
}

void needHeroes(const std::vector<int>& heroes, Groups& groups) {
    for (const int hero : heroes)
        for (const char* column :
             {"anim_res_id", "sound_entry_id", "sound_win_id", "sound_die_id", "sound_sp_id"})
            groups.need(cellNumber(heroRow(hero), column));
}

}  // namespace

bool QXLevelConfig::prepareSides(PointModel& stage, int difficulty) {
    GameGlobal* global = GameGlobal::instance();
    QXPlayer& enemy = global->players[OWNER_ENEMY];
    Soldiers& soldiers = stage.difficulties[difficulty].soldiers;
    Groups groups;
    if (!prepared_) {
        QXGameScript* scripts = QXGameScript::instance();
        scripts->loadChapterScript(&stage);
        if (isMode(PVE_MODE_RTPK))
            takeDuellist(arena().getRTPKEnemy(), enemy, soldiers);
        else
            scripts->initAIHero(enemy);
        for (const int model : scripts->getAIHeroTable("HeroTable")) groups.need(CardModel(model));
        scripts->releaseChapterScript();
        prepared_ = true;
    }
    for (int type = 0; type < PointModel::soldierTypes; ++type) enemy.setSoldierID(type, soldiers[type]);
    groups.need(enemy);
    needHeroes(stage.aiHeroes, groups);
    needHeroes(stage.friendHeroes, groups);
    groups.need(global->players[OWNER_PLAYER]);
    groups.need(stage.mapId);
    return groups.complete();
}
