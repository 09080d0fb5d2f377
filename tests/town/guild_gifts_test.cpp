// What members give: each gift once, and what the servers have not taken stays.

#include <gmock/gmock.h>

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/guild/amount_field.h"
#include "Classes/UI/guild/donate_cards.h"
#include "Classes/UI/guild/guild_donate.h"
#include "Classes/UI/guild/guild_goods.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/app/screens.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/owned_goods.h"
#include "tests/town/player.h"

namespace {

using testing::HasSubstr;
using testing::SizeIs;

// The purse set up here is the measure for the limits tried below: 500,000 coins, 50 ingots and
// 150 card points.
struct Gifts : testing::Test {
    Gifts() : player(45), controler(std::make_shared<GuildControler>(guildDonation)) {
        addScreens();
        Townsman::has(ACTOR_PROP_COINS, 500000);
        Townsman::has(ACTOR_PROP_RMB, 50);
        auto& attributes = *models().getUserInfo()->mutable_proparr();
        auto* points = attributes.Add();
        points->set_npropid(ACTOR_PROP_CARD_POINTS);
        points->set_npropvalue(150);
    }
    static bool asked() { return Owner::asked(MessageId::GangDonateRes); }
    // Plays the servers' reply to a gift. The position and the contribution earned travel in it,
    // and the thanks shown to the giver are worded from them.
    static void thank(int code, int position = 0, int earned = 3) {
        GangDonateRes body;
        body.set_rescode(code);
        body.set_position(position);
        body.set_contrub(earned);
        Owner::answer(MessageId::GangDonateRes, body);
    }
    static void item(int id, int model, int count) {
        GoodsProperties properties;
        // The properties are told apart by number alone: 1 carries the model, 3 the count and 4
        // the item's own id.
        for (const auto& [key, value] : {std::pair{1, model}, {3, count}, {4, id}}) {
            auto* property = properties.Add();
            property->set_npropid(key);
            property->set_npropvalue(value);
        }
        updateGoods(CONTAINER_ITEM, id, properties);
    }

    Townsman player;
    GuildControlerPtr controler;
};

// Coins go in lots of 10,000, so 50 is exactly the 500,000 owned and is still sent, while 51
// ingots out of 50 are not. Of 150 points, 50 and 200 are turned down with different messages and
// 100 passes. Too many coins or ingots are turned down without a word, hence the empty text in
// those rows.
TEST_F(Gifts, GoOnlyWhenTheyAreWholeAndPaidFor) {
    GuildDonate* page = Townsman::shows(GuildDonate::create(controler));
    const struct {
        Gift gift;
        const char *typed, *told;
        bool isSent;
    } cases[] = {{Gift::coins, "", "GUILD_NOT0", false},
                 {Gift::coins, "0", "GUILD_NOT0", false},
                 {Gift::coins, "9999999", "", false},
                 {Gift::coins, "50", "", true},
                 {Gift::ingots, "51", "", false},
                 {Gift::points, "50", "GENERALPOINT_FZB", false},
                 {Gift::points, "200", "GENERALPOINT_NENOUGH", false},
                 {Gift::points, "100", "", true}};
    for (const auto& one : cases) {
        page->field(one.gift)->setText(one.typed);
        page->give(one.gift);
        EXPECT_EQ(asked(), one.isSent) << one.typed;
        EXPECT_EQ(Townsman::told(), *one.told ? gameText(one.told) : "") << one.typed;
        if (one.isSent) thank(success);
        // Reading the message also clears it. This drops the thanks for a gift that was sent,
        // which the next row would otherwise find in place of its own message.
        Townsman::told();
    }
}

// The field takes the digits and drops the letter, the blank and the minus, so five keys leave 12.
// That is 12 lots of 10,000 coins, which the thanks give as 120K. The office is named when the
// reply brings a new one.
TEST_F(Gifts, TellWhatTheyEarnBeforeAndAfter) {
    Townsman::has(ACTOR_PROP_COINS, 519110);
    GuildDonate* page = Townsman::shows(GuildDonate::create(controler));
    EXPECT_THAT(textsOn(page), HasSubstr("You have: 519110"));
    EXPECT_THAT(textsOn(page), HasSubstr("x 10,000"));
    AmountField* coins = page->field(Gift::coins);
    for (const char* key : {"1", "2", "a", " ", "-"}) coins->insertText(key);
    EXPECT_EQ(coins->text(), "12");
    EXPECT_THAT(textsOn(page), HasSubstr("+12 contribution"));
    page->give(Gift::coins);
    EXPECT_EQ(coins->text(), "");
    thank(success, 1, 12);
    const std::string thanks = Townsman::told();
    EXPECT_THAT(thanks, HasSubstr("120K"));
    EXPECT_THAT(thanks, HasSubstr("12 contribution"));
    EXPECT_THAT(thanks, HasSubstr("Soldier"));
    coins->setText("3");
    page->give(Gift::coins);
    // Position 1 comes a second time, so the contribution is thanked for but the promotion is not
    // announced again.
    thank(success, 1, 3);
    EXPECT_THAT(Townsman::told(), testing::Not(HasSubstr("Soldier"))) << "he is that already";
}

TEST_F(Gifts, AreOnlyWhatWasChosenInTheEnd) {
    item(1, 3004, 5);
    item(2, 3001, 5);  // no material
    player.ownPiece(7, 2001);
    player.ownPiece(8, 2002, 1);
    auto* materials = Townsman::shows(GuildCaiLiao::create([] {}));
    materials->choose(1, 2);
    EXPECT_EQ(materials->gift().item(0).count(), 2);
    // Choosing none takes the entry out of the gift altogether; an entry with count 0 would still
    // be sent along.
    materials->choose(1, 0);
    EXPECT_THAT(materials->gift().item(), SizeIs(0));
    EXPECT_THAT(textsOn(materials), testing::Not(HasSubstr("Star Stone")));
    auto* pieces = Townsman::shows(GuildEquip::create([] {}));
    pieces->toggle(7);
    EXPECT_THAT(pieces->gift().equip(), SizeIs(1));
    pieces->toggle(7);
    EXPECT_THAT(pieces->gift().equip(), SizeIs(0));
}

// The rows build on each other. A drift of 8 still counts as a tap and chooses the piece, -400
// turns to page 1 and 400 back to page 0 with the choice untouched, and a tap without movement
// then takes the choice back.
TEST_F(Gifts, AreChosenByATapButNotByASwipeThatTurnsThePage) {
    for (int id = 1; id <= 20; ++id) player.ownPiece(id, 2001);
    auto* pieces = Townsman::shows(GuildEquip::create([] {}));
    const engine::Vec2 piece = Townsman::partsOf<EquipItem>(pieces)[1]->worldBox().centre();
    auto* pages = Townsman::partsOf<QXPageLayer>(pieces).front();
    const struct {
        float way;
        int page, chosen;
    } fingers[] = {{8, 0, 1}, {-400, 1, 1}, {400, 0, 1}, {0, 0, 0}};
    for (const auto& finger : fingers) {
        player.press(piece);
        player.move(piece + engine::Vec2{finger.way, 0});
        player.lift();
        // The page needs some frames to come to rest before its number is read.
        Townsman::frames(30);
        EXPECT_EQ(pages->getCurPage(), finger.page) << finger.way;
        EXPECT_EQ(pieces->gift().equip_size(), finger.chosen) << finger.way;
    }
    // Runs one step for both fingers before the next step begins, so both are down when the first
    // one moves.
    const auto both = [&](const auto& act) {
        for (const size_t finger : {0, 1}) player.useFinger(finger), act();
    };
    both([&] { player.press(piece); });
    both([&] { player.move(piece - engine::Vec2{400, 0}); });
    both([&] { player.lift(); });
    EXPECT_EQ(pieces->gift().equip_size(), 0) << "nor by a second finger";
}

// A gift of 1000 pieces is stopped before sending: sendGift returns false, the player is told, and
// no answer is awaited.
TEST_F(Gifts, TooManyForOneRequestAreRefusedAloud) {
    GangDonate gift;
    for (int id = 0; id < 1000; ++id) gift.add_equip()->set_id(id);
    EXPECT_FALSE(sendGift(gift));
    EXPECT_EQ(Townsman::told(), gameText("UI_CHECK_NET"));
    EXPECT_FALSE(asked());
}

// Sixty-five generals, of whom the servers take thirty at a time.
struct CardRuns : Gifts {
    // Confirming here sends the first run, so the tests start with thirty generals on their way
    // and 65 still listed.
    CardRuns() {
        std::vector<int> ids;
        for (int i = 0; i < 65; ++i) ids.push_back(player.own(28)->getDBId());
        view = Townsman::shows(DonateCardsView::create({cardsForGuard, 2, "Iron Crane"}, ids));
        view->confirm();
    }
    static void take(int code) {
        ContriNPCCardRes body;
        body.set_rescode(code);
        Owner::answer(MessageId::ContriNPCCardRes, body);
    }
    // Hides the function of the same name in Gifts, so these tests look for the reply about cards
    // and not the one about gifts.
    static bool asked() { return Owner::asked(MessageId::ContriNPCCardRes); }
    engine::Ref<DonateCardsView> view;
};

// One confirm is enough: an accepted run leaves the list and sets off the next, 65 - 30 = 35, then
// 5, then 0, after which nothing more is asked.
TEST_F(CardRuns, FollowEachOther) {
    for (const size_t left : {35u, 5u, 0u}) {
        ASSERT_TRUE(asked());
        take(success);
        EXPECT_THAT(view->ids(), SizeIs(left));
    }
    EXPECT_FALSE(asked());
}

// The first run is gone and the refused second one stays, which leaves 35. Nothing is sent again
// until the player confirms anew.
TEST_F(CardRuns, EndWhereOneIsRefused) {
    take(success);
    take(refused);
    EXPECT_THAT(view->ids(), SizeIs(35));
    EXPECT_FALSE(asked());
    view->confirm();
    EXPECT_TRUE(asked()) << "the rest can still go";
}

TEST_F(Gifts, AreNotChosenForAGuildThatHasExpelledTheGiver) {
    addScreens();
    // Kept to compare with later: the scene stays while the player is a member and is replaced
    // once he has no guild.
    const engine::Ref<engine::Scene> choice = engine::director().runningScene();
    Townsman::shows(DonateCardsChooseView::create({}));
    MyGangRes mine;
    for (const int code : {guildMember, noGuild}) {
        mine.set_rescode(code);
        Townsman::hears(MessageId::MyGangRes, mine);
        Townsman::frames(2);
        EXPECT_EQ(engine::director().runningScene() == choice, code == guildMember);
    }
}

// After the first run, 31 to 60 are under way. Their removal from the card container counts as
// much as a reply would, so 61 to 65 remain.
TEST_F(CardRuns, LoseWhoIsGoneThoughNobodyAnswered) {
    take(success);
    for (int id = 31; id <= 60; ++id) removeGoods(CONTAINER_CARD, id);
    EXPECT_THAT(view->ids(), SizeIs(5));
}

}  // namespace
