// What the player owns besides generals, fed with the tables and messages of a server.

#include "Classes/model/arena_title.h"
#include "Classes/model/broadcast_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_compose_mgr.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/item_model.h"
#include "Classes/model/owned_goods.h"
#include "Classes/model/skill_model.h"
#include "Classes/model/stone_model.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Message.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/text.h"
#include "engine/app/message_box.h"
#include "tests/support/device.h"

namespace {

// Fills the tables that the models look themselves up in. The rows carry no ids: a row's position
// gives the model id within the range of its kind, so the first sword is 2001, the second item
// 3002 and the first gem 4001. Inserting a row in front would shift the ids used in the tests.
class Gear : public Device {
  protected:
    Gear() {
        storeTable("equip", readRows(R"([{"name":"Sword","res_id":6001,"dmg":12,"dmg_up":2,"hp":50,"hp_up":6},
                                         {"name":"Spear","res_id":6002,"dmg":24}])"));
        storeTable("item", readRows(R"([{"name":"Ore","res_id":8001,"quality":1},
                                        {"name":"Shard","res_id":8002,"quality":5,"equip_piece":2001}])"));
        storeTable("gem", readRows(R"([{"name":"Both","res_id":7001,"attribute1":1,"attribute1_num":100,
                                        "attribute1_up":20,"attribute2":2,"attribute2_num":300,"attribute2_up":50},
                                       {"name":"Heart","res_id":7002,"attribute1":2,"attribute1_num":10,
                                        "attribute2":2,"attribute2_num":5,"attribute2_up":1}])"));
        // Level 2 and level 0 have no row here. A level without a row needs 0 experience, as the
        // gem of level 0 shows.
        storeTable("gem_levelup", readRows(R"([{"level":1,"exp":20},{"level":3,"exp":180}])"));
        storeTable("card", readRows(R"([{"name":"One","star_level":4},{"name":"Two","star_level":5}])"));
        storeTable("card_chip",
                   readRows(R"([{"name":"Soul of one","card_id":1},{"name":"Soul of two","card_id":2}])"));
    }
};

TEST_F(Gear, EquipmentGrowsWithItsLevelAndItsGems) {
    EquipModel sword;
    // The numbers in front are property ids: 1 is the model and 5 the wearer. No level has come
    // yet, so the name has no suffix.
    sword.parseData(properties({{1, 2001}, {4, 70}, {5, 9}}));
    EXPECT_EQ(sword.getEquipNameWithQiangHuaLevel(), "Sword");
    // Packed values are read from the low end. Property 6 gives gems 1, 2 and 128, property 7 the
    // experience 3 and 7 as two words, and property 9 the gem levels 3 and 2.
    sword.parseData(properties({{3, 5}, {6, 0x00800201}, {7, 7 << 16 | 3}, {9, 0x00010203}}));
    EXPECT_EQ(sword.getEquipNameWithQiangHuaLevel(), "Sword+5");
    // The base is 12 plus 2 for each of 5 levels.
    EXPECT_EQ(sword.getBaseDmg(), 22);
    EXPECT_EQ(sword.getTotalDmg(), 22 + 160);
    // The sword gives 50 + 5 * 6 = 80. The first gem at level 3 adds 300 + 3 * 50 = 450. The
    // second at level 2 raises hit points with both attributes: 10 + 0 and 5 + 2 * 1, together 17.
    EXPECT_EQ(sword.getTotalHP(), 80 + 450 + 17);
    EXPECT_EQ(sword.getGem(0)->getExp(), 3);
    EXPECT_EQ(sword.getGem(1)->getExp(), 7);
    EXPECT_FALSE(sword.getGem(2));  // 128 and more: no gem
    // A message holds only what has changed. The new model brings a new name, while level 5 and
    // wearer 9 stay from the earlier messages.
    sword.parseData(properties({{1, 2002}}));
    EXPECT_EQ(sword.getEquipNameWithQiangHuaLevel(), "Spear+5");
    EXPECT_EQ(sword.getCardDBId(), 9);
}

TEST_F(Gear, GemsAddWhatTheirAttributesSay) {
    const struct {
        int modelId, level, damage, hitPoints, experience;
    } cases[] = {{4001, 3, 160, 450, 180}, {4001, 0, 100, 300, 0}, {4002, 1, 0, 16, 20}, {4009, 1, 0, 0, 20}};
    // Gem 4002 has hit points in both attributes, which add up: 10 + 5 + 1 = 16 at level 1. Gem
    // 4009 has no row and gives nothing, yet its level still finds 20 in the experience table,
    // which does not depend on the model.
    for (const auto& [modelId, level, damage, hitPoints, experience] : cases) {
        StoneModel gem;
        // One property holds two words: the level in the low one and the experience, here 7, in
        // the high one.
        gem.parseData(properties({{1, modelId}, {3, 7 << 16 | level}}));
        EXPECT_EQ(gem.getTotalDmg(), damage) << modelId;
        EXPECT_EQ(gem.getTotalHP(), hitPoints) << modelId;
        EXPECT_EQ(gem.getMaxExp(), experience) << modelId;
        EXPECT_EQ(gem.getExp(), 7);
    }
}

TEST_F(Gear, ModelsOfAnotherKindAreReportedAndStayEmpty) {
    EXPECT_EQ(ItemModel(3002).getItemName(), "Shard");
    // Looking up a model that exists must not raise a box, or the count of three at the end would
    // be off.
    EXPECT_TRUE(engine::recentMessageBoxes().empty());
    EXPECT_EQ(ItemModel(4000).getItemName(), "");
    // The getters answer with an empty text or 0 instead of failing, so a wrong id from the server
    // shows up as a message box and not as a crash.
    EXPECT_EQ(EquipModel(-5).getHP(), 0);
    EXPECT_EQ(StoneModel(4000).getResId(), 0);
    EXPECT_EQ(engine::recentMessageBoxes().size(), 3u);
}

TEST_F(Gear, BagsFollowTheServer) {
    ModelMgr& models = *ModelMgr::instance();
    updateGoods(CONTAINER_ITEM, 5, properties({{1, 3001}, {3, 10}}));
    // The second message has no count, so the model changes and the 10 stays.
    updateGoods(CONTAINER_ITEM, 5, properties({{1, 3002}}));
    // The reference keeps the item alive once the bag lets go of it. With a plain pointer the last
    // count below would read freed memory.
    const engine::Ref<ItemModel> shown = models.getItemModelByDBID(5);
    EXPECT_EQ(shown->getItemName(), "Shard");
    EXPECT_EQ(shown->getCount(), 10);
    removeGoods(CONTAINER_ITEM, 5);
    EXPECT_EQ(models.getItemModelByDBID(5), nullptr);
    EXPECT_EQ(shown->getCount(), 10);

    updateGoods(CONTAINER_CHIP, 6, properties({{1, 5001}, {3, 30}}));
    // Chips differ from items: removing them leaves the entry in place with a count of 0. Removing
    // chip 7, which was never there, must change nothing.
    removeGoods(CONTAINER_CHIP, 6);
    removeGoods(CONTAINER_CHIP, 7);
    ASSERT_NE(models.getChipModelByDBID(6), nullptr);
    EXPECT_EQ(models.getChipModelByDBID(6)->getCount(), 0);
}

TEST_F(Gear, ChipsShowTheirGeneral) {
    ChipModel chip;
    EXPECT_EQ(chip.getCardModel(), nullptr);
    chip.forUIInit(5001);
    // Held by reference so that the old general cannot be freed and a new one created at the same
    // address, which would make the comparison below pass by chance.
    const engine::Ref<CardModel> general = chip.getCardModel();
    chip.parseData(properties({{3, 4}}));
    EXPECT_EQ(chip.getCardModel(), general.get());
    // A changed count keeps the general that was already made, but a changed model id must replace
    // it, or the chip would show the name of one general and the picture of another.
    chip.parseData(properties({{1, 5002}}));
    EXPECT_EQ(chip.getName(), "Soul of two");
    EXPECT_EQ(chip.getCardModel()->getModelId(), 2);
    EXPECT_EQ(chip.getCardStarLevel(), 5);
    // The general's id is the chip's id less 5000, so 5000 itself gives 0, which is no general.
    EXPECT_EQ(ChipModel::SwitchCardModelID(5000), 0);
    EXPECT_EQ(ChipModel::SwitchCardModelID(5999), 999);
}

TEST_F(Gear, GroupsThatAreTooShortAreSkipped) {
    // The second argument is the least number of values in a group. With 2, {7} is dropped and
    // {102,3,9} is kept whole. A last group without its closing brace still counts, and a cell
    // without an opening brace gives no groups.
    const struct {
        const char* cell;
        std::vector<std::vector<int>> groups;
    } cases[] = {{"{7}{3052,10}", {{3052, 10}}},
                 {"{101,3}{102,3,9}", {{101, 3}, {102, 3, 9}}},
                 {"0", {}},
                 {"}1,2}{", {}},
                 {"{4,5", {{4, 5}}}};
    for (const auto& [cell, groups] : cases) EXPECT_EQ(readGroups(cell, 2), groups) << cell;
}

TEST_F(Gear, RecipesAreTriedAgainUntilTheirTableIsThere) {
    EquipComposeMgr recipes;
    // Asks once while the table is missing. If that empty result were remembered, the same object
    // could not find the recipe after the table is stored.
    EXPECT_EQ(recipes.getItemIdByEIId(2017), 0);
    storeTable("equip_compose", readRows(R"([{"id":2017,"item":"{7}{3036,10}","money":20000}])"));
    EXPECT_EQ(recipes.getItemIdByEIId(2017), 3036);
    EXPECT_EQ(recipes.getNeedMoneyByEIId(2017), 20000);
    // The short group {7} is skipped, so item and number come from {3052-like pairs such as}
    // {3036,10}. An item that is not in the recipe needs 0.
    EXPECT_EQ(recipes.getNeedNumsByEIId(2017, 3036), 10);
    EXPECT_EQ(recipes.getNeedNumsByEIId(2017, 3037), 0);
}

TEST_F(Gear, TitlesEndWithTheHighest) {
    // This manager is a temporary made before the table exists, so the one below starts fresh.
    EXPECT_EQ(AreanTitleModelManager().getArenaTitle(0), nullptr);
    storeTable("pvp_title", readRows(R"([{"id":1,"title_name":"Recruit"},{"id":2,"title_name":"Warlord"}])"));
    const AreanTitleModelManager titles;
    EXPECT_EQ(titles.getArenaTitle(0)->getName(), "Recruit");
    // Any index past the end gives the last title. ~0u is the critical one: adding one to it
    // before comparing would wrap to 0 and give the first title.
    for (const unsigned index : {1u, 7u, ~0u}) EXPECT_EQ(titles.getArenaTitle(index)->getName(), "Warlord");
}

TEST_F(Gear, MessagesWaitForTheHubByTheirKind) {
    BroadcastMgr& messages = *ModelMgr::instance()->getBroadcastMgr();
    // Collects the texts in one string, so that "now" at the end proves that just one of the six
    // cases went straight to the front.
    struct : Front {
        void showMessage(const std::string& text) override { shown += text; }
        std::string shown;
    } front;
    // The front is a local object, so it has to be taken out again before the test ends. Only
    // EXPECT checks stand in between, and those do not leave the function early.
    Front::set(&front);
    const struct {
        int type, module;
        size_t scrolling, boxes;
    } cases[] = {{0, 0, 1, 0}, {1, 0, 0, 0}, {2, 0, 0, 1}, {2, 2, 0, 0}, {2, 3, 0, 1}, {4, 0, 0, 0}};
    for (const auto& [type, module, scrolling, boxes] : cases) {
        // Empties both queues, so that each count belongs to a single case.
        messages.clear();
        CMessage message;
        message.set_type(type);
        message.set_content("now");
        // Module 0 in the cases means that the field is absent from the message. A message of type
        // 2 waits in a box without a module or with module 3, but not with module 2.
        if (module) message.set_module(module);
        receive(MessageId::CMessage, message);
        EXPECT_EQ(messages.getPublicMsgArray().size(), scrolling) << type << module;
        EXPECT_EQ(messages.getMsgBoxMsgArray().size(), boxes) << type << module;
    }
    EXPECT_EQ(front.shown, "now");
    Front::set(nullptr);
}

TEST_F(Gear, GemsThatWereUsedUpAreGone) {
    for (const int id : {1, 2, 3, 4}) updateGoods(CONTAINER_GEM, id, properties({{1, 4001}}));
    const auto left = [] { return ModelMgr::instance()->getStoneModel().size(); };
    StoneDevourAck devoured;
    devoured.add_stonedevour(1);
    devoured.add_stonedevour(2);
    // Any code but 1 is a refusal here, and the gems named in the reply must then stay.
    devoured.set_rescode(19);
    receive(MessageId::StoneDevourAck, devoured);
    EXPECT_EQ(left(), 4u);
    devoured.set_rescode(1);
    receive(MessageId::StoneDevourAck, devoured);
    EXPECT_EQ(left(), 2u);
    // A success that names no gem takes nothing away; only the id 3 set below does.
    EquipEmbedStoneAck embedded;
    embedded.set_rescode(1);
    receive(MessageId::EquipEmbedStoneAck, embedded);
    EXPECT_EQ(left(), 2u);
    embedded.set_lstonedbid(3);
    receive(MessageId::EquipEmbedStoneAck, embedded);
    EXPECT_EQ(left(), 1u);
}

// Adds two skills to the tables of Gear. The first has every column the tests read, and the second
// leaves most of them out to show the defaults.
class Skills : public Gear {
  protected:
    Skills() {
        storeTable("skill", readRows(R"([
            {"id":1,"series":"3,2","max_level":3,"levelup_cost_money":"{100,200,300}",
             "require_chapter":"{101,3}{105}{105,2}","pre_skill":"0","area_img":"circle.png",
             "lua_script":"function Skill1.Description(skill) return 'burns ' .. skill:GetLevel() end"},
            {"id":2,"series":"1,1","max_level":3}])"));
    }
};

TEST_F(Skills, SayWhatTheyTake) {
    const SkillModel* fire = SkillModel::ofPlayer(1);
    EXPECT_EQ(fire->getSeriesID(), 3);
    EXPECT_EQ(fire->getSubID(), 2);
    EXPECT_EQ(fire->getVLvlUpCost(), (std::vector<int>{100, 200, 300}));
    // {105} lacks the number of stars and is skipped, so the entry at index 1 is {105,2} and not
    // the second group as written.
    ASSERT_EQ(fire->getRequireChapter().size(), 2u);
    EXPECT_EQ(fire->getRequireChapter()[1].stars, 2);
    EXPECT_TRUE(fire->getRequirePreSkill().empty());
    EXPECT_FALSE(fire->getIsFullScreen());
    // Without an area picture a skill covers the whole screen.
    EXPECT_TRUE(SkillModel::ofPlayer(2)->getIsFullScreen());
}

TEST_F(Skills, DescribeTheirLevelAndTheNext) {
    const engine::Ref<SkillModel> fire = SkillModel::ofPlayer(1);
    // Shares id and series with the first skill, but its script defines no description. The first
    // skill must go on using its own script although this one was made later.
    const auto other = engine::Ref<SkillModel>::adopt(
        new SkillModel(readRows(R"([{"id":1,"series":"3,2","lua_script":"x = 1"}])")[0]));
    const struct {
        int level;
        const char *now, *next;
    } cases[] = {{0, "burns 1", "burns 1"}, {1, "burns 1", "burns 2"}, {3, "burns 3", ""}};
    for (const auto& [level, now, next] : cases) {
        fire->setLevel(level, false);
        EXPECT_EQ(fire->getDesc(), now) << level;
        EXPECT_EQ(fire->getPreview(), next) << level;
        // Describing level 0 as 1 and looking one level ahead must leave the real level as it was.
        EXPECT_EQ(fire->getLevel(), level);
    }
}

TEST_F(Skills, OnlyKnownOnesAreLearnedAndTakenIntoBattle) {
    QXNet::instance()->setReconnType(QXNet::LOGIN_AGAIN);
    SkillStudyInitAck learned;
    // Only 2 is both a valid id and in the table. 0 and -1 are no skills, and 3 has no row.
    for (const int id : {0, -1, 2, 3}) {
        SkillInfoMsg* skill = learned.add_arrskill();
        skill->set_lskillid(id);
        skill->set_lskilllevel(2);
    }
    receive(MessageId::SkillStudyInitAck, learned);
    EXPECT_EQ(ModelMgr::instance()->getSkillModel().size(), 1u);

    SkillDataInitAck bar;
    // The position in the list is the slot. Skill 1 in slot 3 has a row in the table but was not
    // learned, so its slot stays empty just like those of -1 and 3.
    for (const int id : {-1, 2, 3, 1}) bar.add_skilllist(id);
    receive(MessageId::SkillDataInitAck, bar);
    for (const int slot : {0, 2, 3}) EXPECT_EQ(GameGlobal::instance()->getGameSkill(slot), nullptr) << slot;
    ASSERT_NE(GameGlobal::instance()->getGameSkill(1), nullptr);
    EXPECT_EQ(GameGlobal::instance()->getGameSkill(1)->getLevel(), 2);
    // Both replies count while logging in again, even though they held ids that were dropped.
    EXPECT_EQ(QXNet::instance()->getKeyReplies(), 2);
}

}  // namespace
