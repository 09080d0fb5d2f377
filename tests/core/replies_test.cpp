// What the models hold after each reply, and when a login is complete.

#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/soldier_model.h"
#include "Classes/model/user_model.h"
#include "Classes/model/vip.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/qx_net_call_back.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/notices.h"
#include "tests/support/device.h"

namespace {

// Hands made-up replies to the handlers from findReplyHandler() and then reads the ModelMgr
// singleton, so no connection takes part. receive(), own() and change() go that way; enterGame()
// writes straight into the user info, as if the player's data had already come.
class Replies : public Device {
  protected:
    Replies() {
        storeTable("card", readRows(R"([{"name":"One","card_res_id":1001,"star_level":3}])"));
        storeTable("item", readRows(R"([{"name":"Ore","res_id":8001}])"));
        storeTable("card_chip", readRows(R"([{"name":"Soul of one","card_id":1}])"));
        // Rows stand in the order of VIP levels, beginning with 0. A row may leave privileges out:
        // the first and the last name only a price.
        storeTable("vip_config",
                   readRows(R"([{"need_rmb":0},{"need_rmb":60,"money_tree_times":5,"gem_onekey":true},
                                              {"need_rmb":300}])"));
    }

    static void receive(MessageId id, const google::protobuf::MessageLite& body) {
        findReplyHandler(id)->apply({id, 0, writeBody(body)});
    }
    // A template because the lists of goods, of the user info and of property updates all pass
    // through here. It appends without looking for an entry of the same id, which lets a test hold
    // one property twice.
    template <class List>
    static void add(List& properties, int id, int value) {
        auto* property = properties.Add();
        property->set_npropid(id);
        property->set_npropvalue(value);
    }
    // Sends one page with a single piece of goods. The size is 40 plus `dbId`, so a test can see
    // whose page had its size kept: the page with `dbId` 3 says 43.
    static void own(int type, int dbId, int modelId, bool last = false) {
        GoodsContainer page;
        page.set_size(40 + dbId);
        page.set_ncontainertype(type);
        page.set_isend(last);
        GoodsInfo& goods = *page.add_goodsarr();
        goods.set_dbid(dbId);
        add(*goods.mutable_proparr(), 1, modelId);
        // The 7 goes under property 4 for a card, where it is read back as the card's level, and
        // under property 3 for other kinds.
        add(*goods.mutable_proparr(), type == CONTAINER_CARD ? 4 : 3, 7);
        receive(MessageId::GoodsContainer, page);
    }
    // Meant for one call in a test, since the entries are appended and the first one of an id is
    // the one that counts.
    static void enterGame(int level) {
        models().getUserInfo()->set_uidactor(1);
        add(*models().getUserInfo()->mutable_proparr(), ACTOR_PROP_LEVEL, level);
        add(*models().getUserInfo()->mutable_proparr(), ACTOR_PROP_VIP_LEVEL, 0);
    }
    static void change(int id, int value) {
        ObjectPropUpdate update;
        add(*update.mutable_propinfoarray(), id, value);
        receive(MessageId::ObjectPropUpdate, update);
    }
    static ModelMgr& models() { return *ModelMgr::instance(); }
};

// Goods are taken from every page, but the container's size only from the one marked as last.
// Cards 1 and 2 leave it at 0, then card 3 brings 40 + 3 = 43, and the three pages together give
// three cards.
TEST_F(Replies, BagsArriveInPages) {
    for (const int id : {1, 2}) own(CONTAINER_CARD, id, 1);
    EXPECT_EQ(models().getGoodsContainerSize()[CONTAINER_CARD], 0);
    own(CONTAINER_CARD, 3, 1, true);
    EXPECT_EQ(models().getGoodsContainerSize()[CONTAINER_CARD], 43);
    EXPECT_EQ(models().getMapCardModel().size(), 3u);
    EXPECT_EQ(models().getCardModelByDBID(2)->getCardLevel(), 7);
    const auto sizes = models().getGoodsContainerSize();
    // These types have no container. Each page is a last one with size 44, so taking its type as
    // an index would change the sizes or write outside them.
    for (const int unknown : {-1, 5, 1000}) own(unknown, 4, 1, true);
    EXPECT_EQ(models().getGoodsContainerSize(), sizes);
}

// A last page may remove goods only while a recount is under way. Card 4 comes on a last page of
// its own before that, and cards 1 to 3 stay.
TEST_F(Replies, WhatWentWithALostReplyIsMissingFromTheNextLists) {
    for (const int kind : {CONTAINER_CARD, CONTAINER_ITEM})
        for (const int id : {1, 2, 3}) own(kind, id, 1, id == 3);
    own(CONTAINER_CARD, 4, 1, true);
    EXPECT_EQ(models().getMapCardModel().size(), 4u) << "no list of all";
    // From here the pages of a kind are taken as its full list. Nothing goes until the last page
    // is in, because a card not listed yet may still follow.
    recountGoods();
    own(CONTAINER_CARD, 1, 1);
    EXPECT_EQ(models().getMapCardModel().size(), 4u) << "more pages will come";
    own(CONTAINER_CARD, 3, 1, true);
    // The recount listed 1 and 3, so 2 and 4 are dropped. The three items stay, as no last page of
    // items has come since the recount began.
    EXPECT_EQ(models().getMapCardModel().size(), 2u);
    EXPECT_EQ(models().getCardModelByDBID(2), nullptr);
    EXPECT_EQ(models().getItemModel().size(), 3u);
}

// The two ways out differ by kind: a sold card disappears from the models, while a sold chip keeps
// its model with a count of 0.
TEST_F(Replies, WhatIsSoldOrRemovedLeavesAtOnce) {
    own(CONTAINER_CARD, 1, 1);
    own(CONTAINER_ITEM, 2, 3001);
    own(CONTAINER_CHIP, 3, 5001);
    // Holds a reference of its own, as a screen would. The card must stay readable through it
    // after the models have let it go.
    const engine::Ref<CardModel> shown = models().getCardModelByDBID(1);

    SaleGoodsAck sale;
    for (const int type : {CONTAINER_CARD, CONTAINER_CHIP}) {
        SaleGoodsInfo& sold = *sale.add_goodsarr();
        sold.set_lcontainertype(type);
        sold.set_lgoodsdbid(type == CONTAINER_CARD ? 1 : 3);
    }
    // Any code but 1 would do to show a refusal: the same list of goods is sent twice, and only
    // the second time does the sale take place.
    sale.set_rescode(4);
    receive(MessageId::SaleGoodsAck, sale);
    EXPECT_NE(models().getCardModelByDBID(1), nullptr);
    sale.set_rescode(1);
    receive(MessageId::SaleGoodsAck, sale);
    EXPECT_EQ(models().getCardModelByDBID(1), nullptr);
    EXPECT_EQ(shown->getCardName(), "One");
    ASSERT_NE(models().getChipModelByDBID(3), nullptr);
    EXPECT_EQ(models().getChipModelByDBID(3)->getCount(), 0);

    DeleteItem gone;
    gone.set_dbid(2);
    receive(MessageId::DeleteItem, gone);
    EXPECT_NE(models().getItemModelByDBID(2), nullptr) << "of no kind";
    gone.set_type(CONTAINER_ITEM);
    receive(MessageId::DeleteItem, gone);
    EXPECT_EQ(models().getItemModelByDBID(2), nullptr);
}

TEST_F(Replies, TheGuildsBanquetIsAnnounced) {
    struct Hall : Front {
        void showPrize(const std::string& text) override { told = text; }
        std::string told;
    } hall;
    Front::set(&hall);
    findReplyHandler(MessageId::BangquetReminder)->apply({});
    // `hall` lives on the stack, so the pointer to it must be withdrawn before the test ends.
    Front::set(nullptr);
    EXPECT_NE(hall.told.find("banquet is open"), std::string::npos);
}

// An update is compared with the level held before it. From 9, the values 10, 10 and 8 make one
// rise; the repeat and the drop post nothing, and `nlevel` keeps the 10.
TEST_F(Replies, OnlyARiseInLevelIsNews) {
    int rises = 0;
    engine::notices().observe(GameGlobal::instance(), "NOTIFY_LIMIT_UPDATE", [&](const auto&) { ++rises; });
    change(ACTOR_PROP_LEVEL, 10);
    EXPECT_EQ(rises, 0) << "before the player's data";
    enterGame(9);
    // A second entry for the level, behind the one from enterGame(). The updates must write into
    // the first and leave this 30 alone, and as it is still the last entry afterwards, they append
    // nothing either.
    add(*models().getUserInfo()->mutable_proparr(), ACTOR_PROP_LEVEL, 30);
    for (const int level : {10, 10, 8}) change(ACTOR_PROP_LEVEL, level);
    EXPECT_EQ(rises, 1);
    EXPECT_EQ(models().getUserModel()->getClientUserModel()->nlevel(), 10);
    EXPECT_EQ(models().getUserInfo()->proparr().rbegin()->npropvalue(), 30) << "only the first of two counts";
}

// Privileges come from the row of the present level, the price from the row after it: level 0 asks
// for 60, level 1 for 300. What a row leaves out reads as false or 0.
TEST_F(Replies, PrivilegesFollowTheVipLevel) {
    const VIP& vip = *models().getVIP();
    enterGame(9);
    EXPECT_EQ(vip.getNeedRMBConfig(), 60);
    EXPECT_FALSE(vip.getGemOneKeyConfig());
    change(ACTOR_PROP_VIP_LEVEL, 1);
    EXPECT_EQ(vip.getMoneyTreeTimesConfig(), 5);
    EXPECT_TRUE(vip.getGemOneKeyConfig());
    EXPECT_EQ(vip.getNeedRMBConfig(), 300);
    EXPECT_EQ(vip.getVipLevelUpNeedRmb(11), -1);
    // The table ends at level 2, so there is no row to read for level 10. The privileges fall back
    // to 0 and the price to -1.
    change(ACTOR_PROP_VIP_LEVEL, 10);
    EXPECT_EQ(vip.getMoneyTreeTimesConfig(), 0);
    EXPECT_EQ(vip.getVipLevelUpNeedRmb(2), -1);
}

// Only friend 6 has a state other than 0, so it moves ahead of 7 although the reply names 5 first.
TEST_F(Replies, FriendsWhoAreHereComeFirst) {
    FriendListRes list;
    list.set_rescode(1);
    for (const int id : {5, 6, 7}) {
        Friend& each = *list.add_friends();
        each.set_actorid(id);
        each.set_state(id == 6);
    }
    receive(MessageId::FriendListRes, list);
    AddFriendRes known;
    known.set_rescode(1);
    // Friend 7 is in the list already and must not be entered twice. Likewise the second removal
    // of 5 finds nothing and changes nothing.
    known.set_addactorid(7);
    receive(MessageId::AddFriendRes, known);
    DelFriendRes gone;
    gone.set_rescode(1);
    gone.set_delactorid(5);
    for (int i = 0; i < 2; ++i) receive(MessageId::DelFriendRes, gone);
    const auto& friends = models().getFriendList();
    ASSERT_EQ(friends.size(), 2u);
    EXPECT_EQ(friends[0]->actorid(), 6);
    EXPECT_EQ(friends[1]->actorid(), 7);
}

// Screens that only tell that they were opened, and with what number.
class Entering : public Replies {
  protected:
    using Opened = std::vector<std::pair<std::string, int>>;
    // Starts from a state in which a login could be complete: a player id is set and no container
    // has size 0. Tests take one of these away to see the hub held back.
    Entering() {
        models().getUserInfo()->set_uidactor(1);
        models().getGoodsContainerSize().fill(1);
        opened_.clear();
        for (const std::string name :
             {screens::serverList, screens::hub, screens::currencyExchange, screens::bagFull})
            engine::addScreen(name, [name](const engine::ScreenArguments& arguments) {
                opened_.emplace_back(name, engine::argumentAt(arguments, 0).integer());
            });
    }
    // Empties the list as it returns it, so each expectation sees only the screens opened since
    // the one before.
    static Opened takeOpened() { return std::exchange(opened_, {}); }
    static void count(int replies) {
        while (replies-- > 0) QXNetCallBack::recvKeyMsg();
    }

  private:
    inline static Opened opened_;  // the list of screens outlives the test
};

// Codes 2 and 3 open the same screen with different numbers, 4 and 0, while a full bag hands on
// the code itself. 504 lies just past those codes and opens nothing. Comparing whole lists also
// catches a screen opened twice.
TEST_F(Entering, SpecialResultCodesActOnceEach) {
    const struct {
        int code;
        Opened opened;
    } cases[] = {{1, {}},  {2, {{screens::currencyExchange, 4}}}, {3, {{screens::currencyExchange, 0}}},
                 {13, {}}, {15, {{screens::serverList, 0}}},      {16, {{screens::serverList, 0}}},
                 {18, {}}, {500, {{screens::bagFull, 500}}},      {503, {{screens::bagFull, 503}}},
                 {504, {}}};
    QXNet::instance();
    // During a battle none of the codes may open a screen.
    for (const bool inBattle : {true, false}) {
        GameGlobal::instance()->setInBattle(inBattle);
        for (const auto& [code, opened] : cases) {
            raiseResultCode(code);
            EXPECT_EQ(takeOpened(), inBattle ? Opened() : opened) << code;
        }
    }
}

// Waits are counted. The first is set directly, the second by the script, and one answer then ends
// one of them. The ladder is still awaited only if the script's wait was added, which takes a
// request sent before it that the ladder list answers.
TEST(ScriptedWait, LastsForTheAnswersToWhatWasAsked) {
    constexpr struct {
        MessageId sent;
        bool isForThis;
    } cases[] = {{MessageId::AskLadder, true}, {MessageId::GMCmdReq, false}, {MessageId::None, false}};
    constexpr MessageId ladder = MessageId::LadderList;
    for (const auto& [sent, isForThis] : cases) {
        // Forgets what the case before has sent; otherwise its AskLadder could still justify the
        // wait in the cases that follow.
        QXNet::instance()->schedule().clearSend();
        QXNet::instance()->waitForMsg(ladder);
        if (sent != MessageId::None) QXLuaCallCpp::sendNetMsgId(static_cast<int>(sent));
        QXLuaCallCpp::waitForMsg(static_cast<int>(ladder));
        QXNet::instance()->recvWaitMsg(ladder);
        EXPECT_EQ(QXNet::instance()->isWaitTheMsg(ladder), isForThis) << describe(sent);
        QXNet::instance()->clearWaitMsg();
    }
}

// From the sixth reply on, each further one checks the conditions again: nothing awaited, a player
// id, and container sizes other than 0. A failed check doesn't start the count anew, so one more
// reply is enough once the gap is filled.
TEST_F(Entering, SixRepliesCompleteALogin) {
    const Opened hub{{screens::hub, 0}};
    count(5);
    EXPECT_EQ(takeOpened(), Opened());
    QXNet::instance()->waitForMsg(MessageId::TutorialStep);
    count(1);
    EXPECT_EQ(takeOpened(), Opened()) << "the tutorial's step is still awaited";
    QXNet::instance()->recvWaitMsg(MessageId::TutorialStep);
    models().getUserInfo()->clear_uidactor();
    count(1);
    EXPECT_EQ(takeOpened(), Opened()) << "who the player is was lost on the way";
    models().getUserInfo()->set_uidactor(1);
    models().getGoodsContainerSize().fill(0);
    count(1);
    EXPECT_EQ(takeOpened(), Opened()) << "and now what he owns";
    models().getGoodsContainerSize().fill(1);
    count(1);
    EXPECT_EQ(takeOpened(), hub);
    EXPECT_FALSE(QXNet::instance()->isFullSync());
    count(1);
    EXPECT_EQ(takeOpened(), Opened()) << "once for each login";
}

// Soldier 22 is not in the table and gives way to 1, from series 1. Soldier 6 is in it and stays,
// although 5 comes first in the same series.
TEST_F(Entering, ACompleteLoginFillsInWhatTheTablesDecide) {
    storeTable("soldier",
               readRows(R"([{"id":1,"series_id":1},{"id":5,"series_id":2},{"id":6,"series_id":2}])"));
    storeTable("system_open_control", readRows(R"([{"id":5}])"));
    QXPlayer& player = GameGlobal::instance()->players[OWNER_PLAYER];
    player.setSoldierID(SOLDIER_INFANTRY, 22);
    player.setSoldierID(SOLDIER_ARCHER, 6);
    // Shows that the request for friends comes from the completed login and was not waiting before
    // it.
    EXPECT_EQ(QXNet::instance()->schedule().count(MessageId::FriendListReq), 0u);
    count(6);
    EXPECT_EQ(player.getSoldierID(SOLDIER_INFANTRY), 1) << "of a kind that nobody here knows";
    EXPECT_EQ(player.getSoldierID(SOLDIER_ARCHER), 6);
    EXPECT_EQ(QXNet::instance()->schedule().count(MessageId::FriendListReq), 1u);
}

}  // namespace
