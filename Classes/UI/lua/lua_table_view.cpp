/*
 * Adds a scroll bar to the engine's table and has a script fill the table through a handler.
 * Reloading or setting a bar runs layOutBar, which sizes bar and track and places them across the
 * scrolling direction. It ends in moveBar, which also runs at each scroll and changes only the
 * place along that direction. moveBar uses the margin and the visibility that layOutBar left, so a
 * layout has to come first.
 */
#include "Classes/UI/lua/lua_table_view.h"

#include <cmath>

namespace {

constexpr int aboveCells = 255;

// One rule for both directions: along which the table scrolls, and across.
struct Axes {
    bool vertical;
    float along(engine::Size size) const { return vertical ? size.height : size.width; }
    float across(engine::Size size) const { return vertical ? size.width : size.height; }
    float along(engine::Vec2 point) const { return vertical ? point.y : point.x; }
    float across(engine::Vec2 point) const { return vertical ? point.x : point.y; }
    // point(0, 20) is {20, 0} in a vertical table and {0, 20} in a horizontal one.
    engine::Vec2 point(float along, float across) const {
        return vertical ? engine::Vec2{across, along} : engine::Vec2{along, across};
    }
    engine::Size size(float along, float across) const {
        return vertical ? engine::Size{across, along} : engine::Size{along, across};
    }
};

Axes axesOf(const engine::ScrollView& view) {
    return {view.direction() != engine::ScrollDirection::horizontal};
}

}  // namespace

LuaTableView* LuaTableView::createWithHandler(LuaEventHandler* handler, engine::Size window,
                                              engine::Node* container) {
    return engine::make<LuaTableView>(handler, window, container);
}

bool LuaTableView::init(LuaEventHandler* handler, engine::Size window, engine::Node* container) {
    if (!TableView::init(handler, window, container)) return false;
    handler_ = handler;
    setDelegate(handler);
    // Comes after the handler is set as source and delegate, since filling the table asks it for
    // the cells.
    reload();
    return true;
}

void LuaTableView::eachKept(const Kept& tell) {
    TableView::eachKept(tell);
    tell(handler_, false);
}

void LuaTableView::reload() {
    TableView::reload();
    layOutBar();
}

void LuaTableView::setScrollBar(engine::NineSlice* bar, engine::NineSlice* track) {
    // The old pair leaves first, so that a second call replaces it.
    for (Part* part : {&track_, &bar_})
        if (part->node) part->node->removeFromParent();
    // A track without a bar is dropped. The sizes are noted now because layOutBar stretches the
    // nodes; measuring them later would take its own result for the picture's size.
    track_ = {bar ? track : nullptr, track ? track->contentSize() : engine::Size()};
    bar_ = {bar, bar ? bar->contentSize() : engine::Size()};
    for (const Part* part : {&track_, &bar_})
        if (part->node) addChild(part->node, aboveCells);
    layOutBar();
}

void LuaTableView::layOutBar() {
    if (!bar_.node) return;
    const Axes axes = axesOf(*this);
    const float window = axes.along(contentSize()), content = axes.along(containerSize());
    const float edge = axes.across(contentSize()) + scrollOffset_;
    // Centres the bar across the track: a track 10 wide and a bar 6 wide give an inset of 2.
    const float inset = track_.node ? (axes.across(track_.size) - axes.across(bar_.size)) / 2 : 0;
    margin_ = track_.node ? (axes.along(track_.size) - axes.along(bar_.size)) / 2 : 0;
    for (const Part* part : {&track_, &bar_}) {
        if (!part->node) continue;
        part->node->setVisible(window < content);
        // In a vertical table the parts hang by their right side, so the edge is where they end.
        part->node->setAnchor(axes.vertical ? engine::Vec2{1, 0} : engine::Vec2{0, 0});
    }
    if (window >= content) return;
    // The bar takes the same share of the window as the window takes of the content: a window of
    // 200 over content of 800 gives 50, and a margin of 2 at both ends leaves 46.
    bar_.node->setContentSize(axes.size(window / content * window - 2 * margin_, axes.across(bar_.size)));
    bar_.node->setPosition(axes.point(0, edge - inset));
    if (track_.node) {
        track_.node->setContentSize(axes.size(window, axes.across(track_.size)));
        track_.node->setPosition(axes.point(0, edge));
    }
    moveBar();
}

void LuaTableView::didScroll() {
    TableView::didScroll();
    moveBar();
}

void LuaTableView::moveBar() {
    if (!bar_.node || !bar_.node->visible()) return;
    const Axes axes = axesOf(*this);
    const float window = axes.along(contentSize()), content = axes.along(containerSize());
    const float scrolled = std::fabs(std::trunc(axes.along(offset())));
    // Runs from 0 at one end to 1 at the other: 150 scrolled, with content 800 and window 200, is
    // 150 / 600 = 0.25. The check for a visible bar guards the division, as the layout hides the
    // bar when the content fits.
    const float part = scrolled / (content - window);
    const auto move = [&](engine::Node* node, float along) {
        node->setPosition(axes.point(along, axes.across(node->position())));
    };
    move(bar_.node, part * (content - axes.along(bar_.node->contentSize())) - margin_);
    // The track is as long as the window, so moving it by the distance scrolled keeps it in view.
    if (track_.node) move(track_.node, scrolled);
}
