/*
 * Hangs the pages side by side on a strip inside a clipping window, and turns them by moving the
 * strip. The first finger drags it; when that finger lifts, the length of the swipe decides which
 * page moveToPage() glides to, and moveEnded() reports the arrival. Whenever the current page or
 * the number of pages changes, updatePageActive() tells the pages and the dots. QXPagedLayer fills
 * itself from its data source on entering the screen.
 */
#include "Classes/UI/components/qx_page_layer.h"

#include <algorithm>
#include <cmath>

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "engine/action/actions.h"
#include "engine/render/clip.h"
#include "engine/render/sprite.h"

namespace {

// Fast at first, so that a page follows the finger that threw it.
constexpr float easing = 1.8f;
// On pages with something to tap, a finger that stays within this many points is tapping.
constexpr float tapLeeway = 20;

}  // namespace

QXPagePointCursorLayer* QXPagePointCursorLayer::create(const std::string& dot, const std::string& litDot,
                                                       int gap) {
    return engine::make<QXPagePointCursorLayer>(dot, litDot, gap);
}

bool QXPagePointCursorLayer::init(const std::string& dot, const std::string& litDot, int gap) {
    dot_ = dot;
    litDot_ = litDot;
    gap_ = gap;
    return true;
}

// Builds all dots anew, so it serves for a changed number as well as for a changed page.
void QXPagePointCursorLayer::show(int pages, int current) {
    constexpr int most = 100;  // scripts may ask for any number
    pages = pages_ = std::min(pages, most);
    current_ = current;
    removeAllChildren();
    if (pages < 2) return;
    const auto put = [&](const std::string& picture, int page) {
        engine::Sprite* sprite = engine::Sprite::create(picture);
        if (!sprite) return;
        // Centres the row on the node: with a gap of 50, three dots stand at -50, 0 and 50, two at
        // -25 and 25.
        sprite->setPosition({static_cast<float>((2 * page - pages + 1) * gap_) / 2, 0});
        addChild(sprite);
    };
    for (int page = 0; page < pages; ++page) put(dot_, page);
    // Added last, so that it covers the plain dot in the same place.
    put(litDot_, current);
}

// A clip that can be switched off. Drawing and clipBox() must follow the same flag, or what is
// seen and what counts as cut off would differ.
class QXPageLayer::Window : public engine::ClipNode {
  public:
    static Window* create() { return engine::make<Window>(); }
    void visit(engine::Renderer& renderer, const engine::Affine& parent) override {
        clips ? ClipNode::visit(renderer, parent) : Node::visit(renderer, parent);
    }
    std::optional<engine::Rect> clipBox() const override {
        return clips ? ClipNode::clipBox() : std::nullopt;
    }
    bool clips = true;
};

int QXPageLayer::m_page = 0;

QXPageLayer* QXPageLayer::create(float pageWidth, float pageHeight) {
    return engine::make<QXPageLayer>(pageWidth, pageHeight);
}

bool QXPageLayer::init(float pageWidth, float pageHeight) {
    pageWidth_ = pageWidth;
    // A quarter of the page: at a width of 640, a swipe must be longer than 160.
    setSwitchDistance(static_cast<int>(pageWidth) / 4);
    window_ = Window::create();
    addChild(window_);
    strip_ = engine::Node::create();
    window_->addChild(strip_);
    setTouchRect({0, 0, pageWidth, pageHeight});
    setClipRect(getTouchRect());
    setTouchEnabled(true);
    return true;
}

void QXPageLayer::setClip(bool clips) { window_->clips = clips; }

// The strip is a child of the window, so it has to move against it: a window that goes from 0 to
// 10 sends the strip from 0 to -10. setPage() and moveToPage() subtract the window's position for
// the same reason.
void QXPageLayer::setClipRect(const engine::Rect& rect) {
    window_->setContentSize(rect.size);
    // The strip stays where it is.
    strip_->setPosition(strip_->position() + window_->position() - rect.origin);
    window_->setPosition(rect.origin);
}

void QXPageLayer::addPage(engine::Node* page) {
    if (!page) return;
    if (std::exchange(left_, false)) removeAllPages();
    strip_->addChild(page);
    if (page->parent() != strip_) return;  // a script may hand in what holds this very layer
    // The page keeps its own offset within its place. It is not in pages_ yet, so their number is
    // its index: with a width of 300 and a padding of 10, the third page is moved by 620.
    page->setPosition(page->position() + engine::Vec2{placeOf(getTotalPageNum()), 0});
    pages_.emplace_back(page);
    updatePageActive();
}

void QXPageLayer::removeAllPages() {
    // The list is emptied first, so that code run by a page's removal finds no half-removed pages;
    // the references in `gone` keep them alive until the loop is done.
    const auto gone = std::exchange(pages_, {});
    current_ = 0;
    for (const auto& page : gone) page->removeFromParent();
    updatePageActive();
}

engine::Node* QXPageLayer::getPageLayer(int page) const {
    return page >= 0 && page < getTotalPageNum() ? pages_[static_cast<size_t>(page)].get() : nullptr;
}

int QXPageLayer::nearest(int page) const { return std::clamp(page, 0, std::max(getTotalPageNum() - 1, 0)); }

void QXPageLayer::setPage(int page) {
    current_ = nearest(page);
    // A turn still under way would go on to move the strip away from here.
    strip_->stopAllActions();
    strip_->setPosition(engine::Vec2{-placeOf(current_), 0} - window_->position());
    updatePageActive();
}

void QXPageLayer::moveToPage(int page) {
    current_ = m_page = nearest(page);
    strip_->stopAllActions();
    if (getMoveSpeed() > 0) {
        const engine::Vec2 target = engine::Vec2{-placeOf(current_), 0} - window_->position();
        // The speed is constant for any distance: 300 points at 1500 a second take 0.2 seconds. A
        // drag has covered part of the way already, so its turn is shorter.
        const float seconds = std::abs(target.x - strip_->position().x) / static_cast<float>(getMoveSpeed());
        strip_->runAction(engine::sequence({engine::easeOut(engine::moveTo(seconds, target), easing),
                                            engine::call([this] { moveEnded(); })}));
    }
    updatePageActive();
}

void QXPageLayer::moveEnded() {
    // Only now, after the glide, can a touch count as a click again.
    scrolling_ = false;
    if (auto delegate = delegate_.hold()) delegate->onMoveEnded(this);
}

void QXPageLayer::updatePageActive() {
    // A copy, because setPageActive() is virtual and may add or remove pages during the loop.
    const auto pages = pages_;
    for (size_t i = 0; i < pages.size(); ++i)
        if (auto* page = dynamic_cast<QXPageEntityLayer*>(pages[i].get()))
            page->setPageActive(static_cast<int>(i) == current_);
    if (dots_) dots_->show(getTotalPageNum(), current_);
}

void QXPageLayer::setPagePointCursor(const std::string& dot, const std::string& litDot, engine::Vec2 position,
                                     int gap) {
    if (dots_) dots_->removeFromParent();
    dots_ = QXPagePointCursorLayer::create(dot, litDot, gap);
    dots_->setPosition(position);
    addChild(dots_, 1);
    dots_->show(getTotalPageNum(), current_);
}

void QXPageLayer::onEnter() {
    // One step ahead of the touchable sprites, but without swallowing, so that they still get
    // their taps; touchMoved() takes the touch over once it is a swipe.
    if (swipesFirst_)
        setTouchPriority(priorityWithin(this, QXTouchAbleSprite::defaultPriority) - 1, false);
    else
        setTouchPriority(priorityWithin(this, touchPriority()), swallowsTouches());
    Layer::onEnter();
}

void QXPageLayer::onLeave() {
    Layer::onLeave();
    // The end of this touch may never be reported here, and then no later finger would be
    // accepted.
    finger_ = noFinger;
    left_ = true;
}

bool QXPageLayer::touchBegan(engine::Touch* touch) {
    return visibleInTree() && getTouchRect().contains(toNode(touch)) && take(touch);
}

bool QXPageLayer::take(const engine::Touch* touch) {
    // Further fingers are held back too, but since their ids differ from finger_, they move
    // nothing.
    if (finger_ == noFinger) finger_ = touch->id();
    return true;
}

void QXPageLayer::touchMoved(engine::Touch* touch) {
    if (swipesFirst_) {
        // Measured from where the touch began. The strip then follows the latest movement only,
        // and so stays behind the finger by what was passed over here.
        if ((touch->location() - touch->startLocation()).length() < tapLeeway) return;
        engine::touches().takeOver(this, touch);
    }
    if (touch->id() != finger_) return;
    strip_->stopAllActions();
    strip_->setPosition(strip_->position() + engine::Vec2{touch->delta().x, 0});
    if (std::exchange(scrolling_, true)) return;
    if (auto delegate = delegate_.hold()) delegate->onPageLayerStartToScroll(this);
}

void QXPageLayer::touchEnded(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    // The pages and the delegate run their own code below, which may let go of this layer.
    const engine::Ref<QXPageLayer> self(this);
    // From start to end, whatever the way between: with a switch distance of 160, -161 leads to
    // the next page, 161 to the one before, and 160 back to the current one. At either end
    // moveToPage() keeps to the pages there are.
    const int moved = static_cast<int>(touch->location().x - touch->startLocation().x);
    const bool turns = std::abs(moved) > getSwitchDistance();
    moveToPage(current_ + (!turns ? 0 : moved < 0 ? 1 : -1));
    // A drag too short to turn the page is still no click.
    if (scrolling_) return;
    if (auto delegate = delegate_.hold()) delegate->onPageClick(this, current_);
}

void QXPageLayer::touchCancelled(engine::Touch* touch) {
    if (touch->id() != finger_) return;
    finger_ = noFinger;
    moveToPage(current_);
}

QXPagedLayer* QXPagedLayer::node(float pageWidth, float pageHeight) {
    // The swipe must be longer than this, so 40 points turn the page.
    constexpr int shortSwipe = 39, aheadOfScreens = -128;
    auto* layer = engine::make<QXPagedLayer>(pageWidth, pageHeight);
    layer->setSwitchDistance(shortSwipe);
    layer->setTouchPriority(aheadOfScreens, false);
    layer->setClip(false);
    return layer;
}

void QXPagedLayer::onEntered() {
    QXPageLayer::onEntered();
    const auto source = source_.hold();
    if (!source) return;
    // The source is asked anew at each entry, so pages from an earlier showing must go first.
    removeAllPages();
    const int pages = source->getPagesCount(this);
    for (int i = 0; i < pages; ++i) addPage(source->layerOfPageIndex(this, i));
    setPage(0);
}

bool QXPagedLayer::touchBegan(engine::Touch* touch) {
    if (!touchRect_) return QXPageLayer::touchBegan(touch);
    // The rectangle is in window coordinates, hence the touch is not converted to those of the
    // node.
    return visibleInTree() && touchRect_->contains(touch->location()) && take(touch);
}
