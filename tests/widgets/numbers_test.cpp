/*
 * Checks the widgets that show changing amounts, namely rolling digits, a counting label and an
 * experience bar, as well as a layer with a hole in it. The first three are given a target and
 * then watched while frames or seconds pass, both on the way and at the end. The layer doesn't
 * move, so it is drawn into a picture and judged by its pixels.
 */
#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/components/qx_jump_nums_label_ttf.h"
#include "Classes/UI/components/qx_layer_hollow.h"
#include "Classes/UI/components/ui_number.h"
#include "engine/app/message_box.h"
#include "tests/support/offscreen.h"
#include "tests/widgets/widgets_stage.h"

namespace {

class Numbers : public WidgetsStage {};

TEST_F(Numbers, RollInRoomForTheirTarget) {
    UINumber* number = put(UINumber::create("ui/public/num.png"));  // digits 30 wide
    number->setNumber(5);
    EXPECT_EQ(number->getShowWidth(), 30);
    number->setNumber(1000, true);
    number->setAnimSpeed(2);
    // Room for the target's four digits, 4 x 30, is taken at once, while the text still shows the
    // old number.
    EXPECT_EQ(number->getShowWidth(), 120);
    EXPECT_EQ(number->shownText(), "5");
    frames(8);
    // Eight frames have added 888, or 111 a frame on average. A ninth such step would give 1004,
    // so it ends at the target instead.
    EXPECT_EQ(number->shownText(), "893");
    EXPECT_FALSE(number->isAnimStop());
    frame();
    EXPECT_EQ(number->shownText(), "1000");
    EXPECT_TRUE(number->isAnimStop());

    number->setNumber(0, true);
    frame();
    // Stopping jumps to the target rather than keeping the number reached so far.
    number->stopAnim();
    EXPECT_EQ(number->shownText(), "0");
    // The list of boxes is shared, so it is emptied first to count only the one for the negative
    // number.
    engine::clearRecentMessageBoxes();
    number->setNumber(-3);
    EXPECT_EQ(engine::recentMessageBoxes().size(), 1u);
    EXPECT_FALSE(UINumber::create("missing.png"));
}

TEST_F(Numbers, CountInALabel) {
    auto* label = put(QXJumpNumsLabelTTF::create("", {}));
    label->startShowing("Power ", 100, 200, 1);
    EXPECT_EQ(label->text(), "Power 100");
    seconds(0.55f);
    // Skips the six characters of "Power ". The limits are wide because the exact value depends on
    // the frames.
    const int half = std::atoi(label->text().c_str() + 6);
    EXPECT_GT(half, 130);
    EXPECT_LT(half, 170);
    seconds(0.6f);
    EXPECT_EQ(label->text(), "Power 200");
    label->setText("200");
    label->startShowing(50, 0);
    seconds(0.2f);
    EXPECT_EQ(label->text(), "50");
}

TEST_F(Numbers, ExperienceFillsThroughLevelUps) {
    auto* bar = put(QXExpBar::create(engine::Sprite::createEmpty()));
    int levelUps = 0;
    bar->setLvlUpCallBack([&] { ++levelUps; });
    bar->setPercentage(50);
    EXPECT_FALSE(QXExpData::create(0, 0));
    bar->addExpData(nullptr, true);
    EXPECT_FALSE(bar->isPlaying());
    // Two level-ups and then 30 per cent: the bar fills from 50 to the top, starts again from 0,
    // fills once more and ends at 30.
    bar->addExpData(QXExpData::create(30, 2), true);
    seconds(0.7f);  // half a second to the top, then the pause
    EXPECT_EQ(levelUps, 1);
    EXPECT_EQ(bar->percentage(), 0);
    seconds(4);
    EXPECT_EQ(levelUps, 2);
    EXPECT_FLOAT_EQ(bar->percentage(), 30);
    EXPECT_FALSE(bar->isPlaying());

    bar->addExpData(QXExpData::create(90, 0), true);
    seconds(0.3f);
    bar->finishAction();
    const float stopped = bar->percentage();
    seconds(1);
    EXPECT_EQ(bar->percentage(), stopped);
    // The bar gains about 100 per cent a second, so 0.3 seconds take it from 30 to about 60.
    // Finishing leaves it there, short of the 90 it was heading for.
    EXPECT_NEAR(stopped, 60, 5);
}

TEST_F(Numbers, AHollowLayerCoversAllButItsRectangle) {
    const test::Picture picture = test::draw(QXLayerHollow::create({255, 0, 0, 255}, {50, 50, 100, 50}));
    // One point beyond each side of the hole, which spans 50 to 150 across and 50 to 100 in
    // height.
    for (const engine::Vec2 covered : {engine::Vec2{5, 75}, {195, 75}, {100, 5}, {100, 145}})
        EXPECT_EQ(picture.at(static_cast<int>(covered.x), static_cast<int>(covered.y)), engine::red);
    EXPECT_EQ(picture.at(100, 75), engine::black);
}

}  // namespace
