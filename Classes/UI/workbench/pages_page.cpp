// Pages that are turned by a swipe.

#include "Classes/UI/components/qx_page_layer.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/workbench/pages.h"

using namespace engine;

namespace workbench {
namespace {

// Each picture becomes one page, in this order, so the entry's index is the page number that the
// delegate calls get.
constexpr const char* pictures[] = {"sample/portrait_1.png", "sample/portrait_2.png", "sample/portrait_3.png",
                                    "sample/portrait_4.png"};
// Within this unnamed namespace the name hides workbench::pageSize from pages.h, which is the size
// of a whole workbench page.
constexpr Size pageSize{480, 320};

class PagesPage : public Node, public QXPageLayerDelegate {
  public:
    static PagesPage* create() { return make<PagesPage>(); }
    bool init() override {
        report_ = addCaption(this, "Swipe or tap", {412, 700}, 24);
        // Centred across the workbench page: (824 - 480) / 2 = 172.
        pages_ = put(this, QXPageLayer::create(pageSize.width, pageSize.height), {172, 280});
        pages_->setDelegate(this);
        for (const char* picture : pictures) pages_->addPage(page(picture));
        pages_->showDots({pageSize.width / 2, -30}, 40);
        workbench::addButton(this, "First", {300, 150}, [this] { pages_->moveToPage(0); });
        // Nothing here brings 99 down to the last index, 3; that is left to moveToPage.
        workbench::addButton(this, "Last", {524, 150}, [this] { pages_->moveToPage(99); });
        return true;
    }
    void onPageClick(QXPageLayer*, int page) override { report("Tapped page ", page); }
    void onMoveEnded(QXPageLayer* layer) override {
        const int page = layer->getCurPage();
        // The exchange stores the new page and hands back the former one, so a swipe that ends
        // where it began leaves the caption alone. Going from 0 to 1 compares 0 with 1 and reports
        // "On page 2".
        if (std::exchange(seen_, page) != page) report("On page ", page);
    }

  private:
    // Indices count from 0 and the caption from 1.
    void report(const char* what, int page) { report_->setText(what + std::to_string(page + 1)); }
    static Node* page(const char* picture) {
        QXPageEntityLayer* page = QXPageEntityLayer::create();
        const Vec2 middle = Rect({}, pageSize).centre();
        addPicture(page, {"ui/dialog/kuang01.png", middle});
        addPicture(page, {picture, middle});
        return page;
    }

    QXPageLayer* pages_ = nullptr;
    Label* report_ = nullptr;
    int seen_ = 0;
};

}  // namespace

Node* pagesPage() { return PagesPage::create(); }

}  // namespace workbench
