/*
 * Lays out a row or column of tab buttons and marks one as open. A tap only reports its position
 * to the owner, who shows the page and calls setOpen to move the mark.
 */
#include "Classes/UI/components/tabs.h"

#include "Classes/UI/components/screen_parts.h"

namespace {

constexpr float textRoom = 126;
constexpr engine::Vec2 firstAt{92, 722};

}  // namespace

Tabs* Tabs::create(const std::vector<std::string>& names, engine::Vec2 step, Tapped tapped) {
    return engine::make<Tabs>(names, step, std::move(tapped));
}

bool Tabs::init(const std::vector<std::string>& names, engine::Vec2 step, Tapped tapped) {
    for (const std::string& name : names) {
        const int tab = static_cast<int>(tabs_.size());
        const auto open = [tapped, tab] {
            engine::touches().cancelOthers();  // what they hold may be for another tab then
            tapped(tab);
        };
        QXButton* button =
            addButton(this, {"ui/public/page_tab.png", step * static_cast<float>(tab), tab}, open);
        // The text is a child of the button, so its place is in the button's own coordinates.
        const engine::Vec2 middle = engine::Rect({}, button->contentSize()).centre();
        shrinkToFit(addText(button, name, middle, look::heading.sized(22)), textRoom);
        tabs_.push_back(button);
    }
    setOpen(0);
    return true;
}

// Finds the button by its tag, which init sets to the position. A number outside the tabs leaves
// all of them enabled and none marked.
void Tabs::setOpen(int tab) {
    open_ = tab;
    for (QXButton* button : tabs_) {
        const bool opened = button->tag() == tab;
        button->setEnabled(!opened);
        button->setBackGroudImage(opened ? "ui/public/page_tab_on.png" : "ui/public/page_tab.png");
    }
}

Tabs* addTabs(engine::Node* screen, const std::vector<std::string>& names, Tabs::Tapped tapped, int open) {
    Tabs* tabs = Tabs::create(names, Tabs::across, std::move(tapped));
    // Replaces the first tab that init has marked, without calling the handler.
    tabs->setOpen(open);
    tabs->setPosition(firstAt);
    screen->addChild(tabs, 1);
    return tabs;
}
