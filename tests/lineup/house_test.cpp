// Raising generals, and parting with them.

#include <gmock/gmock.h>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/house/cai_ka_choose_view.h"
#include "Classes/UI/house/card_home_choose_view.h"
#include "Classes/UI/house/card_prices.h"
#include "Classes/UI/house/jiang_hun_view.h"
#include "Classes/UI/house/qx_soul_panel.h"
#include "Classes/UI/house/wjw_cl_cards.h"
#include "Classes/UI/house/wjw_heros.h"
#include "Classes/UI/house/wu_jiang_wu.h"
#include "Classes/model/game_global.h"
#include "Classes/model/owned_goods.h"
#include "Classes/net/message_table.h"
#include "Classes/net/net_recv_schedule.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/reply_handlers.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "engine/app/seen.h"
#include "engine/base/notices.h"
#include "tests/support/owner.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

enum General { guanYu = 1, zhaoYun = 2, huangZhong = 5, xuChu = 21, greatManual = 182, weiYan = 24 };

struct House : testing::Test {
    House() : owner(45) { setCoins(100000); }

    // Changes the attribute where it stands and adds one only if there is none yet, so that
    // repeated calls leave a single entry for the coins.
    static void setCoins(int coins) {
        auto& attributes = *models().getUserInfo()->mutable_proparr();
        for (auto& attribute : attributes)
            if (attribute.npropid() == ACTOR_PROP_COINS) return attribute.set_npropvalue(coins);
        auto* attribute = attributes.Add();
        attribute->set_npropid(ACTOR_PROP_COINS);
        attribute->set_npropvalue(coins);
    }
    // Returns the card's number. Numbers run from 1 in the order of the calls, and several tests
    // rely on that instead of keeping the result.
    int own(int model, int level = 1) { return owner.own(model, level)->getDBId(); }
    WuJiangWu* open(int pupil, std::vector<int> teachers = {}, NPCEntity* guard = nullptr) {
        screen = WuJiangWu::create(pupil, guard);
        Owner::show(screen);
        // The teachers are put in after the screen is shown, so refresh is needed for its texts,
        // such as the cost, to take them in. Without a guard the player's own cards are used.
        screen->house().materials = std::move(teachers);
        screen->refresh();
        return screen;
    }
    // Goes by the reply that is awaited and not by the request sent: CardDevourRes for a
    // CardDevour.
    static bool asked(MessageId answer) { return QXNet::instance()->isWaitTheMsg(answer); }
    // As the game hears it: first the models, then the screens.
    template <class Answer>
    static void answer(MessageId id, const Answer& body) {
        const Frame frame{id, 0, writeBody(body)};
        // The wait ends before anyone hears the answer, so a request made in reaction to it is
        // waited for anew, and asked() then reports that one.
        QXNet::instance()->clearWaitMsg();
        if (const ReplyHandler* models = findReplyHandler(id)) models->apply(frame);
        engine::notices().post(describe(id), frame);
    }
    static void answerLesson(Result result, const std::vector<int>& gone) {
        CardDevourRes body;
        body.set_rescode(result);
        body.mutable_cards()->Add(gone.begin(), gone.end());
        answer(MessageId::CardDevourRes, body);
    }

    Owner owner;
    engine::Ref<WuJiangWu> screen;
};

CardModel card(int model, int level, int gainedStars = 0, int rebirths = 0, int rank = 0) {
    CardModel card(model);
    card.setCardLevel(level);
    // Stars are counted from those the model starts with, so gainedStars 0 means a general who has
    // gained none.
    card.setStarLevel(card.getInitCardStarLevel() + gainedStars);
    card.setReBirthCount(rebirths);
    card.setJie(rank);
    return card;
}

TEST_F(House, KnowsWhatComesNextForEachGeneral) {
    using P = WjwPublic;
    // huangZhong is at his highest level at 40, zhaoYun at 60. Once there, 2 rebirths lead to
    // another and 4 to a star, while at 39 he goes on learning. guanYu with one gained star may
    // still rise from rank 3, but not from 4.
    const struct {
        CardModel card;
        P::WjwQiangHuaFlowFlag next;
    } cases[] = {{card(huangZhong, 40, 0, 4), P::QIANGHUA_FLOW_STAR_UP},
                 {card(huangZhong, 40, 0, 2), P::QIANGHUA_FLOW_REBIRTH},
                 {card(huangZhong, 39, 0, 4), P::QIANGHUA_FLOW_ENHANCE_REBORN},
                 {card(zhaoYun, 40), P::QIANGHUA_FLOW_ENHANCE},
                 {card(zhaoYun, 60), P::QIANGHUA_FLOW_REBIRTH},
                 {card(28, 39), P::QIANGHUA_FLOW_ENHANCE},  // two stars
                 {card(28, 40), P::QIANGHUA_FLOW_NONE},
                 {card(greatManual, 1), P::QIANGHUA_FLOW_NONE},
                 {card(guanYu, 30, 1, 0, 3), P::QIANGHUA_FLOW_ADVANCE},
                 {card(guanYu, 30, 1, 0, 4), P::QIANGHUA_FLOW_NONE},
                 {card(guanYu, 30, 2), P::QIANGHUA_FLOW_NONE},
                 {card(zhaoYun, 30, 1), P::QIANGHUA_FLOW_NONE}};
    for (const auto& [general, next] : cases)
        EXPECT_EQ(P::QiangHuaFlow(&general), next) << general.getCardName() << ' ' << general.getCardLevel();
}

TEST_F(House, PromisesNobodyMoreThanTheHighest) {
    const int general = own(guanYu, 60), reborn = own(weiYan, 60);
    CardModel& promoted = *models().getCardModelByDBID(general);
    promoted.setStarLevel(6);
    promoted.setJie(4);
    models().getCardModelByDBID(reborn)->setReBirthCount(4);
    // Three copies of each are at hand, so it is the limit and not a lack of copies that stops
    // them.
    for (const int model : {guanYu, weiYan}) own(model), own(model), own(model);
    for (const bool isRebirth : {false, true}) {
        open(isRebirth ? reborn : general);
        isRebirth ? screen->openRebirth() : screen->openPromotion();
        Owner::frames(1);
        EXPECT_THAT(textsOn(screen->parent()), HasSubstr("as far as he can"));
        owner.press({512, 90});
        owner.lift();
        EXPECT_FALSE(asked(MessageId::CardRebirthRes) || asked(MessageId::CardAdvanceRes));
    }
}

TEST_F(House, ReckonsLessonsAndLevels) {
    CardModel teacher = card(huangZhong, 3);
    teacher.setCardExp(50);
    // He has learnt 20 + 31 for two levels and 50 since, 101 in all; 75 is three quarters of that,
    // rounded down.
    EXPECT_EQ(WjwPublic::getCardDevourExpByCm(teacher), 75);  // of 20, 31 and 50

    const struct {
        int star, level, exp, gained, reached;
        float percent;
    } cases[] = {{3, 1, 4, 1, 1, 25},
                 {3, 1, 0, 20, 2, 0},
                 {3, 1, 0, 20 + 31 + 11, 3, 25},
                 {3, 39, 0, 1844, 40, 0},
                 {3, 40, 0, 1931 + 965, 40, 100.0f * 965 / 1931},
                 {3, 500, 0, 500, 500, 0}};
    // 4 and 1 make 5 of 20, or 25 percent. 62 points use up 20 and 31 and leave 11 of the next 44,
    // again 25. At 40, the highest level for three stars, a full 1931 is spent without a step up
    // and the remaining 965 fill the bar. At 500 the points change nothing.
    for (const auto& [star, level, exp, gained, reached, percent] : cases) {
        const auto progress = WjwPublic::getCardLevelPercentByData(star, level, exp, gained);
        EXPECT_EQ(progress.level, reached) << level << " + " << gained;
        EXPECT_FLOAT_EQ(progress.percent, percent) << level << " + " << gained;
    }
}

TEST_F(House, ReckonsWhatGeneralsAreWorth) {
    EXPECT_EQ(salePrice(card(huangZhong, 30)), 500 * 9);
    EXPECT_EQ(salePrice(card(huangZhong, 29)), 500 * 8);
    EXPECT_EQ(salePrice(card(huangZhong, 30, 0, 2)), 500 * 9 * 3);

    EXPECT_EQ(partsOf(card(28, 10)).points, 0) << "two stars";
    CardParts parts = partsOf(card(huangZhong, 10));  // who has learnt 744
    EXPECT_THAT((std::vector{parts.points, parts.starStones, parts.greatManuals, parts.manuals, parts.coins}),
                ElementsAre(20, 0, 1, 2, 200 + 4650));
    EXPECT_EQ(parts.price(), 1 + 1 + 20 + 12);
    CardParts many;
    many.greatManuals = 50;
    // Great manuals count 20 each, which is also the 20 in the sum above.
    EXPECT_EQ(many.price(), 1000);
    EXPECT_EQ(freeShare(5), 3);
    EXPECT_EQ(freeShare(1), 1);

    const struct {
        int stars, own, universal;
        bool enough;
    } souls[] = {
        {4, 20, 10, true}, {4, 19, 50, false}, {5, 66, 33, true}, {5, 65, 99, false}, {3, 99, 99, false}};
    // At most a third may be universal. Four stars need 30, so 20 must be his own, and 19 fail
    // even with 50 universal ones; five stars need 99, of which 66 must be his own. Three stars
    // fail even with 99 of each.
    for (const auto& [stars, own, universal, enough] : souls)
        EXPECT_EQ(hasSouls(soulsNeeded(stars), own, universal), enough) << stars << ": " << own;
    EXPECT_EQ(ownSoulsFirst(30, 25).universal, 5);
    EXPECT_EQ(universalSoulsFirst(30, 40).own, 20);
}

TEST_F(House, OnlyFreshCopiesOfAGeneralWhoIsFreeAreMergedIntoHim) {
    const int general = own(weiYan, 40);
    own(weiYan), own(weiYan), own(weiYan), own(zhaoYun);
    models().getCardModelByDBID(2)->setReBirthCount(1);
    Owner::standInLine({3});
    const CardModel& card = *models().getCardModelByDBID(general);
    // Of the five, 1 is the general himself, 2 has been reborn, 3 stands in line and 5 is somebody
    // else, which leaves 4.
    EXPECT_THAT(copiesOf(card, models().getMapCardModel()), ElementsAre(4));
    EXPECT_EQ(rebirthPrice(card).copies, 1);
    // The local card hides the function of that name, hence the two colons.
    EXPECT_EQ(promotionPrice(::card(guanYu, 30, 1, 0, 1)).items, 40);
}

TEST_F(House, TeachersLeaveOnceAndOnlyWithTheServersWord) {
    const int pupil = own(zhaoYun), first = own(28), second = own(huangZhong);
    open(pupil, {first, second});
    EXPECT_THAT(textsOn(screen), HasSubstr("Cost: 2500"));
    screen->querenshengji();
    ASSERT_TRUE(asked(MessageId::CardDevourRes));
    EXPECT_THAT(screen->house().materials, ElementsAre(second, first)) << "most stars first";
    screen->querenshengji();
    // The second confirmation comes while the first still waits for its answer, and must not send
    // another request.
    EXPECT_EQ(QXNet::instance()->schedule().count(MessageId::CardDevour), 1u);

    answerLesson(refused, {});
    EXPECT_NE(models().getCardModelByDBID(first), nullptr);
    EXPECT_THAT(screen->house().materials, ElementsAre(second, first));
    EXPECT_THAT(textsOn(screen), Not(HasSubstr("Confirm")));

    screen->querenshengji();
    // What the servers push on the way changes nothing of what the feast tells.
    models().getCardModelByDBID(pupil)->setCardLevel(4);
    answer(MessageId::ObjectPropUpdate, ObjectPropUpdate());
    answerLesson(success, {first, second});
    EXPECT_EQ(models().getMapCardModel().size(), 1u);
    EXPECT_THAT(screen->house().materials, IsEmpty());
    const auto* feast = dynamic_cast<const CardUpgradeLayer*>(screen->children().back().get());
    ASSERT_NE(feast, nullptr);
    // The feast names level 1, which the pupil had when the lesson was asked for, and not the 4
    // set since.
    EXPECT_THAT(textsOn(feast), HasSubstr("\n1\n"));
}

TEST_F(House, AsksBeforeSomebodyRareTeaches) {
    const int pupil = own(zhaoYun);
    // Each of these is enough by himself to bring up the question: a zhaoYun even at level 1, a
    // huangZhong because of his level 20. At 19 he goes without one, and so does a manual, as the
    // end of the test shows.
    for (const int teacher : {own(zhaoYun), own(huangZhong, 20)}) {
        open(pupil, {teacher});
        screen->querenshengji();
        EXPECT_FALSE(asked(MessageId::CardDevourRes)) << teacher;
        EXPECT_THAT(textsOn(screen), HasSubstr("leave for good."));
    }
    open(pupil, {own(greatManual), own(huangZhong, 19)});
    screen->querenshengji();
    EXPECT_TRUE(asked(MessageId::CardDevourRes));
}

TEST_F(House, NobodyTeachesWhoIsGoneOrFightsOrIsThePupil) {
    const int pupil = own(zhaoYun), gone = own(28), fighter = own(28);
    open(pupil, {gone, fighter, pupil});
    removeGoods(CONTAINER_CARD, gone);
    // Read without another refresh: whoever is no longer owned drops out by himself, and the
    // others keep their order.
    EXPECT_THAT(screen->house().materials, ElementsAre(fighter, pupil));
    Owner::standInLine({fighter});
    screen->querenshengji();
    EXPECT_FALSE(asked(MessageId::CardDevourRes));

    removeGoods(CONTAINER_CARD, pupil);
    // With the pupil gone main() is null, and a confirmation then has to end without using him.
    EXPECT_EQ(screen->house().main(), nullptr);
    screen->querenshengji();
    EXPECT_FALSE(asked(MessageId::CardDevourRes));
}

TEST_F(House, WithoutCoinsNobodyIsAskedFor) {
    const int pupil = own(zhaoYun), teacher = own(28);
    // 99 coins are too few for this lesson. Nothing is sent, and the teacher stays chosen.
    setCoins(99);
    open(pupil, {teacher});
    screen->querenshengji();
    EXPECT_FALSE(asked(MessageId::CardDevourRes));
    EXPECT_THAT(screen->house().materials, ElementsAre(teacher));
}

TEST_F(House, OffersAsTeachersWhomeverIsFreeButThePupil) {
    const int pupil = own(zhaoYun), fighter = own(28), rare = own(zhaoYun), plain = own(28),
              manual = own(greatManual);
    Owner::standInLine({fighter});
    open(pupil);
    auto* picker = WjwCLCards::create(*screen);
    screen->openPage(picker);
    // Five are owned, and the pupil and the fighter are left out. The second zhaoYun is offered,
    // but tickAll passes him by.
    EXPECT_EQ(picker->cards()->strip()->getCellNum(), 3);
    picker->cards()->tickAll();
    EXPECT_THAT(picker->cards()->ticked(), testing::UnorderedElementsAre(plain, manual));
    EXPECT_THAT(picker->cards()->ticked(), Not(testing::Contains(rare)));
}

TEST_F(House, SaysOnTheEmptyShelfWhereTeachersAre) {
    open(own(zhaoYun));
    screen->openPage(WjwCLCards::create(*screen));
    const std::vector<engine::Seen> seen = engine::seenNodes();
    const engine::Seen* shelf = engine::findPicture(seen, "sgyellow.png");
    ASSERT_TRUE(shelf);
    // The seen nodes come in drawing order and both pointers lead into the same vector, so the
    // greater one is drawn later and lies on top.
    EXPECT_GT(engine::findText(seen, "Guests of the tavern"), shelf) << "drawn after it";
}

TEST_F(House, RaisesAGuardWithHisOwnCardsForFree) {
    const auto guard = NPCEntity::create(3, true);
    for (int id = 1; id <= 2; ++id) {
        // The guard's cards carry the same numbers, 1 and 2, as the two the player gets below, so
        // a reply applied to the wrong owner would show in the last check.
        guard->cards[id] = engine::Ref<CardModel>::adopt(new CardModel(28));
        guard->cards[id]->setDBId(id);
    }
    own(zhaoYun), own(zhaoYun);
    setCoins(0);
    open(1, {2}, guard);
    EXPECT_THAT(textsOn(screen), HasSubstr("Cost: 0"));
    screen->querenshengji();
    ASSERT_TRUE(asked(MessageId::DevourNPCCardRes));
    DevourNPCCardRes body;
    body.set_rescode(success);
    body.set_npcid(3);
    body.add_arrcards(2);
    answer(MessageId::DevourNPCCardRes, body);
    EXPECT_EQ(guard->cards.size(), 1u);
    EXPECT_EQ(models().getMapCardModel().size(), 2u) << "the player's own cards have the same numbers";
}

TEST_F(House, AGuardsGeneralIsRebornWithOneCopyForFree) {
    const auto guard = NPCEntity::create(3, true);
    for (int id = 1; id <= 3; ++id) {
        guard->cards[id] = engine::Ref<CardModel>::adopt(new CardModel(card(weiYan, 40, 0, id == 1 ? 2 : 0)));
        guard->cards[id]->setDBId(id);
    }
    setCoins(0);
    open(1, {}, guard);
    ASSERT_EQ(screen->house().rebirthPriceOf(*guard->cards[1]).copies, 1);
    // The second call comes while the first is still unanswered. The answers name card 2, and 3
    // must still be there at the end.
    screen->rebear({2});
    screen->rebear({3});
    ASSERT_TRUE(asked(MessageId::GangNPCCardRebirthAck));
    GangNPCCardRebirthAck body;
    body.set_rescode(refused);
    body.set_npcid(3);
    body.set_card(1);
    body.set_itemid(2);
    answer(MessageId::GangNPCCardRebirthAck, body);
    EXPECT_EQ(guard->cards.size(), 3u);
    screen->rebear({2});
    body.set_rescode(success);
    answer(MessageId::GangNPCCardRebirthAck, body);
    EXPECT_EQ(guard->cards.count(2), 0u);
    EXPECT_EQ(guard->cards.size(), 2u);
}

TEST_F(House, SellsOnlyWhoIsFreeAndWearsNothing) {
    const int fighter = own(28), dressed = own(28), spare = own(28), rare = own(guanYu);
    Owner::standInLine({fighter});
    owner.ownPiece(1, 2001, dressed);
    CardHomeChooseView* choice = CardHomeChooseView::create();
    Owner::show(choice);
    // Neither the one who stands in line nor the one who wears a piece is offered, which leaves
    // spare and rare. Of these tickAll takes spare alone.
    EXPECT_EQ(choice->cards()->strip()->getCellNum(), 2);
    choice->cards()->tickAll();
    EXPECT_THAT(choice->cards()->ticked(), ElementsAre(spare));
    removeGoods(CONTAINER_CARD, spare);
    EXPECT_THAT(choice->cards()->ticked(), IsEmpty());
    EXPECT_EQ(choice->cards()->focused()->getDBId(), rare);
}

TEST_F(House, BreaksUpNeitherManualsNorCommonSoldiersNorFighters) {
    own(greatManual), own(28);
    const int fighter = own(zhaoYun), spare = own(zhaoYun);
    Owner::standInLine({fighter});
    CaiKaChooseView* choice = CaiKaChooseView::create();
    Owner::show(choice);
    choice->cards()->tickAll();
    EXPECT_THAT(choice->cards()->ticked(), ElementsAre(spare));
    EXPECT_EQ(choice->cards()->strip()->getCellNum(), 1);
}

TEST_F(House, TheMerchantNamesThePriceOfEachOffer) {
    constexpr int soul = 5004, unknown = 4999;
    QXSoulPanel* shop = QXSoulPanel::create();
    Owner::show(shop);
    SecretStoreAck offers;
    offers.set_rescode(success);
    offers.set_nrefreshcd(3725);
    // The unknown offer comes first on purpose: it must not upset the price of the one behind it,
    // 2 times 20.
    for (const int id : {unknown, soul}) {
        SecretStoreItemInfo& item = *offers.add_items();
        item.set_nid(id);
        item.set_nstatus(1);
        item.set_nnum(2);
        item.set_nindex(offers.items_size());
    }
    answer(MessageId::SecretStoreList, offers);
    Owner::frames(31);
    EXPECT_THAT(textsOn(shop), HasSubstr("\n40\n")) << "twice 20, whatever stands before it";
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds. The last digit is left open because time
    // may pass before the text is read.
    EXPECT_THAT(textsOn(shop), HasSubstr("01:02:0"));
    offers.set_nrefreshcount(1000);
    answer(MessageId::SecretStoreRefreshed, offers);
    EXPECT_EQ(shop->refreshesLeft(), 0);
}

// Offers are bought by their place.
TEST_F(House, AQuestionAboutAnOfferLeavesWithTheOffer) {
    // Ingots are given so that a lack of them cannot be the reason if the question does not
    // appear.
    auto* ingots = models().getUserInfo()->mutable_proparr()->Add();
    ingots->set_npropid(ACTOR_PROP_RMB);
    ingots->set_npropvalue(1000);
    QXSoulPanel* shop = QXSoulPanel::create();
    Owner::show(shop);
    SecretStoreAck offers;
    offers.set_rescode(success);
    SecretStoreItemInfo& item = *offers.add_items();
    item.set_nid(5004);
    item.set_nstatus(1);
    item.set_nnum(1);
    item.set_ntype(1);
    answer(MessageId::SecretStoreList, offers);
    const size_t atRest = shop->children().size();
    owner.press({589, 488});
    owner.lift();
    ASSERT_EQ(shop->children().size(), atRest + 1);
    // The new list is the same as the old, yet the question has to go: it refers to a place, and a
    // place can hold something else after each list.
    answer(MessageId::SecretStoreList, offers);
    EXPECT_EQ(shop->children().size(), atRest);
}

TEST_F(House, TheMerchantsNextOffersAreAskedForWhenTheyAreDue) {
    QXSoulPanel* shop = QXSoulPanel::create();
    Owner::show(shop);
    SecretStoreAck offers;
    offers.set_rescode(success);
    offers.set_nrefreshcd(1);
    answer(MessageId::SecretStoreList, offers);
    EXPECT_FALSE(asked(MessageId::SecretStoreList));
    // Shifting the game's time by two seconds makes the one second run out without a real wait.
    GameGlobal::instance()->g_timeDiff += 2;
    Owner::frames(60);
    EXPECT_TRUE(asked(MessageId::SecretStoreList));
    offers.set_nrefreshcd(100);
    answer(MessageId::SecretStoreList, offers);
    answer(MessageId::ObjectPropUpdate, ObjectPropUpdate());
    EXPECT_FALSE(asked(MessageId::SecretStoreList));
}

TEST_F(House, ShowsSoulsByStarsAndNation) {
    // Property 1 is the model, 3 the count and 4 the number of the stack. A soul's model is 5000
    // plus that of its general.
    const auto gather = [](int id, int model, int count) {
        GoodsProperties properties;
        for (const auto& [key, value] : {std::pair{1, model}, {3, count}, {4, id}}) {
            auto* property = properties.Add();
            property->set_npropid(key);
            property->set_npropvalue(value);
        }
        updateGoods(CONTAINER_CHIP, id, properties);
    };
    gather(1, 5000 + zhaoYun, 12);
    gather(2, 5000 + guanYu, 99);
    gather(3, 5000 + xuChu, 5);
    gather(4, 5000 + huangZhong, 0);
    JiangHunView* souls = JiangHunView::create();
    Owner::show(souls);
    const auto shown = [souls] {
        std::vector<int> ids;
        for (const auto& stack : souls->shown()) ids.push_back(stack->getDBId());
        return ids;
    };
    // Stack 4 has a count of 0 and is left out.
    EXPECT_THAT(shown(), ElementsAre(2, 1, 3));

    constexpr engine::Vec2 call{130, 260}, orders{700, 634};
    const size_t atRest = souls->children().size();
    // One finger rests on a call while another opens the orders. Lifting the first must then do
    // nothing, so just one child is added.
    owner.press(call);
    owner.useFinger(1);
    owner.press(orders);
    owner.lift();
    owner.useFinger(0);
    owner.lift();
    EXPECT_EQ(souls->children().size(), atRest + 1) << "nobody is called from beneath the orders";

    souls->onUISort(1);
    EXPECT_THAT(shown(), ElementsAre(3, 1, 2));
    souls->onUISort(2);
    EXPECT_THAT(shown(), ElementsAre(3));
    gather(3, 5000 + xuChu, 0);
    answer(MessageId::DeleteItem, DeleteItem());
    EXPECT_THAT(shown(), IsEmpty());
}

}  // namespace
