// Where the player hits a wall, and what then leads on.

#include "Classes/UI/dialog/packet_full_dialog.h"
#include "Classes/UI/dialog/share_dialog.h"
#include "Classes/UI/workbench/pages.h"
#include "Classes/battle/control/fail_dialog.h"
#include "Classes/battle/control/success_dialog.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

using namespace engine;

namespace workbench {

Node* resultsPage() {
    Node* page = Node::create();
    // The dialog goes to the scene and not to the page, so changing the page does not take it
    // away. Order 4 puts it above the workbench's tabs, which have 1.
    addButton(page, "Battle lost", {160, 680},
              [] { director().runningScene()->addChild(FailDialog::create(LOSE_TIMEOVER), 4); });
    addButton(page, "Battle won", {412, 500}, [] {
        PVEResultData result{120, 2400, 0, 2, false, {}};
        // Only the first pair names its type; the list takes its element type from it, and the
        // others are converted to that.
        for (const auto& [id, count] : {std::pair{3003, 2}, {2005, 1}, {4003, 1}, {8, 1}}) {
            PrizeGoodsInfo& prize = result.prizes.emplace_back();
            prize.set_ngoodsid(id);
            prize.set_ngoodscount(count);
        }
        // A made-up state before the battle: the player's progress of this moment, less one level,
        // so that the dialog has a rise in level to show. Only this local value is lowered.
        PlayerProgress before = PlayerProgress::now();
        --before.level;
        director().runningScene()->addChild(SuccessDialog::create(result, before), 4);
    });
    constexpr const char* bags[] = {"Generals full", "Arms full", "Gems full", "Items full"};
    constexpr int firstCode = 500;
    // Three to a row, by remainder and whole division: the fourth, i = 3, stands at {160, 500},
    // beside "Battle won". The order of the names matters, since each one's index is added to
    // firstCode, giving 500 to 503.
    for (int i = 0; i < static_cast<int>(std::size(bags)); ++i)
        addButton(page, bags[i],
                  {160 + 252 * static_cast<float>(i % 3), 590 - 90 * static_cast<float>(i / 3)},
                  [i] { PacketFullDialog::AddPacketFullDialog(firstCode + i); });
    addButton(page, "Share", {412, 680}, [] {
        ShareDialog::popTips("You have won ten duels in a row. Let your friends know!", false, {true, true});
    });
    constexpr int neighbour = 102;
    addButton(page, "A player", {664, 680}, [] { openScreen(screens::player, {neighbour}); });
    return page;
}

}  // namespace workbench
