/*
 * Checks scroll views and the tables built on them, with drags, glides, animated moves and changes
 * during callbacks. Offsets are the position of the container within the view, so a container
 * taller than the view has negative offsets down to view height minus content height. Delegates
 * write down what they hear, and the tests clear those records before the step they look at. Time
 * passes only through frame() and frames(), which makes the glides exact. The table tests use one
 * object as source and delegate, and count how many cells it has to make.
 */
#include "engine/ui/control_button.h"
#include "engine/ui/table_view.h"
#include "tests/ui/stage.h"

namespace engine {
namespace {

class Listening : public ScrollDelegate {
  public:
    void scrolled(ScrollView* view) override { offsets.push_back(view->offset().y); }
    void scrollStopped(ScrollView*) override { ++stops; }
    std::vector<float> offsets;
    int stops = 0;
};

// A view 100 high on content 400 high scrolls from -300, which shows the top, to 0, which shows
// the bottom.
class Scrolling : public Stage {
  protected:
    Scrolling() : view(ScrollView::create({200, 100})) {
        view->setContainerSize({200, 400});
        view->setDirection(ScrollDirection::vertical);
        view->setDelegate(&heard);
        scene->addChild(view);
    }
    // The first move starts the dragging, the second reaches the end point. No frame runs in
    // between, so the offset after it is where the finger left it.
    void drag(Vec2 from, Vec2 to) {
        press(from);
        move(from + (to - from) * 0.5f);
        move(to);
        lift(to);
    }
    Listening heard;
    Ref<ScrollView> view;
};

TEST_F(Scrolling, FollowsTheFingerAndGlidesToAStop) {
    view->setOffset({0, -300});
    // Setting the offset is reported as well, so the record is emptied before the drag.
    heard.offsets.clear();
    press({50, 20});
    EXPECT_FALSE(view->dragging());
    move({50, 40});
    EXPECT_TRUE(view->dragging());
    // The finger also goes 40 sideways, which a vertical view ignores.
    move({90, 50});
    EXPECT_EQ(heard.offsets, (std::vector<float>{-280, -270}));
    EXPECT_EQ(view->offset().x, 0);
    lift({90, 50});
    EXPECT_FALSE(view->dragging());
    frame();
    // The glide goes on with the last step of 10, then loses a twentieth each frame: 10, then 9.5.
    // At that rate it covers at most 200 more, so it comes to rest before the end at 0.
    EXPECT_FLOAT_EQ(view->offset().y, -260);
    frame();
    EXPECT_FLOAT_EQ(view->offset().y, -250.5f);
    frames(100);
    EXPECT_EQ(heard.stops, 1);
    EXPECT_EQ(heard.offsets.back(), view->offset().y);
    EXPECT_GT(heard.offsets.size(), 20u);
}

TEST_F(Scrolling, WaitsWhileTheFingerIsOutside) {
    view->setOffset({0, -200});
    press({50, 80});
    move({50, 95});
    // A step that ends outside moves nothing, but its point is remembered. From 80 to 95 adds 15,
    // giving -185. The 85 up to 180 are lost, yet coming back to 90 counts -90 and going on to 70
    // counts -20, which gives -295.
    move({50, 180});
    EXPECT_EQ(view->offset().y, -185);
    move({50, 90});
    move({50, 70});
    EXPECT_EQ(view->offset().y, -295);
}

TEST_F(Scrolling, SpringsBackFromPastTheEndsUnlessTheyAreHard) {
    drag({50, 10}, {50, 90});
    // With bounces on, the content follows the finger fully past the end.
    EXPECT_EQ(view->offset().y, 80);
    heard.offsets.clear();
    frames(10);
    EXPECT_EQ(view->offset().y, 0);
    // Several reports on the way show that it moves back over some frames and does not jump.
    EXPECT_GE(heard.offsets.size(), 4u);

    view->setBounces(false);
    press({50, 10});
    move({50, 90});
    EXPECT_EQ(view->offset().y, 0);
    view->setOffset({0, -999});
    EXPECT_EQ(view->offset().y, -300);
}

// Only the end of a drag starts the spring. A tap leaves an offset that was set from code where it
// is, even out of range.
TEST_F(Scrolling, AnOffsetSetOutsideTheRangeStaysUntilADrag) {
    view->setOffset({0, 50});
    tap({50, 50});
    frames(10);
    EXPECT_EQ(view->offset().y, 50);
    drag({50, 50}, {50, 62});
    frames(10);
    EXPECT_EQ(view->offset().y, 0);
}

TEST_F(Scrolling, MovesToAnOffsetWithinTheTimeAndAFingerStopsIt) {
    view->setOffsetAnimated({0, -300}, 1);
    frame(0.5f);
    EXPECT_FLOAT_EQ(view->offset().y, -150);
    // A finger on the view ends the animation where it stands, and the rest of the time moves
    // nothing.
    press({50, 50});
    frame(0.5f);
    EXPECT_FLOAT_EQ(view->offset().y, -150);
}

TEST_F(Scrolling, SmallContentStaysAtTheUpperLeft) {
    view->setContainerSize({50, 30});
    // Content smaller than the view has a single position. It touches the top, so y is 100 - 30 =
    // 70, and x is 0.
    EXPECT_EQ(view->inRange({20, 0}), (Vec2{0, 70}));
}

TEST_F(Scrolling, RowButtonsIgnoreTheTapThatEndsADrag) {
    // With 1 the view sees the touch first, with -1 the button does. The drag has to win in both
    // orders.
    for (const int priority : {1, -1}) {  // asked after the view, and before it
        view->setOffset({0, 0});
        ControlButton* row = ControlButton::create(box(200, 100));
        row->setAnchor({0, 0});
        row->setTouchPriority(priority, false);
        int taps = 0;
        row->on(ControlEvent::upInside, [&](Control*, ControlEvent) { ++taps; });
        view->addChild(row);
        frame(1);
        tap({50, 50});
        EXPECT_EQ(taps, 1);
        // The row moves along with the finger, so the lift still lies on it. Only the drag keeps
        // it from being a tap.
        drag({50, 40}, {50, 60});
        EXPECT_EQ(taps, 1);
        view->removeAllChildren();
    }
}

TEST_F(Scrolling, CanBeDrivenByHandAndLosesItsFingerWithItsTouches) {
    view->setTouchEnabled(false);
    // A touch holds screen points with y counted from the top, hence raw().
    const Ref<Touch> touch = Touch::create(5, raw({50, 50}));
    EXPECT_TRUE(view->touchBegan(touch));
    touch->moveTo(raw({50, 30}));
    view->touchMoved(touch);
    EXPECT_EQ(view->offset().y, -20);
    // Turning touches off lets go of the finger even when they were off already.
    view->setTouchEnabled(false);
    EXPECT_FALSE(view->dragging());
}

TEST_F(Scrolling, ADelegateMayRemoveTheView) {
    class Remover : public ScrollDelegate {
        void scrolled(ScrollView* moved) override { moved->removeFromParent(); }
    } remover;
    view->setDelegate(&remover);
    view->setOffsetAnimated({0, -300}, 1);
    // Now the scene holds the last reference, so the view loses it in the middle of its own
    // report.
    view = nullptr;
    frames(3);
    EXPECT_TRUE(scene->children().empty());
}

// The same object serves the table as source and as delegate. It logs every index it is asked for
// and counts the cells it had to create, while the record spells out events: H and T with the
// index, U without.
class Rows : public TableSource, public TableDelegate {
  public:
    size_t cellCount(TableView*) override { return heights.size(); }
    Size cellSize(TableView*, size_t index) override { return {200, heights[index]}; }
    TableCell* cellAt(TableView* table, size_t index) override {
        asked.push_back(index);
        // Runs before a cell is taken or made, which lets a test disturb the table in the middle
        // of a load.
        if (onAsk) onAsk(table);
        // Used cells come first. Skipping this would create a new cell for each row that scrolls
        // in.
        if (TableCell* used = table->reusableCell()) return used;
        ++made;
        return TableCell::create();
    }
    void cellTouched(TableView*, TableCell* cell) override { record += "T" + std::to_string(cell->index()); }
    void cellHighlighted(TableView*, TableCell* cell) override {
        record += "H" + std::to_string(cell->index());
    }
    void cellUnhighlighted(TableView*, TableCell*) override { record += "U"; }
    void scrolled(ScrollView*) override { ++scrolls; }

    std::vector<float> heights = std::vector<float>(20, 50.0f);
    std::vector<size_t> asked;
    std::string record;
    int made = 0, scrolls = 0;
    std::function<void(TableView*)> onAsk;
};

class Tables : public Stage {
  protected:
    Tables() : table(TableView::create(&rows, {200, 120})) {
        table->setDelegate(&rows);
        scene->addChild(table);
        table->reload();
    }
    Rows rows;
    Ref<TableView> table;
};

TEST_F(Tables, StandAtCellZeroAndMakeOnlyWhatIsSeen) {
    // Twenty rows of 50 are 1000 high, and cell 0 stands at the top at 950. The offset 120 - 1000
    // shows it. Three rows, 150 high, are enough to fill the 120 of the view.
    EXPECT_EQ(table->offset(), (Vec2{0, 120 - 1000}));
    EXPECT_EQ(rows.asked, (std::vector<size_t>{0, 1, 2}));
    EXPECT_EQ(table->cell(0)->position(), (Vec2{0, 950}));
    for (float y = -880; y <= 0; y += 20) table->setOffset({0, y});
    // At most four rows of 50 touch a view of 120 at one time, so the whole way down needs few
    // cells when they are reused.
    EXPECT_LE(rows.made, 5);
    EXPECT_EQ(table->cell(0), nullptr);
    EXPECT_EQ(table->cell(19)->position(), (Vec2{0, 0}));

    table->setFillOrder(FillOrder::bottomUp);
    table->reload();
    table->scrollToFirst();
    EXPECT_EQ(table->offset(), (Vec2{0, 0}));
    EXPECT_EQ(table->cell(0)->position(), (Vec2{0, 0}));

    table->setDirection(ScrollDirection::horizontal);
    table->reload();
    // Sideways the cell widths add up, 20 * 200, and the height is that of the view.
    EXPECT_EQ(table->containerSize(), (Size{4000, 120}));
    EXPECT_EQ(table->cell(0)->position(), (Vec2{0, 0}));
}

TEST_F(Tables, ReloadKeepsTheRowsInPlace) {
    // The offset is 130 away from the top. Cell 3 starts at 1000 - 200 = 800 in the container and
    // so at 50 in the view.
    table->setOffset({0, -880 + 130});
    const float before = table->cell(3)->worldBox().bottom();
    rows.heights.insert(rows.heights.end(), 10, 50);
    table->reload();
    // With ten more rows the container is 1500 high and cell 3 starts at 1300. The offset must
    // become -1250 to keep it at 50.
    EXPECT_EQ(table->cell(3)->worldBox().bottom(), before);
    rows.heights.resize(3);
    table->reload();
    // Three rows are 150 high, so only 30 can be scrolled. The old distance of 130 from the top no
    // longer fits and ends at the limit, 0.
    EXPECT_EQ(table->offset(), Vec2());
    rows.heights.clear();
    table->reload();
    EXPECT_TRUE(table->container()->children().empty());
}

TEST_F(Tables, TellOfTapsButNotOfDrags) {
    tap({50, 100});
    // Cell 0 lies between y 70 and 120. The highlight is taken back before the tap is told.
    EXPECT_EQ(std::exchange(rows.record, {}), "H0UT0");
    press({50, 40});
    move({50, 60});
    lift({50, 60});
    // The drag ends the highlight as soon as it starts, and no tap follows.
    EXPECT_EQ(std::exchange(rows.record, {}), "H1U");
    press({50, 40});
    move({50, 300});
    lift({50, 300});
    // The last drag left the rows 20 higher, so y 40 now meets cell 2. The step out of the table
    // does not scroll, but it must still end the highlight and prevent the tap.
    EXPECT_EQ(rows.record, "H2U") << "out of the table in one step";
}

// From the top the cells cover 90 to 120, 10 to 90 and -10 to 10, so the three taps meet cells 0,
// 1 and 2.
TEST_F(Tables, RowsOfDifferentHeightAreFoundUnderTheFinger) {
    rows.heights = {30, 80, 20, 500};
    table->reload();
    tap({50, 100});
    tap({50, 50});
    tap({50, 5});
    EXPECT_EQ(rows.record, "H0UT0H1UT1H2UT2");
}

TEST_F(Tables, ASourceMayReloadWhileItIsAsked) {
    // A reload asked for during a load must not start inside it, or it would call itself without
    // end. It is made up for in the next frame, which asks for the three visible rows again.
    rows.onAsk = [](TableView* asking) { asking->reload(); };
    table->reload();
    rows.onAsk = nullptr;
    rows.asked.clear();
    frame();
    EXPECT_EQ(rows.asked, (std::vector<size_t>{0, 1, 2}));
}

TEST_F(Tables, RefreshAsksForOneCellOnly) {
    rows.asked.clear();
    table->refreshCell(1);
    // Cell 15 is out of sight, so there is nothing to refresh and the source is not asked.
    table->refreshCell(15);
    EXPECT_EQ(rows.asked, std::vector<size_t>{1});
}

}  // namespace
}  // namespace engine
