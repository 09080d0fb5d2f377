#pragma once
// The pages of a screen side by side at its upper left. The one that is open takes no taps:
//   tabs_ = addTabs(this, {gameText("MAIL_SYSTEM"), gameText("MAIL_OTHERS")},
//                   [this](int tab) { show(tab); });

#include <functional>
#include <string>
#include <vector>

#include "engine/scene/node.h"

class QXButton;

class Tabs : public engine::Node {
  public:
    using Tapped = std::function<void(int tab)>;
    static constexpr engine::Vec2 across{144, 0}, down{0, -70};
    static Tabs* create(const std::vector<std::string>& names, engine::Vec2 step, Tapped tapped);
    bool init(const std::vector<std::string>& names, engine::Vec2 step, Tapped tapped);

    // Counted from 0. A tap alone changes nothing.
    void setOpen(int tab);
    int open() const { return open_; }

  private:
    std::vector<QXButton*> tabs_;
    int open_ = 0;
};

Tabs* addTabs(engine::Node* screen, const std::vector<std::string>& names, Tabs::Tapped tapped, int open = 0);
