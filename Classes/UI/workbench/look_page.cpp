// The yardstick for every screen: texts by what they say, buttons by what they do, frames, and a list of
// rows.

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/workbench/pages.h"

using namespace engine;

namespace workbench {
namespace {

// Sets out the common styles on one page: text looks on a dark panel and on parchment, buttons
// with the meaning of their pictures, and a list of rows. The texts and meanings come from
// constant tables, which the helpers walk while adding children to the node they are given.
// lookPage makes the panels first, because addTexts measures the panel to place its lines. The
// handlers are empty, so pressing a button changes nothing on the page.
struct Sample {
    const char* text;
    TextLook look;
};
constexpr Sample onDark[] = {{"title", look::title}, {"heading", look::heading}, {"body", look::body},
                             {"quiet", look::quiet}, {"good", look::good},       {"bad", look::bad}},
                 onPaper[] = {{"paperHeading", look::paperHeading},
                              {"paper", look::paper},
                              {"paperGood", look::paperGood},
                              {"paperBad", look::paperBad}};

struct Meaning {
    const char* picture;
    const char* says;
};
constexpr Meaning meanings[] = {{"ui/dialog/jinru.png", "the one main action"},
                                {"ui/dialog/quxiao.png", "back, cancel"},
                                {"ui/dialog/goumai.png", "costs money"},
                                {"ui/public/lingqu_on.png", "gives something"}};

// A template because the two tables are arrays of different lengths, and so of different types.
template <class Samples>
void addTexts(Node* panel, const Samples& samples) {
    // The lines go down from 36 below the upper edge. In a panel 252 high the first is at 216 and
    // the sixth at 216 - 5 * 37 = 31, so a seventh would fall below the edge.
    float y = panel->contentSize().height - 36;
    for (const Sample& sample : samples) {
        addText(panel, sample.text, {panel->contentSize().width / 2, y}, sample.look);
        y -= 37;
    }
}

void addButtonsByMeaning(Node* page) {
    Vec2 at{106, 398};
    // The leading :: picks the global addButton, which takes a picture, and not the one of this
    // namespace.
    for (const Meaning& button : meanings) {
        ::addButton(page, {button.picture, at}, [] {});
        addText(page, button.says, at - Vec2{0, 46}, look::quiet);
        at.x += 204;
    }
}

void addRows(Node* page) {
    constexpr Size size{784, 288};
    constexpr float rowHeight = 96;
    ListView* list = ListView::create(size, 3, rowHeight, [](Node* row, size_t i) {
        // Rows count from zero, names and pictures from one. Only row 0 passes a picture for a
        // button.
        const std::string number = std::to_string(i + 1);
        fillRow(row, {"Row " + number, "what one should know of it",
                      Sprite::create("sample/portrait_" + number + ".png"),
                      i == 0 ? "ui/public/lingqu_on.png" : nullptr, [] {}});
    });
    // One more than the rows with data. The three of them fill the height exactly, 3 * 96 = 288.
    list->showAtLeast(4);
    put(page, list, {20, 24});
}

}  // namespace

Node* lookPage() {
    Node* page = Node::create();
    addTitle(page, "addTitle", {412, 728});
    addTexts(addPanel(page, {212, 566}, {384, 252}), onDark);
    addTexts(addPanel(page, {612, 566}, {384, 252}, PanelKind::parchment), onPaper);
    addButtonsByMeaning(page);
    addRows(page);
    return page;
}

}  // namespace workbench
