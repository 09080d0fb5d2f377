/*
 * Registers the screens of the generals' house and of the souls, each with the picture groups it
 * needs and a function that makes its page.
 */
#include "Classes/app/screens.h"

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/house/cai_ka_choose_view.h"
#include "Classes/UI/house/card_home_choose_view.h"
#include "Classes/UI/house/jiang_hun_view.h"
#include "Classes/UI/house/qx_soul_panel.h"
#include "Classes/UI/house/souls.h"
#include "Classes/UI/house/wu_jiang_wu.h"
#include "Classes/config/qx_res_mgr.h"

void addHouseScreens() {
    addLoadedScreen(screens::generalsHouse, cardPictures, [](const engine::ScreenArguments& arguments) {
        // Argument 0 is the card to show, 1 the coins of a sale, 2 a guard. With a guard the coins
        // are not looked at, and leaving the house leads to his line-up.
        const int card = engine::argumentAt(arguments, 0).integer();
        if (auto* guard = dynamic_cast<NPCEntity*>(engine::argumentAt(arguments, 2).object()))
            return WuJiangWu::create(card, guard, [held = engine::Ref<NPCEntity>(guard)] {
                // The captured reference keeps the guard alive for as long as this callback
                // exists.
                openOrTell(guardLineUp, {held.get()});
            });
        WuJiangWu* house = WuJiangWu::create(card);
        // Zero coins mean that there was no sale to tell of.
        if (const int coins = engine::argumentAt(arguments, 1).integer()) house->tellSale(coins);
        return house;
    });
    addLoadedScreen(screens::sellGenerals, cardPictures,
                    [](const auto&) { return CardHomeChooseView::create(); });
    addLoadedScreen(screens::breakUpGenerals, cardPictures,
                    [](const auto&) { return CaiKaChooseView::create(); });
    addLoadedScreen(
        screens::heroSouls,
        [] {
            std::vector<unsigned> groups = cardPictures();
            groups.push_back(soulsGroup);
            // Each kind of souls brings in the group of its general's picture; souls without a
            // card model add none.
            for (const auto& [id, souls] : models().getChipModel())
                if (const CardModel* card = souls->getCardModel())
                    groups.push_back(static_cast<unsigned>(card->getResIdToDownload()));
            return groups;
        },
        [](const auto&) { return JiangHunView::create(); });
    addLoadedScreen(
        screens::soulShop,
        [] {
            return std::vector<unsigned>{commonGroup, cardsGroup};
        },
        [](const auto&) { return QXSoulPanel::create(); });
}
