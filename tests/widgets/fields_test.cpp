/*
 * Drives the text input widgets with simulated touches, typed text and keyboard areas, then reads
 * back whether a field is open, what it holds or shows and where it stands. The tests set the
 * keyboard's area before a field opens and expect the shift to be in place right after. Once the
 * field closes or its form leaves the stage, the old position has to be back.
 */
#include "Classes/UI/components/keyboard_notification_layer.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "tests/widgets/widgets_stage.h"

using engine::inputMethod;
using engine::keyboard;
using engine::Vec2;

namespace {

constexpr Vec2 inField{500, 220}, besideField{500, 600};
constexpr engine::Size size{200, 40};

class Fields : public WidgetsStage {
  protected:
    // An area left set would still lift the fields of whichever test runs next.
    ~Fields() override { keyboard().setArea({}); }
};

TEST_F(Fields, OpenWithATapAndCloseWithOneElsewhere) {
    auto* field = put(QXCursorTextFieldTTF::create("name", size), inField);
    press(inField);
    // Moving by 25 is enough to make the press a swipe, although the finger is still over the
    // field.
    move(inField + Vec2{25, 0});
    lift(inField + Vec2{25, 0});
    EXPECT_FALSE(field->isOpen()) << "a swipe";
    tap(inField + Vec2{95, 0});
    EXPECT_TRUE(field->isOpen());
    tap(besideField);
    EXPECT_FALSE(field->isOpen());
    tap(inField);
    inputMethod().pressReturn();
    EXPECT_FALSE(field->isOpen());
    EXPECT_EQ(field->text(), "");
}

template <class Field>
std::string typed(Field* field, const std::vector<std::string>& insertions) {
    field->setMaxLength(8);
    field->openKeyboard();
    for (const std::string& text : insertions) inputMethod().type(text);
    return field->text();
}

TEST_F(Fields, TakeNothingThatGoesBeyondTheirLength) {
    // This field counts characters: six and two fill the limit of 8, so the two later insertions
    // are refused.
    const std::vector<std::string> letters = {"一二三四五六", "七八", "九", "x"};
    EXPECT_EQ(typed(put(QXCursorTextFieldTTF::create("", size)), letters), "一二三四五六七八");
    // Here the limit counts UTF-8 bytes. Two characters take 6 and the third would make 9, so it
    // is dropped whole, while the shorter line break and "x" still fit and make 8.
    const std::vector<std::string> bytes = {"一", "二", "三", "\n", "x", "yz"};
    EXPECT_EQ(typed(put(QXMultiCursorTextFieldTTF::create("", size)), bytes), "一二\nx");
    EXPECT_EQ(typed(put(CursorTextField::create("", size)), {"一", "二", "三", "xy"}), "一二xy");
}

TEST_F(Fields, HidePasswordsByteByByte) {
    auto* field = put(QXCursorTextFieldTTF::create("password", size), inField);
    EXPECT_EQ(field->shownText(), "password");
    field->setSecure(true);
    EXPECT_EQ(field->shownText(), "");
    // Two letters of one byte and a character of three give five stars.
    field->setText("ab张");
    EXPECT_EQ(field->shownText(), "*****");
}

TEST_F(Fields, LiftTheirFormAboveTheKeyboardAndPutItBack) {
    engine::Node* form = put(engine::Node::create());
    auto* field = QXCursorTextFieldTTF::create("", size);
    field->setPosition(inField);  // its lower edge is at 200
    form->addChild(field);
    field->setContainer(form);
    keyboard().setArea({0, 0, 1024, 300});
    field->openKeyboard();
    EXPECT_EQ(form->position(), (Vec2{0, 100}));
    // The lift is measured from the form's original place: 350 - 200 = 150, not 150 on top of the
    // earlier 100.
    engine::notices().post(engine::keyboardWillShow, engine::KeyboardNotice{{0, 0, 1024, 350}});
    EXPECT_EQ(form->position(), (Vec2{0, 150}));
    form->removeFromParent();
    EXPECT_EQ(form->position(), Vec2());
}

TEST_F(Fields, AKeyboardLayerFollowsItsField) {
    auto* layer = engine::make<QXNotifyLayer>();
    auto* field = engine::TextField::create("some words", {});
    field->setPosition(inField);
    layer->addChild(field);
    put(layer);
    tap(inField);
    EXPECT_FALSE(field->isOpen()) << "no tracked node yet";
    layer->setTrackNode(field);
    const float bottom = field->worldBox().bottom();
    keyboard().setArea({0, 0, 1024, 300});
    tap(inField);
    EXPECT_TRUE(field->isOpen());
    EXPECT_FLOAT_EQ(field->worldBox().bottom(), 300);
    tap(besideField);
    EXPECT_FALSE(field->isOpen());
    EXPECT_FLOAT_EQ(field->worldBox().bottom(), bottom);
}

}  // namespace
