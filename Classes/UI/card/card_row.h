#pragma once
// Chosen generals side by side, all of one size. It can be dragged, and tells which one is tapped.

#include <functional>
#include <vector>

#include "Classes/UI/card/wjw_big_scroll_view.h"
#include "Classes/model/model_mgr.h"

class CardRow : public engine::Node, public ScaleScrollDelegate {
  public:
    // Its lower left corner is its position.
    static CardRow* create(engine::Size size, std::function<void(int dbId)> tapped = {}) {
        return engine::make<CardRow>(size, std::move(tapped));
    }
    using Node::init;
    bool init(engine::Size size, std::function<void(int dbId)> tapped);

    // Those of them who are still among the cards.
    void show(const std::vector<int>& ids, const ModelMap<CardModel>& cards);

    void list_Click(int index) override;

  private:
    WjwBigScrollView* strip_ = nullptr;
    std::vector<int> shown_;
    std::function<void(int)> tapped_;
};
