/*
 * Both tab rows build their items through tabItem, number them by tag and mark the choice by
 * disabling the item whose tag matches. PageControl tags from 1 and only reports a tap, so the
 * picture changes once its owner calls setIndex. PageViewControl tags from 0 and does the whole
 * switch in setIndex, which its taps call. PriorityMenu settles its touch priority as it enters
 * the scene.
 */
#include "Classes/UI/components/page_control.h"

#include "Classes/UI/components/qx_block_touch_layer.h"
#include "Classes/UI/components/screen_parts.h"
#include "engine/render/sprite.h"

namespace {

engine::MenuItem* tabItem(const TabPictures& pictures, int tag, std::function<void()> tapped) {
    engine::MenuItem* item = engine::MenuItem::create(
        engine::Sprite::create(pictures.normal), engine::Sprite::create(pictures.selected),
        engine::Sprite::create(pictures.selected), [tapped = std::move(tapped)](engine::MenuItem*) {
            engine::touches().cancelOthers();
            tapped();
        });
    item->setTag(tag);
    return item;
}

// The selected tab is off, which shows its selected picture. A script may have added something else.
void select(const engine::Menu& menu, int tag) {
    // A tag that no tab has leaves them all enabled: PageControl::setIndex(-1) asks for tag 0,
    // which init gives to none.
    for (const auto& child : menu.children())
        if (auto* tab = dynamic_cast<engine::MenuItem*>(child.get())) tab->setEnabled(tab->tag() != tag);
}

}  // namespace

PriorityMenu* PriorityMenu::createWithPriority(int priority, const std::vector<engine::MenuItem*>& items) {
    auto* menu = engine::make<PriorityMenu>();
    for (engine::MenuItem* item : items) menu->addChild(item);
    menu->setTouchPriority(priority);
    return menu;
}

void PriorityMenu::onEnter() {
    // The ancestors are known only now. The result replaces the menu's own priority, so a menu
    // lowered once stays lowered when it enters again elsewhere.
    setTouchPriority(priorityWithin(this, touchPriority()));
    Menu::onEnter();
}

PageControl* PageControl::create(const std::vector<TabPictures>& tabs, float spacing) {
    return engine::make<PageControl>(tabs, spacing);
}

bool PageControl::init(const std::vector<TabPictures>& tabs, float spacing) {
    menu_ = PriorityMenu::createWithPriority(engine::Menu::defaultPriority);
    int tag = 0;
    for (const TabPictures& pictures : tabs) {
        ++tag;
        menu_->addChild(tabItem(pictures, tag, whileOnStage(this, [this, tag] { tapped(tag); })));
    }
    menu_->alignHorizontally(spacing);
    addChild(menu_);
    setIndex(0);
    return true;
}

void PageControl::setIndex(int index) { select(*menu_, index + 1); }

void PageControl::tapped(int tag) {
    // Stored first, so that getIndex() already gives the new tab inside indxClick.
    tapped_ = tag;
    if (auto delegate = delegate_.hold()) delegate->indxClick(tag);
}

PageViewControl* PageViewControl::create(std::vector<PageViewControlSubTab> tabs) {
    return engine::make<PageViewControl>(std::move(tabs));
}

bool PageViewControl::init(std::vector<PageViewControlSubTab> tabs) {
    // Must be filled before setIndex(0), which checks against its size. With no tabs that call
    // returns at once, and getCunSubTab() must not be called, as its at() would throw.
    tabs_ = std::move(tabs);
    menu_ = PriorityMenu::createWithPriority(engine::Menu::defaultPriority);
    int tag = 0;
    for (const PageViewControlSubTab& tab : tabs_) {
        engine::MenuItem* item =
            tabItem(tab.pictures, tag, whileOnStage(this, [this, tag] { setIndex(tag); }));
        item->setPosition(tab.position);
        menu_->addChild(item);
        ++tag;
    }
    addChild(menu_);
    setIndex(0);
    return true;
}

void PageViewControl::setIndex(int index) {
    if (index < 0 || index >= static_cast<int>(tabs_.size())) return;
    index_ = index;
    if (auto delegate = delegate_.hold()) delegate->indxClick(index);
    // Reads index_ and not the argument, because the delegate may have called setIndex itself; the
    // later choice then stands.
    select(*menu_, index_);
    for (const PageViewControlSubTab& tab : tabs_) {
        // tabs_ holds a Ref to the view, so it outlives its removal. A view that two tabs share is
        // taken off here and put back below.
        if (tab.view && &tab != &getCunSubTab()) tab.view->removeFromParent();
    }
    if (engine::Layer* view = getCunSubTab().view; view && view->parent() != this) {
        view->removeFromParent();
        addChild(view);
    }
}
