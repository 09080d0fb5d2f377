// A general's page, the strip he is picked from, and the handbook of all generals.

#include <gmock/gmock.h>

#include "Classes/UI/card/card_order.h"
#include "Classes/UI/card/qx_card_detail.h"
#include "Classes/UI/card/qx_card_detail_info_layer.h"
#include "Classes/UI/card/wjw_big_scroll_view.h"
#include "Classes/UI/card/wjw_name_head.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/handbook/illustrated_handbook.h"
#include "Classes/config/download_tag.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/stored_group.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "engine/app/director.h"
#include "engine/base/clock.h"
#include "engine/base/notices.h"
#include "engine/io/files.h"
#include "tests/support/owner.h"

using testing::ElementsAre;

namespace {

// Gives the numbers in the order the strip now holds its cells. The static_cast checks nothing, so
// each cell has to be a QXCard, as those from stripOfAll are.
std::vector<int> idsIn(const WjwBigScrollView* strip) {
    std::vector<int> result;
    for (const auto& cell : strip->getCellList())
        result.push_back(static_cast<QXCard*>(cell.get())->getCardModel()->getDBId());
    return result;
}

WjwBigScrollView* stripOfAll() {
    WjwBigScrollView* strip = WjwBigScrollView::create();
    for (const auto& [id, card] : ModelMgr::instance()->getMapCardModel())
        strip->list_Add(QXCard::create(card, {false}), false);
    return strip;
}

// The cards are numbered 1 to 5 as they are owned, so card 2 is model 3 at level 30 and leads
// levelDown. In the table, free is the order while nobody stands in line, withLineUp the one after
// 4 and 3 do.
TEST(Strip, PutsThoseInLineFirstThenTheAssistants) {
    Owner owner(45);
    for (const auto& [model, level] : {std::pair{193, 1}, {3, 30}, {1, 5}, {8, 10}, {30, 20}})
        owner.own(model, level);
    const struct {
        CardOrder order;
        std::vector<int> free, withLineUp;
    } cases[] = {{CardOrder::levelDown, {2, 5, 4, 3, 1}, {4, 3, 5, 2, 1}},
                 {CardOrder::levelUp, {1, 3, 4, 5, 2}, {4, 3, 5, 1, 2}},
                 {CardOrder::starsDown, {3, 4, 2, 5, 1}, {4, 3, 5, 2, 1}},
                 {CardOrder::starsUp, {1, 5, 4, 2, 3}, {4, 3, 5, 1, 2}}};
    // Filled once, before anyone stands in line. The second round sorts the same cards, so toSort
    // has to read their flags anew.
    WjwBigScrollView* strip = stripOfAll();
    for (const auto& [order, free, withLineUp] : cases) {
        strip->toSort(static_cast<int>(order));
        EXPECT_EQ(idsIn(strip), free) << static_cast<int>(order);
    }
    // 4 stays before 3 in all four orders, although levelUp alone would turn them round: the place
    // in the line counts here. Assistant 5 follows, and just 1 and 2 still change places.
    Owner::standInLine({4, 3, 0, 0, 0});
    ModelMgr::instance()->getCardModelByDBID(5)->setFightFlag(CardModel::assistant);
    for (const auto& [order, free, withLineUp] : cases) {
        strip->toSort(static_cast<int>(order));
        EXPECT_EQ(idsIn(strip), withLineUp) << static_cast<int>(order);
    }
}

TEST(Strip, FindsTheStrongestWhoCanStillLearn) {
    Owner owner(45);
    owner.own(1, 60)->setDmg(9000);
    int index = -1;
    EXPECT_FALSE(stripOfAll()->getFirstQXCardByMinStar(index));
    owner.own(2, 59)->setDmg(100);
    owner.own(3, 1)->setDmg(200);
    owner.own(4, 1)->setDmg(200);
    // 3 and 4 tie at 200 damage and the earlier one wins. The index is his place in the whole
    // strip, counted from 0 with card 1 included, hence 2.
    EXPECT_EQ(stripOfAll()->getFirstQXCardByMinStar(index)->getModelID(), 3);
    EXPECT_EQ(index, 2);
}

TEST(Strip, RefusesEverySecondQuickTouch) {
    Owner owner(45);
    owner.ownMany(3);
    WjwBigScrollView* strip = stripOfAll();
    strip->refresh();
    Owner::show(strip);
    engine::Touch* touch = engine::Touch::create(0, engine::fromTopLeft(100, 68));
    engine::clock().script(1600000000, 0.999f);
    EXPECT_FALSE(strip->touchBegan(engine::Touch::create(0, {}))) << "beside it, which does not count";
    EXPECT_TRUE(strip->touchBegan(touch));
    engine::clock().frameStep();
    EXPECT_FALSE(strip->touchBegan(touch));
    // No frame passes between the refusal and this touch, yet it is accepted: a refused touch does
    // not hold up the next one.
    EXPECT_TRUE(strip->touchBegan(touch));
    // Puts the shared clock back for the tests that follow. The checks above are EXPECT and not
    // ASSERT, so a failed one does not skip this line.
    engine::clock().followSystem();
}

TEST(GeneralsPage, TellsWhatHisStrengthIsMadeOf) {
    Owner owner(45);
    // Only the damage is set. It is shown as it is, with the 32 of the piece he wears on a line
    // below; the hit points, left alone here, read as question marks.
    owner.own(1, 40)->setDmg(1366);
    owner.ownPiece(1, 2001, 1, 20);
    const auto known = QXCardDetailInfoLayer::create(ModelMgr::instance()->getCardModelByDBID(1), {});
    EXPECT_THAT(textsOn(known), testing::HasSubstr("Damage: 1366\n+32\n+0\n"));
    EXPECT_THAT(textsOn(known), testing::HasSubstr("Hit points: ???\n"));
    EXPECT_GE(known->contentSize().height, 410);
}

TEST(GeneralsPage, HeStrikesOnceHisFigureHasArrived) {
    Owner owner(45);
    CardModel* general = owner.own(5);
    const auto group = static_cast<unsigned>(general->getCardAnimID());
    // This file marks the group as stored at its current version. Its text is read before the
    // removal, because writing it back later stands in for a finished download.
    const std::string mark = QXResMgr::getVerPath(group) + std::to_string(QXResMgr::getVersion(group));
    const std::string version = engine::files().readText(mark);
    engine::files().remove(mark);
    QXCardDetail* page = QXCardDetail::create(general);
    Owner::show(page);
    const auto figure = [page]() -> engine::Animation* {
        for (const auto& child : page->children())
            if (auto* found = dynamic_cast<engine::Animation*>(child.get())) return found;
        return nullptr;
    };
    const auto tap = [&](engine::Vec2 at) {
        owner.press(at);
        owner.lift();
        return figure() ? figure()->section() : "";
    };
    constexpr engine::Vec2 chest{780, 555};
    EXPECT_EQ(tap(chest), "");

    engine::files().write(mark, version);
    engine::notices().post("NOTIFY_DOWNLOAD_OK", group);
    ASSERT_TRUE(figure());
    // The two taps lie 101 and 99 to the left of his chest, one on each side of the edge where a
    // touch begins to count as a hit.
    EXPECT_EQ(tap(chest - engine::Vec2{101, 0}), "idle");
    EXPECT_EQ(tap(chest - engine::Vec2{99, 0}), "superattack");
    Owner::frames(90);
    EXPECT_EQ(figure()->section(), "idle");
}

TEST(GeneralsHead, TellsHowFarHeIsOnHisWayToTheNextLevel) {
    Owner owner(45);
    CardModel* general = owner.own(1);
    const struct {
        int level, exp, percent;
    } cases[] = {{1, 0, 0}, {1, 19, 95}, {2, 16, 51}, {0, 50, 0}, {1000, 50, 0}};
    // 19 of the 20 points of level 1 make 95, and 16 of the 31 of level 2 make 51.6, cut to 51.
    // Levels 0 and 1000 give 0 in spite of their 50 points.
    for (const auto& [level, exp, percent] : cases) {
        general->setCardLevel(level);
        general->setCardExp(exp);
        EXPECT_EQ(general->getExpPercent(), percent) << level;
    }
    WjwNameHead* head = WjwNameHead::create();
    // The bar is made by setPercent; until then bar() is null and must not be followed.
    EXPECT_FALSE(head->bar());
    head->setPercent(30, 70);
    EXPECT_EQ(head->bar()->current()->percentage(), 30);
    EXPECT_EQ(head->bar()->preview()->percentage(), 70);
}

TEST(GeneralsPage, HisFullPictureIsFetchedOnce) {
    Owner owner(45);
    constexpr unsigned art = 1001;
    auto& downloads = GameGlobal::instance()->g_loadRequests;
    EXPECT_EQ(QXResMgr::instance()->getBigCardPath(art), "");
    EXPECT_EQ(QXResMgr::instance()->getBigCardPath(art), "");
    ASSERT_EQ(downloads.size(), 1u);
    EXPECT_THAT(downloads[0]->url, testing::EndsWith("pic/card/1_big.zip"));
    // Worked out from the request, so it has to come before the queue is emptied. The emptying
    // gives the last check its meaning: once the archive is kept, asking for the path queues
    // nothing new.
    const StoredGroup group = QXResMgr::storedGroup(*downloads[0]);
    downloads.clear();
    ASSERT_TRUE(group.keep(
        engine::files().read(CONTENT "/download/plix/mirv/encoderesuniversal_en/pic/card/1_big.zip")));
    const std::string picture = QXResMgr::instance()->getBigCardPath(art);
    EXPECT_TRUE(engine::files().exists(picture)) << picture;
    EXPECT_TRUE(downloads.empty());
}

TEST(Handbook, ListsAllGeneralsByStars) {
    // The third figure decides first, the larger one ahead. Where it is equal, the smaller first
    // figure wins, here 1 before 2, although the second figures differ as well.
    EXPECT_TRUE(compareMn({9, 1, 5}, {1, 1, 4}));
    EXPECT_TRUE(compareMn({1, 3, 4}, {2, 1, 4}));
    Owner owner(45);
    auto* handbook = IllustratedHandbookView::create(false);
    Owner::show(handbook);
    EXPECT_GE(handbook->shown().size(), 30u);
    EXPECT_TRUE(
        std::none_of(handbook->shown().begin(), handbook->shown().end(),
                     [](const ModelNation& general) { return CardModel::isManual(general.modelId); }));
    EXPECT_TRUE(std::is_sorted(handbook->shown().begin(), handbook->shown().end(), compareMn));
    handbook->showInfo(3);
    EXPECT_TRUE(std::all_of(handbook->shown().begin(), handbook->shown().end(),
                            [](const ModelNation& general) { return general.nation_id == 3; }));
    EXPECT_EQ(static_cast<engine::TableView*>(handbook->list())->cellCount(), 2u);
}

TEST(Handbook, ATapThatStopsTheListOpensNothing) {
    Owner owner(45);
    auto* handbook = IllustratedHandbookView::create(false);
    Owner::show(handbook);
    const auto tap = [&] {
        const size_t before = handbook->children().size();
        owner.press({345, 400});
        owner.lift();
        return handbook->children().size() > before;
    };
    Owner::frames(10);
    // Five frames after this shift the list is still on the move, so the first tap only stops it.
    // Ten frames later the same tap in the same spot opens a general.
    handbook->list()->setOffset(handbook->list()->offset() + engine::Vec2{0, 20});
    Owner::frames(5);
    EXPECT_FALSE(tap());
    Owner::frames(10);
    EXPECT_TRUE(tap());
}

TEST(Handbook, TwoFingersOpenOneGeneral) {
    Owner owner(45);
    auto* handbook = IllustratedHandbookView::create(false);
    Owner::show(handbook);
    Owner::frames(10);
    const size_t before = handbook->children().size();
    owner.press({200, 400});
    owner.useFinger(1);
    // The second finger goes down and up while the first still rests on another general. Both end
    // up lifted, and exactly one page may come of it.
    owner.press({345, 400});
    owner.lift();
    owner.useFinger(0);
    owner.lift();
    EXPECT_EQ(handbook->children().size(), before + 1);
}

}  // namespace
