/*
 * Compares what the game reckons about the player's cards with what the servers make of them. Both
 * can agree only by the same tables, so the first two tests enter through enterWithTables(), which
 * puts the servers' tables into the game and has the player's data sent again. The last test
 * enters plainly and has the servers take every card while a page shows them.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Classes/UI/house/wjw_public.h"
#include "Classes/UI/workbench/pages.h"
#include "Classes/config/json_config.h"
#include "Classes/model/card_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/Item.pb.h"
#include "engine/app/director.h"
#include "engine/io/files.h"
#include "tests/net/game.h"

namespace {

// What the player owns is read anew by the servers' own tables.
bool enterWithTables(Game& game, const std::vector<std::string>& tables) {
    if (!game.enterHub()) return false;
    for (const std::string& table : tables)
        JsonConfig::writeJsonConfig(engine::files().readText(TABLES "/" + table + ".json"), table);
    // The tables are in place by now, and the data has to come after them, because what was read
    // on entering was reckoned by the old ones. The sync is over when isFullSync() turns false.
    QXNet::instance()->setReconnTypeForChangeServer(QXNet::LOGIN_AGAIN);
    QXNet::instance()->setKeyReplies(0);
    QXNet::instance()->syncPlayerData();
    return game.until([] { return !QXNet::instance()->isFullSync(); });
}

TEST(Possessions, BothSidesAgreeOnTheStrengthOfEveryGeneral) {
    Game game;
    ASSERT_TRUE(enterWithTables(game, {"card", "equip", "gem", "card_group_skill", "client_config"}));

    const auto& cards = ModelMgr::instance()->getMapCardModel();
    // Without this count, an empty collection would pass the loop unseen.
    EXPECT_EQ(cards.size(), 40u);
    for (const auto& [id, card] : cards) {
        EXPECT_EQ(card->getMaxHP(), card->CalcHPTotal(card->growth())) << card->getCardName();
        EXPECT_EQ(card->getDmg(), card->CalcDMGTotal(card->growth())) << card->getCardName();
    }
}

TEST(Possessions, BothSidesAgreeOnWhatALessonBrings) {
    Game game("local-mentor");
    ASSERT_TRUE(enterWithTables(game, {"card", "card_levelup_exp", "card_devour"}));
    const ModelMgr& models = *ModelMgr::instance();
    WjwPublic house;
    house.mainCard = 1;
    // The lessons build on each other, since all go to card 1, and each uses up its teachers, so
    // no id may appear twice.
    for (const std::vector<int>& teachers : {std::vector{9, 10, 11}, {13}, {14, 15, 20}}) {
        // Both forecasts are made before the request, while the teachers are still among the
        // models.
        const WjwPublic::Progress foretold = house.progressWith(teachers);
        const int coins = models.getUserInfoByKey(ACTOR_PROP_COINS) - house.lessonOf(teachers).coins;
        CardDevour request;
        request.set_maincard(house.mainCard);
        for (const int teacher : teachers) request.add_cards(teacher);
        ASSERT_TRUE(sendMessage(MessageId::CardDevour, &request));
        ASSERT_TRUE(game.until([&] { return !models.getCardModelByDBID(teachers.front()); }));
        EXPECT_TRUE(game.until([&] { return models.getUserInfoByKey(ACTOR_PROP_COINS) == coins; }, 2));
        const WjwPublic::Progress now = house.progressWith({});
        EXPECT_EQ(now.level, foretold.level);
        EXPECT_FLOAT_EQ(now.percent, foretold.percent);
    }
}

// Searches the node and everything below it for exactly this text; "138" would not count as "38".
bool shows(const engine::Node& node, const std::string& text) {
    if (node.shownText() == text) return true;
    return std::any_of(node.children().begin(), node.children().end(),
                       [&](const auto& child) { return shows(*child, text); });
}

TEST(Possessions, WhatTheServerTakesLeavesTheScreenThatShowsIt) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    engine::director().replaceScene(engine::Scene::createWith(workbench::ownedPage()));
    game.frames(2);
    EXPECT_TRUE(shows(*Game::runningScene(), "38"));  // levels
    const auto& cards = ModelMgr::instance()->getMapCardModel();
    // Goes through a copy, so the loop does not depend on the collection that the pushes empty.
    for (const auto& [id, card] : ModelMap<CardModel>(cards))
        Game::server("push 0x10010054 type: 0 dbid: " + std::to_string(id));
    EXPECT_TRUE(game.until([&] { return cards.empty(); }, 5));
    EXPECT_FALSE(shows(*Game::runningScene(), "38"));
    EXPECT_EQ(GameGlobal::instance()->getPowerNum(), 0) << "nobody stands in line any more";
}

}  // namespace
