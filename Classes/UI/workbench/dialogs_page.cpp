// Everything that comes up over a screen.

#include "Classes/UI/components/page_control.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/sort_choose_layer.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/workbench/pages.h"
#include "engine/app/director.h"

using namespace engine;

namespace workbench {
namespace {

// Builds a grid of buttons, one for each entry of a table, that open dialogs, tips, floating
// texts, panels and a sorting picker. A button calls the page method whose pointer stands in its
// entry. Answers come back on two ways: through the delegate overrides, for dialogs that were
// given the page as their delegate, and through the callback of reportAnswer, which calls the same
// override. Both end in report, which writes to the one label at the top.
constexpr char yesPicture[] = "ui/dialog/goumai.png", noPicture[] = "ui/dialog/quxiao.png";
constexpr char question[] =
    "<f s=24 />Feed <f c=red />three<f c=255,255,255 /> generals of five stars to this horse?";

class DialogsPage : public Node, public QXUIEventDelegate {
  public:
    static DialogsPage* create() { return make<DialogsPage>(); }
    bool init() override {
        report_ = addText(this, "Nothing answered", {412, 700}, {24});
        struct Entry {
            const char* name;
            void (DialogsPage::*open)();
        };
        // The order here is the order on the screen, three entries to a row.
        constexpr Entry entries[] = {
            {"Note", &DialogsPage::note},         {"Message", &DialogsPage::message},
            {"Question", &DialogsPage::question}, {"Small tip", &DialogsPage::smallTip},
            {"Yes or no", &DialogsPage::yesNo},   {"Keep", &DialogsPage::keep},
            {"Priority", &DialogsPage::priority}, {"Choice", &DialogsPage::choice},
            {"Float", &DialogsPage::floatText},   {"Auto hide", &DialogsPage::autoHide},
            {"Panels", &DialogsPage::panel},      {"Sort", &DialogsPage::sort},
        };
        int i = 0;
        for (const Entry& entry : entries) {
            // The division i / 3 is one of whole numbers and gives the row. Entry 7, "Choice", has
            // column 1 and row 2, so it stands at x = 150 + 260 = 410 and y = 600 - 180 = 420.
            const Vec2 at{150.0f + 260 * static_cast<float>(i % 3), 600 - 90 * static_cast<float>(i / 3)};
            // The handler copies the member pointer, because the table is local to init and is
            // gone by the time a button is pressed.
            workbench::addButton(this, entry.name, at, [this, open = entry.open] { (this->*open)(); });
            ++i;
        }
        return true;
    }
    void nodeDialogYesNo(Node*, bool yes) override { report(yes ? "Yes" : "No"); }
    void keyChecked(bool ticked) override { report(ticked ? "Ticked" : "Not ticked"); }
    // Options count from zero, so option 0 is reported as 1.
    void onUISort(int option) override { report("Sorted by option " + std::to_string(option + 1)); }

  private:
    void report(const std::string& text) { report_->setText(text); }
    // For dialogs that take a callback and no delegate. The node is nullptr because
    // nodeDialogYesNo ignores it.
    std::function<void(bool)> reportAnswer() {
        return [this](bool yes) { nodeDialogYesNo(nullptr, yes); };
    }
    // Dialogs stand in the middle of the window, so they belong to the scene and not to this page.
    void show(QuestionDialog* dialog) {
        dialog->setUIDelegate(this);
        director().runningScene()->addChild(dialog, 1);
    }

    void note() { QXDialogTips::popTips("The gate is closed until <f c=golden s=24 />dawn"); }
    void message() { QXDialogTips::popTips("Your bag is full", TipKind::message); }
    void question() {
        QXDialogTips::popTips("Restart the battle?", TipKind::question)->setCloseCallBack(reportAnswer());
    }
    void smallTip() { QXDialogTips::popTips("A small one", TipKind::note, TipFrame::small); }
    void yesNo() { QXYesNoDialog::ask(director().runningScene(), workbench::question, reportAnswer()); }
    void keep() {
        auto* dialog = QXYesNoKeepDialog::create(yesPicture, noPicture);
        dialog->setTitle("Stables");
        dialog->setDialogMsg("Buy another stable for 50 ingots?");
        show(dialog);
    }
    void priority() {
        auto* dialog = QXYesNoPritoryDialog::create("ui/dialog/kuang02.png", yesPicture, noPicture);
        dialog->setTouchPriority(QXDialogTips::defaultPriority);
        dialog->setDialogMsg(workbench::question);
        show(dialog);
    }
    void choice() {
        auto* dialog =
            QXYesNoTxtDialog::create("ui/dialog/bg_zcs.png", "sample/choice_2.png", "sample/choice_1.png");
        dialog->setOptionTexts("<f c=red s=24 />Attack at dawn", "<f c=blue s=24 />Wait for rain");
        show(dialog);
    }
    void floatText() { QXFloatTipsMgr::addFloatText("+120 power", 36, {255, 214, 120}, {612, 300}); }
    void autoHide() { QXFloatTipsMgr::addAutoHideDlg("The enemy has been seen at the northern pass", 10); }
    void panel() {
        Sprite* panel = Sprite::create("ui/dialog/bg_kb.png");
        // The block priority is asked for anew at each opening, and the menu takes one less. "Open
        // another" calls this method again, so panels can pile up, while "Close" pops through
        // QXDialogMgr and needs no pointer to its panel.
        PriorityMenu* menu = PriorityMenu::createWithPriority(
            QXBlockTouchLayer::getBlockPriority() - 1,
            {MenuItem::createText("Open another", 28, [this](MenuItem*) { this->panel(); }),
             MenuItem::createText("Close", 28, [](MenuItem*) { QXDialogMgr::popDialog(); })});
        menu->alignHorizontally(60);
        put(panel, menu, {300, 165});
        // Each panel stands 30 further right and 30 lower than the one before, and after four the
        // places repeat. With panels_ at 5 the remainder is 1, which gives {510, 390}.
        const Vec2 at{480 + 30 * static_cast<float>(panels_ % 4), 420 - 30 * static_cast<float>(panels_ % 4)};
        ++panels_;
        QXDialogMgr::pushDialog(director().runningScene(), panel, at, 1);
    }
    void sort() {
        SortChooseLayer* picker = SortChooseLayer::create(
            {"Stars", "Level", "Attack", "Defence", "Speed", "Name", "Country", "Newest", "Oldest"});
        picker->setDelegate(this);
        director().runningScene()->addChild(picker, 1);
    }

    // A child of this page, made first in init so that it is there before a button can report.
    Label* report_ = nullptr;
    // Panels opened so far. Closing one does not lower it, as it only chooses the next place.
    int panels_ = 0;
};

}  // namespace

Node* dialogsPage() { return DialogsPage::create(); }

}  // namespace workbench
