// A table whose cells are made as they come into view, and a strip that scrolls sideways.

#include "Classes/UI/workbench/pages.h"
#include "engine/render/nine_slice.h"
#include "engine/render/sprite.h"
#include "engine/ui/table_view.h"

using namespace engine;

namespace workbench {
namespace {

// Shows a table of soldiers and a strip of pictures that scrolls sideways. Soldiers is both source
// and delegate of its table: the table asks it for the count, sizes and cells, and tells it of
// touches, which go to the label that listsPage made. Cells are used again where possible, so
// cellAt writes the text each time. The strip needs no source, as all its pictures are made at
// once.
constexpr Size rowSize{360, 70};
constexpr size_t rows = 40;

class Soldiers : public Node, public TableSource, public TableDelegate {
  public:
    static Soldiers* create(Label* report) { return make<Soldiers>(report); }
    using Node::init;
    bool init(Label* report) {
        report_ = report;
        TableView* table = TableView::create(this, {rowSize.width, 450});
        table->setDelegate(this);
        table->reload();
        addChild(table);
        return true;
    }

    size_t cellCount(TableView*) override { return rows; }
    Size cellSize(TableView*, size_t) override { return rowSize; }
    TableCell* cellAt(TableView* table, size_t index) override {
        TableCell* cell = table->reusableCell();
        // There may be no cell to use again, and then a new one is built.
        if (!cell) cell = emptyCell();
        // A reused cell still bears the name of its former row, so the text is set in both cases.
        // Index 0 reads "Soldier 1".
        static_cast<Label*>(cell->childByTag(nameTag))->setText("Soldier " + std::to_string(index + 1));
        return cell;
    }
    void cellTouched(TableView*, TableCell* cell) override {
        report_->setText("Row " + std::to_string(cell->index() + 1));
    }

  private:
    // Ties emptyCell, which puts the tag on the caption, to cellAt, which finds the child by it
    // and casts it to Label. No other child of a cell may carry this tag.
    static constexpr int nameTag = 1;
    static TableCell* emptyCell() {
        TableCell* cell = TableCell::create();
        NineSlice* panel = NineSlice::create("ui/public/text_bg_0.png");
        panel->setContentSize({rowSize.width - 4, rowSize.height - 4});
        put(cell, panel, {rowSize.width / 2, rowSize.height / 2});
        Sprite* sign = Sprite::create("sample/icon_flag.png");
        sign->setScale(0.6f);
        put(cell, sign, {40, rowSize.height / 2});
        addCaption(cell, "", {190, rowSize.height / 2}, 22)->setTag(nameTag);
        return cell;
    }
    Label* report_ = nullptr;
};

ScrollView* portraitStrip() {
    constexpr float step = 140;
    constexpr int count = 8;
    Node* strip = Node::create();
    strip->setContentSize({step * count, 140});
    for (int i = 0; i < count; ++i) {
        // The four portraits repeat: i = 4 shows portrait_1 again.
        const std::string picture = "sample/portrait_" + std::to_string(i % 4 + 1) + ".png";
        // Each picture is centred in its own step, from x = 70 for the first to 1050 for the last,
        // in a strip 1120 wide.
        put(strip, Sprite::create(picture), {step * (static_cast<float>(i) + 0.5f), 70});
    }
    ScrollView* view = ScrollView::create({360, 140}, strip);
    view->setDirection(ScrollDirection::horizontal);
    return view;
}

}  // namespace

Node* listsPage() {
    Node* page = Node::create();
    Label* report = addCaption(page, "Tap a row, drag the lists", {412, 690}, 24);
    put(page, Soldiers::create(report), {30, 170});
    put(page, portraitStrip(), {430, 420});
    addCaption(page, "sideways", {610, 400});
    return page;
}

}  // namespace workbench
