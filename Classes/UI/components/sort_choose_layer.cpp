/*
 * Shows a scrolling list of options behind which a strip marks the middle row. The scroll offset
 * and selected_ belong together: an offset of selected_ rows puts that option in the middle, and
 * moveToIndx sets both. A touch on the list counts as a tap only if it finds the list at rest and
 * doesn't drag it; its place then gives the option for toSort, which tells the delegate and closes
 * the layer.
 */
#include "Classes/UI/components/sort_choose_layer.h"

#include "engine/app/director.h"
#include "engine/render/sprite.h"
#include "engine/text/label.h"

namespace {

constexpr engine::Size optionSize{200, 62};
// Three whole options above the strip and three below it.
constexpr engine::Size listSize{800, 7 * optionSize.height};
// The part of the strip that confirms.
constexpr float confirmFrom = 0.2f, confirmWidth = 0.5f;
constexpr int listPriority = QXBlockTouchLayer::getBlockPriority() - 13;

}  // namespace

SortChooseLayer* SortChooseLayer::create(const std::vector<std::string>& options) {
    return engine::make<SortChooseLayer>(options);
}

// Fails before anything is added. Past this check there is at least one option, which the clamp in
// moveToIndx relies on.
bool SortChooseLayer::init(const std::vector<std::string>& options) {
    engine::Sprite* panel = engine::Sprite::create("ui/wujiangwu/caidan.png");
    engine::Sprite* strip = engine::Sprite::create("ui/wujiangwu/tiaozi.png");
    if (options.empty() || !panel || !strip) return false;
    const engine::Vec2 centre = engine::windowCentre();
    for (engine::Sprite* picture : {panel, strip}) {
        picture->setPosition(centre);
        addChild(picture);
    }
    const engine::Rect box = strip->boundingBox();
    // With a strip 300 wide that begins at x 100, taps count from 160 to 310.
    strip_ = {box.left() + box.size.width * confirmFrom, box.bottom(), box.size.width * confirmWidth,
              box.size.height};
    addOptions(options, centre);
    return QXBlockTouchLayer::init();
}

// Option i lies i rows below the middle, so scrolling by i * 62 brings it there. The container is
// never lower than the list: 3 options need 186 but get 434.
void SortChooseLayer::addOptions(const std::vector<std::string>& options, engine::Vec2 centre) {
    const engine::Vec2 underStrip{listSize.width / 2, listSize.height / 2};
    options_ = static_cast<int>(options.size());
    list_ = QXScrollView::create(listSize);
    list_->setDirection(engine::ScrollDirection::vertical);
    list_->setDelegate(this);
    list_->setPosition(centre - underStrip);
    list_->setTouchPriority(listPriority);
    const float height = optionSize.height * static_cast<float>(options_);
    list_->setContainerSize({0, std::max(height, listSize.height)});
    addChild(list_);

    for (int i = 0; i < options_; ++i) {
        engine::Label* label = engine::Label::create(
            options[i], {"serif", 20, optionSize, engine::Align::centre, engine::VerticalAlign::centre});
        label->setPosition(underStrip - engine::Vec2{0, optionSize.height * static_cast<float>(i)});
        list_->addChild(label, 0, i + 1);
    }
}

void SortChooseLayer::moveToIndx(int option) {
    selected_ = std::clamp(option, 0, options_ - 1);
    list_->setOffset({0, optionSize.height * static_cast<float>(selected_)});
}

// The delegate may drop this layer while it is being told, so the reference keeps it alive until
// removeFromParent is done.
void SortChooseLayer::toSort(int option) {
    const engine::Ref<SortChooseLayer> self(this);
    if (auto delegate = delegate_.hold()) delegate->onUISort(option);
    removeFromParent();
}

void SortChooseLayer::touchEnded(engine::Touch* touch) {
    if (!isTouchInNodeArea(touch, list_)) removeFromParent();
}

bool SortChooseLayer::scrollViewccTouchBegin(engine::Touch*) {
    // The exact comparison works because moveToIndx sets the offset from this same product. A list
    // still on the move differs from it, and the touch then only stops it.
    tap_ = list_->offset().y == optionSize.height * static_cast<float>(selected_);
    return true;
}

void SortChooseLayer::scrollViewccTouchMove(engine::Touch*) { tap_ = tap_ && !list_->dragging(); }

void SortChooseLayer::scrollViewccTouchEnd(engine::Touch* touch) {
    if (!tap_) return;
    const engine::Vec2 at = toNode(touch);
    if (at.x < strip_.left() || at.x > strip_.right()) return;
    // Measured from the upper edge of the middle row. With the centre at 384, a tap at 300 gives
    // 115, or row 1, the option after the selected one. A tap above the middle row gives a
    // negative number, which floor takes to -1 where a bare cast would give 0.
    const float below = engine::windowCentre().y + optionSize.height / 2 - at.y;
    const int option = selected_ + static_cast<int>(std::floor(below / optionSize.height));
    if (option >= 0 && option < options_) toSort(option);
}

void SortChooseLayer::stopdeaccelerateScrolling(QXScrollView*) {
    const int y = static_cast<int>(list_->offset().y), row = static_cast<int>(optionSize.height);
    // What lies under the strip is what a tap on it chooses, also after a swing past the ends. Only a list
    // back at its very start has changed nothing.
    moveToIndx(y == 0 ? selected_ : y / row);
}
