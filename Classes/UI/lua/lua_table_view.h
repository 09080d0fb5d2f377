#pragma once
// A table that a script fills, with a scroll bar of its own. Bar and track lie in the scrolled content and
// keep to the window's edge.

#include "Classes/UI/lua/lua_event_handler.h"
#include "engine/render/nine_slice.h"

class LuaTableView : public engine::TableView {
  public:
    // The container may be null.
    static LuaTableView* createWithHandler(LuaEventHandler* handler, engine::Size window,
                                           engine::Node* container);
    using TableView::init;
    bool init(LuaEventHandler* handler, engine::Size window, engine::Node* container);

    void reloadData() { reload(); }
    void reload() override;
    // The track may be missing, and both.
    void setScrollBar(engine::NineSlice* bar, engine::NineSlice* track);
    // How far beyond the window's edge they lie, from the next layout on.
    void setScrollOffset(float offset) { scrollOffset_ = offset; }
    void eachKept(const Kept& tell) override;

  protected:
    void didScroll() override;

  private:
    struct Part {
        engine::Ref<engine::NineSlice> node;
        engine::Size size;  // of its picture, which the layout stretches
    };
    void layOutBar();
    void moveBar();

    engine::Ref<LuaEventHandler> handler_;
    Part bar_, track_;
    float scrollOffset_ = 0, margin_ = 0;
};
