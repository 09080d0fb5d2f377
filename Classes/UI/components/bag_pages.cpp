/*
 * Keeps icons in numbered places spread over pages that a finger or two arrows turn. The places
 * run on from page to page in icons_, while the frames are tagged from 0 on each sheet, so frame
 * converts one into the other. put and remove change the sheet and icons_ together, and the
 * searches rely on the two agreeing. The arrows are redrawn after a turn by button and when the
 * pager's own movement ends.
 */
#include "Classes/UI/components/bag_pages.h"

#include <cmath>

#include "Classes/UI/components/screen_parts.h"

namespace {

constexpr int beforeIcons = -129, dotGap = 34;
// The last places of a bag are also far to the side of where their pieces go.
constexpr float leastClimb = 0.3f, highestSwipe = 80;

}  // namespace

bool BagPages::init(const Layout& layout) {
    onPage_ = layout.columns * layout.rows;
    icons_.resize(static_cast<size_t>(layout.pages * onPage_));
    pager_ = QXPagedLayer::node(layout.page.width, layout.page.height);
    pager_->setPosition(layout.pageAt);
    pager_->setClip(true);
    pager_->setHandlePriority(beforeIcons);  // a finger on an icon may turn the page as well
    pager_->setDelegate(this);
    addChild(pager_);
    for (int i = 0; i < layout.pages; ++i) {
        engine::Node* sheet = engine::Node::create();
        for (int place = 0; place < onPage_; ++place) {
            const engine::Vec2 cell{static_cast<float>(place % layout.columns),
                                    static_cast<float>(place / layout.columns)};
            // The tag is the place on this page, by which frame finds it again. With 20 places to
            // a page, place 27 is tag 7 on page 1.
            addPicture(
                sheet,
                {"ui/public/kuang.png",
                 layout.firstPlaceAt + engine::Vec2{cell.x * layout.step.x, cell.y * layout.step.y}, place});
        }
        pager_->addPage(sheet);
    }
    // A single page gets neither dots nor arrows; arrows_ then stays null, which showArrows allows
    // for.
    if (layout.pages < 2) return true;
    pager_->showDots(layout.dotsAt, dotGap);
    for (int side = 0; side < 2; ++side) {
        arrows_[side] = addButton(this, {"ui/equip/fanye.png", layout.arrowsAt[side]},
                                  [this, side] { turn(side ? 1 : -1); });
        arrows_[side]->getBackgroundSprite()->setFlipX(side == 0);
    }
    showArrows();
    return true;
}

void BagPages::turn(int by) {
    pager_->setPage(pager_->getCurPage() + by);
    showArrows();
}

void BagPages::showArrows() {
    const int current = pager_->getCurPage();
    const bool open[] = {current > 0, current + 1 < pager_->getTotalPageNum()};
    for (int side = 0; side < 2; ++side)
        if (arrows_[side])
            arrows_[side]->setBackGroudImage(open[side] ? "ui/equip/fanye.png" : "ui/equip/bunengfanye.png");
}

int BagPages::placeOf(const engine::Node* icon) const {
    // The test for null keeps a null icon from matching the first free place.
    return firstWhere([icon](const TouchIcon* other) { return other && other == icon; });
}

bool BagPages::isEmpty() const {
    return firstWhere([](const TouchIcon* icon) { return icon; }) == none;
}

int BagPages::firstFree() const {
    return firstWhere([](const TouchIcon* icon) { return !icon; });
}

engine::Node* BagPages::frame(int place) const {
    return pager_->getPageLayer(place / onPage_)->childByTag(place % onPage_);
}

// Nearness of the centres decides among the frames that the rectangle touches, not the area
// covered. At equal distance the lower place wins, and none comes back when no frame fits.
int BagPages::under(const engine::Rect& world, bool free) const {
    int best = none;
    float nearest = 0;
    const int first = pager_->getCurPage() * onPage_;
    for (int place = first; place < first + onPage_; ++place) {
        const engine::Rect box = frame(place)->worldBox();
        const float distance = (box.centre() - world.centre()).length();
        if (!box.intersects(world) || free != !iconAt(place) || (best != none && distance >= nearest))
            continue;
        best = place;
        nearest = distance;
    }
    return best;
}

bool BagPages::isSwipe(const engine::Node* icon, const engine::Touch& touch) const {
    const engine::Vec2 way = touch.location() - touch.startLocation();
    // A finger that goes 100 aside and 20 up swipes, as 20 is within 30; 40 up carries the icon
    // instead. Downward ways pass both limits, and an icon from outside the bag is no swipe.
    return placeOf(icon) != none && way.y < highestSwipe && way.y <= leastClimb * std::abs(way.x);
}

// The place must be a real index and free: an icon still there would stay on the sheet, but no
// longer be found through icons_.
void BagPages::put(TouchIcon* icon, int place) {
    icon->setPosition(frame(place)->position());
    frame(place)->parent()->addChild(icon, 1);
    icons_[static_cast<size_t>(place)] = icon;
}

void BagPages::remove(int place) {
    if (TouchIcon* icon = iconAt(place)) icon->removeFromParent();
    icons_[static_cast<size_t>(place)] = nullptr;
}
