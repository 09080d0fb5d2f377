#pragma once
// Tabs. PageControl is a row that reports taps and leaves the choice to its owner; PageViewControl shows the
// view that belongs to the chosen tab.

#include <string>
#include <vector>

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "engine/ui/menu.h"

struct TabPictures {
    std::string normal, selected;
};

// A menu that a dialog's blocker does not keep touches from.
class PriorityMenu : public engine::Menu {
  public:
    static PriorityMenu* createWithPriority(int priority, const std::vector<engine::MenuItem*>& items = {});
    void onEnter() override;
};

class PageControl : public engine::Layer {
  public:
    // Centred on its position, the first tab selected.
    static PageControl* create(const std::vector<TabPictures>& tabs, float spacing);
    bool init(const std::vector<TabPictures>& tabs, float spacing);

    // Told indxClick(1 for the first tab).
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    // Shows the tab as selected, counted from 0; it takes no taps then.
    void setIndex(int index);
    // Of the tab tapped last, counted from 1; 0 before.
    int getIndex() const { return tapped_; }
    void setHandlerPriority(int priority) { menu_->setTouchPriority(priority); }

  private:
    void tapped(int tag);

    UIListener delegate_;
    engine::Menu* menu_ = nullptr;
    int tapped_ = 0;
};

struct PageViewControlSubTab {
    TabPictures pictures;
    engine::Vec2 position;
    engine::Ref<engine::Layer> view;  // may be null
};

class PageViewControl : public engine::Layer {
  public:
    static PageViewControl* create(std::vector<PageViewControlSubTab> tabs);
    bool init(std::vector<PageViewControlSubTab> tabs);

    // Told indxClick(0 for the first tab) of every choice from now on.
    void setUIDelegate(QXUIEventDelegate* delegate) { delegate_ = delegate; }
    // Counted from 0; others than there are change nothing.
    void setIndex(int index);
    int getIndex() const { return index_; }
    // The chosen one.
    const PageViewControlSubTab& getCunSubTab() const { return tabs_.at(static_cast<size_t>(index_)); }

  private:
    UIListener delegate_;
    std::vector<PageViewControlSubTab> tabs_;
    engine::Menu* menu_ = nullptr;
    int index_ = 0;
};
