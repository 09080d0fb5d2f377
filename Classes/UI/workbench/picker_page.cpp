// Generals to choose from, one or many. Needs a player who has some.

#include "Classes/UI/card/card_picker.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"

using namespace engine;

namespace workbench {
namespace {

// The two layouts differ only in their positions: the second repeats the first 370 lower (430 to
// 60, 740 to 370) and has two positions more.
constexpr CardPicker::Layout one{{120, 5, 200, 0, 570, 290, 190}, {20, 430}, {710, 740}},
    many{{120, 5, 200, 0, 570, 290, 190}, {20, 60}, {270, 370}, {490, 370}, {710, 370}};

}  // namespace

Node* pickerPage() {
    Node* page = Node::create();
    // The filter lets every card through. The picker is put at the page's origin, so the positions
    // in the layout count from the page's corner.
    const auto addPicker = [page](const CardPicker::Layout& layout) {
        CardPicker* picker = CardPicker::create([](const CardModel&) { return true; }, layout);
        return put(page, picker, {});
    };
    Label* name = addText(page, {}, {330, 740}, look::heading);
    // The card may be null, and then the name is emptied.
    addPicker(one)->onFocus([name](CardModel* card) { name->setText(card ? card->getCardName() : ""); });
    Label* count = addText(page, {}, {90, 370}, look::heading);
    addPicker(many)->onTicked(
        [count](const std::vector<int>& ids) { count->setText(std::to_string(ids.size()) + " ticked"); });
    return page;
}

}  // namespace workbench
