/*
 * Builds a scene with a column of tabs on the left and one page at a time to the right of it. A
 * table pairs each tab's name with the function that creates its page, and the index in that table
 * serves as the tab's tag and as the argument of showPage. The tabs have to exist before the first
 * showPage, which colours them. A page is created anew each time it is chosen, so it keeps nothing
 * from an earlier visit.
 */
#include "Classes/UI/workbench/workbench.h"

#include "Classes/UI/workbench/pages.h"
#include "engine/app/director.h"
#include "engine/render/sprite.h"

namespace {

struct Page {
    const char* name;
    engine::Node* (*create)();
};

// The order here is the order of the tabs from the top, and the first entry is the page shown by
// default.
constexpr Page pages[] = {
    {"Pictures", workbench::picturesPage}, {"Text", workbench::textPage},
    {"Motion", workbench::motionPage},     {"Touch", workbench::touchPage},
    {"Controls", workbench::controlsPage}, {"Typing", workbench::typingPage},
    {"Lists", workbench::listsPage},       {"Device", workbench::devicePage},
    {"Buttons", workbench::buttonsPage},   {"Markup", workbench::markupPage},
    {"Numbers", workbench::numbersPage},   {"Fields", workbench::fieldsPage},
    {"Dialogs", workbench::dialogsPage},   {"Chat", workbench::chatPage},
    {"Owned", workbench::ownedPage},       {"Icons", workbench::iconsPage},
    {"Pages", workbench::pagesPage},       {"Gains", workbench::gainsPage},
    {"Results", workbench::resultsPage},   {"Look", workbench::lookPage},
    {"Picker", workbench::pickerPage},     {"Heroes", workbench::generalsPage},
};

// The tabs go down in steps of 34 from 746, so the last of the 22 stands at 746 - 21 * 34 = 32.
// One more would be centred at -2, off the bottom edge.
constexpr float tabWidth = 200, tabHeight = 34, firstTab = 746;
constexpr engine::Colour chosen{255, 214, 120}, resting{255, 255, 255};
constexpr engine::ColourA veil{14, 16, 26, 150};

}  // namespace

Workbench* Workbench::create(size_t page) { return engine::make<Workbench>(page); }

bool Workbench::init(size_t page) {
    // Without the picture the scene still works, only with no background under the veil.
    if (engine::Sprite* background = engine::Sprite::create("ui/public/bg2.jpg")) {
        background->setPosition(engine::windowCentre());
        addChild(background);
    }
    addChild(engine::ColourLayer::create(veil));
    tabs_ = engine::Node::create();
    // Order 1 keeps the tabs above the pages, which showPage adds later at the default order.
    addChild(tabs_, 1);
    for (size_t i = 0; i < std::size(pages); ++i) {
        const engine::Vec2 at{tabWidth / 2, firstTab - tabHeight * static_cast<float>(i)};
        workbench::addButton(tabs_, pages[i].name, at, [this, i] { showPage(i); },
                             {tabWidth - 20, tabHeight - 4})
            ->setTag(static_cast<int>(i));
    }
    showPage(page);
    return true;
}

// The page has to be an index into the table, 0 to 21. On the first call there is no former page
// to remove.
void Workbench::showPage(size_t page) {
    if (page_) page_->removeFromParent();
    page_ = pages[page].create();
    // Moved right by the width of the tabs, so a page of 824 ends at 1024.
    page_->setPosition({tabWidth, 0});
    addChild(page_);
    // Goes through all the tabs, so that the one chosen before returns to its resting colour.
    for (const auto& tab : tabs_->children())
        tab->setColour(tab->tag() == static_cast<int>(page) ? chosen : resting);
}
