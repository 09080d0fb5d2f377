/*
 * Plays through the dialogs, tips, the option picker and the lists by tapping at fixed points of
 * the screen. The fixture acts as the delegate of all of them and writes each answer down as a
 * word, and taken() returns the words since the last call. A button in the corner lies beneath
 * everything: when it says "beneath", a tap has passed through, and when nothing is heard,
 * something above has caught it. Much of the checking is about answers that come once, and about
 * callbacks or objects that outlive the screen they belong to.
 */
#include <gmock/gmock.h>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/sort_choose_layer.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/app/back_key.h"
#include "engine/base/clock.h"
#include "tests/widgets/widgets_stage.h"

using engine::Vec2;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr Vec2 middle{512, 384}, corner{60, 60};

class Dialogs : public WidgetsStage, public QXUIEventDelegate {
  protected:
    Dialogs() {
        // Put into the scene first, so whatever a test opens lies above it.
        addButton(scene, {"ui/dialog/queren.png", corner}, [this] { note("beneath"); });
    }
    void nodeDialogYesNo(engine::Node*, bool yes) override { note(yes ? "yes" : "no"); }
    void keyChecked(bool ticked) override { note(ticked ? "ticked" : "not ticked"); }
    void onUISort(int option) override { note("sort " + std::to_string(option)); }
    void note(const std::string& what) { heard.push_back(what); }
    std::vector<std::string> taken() { return std::exchange(heard, {}); }
    std::vector<std::string> heard;
};

// The frame is 480 by 250.
constexpr Vec2 okButton{627, 334}, cancelButton{397, 334}, onlyButton{512, 334};

TEST_F(Dialogs, ANoteGoesByItself) {
    QXDialogTips::popTips("Gone soon");
    frame();
    // While the note stands it catches taps everywhere, and a tap does not close it.
    tap(corner);
    seconds(1.6f);
    tap(okButton);
    EXPECT_THAT(taken(), IsEmpty());
    seconds(0.8f);
    EXPECT_TRUE(QXDialogTips::isExist());
    tap(corner);
    // About 2.4 seconds after it came, the note still exists but only fades, and taps go through
    // it again.
    EXPECT_THAT(taken(), ElementsAre("beneath")) << "it only fades";
    seconds(0.2f);
    EXPECT_FALSE(QXDialogTips::isExist());
}

TEST_F(Dialogs, ATipAnswersOnce) {
    QXDialogTips* tip = QXDialogTips::popTips("Sure?", TipKind::question);
    tip->setUIDelegate(this);
    tip->setCloseCallBack([this](bool ok) { note(ok ? "ok" : "cancel"); });
    tap(okButton);
    tap(cancelButton);
    // The delegate is told before the callback. The tap on cancel comes too late, because the
    // first answer has closed the question.
    EXPECT_THAT(taken(), ElementsAre("yes", "ok"));

    seconds(0.5f);
    // A fading tip is taken over for the next text, so the same pointer comes back. Its frame must
    // be fully opaque again, or the new text would fade away with the old one.
    EXPECT_EQ(QXDialogTips::popTips("Energy gained", TipKind::message), tip)
        << "still fading, it is used again";
    EXPECT_EQ(tip->childByTag(9)->opacity(), 255);
    seconds(3);
    // A message waits for its button, unlike a note, which would be gone after 3 seconds.
    EXPECT_TRUE(QXDialogTips::isExist());
    tap(onlyButton);
    // The delegate and the callback belong to one question and are dropped when the tip is reused.
    EXPECT_THAT(taken(), IsEmpty()) << "who asked before is not told";

    QXDialogTips::popTips("Sure?", TipKind::question)->setUIDelegate(this);
    goBack();
    EXPECT_THAT(taken(), ElementsAre("no")) << "the back key";
}

TEST_F(Dialogs, ATipMayAskTheNextQuestion) {
    QXDialogTips::popTips("First?", TipKind::question)->setCloseCallBack([this](bool) {
        // The new question is opened while the first one is still giving its answer. Closing the
        // first afterwards must not close the second or wipe out its callback.
        QXDialogTips::popTips("Second?", TipKind::question)->setCloseCallBack([this](bool) {
            note("second");
        });
    });
    tap(okButton);
    // Longer than a fade takes, so the second question would be gone by now if the end of the
    // first had carried it away.
    seconds(3);
    tap(okButton);
    EXPECT_THAT(taken(), ElementsAre("second"));
}

TEST_F(Dialogs, ANoteWaitsForTheAnswer) {
    QXDialogTips* tip = QXDialogTips::popTips("Sure?", TipKind::question);
    tip->setCloseCallBack([this](bool ok) { note(ok ? "ok" : "cancel"); });
    // A note must not replace an open question, since the answer would then be lost. It is held
    // back and appears in the frame after the answer.
    QXDialogTips::popTips("No network");
    seconds(3);
    EXPECT_EQ(tip->shownText(), "Sure?");
    tap(okButton);
    EXPECT_THAT(taken(), ElementsAre("ok"));
    frame();
    EXPECT_EQ(tip->shownText(), "No network");
    seconds(3);
    EXPECT_FALSE(QXDialogTips::isExist());
}

TEST_F(Dialogs, ATipLeavesWithItsScene) {
    QXDialogTips::popTips("Sure?", TipKind::question);
    engine::director().replaceScene(engine::Scene::create());
    frame();
    // The tip goes with the scene that held it, and isExist must not go on reporting one that has
    // left.
    EXPECT_FALSE(QXDialogTips::isExist());
}

TEST_F(Dialogs, QuestionsAnswerTheirOwnerOnce) {
    struct Case {
        const char* name;
        QuestionDialog* dialog;
        Vec2 yes, no;
    };
    const char yes[] = "ui/dialog/goumai.png", no[] = "ui/dialog/quxiao.png";
    // The sides differ: some dialogs have yes on the right, others on the left. The points
    // therefore belong to each case.
    const Case cases[] = {
        {"standard", QXYesNoDialog::create(), {622, 336}, {402, 336}},
        {"pictures", QXYesNoDialog::create(yes, no), {607, 334}, {417, 334}},
        {"keep", QXYesNoKeepDialog::create(yes, no), {417, 334}, {607, 334}},
        {"high frame",
         QXYesNoPritoryDialog::create("ui/dialog/kuang02.png", yes, no),
         {602, 294},
         {422, 294}},
        {"choice",
         QXYesNoTxtDialog::create("ui/dialog/bg_zcs.png", "sample/choice_2.png", "sample/choice_1.png"),
         {382, 384},
         {642, 384}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        for (const bool answer : {true, false}) {
            // The answer takes the dialog off the screen, and this reference keeps it for the
            // checks that follow.
            const engine::Ref<QuestionDialog> dialog = put(test.dialog);
            tap(corner);
            tap(test.yes);
            // Without a listener the dialog stays open, so that no answer is lost. In the second
            // round this also shows that the delegate of the first has been forgotten.
            EXPECT_TRUE(dialog->parent()) << "nobody is there to be told";
            dialog->setUIDelegate(this);
            tap(answer ? test.yes : test.no);
            EXPECT_FALSE(dialog->parent());
            // The tap on the corner at the start of the round would have added "beneath" if the
            // dialog let it through.
            EXPECT_THAT(taken(), ElementsAre(answer ? "yes" : "no"));
        }
    }
    put(QXYesNoDialog::create())->setUIDelegate(this);
    goBack();
    EXPECT_THAT(taken(), ElementsAre("no")) << "the back key";
}

TEST_F(Dialogs, AnAnswerGrowsUnderTheFinger) {
    const Vec2 yes{622, 336}, beside{745, 336};
    QuestionDialog* dialog = put(QXYesNoDialog::create());
    dialog->onAnswer([this](bool) { note("answered"); });
    // The last child of the dialog is its menu, and the last item in that is the button that the
    // finger presses here.
    const engine::Node* button = dialog->children().back()->children().back();
    const float width = button->worldBox().size.width;
    press(yes);
    EXPECT_GT(button->worldBox().size.width, width);
    move(beside);
    EXPECT_EQ(button->worldBox().size.width, width);
    // The finger went down on the button but lifts beside it, which is no answer.
    lift(beside);
    EXPECT_THAT(taken(), IsEmpty());
}

TEST_F(Dialogs, TheTickBoxTurns) {
    QuestionDialog* dialog = put(QXYesNoKeepDialog::create("ui/dialog/goumai.png", "ui/dialog/quxiao.png"));
    dialog->setUIDelegate(this);
    const Vec2 box{491.5f, 403};
    tap(box);
    tap(box);
    EXPECT_THAT(taken(), ElementsAre("ticked", "not ticked"));
}

TEST_F(Dialogs, PanelsShareOneBlocker) {
    engine::Node *first = put(engine::Node::create()), *second = put(engine::Node::create());
    // Held here because popping takes a panel off its parent, and the same panels are pushed again
    // later.
    const engine::Ref<engine::Node> panels[] = {box(10, 10), box(10, 10), box(10, 10)};
    QXDialogMgr::pushDialog(first, panels[0]);
    QXDialogMgr::pushDialog(second, panels[1]);
    QXDialogMgr::popDialog();
    EXPECT_FALSE(panels[1]->parent());
    // One panel is still open, so the shared blocker has to stay.
    tap(corner);
    EXPECT_THAT(taken(), IsEmpty());
    QXDialogMgr::popDialog();
    // One pop more than there were pushes does nothing.
    QXDialogMgr::popDialog();
    tap(corner);
    EXPECT_THAT(taken(), ElementsAre("beneath"));

    QXDialogMgr::pushDialog(first, panels[0]);
    QXDialogMgr::pushDialog(first, panels[2]);
    // The parent leaves with two panels and the blocker on it, without any pop. The next push must
    // notice this and not count on the old blocker.
    first->removeFromParent();
    QXDialogMgr::pushDialog(second, panels[1]);
    tap(corner);
    EXPECT_THAT(taken(), IsEmpty()) << "the blocker left with its parent, and there is a new one";
    // Also clears the entries whose parent has gone, so the blocker leaves with them.
    QXDialogMgr::popAllDialog();
    tap(corner);
    EXPECT_THAT(taken(), ElementsAre("beneath"));
}

TEST_F(Dialogs, FloatingTipsLeaveNothingBehind) {
    const size_t before = scene->children().size();
    QXFloatTipsMgr::addFloatText("+5", 20, {}, middle);
    // Keeps the text after it has removed itself, so that its last position, 60 above the start,
    // can be read.
    const engine::Ref<engine::Node> text = scene->children().back();
    QXFloatTipsMgr::addAutoHideDlg("Look!", 5);
    seconds(2.2f);
    EXPECT_NEAR(text->position().y, middle.y + 60, 0.01f);
    EXPECT_FALSE(text->parent());
    tap(corner);
    // The hint is still there and takes the tap in place of the button.
    EXPECT_THAT(taken(), IsEmpty());
    seconds(1);
    EXPECT_EQ(scene->children().size(), before);
}

TEST_F(Dialogs, FloatingTipsStayOnTheScreen) {
    for (const float x : {0.0f, 970.0f}) {
        QXFloatTipsMgr::addFloatText("The gem is in its socket.", 24, {}, {x, 650});
        const engine::Rect box = scene->children().back()->worldBox();
        // A text that would stick out is moved inwards until it touches the edge: the left edge at
        // 0 for the first, the right one at 1024 for the second.
        EXPECT_NEAR(x < middle.x ? box.origin.x : 1024 - box.size.width - box.origin.x, 0, 0.01f) << x;
    }
}

// Eleven options give the indexes 0 to 10, and the strip in the middle marks the chosen one. The
// reference allows a test to put the same picker up again after it has closed.
class SortPicker : public Dialogs {
  protected:
    SortPicker() {
        picker = put(SortChooseLayer::create(std::vector<std::string>(11, "option")));
        picker->setDelegate(this);
    }
    // A positive way moves the list up and so brings later options to the strip. The second at the
    // end gives it time to settle on a row.
    void drag(float up) {
        press(middle);
        for (int i = 1; i <= 10; ++i) move(middle + Vec2{0, up * static_cast<float>(i) / 10});
        // Held still, so that it does not glide.
        move(middle + Vec2{0, up});
        lift(middle + Vec2{0, up});
        seconds(1);
    }
    engine::Ref<SortChooseLayer> picker;
};

TEST_F(SortPicker, SnapsAndConfirmsWithATapOnTheStrip) {
    // A row is 62 high, and 200 / 62 is a little over 3, so the list snaps to option 3.
    drag(200);
    EXPECT_THAT(taken(), IsEmpty());
    tap({300, 384});
    EXPECT_TRUE(picker->parent()) << "not on the strip's middle";
    tap(middle);
    EXPECT_THAT(taken(), ElementsAre("sort 3"));
    EXPECT_FALSE(picker->parent());
}

TEST_F(SortPicker, TakesAnyOptionThatIsTapped) {
    constexpr float row = 62;
    tap(middle + Vec2{0, row});
    EXPECT_THAT(taken(), IsEmpty()) << "nothing stands above the first";
    // Two rows below the strip stands option 2. A tap chooses it directly, without scrolling there
    // first.
    tap(middle - Vec2{0, 2 * row});
    EXPECT_THAT(taken(), ElementsAre("sort 2"));
    put(picker.get())->moveToIndx(4);
    tap(middle + Vec2{0, row});
    EXPECT_THAT(taken(), ElementsAre("sort 3"));
}

TEST_F(SortPicker, TakesTheOptionThatItShowsAfterASwingPastAnEnd) {
    picker->moveToIndx(4);
    // From option 4 this goes nearly ten rows on, past the last one, and the list returns to 10.
    // The drag of -400 below does the same at option 0.
    drag(600);
    tap(middle);
    EXPECT_THAT(taken(), ElementsAre("sort 10"));
    seconds(1);
    put(picker.get())->moveToIndx(4);
    drag(-400);
    tap(middle);
    EXPECT_THAT(taken(), ElementsAre("sort 0"));
}

TEST_F(SortPicker, AFingerThatStopsTheListOnlyChoosesWhatThenLiesUnderTheStrip) {
    press(middle);
    for (const float up : {50, 100, 150}) move(middle + Vec2{0, up});
    // Lifted straight after a move, so the list glides on, and two frames later it is still
    // moving.
    lift(middle + Vec2{0, 150});
    frames(2);
    // This tap only stops the glide. It must not choose, because the player could not yet see
    // which row would be under the strip.
    tap(middle);
    EXPECT_THAT(taken(), IsEmpty());
    tap(middle);
    EXPECT_THAT(taken(), ElementsAre("sort 3"));
}

TEST_F(SortPicker, ClosesSilentlyWithATapBeside) {
    tap(corner);
    EXPECT_FALSE(picker->parent());
    EXPECT_THAT(taken(), IsEmpty());
}

TEST_F(SortPicker, NeverConfirmsARowThatDoesNotExist) {
    // An index past the end goes to the last row, so the answer is always an option that exists.
    picker->moveToIndx(99);
    tap(middle);
    EXPECT_THAT(taken(), ElementsAre("sort 10"));
}

TEST_F(Dialogs, AListMakesOnlyTheRowsInSight) {
    std::vector<size_t> filled;
    ListView* list = put(ListView::create({300, 100}, 200, 40, [&](engine::Node* row, size_t i) {
        filled.push_back(i);
        // Rows are used again, so the list must empty one before it is filled. Otherwise old texts
        // would pile up in it.
        EXPECT_TRUE(row->children().empty());
        addText(row, "row", {});
    }));
    EXPECT_THAT(filled, ElementsAre(0, 1, 2));
    list->onTap([this](size_t i) { note(std::to_string(i)); });
    // Row 0 covers y 60 to 100 and row 1 covers 20 to 60, so y 30 is in row 1.
    tap({150, 30});
    EXPECT_THAT(taken(), ElementsAre("1"));
    list->setRows(1);
    EXPECT_FALSE(list->cell(1));
}

// A script may have put them elsewhere.
TEST_F(Dialogs, ButtonsDoNothingOnceWhatTheyWereMadeForHasGone) {
    const char yes[] = "ui/dialog/goumai.png", no[] = "ui/dialog/quxiao.png";
    // These references keep the buttons alive after their dialogs have gone, as a script holding
    // them would.
    std::vector<engine::Ref<engine::MenuItem>> items;
    for (QuestionDialog* dialog : std::initializer_list<QuestionDialog*>{
             QXYesNoKeepDialog::create(yes, no),
             QXYesNoTxtDialog::create("ui/dialog/bg_zcs.png", "sample/choice_2.png",
                                      "sample/choice_1.png")}) {
        dialog->onAnswer([this](bool) { note("answered"); });
        for (const auto& menu : dialog->children())
            for (const auto& part : menu->children())
                if (auto* item = dynamic_cast<engine::MenuItem*>(part.get())) items.emplace_back(item);
    }
    engine::Node *panel = engine::Node::create(), *inner = engine::Node::create();
    panel->addChild(inner);
    addButton(inner, {yes, corner}, [this] { note("tapped"); });
    put(panel);
    // The button was made while its node stood inside the panel. Moved elsewhere it still works,
    // as long as that panel exists.
    inner->removeFromParent();
    put(inner);
    tap(corner);
    EXPECT_THAT(taken(), ElementsAre("tapped"));
    panel->removeFromParent();
    frame(1);
    EXPECT_EQ(items.size(), 6u);
    // Called directly, without any touch. The handlers must notice that their dialog is gone and
    // do nothing.
    for (const auto& item : items) item->activate();
    tap(corner);
    // The moved button is still in the corner and takes the tap, so even the one beneath stays
    // silent. Its own action ended with the panel.
    EXPECT_THAT(taken(), IsEmpty());
}

TEST_F(Dialogs, AListFillsUpWithRowsThatNobodyCanTap) {
    size_t filled = 0;
    ListView* list = put(ListView::create({300, 100}, 1, 40, [&](engine::Node*, size_t) { ++filled; }));
    list->showAtLeast(2);
    list->onTap([this](size_t i) { note(std::to_string(i)); });
    // One real row is filled up to two, so cell 1 exists and cell 2 does not.
    ASSERT_TRUE(list->cell(1));
    EXPECT_FALSE(list->cell(2));
    filled = 0;
    list->setRows(1);
    // The filler is called for the real row alone, because there is no data for the others.
    EXPECT_EQ(filled, 1u);
    // Falls on the empty row, which covers y 20 to 60.
    tap({150, 40});
    EXPECT_THAT(taken(), IsEmpty());
    addButton(scene, {"ui/dialog/queren.png", middle}, [this] { note("beside"); });
    // The second finger holds a button while the first one taps row 0. Choosing the row cancels
    // the other touch, so lifting it calls nothing.
    press(middle, 1);
    tap({150, 80});
    lift(middle, 1);
    EXPECT_THAT(taken(), ElementsAre("0")) << "what the other finger held was for the row chosen before";
}

TEST_F(Dialogs, AListThatHasMovedRestsAMomentWhateverTheClockSays) {
    ListView* list = put(ListView::create({300, 100}, 5, 40, [](engine::Node*, size_t) {}));
    engine::clock().script(2000000, 0);
    list->scrollTo(2);
    EXPECT_TRUE(list->hasJustMoved());
    // The clock has gone back since the move. A difference below zero must count as over, or the
    // list would refuse taps until the old time came round again.
    engine::clock().script(1000000, 0);
    EXPECT_FALSE(list->hasJustMoved());
    // Other tests share this clock, so it has to run normally again.
    engine::clock().followSystem();
}

TEST_F(Dialogs, AListAsksForMoreWhenItsEndIsPulledUp) {
    ListView* list = put(ListView::create({300, 100}, 5, 40, [](engine::Node*, size_t) {}));
    list->onPastEnd([this] { note("more"); });
    // Ten equal moves, then two seconds, so that any glide or spring back is over before the next
    // pull.
    const auto pull = [this](float way) {
        press({150, 50});
        for (int i = 1; i <= 10; ++i) move({150, 50 + way * static_cast<float>(i) / 10});
        lift({150, 50 + way});
        seconds(2);
    };
    // Five rows of 40 in a view of 100 leave 100 to scroll. A way of 90 stays within that, and 160
    // goes past the end.
    pull(90);
    EXPECT_THAT(taken(), IsEmpty()) << "still within the list";
    pull(160);
    EXPECT_THAT(taken(), ElementsAre("more"));
    pull(-40);
    pull(-300);
    EXPECT_THAT(taken(), IsEmpty()) << "the other end";
}

}  // namespace
