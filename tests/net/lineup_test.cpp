// The line-up between the player and the servers.

#include "Classes/UI/lineup/qx_card_choose_layer.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/util/front.h"
#include "tests/net/game.h"

#include <gtest/gtest.h>

namespace {

// The ids of the player's cards, column by column and in their order within each. An empty column
// stays as an empty list, so two line-ups are equal only if every card stands in the same place.
std::vector<std::vector<int>> lineUp() {
    std::vector<std::vector<int>> columns;
    for (const QXFightCard& line : GameGlobal::instance()->players[OWNER_PLAYER].fightCards()) {
        columns.emplace_back();
        for (const auto& card : line.cards()) columns.back().push_back(card->getDBId());
    }
    return columns;
}

// Looks only among the direct children of the running scene. Gives null if the layer has not
// appeared within the 60 seconds of until().
QXCardChooseLayer* openLineUp(Game& game) {
    const auto shown = [] {
        for (const auto& child : Game::runningScene()->children())
            if (auto* layer = dynamic_cast<QXCardChooseLayer*>(child.get())) return layer;
        return static_cast<QXCardChooseLayer*>(nullptr);
    };
    engine::openScreen(screens::lineUp);
    return game.until([&] { return shown() != nullptr; }) ? shown() : nullptr;
}

TEST(SavedLineUp, OutlivesTheGame) {
    std::vector<std::vector<int>> saved;
    {
        Game game;
        ASSERT_TRUE(game.enterHub());
        const auto before = lineUp();
        QXCardChooseLayer* layer = openLineUp(game);
        ASSERT_TRUE(layer);
        layer->column(0)->switchQXCardWithOtherSquadCard(layer->column(0)->front(), layer->column(1),
                                                         layer->column(1)->front());
        // Meets only the first close: the layer must then stay open with the old line-up in the
        // models, and the second close goes through.
        Game::server("refuse 0x10000011 12");
        layer->close(QXCardChooseLayer::toHub);
        game.seconds(2);
        EXPECT_EQ(lineUp(), before) << "refused";
        EXPECT_TRUE(layer->running());
        layer->close(QXCardChooseLayer::toHub);
        ASSERT_TRUE(game.untilScene<MainLayerScene>());
        saved = lineUp();
        // Without a change, the comparison in the second game would prove nothing.
        EXPECT_NE(saved, before);
    }
    Game game;
    ASSERT_TRUE(game.enterHub());
    EXPECT_EQ(lineUp(), saved);
}

TEST(OpenLineUp, LosesWhomTheServersTake) {
    Game game;
    ASSERT_TRUE(game.enterHub());
    QXCardChooseLayer* layer = openLineUp(game);
    ASSERT_TRUE(layer);
    const int fighter = layer->column(0)->front()->getCardModel()->getDBId();
    const int idle = static_cast<QXCard*>(layer->list()->getCellByIndex(0))->getCardModel()->getDBId();
    const int idlers = layer->list()->getCellNum();
    // One of the two stands in the first column and the other waits in the list. So the list loses
    // one cell, not two, and the fighter must be missing from the order that the layer would send.
    for (const int id : {fighter, idle})
        Game::server("push 0x10010054 dbid: " + std::to_string(id) + " type: 0");
    EXPECT_TRUE(game.until([&] { return layer->list()->getCellNum() == idlers - 1; }, 5));
    const DrillData order = layer->order();
    EXPECT_EQ(std::count(order.drillcard().begin(), order.drillcard().end(), fighter), 0);
}

}  // namespace
