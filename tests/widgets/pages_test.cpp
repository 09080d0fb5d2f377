/*
 * Moves simulated fingers over a paged layer, filled by hand or from a data source, and checks
 * which page it settles on. The fixture is delegate and data source at once: callbacks append
 * short strings to heard, and taken() hands them over and empties the list, so a check sees only
 * what came since the last one.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/qx_page_layer.h"
#include "tests/widgets/widgets_stage.h"

using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr Vec2 onPage{250, 100};

class Pages : public WidgetsStage, public QXPageLayerDelegate, public QXPagedLayerDataSource {
  protected:
    template <class Layer>
    Layer* show(Layer* layer) {
        layer->setDelegate(this);
        return put(layer);
    }
    QXPageLayer* threePages() {
        QXPageLayer* pages = show(QXPageLayer::create(400, 200));
        for (int i = 0; i < 3; ++i) pages->addPage(QXPageEntityLayer::create());
        return pages;
    }
    void swipe(float distance) {
        // The drag takes two moves, yet the delegate must hear a single start. The half second
        // after the lift lets the page settle before positions are compared.
        press(onPage);
        move(onPage + Vec2{distance / 2, 0});
        move(onPage + Vec2{distance, 0});
        lift(onPage + Vec2{distance, 0});
        seconds(0.5f);
    }
    void onPageLayerStartToScroll(QXPageLayer*) override { heard.emplace_back("starts"); }
    void onMoveEnded(QXPageLayer* pages) override {
        heard.push_back("page " + std::to_string(pages->getCurPage()));
    }
    void onPageClick(QXPageLayer*, int page) override { heard.push_back("tap " + std::to_string(page)); }
    int getPagesCount(QXPageLayer*) override { return 2; }
    engine::Node* layerOfPageIndex(QXPageLayer*, int) override { return engine::Layer::create(); }
    std::vector<std::string> taken() { return std::exchange(heard, {}); }
    std::vector<std::string> heard;
};

TEST_F(Pages, ASwipeOverAQuarterOfThePageTurnsIt) {
    const QXPageLayer* pages = threePages();
    // A quarter of 400 is 100, so -100 springs back to page 0 and -101 turns to 1. The first -300
    // turns one page, to 2; the second finds no page beyond it. Backwards, 100 stays and 101
    // turns.
    const std::pair<float, int> swipes[] = {{-100, 0}, {-101, 1}, {-300, 2}, {-300, 2}, {100, 2}, {101, 1}};
    for (const auto& [distance, page] : swipes) {
        swipe(distance);
        EXPECT_THAT(taken(), ElementsAre("starts", "page " + std::to_string(page))) << distance;
        for (int i = 0; i < 3; ++i) {
            const auto* shown = static_cast<QXPageEntityLayer*>(pages->getPageLayer(i));
            EXPECT_EQ(shown->getPageActive(), i == page);
            EXPECT_FLOAT_EQ(shown->toWorld({}).x, static_cast<float>(400 * (i - page)));
        }
    }
    EXPECT_EQ(QXPageLayer::m_page, 1);
}

TEST_F(Pages, TwoFingersTurnOnePage) {
    const QXPageLayer* pages = threePages();
    const Vec2 beside{0, 50}, swipe{-150, 0};
    for (const int finger : {0, 1}) press(onPage + beside * static_cast<float>(finger), finger);
    for (const int finger : {0, 1}) move(onPage + beside * static_cast<float>(finger) + swipe, finger);
    // Both fingers move by -150, but the page follows by -150 and not -300.
    EXPECT_FLOAT_EQ(pages->getPageLayer(0)->toWorld({}).x, swipe.x);
    for (const int finger : {0, 1}) lift(onPage + beside * static_cast<float>(finger) + swipe, finger);
    EXPECT_EQ(pages->getCurPage(), 1);
}

TEST_F(Pages, ATapIsReportedAndMovesNothing) {
    // Index 7 lies past the end and becomes 2, the last page, without a word to the delegate.
    threePages()->setPage(7);
    EXPECT_THAT(taken(), IsEmpty());
    tap(onPage);
    EXPECT_THAT(taken(), ElementsAre("tap 2"));
    tap({450, 100});
    EXPECT_THAT(taken(), IsEmpty()) << "beside the page";
}

TEST_F(Pages, ASwipeThatAnotherTakesOverLeavesNoHalfPage) {
    const QXPageLayer* pages = threePages();
    press(onPage);
    // 150 is more than a quarter, so a lift here would turn the page; the cancel must bring it
    // back.
    move(onPage - Vec2{150, 0});
    cancel(onPage - Vec2{150, 0});
    seconds(0.5f);
    EXPECT_FLOAT_EQ(pages->getPageLayer(0)->toWorld({}).x, 0);
}

TEST_F(Pages, ALayerThatIsShownAgainTakesNewPagesInPlaceOfTheOld) {
    // The Ref keeps the layer alive while it has no parent. Its pages survive the return to the
    // scene, and the next addPage replaces them, hence 1 and not 4.
    const engine::Ref<QXPageLayer> pages = threePages();
    pages->removeFromParent();
    put(pages.get());
    EXPECT_EQ(pages->getTotalPageNum(), 3);
    pages->addPage(QXPageEntityLayer::create());
    EXPECT_EQ(pages->getTotalPageNum(), 1);
}

TEST_F(Pages, FilledFromASourceTurnWithAShortSwipe) {
    QXPagedLayer* pages = QXPagedLayer::node(400, 200);
    pages->setDataSource(this);
    show(pages);
    // The source has two pages: -39 is too short, -40 turns to page 1, and another -40 has nowhere
    // to go.
    const std::pair<float, int> swipes[] = {{-39, 0}, {-40, 1}, {-40, 1}};
    for (const auto& [distance, page] : swipes) {
        swipe(distance);
        EXPECT_EQ(pages->getCurPage(), page) << distance;
    }
}

}  // namespace
