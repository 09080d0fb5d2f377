// Generals and their soldiers: what the tables and the servers make of them.

#include "Classes/model/card_addition.h"
#include "Classes/model/card_extend_data.h"
#include "Classes/model/card_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/owned_cards.h"
#include "Classes/model/owned_goods.h"
#include "Classes/model/qx_build_config.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/net/qx_net.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/message_box.h"
#include "engine/io/settings.h"
#include "tests/support/device.h"

namespace {

// Fills small tables of cards, card additions and soldiers before each test. The tests then either
// build a CardModel directly or let the model take in properties and messages as from the server,
// and compare the results with numbers worked out from these rows.
class Cards : public Device {
  protected:
    Cards() {
        // Rows are found by position, so "One" is model 1 and "Two" is model 2. Each pair of
        // braces in skill_id holds the additions that one more rebirth brings.
        storeTable("card", readRows(R"([
            {"name":"One","card_res_id":1001,"anim_res_id":2001,"star_level":4,"nation_id":2,"hp":1000,"hp_up":50,
             "dmg":100,"dmg_up":8,"skill_id":"{101,102}{301}"},
            {"name":"Two","card_res_id":21002,"anim_res_id":2002,"star_level":5,"hp":1300,"hp_up":65}])"));
        // An effect names a kind of soldier, an attribute and ten-thousandths, so 1500 is 0.15.
        // Some rows are broken on purpose: "{5}" is too short, and 101 comes a second time with
        // nothing in it.
        storeTable("card_addition",
                   readRows(R"([{"id":101,"effect":"{1,1,1500}{1,2,500}","description":"Tough"},
            {"id":102,"effect":"{1,1,500}{5}"},{"id":301,"effect":"{1,3,2500}"},{"id":101}])"));
        // The ids are out of order and 9 belongs to a series that does not exist; tests below rely
        // on both.
        storeTable("soldier", readRows(R"([
            {"id":1,"series_id":1,"number":3,"hp_percent":50,"dmg_percent":20,"move_speed":20,"atk_speed":10,
             "morale":"0","range":12,"icon":"sword","frame_walk":8},
            {"id":5,"series_id":2,"morale":"60"}, {"id":3,"series_id":1}, {"id":9,"series_id":7}])"));
    }
    // Lowest byte first: level, rebirths, stars gained, rank.
    static constexpr int growth(int level, int rebirths, int stars, int rank) {
        // growth(40, 2, 1, 1) is 40 + 512 + 65536 + 16777216 = 16843304. Each part must fit into
        // its byte, or it spills into the next: a level of 256 would be read as one rebirth.
        return level | rebirths << 8 | stars << 16 | rank << 24;
    }
    // Gives the player a general of level 40 with two rebirths, one star gained and rank 1. The
    // properties are 1 for the model, 4 for growth, 5 for health, 6 for damage and 7 for the id.
    // The model manager keeps the card; the pointer is only borrowed.
    static CardModel* own(int dbId, int modelId, int hp = 0, int dmg = 0) {
        updateCard(dbId, properties({{1, modelId}, {4, growth(40, 2, 1, 1)}, {5, hp}, {6, dmg}, {7, dbId}}));
        return ModelMgr::instance()->getCardModelByDBID(dbId);
    }
    static QXPlayer& side() { return GameGlobal::instance()->players[OWNER_PLAYER]; }
};

TEST_F(Cards, StrengthIsExactToTheLastDigit) {
    const struct {
        // Here stars are those the general starts with, while growth holds level, present stars,
        // rebirths and rank. That order differs from the bytes of growth() above, where rebirths
        // come before stars.
        int initial, perLevel, stars;
        CardGrowth growth;
        // The first case is 1000 + 40 * 50 = 3000. One rank makes 1109 of 1000 and two make 1218,
        // so ranks add up instead of multiplying. The same 1.109 turns 11772 into 13055, with the
        // fraction dropped.
        int value;
    } cases[] = {{1000, 50, 4, {40, 4, 0, 0}, 3000},        {1000, 50, 4, {40, 4, 2, 0}, 8720},
                 {1000, 50, 4, {40, 5, 2, 0}, 11772},       {1000, 50, 4, {40, 5, 2, 1}, 13055},
                 {1000, 0, 3, {1, 3, 0, 1}, 1109},          {1000, 0, 3, {1, 3, 0, 2}, 1218},
                 {1300, 65, 5, {100, 7, 4, 3}, 149270},     {920, 46, 3, {77, 4, 3, 10}, 44295},
                 {1300, 65, 5, {100, 7, 100, 3}, 23886000},  // as only a wrong server says
                 {900, 45, 4, {80, 4, 3, 0}, 20879},         // 20880 with more precision
                 {1000, 50, 2, {40, 3, 0, 0}, 3000},        {1000, 50, 2, {40, 3, 1, 0}, 0}};
    for (const auto& [initial, perLevel, stars, growth, value] : cases) {
        CardModel card;
        card.setInitCardStarLevel(stars);
        card.setInitHP(initial);
        card.setHP_LevelUp(perLevel);
        EXPECT_EQ(card.CalcHPBaseValue(growth), value);
        // Damage grows by the same rule as health, so the same input must give the same value.
        card.setInitDmg(initial);
        card.setDmg_LevelUp(perLevel);
        EXPECT_EQ(card.CalcDmgBaseValue(growth), value);
    }
}

TEST_F(Cards, TheServerSaysHowFarAGeneralHasCome) {
    CardModel card;
    card.parseData(properties({{1, 1}, {5, 2700}}));
    EXPECT_EQ(card.getCardName(), "");  // described only once his growth is known
    // Two stars gained on top of the four in the table make six, and the rebirths appear behind
    // the name.
    card.parseData(properties({{4, growth(40, 3, 2, 1)}, {6, 500}}));
    EXPECT_EQ(card.getCardName(), "One+3");
    EXPECT_EQ(card.getCardLevel(), 40);
    EXPECT_EQ(card.getStarLevel(), 6);
    EXPECT_EQ(card.getJie(), 1);
    // Whole division gives 2700 / 14 = 192, and half of the 500 damage adds 250, together 442.
    EXPECT_EQ(card.getPowerNum(), 2700 / 14 + 250);
    // 200 does not fit into a signed byte, so this shows that the level is read as unsigned. The
    // other parts fall back to zero, which proves that new growth replaces the old and is not
    // added to it.
    card.parseData(properties({{4, growth(200, 0, 0, 0)}}));
    EXPECT_EQ(card.getCardLevel(), 200);
    EXPECT_EQ(card.getStarLevel(), 4);
    EXPECT_EQ(card.getCardName(), "One");

    // A card made from its model alone is at level 1: 1000 + 50 health and 100 + 8 damage.
    const CardModel shown(1);
    EXPECT_EQ(shown.getMaxHP(), 1050);
    EXPECT_EQ(CardModel(shown).getDmg(), 108);
    EXPECT_TRUE(engine::recentMessageBoxes().empty());
    // The table has no row 1000. The card comes out empty and one message box reports it; the
    // check before made sure that there was none yet.
    EXPECT_EQ(CardModel(1000).getCardResId(), 0);
    EXPECT_EQ(engine::recentMessageBoxes().size(), 1u);
}

TEST_F(Cards, ManyStarsChangeTheLookButForManuals) {
    const struct {
        int modelId, star, animation, picture;
    } cases[] = {{2, 5, 2002, 1002}, {2, 6, 3002, 21002}, {2, 7, 3002, 21002}, {182, 6, 2002, 1002}};
    for (const auto& [modelId, star, animation, picture] : cases) {
        // Begins as model 2 and only then takes the other number, because 182 has no row here and
        // would have no pictures to compare.
        CardModel card(2);
        card.setModelId(modelId);
        card.setStarLevel(star);
        EXPECT_EQ(card.getCardAnimID(), animation) << star;
        EXPECT_EQ(card.getResIdToDownload(), picture) << star;
    }
}

TEST_F(Cards, ANobleGeneralIsWorthChips) {
    const struct {
        // "Two" starts with five stars and is full at seven; at six stars it is worth 50 chips
        // after two rebirths but none after three. "One" starts with four, is full at five and is
        // worth none.
        int modelId, star, rebirths, chips;
        bool full;
    } cases[] = {{2, 5, 0, 20, false}, {2, 6, 2, 50, false}, {2, 6, 3, 0, false},
                 {2, 7, 0, 80, true},  {1, 4, 0, 0, false},  {1, 5, 0, 0, true}};
    for (const auto& [modelId, star, rebirths, chips, full] : cases) {
        CardModel card(modelId);
        card.setStarLevel(star);
        card.setReBirthCount(rebirths);
        EXPECT_EQ(card.GetwnCuiPianByStarLevel(), chips) << star;
        EXPECT_EQ(card.isUpgradeFull(), full) << star;
    }
}

TEST_F(Cards, BonusesCountForThoseInLineOnly) {
    storeTable("card_group_skill", readRows(R"([{"id":1,"card_id":"{1}","hp_percent":10,"dmg_percent":5}])"));
    storeTable("equip", readRows(R"([{"hp":50,"hp_up":6,"dmg":12,"dmg_up":2}])"));
    storeTable("gem", readRows(R"([{"attribute1":2,"attribute1_num":300,"attribute1_up":50}])"));
    CardModel* card = own(7, 1);
    updateGoods(CONTAINER_EQUIP, 70, properties({{1, 2001}, {3, 5}, {4, 70}, {5, 7}, {6, 1}, {9, 3}}));
    side().setAssistHPRate(50);
    side().fightCards()[0].addCard(card);
    GameGlobal::instance()->updateCardGroupSkills();

    // The equipment gives 50 + 5 * 6 = 80 and its gem 300 + 3 * 50 = 450. These count under every
    // flag, even for a general who is free.
    const int plain = card->CalcHPBaseValue(), worn = 80 + 450;
    EXPECT_EQ(plain, 13055);
    const struct {
        CardModel::FightFlag flag;
        // The group skill's 10 percent are 100 thousandths and the assistants add 50. A general in
        // line gets both, an assistant only the first: 13055 * 150 / 1000 is 1958, so the one in
        // line has 13055 + 1958 + 530 = 15543.
        int thousandths;
    } cases[] = {{CardModel::free, 0}, {CardModel::lineUp, 150}, {CardModel::assistant, 100}};
    for (const auto& [flag, thousandths] : cases) {
        card->setFightFlag(flag);
        EXPECT_EQ(card->CalcHPTotal(card->growth()), plain + plain * thousandths / 1000 + worn) << flag;
    }
    EXPECT_EQ(card->CalcDmgEquipValue(), 22);

    // Another player's brings his own.
    QXCardExtendData his;
    GeneralEquip& equip = his.equips.emplace_back();
    equip.set_modelid(2001);
    equip.set_intensifycount(1);
    // One byte for each gem, lowest first. Only the second byte names a gem, number 1; 0xff and 0
    // add nothing. The cast is needed because the value is too large for a positive int.
    equip.mutable_stoneinfo()->set_modelids(static_cast<int>(0xff0001ff));
    // The second byte again, so the gem has level 2 and gives 300 + 2 * 50 = 400.
    equip.mutable_stoneinfo()->set_levels(0x0200);
    his.assistHPRate = 20;
    // Copied from the player's own general, so that only the attached data can make the
    // difference: neither our group skill nor our equipment may count for him.
    CardModel other(*card);
    other.setFightFlag(CardModel::lineUp);
    other.setExtendData(std::make_shared<QXCardExtendData>(his));
    EXPECT_EQ(other.CalcHPTotal(other.growth()), plain + plain * 20 / 1000 + 56 + 400);
}

TEST_F(Cards, RebornGeneralsHelpTheirSoldiers) {
    ModelMgr::instance()->getCardAdditionModelMgr()->init();
    EXPECT_EQ(engine::recentMessageBoxes().size(), 1u);  // "{5}" says too little
    EXPECT_EQ(ModelMgr::instance()->getCardAdditionModelMgr()->getModel(101)->getDescription(), "Tough");
    CardModel card(1);
    const struct {
        // The first rebirth brings 101 and 102, the second adds 301 and keeps the former. A third
        // has no group in skill_id, and then nothing is left of the others either.
        int rebirths;
        float hp, speed;
    } cases[] = {{0, 0, 0}, {1, 0.15f + 0.05f, 0}, {2, 0.15f + 0.05f, 0.25f}, {3, 0, 0}};
    for (const auto& [rebirths, hp, speed] : cases) {
        card.setReBirthCount(rebirths);
        EXPECT_EQ(card.getAdditionValue(1, ADDITION_HP), hp) << rebirths;
        EXPECT_EQ(card.getAdditionValue(1, ADDITION_MOVE_SPEED), speed) << rebirths;
    }
}

TEST_F(Cards, SoldiersStandInTheirSeriesAndAreShownOnce) {
    // Has to be stored before init(), which takes from the settings who was already shown.
    engine::settings().setTruth("SIDS3", true);
    SoldierModelMgr& soldiers = *ModelMgr::instance()->getSoldierModelMgr();
    soldiers.init();
    // Reading the table twice must leave two soldiers in the first series, not four.
    soldiers.init();
    EXPECT_EQ(engine::recentMessageBoxes().size(), 1u);  // one is of no series
    ASSERT_EQ(soldiers.getSoldierSeries(0)->soldiers().size(), 2u);
    // Places in a series count from 0 and skip other series, so soldier 3 follows soldier 1
    // directly although 5 stands between them in the table.
    EXPECT_EQ(soldiers.getSoldierSeries(0)->getSolderModelBySubID(1)->getID(), 3);
    EXPECT_EQ(soldiers.getSoldierModel(1, 3), nullptr);
    EXPECT_EQ(soldiers.getSoldierModel(9), nullptr);
    EXPECT_TRUE(soldiers.getSoldierModel(3)->getHasShow());
    EXPECT_FALSE(soldiers.getSoldierModel(1)->getHasShow());
    soldiers.getSoldierModel(1)->setHasShow(true);
    // setHasShow() changes only the model; this call writes it to the settings under "SIDS" and
    // the id.
    soldiers.saveShowState();
    EXPECT_TRUE(engine::settings().truth("SIDS1"));
}

TEST_F(Cards, SquadsAreAsStrongAsTheirGeneralsAndSoldiers) {
    using Soldiers = QXSoldierDataConfig;
    ModelMgr::instance()->getSoldierModelMgr()->init();
    ModelMgr::instance()->getCardAdditionModelMgr()->init();
    CardModel* card = own(7, 1, 1400, 505);
    side().fightCards()[0].addCard(card);
    // Without a general passed in, his additions stay out: half of 1400 health, and a fifth of 505
    // damage in the next line.
    EXPECT_EQ(Soldiers::getHP(0, side(), nullptr), 700);
    EXPECT_EQ(Soldiers::getDMG(0, side(), nullptr), 101);
    // Three soldiers of 700 / 14 + 101 / 2 = 100.5 each make 301.5, and the fraction is dropped
    // only at the end.
    EXPECT_EQ(Soldiers::getSquadPower(0, side(), nullptr), 301);
    // Two rebirths add a fifth to the health, 700 * 1.2 = 840, and a quarter to the speed, 20 *
    // 1.25 = 25.
    EXPECT_FLOAT_EQ(Soldiers::getHP(0, side(), card), 840);
    EXPECT_FLOAT_EQ(Soldiers::getMovSpd(0, side(), card), 25);
    EXPECT_EQ(Soldiers::getHP(SOLDIER_HERO, side(), card), 1400);
    QXPlayer& enemy = global().players[OWNER_ENEMY];
    enemy.setStageTroops(QXPlayer::Strength{300, 2101});
    // The stage sets the enemy's strength, so health is half of 2101 and the general's additions
    // do not count, although he is passed in.
    EXPECT_EQ(Soldiers::getHP(0, enemy, card), 1050.5f);
    EXPECT_EQ(QXBuildConfig::getHP(BUILD_KEY_CITY_2, 2101), 5252);
    EXPECT_EQ(QXBuildConfig::getHP(BUILD_CAMP, 2101), 10);

    // A morale of 0 in the table is answered with 50 and has no effect, while the 60 of the second
    // column stays as it is.
    EXPECT_EQ(Soldiers::getMorale(0, side()), 50);
    EXPECT_FALSE(Soldiers::isMoraleEffect(0, side()));
    EXPECT_EQ(Soldiers::getMorale(1, side()), 60);
    EXPECT_EQ(Soldiers::getRange(0, side()), 12);
    EXPECT_EQ(Soldiers::getRange(0, global().players[OWNER_ALLY]), 10);
    EXPECT_EQ(Soldiers::getRange(SOLDIER_HERO, side()), 20);
    EXPECT_EQ(Soldiers::getAIPower(140, 100), 210);
    EXPECT_EQ(Soldiers::getCenterOffset(0, 1).x, 0);
    EXPECT_EQ(Soldiers::getCenterOffset(9, 12).x, 15);
    EXPECT_EQ(Soldiers::getFrameNum(1, ANIM_GO), 8);
    const std::string frame = Soldiers::getAnimFrame(1, ANIM_GO, ANIM_DOWN, OWNER_ENEMY, 3);
    EXPECT_EQ(frame.substr(frame.find("sword")), "sword/down_go/sword_down_go_red_03.png");
}

TEST_F(Cards, TheLineUpFollowsTheServer) {
    QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
    storeTable("client_config", [] {
        Json::Value rows;
        // The function must stand in row 15, so the rows before it are left null.
        rows[15]["u"] = "function AssistantCard_GetBuff(power) return power / 10 end";
        return rows;
    }());
    CardModel *front = own(1, 1, 1400), *second = own(2, 2, 140), *helper = own(3, 1, 1400);
    DrillData lineUp;
    // Places run through five columns row by row, so places 1 and 6 both belong to column 1. A 0
    // is an empty place, and 99 is a card that the player does not own.
    for (const int card : {0, 1, 99, 0, 0, 0, 2}) lineUp.add_drillcard(card);
    receive(MessageId::DrillData, lineUp);
    EXPECT_EQ(side().fightCards()[1].cards().size(), 2u);
    EXPECT_EQ(side().fightCards()[1].getHP(), 1540);
    EXPECT_EQ(side().fightCards()[1].getCanRecruitCard(true), front);
    front->setCanRecruit(false);
    EXPECT_EQ(side().fightCards()[1].getCanRecruitCard(true), second);

    DrillArm soldiers;
    // Only the first pair is valid. Columns 5 and -1 lie outside the line-up and soldier 0 is
    // nobody, so column 0 keeps soldier 1.
    for (const auto& [column, soldier] :
         {std::pair(1, 7), std::pair(5, 7), std::pair(-1, 7), std::pair(0, 0)}) {
        soldiers.add_armdata()->set_index(column);
        soldiers.mutable_armdata()->rbegin()->set_armtypeid(soldier);
    }
    receive(MessageId::DrillArm, soldiers);
    EXPECT_EQ(side().getSoldierID(1), 7);
    EXPECT_EQ(side().getSoldierID(0), 1);
    // Once the table is read, only the kinds that it has for that column.
    ModelMgr::instance()->getSoldierModelMgr()->init();
    for (const int soldier : {3, 22, 5}) {
        // The last entry is still the one for column 0. Soldier 3 is of its series, 22 is not in
        // the table and 5 is of another series, so the latter two leave 3 in place.
        soldiers.mutable_armdata()->rbegin()->set_armtypeid(soldier);
        receive(MessageId::DrillArm, soldiers);
        EXPECT_EQ(side().getSoldierID(0), 3) << soldier;
    }

    ReadAssistantData assistants;
    AssistantData& place = *assistants.add_assistantdataarray();
    place.set_cardid(3);
    place.set_atkrate(30);
    place.set_powerrate(5);
    receive(MessageId::ReadAssistantData, assistants);
    EXPECT_EQ(helper->getFightFlag(), CardModel::assistant);
    // The server's own rates are added, 30 + 5, even though the script would give 10 for this
    // general.
    EXPECT_EQ(side().getAssistAtkRate(), 35);
    // A change of the card has the script asked again: 2800 / 14 is a power of 200, a tenth of it
    // is 20, and 30 + 20 makes 50.
    updateCard(3, properties({{5, 2800}}));
    EXPECT_EQ(side().getAssistAtkRate(), 50);
    EXPECT_EQ(side().getAssistHPRate(), 20);

    // Holds the card beyond its removal, so that its name can still be read at the end.
    const engine::Ref<CardModel> shown = second;
    SplitCardAck gone;
    for (const int card : {2, 3, 98}) gone.add_arrcarddbid(card);
    // With this result nothing may be removed; only with 1 do cards 2 and 3 go. The unknown 98 is
    // passed over both times.
    gone.set_rescode(4);
    receive(MessageId::SplitCardAck, gone);
    EXPECT_EQ(ModelMgr::instance()->getMapCardModel().size(), 3u);
    gone.set_rescode(1);
    receive(MessageId::SplitCardAck, gone);
    EXPECT_EQ(ModelMgr::instance()->getMapCardModel().size(), 1u);
    // Removal also clears the places the cards held: only the front general is left in line, and
    // the assistant's place is empty.
    EXPECT_EQ(side().getFightCardNum(), 1);
    EXPECT_EQ(side().assistCards()[0].getCardModel(), nullptr);
    EXPECT_EQ(shown->getCardName(), "Two+2");
}

}  // namespace
