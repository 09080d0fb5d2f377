/*
 * Types into text fields through the shared input method, the way the system would, and watches
 * the text, the shown text and what the delegate is told. Input goes to the field that has the
 * keyboard open; its delegate may forbid opening and closing, or take the text for itself. Later
 * cases send SDL events, notices about the keyboard and touches beside it. As the input method,
 * keyboard and notices are shared by all tests, the fixture closes its field at the end.
 */
#include "engine/text/text_field.h"

#include <SDL.h>
#include <gmock/gmock.h>

#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/input/keyboard.h"

namespace engine {
namespace {

using testing::ElementsAre;

// Writes down what it is asked, and answers as told.
struct Diary : Object, TextFieldDelegate {
    std::vector<std::string> lines;
    // By default the field may open and close and edits its own text. With takesText the delegate
    // claims what was typed or deleted, and the field leaves its text as it is.
    bool opens = true, closes = true, takesText = false;
    // Runs in the middle of insertText, so a test can act while the field is still at work further
    // up the stack.
    std::function<void()> onInsert;

    bool mayOpenKeyboard(TextField*) override { return opens; }
    bool mayCloseKeyboard(TextField*) override { return closes; }
    bool insertText(TextField*, const std::string& text) override {
        lines.push_back("+" + text);
        if (onInsert) onInsert();
        return takesText;
    }
    bool deleteBackward(TextField*, const std::string& character) override {
        lines.push_back("-" + character);
        return takesText;
    }
};

class TextFieldTest : public testing::Test {
  protected:
    TextFieldTest() { field->setDelegate(diary); }
    ~TextFieldTest() override {
        // A delegate that refuses would keep the field open into the next test. Both references
        // must hold an object here, so a test that drops one has to fill it again.
        diary->closes = true;
        field->closeKeyboard();
        releaseFrameObjects();
    }
    Ref<Diary> diary = Ref<Diary>::adopt(new Diary);
    Ref<TextField> field = TextField::create("name", {});
};

TEST_F(TextFieldTest, TakesTextByCommitsAndNewlinesAlone) {
    EXPECT_FALSE(inputMethod().type("nobody listens"));
    ASSERT_TRUE(field->openKeyboard());
    inputMethod().type("张a");
    EXPECT_EQ(field->text(), "张a");
    // Backspace takes whole characters, the a and then the three bytes of the Chinese one. The
    // third press finds nothing, and the delegate isn't told: the diary has only two deletions.
    inputMethod().pressBackspace();
    inputMethod().pressBackspace();
    inputMethod().pressBackspace();
    EXPECT_EQ(field->text(), "");
    EXPECT_EQ(field->shownText(), "name");
    // Text is handed over in pieces, split at the newline, which is a piece of its own and closes
    // the field if the delegate doesn't take it.
    inputMethod().type("b\nc");
    EXPECT_EQ(field->text(), "b") << "the newline closes the keyboard, and the rest has no receiver";
    EXPECT_FALSE(field->isOpen());
    EXPECT_THAT(diary->lines, ElementsAre("+张a", "-a", "-张", "+b", "+\n"));
}

TEST_F(TextFieldTest, LeavesAloneWhatTheDelegateTakes) {
    diary->takesText = true;
    // Setting the text from code doesn't ask the delegate, so the diary has no line for the x.
    field->setText("x");
    field->openKeyboard();
    inputMethod().type("a\nb");
    inputMethod().pressBackspace();
    EXPECT_EQ(field->text(), "x");
    EXPECT_TRUE(field->isOpen());
    EXPECT_THAT(diary->lines, ElementsAre("+a", "+\n", "+b", "-x"));
}

TEST_F(TextFieldTest, OpensAndClosesOnlyWithLeave) {
    const Ref<TextField> other = TextField::create("", {});
    diary->opens = false;
    EXPECT_FALSE(field->openKeyboard());
    diary->opens = true;
    EXPECT_TRUE(field->openKeyboard());
    diary->closes = false;
    // To open, a field must first get the open one to close, and the delegate of that one refuses.
    // The other field has no delegate, so nobody else is asked.
    EXPECT_FALSE(other->openKeyboard());
    EXPECT_FALSE(field->closeKeyboard());
    EXPECT_TRUE(field->isOpen());
    diary->closes = true;
    EXPECT_TRUE(other->openKeyboard());
    EXPECT_TRUE(field->closeKeyboard()) << "closing a closed field leaves the open one alone";
    EXPECT_TRUE(other->isOpen());
}

TEST_F(TextFieldTest, HidesSecrets) {
    field->setSecure(true);
    field->setText("张ab");
    // One star stands for a character, not for a byte: five bytes give three stars.
    EXPECT_EQ(field->shownText(), "***");
    EXPECT_EQ(field->text(), "张ab");
}

TEST_F(TextFieldTest, SurvivesItsEndWhileTyping) {
    diary->takesText = true;
    // Lets go of the field from within its own call to the delegate. The a and the newline are
    // separate pieces, so the input method must find out after the first that its receiver is
    // gone.
    diary->onInsert = [&] { field = nullptr; };
    field->openKeyboard();
    // Drops what the frame still holds, so that the reference in the fixture is the last one.
    releaseFrameObjects();
    inputMethod().type("a\nb");
    EXPECT_FALSE(inputMethod().receiver());

    field = TextField::create("", {});
    diary->onInsert = nullptr;
    field->setDelegate(diary);
    // The old diary ends here, as the field does not keep its delegate alive. With nobody to take
    // the text, the field inserts it itself.
    diary = Ref<Diary>::adopt(new Diary);
    field->openKeyboard();
    inputMethod().type("a");
    EXPECT_EQ(field->text(), "a") << "the delegate is gone";
}

TEST_F(TextFieldTest, ClosesWhenItLeavesTheStage) {
    Scene* scene = Scene::createWith(field);
    director().runScene(scene);
    // A step of no length, so that the scene is on stage before the keyboard opens.
    director().advance(0);
    field->openKeyboard();
    // Leaving the stage closes the keyboard even against the will of the delegate.
    diary->closes = false;
    field->removeFromParent();
    EXPECT_FALSE(keyboard().isUp());
    director().shutDown();
}

TEST_F(TextFieldTest, TellsWhereTheKeyboardIs) {
    std::vector<std::string> heard;
    for (const auto name : {keyboardWillShow, keyboardDidShow, keyboardWillHide, keyboardDidHide}) {
        // The name is copied into the callback, since the loop variable is gone by the time a
        // notice arrives; the list outlives the notices sent below and is taken by reference.
        notices().observe<KeyboardNotice>(diary, name, [&, name](const KeyboardNotice& notice) {
            heard.push_back(std::string(name) + " " + std::to_string(int(notice.end.top())));
        });
    }
    keyboard().setArea({0, 0, 1024, 300});
    field->openKeyboard();
    // Opening an open field sends nothing, so there are four notices in all and not six.
    field->openKeyboard();
    field->closeKeyboard();
    keyboard().setArea({});
    EXPECT_THAT(heard, ElementsAre("keyboard will show 300", "keyboard did show 300", "keyboard will hide 0",
                                   "keyboard did hide 0"));
}

SDL_Event textEvent(Uint32 type, const char* text) {
    SDL_Event event{};
    event.type = type;
    // Both texts lie in one union, and the type of the event decides which is valid. The copy is
    // cut to the size of the array and ends with a zero.
    SDL_strlcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, text,
                SDL_TEXTINPUTEVENT_TEXT_SIZE);
    return event;
}

SDL_Event keyEvent(SDL_Keycode key) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = key;
    return event;
}

TEST_F(TextFieldTest, UnderstandsTheInputMethodOfTheSystem) {
    EXPECT_FALSE(inputMethod().handle(keyEvent(SDLK_BACKSPACE)));
    field->setText("a");
    field->openKeyboard();
    // Letters still being composed are shown behind the text but are not part of it until they are
    // committed.
    EXPECT_TRUE(inputMethod().handle(textEvent(SDL_TEXTEDITING, "zhang")));
    EXPECT_EQ(field->shownText(), "azhang");
    EXPECT_TRUE(inputMethod().handle(keyEvent(SDLK_BACKSPACE)));
    EXPECT_EQ(field->text(), "a") << "the letters are the input method's to delete";
    // The commit replaces the composed letters. From here on backspace reaches the text again.
    EXPECT_TRUE(inputMethod().handle(textEvent(SDL_TEXTINPUT, "张")));
    EXPECT_EQ(field->shownText(), "a张");
    EXPECT_TRUE(inputMethod().handle(keyEvent(SDLK_BACKSPACE)));
    EXPECT_EQ(field->text(), "a");
    // Return does what a typed newline does.
    EXPECT_TRUE(inputMethod().handle(keyEvent(SDLK_RETURN)));
    EXPECT_FALSE(field->isOpen());
}

TEST_F(TextFieldTest, TellsOfTapsBesideIt) {
    struct Control : Object, TouchDelegate {
        bool touchBegan(Touch*) override { return true; }
    };
    int heard = 0;
    notices().observe(diary, touchBesideKeyboard, [&](const Payload&) { ++heard; });
    const auto drag = [](Vec2 from, Vec2 to) {
        const Ref<Touch> touch = Touch::create(0, from);
        // The touch begins at the first point, is moved, and ends at the second. The dispatcher
        // gets each phase before the input method, so a control has had its chance to claim the
        // touch by then.
        for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            touches().dispatch(phase, {touch});
            inputMethod().touched(phase, touch);
            touch->moveTo(to);
        }
    };
    const auto tap = [drag](Vec2 at) { drag(at, at); };
    tap({500, 100});
    EXPECT_EQ(heard, 0) << "no keyboard";
    field->openKeyboard();
    tap({1, 767});
    EXPECT_EQ(heard, 0) << "on the field";
    tap({500, 100});
    EXPECT_EQ(heard, 1);
    // The finger ends 30 away from where it began, which is too far for a tap.
    drag({500, 100}, {500, 70});
    EXPECT_EQ(heard, 1) << "a finger that scrolls";
    const auto control = Ref<Control>::adopt(new Control);
    // The control claims every touch that it is offered, so a tap at the same place as before is
    // no longer beside everything.
    touches().addTargeted(control, 0, true);
    tap({500, 100});
    EXPECT_EQ(heard, 1) << "on a control";
}

}  // namespace
}  // namespace engine
